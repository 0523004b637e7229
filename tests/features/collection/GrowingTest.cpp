/*
 * Checks the texts of the collection book, of a character's card, of skill descriptions and of the
 * guide to growing. The fixture opens a screen, waits until it has a view, and reads labels of the
 * current view by their field name. Tests mostly change the client's copy of the player or order
 * an answer from the local server, then compare what the labels say.
 */
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/PlayerRole.h"
#include "entities/SkillConst.h"
#include "features/collection/HandBookController.h"
#include "features/collection/SingleRoleInfoController.h"
#include "features/collection/SingleSkillInfo.h"
#include "features/collection/StrongController.h"
#include "hub/Hub.h"
#include "state/GlobalManager.h"

// What the player may collect, a character's card, and the ways to grow.
namespace {
struct Collection : Hub {
  template <class C>
  void Open(const Rec<C>& screen) {
    UIManager::NextMoudle(screen);
    Loop::StepFor(1.5);
    ASSERT_TRUE(screen->GetView());
  }
  static SceneObject& View() { return UIManager::getCurrUIController()->GetView()->Object(); }
  // Hidden labels are read too. If several share the field the last one wins, and without a match
  // the result is empty.
  static std::string Text(const char* field) {
    std::string text;
    for (auto& label : View().GetAllInChildren<Label>(Hidden::Include))
      if (label->Object().field == field) text = label->Text();
    return text;
  }
};

TEST_F(Collection, TheBookCountsWhatThePlayerHas) {
  LogIn("level60");
  PlayerExtra& own = *UserInstance::instance->playerExtra;
  // Leaves only characters up to number 30 in the client's copy, which gives the 30 of "30/36".
  own.fighters.RemoveIf([](auto& role) { return role->roleId > 30; });
  auto book = New<HandBookController>();
  Open(book);
  EXPECT_EQ(Text("descriptionLabel"), "30/36");
  Tap("大师");
  // Kept before the next tap, because the same label then shows the count of the other tab. The
  // two totals after the slash must add up to 36.
  const std::string masters = Text("descriptionLabel");
  Tap("伙伴");
  EXPECT_EQ(::Texts::ToInt(masters.substr(masters.find('/') + 1)) +
                ::Texts::ToInt(Text("descriptionLabel").substr(Text("descriptionLabel").find('/') + 1)),
            36);
  Tap("灵宠");
  EXPECT_TRUE(Text("descriptionLabel").ends_with(fmt::format("/{}", XmlSysConfig::PetConfig().size())));
  Tap("时装");
  EXPECT_TRUE(Text("descriptionLabel").ends_with("/100"));
  Tap("第2册");
  EXPECT_TRUE(Text("descriptionLabel").ends_with("/8"));
}

TEST_F(Collection, ACardTellsWhatIsMissing) {
  LogIn("level60");
  auto card = New<SingleRoleInfoController>();
  card->RoleId = 4;
  Open(card);
  EXPECT_NE(Texts().find("当前队伍不存在"), std::string::npos);
  card = New<SingleRoleInfoController>();
  // The card finds the character in the list it is given; the first one had no list and said that
  // she was missing.
  card->RoleId = 4, card->palyerRoleList = UserInstance::instance->playerExtra->fighters;
  Open(card);
  EXPECT_EQ(Text("label_level"), "Lv:60级");
  for (const char* page : {"技能", "洗练", "羁绊", "家族", "介绍"}) {
    Tap(page);
    Loop::StepFor(0.3);
  }
  EXPECT_FALSE(Text("label_description").empty());
  // A copy, so that the player's own record stays at 60 and the new level can only come from the
  // event.
  auto raised = New<PlayerRole>(*UserInstance::MyRole(4));  // on a screen above it
  raised->level = 61;
  GlobalManager::instance->eventController->sendPushFighterUpdateEvent({raised});
  // Stands for the return from the screen above; the event must have been sent before it.
  card->GetView()->InitBack();
  EXPECT_EQ(Text("label_level"), "Lv:61级");
}

TEST_F(Collection, ALongSkillIsShortened) {
  UseShippedTables();
  SkillConst skill;
  skill.id = 101, skill.effect = "";
  for (size_t length : {51, 52}) {  // "。" follows
    // Emptied for each round, or the second text would be added to the first. Characters are
    // counted, not bytes: 51 signs and the full stop make 52.
    skill.info.clear();
    for (size_t i = 0; i < length; ++i) skill.info += "字";
    EXPECT_EQ(::Texts::Length(SingleSkillInfo::Description(skill, 1)), length == 51 ? 52 : 53);
  }
}

TEST_F(Collection, TheGuideToGrowOpensWithWhatTheServerSays) {
  LogIn("level60");
  Open(New<StrongController>());
  EXPECT_EQ(Text("label_Title"), "变强小贴士");
  Tap("战斗");
  EXPECT_EQ(Text("label_Title"), "我要变强");
  Tap("详细");
  Loop::StepFor(0.5);
  EXPECT_NE(Texts().find("箭头"), std::string::npos);
  UIManager::getCurrUIController()->GetView()->ClickBack();
  Loop::StepFor(1);
  // Must be set before the guide is opened again. Without the server's answer it starts with the
  // plain title instead of the tips.
  local->game.Next("G:MoudleSwitchHandler.queryMoudleSwitch", server::Instead::Refuse, 1);
  Open(New<StrongController>());
  EXPECT_EQ(Text("label_Title"), "我要变强");
}
}  // namespace
