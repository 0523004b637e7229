#pragma once
#include <string>

#include "net/Json.h"
#include "net/List.h"

// An announcement of the account service.
struct NoticeInfo : Counted {
  enum Type {
    TYPE_NOTICE = 2,
    TYPE_UPDATE_INFO,
    TYPE_NEW_SERVER,
    TYPE_MERGE_SERVER,
    TYPE_PROTOCAL,  // from here on no announcements: fixed texts
    TYPE_PRIVACY,
    TYPE_AGE_TIPS,
  };
  int type = 0;
  std::string title, content;

  // Takes out what speaks of buying, where the device must not show that; else only the marks around it.
  static std::string CheckHideChargeInfo(std::string content);
  static List<NoticeInfo> Of(const Json& loginReply);
};
