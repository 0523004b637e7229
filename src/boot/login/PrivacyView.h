#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"

// Asks for the consent to the user agreement and the privacy policy, on the channels that want it before the game.
class PrivacyView : public Component {
 public:
  FIELD(Label, label);
  FIELD(Label, title);
  FIELD(Transform, tipsPanel);  // where one of the texts is read
  FIELD(ScrollView, scrollView);

  // Fetches both texts into LoginHelper.
  static Routine QueryProtocolInfos();

  void OnEnable() override { StartRoutine(QueryProtocolInfos()); }
  HANDLER(OnClickGameUser);
  HANDLER(OnClickPrivacy);
  HANDLER(OnClickBack);
  HANDLER(Confirm);
  HANDLER(Cannel);

 private:
  void Read(const std::string& heading, const std::string& text);
};
