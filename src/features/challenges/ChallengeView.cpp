/*
 * Lists the daily challenges with what is left of each and opens the screen of the one chosen.
 * InitView builds the rows once, while InitData refreshes their counts and also runs on the daily
 * push event. The table kModes ties a module name to the screen it opens and to the method that
 * writes its count. Taps, the guide and the return to a mode all end in
 * ChallengeItem::EnterModule, which notes the gate in the controller so that DoinitBack and OnShow
 * can enter it again.
 */
#include "config/XmlSysConfig.h"
#include "entities/ChallengeDefine.h"
#include "entities/DailyArenaInfo.h"
#include "entities/DailyInfo.h"
#include "entities/VipConst.h"
#include "features/challenges/ChallengeController.h"
#include "features/challenges/GoldBattleController.h"
#include "features/challenges/StarpveController.h"
#include "features/challenges/tower/DreamTowerController.h"
#include "features/league/fights/LeagueTrialController.h"
#include "features/league/fights/LeagueTrialDataMgr.h"
#include "features/pvp/arena/ArenaController.h"
#include "features/pvp/arena/SuperPvpController.h"
#include "state/ChapterRules.h"
#include "state/DisplayHelper.h"
#include "state/EventController.h"
#include "state/GlobalManager.h"
#include "ui/Countdown.h"
#include "ui/NewbieGuideView.h"
#include "ui/View.h"

class ChallengeItem;

class ChallengeView : public EasyBaseView<ChallengeController> {
 public:
  FIELD(SceneObject, helpPanel);
  FIELD(Label, helpTitle);
  FIELD(Label, helpInfo);
  FIELD(SceneObject, item);
  FIELD(SceneObject, grid);
  HANDLER(CloseHelp);

  void InitView() override;
  void InitData() override;  // what is left changes with every battle
  void OpenHelp(const ChallengeDefine& cd);
  void EnterChallengeGate(int gateId);
  void EnterFirst(const std::string& module);

 private:
  // Enters the first row whose definition passes the test, and does nothing if none does.
  template <class Test>
  void Enter(Test test);
};

class ChallengeItem : public Component {
 public:
  FIELD(SceneObject, mask);
  FIELD(UITexture, bgIco);
  FIELD(Label, title);
  FIELD(Sprite, infoIco);
  FIELD(Label, info);
  HANDLER(EnterModule);
  HANDLER(OnClickHelp);

  // Set by Init, which must run before the other methods, as they read both of these without a
  // check.
  Rec<ChallengeDefine> cd;
  Ref<ChallengeView> challengeView;
  void Init(const Rec<ChallengeDefine>& define, ChallengeView& view);
  void InitInfo();

  // What is left of today, one for each kind of count
  void ShowTries();
  void ShowCards();
  void ShowTower();
  void ShowArena();
  void ShowTrial();

 private:
  // Writes the count after the given opening words, in red once nothing is left.
  void Left(const char* begins, int left, int most);
};

namespace {
SCREEN(ChallengeController, ChallengeView);
COMPONENT(ChallengeItem);

constexpr int kLesson = 26;
constexpr int kCardsADay = 15, kArenaFightsADay = 5;

// Hands the definition over to screens that have a challengeDefine member. The test is made at
// compile time, so the other screens need no such member.
template <class Screen>
void Enter(const Rec<ChallengeDefine>& define) {
  Open<Screen>([&](auto& screen) {
    if constexpr (requires { screen.challengeDefine; }) screen.challengeDefine = define;
  });
}

// The name must equal the module in the configuration, for it is the key by which ModeOf finds the
// entry.
struct Mode {
  const char* module;
  void (*enter)(const Rec<ChallengeDefine>&);
  void (ChallengeItem::*showLeft)();
};
// Gold and Exp share a screen, which tells them apart by the definition it is handed. A new mode
// needs a row here, or its entry does nothing.
constexpr Mode kModes[] = {
    {"Starpve", Enter<StarpveController>, &ChallengeItem::ShowCards},
    {"Pk", Enter<ArenaController>, &ChallengeItem::ShowArena},
    {"DreamTower", Enter<DreamTowerController>, &ChallengeItem::ShowTower},
    {"SuperPvp", Enter<SuperPvpController>, &ChallengeItem::ShowArena},
    {"Gold", Enter<GoldBattleController>, &ChallengeItem::ShowTries},
    {"Exp", Enter<GoldBattleController>, &ChallengeItem::ShowTries},
    {"LeagueTrial", Enter<LeagueTrialController>, &ChallengeItem::ShowTrial},
};
// Null for a module that is not in the table, so callers check before they use it.
const Mode* ModeOf(const ChallengeDefine& cd) {
  const Mode* found = std::ranges::find(kModes, cd.module, [](const Mode& m) { return std::string_view(m.module); });
  return found == std::end(kModes) ? nullptr : found;
}

// Reads the given allowance from the player's VIP row. It is 0 when there is no such row or its
// level is 0, so the result can be added to a base number as it is.
int VipAllows(int32_t VipConst::* what) {
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel);
  return vip && vip->vipLevel > 0 ? (*vip).*what : 0;
}
}  // namespace

