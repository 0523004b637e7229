#pragma once
#include "entities/Notice.h"
#include "ui/EasySmallController.h"

class BroadcastView;

// One text of the marquee.
class LocalNotice : public Counted {
 public:
  Rec<Notice> notice;  // none: a player's deed
  std::string Content;
  int64_t NextPlayTime = 0;  // of a notice, by the server's clock
  int HasShowTimes = 0;      // of a deed
  void PlayOver();
};

// The marquee over all screens: the server's notices, each again and again until its end, and what other players have done.
class BroadcastController : public EasySmallController<BroadcastView> {
 public:
  static void InitSystemNoticeData(const List<Notice>& notices);
  static void InitEventNoticeData(const std::string& text);
  Routine RollNotice();  // without an end

  // What comes next: a notice whose time has come, else the deed that was shown least; or none.
  static Rec<LocalNotice> FindMostShowNotice();
  static Rec<LocalNotice> FindCurShowEventNotice();
};
