#include "battle/LeaveBattle.h"

#include "battle/BattleFx.h"
#include "battle/BattleInstance.h"
#include "battle/ScenceInit.h"
#include "engine/Clock.h"
#include "ui/SoundPlayer.h"
#include "ui/UILoading.h"
#include "ui/UIManager.h"

namespace {
constexpr const char* kHub = "MainGameController";
bool OnStack(const char* name) {
  return name && std::ranges::any_of(UIManager::UIList(), [name](const auto& s) { return s && s->Name() == name; });
}
}  // namespace

Routine LeaveBattle(bool won) {
  const BattleType& type = BattleInstance::WayBack();
  return LeaveBattleFor(won ? type.afterVictory : type.afterDefeat);
}

Routine LeaveBattleFor(const char* from) {
  co_await RealSeconds(0.1);
  const char* back = OnStack(from) ? from : OnStack(kHub) ? kHub : nullptr;
  if (back) UIManager::TurnBackScene(back, nullptr);
  else if (auto hub = ScreenType::Make(kHub)) UIManager::TurnNextMoudle(hub, nullptr);
  UILoading::Show(UILoading::REQUESTING);
  ScenceInit::ClearLiveDataAndReleaseMem();
  BattleFx::Release();
  SoundPlayer::StopBGM();
  Clock::SetScale(1);
  UIManager::LoadLevel("Main");
}