// --- The hub

void ChallengeController::DoinitBack(Rec<BaseModel> back) {
  // Decided before the base call, so that the flag is already there if that call brings the view
  // up. A gate of -1 means that no mode was entered yet.
  entersAgain_ = currGateId >= 0;
  EasyBaseController::DoinitBack(back);
}
void ChallengeController::OnShow() {
  // The exchange comes first and clears the flag even when there is no view, so one return enters
  // the mode at most once.
  if (std::exchange(entersAgain_, false) && view) view->EnterChallengeGate(currGateId);
}

void ChallengeView::InitView() {
  FillGrid<ChallengeItem>(grid, item, XmlSysConfig::ChallengeDefineList(),
                          [this](ChallengeItem& row, const Rec<ChallengeDefine>& cd) { row.Init(cd, *this); });
  // The same refresh serves a view that stays open while the daily counts change.
  GlobalManager::instance->eventController->PushDailyInfoEvent.Add(On(this, &ChallengeView::InitData));  // a new day
  UserInstance::CheckSubGuide(kLesson);
  if (NewbieGuideView::Open())
    NewbieGuideView::Join("challengeView", this,
                          {{"EnterGold", [](ChallengeView* v) { v->EnterFirst("Gold"); }},
                           {"EnterExp", [](ChallengeView* v) { v->EnterFirst("Exp"); }},
                           {"EnterStarpve", [](ChallengeView* v) { v->EnterFirst("Starpve"); }},
                           {"EnterPk", [](ChallengeView* v) { v->EnterFirst("Pk"); }}});
}
void ChallengeView::InitData() {
  // Rows are kept and only their state is written again.
  for (auto& row : grid->GetAllInChildren<ChallengeItem>()) row->InitInfo();
}

template <class Test>
void ChallengeView::Enter(Test test) {
  for (auto& row : grid->GetAllInChildren<ChallengeItem>())
    if (test(*row->cd)) return row->EnterModule();
}
void ChallengeView::EnterChallengeGate(int gateId) {
  Enter([&](const ChallengeDefine& cd) { return cd.gateId == gateId; });
}
void ChallengeView::EnterFirst(const std::string& module) {
  Enter([&](const ChallengeDefine& cd) { return cd.module == module; });
}

void ChallengeView::OpenHelp(const ChallengeDefine& cd) {
  helpTitle->SetText(cd.name + "玩法");
  helpInfo->SetText(cd.description);
  helpPanel->SetActive(true);
}
void ChallengeView::CloseHelp() { helpPanel->SetActive(false); }

// --- One mode

void ChallengeItem::Init(const Rec<ChallengeDefine>& define, ChallengeView& view) {
  cd = define, challengeView = &view;
  // Fixed parts are set here. The lock and the count belong to InitInfo, which can run many times.
  bgIco->mainTextureLaterNoCache(GameTool::GetBigBackground("Challenge/" + cd->icon1));
  infoIco->SetName(cd->icon2);
  title->SetText(cd->name);
}

