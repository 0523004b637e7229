/*
 * Tests what goes on around the houses: friends' visits and repairs, the gold tree, upgrades of
 * furniture, buying houses and rewards for sets. Some tests tap through the screens and others
 * send requests through Answer, which steps the loop and hands back the reply. The outcome is then
 * checked in the client's data, in the server's record of the player, or in both. Later moves the
 * clock on where something takes time, and Restart shows whether a change was kept.
 */
#include "engine/Clock.h"
#include "engine/draw3d/Camera.h"
#include "features/house/CoinTreeController.h"
#include "features/house/Furniture.h"
#include "features/house/House.h"
#include "features/house/SweepManager.h"
#include "features/house/UpgradeFurnitureView.h"
#include "features/social/friends/FriendsController.h"
#include "requests/ReqDollHouse.h"
#include "requests/ReqDollHouseEvent.h"
#include "requests/ReqQuest.h"
#include "server/features/house/Rooms.h"
#include "server/features/social/Friends.h"
#include "ui/GotoHelper.h"
#include "ui/ScreenHooks.h"
#include "ui/StaticModelController.h"

// What happens around the doll houses, as a player does it and as the server keeps it.
struct HouseLife : House {
  // The scene text is replaced before Forget and Enter, so that Main is built from this bare one,
  // with the UI and nothing else. LogIn comes last, when scene and server are ready for a player.
  void SetUp() override {
    House::SetUp();
    templates["scenes/Main"] = "<object name='UIManager' layer='UI'><UIRoot/><UIManager/></object>";
    Template::Forget("scenes/Main");
    Enter("Main");
    KeepPlayers();
    LogIn("level60");
  }
  void TapObject(const SceneObject& object) { person.TapAt(Person::Middle(object, object.Get<TapArea>()->Area())); }
  // For things in the room, which have a collider and no area on the screen: the middle of the box
  // goes from its own space to the world and from there to a pixel.
  void TapInSpace(const SceneObject& object) {
    const glm::vec3 middle = object.ToWorld(object.Get<BoxCollider>()->GetBounds().Centre());
    person.TapAt(glm::vec2(Camera::Main()->WorldToScreen(middle)));
  }
  static SweepManager& Around() { return *SweepManager::Ins(); }
  // The first event of that type, or null when there is none left; a test that reads through the
  // result needs one to be there.
  static Ref<SweepGameObject> Event(int type) {
    for (auto& event : Around().Object().GetAllInChildren<SweepGameObject>())
      if (event->event && event->event->eventType == type) return event;
    return nullptr;
  }
  void Confirm() {  // what was obtained
    ASSERT_TRUE(person.Sees("恭喜获得", 6)) << Texts();
    person.Tap("确定");
    person.Wait(1);
  }
  // Counts from the present device time, so several calls add up; the time zone stays.
  static void Later(int64_t milliseconds) { Clock::SetDevice(Clock::DeviceMs() + milliseconds, Clock::DeviceZone()); }

  // What the server answers; none when it refuses.
  template <class R, class Call>
  R Answer(Call call) {
    // Starts as false, 0, null or an empty list, which is what a refusal leaves behind. The
    // callback writes into this local, so the answer has to come within the 0.3 seconds stepped
    // below.
    R answer{};
    call(Callback<R>([&answer](R got) { answer = got; }));
    Loop::StepFor(0.3);
    return answer;
  }
};

