/*
 * Lists the league's dungeons, one card for each row of the config. A card works out from its row
 * and the league's level whether it is locked, then shows the boss's hours, the trial's attempts
 * or a notice that more is to come. Trial data is kept in LeagueTrialDataMgr, shared by the cards
 * and the trial's screen. The button checks the same lock before it opens anything.
 */
#include "config/XmlSysConfig.h"
#include "entities/ArenaTopInfo.h"
#include "entities/LeagueCopyDefine.h"
#include "features/league/fights/LeagueBossBattleController.h"
#include "features/league/fights/LeagueCounterPartController.h"
#include "features/league/fights/LeagueTrialController.h"
#include "features/league/fights/LeagueTrialDataMgr.h"
#include "features/league/LeagueInfoMgr.h"
#include "features/league/TimeInfoMgr.h"
#include "requests/ReqLeagueTrial.h"
#include "ui/StaticModelController.h"
#include "ui/View.h"

// The card of one dungeon.
class LeagueCounterPartItem : public Component {
 public:
  FIELD(Label, titleLabel);
  FIELD(Label, subTitle);
  FIELD(Label, openLevel);
  FIELD(TimeInfoMgr, timeInfoMgr);
  FIELD(UITexture, iconTexture);
  FIELD(SceneObject, lockedMask);
  FIELD(SceneObject, stayTuned);
  FIELD(SceneObject, infoGo);
  FIELD(SceneObject, infoTrialGo);
  FIELD(Label, trialNumLabel);
  HANDLER(onClickGoToModuleBtn);

  void initItemView(const Rec<LeagueCopyDefine>& row);

 private:
  void initTimeLabel();
  void ShowTrial();
  Routine LookAgain();

  // Kept after initItemView, as the button and each later look at the hours need it again.
  Rec<LeagueCopyDefine> leagueCopyDefine;
  bool isCountPartOpen = false;  // the league has reached its level
};

class LeagueCounterPartView : public EasyBaseView<LeagueCounterPartController> {
 public:
  FIELD(SceneObject, counterPartItem);
  FIELD(SceneObject, grid);

  void InitView() override {
    FillGrid<LeagueCounterPartItem>(
        grid, counterPartItem, XmlSysConfig::LeagueCopyDefineConfig(),
        [](LeagueCounterPartItem& card, const Rec<LeagueCopyDefine>& row) { card.initItemView(row); });
  }
};
SCREEN(LeagueCounterPartController, LeagueCounterPartView,
       PrefabAttr("LeagueTerritory/Prefab_LeagueCounterPartView", REMOTE, NEW));

namespace {
COMPONENT(LeagueCounterPartItem);

// Asks for the player's trial, and remembers it for all who show it.
void AskTrial(Component* owner, Callback<> then) {
  // Of the answer only today's trial is used. It is stored before then runs, because then may read
  // it from the manager or open a screen that does.
  ReqLeagueTrial().IndexView(
      On(owner, [then](const List<ArenaTopInfo>&, const Rec<ArenaTopInfo>&, const Rec<DailyLeagueTrialInfo>& today) {
        LeagueTrialDataMgr::Ins->dailyLeagueTrialInfo = today;
        then();
      }));
}
}  // namespace

void LeagueCounterPartController::OnShow() {
  EasyBaseController::OnShow();
  StaticModelController::SetLabelState(StaticModelController::LEAGUECONTRI);
}

void LeagueCounterPartItem::initItemView(const Rec<LeagueCopyDefine>& row) {
  // Stored first, since initTimeLabel and ShowTrial read the row from the field; ShowTrial also
  // needs isCountPartOpen, set below.
  leagueCopyDefine = row;
  titleLabel->SetText(row->name);
  subTitle->SetText(row->subTitle);
  iconTexture->mainTextureLaterNoCache(GameTool::GetBigBackground("LeagueFB/" + row->icon1));
  const auto& league = LeagueInfoMgr::Instacne->League;
  const bool isBoss = row->module == LeagueCollection::LeagueBoss,
             isTrial = row->module == LeagueCollection::LeagueTrial;
  // Only the boss and the trial can open. While no league is known the card stays locked, and so
  // does one with openLv 5 for a league of level 4.
  isCountPartOpen = (isBoss || isTrial) && league && league->level >= row->openLv;
  lockedMask->SetActive(!isCountPartOpen);
  // The needed level is shown only on a locked boss or trial; other kinds get the notice instead.
  openLevel->Object().SetActive((isBoss || isTrial) && !isCountPartOpen);
  infoGo->SetActive(isBoss), infoTrialGo->SetActive(isTrial), stayTuned->SetActive(!isBoss && !isTrial);
  timeInfoMgr->Object().SetActive(isBoss);
  if (isBoss) openLevel->SetText("家族等级3级开启"), initTimeLabel();
  if (isTrial) openLevel->SetText(fmt::format("家族等级{}级后开启", row->openLv)), ShowTrial();
}

void LeagueCounterPartItem::initTimeLabel() {
  timeInfoMgr->type = TimeInfoMgr::CounterPartItem;
  timeInfoMgr->timeOverAction = On(this, [this] { StartRoutine(LookAgain()); });
  timeInfoMgr->initTimeInfo(leagueCopyDefine->openTimes);
}
// The short wait lets the clock pass the end of the window, which itself still counts as open.
// initTimeLabel then sets the next countdown, if there is one.
Routine LeagueCounterPartItem::LookAgain() {
  co_await Seconds(.1f);
  initTimeLabel();
}

// Asked for once a day; the button asks each time.
void LeagueCounterPartItem::ShowTrial() {
  LeagueTrialDataMgr& trial = *LeagueTrialDataMgr::Ins;
  // Returns before the date is stamped, so a card that opens later the same day still sends its
  // first request.
  if (!isCountPartOpen) return trialNumLabel->SetText(fmt::format("{}级家族可开启", leagueCopyDefine->openLv));
  const DateTime now = DateTime::Device();
  if (trial.reqDate.Date() == now.Date()) return trialNumLabel->SetText(trial.GetTrialTimesShow());
  // Stamped when the request leaves, not when the answer comes, so building the card again
  // meanwhile sends no second one. The date is the device's, and a new day there brings a new
  // request.
  trial.reqDate = now;
  trialNumLabel->SetText("等待挑战开启");
  AskTrial(this, On(this, [this] { trialNumLabel->SetText(LeagueTrialDataMgr::Ins->GetTrialTimesShow()); }));
}

// A dungeon still to come is answered first, as it is never open and would otherwise be told a
// level. The trial's screen opens only once fresh data has arrived.
void LeagueCounterPartItem::onClickGoToModuleBtn() {
  const std::string& module = leagueCopyDefine->module;
  if (module == LeagueCollection::None) return Toast("敬请期待!");
  if (!isCountPartOpen) return Toast(fmt::format("家族等级{}级开启", leagueCopyDefine->openLv));
  if (module == LeagueCollection::LeagueTrial) return AskTrial(this, [] { Open<LeagueTrialController>(); });
  // Only the boss gets this far, as other kinds are stopped by the lock above. Handing over the
  // row spares the boss's screen its own search.
  Open<LeagueBossBattleController>([this](auto& boss) { boss.leagueCopyDefine = leagueCopyDefine; });
}
