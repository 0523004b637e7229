/*
 * Checks the state held for the logged-in player and the helpers that read or change it. Most
 * tests put data into the player's record, the bag or the tables, send a push or call a helper,
 * and read the result back. Others reset the login to see what is forgotten, or replace hooks and
 * read what would have been shown. Where a test compares records themselves, it is to learn
 * whether a push replaced the stored one.
 */
#include "state/UserInstance.h"

#include "config/ItemIds.h"
#include "config/XmlSysConfig.h"
#include "engine/ui/TapArea.h"
#include "entities/AwardPack.h"
#include "entities/DollHouseItem.h"
#include "entities/GameWorldConfig.h"
#include "entities/PlayerGuide.h"
#include "entities/RoleGarmentMallConf.h"
#include "Playing.h"
#include "state/CostHelper.h"
#include "state/DataHelper.h"
#include "state/EventController.h"
#include "state/RoleRedPoint.h"

TEST_F(Playing, ASecondPlayerFindsNothingOfTheFirst) {
  Own(5, 3);
  EXPECT_EQ(UserInstance::GetCountInPack(5), 3);
  Global->newAchievementList = {7};
  Global->ignoreOp = true;
  int answered = 0;
  // One pack on day 4 gives 14, so 28 means the callback ran twice for a single answer.
  auto count = [&](const List<AwardPack>& packs, int day) { answered += packs.size() * 10 + day; };
  DataHelper::GetSevenDay(count);
  Answer(List<AwardPack>{New<AwardPack>()}, 4);
  Loop::Step(0.1);
  DataHelper::GetSevenDay(count);
  EXPECT_EQ(answered, 28) << "the second time from memory";
  // These requests stay open over the reset, so that one of their answers can arrive when somebody
  // else is logged in.
  UserInstance::DoFirstLoginLoad();  // its answers will come too late

  UserInstance::Reset();
  EXPECT_FALSE(UserInstance::isLogin());
  EXPECT_EQ(UserInstance::UserData(), nullptr);
  EXPECT_TRUE(Global->newAchievementList.empty());
  // Not everything in Global belongs to the player: the list of new achievements is emptied, but
  // this switch survives the reset.
  EXPECT_TRUE(Global->ignoreOp);

  Login(2, "Bea");
  EXPECT_EQ(UserInstance::GetCountInPack(5), 0);
  auto row = New<RoleGarmentMallConf>();
  // The late answer must not land in the second player's data.
  Answer(List<RoleGarmentMallConf>{row});
  EXPECT_TRUE(UserInstance::instance->RoleGarmentMallConfList.empty());
  // Earlier requests are dropped from the record first, so the one call counted below can only be
  // the new question. A remembered answer would have sent none.
  calls.clear();
  DataHelper::GetSevenDay(count);
  EXPECT_EQ(calls.size(), 1) << "asked anew";
}

TEST_F(Playing, ControllersAreMadeOnceAndForgetThePlayer) {
  // Popup has no ForgetPlayer, so the reset must put its fields back by itself; Quiet brings its
  // own, and the reset calls it.
  struct Popup : Living {
    std::string secret;
  };
  struct Quiet : Living {
    int forgotten = 0;
    void ForgetPlayer() { ++forgotten; }
  };
  Shared<Popup> popup;
  Shared<Quiet> quiet;
  // The reference is kept over the reset to show that the object stays at its address. Whoever
  // holds a pointer to a controller can go on using it.
  Ref<Popup> first = popup.get();
  popup->secret = "Ann's";
  quiet->forgotten = 0;
  UserInstance::Reset();
  EXPECT_EQ(first, popup.get());
  EXPECT_EQ(popup->secret, "");
  EXPECT_EQ(quiet->forgotten, 1);
  // ResetRun goes further than a logout: the next access finds a controller with its starting
  // values.
  Resettable::ResetRun();
  EXPECT_EQ(quiet->forgotten, 0) << "the next test begins with new ones";
}

