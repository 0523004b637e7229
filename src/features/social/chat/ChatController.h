#pragma once
#include "engine/PerRun.h"
#include "entities/ChatInfo.h"
#include "ui/EasySmallController.h"

class ChatView;

// The chat, over any screen: there is one window, which is as it was left when it opens again.
//   ChatController::instance().ShowView(ChatController::World);
class ChatController : public EasySmallController<ChatView> {
 public:
  enum Panel { World = 1, Private = 2, League = 3, Support = 5 };
  static ChatController& instance();

  // The action runs when it is closed; one that waits already stays when somebody opens the window again without one.
  void ShowView(int panel, Callback<> AfterCloseHide = {});
  // Opens on somebody with whom the player talks, and what they have said.
  void ShowPartner(const Rec<ChatInfo>& headChatInfo, const List<ChatInfo>& chatInfo);

  // For whoever changes what the chat shows; they do nothing while it is closed.
  static void Reload();
  static void Heard(const Rec<ChatInfo>& line);
  static void HeardPrivately(const Rec<ChatInfo>& line);

 private:
  void Open(int panel, Callback<> AfterCloseHide);
  Rec<ChatInfo> partner_;
  List<ChatInfo> lines_;
};
