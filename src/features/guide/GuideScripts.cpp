/*
 * Maps each step of the newbie guide, keyed by three numbers, to what a tap on it does and what
 * the finger points at. Target and Run both look the row up through Find in one static table, and
 * Run then calls the row's acts from left to right. The acts are small closures, built by helpers
 * such as Press, Hub and Goto, which look for their screen when they are called and answer false
 * if it isn't there. Some rows also steer the chain itself, through ForceNext, or start routines
 * that go on after the tap.
 */
#include "features/guide/GuideScripts.h"

#include "battle/BattleHud.h"
#include "battle/LeaveBattle.h"
#include "battle/Live.h"
#include "battle/ScenceInit.h"
#include "battle_screens/BattleVictoryView.h"
#include "battle_screens/BattleView.h"
#include "battle_screens/FirstBattle.h"
#include "boot/platform/LoginStrategy.h"
#include "config/ItemIds.h"
#include "config/Newcomer.h"
#include "engine/Clock.h"
#include "engine/Preferences.h"
#include "entities/GuiderInfo.h"
#include "entities/ItemBase.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/RoleEquip.h"
#include "features/collection/GetSingleRoleConroller.h"
#include "features/guide/GuideOverlay.h"
#include "features/guide/NewbieGuidePanelController.h"
#include "features/house/CollFurnCardsController.h"
#include "features/house/Furniture.h"
#include "hub/UIMainGameView.h"
#include "net/Log.h"
#include "net/MessageServerController.h"
#include "net/RemoteContext.h"
#include "requests/ReqGuide.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/GuideEnd.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/GotoHelper.h"
#include "ui/MessageItemController.h"
#include "ui/MessageItemView.h"
#include "ui/NewbieGuideView.h"
#include "ui/Open.h"
#include "ui/TeamLevelUpController.h"
#include "ui/TeamLevelUpView.h"

