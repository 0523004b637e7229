/*
 * Raises a character as a player would and checks that the server's record, the client's copy and
 * the texts on the screen agree. Some tests tap through the screens with person, others send
 * requests directly and step the loop until they are answered. Starting values are written
 * straight into the server's record through Hers() and Equip(); where a screen has to show them,
 * Look or PushChanges hands them on before it opens. The last two tests need no session and check
 * tables and colours alone.
 */
#include "config/XmlSysConfig.h"
#include "engine/draw/Screen.h"
#include "entities/AllRecords.h"
#include "features/characters/RefreshAttrubute.h"
#include "features/characters/RoleNameRebirthColor.h"
#include "figures/FigureLook.h"
#include "hub/MainGameController.h"
#include "requests/ReqRole.h"
#include "requests/ReqRoleEquip.h"
#include "requests/ReqRoleGarment.h"
#include "requests/ReqRoleRing.h"
#include "requests/ReqRoleStrengthen.h"
#include "server/game/Growth.h"
#include "server/game/Rules.h"
#include "session/Session.h"
#include "SetTables.h"
#include "state/Global.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

// Characters are raised by a player, against the local server.
namespace {
using server::Growth::Equip;

struct CharactersTest : Session {
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    Screen::SetSize(960, 540);
    // The scene is cut down to the UI root and its manager. The replacement has to be in place,
    // and the earlier template forgotten, before Enter builds the scene.
    templates["scenes/Main"] = "<object name='UIManager' layer='UI'><UIRoot/><UIManager/></object>";
    Template::Forget("scenes/Main");
    Enter("Main");
    KeepPlayers();
  }
  void OpenHub() {
    // The configuration comes from the logged-in player, so Play must have run before the hub is
    // opened.
    Global->gameWorldConfig = UserInstance::instance->playerExtra->gameWorldConfig;
    UIManager::NextMoudle(New<MainGameController>());
    ASSERT_TRUE(person.Sees("角色", 10)) << Texts();
    person.Wait(1);
  }
  // Goes straight to the details of character 1 without passing through the hub; goToDetailRole
  // makes RoleController lead on to RoleShowController, which has the tabs.
  void OpenRole(const char* tab) {
    ScreenNamed("RoleController").With("goToDetailRole", true).With("RoleId", 1).Open();
    ASSERT_TRUE(person.WaitFor(Open("RoleShowController"), 5)) << Texts();
    person.Wait(1);
    person.Tap(tab);
    person.Wait(0.5);
  }
  PlayerRole& Hers(int id = 1) { return server::Growth::NeedRole(me(), id); }  // as the server knows her
  // Puts the whole extra record and the three amounts into one string, so that a single comparison
  // notices a change in any of them.
  std::string Saved() {
    const Player& p = *me().player;
    return ToJson(me().extra, server::kVersion).dump() + fmt::format("{} {} {}", p.gold, p.diamond, p.power);
  }
};
}  // namespace