TEST_F(Playing, TheBagIsLookedUpAnewWhenAStackIsEmpty) {
  EXPECT_EQ(UserInstance::GetPack(5), nullptr);
  Rec<Pack> old = Own(5, 2);
  EXPECT_EQ(UserInstance::GetPack(5), old);
  // A count changed in the record is seen at once, since lookups give out the stored record and
  // not a copy.
  old->goodsCount = 7;  // as a push changes it
  EXPECT_EQ(UserInstance::GetCountInPack(5), 7);
  // An empty stack is the sign to search the list again. Were the old record kept, the new stack
  // of the same item would stay hidden behind it.
  old->goodsCount = 0;
  Extra().packList.clear();
  Rec<Pack> fresh = Own(5, 1);
  EXPECT_EQ(UserInstance::GetPack(5), fresh);
}

TEST_F(Playing, APushedPlayerRenewsValuesClockAndRedPoints) {
  auto player = New<Player>();
  // The energy is below zero on purpose; the player's data must show 0 instead.
  player->playerId = 1, player->energy = -2, player->serverTime = kNoon + 60000;
  player->lastEnergyRecoverTime = 5000, player->engeryRecover = 300;
  UserInstance::SetUserData(New<UserData>(player));
  EXPECT_EQ(UserInstance::UserData()->energy, 0);
  // A new UserData has a text for players without a family, while the injection below copies the
  // player's empty name over it.
  EXPECT_EQ(UserInstance::UserData()->leagueName, "暂未加入家族");
  DataHelper::InjectionPlayerToUser(UserInstance::UserData(), player);
  EXPECT_EQ(UserInstance::UserData()->leagueName, "");
  // The last recovery is in milliseconds and the interval in seconds: 5000 + 300 * 1000.
  EXPECT_EQ(UserInstance::UserData()->nextRecoverEnegryTime, 305000);
  EXPECT_EQ(UserInstance::GetServerTime(), kNoon + 60000);
  // Null on either path is ignored and must not log the player out.
  UserInstance::SetUserData(nullptr);
  DataHelper::InjectionPlayerToUser(nullptr, player);
  EXPECT_TRUE(UserInstance::isLogin());
}

TEST_F(Playing, ThePowerTextWaitsForTheBattlesEnd) {
  seen->power = 100;
  // The first reading only sets the starting point of 100, so no text appears for it.
  UserInstance::instance->isFirstGetFighting = true;
  UserInstance::SetFightingText();
  seen->battle = true;
  // Both rises fall into the battle and are held back.
  for (int power : {120, 150}) seen->power = power, UserInstance::SetFightingText();
  EXPECT_TRUE(seen->powerTexts.empty());
  seen->battle = false;
  UserInstance::SetFightingText();
  UserInstance::SetFightingText();
  // One text covers both rises, from 100 by 50. The second call after the battle finds no change
  // and adds nothing.
  EXPECT_EQ(seen->powerTexts, (std::vector<std::pair<int, int>>{{100, 50}}));
}

