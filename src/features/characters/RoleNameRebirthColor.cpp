/*
 * Turns grades and qualities into colours through tables of bands, and dresses name labels with
 * them. The getters that use a table pass it to Of with the number of valid values and a colour
 * for the rest. SetDarkColor and SetBrightColor choose colour and outline width and leave the
 * label to SetColours, which adds suffix and outline colour. SetBrightColor is also handed to
 * BattleHooks at start-up.
 */
#include "features/characters/RoleNameRebirthColor.h"

#include <span>

#include "battle/BattleHooks.h"

namespace {
constexpr int kGoldOutline = 8;  // from this grade on bright names have a thinner outline
constexpr float kThinOutline = 0.35f;

// From which grade or quality on something has which colour.
struct Band {
  // A band reaches up to the next one's start. Tables must begin at 0 and ascend, because Of keeps
  // the last band that fits.
  int from, colour;
};
constexpr Band kDark[]{{0, 0x82969c}, {1, 0x479a70}, {2, 0x5197bf},  {3, 0xca6b98},
                       {5, 0xce945a}, {8, 0xcab449}, {12, 0xff0000}, {16, 0xff00b4}};
// Differs from kDark only in the band from 12 to 15, where the red is lighter.
constexpr Band kBright[]{{0, 0x82969c}, {1, 0x479a70}, {2, 0x5197bf},  {3, 0xca6b98},
                         {5, 0xce945a}, {8, 0xcab449}, {12, 0xff4848}, {16, 0xff00b4}};
// One band starts at 9 here and not at 8 as in the name colours, so grade 8 still has the outline
// of grade 5.
constexpr Band kOutline[]{{0, 0x333366}, {1, 0x336666}, {2, 0x333399},  {3, 0x82267d},
                          {5, 0x966b1b}, {9, 0x523926}, {12, 0xff4848}, {16, 0xff00b4}};
constexpr int kRedOnDark = 0xff8a7c;
constexpr Band kName[]{{0, 0xffffff}, {1, 0x3bffae}, {2, 0x54b7ff},    {3, 0xdf71f7},
                       {5, 0xf6ab40}, {8, 0xf8f254}, {12, kRedOnDark}, {16, 0xff8edc}};
// Quality 7 has no band of its own and takes the colour of 6.
constexpr Band kQuality[]{{0, 0xffffff}, {1, 0x3bffae}, {2, 0x54b7ff},  {3, 0xdf71f7},
                          {4, 0xf6ab40}, {5, 0xf8f254}, {6, kRedOnDark}};
constexpr Band kInk[]{{0, 0x563933}, {1, 0x7a8892}, {2, 0x3d8d57}, {3, 0x2f7cc0}, {4, 0x8f4cc2},
                      {5, 0xd0641b}, {6, 0xb07f00}, {7, 0xd02a44}, {8, 0xd835a8}};
constexpr Band kRarity[]{{0, 0x222222}, {4, 0xce945a}, {5, 0xcab449}, {6, 0xff4848}, {7, 0xff00b4}};
constexpr int kQualities = 8, kUnknown = 0x876842;

// Grade 10 in kBright passes the bands at 0, 1, 2, 3, 5 and 8 and ends with 0xcab449. A grade
// below 0 or from count on gets the outside colour, not that of the nearest band.
glm::vec4 Of(std::span<const Band> bands, int count, int grade, int outside) {
  if (grade < 0 || grade >= count) return RoleNameRebirthColor::ShowColor(outside);
  const Band* found = bands.data();
  for (const Band& band : bands)
    if (grade >= band.from) found = &band;
  return RoleNameRebirthColor::ShowColor(found->colour);
}

void SetColours(Label& label, const glm::vec4& colour, float outline, int rebirth, const std::string& name) {
  label.SetColour(colour);
  // A rebirth outside 0 to 22 leaves the label empty, since the name comes back as an empty
  // string.
  label.SetText(RoleNameRebirthColor::GetColorByRebirth(rebirth, name));
  label.SetOutline({outline, RoleNameRebirthColor::GetWrapperColorByRebirth(rebirth)});
}
}  // namespace

namespace RoleNameRebirthColor {
// The count starts anew where a name colour does, at 3, 5, 8, 12 and 16: grade 7 is "+2" in the
// band of 5. A change to the bands needs one here too.
const std::array<const char*, 23> RebirthInfo{"", "",   "",   "",   "+1", "",   "+1", "+2", "",   "+1", "+2", "+3",
                                              "", "+1", "+2", "+3", "",   "+1", "+2", "+3", "+4", "+5", "+6"};

const char* Suffix(int rebirth) { return rebirth >= 0 && rebirth < kGrades ? RebirthInfo[size_t(rebirth)] : ""; }

std::string GetColorByRebirth(int rebirth, const std::string& name) {
  return rebirth >= 0 && rebirth < kGrades ? name + Suffix(rebirth) : "";
}

void SetDarkColor(Label& label, int rebirth, const std::string& name) {
  SetColours(label, GetDarkColorByRebirth(rebirth), label.Style().outline.width, rebirth, name);
}
void SetBrightColor(Label& label, int rebirth, const std::string& name) {
  const float outline = rebirth >= kGoldOutline ? kThinOutline : label.Style().outline.width;
  SetColours(label, GetColorByRebirth(rebirth), outline, rebirth, name);
}

glm::vec4 GetDarkColorByRebirth(int rebirth) { return Of(kDark, kGrades - 1, rebirth, kUnknown); }
glm::vec4 GetColorByRebirth(int rebirth) { return Of(kBright, kGrades, rebirth, kUnknown); }
glm::vec4 GetWrapperColorByRebirth(int rebirth) { return Of(kOutline, kGrades, rebirth, 0x333366); }
glm::vec4 GetRoleNameColorByRebirth(int rebirth) { return Of(kName, kGrades, rebirth, 0xffffff); }

glm::vec4 GetColorByQuality(int quality) { return Of(kQuality, kQualities, quality, 0xffffff); }
// One more than for the other quality tables, as kInk has a colour for quality 8 as well.
glm::vec4 GetInkByQuality(int quality) { return Of(kInk, kQualities + 1, quality, kInk[0].colour); }
glm::vec4 GetRoleRingRarityByQuality(int quality) { return Of(kRarity, kQualities, quality, 0xffffff); }
glm::vec4 GetRoleRingRarityWrapperByQuality(int quality) {
  if (quality < 0 || quality >= kQualities) return ShowColor(0xffffff);
  // Alpha 0 means no outline; callers can test for it, as they get 0.5 from quality 4 on.
  return quality < 4 ? glm::vec4(0) : ShowColor(0x202f3f, 0.5f);
}

glm::vec4 getElementColor(int index) {
  constexpr glm::vec3 kElements[]{{109, 37, 5}, {6, 112, 143}, {167, 37, 12}, {5, 109, 22}};
  // The table holds channels from 0 to 255, scaled here to 0 to 1. An index outside 0 to 3 gives
  // opaque black.
  return {index >= 0 && index < 4 ? kElements[index] / 255.f : glm::vec3(0), 1};
}

glm::vec4 ShowColor(int value, float alpha) {
  // 0xca6b98 splits into 202, 107 and 152, which become about 0.789, 0.418 and 0.594.
  return {glm::vec3(value >> 16 & 255, value >> 8 & 255, value & 255) / 256.f, alpha};
}
}  // namespace RoleNameRebirthColor

// The variable exists for its initialiser, which registers the function before main runs.
[[maybe_unused]] static const bool registered = BattleHooks::ShowName.Set(&RoleNameRebirthColor::SetBrightColor);
