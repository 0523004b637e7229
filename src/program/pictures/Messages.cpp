/*
 * Shows the small overlays: dialogs, toasts, the power text, the request mask and the loading
 * screen. Dialog is used with different argument sets, from full texts and button captions down to
 * none at all.
 */
#include "program/Pictures.h"
#include "state/AwardText.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/FightingPowerTextController.h"
#include "ui/LandLoadingController.h"
#include "ui/LoadingManager.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/UILoading.h"

PICTURE(message) { Dialog().Show("", "体力不足，是否前往购买体力？", "前往", "取消", {}, {}); }
PICTURE(message_one) { Dialog().Show("网络连接已恢复"); }
PICTURE(message_default) { Dialog().Show(); }
PICTURE(message_awards) {
  Dialog().Show("今日奖励", AwardText::stringToAwardList("0,17,2;0,15,10;3,0,500;2,0,20;0,3012,15;0,19,1"));
}
PICTURE(toast) { Toast("未达到开放等级"); }
PICTURE(power) { GlobalManager::instance->fightingPowerTextController->Show(1285600, 3420); }
PICTURE(mask) { UILoading::Show(UILoading::REQUESTING); }
PICTURE(loading) {
  LoadingManager::ChangeNextIndex();
  auto loading = New<LandLoadingController>();
  // Assigned before the controller is pushed, so the callback is in place once the screen starts.
  loading->startLoading = [] { LoadingManager::XMove(0.62f); };
  UIManager::NextMoudle(loading);
}

PICTURE(player) {  // who plays: for a look at --as
  // Without user data the toast falls back to a fixed text instead of reading a name.
  const auto& player = UserInstance::UserData();
  Toast(player ? player->name + " Lv." + std::to_string(player->level) : "nobody plays");
}