TEST_F(Playing, PushedCharactersAreMergedBeforeScreensHearOfThem) {
  struct Listener : Component {
    int heard = 0;
    void Hear(const List<PlayerRole>& roles) { heard += roles.size(); }
    void Fail() { throw std::runtime_error("a broken screen"); }
  };
  EventController& hub = *GlobalManager::instance->eventController;
  Ref<Listener> broken = SceneObject::Create("broken")->Add<Listener>();
  Ref<Listener> gone = SceneObject::Create("gone")->Add<Listener>();
  Ref<Listener> screen = SceneObject::Create("screen")->Add<Listener>();
  // The failing listener is added first, so the others are reached only if its exception is caught
  // and reported for it alone.
  hub.PushFighterUpdateEvent.Add(On(broken.get(), &Listener::Fail));
  for (const auto& l : {gone, screen}) hub.PushFighterUpdateEvent.Add(On(l.get(), &Listener::Hear));
  // Its handler is left in the event on purpose. A destroyed listener must be passed over without
  // a report, which is why a single one is expected below.
  gone->Object().Destroy();

  Extra().fighters = {Role(1), Role(2)};
  auto stronger = Role(1, 12), fresh = Role(3);
  // Character 1 is replaced, while 3 and even the id 0 are added, which makes four out of two. The
  // listener hears of all three pushed ones.
  hub.sendPushFighterUpdateEvent({stronger, fresh, Role(0)});
  EXPECT_EQ(Extra().fighters.size(), 4);
  EXPECT_EQ(UserInstance::MyRole(1), stronger);
  EXPECT_TRUE(UserInstance::GetRoleRedPoint(1)->isShowHenshinRedPoint);
  EXPECT_EQ(UserInstance::GetRoleRedPoint(3)->role, fresh);
  EXPECT_EQ(screen->heard, 3);
  EXPECT_EQ(ReportCount(), 1);
  ResetReports();
  // A handler made afresh from the same object and method must compare equal to the added one, or
  // nothing would be removed.
  hub.PushFighterUpdateEvent.Remove(On(screen.get(), &Listener::Hear));
  hub.PushFighterUpdateEvent.Remove(On(broken.get(), &Listener::Fail));
  hub.sendPushFighterUpdateEvent({fresh});
  EXPECT_EQ(screen->heard, 3);
}

TEST_F(Playing, PushedFurnitureReplacesTheOwnedCard) {
  auto card = [](int id, int level) {
    auto item = New<DollHouseItem>();
    item->itemId = id, item->level = level;
    return item;
  };
  Extra().houseItemList = {card(1, 1), card(2, 1)};
  // Card 1 comes twice in one push and the later one wins, so its level is 3. Card 4 is new and
  // makes the list three long.
  GlobalManager::instance->eventController->UpdateDollHouseItem({card(1, 2), card(1, 3), card(4, 1)});
  EXPECT_EQ(Extra().houseItemList.size(), 3);
  EXPECT_EQ(Global->GetHouseItemBaseById(1)->level, 3);
}

TEST_F(Playing, WhatACharacterCanLearn) {
  auto role = Role(1, 10, 4);
  role->skill1Level = role->skill2Level = 1, role->skill3Level = 3, role->skill4Level = 1;
  // Skill 4 is missing at rebirth 4 and comes with 5, while skill 1 drops out once it reaches
  // level 10. At rebirth 1 nothing can be learnt. The answer holds skill numbers counted from 1.
  EXPECT_EQ(CostHelper::SkillCanUpgrade(role), (std::vector{1, 2}));
  role->rebirth = 5, role->skill1Level = 10;
  EXPECT_EQ(CostHelper::SkillCanUpgrade(role), (std::vector{2, 4}));
  role->rebirth = 1;
  EXPECT_TRUE(CostHelper::SkillCanUpgrade(role).empty());

  const std::tuple<const char*, bool> grades[] = {{"10,0,900", true},   {"10,0,1001", false}, {"11,0,900", false},
                                                  {"10,0,0", false},    {"10,0", false},      {"10,x,900", false},
                                                  {"10,0,900,3", true}, {"10,0,900,4", false}};
  // With this bag and the cost "10,0,900" the point shows; 11 in the first place, 1001 in the
  // third or 4 stones in the fourth are too much. The fourth number may be left out, but a third
  // that is missing or 0, or a part that is no number, keeps the point down.
  Own(3010, 10), Own(ItemIds::kGradeStone, 3);
  for (auto [cost, shows] : grades) {
    XmlSysConfig::ShowFuncMall("JINJIE-1")->extra = cost;
    RoleRedPoint point;
    point.role = role;
    point.UpdateChangelifeRedPoint();
    EXPECT_EQ(point.isShowChangelifeRedPoint, shows) << cost;
  }
}

