#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"

// When a dungeon of the league is open: reads its daily hours, "12:00-13:00;20:00-21:00", against the server's clock, and
// shows on a label when it opens or how long it stays open. Its owner looks again when a countdown has ended:
//   time->type = TimeInfoMgr::BossBattle, time->timeOverAction = On(this, &BossView::LookAgain);
//   time->initTimeInfo(dungeon->openTimes);
//   if (time->state == TimeInfoMgr::Open) …
class TimeInfoMgr : public Component {
 public:
  enum TimeType { BossBattle, CounterPartItem };  // the boss's screen, a card in the list of dungeons
  enum OpenState { Open, Closed, Wait };          // Wait: it opens within two hours
  FIELD(Label, timeLabel);
  TimeType type = CounterPartItem;
  OpenState state = Closed;
  Callback<> timeOverAction;

  void initTimeInfo(const std::string& times);
};