namespace {
using Act = std::function<bool()>;  // false: the screen for it isn't there

// Filled by Run and read through Skipped(). An entry such as "3,6,0 deed 1" names the row and the
// place of the act in it, counted from one.
PerRun<std::vector<std::string>> skipped;

// --- What most rows do

// An operation that a screen has joined with: "gateView.MakeWar".
Act Press(const std::string& what, int a = 0, int b = 0) {
  // Splits at the first dot: "gateView.MakeWar" gives the slot "gateView" and the operation
  // "MakeWar". The dot must be there; without one, npos + 1 wraps round to 0 and both parts become
  // the whole text.
  const size_t dot = what.find('.');
  // Both parts are copied into the closure, since the table keeps it long after the caller's
  // string is gone. The result of the press becomes the act's result, so a screen that hasn't
  // joined can be noted by Run.
  return [slot = what.substr(0, dot), operation = what.substr(dot + 1), a, b] {
    return NewbieGuideView::Press(slot, operation, a, b);
  };
}
Act Do(void (*f)()) {
  // The comma drops nothing but a void, and yields true: an act made by Do can't count as skipped,
  // whatever f found. f is a plain function pointer, so a lambda handed to Do may not capture
  // anything.
  return [f] { return f(), true; };
}
Act Hub(void (UIMainGameView::*press)()) {
  // Asks for the hub at each call, as the table is built once and may outlive the hub that was
  // there then. The result says whether there was a hub, not whether the press had any effect on
  // it.
  return [press] {
    const Ref<UIMainGameView> hub = UIMainGameView::Instance();
    if (hub) (hub.get()->*press)();
    return static_cast<bool>(hub);
  };
}
// From the hub to a feature.
Act Goto(void (GotoHelper::*feature)() const) {
  // The helper is a temporary, made around the hub for this one call. Without a hub it isn't made
  // at all, and the act answers false.
  return [feature] {
    const Ref<UIMainGameView> hub = UIMainGameView::Instance();
    if (hub) (GotoHelper(hub.get()).*feature)();
    return static_cast<bool>(hub);
  };
}
// The screen is looked up by its name at the tap, so a misspelt name shows itself at run time and
// not when compiling. The closure keeps the bare pointer, so the name has to be a literal or
// something else that lives as long as the table.
Act Open(const char* screen) {
  return [screen] { return ScreenNamed(screen).Open(); };
}

// Table() copies these ready-made acts into its rows at its first call. That call must come after
// this file's globals have been set up, so it can't be made from another file's static
// initializer.
const Act close = Do(&GuideOverlay::Close), normalSpeed = Do([] { Clock::SetScale(1); });
const Act dungeon = Hub(&UIMainGameView::OnTranscriptClick), challenges = Hub(&UIMainGameView::ClickPVPSearch);
const Act victoryContinue = Press("battleVictoryView.OnClickDataButton");
const Act shownBack = Press("getSingleRoleView.ClickBack");
// These two work as a pair across rows: 10,0,0 frees the taps for the gestures in the doll house,
// and 10,5,0 catches them again. A new row that frees them needs a later one, or a screen, to take
// them back.
const Act freeTaps = Do([] { NewbieGuideView::IsDisable(false); }),
          catchTaps = Do([] { NewbieGuideView::IsDisable(true); });

// The view may be absent, and then there is nothing to close; GlobalManager and its
// teamLevelUpController have to exist by the time this runs.
const Act levelUpClose = [] {
  const Ref<TeamLevelUpView> popup = GlobalManager::instance->teamLevelUpController->goView;
  if (popup) popup->Close();
  return true;  // it may have been closed before
};
// Answers false, and so is noted by Run, unless both the scene and its l are there. Each row that
// uses it puts close in front, so the overlay is told to close before the battle begins.
const Act beginBattle = [] {
  const Ref<ScenceInit> scene = ScenceInit::instance();
  if (scene && scene->l) scene->l->BeginBattle();
  return scene && scene->l;
};
// The routine is started on PersistInstance and not on a screen, as it leads from one screen to
// another. The act returns without waiting for its end, so what follows in the row, such as
// normalSpeed in 10,1,0, may run before the hub is reached.
const Act toHub = Do([] { PersistInstance::Instance().StartRoutine(LeaveBattleFor("MainGameController")); });
// The comma drops what Press answers, so a window that didn't rise isn't noted as a skipped deed.
const Act faceClose = [] {
  return NewbieGuideView::Press("faceChange", "ClickBack"), true;
};  // it shows only if that has risen
const Act awardsClose = Do([] { GlobalManager::instance->messageItemController->CloseWindow(); });
// ins() is asked for only after IsOpen() has said yes, and the cast gives null for a hud of
// another kind. In both cases nothing happens and the answer is still true, so the row goes on to
// its close.
const Act choosePet = [] {
  if (auto* battle = BattleHud::IsOpen() ? dynamic_cast<BattleView*>(&BattleHud::ins()) : nullptr) battle->OutTime();
  return true;
};
// Stands last in rows 22,1,0 and 27,2,2, after the act that leads away from the guide's step.
const Act finished = Do(&GuideEnd::Tell);

// A battle that the lesson goes on after. The victory's screen looks for the key.
Act GoesOnAfterBattle(const char* key) {
  // For player 123 and "PVP" it stores the value "PVP" under the key "123PVP", so that two
  // accounts on one device don't share the mark. The id is read at the tap, not when the table is
  // built, since the player may not be known by then.
  return [key] { return Preferences::SetString(std::to_string(UserInstance::UserData()->playerId) + key, key), true; };
}

// --- What single rows do

// Nobody may stay in a first battle whose end the server never heard of.
PerRun<bool> FirstNetBack;
// Waits once and then looks at the flag once. An answer after 5 seconds leaves it quiet; with none
// after 20 it calls TokenTimeOut, with a text that asks the player to log in again.
Routine WatchFirstBattle() {
  constexpr float kPatience = 20;
  co_await RealSeconds(kPatience);
  if (!*FirstNetBack) MessageServerController::getInstance().TokenTimeOut("网络状态不佳，请重新登录");
}
// The flag is lowered before the request goes out, so that this can't wipe out an answer. The
// battle is noted before the request too, and FirstBattleWasHeard follows in the callback, so the
// time between the two is the time in which the server's answer is still owing.
void FirstBattleEnds() {
  *FirstNetBack = false;
  GuideEnd::NoteFirstBattle();
  // The callback ignores its argument: whichever value comes back, the battle counts as heard, the
  // watch is satisfied and the guide goes on to the show of role 1.
  ReqGuide(StrictContext::GetDefault()).NewbieBattleOneEnd([](bool) {
    GuideEnd::FirstBattleWasHeard();
    *FirstNetBack = true;
    // The overlay is closed before the show opens. The next row, 1,0,0, has a target on that show
    // and closes it.
    GuideOverlay::Close();
    ::Open<GetSingleRoleConroller>([](auto& show) { show.RoleId = ItemIds::CardOfRole(1), show.isEnable = false; });
  });
  // The watch is started on the overlay, so without an overlay there is none. If the answer has
  // already come, the flag is up and the watch ends without doing anything.
  if (const Ref<GuideOverlay> overlay = GuideOverlay::Instance()) overlay->StartRoutine(WatchFirstBattle());
}

// Back from the line-up. Where the guide ends here, it says so.
void LineUpEnds() {
  // Three cases leave it silent: no current row, no row after it, or a next step of "3,0,0", where
  // the chain goes on to gate 1. Otherwise the text of the following row becomes the notice, and
  // taps are let through so that the player can answer it.
  const GuiderInfoLinked* row = UserInstance::instance->guiderCurrent;
  if (!row || !row->Next || row->guiderInfo->nextStep == "3,0,0") return;
  NewbieGuidePanelController::Show(row->Next->guiderInfo->guiderText);
  NewbieGuideView::IsDisable(false);
}

// One of the pieces of which the pictures of rooms are made.
void ShowPiece() {
  constexpr int kPiece = 9050;
  Furniture::Show({.itemId = kPiece, .own = UserInstance::instance->playerExtra->houseItemList, .upgrade = false});
}

// What she has learnt already is left out.
void TouchNewcomer() {
  // If the role screen isn't there, the overlay is closed and nothing is forced. As this runs
  // inside a Do, Run doesn't note that as skipped.
  if (!NewbieGuideView::Press("roleView", "OnTouchRole", 1)) return GuideOverlay::Close();
  const Rec<PlayerRole> she = UserInstance::MyRole(Newcomer::kRole);
  if (!she) return;
  // A level above 1 means that she has been raised, so the steps 21,1,2 and 21,2,0, which raise
  // her, are passed over and the equipment comes next.
  if (she->level > 1) Log::i("ISSTEP 213"), UserInstance::Guider().ForceNext(21, 3, 0);
  const auto raised = [](const Rec<RoleEquip>& equip) { return equip->roleId == Newcomer::kRole && equip->level > 1; };
  // Checked after her level on purpose: both may hold, and then the jump to the skills, 21,4,0, is
  // asked for last and passes over the equipment as well. One piece of hers above level 1 is
  // enough.
  if (std::ranges::any_of(UserInstance::instance->playerExtra->roleEquipList, raised))
    Log::i("ISSTEP 214"), UserInstance::Guider().ForceNext(21, 4, 0);
}
// Again, as long as it can rise: never beyond her own level.
void RaiseNewcomersSkill() {
  constexpr int kWanted = 4;
  const Rec<PlayerRole> she = UserInstance::MyRole(Newcomer::kRole);
  // Read before the press, so level + 1 below is what she has after it. With no such role it is
  // set to kWanted, and the test for she then ends the lesson.
  const int level = she ? she->skill1Level : kWanted;
  NewbieGuideView::Press("roleShowView", "UpgradeSkill", 2);
  // Row 21,4,1 names itself as the next while another rise is possible. With her level at 5, skill
  // 1 gives 2 < 4 and skill 2 gives 3 < 4, so the step repeats; skill 3 gives 4 < 4, which is
  // false, and the overlay closes. With her level at 2, skill 1 gives 2 < 2 and one press is all.
  if (she && level + 1 < std::min(kWanted, she->level)) UserInstance::Guider().ForceNext(21, 4, 1);
  else GuideOverlay::Close();
}

void LeaveAward() {
  constexpr int kEnoughToExchange = 200;
  NewbieGuideView::Press("arenaView", "CloseAward");
  // With 199 points the guide jumps to 26,32,0, whose one act closes the overlay, so the lesson in
  // exchanging is left out. With 200 nothing is forced and the chain takes its own next row.
  if (UserInstance::UserData()->arenaScore < kEnoughToExchange) UserInstance::Guider().ForceNext(26, 32, 0);
}

// --- The table

// The shared top bar's buttons, or those that a screen brings itself.
constexpr const char* kShown = "getSingleRoleView:DoMaskCallBack";  // somebody new, once the show is over
constexpr const char *kBack = "TurnBack|ClickBack", *kHome = "BackHome|ClickHome";

// One row of the table. The acts may be empty, as in 7,5,0: a tap there does nothing by itself,
// but the row still gives the finger its target.
struct Script {
  // The key: bigid, smallid and tinyId, in this order.
  PlayerGuiderInfo row;
  // Not null in any row: an empty text stands for no target, and Target passes the pointer on as
  // it is.
  const char* target;  // see Target
  std::vector<Act> acts;
};

// Built at the first call and not changed after that, so the pointers that Find gives out stay
// valid. The order of the rows here doesn't set the order of the guide, which follows its own
// chain: 20,2,0 stands before 20,1,1. Of two rows with the same key the first would win.
const std::vector<Script>& Table() {
  // Two ways of counting meet in the rows for gates: the number after # in a target starts from 0,
  // while the number given to GuiderCallBack starts from 1. So gate 2 is "OnClickGateItem#1" with
  // 2, and gate 10 is "OnClickGateItem#9" with 10. With OnTouchRole both start from 0, so
  // "OnTouchRole#1" goes with 1. Change the two together, or the finger points at one thing and
  // the tap opens another.
  static const std::vector<Script> table{
      // The first battle. Its dialogues use up the rows to 5, 7, 8 and 10
      {{0, 4, 0}, "", {close, Do([] { LoginStrategy::Current().csjCreateGameRole(); }), Do([] {
                         // The strategy is asked for at the tap, not when the table is built, and
                         // it hears of csjCreateGameRole before csjRegister.
                         LoginStrategy::Current().csjRegister();
                       })}},
      {{0, 5, 0}, "", {normalSpeed, close}},
      {{0, 6, 0}, "", {normalSpeed, close}},
      {{0, 7, 0}, "", {normalSpeed, close}},
      {{0, 8, 0}, "", {normalSpeed, close}},
      {{0, 9, 0}, "", {normalSpeed, close}},
      {{0, 10, 0}, "", {Do(&FirstBattleEnds)}},
      // Two draws
      {{1, 0, 0}, kShown, {shownBack, close, normalSpeed, Do(&FirstBattle::Leave)}},
      {{1, 2, 0}, "契约", {Goto(&GotoHelper::OnClickTenLucky)}},
      {{1, 3, 0}, "OnClick_Green", {Press("tenLuckyDrawView.MagicShopBuy1"), close}},
      {{1, 4, 0}, kShown, {shownBack}},
      {{1, 5, 0}, "OnClick_Leave", {Press("tenLuckyDrawView.OnClick_Leave")}},
      {{2, 0, 0}, "OnClick_Blue", {Press("tenLuckyDrawView.MagicShopBuy2"), close}},
      {{2, 0, 1}, kShown, {shownBack}},
      {{2, 1, 0}, "OnClick_Leave", {Press("tenLuckyDrawView.OnClick_Leave")}},
      {{2, 2, 0}, kBack, {Press("tenLuckyDrawView.ClickBack")}},
      // The line-up
      {{2, 3, 0}, "阵容", {Open("PreFightController")}},
      {{2, 6, 0}, "OnClickSaveButton", {Press("preFightView.OnClickSaveButton")}},
      {{2, 7, 0}, kBack, {Press("preFightView.GuiderCallbackToHome"), Do(&LineUpEnds)}},
      // Gate 1
      {{3, 0, 0}, "OnTranscriptClick", {dungeon}},
      {{3, 3, 0}, "OnClick", {Press("transView.GuiderCallBack")}},
      {{3, 4, 0}, "OnClickChatetrItem", {Press("chapterView.GuiderCallBack")}},
      {{3, 5, 0}, "OnClickGateItem", {Press("gateView.GuiderCallBack", 1)}},
      {{3, 6, 0}, "MakeWar", {Press("gateView.MakeWar"), close}},
      {{3, 8, 0}, "", {close}},
      {{4, 0, 0}, "", {levelUpClose}},
      {{4, 1, 0}, "OnClickDataButton", {victoryContinue}},
      // Equipment, and gate 2
      {{4, 2, 0}, "OnClickRoleButton", {Press("gateView.OnClickRoleButton")}},
      {{4, 10, 0}, "OnTranscriptClick", {dungeon}},
      {{4, 14, 0}, "OnTouchRole", {Press("roleView.OnTouchRole", 0)}},
      {{4, 15, 0}, "slot1", {Press("roleShowView.ToucEquipment")}},
      {{5, 0, 0}, "OnClickUpLevel", {Press("roleShowView.UpgradeEquopment", 3)}},
      {{5, 2, 0}, kBack, {Press("roleShowView.ClickBack")}},
      {{5, 2, 1}, kBack, {Press("roleView.ClickBack")}},
      {{5, 3, 0}, "OnTranscriptClick", {dungeon}},
      {{5, 4, 0}, "OnClickGateItem#1", {Press("gateView.GuiderCallBack", 2)}},
      {{5, 4, 1}, "", {close}},
      {{5, 5, 0}, "MakeWar", {close, Press("gateView.MakeWar")}},
      {{5, 6, 0}, "", {close}},
      {{5, 7, 0}, "", {levelUpClose}},
      // Skills, and gate 3 with a helper
      {{6, 0, 0}, "OnClickDataButton", {victoryContinue}},
      {{6, 1, 0}, "OnClickRoleButton", {Press("gateView.OnClickRoleButton")}},
      {{6, 3, 0}, "OnTranscriptClick", {dungeon}},
      {{6, 4, 0}, "OnTouchRole", {Press("roleView.OnTouchRole", 0)}},
      {{6, 5, 0}, "技能", {Press("roleShowView.ToucSkillTab")}},
      {{7, 0, 0}, "plus", {Press("roleShowView.UpgradeSkill", 2)}},
      {{7, 1, 1}, kBack, {Press("roleShowView.ClickBack")}},
      {{7, 1, 2}, kBack, {Press("roleView.ClickBack")}},
      {{7, 2, 0}, "OnTranscriptClick", {dungeon}},
      {{7, 3, 0}, "OnClickGateItem#2", {Press("gateView.GuiderCallBack", 3)}},
      {{7, 4, 0}, "MakeWar", {Press("gateView.MakeWar")}},
      {{7, 4, 1}, "", {close}},
      {{7, 5, 0}, "ClickFight", {}},
      {{7, 6, 0}, "ClickFight", {Press("helpBattle.ClickFight"), close}},
      // A dress
      {{8, 0, 2}, "OnClickDataButton", {victoryContinue}},
      {{8, 0, 3}, "OnClickRoleButton", {}},
      {{8, 1, 0}, "OnTranscriptClick", {dungeon}},
      {{8, 2, 0}, "OnClickRoleButton", {Press("gateView.OnClickRoleButton")}},
      {{8, 3, 0}, "OnTouchRole#1", {Press("roleView.OnTouchRole", 1)}},
      {{8, 4, 0}, "时装", {Press("roleShowView.TouchFashion")}},
      {{8, 5, 0}, "OnClickBuy", {Press("roleShowView.BuyFashion")}},
      {{8, 6, 0}, "", {faceClose}},
      {{8, 7, 0}, "OnClickChange", {Press("roleShowView.DressFashion")}},
      // A task, and gate 4
      {{9, 0, 1}, kHome, {Press("roleShowView.ClickHome")}},
      {{9, 2, 0}, "任务", {Hub(&UIMainGameView::OnClick_NewbieTask), Do([] { LoginStrategy::Current().csjQuest(); })}},
      {{9, 2, 1}, "goBtn#1", {Press("taskView.GoToGates")}},
      {{9, 2, 2}, "OnClickGateItem#3", {Press("gateView.GuiderCallBack", 4)}},
      {{9, 3, 0}, "MakeWar", {Press("gateView.MakeWar"), close}},
      {{9, 5, 0}, "", {close, beginBattle}},
      {{9, 6, 0}, "OnClickDataButton", {victoryContinue}},

      // The doll house. Its gestures go on by themselves
      {{10, 0, 0},
       "",
       {Press("mainDollHouseView.Guider"), freeTaps, Press("mainDollHouseView.AllowGestures", 1),
        Press("mainDollHouseView.SetGetstrueByType", 0, 1)}},
      {{10, 1, 0}, "", {shownBack, close, toHub, normalSpeed}},
      {{10, 2, 0},
       "",
       {Press("mainDollHouseView.AllowGestures", 2), Press("mainDollHouseView.SetGetstrueByType", 1, 1)}},
      {{10, 3, 0},
       "",
       {Press("mainDollHouseView.AllowGestures", 4), Press("mainDollHouseView.SetGetstrueByType", 2, 1)}},
      {{10, 4, 0}, "OnClickDollHouse", {close, Hub(&UIMainGameView::OnClickDollHouse)}},
      {{10, 5, 0}, "", {Press("mainDollHouseView.AllowGestures", 0), catchTaps}},
      {{10, 10, 0}, "OnClicEiditButton", {close, Press("mainDollHouseView.OnClicEiditButton")}},
      {{10, 11, 0}, "座椅", {Press("dollHouseView.ListSofas")}},
      {{10, 12, 0}, "item_furnitrue", {Press("dollHouseView.GuiderCallBackClickItem")}},
      {{10, 12, 1}, "OnClickPutDonwButton", {Press("dollHouseView.GuiderCallBackOnOk")}},
      {{10, 12, 2}, "TurnBack|ClickBack", {Press("dollHouseView.InitBigType")}},
      {{10, 13, 0}, "娃娃", {Press("dollHouseView.ListDolls")}},
      {{10, 14, 0},
       "item_furnitrue",
       {Press("dollHouseView.LeaveOnlyMoving"), Press("dollHouseView.GuiderCallBackClickItem"), freeTaps}},
      {{10, 15, 0}, "Button_Move", {}},  // where she stands is known when she has loaded
      {{10, 16, 0}, "OnClickPutDonwButton", {Press("dollHouseView.GuiderCallBackOnOk")}},
      {{10, 18, 0}, "TurnBack|ClickBack", {close, Press("dollHouseView.SaveDollHouse")}},
      {{10, 20, 0},
       "OnClickFriendButton",
       {Press("mainDollHouseView.AllowGestures", 0), Press("mainDollHouseView.OnClickFriendButton")}},
      {{10, 21, 0}, "button_name", {Press("mainDollHouseView.GetGMHouseDataCallback")}},
      {{10, 23, 0}, "OnClicEiditButton", {Press("mainDollHouseView.GuiderOver")}},
      {{10, 24, 0}, "OnClickCollection", {Do([] {
         ::Open<CollFurnCardsController>([](auto& cards) { cards.isGuirder = true; });
       })}},
      {{10, 27, 0}, "", {Do(&ShowPiece)}},
      {{10, 28, 0}, "", {Press("mainDollHouseView.GuiderComplete")}},
      {{11, 0, 0}, "OnClickDollHouse", {close, Hub(&UIMainGameView::OnClickDollHouse)}},
      {{13, 2, 0}, "OnTranscriptClick", {close, dungeon}},
      {{13, 3, 0}, "OnClickGateItem#5", {Press("gateView.GuiderCallBack", 6)}},
      {{13, 4, 0}, "MakeWar", {close, Press("gateView.MakeWar")}},

      // Furniture
      {{14, 1, 0}, "座椅", {Press("upgradeView.ShowSofas")}},
      {{14, 3, 0}, "OnClickQuickPutCardsMiddleButton", {Press("upgradeView.OnClickQuickPutCardsMiddleButton")}},
      {{14, 4, 0}, "OnClickUpgradeButton", {close, Press("upgradeView.OnFirstUpgradeFurniture"), Do([] {
                                              // The row names itself as the next one, so the chain
                                              // stays on this step and a further tap runs the same
                                              // acts again.
                                              UserInstance::Guider().ForceNext(14, 4, 0);  // until it has risen
                                            })}},
      {{14, 10, 0}, "", {faceClose}},
      {{14, 20, 0}, "OnClickCheckButton", {Press("upgradeView.OnClickCheckButton")}},

      // Gate 7
      {{15, 0, 0}, "OnTranscriptClick", {dungeon}},
      {{15, 0, 1}, "OnTranscriptClick", {dungeon}},
      {{15, 0, 2}, "OnClickGateItem#6", {Press("gateView.GuiderCallBack", 7)}},
      {{15, 1, 0}, "MakeWar", {Press("gateView.MakeWar"), close}},
      {{15, 1, 1}, "", {levelUpClose}},
      {{15, 1, 2}, "OnClickDataButton", {Press("battleVictoryView.CloseCurPanel")}},

      // Pets: the radar, the line-up, a battle
      {{16, 1, 0}, "Search", {Press("petRadar.OnClickSearch")}},
      {{16, 2, 0}, "OnClickItem", {Press("petRadar.OnClickPetItem")}},
      {{16, 3, 0}, "goPetMode", {Press("gateView.OnClickPetItemHead")}},
      {{16, 4, 0}, "MakeWar", {Press("gateView.FristPetBattle"), close}},
      {{16, 5, 0}, "", {close, beginBattle}},
      {{16, 11, 0}, "OnClickItemHeadIcon", {Press("petPreFight.SetGuiderBoxCollider", 1)}},
      {{16, 13, 0}, "OnClickSave", {Press("petPreFight.GuideOnClickSave"), close}},
      {{16, 21, 0}, "Click_Choose", {choosePet, close, Do([] { UserInstance::Guider().AfterNext = nullptr; })}},

      // Gate 4, a chapter's chest, gate 10
      {{17, 1, 0}, "", {close, beginBattle}},
      {{17, 2, 0}, "OnClickDataButton", {victoryContinue}},
      {{17, 2, 2}, "", {choosePet, close}},
      {{18, 0, 0}, "", {close, beginBattle}},
      {{18, 1, 0}, "OnTranscriptClick", {dungeon}},
      {{18, 2, 0}, "OnClickChapterBox", {Press("gateView.OnClickChapterBox")}},
      {{19, 0, 0}, "", {close, beginBattle}},
      {{19, 0, 1}, "", {awardsClose}},
      {{19, 1, 0}, "OnTranscriptClick", {dungeon}},
      {{19, 1, 1}, "OnClickGateItem#9", {Press("gateView.GuiderCallBack", 10)}},
      {{19, 1, 2}, "MakeWar", {Press("gateView.MakeWar")}},
      {{19, 2, 0}, "ClickFight", {Press("helpBattle.ClickFight"), close}},

      // Somebody new joins, stands in the line-up and grows
      {{20, 0, 0}, "", {levelUpClose, Do(&GuideScripts::ShowNewcomer), close}},
      {{20, 1, 0}, kShown, {close, toHub}},
      {{20, 2, 0}, "阵容", {Open("PreFightController")}},
      {{20, 1, 1}, "", {catchTaps}},
      {{20, 1, 3}, "OnClickLuckyButton", {Press("preFightView.OnClickLuckyButton")}},
      {{20, 1, 5}, kBack, {Press("luckyChance.ClickBack")}},
      {{21, 0, 0}, "OnClickSaveButton", {Press("preFightView.OnClickSaveSiSi")}},
      {{21, 0, 1}, kBack, {Press("preFightView.ClickBack")}},
      {{21, 1, 0}, "角色", {close, Goto(&GotoHelper::OnClickRole)}},
      {{21, 1, 1}, "OnTouchRole#1", {Do(&TouchNewcomer)}},
      {{21, 1, 2}, "OnClickLevelUp", {Press("roleShowView.TouchExp")}},
      {{21, 2, 0}, "OnClickLevelUpFive", {Press("roleShowView.UpgradeRoleFiveLevel", 5)}},
      {{21, 3, 0}, "slot1", {Press("roleShowView.ToucEquipment")}},
      {{21, 3, 1}, "OnClickUpLevelAll", {Press("roleShowView.UpgradeAllEquipment", 4)}},
      {{21, 4, 0}, "技能", {Press("roleShowView.ToucSkillTab")}},
      {{21, 4, 1}, "plus", {Do(&RaiseNewcomersSkill)}},
      {{22, 0, 1}, kHome, {Do(&UIManager::BackUIMainGameView)}},
      {{22, 1, 0}, "任务", {Goto(&GotoHelper::OnClickTask), finished}},

      // Challenges
      {{23, 1, 0}, "挑战", {challenges}},
      {{23, 1, 1}, "", {Press("challengeView.EnterGold")}},
      {{23, 1, 2}, "OnClickBattle", {Press("goldBattleView.FriendHelpBattle"), close}},
      {{24, 1, 0}, "挑战", {challenges}},
      {{24, 1, 1}, "", {Press("challengeView.EnterExp")}},
      {{24, 1, 2}, "OnClickBattle", {Press("goldBattleView.FriendHelpBattle"), close}},
      {{25, 1, 0}, "BtnOnClick", {Press("starpveView.TouchCard", 0)}},
      {{25, 1, 2}, "ClickOK", {awardsClose}},
      {{25, 2, 0}, "BtnOnClick#1", {Press("starpveView.TouchCard", 1)}},

      // The arena
      {{26, 1, 0}, "竞技场", {Press("challengeView.EnterPk")}},
      {{26, 2, 0}, "OnClickChallenge", {Press("arenaView.GuiderPVPFight"), GoesOnAfterBattle("PVP"), close}},
      {{26, 10, 0}, "CloseCurPanel", {victoryContinue}},
      {{26, 11, 0}, "OpenAward", {Press("arenaView.OpenAward")}},
      {{26, 13, 0}, "CloseAward", {Do(&LeaveAward)}},
      {{26, 20, 0}, "竞技场", {Press("challengeView.EnterPk")}},
      {{26, 21, 0}, "OnClickExchange", {Press("arenaView.OnClickExchange")}},
      {{26, 22, 0}, "OnClickBuy#1", {Press("arenaView.OnClickBuy")}},
      {{26, 23, 0}, "goodsAttribute:OnClickBuy", {Press("goodsAttribute.OnClickBuy"), close}},
      {{26, 30, 0}, "ClickOK", {awardsClose, Do([] { NewbieGuideView::Press("getSingleRoleView", "ClickBack"); })}},
      {{26, 31, 0}, "CloseExchangePanel", {Press("arenaView.CloseExchangePanel")}},
      {{26, 32, 0}, "", {close}},
      {{27, 0, 0}, "挑战", {challenges}},
      {{27, 0, 1}, "竞技场", {Press("challengeView.EnterPk")}},
      {{27, 2, 2}, "", {close, finished}},

      // Putting pieces together, and robbing one
      {{28, 1, 0}, "伙伴", {Press("compound.OnClickFaeryButton")}},
      {{28, 2, 0}, "3200", {Press("compound.GuiderOnclickTiePi")}},
      {{28, 3, 0}, "9/10", {Press("compound.GuiderClickDebirs")}},
      {{28, 4, 0}, "OnClick1#4", {Press("compound.GuiderClickRob")}},
      {{28, 5, 0}, "OnClickRob", {close, Press("robPlayerView.GuiderStartRob"), GoesOnAfterBattle("compound")}},
      {{28, 6, 0}, "", {close, Do([] {
                          // Like toHub, but it arrives at the CompoundController, because row
                          // 28,10,0 then presses a button of "compound".
                          PersistInstance::Instance().StartRoutine(LeaveBattleFor("CompoundController"));
                        })}},
      {{28, 10, 0}, "OnClickCompoundButton", {close, Press("compound.GuiderCompound")}},
      {{28, 11, 0}, kShown, {shownBack, Do(&UIManager::BackUIMainGameView)}},

      // Pets once more, bonds
      {{31, 0, 0}, "", {shownBack, Do([] { BattleVictoryView::ShowTeamLevel({}); })}},
      {{31, 0, 1}, "", {levelUpClose}},
      {{31, 0, 2}, "", {Press("battleVictoryView.CloseCurPanel")}},
      {{31, 0, 3}, kHome, {Do(&UIManager::BackUIMainGameView)}},
      {{31, 1, 0}, "灵宠", {Open("PetPreFightController")}},
      {{31, 1, 1}, "", {Press("petPreFight.SetGuiderBoxCollider", 1)}},
      {{31, 1, 2}, "OnClickSave", {Press("petPreFight.GuideOnClickSave")}},
      {{34, 1, 0}, "OnClickLuckyButton", {Press("preFightView.OnClickLuckyButton")}},
  };
  return table;
}

// Gives null for a row that the table doesn't have. Neither caller treats that as an error: Target
// answers with an empty text, and Run does nothing and notes nothing.
const Script* Find(const GuiderInfo& row) {
  const auto& all = Table();
  // All three numbers have to match, so 15,0,0 and 15,0,1 are different rows though their acts are
  // the same. The search goes through the table from the start, which is cheap enough for one tap.
  const auto found = std::ranges::find(all, PlayerGuiderInfo{row.bigid, row.smallid, row.tinyId}, &Script::row);
  return found == all.end() ? nullptr : &*found;
}
}  // namespace

