#pragma once
#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "net/OutMessage.h"

// Where the connection notes what the player has to see: a call waits, failed, or the connection is lost. Noting returns
// at once; ServerListenerView, above the screens, shows it in its next frame and clears the note.
class MessageServerController {
 public:
  static MessageServerController& getInstance();

  void RequestStart();  // the wait mask, at once
  void ResponseReturn() { isResponseReturn = true; }
  void ShowServerWaitingPanel() { isShowWaiting = true; }
  void Timeout(const Rec<OutMessage>& call);  // offers to send it again
  void ReadResponseFailed(Rec<BizException> failure) { errInfo = std::move(failure); }
  void ManagedFailed(Rec<BizException> failure) { errInfo = std::move(failure); }
  void SendConnectionFailed(
      const Rec<OutMessage>& call);     // offers to connect again, and then to send it; none: only that
  void TokenTimeOut(std::string text);  // asks to log in again
  void Termination(std::string text);
  void MoneyNotEnought(std::string code) { MoneyNotEnoughtCode = std::move(code); }
  void LoadingClose() { isLoadingClose = true; }

  void Answered(const Rec<OutMessage>& call);  // nobody needs to ask about it any more
  void ResetFlags();                           // a new socket has opened: what the old one reported is over
  void BackToLogin();                          // what belonged to this login is over

  bool isResponseReturn = false, isShowWaiting = false, isLoadingClose = false, isReconnectLogin = false;
  bool isTimeOut = false, isConnectionFailed = false;
  int ConnectionServerErrorCount = 0;        // failures since a connection last stood
  std::vector<Rec<OutMessage>> failedCalls;  // to be sent once the connection is there again
  Rec<BizException> errInfo;                 // the last failure; none when there is nothing to show
  std::string LoginTimeOutInfo, TerminationInfo, MoneyNotEnoughtCode;
  std::deque<Rec<OutMessage>> timeoutMsgList;     // each waits for the player's "retry"
  std::deque<std::function<void()>> nextFrameDo;  // one in each frame, whatever else happens

  inline static std::function<void()> mask;  // shows the wait mask: the screens set it
};
