#include "features/guide/GuideRunner.h"

#include "battle/ScenceInit.h"
#include "config/Newcomer.h"
#include "engine/Preferences.h"
#include "entities/GuiderInfo.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerGuide.h"
#include "features/activities/ActivityController.h"
#include "features/guide/GuideOverlay.h"
#include "features/guide/NewbieGuidePanelController.h"
#include "net/RemoteContext.h"
#include "requests/ReqGuide.h"
#include "state/ChapterRules.h"
#include "state/Global.h"
#include "state/GuideEnd.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/NewbieGuideView.h"
#include "ui/Open.h"
#include "ui/UIManager.h"

namespace {
PerRun<bool> goesOn;         // a row is being done: where that leads is where the lesson goes on
PerLogin<bool> noticeShown;  // that the guide is over: once, for who declined it

GuiderInfoLinked*& Current() { return UserInstance::instance->guiderCurrent; }

// Somebody may have moved the player's place: a feature's own lesson, a battle, the login.
void FollowPlace() {
  const PlayerGuiderInstance& guide = UserInstance::Guider();
  const auto stands = [&](const GuiderInfoLinked* link) {
    return link && guide.Current() ==
                       PlayerGuiderInfo{link->guiderInfo->bigid, link->guiderInfo->smallid, link->guiderInfo->tinyId};
  };
  if (!stands(Current())) Current() = guide.NextSmall(guide.BigStep(), guide.SmallStep(), guide.TinyStep());
}

// Without draws their lessons are left out.
void SkipDraws() {
  PlayerGuiderInstance& guide = UserInstance::Guider();
  const int big = guide.BigStep(), small = guide.SmallStep();
  if (Global->TenLuckyEnabled() || !((big == 1 && small > 0) || (big == 2 && small <= 3))) return;
  GuiderInfoLinked* lineUp = guide.NextSmall(2, 3, 0);
  if (!lineUp) return;
  guide.ForceNext(2, 3, 0);
  guide.Next(*lineUp->guiderInfo);
}

// A guided battle that was lost is fought again, and so are its rows.
void ReturnToLostBattle() {
  static const struct {
    int gate;
    PlayerGuiderInfo challenge;
    std::vector<PlayerGuiderInfo> battle;  // and the victory that did not come
  } battles[] = {{1, {3, 5, 0}, {{3, 7, 0}, {3, 8, 0}, {4, 0, 0}, {4, 1, 0}}},
                 {2, {5, 4, 0}, {{5, 4, 1}, {5, 6, 0}, {5, 7, 0}, {6, 0, 0}}},
                 {3, {7, 3, 0}, {{7, 5, 0}, {7, 6, 0}, {8, 0, 1}, {8, 0, 2}}},
                 {4, {9, 2, 2}, {{9, 6, 0}}}};
  if (ScenceInit::instance()) return;
  PlayerGuiderInstance& guide = UserInstance::Guider();
  const auto again = [&](const PlayerGuiderInfo& row) {
    guide.ForceNext(row.currentBig, row.currentSmall, row.tiny);
    guide.Next(*Current()->guiderInfo);
  };
  // Lessons that go on after a victory have left a key for it.
  const std::string player = std::to_string(UserInstance::UserData()->playerId);
  if (guide.IsStep(26, 10)) {
    const Rec<BaseController> screen = UIManager::getCurrUIController();
    const bool inArena = screen && screen->Name() == "ArenaController";
    const bool won = Preferences::GetString(player + "PVP").empty();  // and was cut off: he goes in again
    return again(won ? PlayerGuiderInfo{26, 20, 0} : PlayerGuiderInfo{26, inArena ? 2 : 1, 0});
  }
  if (guide.IsStep(28, 6) && !Preferences::GetString(player + "compound").empty()) return again({28, 5, 0});
  for (const auto& [gate, challenge, battle] : battles)
    if (std::ranges::count(battle, guide.Current()) && !ChapterHelper::FindNormalGateStar(gate))
      return again(challenge);
}

bool BelongsToHub() {
  const PlayerGuiderInstance& guide = UserInstance::Guider();
  return Current()->guiderInfo->isKey || guide.IsStep(1, 2) || guide.IsStep(9, 2) || guide.AfterNext;
}

void ShowNotice() {
  if (std::exchange(*noticeShown, true)) return;
  const GuiderInfoLinked* end = GuiderInfoLinked::GetCurrGuiderInfo(2, 8);
  NewbieGuidePanelController::Show(end ? end->guiderInfo->guiderText : "");
}

// That she has joined is all that those hear who declined the guide.
void TellOfNewcomer() {
  UserInstance::Guider().Reset();
  GuideEnd::Tell();
  GuideScripts::ShowNewcomer();
}

// After the last lesson: the day's reward, if it waits.
void ShowActivity() {
  UserInstance& me = *UserInstance::instance;
  if (me.isShowActivity || me.RedPoint.hasSignIn != 1 || !UserInstance::Guider().IsNotInGuide()) return;
  me.isShowActivity = true;
  PersistInstance::DelayExecute(1, [] { ::Open<ActivityController>(); });
}

// What the server keeps of the main guide the client knows as well, for ResumeGuide.
void TellServer(bool ends) {
  const PlayerGuiderInstance& guide = UserInstance::Guider();
  const int lesson = guide.BigStep();
  const Rec<PlayerGuide>& saved = UserInstance::instance->localPlayerGuideMirror;
  if (saved && !guide.AfterNext && ends) saved->bigStep = PlayerGuiderInstance::kFinished, saved->smallStep = 0;
  else if (saved && lesson >= saved->bigStep && (lesson < 10 || Newcomer::IsLesson(lesson)))
    saved->bigStep = lesson, saved->smallStep = guide.SmallStep();
  ReqGuide(EmptyContext::GetDefault()).UpdateStep({}, guide.BigStep(), guide.SmallStep());
  if (guide.IsStep(9, 0)) ReqGuide(EmptyContext::GetDefault()).PhaseOneEnd({});
}
}  // namespace