// Of who had her already, and has raised her, the show says that her card came.
void GuideScripts::ShowNewcomer() {
  // Null if she isn't among the player's roles yet. The lambda below takes it by reference, so it
  // has to be called before this function returns.
  const Rec<PlayerRole> she = UserInstance::MyRole(Newcomer::kRole);
  ::Open<GetSingleRoleConroller>([&](auto& show) {
    show.RoleId = ItemIds::CardOfRole(Newcomer::kRole);
    // Level 1 with no experience can't be told from a role that has just joined, so the show keeps
    // its usual type. Level 1 with 30 experience, or level 2, means that she was there before, and
    // the type becomes GOTROLE.
    if (she && (she->level > 1 || she->exp)) show.type = GetSingleType::GOTROLE;
    // The show for role 1 after the first battle sets this to false outright; here it depends on
    // whether the guide was declined.
    show.isEnable = GuideEnd::WasDeclined();
  });
}

// An empty text has two meanings that the caller can't tell apart: the table has no such row, or
// the row has no target. The pointer is to a literal and stays valid.
const char* GuideScripts::Target(const GuiderInfo& row) {
  const Script* script = Find(row);
  return script ? script->target : "";
}

// Called for a tap on the row. The acts run one after another in the same call, so the order
// within a row matters: 14,4,0 closes the overlay, then starts the upgrade, then forces the next
// row.
void GuideScripts::Run(const GuiderInfo& row) {
  const Script* script = Find(row);
  if (!script) return;
  int number = 0;
  for (const Act& act : script->acts) {
    ++number;
    // A false answer doesn't stop the row, or the overlay could stay open over a screen that isn't
    // there. In 3,6,0 a missing "gateView" is noted as deed 1, and close still runs as deed 2.
    if (act()) continue;
    skipped->push_back(fmt::format("{},{},{} deed {}", row.bigid, row.smallid, row.tinyId, number));
    Log::i("guide: skipped " + skipped->back());
  }
}
// A reference to the live list, which grows with later calls of Run; copy it to compare before and
// after.
const std::vector<std::string>& GuideScripts::Skipped() { return *skipped; }
