/*
 * Shows the pages of the welfare screen and of the activity centre, and the windows that open over
 * them. Welfare picks its page by reordering the player's activity list, Centre by handing the id
 * to the controller. For a window over a page, a routine then presses buttons by their captions
 * while the game runs on, so the picture's wait has to be longer than all its presses.
 */
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "entities/ActivityControl.h"
#include "entities/PlayerExtra.h"
#include "features/activities/ActivityCenterController.h"
#include "program/Pictures.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/Open.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

// A page of the welfare screen, as it stands first there.
static void Welfare(int activity) {
  // An order of -1 puts the wanted row before those with 0 or more. It changes the player's own
  // list, so it has to come before the screen opens.
  for (auto& row : UserInstance::instance->playerExtra->activityList)
    if (row->id == activity) row->vorder = -1;
  ScreenNamed("ActivityController").Open();
}
static void Centre(int activity) {
  Open<ActivityCenterController>([=](auto& centre) { centre.id = activity; });
}
using A = ActivityControl;

// Presses one button after the other, by their captions.
static Routine Press(std::vector<std::string> captions) {
  // The captions are held by value, since the routine lives on after the picture's function has
  // returned. The wait stands before each press, the first too, so the page or the last window has
  // time to appear.
  for (const std::string& caption : captions) {
    co_await Seconds(0.7f);
    Ref<Button> found;
    // Searched anew for each caption, to include windows opened by the press before. The text must
    // match exactly, spaces too, and the first match wins.
    for (auto& button : UIManager::getGameObject()->GetAllInChildren<Button>())
      if (!found && button->Caption() && button->Caption()->Text() == caption) found = button;
    // A caption that is not found is passed over, and the next one still gets its turn.
    if (found) found->Clicked({});
  }
}
static void Centre(int activity, std::vector<std::string> captions) {
  Centre(activity);
  PersistInstance::Instance().StartRoutine(Press(std::move(captions)));
}

PICTURE(signin, "level60") { Welfare(A::DAILY_SIGN_IN); }
PICTURE(levelawards, "level60") { Welfare(A::LEVEL_AWARD); }
PICTURE(sevendays, "new") { Welfare(A::SEVEN_DAYS); }
PICTURE(rankawards, "level60") { Welfare(A::HIGH_RANK_AWARDS); }
PICTURE(festivals, "level60") { Welfare(A::FESTIVAL_GIFT); }

PICTURE(fund, "level60") { Centre(A::TYPE_开服基金); }
PICTURE(charged, "level60") { Centre(A::TYPE_充值有礼); }
PICTURE(spending, "level60") { Centre(A::TYPE_消费返利); }
PICTURE(cards, "level60") { Centre(A::TYPE_充值福利); }
PICTURE(vipgift, "level60") { Centre(A::TYPE_VIP福利); }
PICTURE(featured, "level60") { Centre(A::TYPE_橙色角色); }
PICTURE(dropdouble, "level60") { Centre(A::TYPE_掉落翻倍); }
PICTURE(exchange, "level60") { Centre(A::TYPE_节日活动); }
PICTURE(mentor, "level60") { Centre(A::TYPE_邀请奖励); }
PICTURE(chargedays, "level60") { Centre(A::TYPE_充值登陆); }
PICTURE(singlecharges, "level60") { Centre(A::TYPE_充值回馈); }
PICTURE(diamonddraw, "level60") { Centre(A::TYPE_仙境礼包); }
PICTURE(packs, "level60") { Centre(A::TYPE_直冲礼包); }

// What opens over a page
PICTURE(fundbought, "level60", 3) { Centre(A::TYPE_开服基金, {"马上购买", "兑换", "确定"}); }
PICTURE(packlist, "level60", 2) { Centre(A::TYPE_直冲礼包, {"查看"}); }
PICTURE(students, "level60", 2) { Centre(A::TYPE_邀请奖励, {"徒弟"}); }
PICTURE(teachers, "level60", 2) { Centre(A::TYPE_邀请奖励, {"排行"}); }
PICTURE(mentorrules, "level60", 2) { Centre(A::TYPE_邀请奖励, {"规则"}); }
PICTURE(mentorcontact, "level60", 2) { Centre(A::TYPE_邀请奖励, {"宣言"}); }
// Four presses at 0.7 s apart end at 2.8 s, which leaves 0.7 s for the last window.
PICTURE(diamonddrawn, "level60", 3.5) { Centre(A::TYPE_仙境礼包, {"抽 取", "确定", "抽 取", "确定"}); }
