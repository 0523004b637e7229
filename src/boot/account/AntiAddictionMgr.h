#pragma once
#include <string>

#include "net/Json.h"

// What the account service knows of the person behind an account: whether a real name must be given, whether one was,
// and how old he is.
struct AntiAddictionInfo {
  int age = 0;  // 0: unknown
  bool openVerity = false, isBind = false;
  std::string content;  // heads the real-name form
  int birthday = 0;

  bool IsVerified() const { return openVerity && isBind; }
  bool MustVerify() const { return openVerity && !isBind; }
};

class AntiAddictionMgr {
 public:
  static AntiAddictionMgr& instance();
  AntiAddictionInfo antiAddictionInfo;

  void InitAntiAddictionInfo(const Json& loginReply);
  bool isConsumable(int cost) const;  // a purchase of so many yuan; tells the player why not
};