TEST_F(Playing, IconsShowTheirTips) {
  static std::string shown;
  shown.clear();
  Hooks::ShowTips.Set([](const std::string& key) { shown += key + " "; });
  auto award = New<Award>();
  award->itemId = 30015;
  Ref<TapArea> icon = SceneObject::Create("icon")->Add<TapArea>();
  GlobalManager::AddOnPressEvent(award, &icon->Object());
  icon->onPress(*icon, true);
  // Letting go shows no second tip.
  icon->onPress(*icon, false);
  award->type = Award::TYPE_ROLE, award->itemId = 3021;  // the card of the second character
  GlobalManager::AddOnPressEvent(award, &icon->Object());
  icon->onPress(*icon, true);
  award->type = Award::TYPE_DIAMOND, award->itemId = 0;
  // Binding twice must replace the first handler: the single click below adds one "-2,1", not two.
  for (int i = 0; i < 2; ++i) DataHelper::BindOnClickItem(award, &icon->Object());
  icon->onClick(*icon);
  EXPECT_EQ(shown, "30015,1 2,0 -2,1 ");
}

TEST_F(Playing, AwardsAddUp) {
  auto award = [](int type, int item, int num) {
    auto a = New<Award>();
    a->type = type, a->itemId = item, a->num = num;
    return a;
  };
  List<Award> awards{award(3, 0, 100), award(0, 5, 1), award(3, 0, 50)};
  List<Award> merged = DataHelper::MergeAward(awards);
  // Awards of the same type and item become one, here 100 + 50, and keep the place of the first.
  ASSERT_EQ(merged.size(), 2);
  EXPECT_EQ(merged[0]->num, 150);
  // The sum goes into a new record; the list passed in, which may still be in use elsewhere, keeps
  // its numbers.
  EXPECT_EQ(awards[0]->num, 100);
  // A cost of zero is met even by somebody who owns none of the item.
  EXPECT_TRUE(DataHelper::CheckAwardCostEnough(award(0, 5, 0)));
  EXPECT_FALSE(DataHelper::CheckAwardCostEnough(award(3, 0, 1001)));
}

TEST_F(Playing, TheServersSwitchesDecideWhatThisPlatformShows) {
  // Read as bits, charging shows in the cases with 1 set (13, 9, 31), and the draw is off in those
  // with 16 set (20, 31). The club shows for 9 alone, which has 1 and lacks 4; 40 lacks both, so a
  // missing 4 is not enough.
  struct {
    int iosControl;
    bool charge, club, draw;
  } cases[] = {{13, true, false, true},   {12, false, false, true}, {9, true, true, true},
               {20, false, false, false}, {31, true, false, false}, {40, false, false, true}};
  // Before the terminal and its switches are set, the club is hidden and the draw allowed.
  EXPECT_FALSE(Global->ShowClub());
  EXPECT_TRUE(Global->TenLuckyEnabled());
  Global->terminal = "ios";
  Global->gameWorldConfig = New<GameWorldConfig>();
  for (auto& c : cases) {
    Global->gameWorldConfig->iosControl = c.iosControl;
    EXPECT_EQ(Global->ShowCharge(), c.charge) << c.iosControl;
    EXPECT_EQ(Global->ShowClub(), c.club) << c.iosControl;
    EXPECT_EQ(Global->TenLuckyEnabled(), c.draw) << c.iosControl;
  }
  EXPECT_TRUE(Global->loginUrl().ends_with("/account.do"));
  EXPECT_TRUE(Global->sound());
  Global->SetSound(false);
  EXPECT_FALSE(Global->sound());
}

