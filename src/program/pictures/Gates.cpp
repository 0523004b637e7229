/*
 * Opens the story's map at a gate and presses something on it. Map moves the loop on until the
 * view stands, so that the pictures can call its methods directly instead of queuing taps.
 * Seasons, chapters, chapter text and item gates need no map and open their screens themselves.
 */
#include "engine/Loop.h"
#include "features/pve/ChapterDescController.h"
#include "features/pve/GateLootController.h"
#include "features/pve/GateRules.h"
#include "features/pve/GateSlectView.h"
#include "features/pve/SweepController.h"
#include "program/Pictures.h"
#include "state/GlobalManager.h"
#include "ui/Open.h"
#include "ui/ScreenNamed.h"

// The story's gates.

namespace {
GateSlectView& Map(int gate) {
  ChapterHelper::GotoFB(gate, false);
  // Without these 1.5 seconds the view might not exist yet, and the next line dereferences it.
  Loop::StepFor(1.5);
  return *GateSlectView::Instacne();
}
}  // namespace

PICTURE(seasons, "level60", 2) { ScreenNamed("TranscriptSeasonController").Open(); }
PICTURE(chapters, "level60", 2) { ScreenNamed("ChapterSelectController").Open(); }
PICTURE(gates, "level60") { Map(63); }
PICTURE(gates_elite, "level60") {
  // Does not use Map, which always passes false for the second argument.
  ChapterHelper::GotoFB(30, true);
  Loop::StepFor(1.5);
}
PICTURE(world_drops, "level60") { Map(62).OnClickWorldDropButton(); }
PICTURE(gates_turn, "level60", 0) { Map(62).OnClickLeftArrow(); }
PICTURE(gates_map, "level60") { Map(65).OnClickCloseGateDetailButton(); }
PICTURE(gates_closed, "level60") { Map(65).OnClickGate(68, false); }
PICTURE(gates_new, "new") { Map(1).OnClickCloseGateDetailButton(); }
PICTURE(chests, "level60") { Map(62).panel_box->DoShow(1, 19, 7, false); }
PICTURE(more_sweeps, "level60") { Map(62).MoreWipe(); }
PICTURE(sweep, "level60", 4) {
  Map(61);
  // Asks for three sweeps of gate 61, the same gate the map has just been opened at.
  GlobalManager::instance->sweepController->Req({}, 61, false, 3);
}
PICTURE(chapter_text, "level60", 4) { GlobalManager::instance->ChapterController->Show(1, 3, {}); }
PICTURE(item_gates, "level60", 2) {
  Open<GateLootController>([](auto& loot) { loot.propId = 41; });
}
