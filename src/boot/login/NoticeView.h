#pragma once
#include "boot/account/LoginHelper.h"
#include "boot/login/NoticeManager.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"

class NoticeView : public Component {
 public:
  FIELD(Label, title);
  FIELD(Label, labelContent);
  FIELD(ScrollView, scrollView);
  FIELDS(Toggle, leftButtons);  // notice, update, new servers, merged servers

  Callback<> OnClosePanel;
  Callback<NoticeView&> OnViewInited;

  void Start() override;
  void ShowDefaultNotice(bool b);  // false: a text without announcements beside it
  void ShowTab(int type);          // of an announcement; nothing new when the login brought none of that kind
  void ShowProtocol();
  void ShowPrivacy();
  void ShowAgeTips();

  HANDLER(OnClickNotice);
  HANDLER(OnClickUpdateInfo);
  HANDLER(OnClickOpenServer);
  HANDLER(OnClickMergeServer);
  HANDLER(OnCloseNoticePanel);

 private:
  void ShowText(const std::string& heading, const std::string& content);
  void ShowFetched(int type, const char* heading, std::string AccountState::* text);
  Routine GetProtocolData(const char* heading, std::string AccountState::* text);
  bool defaultNotice = true;
  int selectedTab = 0;
};
