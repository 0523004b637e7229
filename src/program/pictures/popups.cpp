/*
 * Shows award popups, item tips and the level-up message through controllers on the global
 * manager. Awards are written as kind,item,count texts, while tips take only kind and item.
 */
#include "config/XmlSysConfig.h"
#include "entities/Player.h"
#include "entities/SkillConst.h"
#include "program/Pictures.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/CommTipsController.h"
#include "ui/MessageItemController.h"
#include "ui/TeamLevelUpController.h"

namespace {
CommTipsController& Tips() { return *GlobalManager::instance->commTipsController; }
}  // namespace

PICTURE(obtained) { ShowAwards("0,17,2;0,15,10;0,3012,15;3,0,20000;2,0,100;0,46,3;0,89,20;0,41,8"); }
PICTURE(obtained_few) { ShowAwards("3,0,500;2,0,20"); }
PICTURE(obtained_double) {
  GlobalManager::instance->messageItemController->ShowDoubleAward(AwardText::stringToAwardList("3,0,500"), {}, {});
}
PICTURE(obtained_text) { GlobalManager::instance->messageItemTextController->Show("家族升到了2级"); }
PICTURE(tips_role) { Tips().ShowTips("3,0"); }
PICTURE(tips_item) { Tips().ShowTips("15,1"); }
PICTURE(tips_pet) { Tips().ShowTips("1,2"); }
// Takes the first configured skill, so the skill list must not be empty.
PICTURE(tips_skill) { Tips().ShowSkillTips(XmlSysConfig::SkillList()[0], 3); }
PICTURE(level_up) {
  auto old = New<Player>(), now = New<Player>();
  // These entries may run with nobody logged in, so blank user data is put in place before the
  // popup opens.
  if (!UserInstance::isLogin()) UserInstance::SetUserData(New<UserData>());
  // Only the levels and the new energy are set; the popup compares the old record with the new
  // one.
  old->level = 9, now->level = 10, now->energy = 150;
  GlobalManager::instance->teamLevelUpController->Show(old, now);
}