TEST_F(CharactersTest, EachStepMakesHerStrongerAndLasts) {
  Play("level60");
  Hers().level = 40, Hers().levelMaxExp = 1000, Hers().rebirth = 4, Hers().skill4Level = 0;
  for (int kind = 1; kind <= 6; ++kind) Equip(me(), 1, kind).level = 20;
  // The values above were written past the usual requests. These calls bring them to the client,
  // and the steps let them arrive before the hub reads them.
  server::Growth::Look(me(), Hers());
  me().pushes.PushRoleEquip(me().extra->roleEquipList);
  me().PushChanges();
  Loop::Steps(5);
  OpenHub();
  // Taken before the first step, as the whole chain of improvements has to end above it.
  const int before = UserInstance::GetTotalFighting();

  person.Tap("角色");
  ASSERT_TRUE(person.WaitFor(Open("RoleController"), 5)) << Texts();
  person.Wait(0.5);
  person.Tap("小桃");
  ASSERT_TRUE(person.WaitFor(Open("RoleShowController"), 5)) << Texts();
  person.Wait(1);

  // She starts at 40, so five levels more must be reported as 45.
  person.Tap("升级");
  person.Tap("升5级");
  EXPECT_TRUE(person.Sees("成功升到45级", 5)) << Texts();
  person.Wait(3);
  EXPECT_TRUE(person.Sees("Lv.45", 2)) << Texts();

  // The second slot is equipment kind 2, whose level is expected to go from 20 to 21 at the end.
  person.TapThing("slot2");
  ASSERT_TRUE(person.Sees("衣服", 2)) << Texts();
  person.Tap("强化");
  person.Wait(0.5);
  EXPECT_TRUE(person.Sees("LV", 2));

  // The first tap opens the tab, the second presses the button of the same name on it, and the
  // dialog still wants a confirmation.
  person.Tap("升阶");
  person.Wait(0.5);
  person.Tap("升阶");
  person.Tap("确定");
  EXPECT_TRUE(person.Sees("升阶成功", 5)) << Texts();
  EXPECT_TRUE(person.Sees("新技能", 2)) << "orange opens the fourth";
  person.Wait(2);
  person.TapAt({480, 60});

  person.Tap("技能");
  person.Wait(0.5);
  person.TapThing("plus");  // of the last one, which has just opened
  person.Wait(1);

  EXPECT_EQ(Hers().level, 45);
  EXPECT_EQ(Hers().rebirth, 5);
  // It was 0 at the start: the new grade opened the skill, and the tap on its plus raised it once
  // more.
  EXPECT_EQ(Hers().skill4Level, 2);
  EXPECT_EQ(Equip(me(), 1, 2).level, 21);
  EXPECT_GT(UserInstance::GetTotalFighting(), before);
  // Written out as text before the restart, because Hers() refers to the live record and could not
  // serve as the old state afterwards.
  const std::string saved = ToJson(Rec<PlayerRole>(&Hers()), server::kVersion).dump();
  Restart();
  EXPECT_EQ(ToJson(Rec<PlayerRole>(&Hers()), server::kVersion).dump(), saved);
  EXPECT_EQ(Equip(me(), 1, 2).level, 21);

  Hers().level = 50;
  server::Growth::Look(me(), Hers());
  EXPECT_TRUE(person.WaitFor([] { return UserInstance::MyRole(1)->level == 50; }, 5)) << "the player still hears of it";
}

TEST_F(CharactersTest, AllSkillsRiseTogetherAndShowIt) {
  Play("level60");
  // The skill starts at 1 and is expected to end at 11, the same as her own level set here.
  Hers().level = 11, Hers().skill1Level = 1, Hers().rebirth = 0;
  server::Growth::Look(me(), Hers());
  OpenHub();
  OpenRole("技能");
  ASSERT_TRUE(person.Sees("Lv 1", 2)) << Texts();
  person.Tap("一键升级");
  person.Tap("确定");
  EXPECT_TRUE(person.Sees("Lv 11", 5)) << Texts();
  // Looks a second time after three seconds, so that a number shown only for a moment, and then
  // put back, would be noticed.
  person.Wait(3);
  EXPECT_TRUE(person.Sees("Lv 11", 1)) << Texts();
}

// Without the goods nothing happens to her, and nothing is taken.
TEST_F(CharactersTest, WhatCannotBePaidChangesNothing) {
  Play("level120");
  me().extra->packList.clear();
  me().player->gold = me().player->diamond = me().player->power = 0;
  Hers().level = 100, Hers().angerMax = 0, Hers().strengthen = 5, Hers().skill1Level = 10;
  for (int kind = 1; kind <= 6; ++kind) Equip(me(), 1, kind).level = 20;
  // Ring, Look and the Equip calls come before the snapshot, so whatever they add to the record is
  // already part of it.
  server::Growth::Ring(me(), 1);
  server::Growth::Look(me(), Hers());
  const std::string before = Saved();
  // The callbacks are left empty, since only the server's state is compared.
  const std::pair<const char*, std::function<void()>> steps[] = {
      {"level", [] { ReqRole().LevelUpBy({}, 1, 5); }},
      {"grade", [] { ReqRole().Rebirth({}, 1); }},
      {"other form", [] { ReqRole().ShapeShifting({}, 1); }},
      {"skill", [] { ReqRole().UpSkillLevel({}, 1, 101, 3); }},
      {"reset", [] { ReqRole().Samsara({}, 1); }},
      {"garment", [] { ReqRole().BuyRoleGarment({}, 1, 1); }},
      {"a dress that he hasn't got", [] { ReqRoleGarment().Dressing({}, 1, 20011); }},
      {"equipment", [] { ReqRoleEquip().UpLevel({}, 1, 1, 21); }},
      {"all equipment", [] { ReqRoleEquip().AllUpLevel({}, 1); }},
      {"its materials", [] { ReqRoleEquip().BuyRoleSinglEquip({}, 1, 1, 40); }},
      {"ring", [] { ReqRoleRing().RandomFresh({}, 1); }},
      {"a hole", [] { ReqRoleRing().Unlock({}, 1, 3); }},
      {"strengthening", [] { ReqRoleStrengthen().StrengthenRole({}, 1, true); }},
      {"lion", [] { ReqRoleStrengthen().LionStrength({}, 1); }},
      {"cards", [] { ReqRoleStrengthen().ExchangeRolePower({}, 0, {3010}); }}};
  for (auto& [name, step] : steps) {
    step();
    Loop::Steps(10);
    // The snapshot is not renewed between the steps. If one of them changes something, the later
    // ones fail too, so the first name reported is the one to look at.
    EXPECT_EQ(Saved(), before) << name;
  }
}

