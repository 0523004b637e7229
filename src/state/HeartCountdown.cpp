/*
 * Asks the server to settle energy when the window regains focus, provided that a player is logged
 * in.
 */
#include "state/HeartCountdown.h"

#include "engine/Window.h"
#include "requests/ReqLogin.h"
#include "state/UserInstance.h"

void HeartCountdown::Awake() { Window::Focus().Add(On(this, &HeartCountdown::OnApplicationFocus)); }

void HeartCountdown::OnApplicationFocus(bool back) {
  if (back && UserInstance::isLogin()) ReqLogin().EnegryRecover(nullptr);
}
