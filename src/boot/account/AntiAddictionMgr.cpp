/*
 * Takes age and real-name status from a login's answer and checks purchases against limits by age.
 * The check works on what the last answer left, so a login has to be read before it.
 */
#include "boot/account/AntiAddictionMgr.h"

#include "boot/account/AccountService.h"
#include "engine/PerRun.h"
#include "ui/MessageController.h"

static PerRun<AntiAddictionMgr> manager;
AntiAddictionMgr& AntiAddictionMgr::instance() { return *manager; }

void AntiAddictionMgr::InitAntiAddictionInfo(const Json& reply) {
  auto number = [&](const char* key) {
    // A missing or null member counts as 0 here, where Number alone would throw.
    return AccountService::Text(reply, key).empty() ? 0 : static_cast<int>(AccountService::Number(reply, key));
  };
  antiAddictionInfo = {};
  antiAddictionInfo.age = number("age");
  antiAddictionInfo.isBind = number("bind") == 1;
  antiAddictionInfo.openVerity = number("openVerity") == 1;
  antiAddictionInfo.content = AccountService::Text(reply, "content");
  antiAddictionInfo.birthday = number("birthday");
}

bool AntiAddictionMgr::isConsumable(int cost) const {
  constexpr struct {
    int age, refusedFrom;
    const char* message;
  } limits[] = {
      {7, INT_MIN, "根据您的身份证信息，小于8周岁，不能参与充值哦！你可以通过游戏中的玩法获得免费钻石！"},
      {15, 51, "根据您的身份证信息，属于未成年，单次购买不能超过50元哦！"},
      {17, 101, "根据您的身份证信息，属于未成年，单次购买不能超过100元哦！"},
  };
  // Rows rise by age and the first that covers the player decides: at age 10 the second applies,
  // so 50 passes and 51 is refused.
  for (auto& limit : limits) {
    if (antiAddictionInfo.age > limit.age) continue;
    if (cost < limit.refusedFrom) return true;
    Dialog().Show(limit.message);
    return false;
  }
  return true;
}
