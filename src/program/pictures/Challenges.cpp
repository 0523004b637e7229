/*
 * Opens the challenge screens: the list, the star board, the gold and exp battles, and the dream
 * tower. Most open directly; the tower's pictures start a routine that waits for the tower's data,
 * goes in as many steps as asked, and then hands the view to a last action if there is one.
 */
#include "config/XmlSysConfig.h"
#include "entities/Award.h"
#include "entities/ChallengeDefine.h"
#include "entities/DreamPagoda.h"
#include "entities/DreamPagodaDoor.h"
#include "entities/PlayerStar.h"
#include "features/challenges/GoldBattleController.h"
#include "features/challenges/tower/DreamTowerView.h"
#include "program/Pictures.h"
#include "requests/ReqPlayerStar.h"
#include "state/PersistInstance.h"
#include "ui/Open.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

namespace {
// Hides the template of the same name from ui/Open.h, so the call inside needs the leading `::`.
void Open(const char* module) {
  const auto row = XmlSysConfig::ChallengeDefineList().Find([&](auto& c) { return c->module == module; });
  ::Open<GoldBattleController>([&](auto& battle) { battle.challengeDefine = row; });
}
}  // namespace

PICTURE(challenges, "level60") { ScreenNamed("ChallengeController").Open(); }
PICTURE(star_board, "level60") { ScreenNamed("StarpveController").Open(); }
PICTURE(star_turned, "level60", 3) {
  // The answer is ignored; the request is sent for what it changes on the server.
  auto turn = [](int card, int aid) {
    ReqPlayerStar().Open([](const Rec<PlayerStar>&, const List<Award>&) {}, card, aid);
  };
  // Cards 0 to 7 are all asked for before the screen opens, card 1 with STUNT_CLEAR and the others
  // with 0.
  turn(0, 0), turn(1, PlayerStar::STUNT_CLEAR);
  for (int card = 2; card < 8; ++card) turn(card, 0);
  ScreenNamed("StarpveController").Open();
}
PICTURE(challenge_gold, "level60") { Open("Gold"); }
PICTURE(challenge_exp, "level60") { Open("Exp"); }

// The dream tower, as far as the player has come in a new run.
using Then = std::function<void(DreamTowerView&)>;
static Routine Climb(int steps, Then then) {
  // Looks the view up anew at each use, because it may not exist yet when the routine starts.
  auto tower = [] { return SceneObject::FindInScene("UIManager")->GetInChildren<DreamTowerView>(); };
  co_await Until([=] { return tower() && tower()->dreamPagoda; });
  // Step 1 picks gate 0, step 2 door 1, step 3 presses attack. The two half seconds pass whatever
  // the count, so `then` runs about a second after the data has come.
  if (steps > 0) tower()->OnSelectGate(0);
  co_await Seconds(0.5);
  if (steps > 1) tower()->portalPanel->SelectDoor(1);
  co_await Seconds(0.5);
  if (steps > 2) tower()->monsterPanel->OnClickAttackBtn();
  if (then) then(*tower());
}
static void Tower(int steps, Then then = {}) {
  UIManager::NextMoudle(New<DreamTowerController>());
  PersistInstance::Instance().StartRoutine(Climb(steps, std::move(then)));
}
PICTURE(tower_choice, "level60", 3) { Tower(0); }
PICTURE(tower, "level60", 3) { Tower(1); }
PICTURE(tower_boss, "level60", 3) { Tower(2); }
PICTURE(tower_team, "level60", 3) { Tower(3); }
PICTURE(tower_shop, "level60", 3) { Tower(1, &DreamTowerView::OnClickExchange); }
PICTURE(tower_rules, "level60", 3) { Tower(1, &DreamTowerView::OnClickRule); }
PICTURE(tower_top, "level60", 3) {
  Tower(1, [](DreamTowerView& view) {
    // One past the last gate stands for a finished tower. The panel is set up again afterwards, to
    // show the changed data.
    view.dreamPagoda->progress = view.dreamPagoda->maxGate + 1;
    for (auto& door : view.dreamPagoda->doorList) door->buff.clear();
    view.portalPanel->Init(view);
  });
}
PICTURE(tower_door, "level60", 3) {
  Tower(1, [](DreamTowerView& view) { view.portalPanel->doorList[1]->OnSelect(); });
}
