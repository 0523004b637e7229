#pragma once
#include "state/UserData.h"
#include "state/UserInstance.h"

// The red dots of the story's gates.
class GateCommData : public Living {
 public:
  bool GetCopyRedDot() const {  // the player has energy for a gate
    const Rec<UserData>& player = UserInstance::UserData();
    return player && player->energy > kEnough;
  }

 private:
  static constexpr int kEnough = 5;
};
