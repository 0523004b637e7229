/*
 * Taps and drags through the line-up, pet and radar screens as a player would, and compares what
 * the views hold with what the local server has kept. `me()` is the server's record of the account
 * and `UserInstance` the client's, so a test that arranges state by hand often has to write it on
 * both sides. Requests are answered while the loop steps, which is why a `Loop::Steps` or a wait
 * stands between an action and its check. A team is a list of six places holding role ids, with 0
 * for an empty place; pets have four places.
 */
#include "engine/draw/Screen.h"
#include "engine/Preferences.h"
#include "entities/AllRecords.h"
#include "features/formation/PetPreFightView.h"
#include "features/formation/PreFightItem.h"
#include "features/formation/PreFightView.h"
#include "hub/MainGameController.h"
#include "requests/ReqBattle.h"
#include "requests/ReqGuide.h"
#include "requests/ReqPet.h"
#include "requests/ReqRole.h"
#include "server/features/formation/Helpers.h"
#include "server/game/Battle.h"
#include "server/game/Days.h"
#include "session/Declined.h"
#include "session/Session.h"
#include "SetTables.h"
#include "state/GlobalManager.h"

// Who fights is decided by dragging: pressed through as a player would, against the local server.
namespace {
// Enter comes last, so that the scene is built with the shipped template, the shipped tables and
// the screen size already in place.
struct LineUp : Session {
  void SetUp() override {
    Session::SetUp();
    templates.erase("scenes/Main"), Template::Forget("scenes/Main");  // the shipped one, with its canvas
    UseShippedTables();
    Screen::SetSize(960, 540);
    Enter("Main");
  }
  // Puts a fresh hub on top and presses its button. A failed ASSERT leaves only this helper, so
  // the calling test still goes on to its next line.
  void OpenFromHub(const char* button, const char* screen) {
    UIManager::NextMoudle(New<MainGameController>());
    ASSERT_TRUE(person.WaitFor(Open("MainGameController")));
    person.Wait(1);
    person.Tap(button);
    ASSERT_TRUE(person.WaitFor(Open(screen), 5)) << Texts();
    person.Wait(1);
  }
  // Takes canvas coordinates, whose origin is the middle, and turns them into the pixels that the
  // simulated finger works in.
  void Drag(glm::vec2 from, glm::vec2 to) {
    person.Drag(UIRoot::Current()->ToPixel(from), UIRoot::Current()->ToPixel(to));
  }
};
// Where things stand on the canvas.
constexpr glm::vec2 kFirstHead{280, 130},
    kPlace[]{{120, -100}, {-67, -100}, {-254, -100}, {24, 90}, {-164, 90}, {-352, 90}}, kNowhere{-440, 200};
}  // namespace

TEST_F(LineUp, WhoIsDraggedOntoTheStageFightsFromThenOn) {
  KeepPlayers();
  Play("new");
  DeclineGuide();
  OpenFromHub("阵容", "PreFightController");
  ASSERT_EQ(me().extra->playerDefaultRole->rIds, (List<int>{1, 0, 0, 0, 0, 0}));
  // A reference into the view's own list, not a snapshot: the checks below see each drag without
  // asking again.
  const auto& edited = PreFightView::Instance()->CurRoleData();
  Drag(kFirstHead, kPlace[2]);
  Drag(kFirstHead, kPlace[4]);
  // Both drags started at the same point and yet brought two different roles, since whoever is on
  // the stage leaves the head of the list. Which of 2 and 3 comes first is left open, hence the
  // comparison as sets.
  const int second = edited[2], third = edited[4];
  EXPECT_EQ(std::set({second, third}), std::set({2, 3})) << Texts();
  // From {1, 0, second, 0, third, 0} the drag exchanges places 2 and 0, which gives {second, 0, 1,
  // 0, third, 0}.
  Drag(kPlace[2], kPlace[0]);  // she changes places with the first one
  EXPECT_EQ(edited, (List<int>{second, 0, 1, 0, third, 0}));
  // Dropping somebody away from the places empties hers.
  Drag(kPlace[4], kNowhere);
  Drag(kPlace[2], kNowhere);
  EXPECT_EQ(edited, (List<int>{second, 0, 0, 0, 0, 0}));
  // The last one can't be taken off: a message comes up instead, and she keeps place 0.
  Drag(kPlace[0], kNowhere);
  EXPECT_TRUE(person.Sees("至少要保留一个角色上阵", 1)) << Texts();
  EXPECT_EQ(edited[0], second);
  person.Tap("确定");
  person.Wait(1);

  // Two more go to places 1 and 5. With the one who stayed at 0 that makes three, the number of
  // attackers expected at the end.
  Drag(kFirstHead, kPlace[1]);
  Drag(kFirstHead, kPlace[5]);
  // Copied here, because `edited` belongs to a view that is left before the comparison.
  const List<int> team = edited;
  person.Tap("保存");
  EXPECT_TRUE(person.Sees("阵容部署保存成功", 3)) << Texts();
  PreFightView::Instance()->ClickBack();
  ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10)) << Texts();

  // After the restart the team has to come from what the server stored when it was saved.
  Restart();
  EXPECT_EQ(me().extra->playerDefaultRole->rIds, team);
  EXPECT_EQ(server::Battle::LineUp(me())->attackers.size(), 3);
}

