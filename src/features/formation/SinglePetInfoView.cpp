/*
 * Fills the card of one pet, with either what it gives or where it can be caught. Show and
 * ShowOthers put the pet and the page into the controller, and InitView reads them and fills that
 * page alone. The details multiply the pet's growth by the charm level of the player or, for
 * another's pet, by the one handed over. The source page looks up a gate that drops the pet and
 * keeps it in _gateIndex, on which the radar button depends.
 */
#include "config/XmlSysConfig.h"
#include "entities/GateDefine.h"
#include "entities/PetConfig.h"
#include "entities/PlayerCareer.h"
#include "features/characters/RoleController.h"
#include "features/formation/PetRadarController.h"
#include "features/formation/SinglePetInfoController.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/GotoHelper.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"
#include "ui/PetHeadIcon.h"

class SinglePetInfoView : public EasyBaseView<SinglePetInfoController> {
 public:
  FIELD(SceneObject, petDetailsPanel);
  FIELD(SceneObject, petSourcePanel);

  FIELD(UITexture, detailsHeadIcon);
  FIELD(Sprite, detailsHeadFrame);
  FIELD(Sprite, detailsHeadBg);
  FIELD(Sprite, detailsType);
  FIELD(Label, detailsName);
  FIELD(Label, detailsIntroduce);
  FIELD(Label, detailsSkillInfo);
  FIELD(Label, detailsGrowth);
  OPTIONAL(Sprite, detailsGrowthBg);
  FIELD(Label, detailsFighting);
  FIELD(Label, detailsFaceLevel);
  FIELD(Label, faceGold);
  FIELD(Label, faceRed);
  FIELD(SceneObject, faceGoldGot);
  FIELD(SceneObject, faceGoldNoGet);
  FIELD(SceneObject, faceRedGot);
  FIELD(SceneObject, faceRedNoGet);
  FIELD(SceneObject, raiseFacePanel);
  // The details page shows either this or raiseFacePanel; the page for Source is petSourcePanel.
  FIELD(SceneObject, sourcePanel);

  FIELD(Label, nameLabel);
  FIELD(Label, introduceLabel);
  FIELD(Sprite, elementSprite);
  FIELD(UITexture, petImage);
  FIELD(UITexture, petHeadIcon);
  FIELD(SceneObject, isBoss);
  FIELD(Label, detailFaceLabel);
  FIELD(Label, chapterLabel);
  FIELD(Label, chapterNameLabel);

  HANDLER(GotoFashion);
  HANDLER(GotoDollHouse);
  HANDLER(GotoFurniture);
  HANDLER(OnClickRadar);
  void InitView() override;

  static std::string GetElementName(const PetRoleData& pet);
  static void SetHeadIcon(const Ref<UITexture>& headIcon, int id, bool IsHead);
  static bool CheckIsPassGate(int gateIndex);
  static bool GetIsHaveThisPet(const PetRoleData& pet);

 private:
  void InitPetDetails(const PetRoleData& pet);
  void SetHeadFrame(const PetRoleData& pet);
  void InitPetSource(const PetRoleData& pet);
  int _gateIndex = 0;  // where it can be caught
  // Set by InitPetDetails before SetHeadFrame reads it.
  bool _isHave = false;
};

namespace {
SCREEN(SinglePetInfoController, SinglePetInfoView, Window, PrefabAttr("SinglePetInfo/Prefab_SinglePetInfo", REMOTE),
       AppearEffect(SHRINK));

constexpr int kGoldMark = 4, kRedMark = 5;  // pets of a better quality than this bring the charm of the mark
}  // namespace

void SinglePetInfoController::Show(const Rec<PetRoleData>& pet, PetInfoType page) {
  Open<SinglePetInfoController>([&](auto& card) { card.petRoleData = pet, card.gotoPanelType = page; });
}

void SinglePetInfoController::ShowOthers(const Rec<PetRoleData>& pet, int charmLevel) {
  Open<SinglePetInfoController>([&](auto& card) {
    // Reads the pet at once to look for its kind, so pet mustn't be null here; Show passes it on
    // unread.
    card.petRoleData = pet, card.gotoPanelType = SinglePetInfoView::GetIsHaveThisPet(*pet) ? Details : Source;
    card.isMine = false, card.charmLevel = charmLevel;
  });
}

void SinglePetInfoView::InitView() {
  const SinglePetInfoController& opened = *GetController();
  const bool details = opened.gotoPanelType == SinglePetInfoController::Details;
  petDetailsPanel->SetActive(details);
  petSourcePanel->SetActive(!details);
  // With no pet the chosen page stands there unfilled.
  if (!opened.petRoleData) return;
  if (details) InitPetDetails(*opened.petRoleData);
  else InitPetSource(*opened.petRoleData);
}

