#pragma once
#include "ui/EasySmallController.h"

struct TalkMessage;
class UserSpeakView;

// What players say by loudspeaker runs over all screens, one after the other.
class UserSpeakController : public EasySmallController<UserSpeakView> {
 public:
  static void InitUserSpeakData(const TalkMessage& spoken);
  Routine RollUserSpeak();  // without an end

  // The input that using a loudspeaker from the bag opens; the action runs when the line was sent.
  static void ShowInput(Callback<> sent);
};
