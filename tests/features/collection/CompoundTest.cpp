/*
 * Follows a character's pieces from the bag to the finished friend, both through the screens and
 * by direct requests. Lack prepares the same shortage on the server and the client, OpenHers shows
 * the recipe, and the tests then press its button or call the view. What they compare afterwards
 * is the bag, the gold, the team and the list of fighters. Refusals are either caused by the
 * numbers sent or ordered in advance from the local server.
 */
#include "features/collection/CompoundView.h"
#include "features/collection/GetSingleRoleView.h"
#include "features/formation/PreFightView.h"
#include "hub/Hub.h"
#include "requests/ReqPack.h"
#include "state/GameTool.h"

// Pieces become characters and furniture.
namespace {
// Card 3090 belongs to character 9, and the goods numbered 3091 to 3099 are treated as her pieces.
constexpr int kFriend = 9, kHerCard = 3090;

struct Compound : Hub {
  Rec<CompoundController> screen = New<CompoundController>();

  // The player lacks her, and has so many of each of her pieces.
  void Lack(int pieces) {
    // Both copies are changed by hand, as nothing here is pushed from the server to the client.
    for (auto* fighters : {&me().extra->fighters, &UserInstance::instance->playerExtra->fighters})
      fighters->RemoveIf([](auto& role) { return role->roleId == kFriend; });
    // Only entries already in the bag get the new count; none are added for pieces that are absent
    // from it.
    for (auto* bag : {&me().extra->packList, &UserInstance::instance->playerExtra->packList})
      for (auto& pack : *bag)
        if (pack->goodsId > kHerCard && pack->goodsId < kHerCard + 10) pack->goodsCount = pieces;
  }
  void OpenHers() {
    // The recipe has to be selected before the screen is opened.
    screen->isDefalut = false, screen->type = Recipes::faery, screen->itemId = kHerCard;
    UIManager::NextMoudle(screen);
    Loop::StepFor(1);
    ASSERT_TRUE(screen->view);
  }
  // Finds the button by the name of its handler and calls it directly, without a tap at a
  // position. The first match is pressed, and having none fails the test.
  static void Press(const std::string& handler) {
    for (auto& button : UIManager::getGameObject()->GetAllInChildren<Button>())
      if (button->click == handler) return button->Clicked({});
    FAIL() << "no button for " << handler;
  }
  static int Have(int itemId) { return UserInstance::GetCountInPack(itemId); }
  static bool Hears(const char* toast) { return Texts().find(toast) != std::string::npos; }
};

TEST_F(Compound, ListsWhatTheGuidePressesAtTheEighthPlace) {
  UseShippedTables();
  const auto recipes = Recipes::All();
  ASSERT_GT(recipes.at(Recipes::faery).size(), 8);
  EXPECT_EQ(recipes.at(Recipes::faery)[7]->id, 3200);
  EXPECT_FALSE(recipes.at(Recipes::people).empty());
  EXPECT_FALSE(recipes.at(Recipes::furniture).empty());
}

TEST_F(Compound, AMissingPieceIsToldAndNothingIsSent) {
  LogIn("level60");
  // One piece short, since a character takes five of each.
  Lack(4);
  OpenHers();
  EXPECT_EQ(screen->view->label_Name->Text(), GameTool::GetNameByItemId(kHerCard));
  EXPECT_FALSE(screen->view->grid->Object().Child("3090")->Child("RedPoint")->Active());
  screen->view->OnClickCompoundButton();
  Loop::Steps(3);
  EXPECT_TRUE(Hears("所需的碎片不足"));
}

// From the pieces in the bag onto the hub's stage; and after a restart she still stands there.
TEST_F(Compound, PiecesBecomeAFriendWhoJoinsTheTeam) {
  KeepPlayers();
  LogIn("level60");
  Lack(12);
  auto& team = UserInstance::instance->playerExtra->playerDefaultRole->rIds;
  // Server and client get the same team, with the third place as the first empty one.
  team = me().extra->playerDefaultRole->rIds = {1, 2, 0, 0, 0, 0};
  Open();
  UIManager::NextMoudle(New<PreFightController>());  // the open line-up learns of her
  Loop::StepFor(2);
  const int64_t gold = me().player->gold;
  OpenHers();
  screen->view->OnClickCompoundButton();
  Loop::StepFor(1);
  Press("OnClickBuy");
  Loop::StepFor(5);
  const auto show = As<GetSingleRoleConroller>(UIManager::getCurrUIController());
  ASSERT_TRUE(show) << Texts();
  EXPECT_EQ(show->type, GetSingleType::ROLE);
  EXPECT_EQ(show->RoleId, kHerCard);
  Tap("确定");  // into the empty place
  Loop::StepFor(1);
  show->view->DoMaskCallBack();
  Loop::StepFor(1);
  EXPECT_TRUE(UserInstance::MyRole(kFriend));
  EXPECT_EQ(team, (List<int>{1, 2, kFriend, 0, 0, 0}));
  // Twelve pieces less the five used leave seven.
  EXPECT_EQ(Have(kHerCard + 1), 7);
  EXPECT_LT(me().player->gold, gold);
  // Closes whatever screen is in front, one per second, until the line-up can be seen.
  while (!PreFightView::Instance()->Object().Active())  // an offer may stand over it
    UIManager::getCurrUIController()->GetView()->ClickBack(), Loop::StepFor(1);
  EXPECT_EQ(PreFightView::Instance()->CurRoleData(), team);
  PreFightView::Instance()->ClickBack();
  Loop::StepFor(2);
  EXPECT_NE(Stage().find("M9"), std::string::npos) << Stage();

  Restart();
  EXPECT_TRUE(me().extra->fighters.Find([](auto& role) { return role->roleId == kFriend; }));
  EXPECT_EQ(me().extra->playerDefaultRole->rIds, (List<int>{1, 2, kFriend, 0, 0, 0}));
}

TEST_F(Compound, ARefusedRequestFreesTheScreen) {
  LogIn("level60");
  Lack(12);
  OpenHers();
  // Arranges the refusal beforehand; it meets the next combine request, which CombinePiece sends.
  local->game.Next("G:PackHandler.combine", server::Instead::Refuse, 20013);
  screen->view->CombinePiece(1);
  // Pressed while the answer is still outstanding, so the player is only told to wait.
  screen->view->OnClickCompoundButton();
  EXPECT_TRUE(Hears("正在合成中"));
  Loop::StepFor(1);
  EXPECT_FALSE(screen->view->blocker->Object().Active());
  EXPECT_EQ(Have(kHerCard + 1), 12);
}

// refusal is used only as zero or not: the test checks whether the pieces were combined, not which
// code came back.
struct Sent {
  int pieces, count, refusal;
};
struct CompoundServer : Compound, testing::WithParamInterface<Sent> {};
TEST_P(CompoundServer, TakesEverythingOrNothing) {
  LogIn("level60");
  Lack(GetParam().pieces);
  bool made = false;
  ReqPack().Combine([&](bool done) { made = done; }, kHerCard, GetParam().count);
  Loop::StepFor(1);
  EXPECT_EQ(made, !GetParam().refusal);
  EXPECT_EQ(Have(kHerCard + 1), GetParam().pieces - (made ? 5 * GetParam().count : 0));
  EXPECT_EQ(static_cast<bool>(UserInstance::MyRole(kFriend)), made);
}
// Two characters need ten pieces: 10 - 5 * 2 leaves 0. With nine the whole order is refused and
// all nine stay, although one character could be made. A count of 0 is refused as well.
INSTANTIATE_TEST_SUITE_P(Cases, CompoundServer, testing::Values(Sent{10, 2, 0}, Sent{9, 2, 20013}, Sent{10, 0, 20012}));
}  // namespace