// With equal grades a sort has nothing to tell the roles apart by, so filling the list again could
// shuffle them unless ties are settled in a fixed way.
TEST_F(LineUp, NobodyMovesInTheListByHerself) {
  Play("level60");  // where all have the same grade
  OpenFromHub("阵容", "PreFightController");
  const auto heads = [] {
    std::vector<int> roles;
    for (auto& head : PreFightView::Instance()->Object().GetAllInChildren<PreFightItem>())
      roles.push_back(head->RoleId);
    return roles;
  };
  const std::vector<int> before = heads();
  // With an empty or very short list the comparison below would prove nothing.
  ASSERT_GT(before.size(), 10);
  PreFightView::Instance()->InitData();
  EXPECT_EQ(heads(), before);
}

// What the player has changed stays, and what has happened on other screens is seen.
TEST_F(LineUp, WhoJoinsMeanwhileStandsBesideWhatIsNotSaved) {
  Play("new");
  DeclineGuide();
  OpenFromHub("阵容", "PreFightController");
  PreFightView& view = *PreFightView::Instance();
  Drag(kFirstHead, kPlace[1]);
  // Whoever was dragged is 2 or 3, and the other one joins by way of another screen.
  const int dragged = view.CurRoleData()[1], joins = dragged == 2 ? 3 : 2;
  // The client's saved team now claims place 1 for the newcomer, where the unsaved one already
  // stands. InitBack keeps the unsaved one and moves the newcomer to the next free place: if 2 was
  // dragged, the result is {1, 2, 3, 0, 0, 0}.
  UserInstance::instance->playerExtra->playerDefaultRole->rIds = {1, joins, 0, 0, 0, 0};
  // A copy is raised, so level 17 can reach the label only through the pushed event and not
  // through a record changed behind the view's back.
  auto raised = New<PlayerRole>(*UserInstance::MyRole(1));
  raised->level = 17;
  GlobalManager::instance->eventController->sendPushFighterUpdateEvent({raised});
  view.InitBack();
  EXPECT_EQ(view.CurRoleData(), (List<int>{1, dragged, joins, 0, 0, 0}));
  EXPECT_EQ(view.prefightRoleItem[0]->label_lv->Text(), "17");
}

// 取消 here means leaving without saving: the hub opens, and place 1 stays empty on the server.
TEST_F(LineUp, LeavingAsksAboutWhatIsNotSaved) {
  Play("new");
  DeclineGuide();
  OpenFromHub("阵容", "PreFightController");
  Drag(kFirstHead, kPlace[1]);
  PreFightView::Instance()->ClickBack();
  ASSERT_TRUE(person.Sees("阵容部署已经改变", 2)) << Texts();
  person.Tap("取消");
  EXPECT_TRUE(person.WaitFor(Open("MainGameController"), 10));
  EXPECT_EQ(me().extra->playerDefaultRole->rIds[1], 0);
}

