#pragma once
#include "engine/Component.h"

class MessagerView;
struct BizException;

// Shows in each frame what the connection has noted for the player (net/MessageServerController.h): the wait mask, texts
// of failures, and the questions whether to try again. It stands beside the network root.
class ServerListenerView : public Component {
 public:
  void Update() override;

 private:
  void OfferRetry();
  void RememberRetry();
  void CloseAnswered();
  void ShowFailure(const BizException& failure);
  void OfferConnection();
  Routine OfferConnectionLater();
  void AskAboutConnection();
  void OfferMoney(const std::string& code);
  Ref<MessagerView> retry_;  // the box in which a retry was offered
  double retriedAt_ = -1;    // when the player last agreed to one
};