std::string SinglePetInfoView::GetElementName(const PetRoleData& pet) {
  static const std::string kLetters[] = {"", "d", "s", "h", "f"};
  // Element 3 gives element_h; the range check keeps other numbers from reading outside the table.
  return "element_" + (pet.element >= 1 && pet.element <= 4 ? kLetters[pet.element] : "");
}
void SinglePetInfoView::SetHeadIcon(const Ref<UITexture>& headIcon, int id, bool IsHead) {
  if (headIcon)
    headIcon->mainTextureLater(IsHead ? GameTool::GetHeadIconByItemId(id)
                                      : GameTool::GetBattleDialogueIconByItemId(id));  // it stands there whole
}
bool SinglePetInfoView::CheckIsPassGate(int gateIndex) {
  // Index 0 means that no gate was found and doesn't pass. For gate 12, a maxGateId of 15 passes
  // and 11 doesn't.
  return gateIndex && UserInstance::PlayerCareer() && UserInstance::PlayerCareer()->maxGateId >= gateIndex;
}
bool SinglePetInfoView::GetIsHaveThisPet(const PetRoleData& pet) {
  return static_cast<bool>(UserInstance::petData().Find([&](auto& own) { return own->id == pet.id; }));
}

// --- What it gives

void SinglePetInfoView::InitPetDetails(const PetRoleData& pet) {
  const SinglePetInfoController& opened = *GetController();
  const int faceLevel = opened.isMine ? UserInstance::UserData()->faceLevel : opened.charmLevel;
  // The player's own level is known even at 0, but a handed-over 0 means unknown and shows ？ for
  // power and charm.
  const bool known = opened.isMine || faceLevel;
  _isHave = GetIsHaveThisPet(pet);
  SetHeadIcon(detailsHeadIcon, pet.modelId, false);
  detailsType->SetName(GetElementName(pet));
  detailsName->SetText(pet.name);
  detailsIntroduce->SetText(pet.introduce);
  detailsSkillInfo->SetText(pet.attackIntroduce);
  detailsGrowth->SetText(pet.growth);
  // Widened before multiplying: growth 50000 at level 50000 is 2500000000, too much for a signed
  // 32-bit number. Growth 120 at level 30 shows 3600.
  detailsFighting->SetText(known ? std::to_string(int64_t{pet.growth} * faceLevel) : "？");
  detailsFaceLevel->SetText(known ? std::to_string(faceLevel) : "？");
  if (auto row = XmlSysConfig::FindPetConfigById(pet.id)) {
    const std::string charm = "+ " + std::to_string(row->face);
    faceGold->SetText(charm), faceRed->SetText(charm);
  }
  // Quality 4 gets neither mark, 5 the gold one, 6 both.
  faceGoldGot->SetActive(pet.quality > kGoldMark), faceGoldNoGet->SetActive(pet.quality <= kGoldMark);
  faceRedGot->SetActive(pet.quality > kRedMark), faceRedNoGet->SetActive(pet.quality <= kRedMark);
  SetHeadFrame(pet);

  // Another player's pet shows sourcePanel even if the player has one of the same kind.
  const bool raises = _isHave && opened.isMine;
  raiseFacePanel->SetActive(raises);
  sourcePanel->SetActive(!raises);
}

void SinglePetInfoView::SetHeadFrame(const PetRoleData& pet) {
  // The number in the name is one above the quality: 0 gives headframe_01. Qualities above
  // kBestQuality share the frame of the best.
  const std::string grade = std::to_string(std::min(pet.quality, PetHeadIcon::kBestQuality) + 1);
  detailsHeadFrame->SetName("headframe_0" + grade);
  detailsHeadBg->SetName("headframe_bg_0" + grade);
  if (_isHave) detailsGrowthBg->SetColour(PetHeadIcon::ColourOf(pet.quality));
}

// --- Where it can be caught

void SinglePetInfoView::InitPetSource(const PetRoleData& pet) {
  nameLabel->SetText(pet.name);
  introduceLabel->SetText(pet.introduce + "\n" + pet.attackIntroduce);
  elementSprite->SetName(GetElementName(pet));
  SetHeadIcon(petImage, pet.modelId, true);
  SetHeadIcon(petHeadIcon, pet.modelId, false);
  isBoss->SetActive(pet.isBoss);
  if (auto row = XmlSysConfig::FindPetConfigById(pet.id)) detailFaceLabel->SetText(row->face);

  // The first gate that can drop it is taken. With none, _gateIndex stays 0 and the radar button
  // refuses.
  auto gate = XmlSysConfig::GateDefine().Find([&](auto& g) { return g->canDropPet.Contains(pet.id); });
  if (!gate) return;
  _gateIndex = gate->gateId;
  // chapterId 1, sectionId 2 and innerId 3 read 第1季-第2章-第3关: the 章 in the text is the sectionId,
  // not the chapterId.
  chapterLabel->SetText(fmt::format("第{}季-第{}章-第{}关", gate->chapterId, gate->sectionId, gate->innerId));
  chapterNameLabel->SetText(gate->name);
}

void SinglePetInfoView::OnClickRadar() {
  // Tested before ClickHome, so that a refusal leaves the card as it is. Where InitPetSource
  // hasn't run, _gateIndex is 0 and the answer is the same refusal.
  if (!CheckIsPassGate(_gateIndex)) return Toast("未开启搜索条件，请前往副本通关指定关卡");
  ClickHome();
  Open<PetRadarController>();
}

// --- Where the player's charm is raised

void SinglePetInfoView::GotoFashion() {
  // The page is chosen in the callback, on the controller being opened, as Show does for the card.
  Open<RoleController>([](auto& roles) { roles.At(roles.FASHION); });
}
void SinglePetInfoView::GotoDollHouse() { StartRoutine(GotoHelper::MainDollHouse()); }
void SinglePetInfoView::GotoFurniture() { GotoHelper(this).OnClickHouseItem(); }