TEST_F(LineUp, TheServerTakesOnlyTeamsThatCanFight) {
  Play("new");
  DeclineGuide();
  // `answer` starts as false, so a request that gets no reply within ten steps counts as refused.
  auto saved = [&](const List<int>& team) {
    bool answer = false;
    ReqBattle().SaveBattleArray([&](bool ok) { answer = ok; }, team, {});
    Loop::Steps(10);
    return answer;
  };
  // A list of three is accepted, and the places it doesn't name are filled with 0.
  EXPECT_TRUE(saved({2, 0, 1}));
  EXPECT_EQ(me().extra->playerDefaultRole->rIds, (List<int>{2, 0, 1, 0, 0, 0}));
  EXPECT_FALSE(saved({0, 0, 0, 0, 0, 0})) << "nobody";
  EXPECT_FALSE(saved({2, 2, 0, 0, 0, 0})) << "somebody twice";
  EXPECT_FALSE(saved({9, 0, 0, 0, 0, 0})) << "not owned";
  // Starts as true this time: false then proves that the refusal arrived.
  bool answer = true;
  ReqPet().SaveBattleArray([&](bool ok) { answer = ok; }, {5, 0, 0, 0});
  Loop::Steps(10);
  EXPECT_FALSE(answer) << "a pet that is not owned";
  // The guide's request names no team. From {2, 0, 1, 0, 0, 0} it puts 3 on place 1 and 2 on place
  // 2, so 2 leaves place 0 and 1 drops out.
  ReqGuide().SaveBattleArray([&](bool ok) { answer = ok; });
  Loop::Steps(10);
  EXPECT_TRUE(answer);
  EXPECT_EQ(me().extra->playerDefaultRole->rIds, (List<int>{0, 3, 2, 0, 0, 0})) << "1 had stood where 2 came to";
}

// The steps build on each other and can't be reordered. An attack team is copied to the defence
// until a defence has been saved that counts: {0, 0, 3} with a single fighter is taken but
// overwritten by the next attack, while {0, 2, 3} survives the attack team {3, 2, 1}.
TEST_F(LineUp, WhoeverAttacksDefendsUntilADefenceIsSaved) {
  Play("new");
  DeclineGuide();
  enum Save { Attack, Defence };
  const struct {
    Save saves;
    List<int> team, defence;
  } steps[] = {{Attack, {2, 0, 1, 0, 0, 0}, {2, 0, 1, 0, 0, 0}},
               {Attack, {2, 3, 1, 0, 0, 0}, {2, 3, 1, 0, 0, 0}},
               {Defence, {0, 0, 3, 0, 0, 0}, {0, 0, 3, 0, 0, 0}},
               {Attack, {1, 2, 3, 0, 0, 0}, {1, 2, 3, 0, 0, 0}},  // one alone was never saved
               {Defence, {0, 2, 3, 0, 0, 0}, {0, 2, 3, 0, 0, 0}},
               {Attack, {3, 2, 1, 0, 0, 0}, {0, 2, 3, 0, 0, 0}}};
  for (const auto& step : steps) {
    if (step.saves == Attack) ReqBattle().SaveBattleArray({}, step.team, {});
    else ReqBattle().SaveBattleDefendTeam({}, step.team);
    Loop::Steps(10);
    EXPECT_EQ(me().extra->playerDefendRole->rIds, step.defence);
    // When the defence has followed the attack, the client must have been told too. The last step
    // is left out here, because its defence differs from its team.
    if (step.saves == Attack && step.defence == step.team)
      EXPECT_EQ(UserInstance::instance->playerExtra->playerDefendRole->rIds, step.defence) << "he hears it";
  }
}

// --- Pets