// All that goes as far as it can be paid, and no further.
TEST_F(CharactersTest, TheServerRaisesAsFarAsTheGoodsGo) {
  Play("level60");
  Hers().skill1Level = 1;
  // Enough for the steps from 1 to 2 and from 2 to 3, with one coin over. Of the 30 levels asked
  // for only two can be paid, which leaves skill level 3 and 1 gold.
  me().player->gold =
      XmlSysConfig::ShowFuncMall("SKILL_UP-1")->price + XmlSysConfig::ShowFuncMall("SKILL_UP-2")->price + 1;
  ReqRole().UpSkillLevel({}, 1, 101, 30);
  Loop::Steps(10);
  EXPECT_EQ(Hers().skill1Level, 3);
  EXPECT_EQ(me().player->gold, 1);

  // Bottles: small ones first, no more than it takes, and what is left over stays with her.
  Hers().level = 10, Hers().exp = 0, Hers().levelMaxExp = server::Rules::ExpOfRoleLevel(10);
  server::Growth::Look(me(), Hers());
  // Counted before the request: afterwards there must be fewer small bottles and just as many
  // large ones.
  const int small = int(me().Count(Award::TYPE_ITEM, 12)), large = int(me().Count(Award::TYPE_ITEM, 15));
  int told = 0;
  // One level is asked for character 1, so 10 becomes 11. told would stay 0 if no answer came.
  ReqRole().LevelUpBy(
      [&](const List<Award>&, int level, const Rec<PlayerRoleAttr>& gains) {
        told = level;
        EXPECT_GT(gains->attack, 0);
      },
      1, 1);
  Loop::Steps(10);
  EXPECT_EQ(told, 11);
  EXPECT_LT(me().Count(Award::TYPE_ITEM, 12), small);
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, 15), large);
  EXPECT_LT(Hers().exp, 100);
}

// A drawn attribute counts at once; the next draw is from those that are left.
TEST_F(CharactersTest, ARingDrawsOneOfFourKinds) {
  Play("level60");
  List<RingPassiveSkill> fresh, left, holes;
  ReqRoleRing().RandomFresh([&](const List<RingPassiveSkill>& f) { fresh = f; }, 1);
  Loop::Steps(10);
  ASSERT_EQ(fresh.size(), 4);
  std::set<int> kinds;
  for (auto& attribute : fresh) {
    kinds.insert(attribute->effectId);
    // Values below 1 are shares and are compared as percentages, so 0.07 counts as 7. The
    // tolerance takes up the rounding error of the multiplication.
    const double whole = attribute->val < 1 ? attribute->val * 100 : attribute->val;
    EXPECT_NEAR(whole, std::round(whole), 1e-9);
    EXPECT_GE(XmlSysConfig::ShowRarityRingConfDataByLvAndType(60, attribute->effectId, attribute->val), 1);
  }
  EXPECT_EQ(kinds.size(), 4);
  // The closed hole is tried first on purpose. Had its draw counted, the second answer would leave
  // two attributes instead of three.
  for (int hole : {1, 0})  // the second one is closed
    ReqRoleRing().RandomSelect([&](int, auto&, auto& l, auto& h) { left = l, holes = h; }, 1, hole);
  Loop::Steps(10);
  ASSERT_EQ(left.size(), 3);
  EXPECT_TRUE(RefreshAttrubute::IsAttribute(*holes[0]));
  EXPECT_EQ(holes[1]->effectId, RingPassiveSkill::SKILL_LOCK);
}

