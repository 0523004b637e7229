#pragma once
#include <string>

#include "engine/Rec.h"

struct Award;
struct Pack;

// Which picture shows an award or an item. The rules of chapters and gates add to this namespace.
namespace ChapterHelper {
// The number in the picture's name, as text: "-3" is gold. The key of an item's tips is the item's own id instead of
// its shared icon: tipsIdShow.
std::string AwardToImg(const Rec<Award>& award, bool tipsIdShow = false);
std::string PackToImg(const Rec<Pack>& pack);
std::string IdToImg(int itemId);
}  // namespace ChapterHelper