TEST_F(LineUp, PetsComeAlongInTheirOrder) {
  Play("level60");
  // One entry only, though the view works with four places: the missing ones have to read as 0.
  UserInstance::instance->playerExtra->playerDefaultRole->pIds = {7};
  OpenFromHub("灵宠", "PetPreFightController");
  auto view = UIManager::getGameObject()->GetInChildren<PetPreFightView>();
  const auto labels = [&] {
    std::string all;
    for (auto& label : view->tabCountLableList) all += label->Text();
    return all;
  };
  // The first tab counts them all: 4 + 7 + 1 + 1 = 13.
  EXPECT_EQ(labels(), "全部(13)地(4)水(7)火(1)风(1)");
  const glm::vec2 first{286, 70}, places[]{{-388, 70}, {-242, -100}, {-82, 70}, {72, -100}};
  const int strongest = view->headGrid->Object().GetInChildren<PetHeadIDrag>()->petRole->id;
  Drag(first, places[2]);
  person.Wait(1);
  EXPECT_EQ(view->PetJoinList(), (List<int>{7, 0, strongest, 0}));
  Drag(places[2], places[0]);  // they change places
  EXPECT_EQ(view->PetJoinList(), (List<int>{strongest, 0, 7, 0}));
  person.Tap("自动出宠");
  ASSERT_TRUE(person.Sees("自动出宠状态", 2));
  person.Tap("确定");
  const std::string key = std::to_string(UserInstance::UserData()->playerId) + "PetAutoOnStage";
  // The ids in order of their places, each followed by a semicolon, with empty places left out:
  // {strongest, 0, 7, 0} is kept as "strongest;7;". The key begins with the player's id, so
  // players on one device don't share it.
  EXPECT_EQ(Preferences::GetString(key), fmt::format("{};7;", strongest)) << "at once, saved or not";
  person.Wait(1);  // the box has gone
  person.Tap("保存");
  EXPECT_TRUE(person.Sees("阵容部署保存成功", 3)) << Texts();
  EXPECT_EQ(me().extra->playerDefaultRole->pIds, (List<int>{strongest, 0, 7, 0}));
}

// Radar, search, gate, victory: the pet is his, and stands in the line-up if he wants.
TEST_F(LineUp, AWildPetIsSearchedForFoughtForAndLinedUp) {
  Play("level60");
  // Emptied on both sides, so that a pet found at the end must come from this battle.
  me().extra->petList.clear();
  UserInstance::instance->playerExtra->petList.clear();
  OpenFromHub("雷达", "PetRadarController");
  person.Wait(3);
  // There may be no search record at all before the first search.
  const int64_t before = me().extra->petPlace ? me().extra->petPlace->refreshTime : 0;
  person.Tap("免费探索");
  person.Wait(1);
  // The question appears only when a boss is still there, so its absence is no failure.
  if (Person::Find("还有Boss灵宠")) person.Tap("确定");
  person.Wait(3);
  EXPECT_GT(me().extra->petPlace->refreshTime, before);
  EXPECT_EQ(me().extra->dailyInfo->searchPetCount, 1);
  EXPECT_TRUE(person.Sees("2/3", 1)) << Texts();

  const PlaceInfo& found = *me().extra->petPlace->petInfoList[0];
  // The id is copied, since `found` refers into a list that the victory may change.
  const int petId = found.petId;
  person.TapAt(UIRoot::Current()->ToPixel({found.x, found.y}));
  ASSERT_TRUE(person.WaitFor(Open("GateSlectController"), 10)) << Texts();
  person.Wait(1);
  person.Tap("挑战");
  const auto won = Open("BattleVictoryController");
  // Taps on at half-second intervals until victory shows; 600 taps bound the battle to about 300
  // seconds.
  for (int taps = 0; taps < 600 && !won(); ++taps) person.TapAt({480, 60}), person.Wait(0.5);
  ASSERT_TRUE(won()) << Texts();
  person.Wait(3);
  EXPECT_TRUE(me().extra->petList.Find([petId](auto& pet) { return pet->petId == petId; }));
  EXPECT_TRUE(UserInstance::petData().Find([petId](auto& pet) { return pet->id == petId; }));
}

