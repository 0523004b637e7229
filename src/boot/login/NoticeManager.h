#pragma once
#include "engine/Callback.h"

class NoticeView;

// Opens the window of announcements, which also shows the user agreement, the privacy policy and the age tip.
//   GlobalManager::instance->NoticeInstance->ShowProtocol({});
class NoticeManager : public Counted {
 public:
  void ShowNoticePanel(Callback<> onClose) { ShowNoticePanel({}, onClose); }
  void ShowNoticePanel(Callback<NoticeView&> afterLoad, Callback<> onClose);  // afterLoad: once it shows the notice
  void ShowProtocol(Callback<> onClose);
  void ShowPrivacy(Callback<> onClose);
  void ShowAgeTips(Callback<> onClose);
};