void ChallengeItem::InitInfo() {
  const bool open = UserInstance::UserData()->level >= cd->enterLimit;
  const RedPoint& news = UserInstance::instance->RedPoint;
  // A countdown from an earlier call would go on writing into this label, so it is stopped before
  // new text is chosen.
  Countdown::Stop(info);
  // A locked mode shows the level it needs instead of a count. An open one with an unknown module
  // keeps the text it had.
  if (!open) info->SetText(fmt::format("[87523e]{}级开启[-]", cd->enterLimit));
  else if (const Mode* mode = ModeOf(*cd)) (this->*mode->showLeft)();
  mask->SetActive(!open);
  // A locked row takes no taps. This does not hold back EnterModule when the guide or a return
  // calls it.
  Get<TapArea>()->SetEnabled(open);
  // Called for every row, so that a dot that no longer applies is switched off too.
  DisplayHelper::ShowRedPoint(&Object(),
                              open && cd->module == "Pk" && (news.hasBattleArenaCan || news.hasNewArenaRecord == 1));
}

void ChallengeItem::Left(const char* begins, int left, int most) {
  // A negative remainder is shown as 0: with 15 allowed and 4 used the text ends in 11/15, with 16
  // used in a red 0/15.
  info->SetText(fmt::format("[87523e]{}[-] [{}]{}[-][87523e]/{}[-]", begins, left > 0 ? "87523e" : "ed2e2e",
                            std::max(left, 0), most));
}
void ChallengeItem::ShowTries() {
  Left("可挑战", cd->timesLimit - ChapterHelper::FindGateTryTime(cd->gateId), cd->timesLimit);
}
void ChallengeItem::ShowCards() { Left("可翻牌", kCardsADay - UserInstance::DailyInfo()->turnCardCount, kCardsADay); }
void ChallengeItem::ShowTower() {
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel);
  // Takes the VIP row's own number as the whole allowance, for level 0 as well, where ShowArena
  // adds a bonus to a base.
  const int most = vip ? vip->maxDreamTry : 0;
  Left("可挑战", most - UserInstance::DailyInfo()->dreamPagodaResetCount, most);
}

// After a fight one waits for the next.
void ChallengeItem::ShowArena() {
  const DailyInfo& today = *UserInstance::DailyInfo();
  // Pk and SuperPvp share this method but count in separate records.
  const DailyArenaInfo& arena = cd->module == "Pk" ? *today.dailyArenaInfo : *today.dailySuperArenaInfo;
  // A moment in seconds, turned into the milliseconds of the server clock. It is widened first
  // because a present-day time in milliseconds does not fit in 32 bits.
  const int64_t waits = int64_t{arena.waitTime} * 1000;
  // While the wait lasts the clock takes the place of the count. At its end InitInfo comes back
  // here and finds the wait over.
  if (UserInstance::GetServerTime() < waits)
    return Countdown::Until(info, waits, On(this, &ChallengeItem::InitInfo), [](TimeSpan left) {
      return fmt::format("[ed2e2e]{:02}:{:02}[-] [87523e]后可挑战[-]", left.Minutes(), left.Seconds());
    });
  // Five fights plus the VIP bonus: a bonus of 2 with 3 fights used leaves 4 of 7.
  const int most = kArenaFightsADay + VipAllows(&VipConst::arenaBattleCount);
  Left("可挑战", most - arena.count, most);
}

void ChallengeItem::ShowTrial() {
  // Membership is tested first, so a player without a league is told to join even when the week is
  // over.
  info->SetText(!UserInstance::UserData()->leagueId                             ? "加入家族后参加"
                : LeagueTrialDataMgr::IsOver(UserInstance::GetServerDateTime()) ? "本周已结束"
                                                                                : "可以参加");
}

void ChallengeItem::EnterModule() {
  const Mode* mode = ModeOf(*cd);
  // Stored before the screen opens, since the way back reads it.
  challengeView->GetController()->currGateId = cd->gateId;
  if (mode) mode->enter(cd);
}
void ChallengeItem::OnClickHelp() { challengeView->OpenHelp(*cd); }
