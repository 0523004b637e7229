#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/ScrollView.h"
#include "entities/BattleField.h"
#include "net/List.h"
#include "ui/EasySmallController.h"

// The list of rounds: one appears after the other, and the view follows them. Also part of screens that fill it themselves
// with single results.
class SweepView : public EasySmallView {
 public:
  FIELD(ScrollView, scroll);
  FIELD(SceneObject, wipeItem);
  OPTIONAL(Label, expLabel);
  OPTIONAL(ProgressBar, expBar);
  OPTIONAL(SceneObject, finish);
  OPTIONAL(SceneObject, backGround);
  OPTIONAL(Label, title);

  void Init(Callback<> back, int round, const std::string& title);
  Routine InitSweepData(List<BattleField> list);
  void ShowAwardsOne(const std::string& title, const Rec<BattleField>& bf);
  void ClearContent();
  HANDLER(DoHide);

 private:
  void AddRow(int number, float y, const BattleResult& result, const std::string& title);
  void AddEnd();
  void Follow(float below);
  Callback<> back;
  int mRound = 0;
};
