#pragma once
#include <array>
#include <glm/glm.hpp>
#include <string>

#include "engine/ui/Label.h"

// What the grade of a character and the quality of a thing look like: the colour of a name, and the suffix that counts the
// steps within a colour. For characters that the player doesn't own, screens pass the quality in place of the grade.
//   RoleNameRebirthColor::SetDarkColor(*roleName, role->rebirth, row->name);      on paper
//   RoleNameRebirthColor::SetBrightColor(*roleName, role->rebirth, row->name);    on dark ground
namespace RoleNameRebirthColor {
extern const std::array<const char*, 23> RebirthInfo;  // the suffixes, by grade
constexpr int kGrades = 23;

void SetDarkColor(Label& label, int rebirth, const std::string& name);
void SetBrightColor(Label& label, int rebirth, const std::string& name);

// By grade
std::string GetColorByRebirth(int rebirth,
                              const std::string& name);  // the name with its suffix; empty beyond the grades
const char* Suffix(int rebirth);
glm::vec4 GetDarkColorByRebirth(int rebirth);
glm::vec4 GetColorByRebirth(int rebirth);
glm::vec4 GetWrapperColorByRebirth(int rebirth);  // of the outline
glm::vec4 GetRoleNameColorByRebirth(int rebirth);

// By quality
glm::vec4 GetColorByQuality(int quality);
glm::vec4 GetInkByQuality(int quality);                    // dark enough for a name on paper
glm::vec4 GetRoleRingRarityByQuality(int quality);         // of what a ring holds
glm::vec4 GetRoleRingRarityWrapperByQuality(int quality);  // and of its outline

glm::vec4 getElementColor(int index);
glm::vec4 ShowColor(int value, float alpha = 1);  // of 0xRRGGBB
}  // namespace RoleNameRebirthColor