TEST_F(HouseLife, AFriendsHouseIsSweptAndItsTreeWatered) {
  int calls = 0;  // one friend calls for help
  // The first friend who calls keeps his events and the others lose theirs, so that a single
  // repair is enough to put out the red dot.
  for (auto& who : server::Friends::Of(me()))
    if (who->sosStatus && ++calls > 1)
      local->world.Find(who->playerId)->kept.Get<List<DollHouseEventInfo>>("house.events").clear();
  EXPECT_EQ(UserInstance::instance->RedPoint.hasSOSFriend, 1);
  Open();
  hub()->OnClickDollHouse();
  ASSERT_TRUE(RunUntil(&AtHome));
  person.Wait(1);
  TapObject(*MainDollHouseView::Instance()->friendBtn);
  ASSERT_TRUE(person.Sees("SOS", 5)) << Texts();
  person.Wait(1);
  // The friends' list holds other buttons too, some perhaps without a caption; the first one that
  // reads SOS leads to the friend.
  for (auto& button : MainDollHouseView::Instance()->friendsPanel->Object().GetAllInChildren<Button>())
    if (button->Caption() && button->Caption()->Text() == "SOS") {
      TapObject(button->Object());
      break;
    }
  ASSERT_TRUE(RunUntil([] { return AtHome() && !MainDollHouseView::Instance()->GetController()->isMyself; }));
  person.Wait(1);
  const int helps = static_cast<int>(Around().dTimes->nowCount), medals = UserInstance::UserData()->friendShip;

  TapInSpace(Event(2)->mr->Object());
  Confirm();
  EXPECT_EQ(UserInstance::UserData()->friendShip, medals + 10);
  EXPECT_EQ(Around().dTimes->nowCount, helps - 1);
  // The event may be gone or still stand there with the player who dealt with it entered; both
  // count as repaired.
  EXPECT_FALSE(Event(2) && Event(2)->event->playerId == 0);
  EXPECT_EQ(UserInstance::instance->RedPoint.hasSOSFriend, 0);  // the hub's dot goes out

  TapInSpace(Around().Tree->Find("Water")->GetInChildren<PictureRenderer>()->Object());
  Confirm();
  // Ten medals for the repair and five more for the water.
  EXPECT_EQ(UserInstance::UserData()->friendShip, medals + 15);
  EXPECT_FALSE(Around().Tree->Find("Water"));

  // Starts again to see that the medals are in the server's record and not just on the screen.
  Restart();
  EXPECT_EQ(me().player->friendshipMedal, medals + 15);
  person.Tap("回家");
  ASSERT_TRUE(RunUntil([] { return AtHome() && MainDollHouseView::Instance()->GetController()->isMyself; }));
  person.Wait(1);
  TapInSpace(*Around().email);
  EXPECT_TRUE(person.Sees("的摇钱树浇水成功", 5)) << Texts();
}

TEST_F(HouseLife, FurnitureGrowsAndSoDoesCharm) {
  ScreenHooks::checkHideTop.Set(&StaticModelController::CheckHideTop);  // its way back is taken
  Open();
  GotoHelper(hub().get()).OnClickHouseItem();
  ASSERT_TRUE(person.Sees("座椅", 5)) << Texts();
  person.Tap("座椅");
  person.Wait(1);
  person.Tap("一键放入");
  // Read after the cards are put in and before the upgrade, so the differences below belong to the
  // upgrade alone.
  const int charm = UserInstance::UserData()->face;
  const int64_t gold = UserInstance::UserData()->gold;
  auto& screen = *UIManager::getCurrUIController()->GetView()->Get<UpgradeFurnitureView>();
  const std::string level = screen.label_addLv->Text(), price = screen.label_gold->Text();
  EXPECT_NE(level, screen.label_lv->Text());
  person.TapAt(Person::Middle(screen.upgradeBtn->Object(), screen.upgradeBtn->Area()));
  // label_addLv showed the level that these cards would reach; the upgrade is done when the
  // present level reads the same.
  ASSERT_TRUE(person.WaitFor([&] { return screen.label_lv->Text() == level; }, 5)) << Texts();
  EXPECT_GT(UserInstance::UserData()->face, charm);
  EXPECT_EQ(std::to_string(gold - UserInstance::UserData()->gold), price);

  screen.OnClickCheckButton();
  ASSERT_TRUE(person.Sees("颜值称号", 5)) << Texts();
  person.Wait(1);
  person.TapThing("close");
  person.Wait(1);
  // The point is given in the units of the UI and turned into pixels, so the tap does not depend
  // on the size of the window.
  person.TapAt(UIRoot::Current()->ToPixel({-442, 242}));
  EXPECT_TRUE(person.WaitFor([] { return OnTop(); }, 5)) << "the way back is there again";

  const int now = UserInstance::UserData()->face;
  Restart();
  EXPECT_EQ(me().player->face, now);
  const auto sofa = me().extra->houseItemList.Find([](auto& own) { return own->itemId == 11030; });
  // The label has the form Lv3 for level 3, so the server's number is brought into the same form.
  EXPECT_EQ("Lv" + std::to_string(sofa->level), level);
}

