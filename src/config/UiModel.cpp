/*
 * Supplies the fixed levels for skill places and fills numbers into effect texts.
 */
#include "config/UiModel.h"

#include "engine/Texts.h"

List<SkillOpen> SkillOpen::GetConfig() {
  return {New<SkillOpen>(1, 0), New<SkillOpen>(2, 10), New<SkillOpen>(3, 20), New<SkillOpen>(4, 30)};
}

namespace UiModel {
// Values count from 0 in their order: "Hits {0} for {1} turns" with "120,3" gives "Hits 120 for 3
// turns".
static std::string Fill(std::string effect, const std::string& values) {
  int place = 0;
  for (auto& value : Texts::Split(values, ","))
    effect = Texts::Replace(effect, "{" + std::to_string(place++) + "}", value);
  return effect;
}
std::string SkillConst::FillEffect(const std::string& values) const { return Fill(effect, values); }
std::string SkillModel::FillEffect(const std::string& values) const { return Fill(effect, values); }
}  // namespace UiModel