// Until the player has decided about a draw, the next one is for the same hole, whatever he taps.
TEST_F(CharactersTest, ADrawIsRepeatedForItsOwnHole) {
  Play("level60");
  List<RingPassiveSkill>& ring = server::Growth::Ring(me(), 1);
  // Opens the second hole, so that there are two the player can switch between. It has to happen
  // before the screen is opened.
  ring[1]->effectId = RingPassiveSkill::SKILL_NONE;
  OpenRole("洗练");
  person.Tap("刷新");
  person.Wait(0.5);
  person.Tap("已开启");  // one of the two
  person.Tap("抽取");
  ASSERT_TRUE(person.Sees("再来一次", 5)) << Texts();
  person.Tap("已开启");  // the other one
  person.Tap("再来一次");
  person.Wait(5);
  // Exactly one hole may hold an attribute. If the second draw had followed the tap to the other
  // hole, both would be filled and the two sides equal.
  EXPECT_NE(RefreshAttrubute::IsAttribute(*ring[0]), RefreshAttrubute::IsAttribute(*ring[1]));
}

TEST_F(CharactersTest, StrengtheningTellsWhatItHasAdded) {
  Play("level120");
  Hers().strengthen = 24;
  // A direct write to the record is not noticed by itself; it is reported as changed and pushed so
  // that the screen starts from 24.
  me().Changed(Rec<PlayerRole>(&Hers()));
  me().PushChanges();
  // The expected text is worked out from the server's own values for both levels, not written down
  // as a number.
  const auto before = server::Growth::Strengthening(24), now = server::Growth::Strengthening(25);
  OpenRole("强化");
  person.Tap("强化");
  ASSERT_TRUE(person.Sees("成功强化到25级", 5)) << Texts();
  EXPECT_TRUE(person.Sees(fmt::format("+{}", now->attack - before->attack), 1)) << Texts();
}

// Who has fought for her stones finds her again where he left her.
TEST_F(CharactersTest, AnotherSceneBringsHerTabBack) {
  Play("level60");
  OpenRole("升阶");
  ASSERT_TRUE(person.Sees("橙+1", 2)) << Texts();
  const auto screen = UIManager::getCurrUIController();
  const auto view = screen->GetView();
  // Has to be set before the level is loaded, so that the new scene knows which screen to bring
  // back.
  UIManager::TurnNextMoudleLater(screen, nullptr);
  UIManager::LoadLevel("Main");
  // Waits until the old view is gone; otherwise the next check could find the text on it and prove
  // nothing about the restored one.
  ASSERT_TRUE(person.WaitFor([&] { return !view; }, 5));
  EXPECT_TRUE(person.Sees("橙+1", 5)) << Texts();
}

TEST(CharacterLooks, BoysAreThoseWhomTheTableCallsSo) {
  UseShippedTables();
  // Rows that are not displayed are left out of the comparison.
  for (const Rec<RoleConfig>& row : XmlSysConfig::RoleList())
    if (row->display) EXPECT_EQ(FigureLook{row->id}.IsBoy(), row->sex == RoleConfig::SEX_MAN) << row->name;
}

TEST(CharacterColours, GradesColourNamesAndCountTheirSteps) {
  using namespace RoleNameRebirthColor;
  // With a name the function returns text, without one a colour. Grade 14 lies two steps past 12,
  // hence "+2".
  EXPECT_EQ(GetColorByRebirth(14, "小桃"), "小桃+2");
  EXPECT_EQ(GetColorByRebirth(23, "小桃"), "");
  EXPECT_EQ(GetDarkColorByRebirth(12), ShowColor(0xff0000));
  EXPECT_EQ(GetColorByRebirth(12), ShowColor(0xff4848));
  EXPECT_EQ(GetDarkColorByRebirth(22), ShowColor(0x876842));
  EXPECT_EQ(GetWrapperColorByRebirth(8), ShowColor(0x966b1b)) << "gold has its own outline from the second step on";
  // An alpha of 0 makes the outline invisible for this quality.
  EXPECT_EQ(GetRoleRingRarityWrapperByQuality(3).a, 0);
  // Below 1 a value is shown as a percentage, 0.125 becoming 12.5%; larger ones are shown as they
  // are.
  EXPECT_EQ(RefreshAttrubute::ValueText(0.125), "+12.5%");
  EXPECT_EQ(RefreshAttrubute::ValueText(4410), "+4410");
}