TEST_F(HouseLife, ACardShowsWhatItsUpgradeHasBrought) {
  const List<DollHouseItem>& pieces = UserInstance::instance->playerExtra->houseItemList;
  const auto sofa = pieces.Find([](auto& own) { return own->itemId == 11030; });
  // The card gets the old level when it is opened. After the way back it must show the new one, so
  // it cannot go on showing what it was given.
  Furniture::Show({sofa->itemId, sofa->level, pieces, true});
  ASSERT_TRUE(person.Sees("Lv" + std::to_string(sofa->level), 5)) << Texts();
  person.Wait(1);
  person.Tap("升级");
  ASSERT_TRUE(person.Sees("一键放入", 5)) << Texts();
  person.Wait(1);
  auto& upgrade = *UIManager::getCurrUIController()->GetView()->Get<UpgradeFurnitureView>();
  upgrade.OnClickQuickPutCardsMiddleButton();
  const std::string level = upgrade.label_addLv->Text();
  ASSERT_NE(level, upgrade.label_lv->Text());
  upgrade.OnClickUpgradeButton();
  ASSERT_TRUE(person.WaitFor([&] { return upgrade.label_lv->Text() == level; }, 5));
  upgrade.ClickBack();
  ASSERT_TRUE(person.Sees("获取途径", 5)) << Texts();
  EXPECT_TRUE(person.Sees(level, 2)) << Texts();
}

TEST_F(HouseLife, ARefusedUpgradeCanBeTriedAgain) {
  auto upgrade = New<UpgradeFurnitureController>();
  upgrade->itemId = 11030;
  UIManager::NextMoudle(upgrade);
  Loop::StepFor(1);
  upgrade->view->OnClickQuickPutCardsMiddleButton();
  // Makes the server refuse the next upgrade, and that one alone is prepared.
  local->game.Next("G:DollHouseHandler.upLevel", server::Instead::Refuse, 120013);
  upgrade->view->OnClickUpgradeButton();
  EXPECT_FALSE(upgrade->view->upgradeBtn->Enabled());  // a second tap would feed as many cards again
  Loop::StepFor(0.5);
  EXPECT_TRUE(upgrade->view->upgradeBtn->Enabled());
  // The ten cards that were put in must still lie there, ready for another try.
  EXPECT_EQ(upgrade->view->grid_add->Shown().size(), 10u);
}

// The price follows the time that is left; nobody pays less than that, and the gold comes once.
TEST_F(HouseLife, TheTreeBearsGoldOnce) {
  using Tree = Rec<DollHouseTreeInfo>;
  auto start = [this] { return Answer<Tree>([](auto done) { ReqDollHouseEvent().StartFarm(done); }); };
  auto end = [this] { return Answer<Tree>([](auto done) { ReqDollHouseEvent().EndFarm(done); }); };
  auto price = [this] { return Answer<int>([](auto done) { ReqDollHouseEvent().GetStopFarmDiamondNum(done); }); };
  auto stop = [this](int n) { return Answer<Tree>([n](auto done) { ReqDollHouseEvent().StopFarm(done, n); }); };
  const int gold = me().player->gold;
  // The first harvest returns the tree to Idle and pays 8800; a second one straight after gets no
  // answer and so reads as null.
  ASSERT_EQ(end()->state, SweepManager::Idle);  // it was ripe
  EXPECT_EQ(me().player->gold, gold + 8800);
  EXPECT_FALSE(end());

  const Tree farming = start();
  ASSERT_EQ(farming->state, SweepManager::Farming);
  EXPECT_FALSE(start());
  const int full = price(), diamonds = me().player->diamond;
  EXPECT_FALSE(stop(0));
  // Half of the time: farmLastTime is in seconds, so 7200 gives 3,600,000 milliseconds, one hour
  // of two.
  Later(farming->farmLastTime * 500);
  // Offers the full price asked at the start, yet half of it is taken, as half of the time is
  // left.
  ASSERT_EQ(stop(full)->state, SweepManager::Ripe);
  EXPECT_EQ(me().player->diamond, diamonds - full / 2);
  EXPECT_EQ(end()->state, SweepManager::Idle);
}

TEST_F(HouseLife, ATreeTakesNoMoreFertiliserThanItNeeds) {
  // Puts the tree shortly before level 20, so that of the 50 offered very little is needed and 49
  // are left.
  me().kept.Get<int32_t>("tree.level") = 19, me().kept.Get<int32_t>("tree.exp") = 1100;
  const auto tree = Answer<Rec<DollHouseTreeInfo>>([](auto done) { ReqDollHouseEvent().UseMuck(done, 50); });
  ASSERT_TRUE(tree);
  EXPECT_EQ(tree->level, 20);
  EXPECT_EQ(tree->muckNum, 49);
}

