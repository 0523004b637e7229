/*
 * Opens the show of a new character, pet or piece of furniture and checks what it displays, when
 * it can be closed and whether it offers a place in the team. The fixture keeps one show for the
 * test and counts in closed how often its callback runs. Taps go straight to the view's handlers,
 * and the loop is stepped for set times because the show runs in stages.
 */
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerPet.h"
#include "features/collection/GetSingleRoleView.h"
#include "hub/Hub.h"

// The show of what the player has got, and the way from there into the team.
namespace {
struct Obtained : Hub {
  Rec<GetSingleRoleConroller> show = New<GetSingleRoleConroller>();
  int closed = 0;

  void Open(GetSingleType type, int id, double seconds) {
    // Type, number and callback are read by the show, so they are set before it is opened.
    show->type = type, show->RoleId = id;
    show->callBack = [this] { ++closed; };
    UIManager::NextMoudle(show);
    Loop::StepFor(seconds);
    ASSERT_TRUE(show->view);
  }
  void TapAnywhere() {
    show->view->DoMaskCallBack();
    Loop::StepFor(0.5);
  }
  // This is the client's copy; tests that save a team set the server's copy to the same value.
  List<int>& Team() { return UserInstance::instance->playerExtra->playerDefaultRole->rIds; }
  static bool Offers() { return Texts().find("阵容还有空缺") != std::string::npos; }
};

TEST_F(Obtained, ShowsWhoHasComeAndClosesOnce) {
  LogIn("level60");
  Open(GetSingleType::ROLE, 3013, 3);  // the last digit says which piece of the card it was
  EXPECT_EQ(show->view->roleName->Text(), "小桃");
  EXPECT_EQ(show->view->roleTitle->Name(), "congratulation word");
  ASSERT_EQ(show->view->stage->Stage()->Find("rolePos")->ChildCount(), 1);
  EXPECT_LT(glm::length(show->view->stage->Stage()->Find("rolePos")->Child(0)->LocalPosition()), 0.01f);
  EXPECT_FALSE(Offers()) << "all six places are taken";
  TapAnywhere();
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(UIManager::Has(show.get()));
}

TEST_F(Obtained, ClosesAfterAWhileWhateverIsMissing) {
  LogIn("level60");
  Open(GetSingleType::ROLE, 3990, 3.3);  // nobody
  show->view->DoMaskCallBack();
  EXPECT_EQ(closed, 0);
  // At 3.3 seconds the tap was still ignored; 0.4 later, at 3.7, it closes the show even though
  // there is nobody to display.
  Loop::StepFor(0.4);
  TapAnywhere();
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(UILoading::Showing());
}

struct Offer {
  GetSingleType type;
  int level;
  List<int> team;
  bool offered;
};
struct ObtainedOffer : Obtained, testing::WithParamInterface<Offer> {};
TEST_P(ObtainedOffer, ComesWhenSomebodyNewFindsAnEmptyPlace) {
  LogIn("level60");
  UserInstance::UserData()->level = GetParam().level;
  Team() = GetParam().team;
  Open(GetParam().type, 3090, 3);
  EXPECT_EQ(Offers(), GetParam().offered);
}
// The first case gets the offer. The others each miss one condition: level 3 instead of 4, another
// type of show, character 9 (card 3090) already in the team, and no empty place.
INSTANTIATE_TEST_SUITE_P(Cases, ObtainedOffer,
                         testing::Values(Offer{GetSingleType::ROLE, 4, {5, 0, 0, 7, 0, 0}, true},
                                         Offer{GetSingleType::ROLE, 3, {5, 0, 0, 7, 0, 0}, false},
                                         Offer{GetSingleType::GOTROLE, 60, {5, 0, 0, 7, 0, 0}, false},
                                         Offer{GetSingleType::ROLE, 60, {5, 9, 0, 7, 0, 0}, false},
                                         Offer{GetSingleType::ROLE, 60, {1, 2, 3, 4, 5, 6}, false}));

// The others keep their places, and nothing changes if the server refuses.
TEST_F(Obtained, TheOfferFillsTheFirstEmptyPlace) {
  LogIn("level60");
  Team() = me().extra->playerDefaultRole->rIds = {0, 5, 0, 0, 0, 8};
  // Only the first save is refused. The second attempt below goes through and puts 9 into the
  // first place that holds 0.
  local->game.Next("G:BattleHandler.saveBattleArray", server::Instead::Refuse, 20012);
  Open(GetSingleType::ROLE, 3090, 3);
  Tap("确定");
  Loop::StepFor(1);
  EXPECT_EQ(Team(), (List<int>{0, 5, 0, 0, 0, 8}));
  TapAnywhere();
  // The first show has been closed, so the second attempt gets a new one.
  show = New<GetSingleRoleConroller>();
  Open(GetSingleType::ROLE, 3090, 3);
  Tap("确定");
  show->view->ClickBack();  // the answer also counts when the show is over
  Loop::StepFor(1);
  EXPECT_EQ(Team(), (List<int>{9, 5, 0, 0, 0, 8}));
  EXPECT_EQ(me().extra->playerDefaultRole->rIds, Team());
}

TEST_F(Obtained, FurnitureShowsAsWhatItIs) {
  LogIn("level60");
  Open(GetSingleType::FITMENT, 9101, 2);  // flat things have no model
  EXPECT_TRUE(show->view->fitmentItem->Object().Active());
  EXPECT_EQ(show->view->fitmentName->Text(), "星空墙纸");
}

TEST_F(Obtained, OfTwoEqualPetsOneBecomesGold) {
  LogIn("level60");
  // The award has to be there before the show opens; both pets carry the same number 7, which
  // makes them equal.
  show->petAward = New<PetAward>();
  show->petAward->old = New<PlayerPet>(), show->petAward->newgot = New<PlayerPet>();
  show->petAward->old->petId = show->petAward->newgot->petId = 7;
  show->petAward->money = 500, show->petAward->isBetter = true;
  Open(GetSingleType::PET, 0, 2);
  TapAnywhere();
  // The first tap does not close the show but leads on to the exchange, with both pets and the
  // price. Only the second tap ends it, so the callback has run once.
  ASSERT_TRUE(UIManager::Has(show.get()));
  EXPECT_TRUE(show->view->headIcon1->Object().Active() && show->view->headIcon2->Object().Active());
  EXPECT_EQ(show->view->price1->Text(), "500");
  TapAnywhere();
  EXPECT_EQ(closed, 1);
}
}  // namespace
