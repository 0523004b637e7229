#pragma once
#include "ui/EasySmallController.h"

struct FriendHelpInfo;

// Before a battle the player may take somebody along: a friend's character, a stranger's, or one on trial. `callBack` gets
// the chosen one's player id, or 0. It answers once, and the pop-up closes with it.
class HelpBattleConroller : public EasySmallController<class HelpBattleView> {
 public:
  void Show(Callback<int64_t> callBack);
  void ShowGuider(int gateId, Callback<int64_t> callBack);  // the newbie guide's own, the same for everybody
  static bool IsHelp();                                     // there is somebody, and room for her
  void ForgetPlayer() {}

 private:
  void Open(List<FriendHelpInfo> list, Callback<int64_t> callBack);
};
