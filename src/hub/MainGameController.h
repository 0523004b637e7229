#pragma once
#include "ui/BaseController.h"

class UIMainGameView;

// The hub: where the player lands after the login, and where every way home leads. Over a stage with the player's attack
// team it shows who he is and what he has, and from it all features open.
struct MainGameController : EasyBaseController<UIMainGameView> {
  std::function<void()> action;  // runs once, at the next show: left by a step of the guide
  bool isShowPetRadarRedPoint = false;

  void DoShow(Rec<BaseController> subMoudle, Rec<Counted> obj) override;
  void OnShow() override;
  void OnHide() override;

  // What others ask of the hub. Where there is none, nothing happens.
  static void TweenIconIn();                             // its buttons slide in, or stand there at once
  static void ReloadTeamResources();                     // the attack line-up or a garment has changed
  static void ReloadHeadBackground(int bg);              // another head frame was chosen
  static void ReloadStage();                             // another background
  static void HideFirstCharge();                         // its reward was taken
  static void ResetTopActivityPosition();                // activity buttons came or went
  static void GotoModuleString(const std::string& key);  // opens a feature as its button does: "TASK", "SHOP"

 private:
  void CheckPetRadarInfo();
};
