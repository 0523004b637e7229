#pragma once
#include <string_view>

#include "net/List.h"

struct Award;

// Awards as tables and replies carry them in a text: "kind,item,count;kind,item,count".
namespace AwardText {
List<Award> stringToAwardList(std::string_view text);
}