TEST_F(HouseLife, AnInvitedFriendComesAndRepairs) {
  GoHome();
  person.Wait(1);
  const int64_t event = Event(2)->event->eventId;
  const int medals = me().player->friendshipMedal;
  // The owner gets no award for his own event, so he has to invite someone; a second invitation
  // for the same event is refused.
  EXPECT_TRUE(Answer<List<Award>>([&](auto done) { ReqDollHouseEvent().HandleEvent(done, event); }).empty());
  EXPECT_TRUE(Answer<bool>([&](auto done) { ReqDollHouseEvent().Invite(done, event, 2); }));
  EXPECT_FALSE(Answer<bool>([&](auto done) { ReqDollHouseEvent().Invite(done, event, 2); }));
  // A little over a minute, after which the friend has come and the medals are there.
  Later(61'000);
  Loop::StepFor(3);
  EXPECT_EQ(me().player->friendshipMedal, medals + 10);
  // Looks for the id and not the type, since another event of the same type could stand there.
  const auto stillThere = [event] {
    return std::ranges::any_of(Around().Object().GetAllInChildren<SweepGameObject>(),
                               [event](auto& e) { return e->event && e->event->eventId == event; });
  };
  EXPECT_TRUE(RunUntil([&] { return !stillThere(); }, 60)) << "who looks on sees that it is repaired";
  TapInSpace(*Around().email);
  EXPECT_TRUE(person.Sees("帮你维修家私成功", 5)) << Texts();
  const auto log = Answer<List<LogDollHouseEventInfo>>([](auto done) { ReqDollHouseEvent().Log(done, 1); });
  ASSERT_EQ(log.size(), 1);
  EXPECT_EQ(log[0]->helpPlayerId, 2);
}

TEST_F(HouseLife, AVisitEndsWhereItBegan) {
  Open();
  UIManager::NextMoudle(New<FriendsController>());
  ASSERT_TRUE(person.Sees("好友", 5)) << Texts();
  person.Wait(1);
  const List<PlayerFriendInfo> friends = server::Friends::Of(me());
  Hooks::VisitDollHouse(server::Rooms::Furnished(friends[0]->playerId, 1, {}), {}, friends[0], false);
  ASSERT_TRUE(RunUntil(&AtHome));
  MainDollHouseView::Instance()->ClickBack();
  // The scene comes back before its screens do, so the controller and its view are checked for
  // null until both are there.
  EXPECT_TRUE(RunUntil([] {
    const auto top = UIManager::getCurrUIController();
    return Scenes::Current() == "Main" && top && top->Name() == "FriendsController" && top->GetView();
  }));
}

TEST_F(HouseLife, TheNextHouseIsEmptyAndAllFurnitureInTheStore) {
  const int diamonds = me().player->diamond, pieces = me().extra->houseItemList.size();
  // The number is the house that he moves out of. He lives in house 1, so leaving 2 is refused and
  // costs nothing.
  auto buy = [this](int leaves) {
    return Answer<List<DollHouse>>([leaves](auto done) { ReqDollHouse().Buy(done, leaves); });
  };
  EXPECT_TRUE(buy(2).empty());  // he lives in the first
  const List<DollHouse> rooms = buy(1);
  ASSERT_EQ(rooms.size(), 3);
  for (auto& room : rooms) EXPECT_EQ(room->items.size(), 2) << "its coverings";
  EXPECT_EQ(me().player->diamond, diamonds - 800);
  // The new rooms hold just their coverings, while the number of pieces owned stays the same.
  EXPECT_EQ(me().extra->houseItemList.size(), pieces);

  auto card = [this](int id) { return Answer<List<DollHouse>>([id](auto done) { ReqDollHouse().UseCard(done, id); }); };
  EXPECT_TRUE(card(40020).empty());  // of the house that he has
  // The card opens the house with four rooms and takes no diamonds; the sum below is still the one
  // from the purchase.
  EXPECT_EQ(card(40030).size(), 4);
  EXPECT_EQ(me().player->diamond, diamonds - 800);
  EXPECT_TRUE(buy(3).empty());  // there is none after it
}

TEST_F(HouseLife, SetsAreGivenInTheirOrderForAllTheirPieces) {
  auto receive = [this](int set) {
    return Answer<Rec<LastingInfo>>([set](auto done) { ReqQuest().ReceiveHouseItemGroupSet(done, set); });
  };
  const int diamonds = me().player->diamond;
  // Set 2 is refused while set 1 is still to be received, and set 1 is paid once, with 50
  // diamonds.
  EXPECT_FALSE(receive(2));
  ASSERT_TRUE(receive(1));
  EXPECT_EQ(me().player->diamond, diamonds + 50);
  EXPECT_FALSE(receive(1));
  // It is the turn of set 2 now, so the refusal that follows comes from the missing piece; the
  // record stays at set 1.
  me().extra->houseItemList.RemoveIf([](auto& own) { return own->itemId == 11164; });
  EXPECT_FALSE(receive(2));
  EXPECT_EQ(me().extra->lastingInfo->houseCollectReceive, 1);
}