TEST_F(Playing, TheGuideGoesOnWhereItWasLeft) {
  auto saved = New<PlayerGuide>();
  // Each row is the saved big and small step, then the step resumed, with -1 for no guide. A break
  // at 5,3 starts 5 from its beginning, from 5,4 on the part counts as done, and an unknown big
  // step ends the guide as well.
  const std::array<int, 4> places[] = {{5, 3, 5, 0}, {5, 0, 5, 0}, {5, 4, -1, -1}, {5, 9, -1, -1}, {40, 0, -1, -1}};
  for (auto [big, small, thenBig, thenSmall] : places) {
    saved->bigStep = big, saved->smallStep = small;
    UserInstance::SetPlayerGuide(saved);
    EXPECT_TRUE(UserInstance::Guider().IsStep(thenBig, thenSmall)) << big << "," << small;
  }
  EXPECT_TRUE(UserInstance::Guider().IsNotInGuide());

  // Side guides keep their own progress: 27 resumes at small step 20, but 31 at 0.
  for (auto [progress, then] : {std::pair{27, 20}, {31, 0}}) {
    saved->radar = progress;
    UserInstance::CheckSubGuide(PlayerGuide::BIG_RADAR);
    EXPECT_TRUE(UserInstance::Guider().IsStep(16, then)) << progress;
  }
  UserInstance::Guider().AfterNext(33);
  // Progress is written into the same record that was handed over, not into a copy.
  EXPECT_EQ(saved->radar, 33);
  saved->arena = 30;
  UserInstance::CheckSubGuide(PlayerGuide::BIG_ARENA);
  EXPECT_TRUE(UserInstance::Guider().IsBigStep(16)) << "the arena's guide is over";

  GuiderInfoLinked *first = GuiderInfoLinked::GetCurrGuiderInfo(5),
                   *forced = GuiderInfoLinked::GetCurrGuiderInfo(26, 30);
  // The forced step takes the place of the ordinary next one, once. Asked again from the same
  // first step, Next returns false and leaves the guide at 5,0.
  UserInstance::Guider().ForceNext(26, 30, 0);
  EXPECT_TRUE(UserInstance::Guider().Next(*first->guiderInfo));
  EXPECT_EQ(UserInstance::instance->guiderCurrent, forced);
  EXPECT_FALSE(UserInstance::Guider().Next(*first->guiderInfo));
  EXPECT_TRUE(UserInstance::Guider().IsStep(5, 0));
}

TEST_F(Playing, PartsOfTheGuideCanBeLeftOut) {
  // The pointers are fetched once and compared after each call of All, which changes the links
  // between these same steps and doesn't replace the steps.
  GuiderInfoLinked *second = GuiderInfoLinked::GetCurrGuiderInfo(2), *fifth = GuiderInfoLinked::GetCurrGuiderInfo(5);
  GuiderInfoLinked *end = GuiderInfoLinked::GetCurrGuiderInfo(2, 8), *next = GuiderInfoLinked::GetCurrGuiderInfo(5, 3);
  EXPECT_EQ(second->Next, fifth);
  EXPECT_EQ(fifth->Next, next);
  auto activity = New<ActivityControl>();
  activity->id = ActivityControl::TYPE_新手引导, activity->isActive = true, activity->description = "1,5,0,0";
  Extra().activityList = {activity};
  GuiderInfoLinked::All();
  EXPECT_EQ(second->Next, fifth);
  // With this description the guide jumps from 5 to the end, leaving out 5,3.
  EXPECT_EQ(fifth->Next, end);
  Global->hasGuide = false;  // the player declines it
  GuiderInfoLinked::All();
  // Declining cuts already after 2. The link behind 5 is back to normal, so All must build the
  // links anew each time and not add to the last change.
  EXPECT_EQ(second->Next, end);
  EXPECT_EQ(fifth->Next, next);
}

TEST_F(Playing, DollHousesOpenWithTheirLevel) {
  // This string hides the fixture's own seen for the length of the test. Being static it outlives
  // a run and has to be cleared.
  static std::string seen;
  seen.clear();
  Hooks::Toast.Set([](const std::string& text) { seen += text; });
  Hooks::VisitDollHouse.Set([](auto& houses, auto&, auto&, bool) { seen += std::to_string(houses.size()); });
  List<DollHouse> houses;
  houses.resize(2);
  GlobalManager::GoToDollHouse(houses, {}, nullptr, true);
  EXPECT_EQ(seen, "未达到开放等级");
  UserInstance::UserData()->level = 21;
  // The level is now high enough, but without a house there is neither a visit nor a message, so
  // only the 2 from the next call is added.
  GlobalManager::GoToDollHouse({}, {}, nullptr, true);
  GlobalManager::GoToDollHouse(houses, {}, nullptr, true);
  EXPECT_EQ(seen, "未达到开放等级2");
}