bool GuideRunner::Open() {
  PlayerGuiderInstance& guide = UserInstance::Guider();
  if (guide.IsNotInGuide()) return false;
  SkipDraws();
  FollowPlace();
  if (!Current()) return false;
  ReturnToLostBattle();
  if (!Global->hasGuide && (guide.BigStep() < 2 || guide.IsStep(3, 0))) return ShowNotice(), false;
  if (guide.IsStep(20, 0) && GuideEnd::WasDeclined()) return TellOfNewcomer(), false;
  const bool isNew = !GuideOverlay::Instance();
  const Ref<GuideOverlay> overlay = GuideOverlay::Make();
  if (!overlay) return false;
  overlay->IsDisable(true);
  overlay->OnClick = &GuideRunner::ExecuteNext;
  if (isNew) overlay->SetGuiderInfo();
  return true;
}

// Unless the lesson itself has led there, it belongs to a screen that was left: a feature's own begins again on that, the
// main guide's from the hub.
void GuideRunner::LeaveLesson() {
  if (*goesOn) return;
  if (UserInstance::Guider().AfterNext) return GuideOverlay::Close(), UserInstance::ResumeGuide();
  if (UserInstance::Guider().IsNotInGuide() || !GuideOverlay::Instance()) return;
  FollowPlace();
  if (Current() && !BelongsToHub()) GuideOverlay::Close();
}

// Whoever comes to the hub amid a lesson that belongs to another screen begins it again, as after a new login.
bool GuideRunner::OpenOnHub() {
  PlayerGuiderInstance& guide = UserInstance::Guider();
  if (guide.IsNotInGuide() || GuideOverlay::Instance()) return Open();
  FollowPlace();
  if (Current()) ReturnToLostBattle();
  if (guide.IsStep(21, 0)) guide.Next(20, 2);  // the newcomer was not yet saved in the line-up
  else if (Current() && !BelongsToHub()) guide.Next(guide.BigStep(), guide.SmallStep());
  const List<int>& team = UserInstance::instance->playerExtra->playerDefaultRole->rIds;
  if (guide.IsStep(20, 2) && Newcomer::PlaceIn(team) < 0) guide.Next(21, 1);
  return Open();
}

void GuideRunner::InvokeNext() {
  GuiderInfoLinked* const done = Current();
  if (!done) return GuideOverlay::Close(), ShowActivity();
  const Rec<GuiderInfo> row = done->guiderInfo;
  GuiderInfoLinked* const next = done->Next;
  *goesOn = true;
  GuideScripts::Run(*row);
  *goesOn = false;
  if (!next || next->guiderInfo->smallid != row->smallid) TellServer(!next);

  PlayerGuiderInstance& guide = UserInstance::Guider();
  if (next) {
    if (guide.Next(*next->guiderInfo)) return;
  } else {
    NewbieGuideView::LeaveAll();
    guide.Reset();
  }
  if (guide.AfterNext) guide.AfterNext(guide.SmallStep());
  Current() = guide.IsStep(16, 20) ? nullptr : next;  // the pets' lesson goes on in a battle
}

void GuideRunner::ExecuteNext() {
  InvokeNext();
  if (const Ref<GuideOverlay> overlay = GuideOverlay::Instance()) overlay->SetGuiderInfo();
}
