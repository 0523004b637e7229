/*
 * Fills the widgets of a pet's head from its data and turns a quality into sprite names and
 * colours. SetHeadItem ends in SetHeadIcon and SetFrameAndBg, which can also be called alone to
 * change just the picture or the frame.
 */
#include "ui/PetHeadIcon.h"

#include "state/GameTool.h"

namespace {
COMPONENT(PetHeadIcon);
}

const std::array<int, PetHeadIcon::kBestQuality + 1> PetHeadIcon::levelBgColor{0xCAE4EF, 0x6DE887, 0x5FB7EF, 0xB36EDF,
                                                                               0xE59E56, 0xECDC62, 0xFF9588, 0xFF66AA};

void PetHeadIcon::SetHeadItem(const Rec<PetRoleData>& petRole) {
  const PetRoleData& pet = *petRole;
  name->SetText(pet.name);
  type->SetName("element_" + std::to_string(pet.element));
  isBoss->SetActive(pet.isBoss);
  isNew->SetActive(pet.isNew);
  // Without haveMask the mask is left as the template has it.
  if (haveMask) mask->SetActive(!pet.isHave);
  levelLabel->SetText(pet.growth);
  SetHeadIcon(pet.modelId);
  SetFrameAndBg(pet.quality);
}

void PetHeadIcon::SetHeadIcon(int modelId) { headIcon->mainTextureLater(GameTool::GetBigHeadIconByItemId(modelId)); }

void PetHeadIcon::SetFrameAndBg(int quality) {
  const int shown = std::min(quality, kBestQuality);
  // The sprites count from one: quality 4 takes "sheadframe_05", and 7 or more takes
  // "sheadframe_08".
  const std::string grade = std::to_string(shown + 1);
  frame->SetName("sheadframe_0" + grade);
  bgframe->SetName("headframe_0" + grade);
  bg->SetName("headframe_bg_0" + grade);
  levelBg->SetName(GetBgColorName(shown));
}

const char* PetHeadIcon::GetBgColorName(int quality) {
  constexpr std::array kNames{"white", "green", "blue", "purple", "orange", "gold", "red", "colorful"};
  // A quality outside 1 to 7 gets "white", the same as 0.
  return kNames[quality >= 1 && quality <= kBestQuality ? static_cast<size_t>(quality) : 0];
}

glm::vec4 PetHeadIcon::GetColorByValue(int value) {
  // Integer division splits the bytes before they are scaled: 0x6DE887 gives 109, 232 and 135,
  // each then divided by 256. Alpha is always 1.
  return {glm::vec3(value / 65536, value / 256 % 256, value % 256) / 256.f, 1};
}
glm::vec4 PetHeadIcon::ColourOf(int quality) {
  return GetColorByValue(levelBgColor[static_cast<size_t>(std::clamp(quality, 0, kBestQuality))]);
}
