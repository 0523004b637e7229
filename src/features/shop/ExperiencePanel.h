#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "entities/ExRoleCardConfig.h"
#include "ui/HeadIconItem.h"

struct FriendHelpInfo;

// For how long a character comes on trial.
class ExperiencePanel : public Component {
 public:
  FIELDS(HeadIconItem, heads);
  FIELDS(Label, times);
  FIELDS(Toggle, choices);

  // The action runs when she has come. hasCards: another one is there already, and would leave.
  void InitExperi(const Rec<ExRoleCardConfig>& card, bool hasCards, Callback<> used);
  HANDLER(OnClickConifrmButton);
  HANDLER(OnClickCloseButton);

 private:
  void Send();
  void CallBack(const Rec<FriendHelpInfo>& helper);
  Rec<ExRoleCardConfig> card_;
  bool hasCards_ = false;
  Callback<> used_;
};