// A refusal is no answer for good, and the button that hangs out of the window doesn't close it while the radar scans.
TEST_F(LineUp, APaidSearchAsksUntilThePlayerAgrees) {
  Play("level60");
  // Nine searches are more than the three free ones, on both sides, so the next one costs
  // diamonds.
  for (auto& today : {me().extra->dailyInfo, UserInstance::DailyInfo()}) today->searchPetCount = 9;
  me().extra->petPlace = UserInstance::instance->playerExtra->petPlace = New<PetPlace>();
  me().extra->petPlace->refreshTime = Clock::DeviceMs();
  OpenFromHub("雷达", "PetRadarController");
  const glm::vec2 rim = UIRoot::Current()->ToPixel({0, -230});
  // This tap falls into the scan and must leave the window open, or the taps on the same point
  // further down would find no button.
  person.TapAt(rim);
  person.Wait(3);
  const int64_t diamonds = me().player->diamond;
  // Two refusals, then consent. The question has to come back each time, and nothing may be paid
  // while it is open.
  for (const char* answer : {"取消", "取消", "确定"}) {
    person.TapAt(rim);
    ASSERT_TRUE(person.Sees("花费30钻石搜索？", 1)) << Texts();
    EXPECT_EQ(me().player->diamond, diamonds);
    person.Tap(answer);
    person.Wait(1);
  }
  EXPECT_EQ(me().player->diamond, diamonds - 30);
}

// Who helps stands beside the team with a number of her own, once a day.
TEST_F(LineUp, AHelperFightsAlongOnceADay) {
  Play("new");
  DeclineGuide();
  const int64_t helper = me().extra->helpList[0]->playerId;
  EXPECT_LE(me().extra->helpList[0]->role->level, me().player->level + 5);
  // Starts a fight and counts the attackers of the first line-up on the left. Friend id 0 means
  // that nobody helps, which leaves the one fighter of a new account.
  auto fighters = [&](int64_t friendId) {
    int count = 0;
    ReqBattle().StartFight([&](const Rec<BattlePosInfo>& lineUps) { count = lineUps->left[0]->attackers.size(); }, 1, 0,
                           friendId, 0);
    Loop::Steps(10);
    return count;
  };
  EXPECT_EQ(fighters(0), 1);
  EXPECT_EQ(fighters(helper), 2);
  EXPECT_EQ(fighters(helper), 1) << "she has helped today";
  EXPECT_TRUE(UserInstance::instance->playerExtra->helpList[0]->isHelp);
  EXPECT_EQ(fighters(-9), 2) << "the guide's own";
}

// A character on trial, out of the bag, helps as often as she is asked, until her days are over.
TEST_F(LineUp, ACharacterOnTrialHelpsUntilHerDaysAreOver) {
  Play("level60");
  me().GiveText("0,30050,1");
  ReqRole().RoleExperience([](auto&) {}, 30050, 1);
  Loop::Steps(10);
  // A positive `lastTime` tells the trial entry from the other helpers. It is looked up afresh at
  // each call, as the entry disappears in the end.
  auto onTrial = [&] { return me().extra->helpList.Find([](auto& h) { return h->lastTime > 0; }); };
  ASSERT_TRUE(onTrial());
  EXPECT_EQ(onTrial()->playerId, -me().id);
  // The clock counts milliseconds and `lastTime` seconds: half a day on, at most 43200 are left of
  // a trial of one day.
  Clock::SetDevice(Clock::DeviceMs() + server::Days::kDay / 2, 0);
  server::Helpers::LookAtTrial(me());
  EXPECT_LE(onTrial()->lastTime, 43200);
  // The second half day ends the trial. Nobody calls LookAtTrial now: the server has to notice by
  // itself while the loop runs, and tell the client.
  Clock::SetDevice(Clock::DeviceMs() + server::Days::kDay / 2, 0);
  Loop::StepFor(2);
  EXPECT_FALSE(onTrial());
  EXPECT_FALSE(UserInstance::instance->playerExtra->helpList.Find([](auto& h) { return h->lastTime > 0; }));
}
