#pragma once
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "entities/Award.h"
#include "entities/DailyQuestDefine.h"

// The rules of the daily tasks that the screen and the local server share.
namespace DailyTasks {
// Tasks that ask for nothing but a look at the right hour.
inline bool IsTimed(int id) { return id >= 100 && id <= 106; }

// The hour on the device's clock at a server time in milliseconds.
inline int HourAt(int64_t time) {
  constexpr int kHour = 3600, kHours = 24;
  return static_cast<int>((time / 1000 + Clock::DeviceZone()) / kHour % kHours);
}

inline bool IsOpenAt(int id, int hour) {
  switch (id) {
    case 100: return hour == 11 || hour == 12;
    case 101: return hour == 17 || hour == 18;
    case 102: return hour == 21;
    case 103: return hour == 13;
    case 104: return hour == 19;
    case 105: return hour == 22;
    default: return id <= 106 || id > 999;
  }
}

// What the task pays; experience grows with the player's level. None: it pays only activity.
inline Rec<Award> RewardOf(const DailyQuestDefine& task, int level) {
  if (task.award1.empty()) return {};
  auto award = New<Award>(*task.award1[0]);
  if (award->type == Award::TYPE_PLAYER_EXP)
    award->num = static_cast<int32_t>(int64_t{award->num} * XmlSysConfig::FindLvConstExpRateByLevel(level) / 1000);
  return award;
}
}  // namespace DailyTasks
