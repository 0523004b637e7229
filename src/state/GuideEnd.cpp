/*
 * Keeps two reports about the newbie guide alive until the server has answered them. A note is a
 * preference key; Tell writes it and starts a routine that sends the report every ten seconds
 * while the key exists. Check picks up notes left from an earlier session, drops those the server
 * has caught up with, and resumes the others.
 */
#include "state/GuideEnd.h"

#include "config/Newcomer.h"
#include "engine/Preferences.h"
#include "entities/Player.h"
#include "entities/PlayerGuide.h"
#include "net/RemoteContext.h"
#include "requests/ReqGuide.h"
#include "state/PersistInstance.h"
#include "state/PlayerGuiderInstance.h"
#include "state/UserInstance.h"

namespace {
constexpr double kAgain = 10;  // seconds

struct Report {
  const char* key;
  int lesson;  // where the guide goes on then
  void (*send)(const Rec<RemoteContext>& how, std::function<void(bool)> heard);
};
const Report kEnd{"guideEnd_", PlayerGuiderInstance::kFinished, [](const auto& how, auto heard) {
                    ReqGuide(how).UpdateStep(heard, PlayerGuiderInstance::kFinished, 0);
                  }};
const Report kFirstBattle{"guideFirstBattle_", 1,
                          [](const auto& how, auto heard) { ReqGuide(how).NewbieBattleOneEnd(heard); }};

// The player's id is part of the key, so several accounts on one device keep separate notes.
std::string Key(const Report& report) {
  const auto& me = UserInstance::UserData();
  return report.key + (me && me->player ? std::to_string(me->player->playerId) : "");
}

// Nobody waits for it: silence troubles no player, and after a refusal it rests until the next login.
struct Quietly : EmptyContext {
  bool refused = false;
  void OnServeralTimeout(const Rec<OutMessage>&) override {}
  void OnLongTimeNoConnection(const Rec<OutMessage>&) override {}
  void OnManagedFailed(const Rec<BizException>&) override { refused = true; }
};

Routine TellUntilHeard(Report report, std::string key) {
  const Rec<Quietly> how = New<Quietly>();
  // The loop ends on a refusal, when another player has become the current one, or when the note
  // is gone. In the first two cases the note stays, so Check can take it up again.
  while (!how->refused && key == Key(report) && Preferences::Has(key)) {
    // Any answer deletes the note, whatever its flag says. The captured key makes a late answer
    // delete the note of the player it was sent for, even after a change of account.
    report.send(how, [key](bool) { Preferences::Delete(key); });
    co_await RealSeconds(kAgain);
  }
}
constexpr int PlayerGuide::* kFeatures[] = {&PlayerGuide::radar,     &PlayerGuide::combine,   &PlayerGuide::arena,
                                            &PlayerGuide::dollhouse, &PlayerGuide::houseItem, &PlayerGuide::expFb,
                                            &PlayerGuide::goldFb,    &PlayerGuide::starFb,    &PlayerGuide::relation};

void Note(const Report& report) { Preferences::SetInt(Key(report), 1); }
void Tell(const Report& report) { PersistInstance::Instance().StartRoutine(TellUntilHeard(report, Key(report))); }
}  // namespace

void GuideEnd::Check(PlayerGuide& guide) {
  // The first battle must come before the end. With both noted and bigStep 0, the guide goes to 1
  // and then to 40, and both are told; in the reverse order 40 >= 1 would delete the first
  // battle's note untold.
  for (const Report* report : {&kFirstBattle, &kEnd}) {
    if (!Preferences::Has(Key(*report))) continue;
    if (guide.bigStep >= report->lesson) {
      Preferences::Delete(Key(*report));
      continue;
    }
    // Changes the caller's guide at once, so the player goes on from the noted lesson without
    // waiting for the server.
    guide.bigStep = report->lesson, guide.smallStep = 0;
    ::Tell(*report);
  }
}

void GuideEnd::NoteFirstBattle() { Note(kFirstBattle); }
void GuideEnd::FirstBattleWasHeard() { Preferences::Delete(Key(kFirstBattle)); }

void GuideEnd::Tell() {
  // Whoever declines the guide at its beginning wants no lessons about single features either; the server sees it likewise.
  constexpr int kKnowsTheGame = 4;
  const Rec<PlayerGuide>& mine = UserInstance::instance->localPlayerGuideMirror;
  const int lesson = UserInstance::Guider().BigStep();
  // Lessons 0 to 3 count as declining and set every listed feature to -1, which WasDeclined looks
  // for; -1 means not in the guide and leaves them alone.
  if (mine && lesson >= 0 && lesson < kKnowsTheGame)
    for (auto progress : kFeatures) (*mine).*progress = -1;
  if (mine) mine->bigStep = PlayerGuiderInstance::kFinished, mine->smallStep = 0;
  // The note has to exist before the routine runs, since the routine stops when it finds none.
  Note(kEnd);
  ::Tell(kEnd);
}

bool GuideEnd::WasDeclined() {
  const Rec<PlayerGuide>& mine = UserInstance::instance->localPlayerGuideMirror;
  return mine && mine->bigStep >= Newcomer::kFirstLesson &&
         std::ranges::all_of(kFeatures, [&](auto progress) { return (*mine).*progress == -1; });
}
