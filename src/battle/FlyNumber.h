#pragma once
#include <vector>

#include "battle/Charactor.h"
#include "battle/TextType.h"

// The texts that fly up from units, and the banners with a skill's name.
namespace FlyNumber {
void Create(Charactor& unit, const std::vector<TextType>& texts);  // one after the other
void Clear();                                                      // also those that wait for their turn
void SkillTips(int skillId, int modelId, bool isLeft);
void ShiftTips(int modelId, bool isLeft);
}  // namespace FlyNumber
