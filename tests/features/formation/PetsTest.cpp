/*
 * Checks how a pet is shown, on its small head and on its information card. The head is cloned
 * from its prefab and filled directly, with a record or with a bare id, while the card is opened
 * through its controller and judged by the texts on the screen. Figures set on the pet and the
 * player beforehand make the expected numbers computable.
 */
#include "entities/AllRecords.h"
#include "features/formation/SinglePetInfoController.h"
#include "session/Session.h"
#include "SetTables.h"
#include "ui/PetHeadIcon.h"

namespace {
struct Pets : Session {
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
  }
};

// Frame numbers run one ahead of the quality and stop at 08: quality 0 gives 01, 7 gives 08, and
// 9, beyond the last frame, gives 08 as well.
TEST_F(Pets, AHeadShowsQualityAndWhetherThePetIsOwned) {
  auto head = Template::Load("UIPrefab/Common/PetHead")->Clone(UIManager::getGameObject())->Get<PetHeadIcon>();
  struct {
    int quality;
    const char *frame, *plate;
  } cases[] = {{0, "sheadframe_01", "white"}, {7, "sheadframe_08", "colorful"}, {9, "sheadframe_08", "colorful"}};
  for (auto& c : cases) {
    auto pet = New<PetRoleData>(21);
    pet->quality = c.quality, pet->growth = 36;
    head->SetHeadItem(pet);
    EXPECT_EQ(head->frame->Name(), c.frame);
    EXPECT_EQ(head->levelBg->Name(), c.plate);
    EXPECT_EQ(head->levelLabel->Text(), "36");
    EXPECT_TRUE(head->isBoss->ActiveSelf());
    EXPECT_FALSE(head->mask->ActiveSelf()) << "this head doesn't tell who is owned";
  }
  // The mask over a pet that isn't owned appears only on heads that ask for it.
  head->haveMask = true;
  head->SetHeadItem(21);
  EXPECT_TRUE(head->mask->ActiveSelf());
  // Each byte is divided by 256 and not by 255, so a full 0xFF comes out just below 1. Alpha is
  // fixed at 1.
  EXPECT_EQ(PetHeadIcon::GetColorByValue(0xFF66AA), glm::vec4(255 / 256.f, 102 / 256.f, 170 / 256.f, 1));
}

// What a card tells of an owned pet, and where it leads for one that must be caught first.
TEST_F(Pets, ACardTellsWhatAPetGivesOrWhereItIs) {
  Play("level60");
  // The card multiplies growth by charm: 12 * 30 = 360 for the player himself, and 12 * 9 = 108
  // below, where somebody else's charm is handed in.
  UserInstance::UserData()->faceLevel = 30;
  auto pet = New<PetRoleData>(UserInstance::petData()[0]->id);
  pet->growth = 12, pet->quality = 5;
  SinglePetInfoController::Show(pet);
  Loop::StepFor(1);
  const std::string texts = Texts();
  EXPECT_NE(texts.find("360"), texts.npos) << texts;
  EXPECT_NE(texts.find("提升颜值"), texts.npos) << texts;
  // The card is closed first, or its texts would still be found when the next one is searched.
  UIManager::BackMoudle(UIManager::getCurrUIController());

  SinglePetInfoController::ShowOthers(pet, 9);  // with his charm
  Loop::StepFor(1);
  EXPECT_NE(Texts().find("108"), std::string::npos) << Texts();
  EXPECT_EQ(Texts().find("提升颜值"), std::string::npos) << Texts();
  UIManager::BackMoudle(UIManager::getCurrUIController());

  // With no gate won beyond the first, the radar link has to explain what is lacking instead of
  // leading there.
  UserInstance::PlayerCareer()->maxGateId = 1;
  SinglePetInfoController::Show(New<PetRoleData>(4), SinglePetInfoController::Source);
  Loop::StepFor(1);
  EXPECT_NE(Texts().find("第1季"), std::string::npos) << Texts();
  Tap("雷达");
  Loop::Steps(5);
  EXPECT_NE(Texts().find("未开启搜索条件"), std::string::npos) << Texts();
}
}  // namespace
