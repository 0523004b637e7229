/*
 * Hands out the registered HUD while its view lives, and a plain BattleHud otherwise.
 */
#include "battle/BattleHud.h"

#include "engine/Clock.h"
#include "engine/PerRun.h"

namespace {
struct Place {
  Ref<BaseView> view;
  BattleHud* hud = nullptr;
  BattleHud standIn;
};
PerRun<Place> place;
}  // namespace

// hud is a plain pointer, so it may be followed only while view is alive.
BattleHud& BattleHud::ins() { return place->view ? *place->hud : place->standIn; }
bool BattleHud::IsOpen() { return static_cast<bool>(place->view); }
void BattleHud::Register(BaseView* view, BattleHud* hud) {
  place->view = view;
  place->hud = hud;
}

void BattleHud::ReSetSpeed(float speed) {
  currSpeed_ = speed;
  Clock::SetScale(speed);
}
