/*
 * Shows what players said by loudspeaker, line after line, and sends a line of one's own. Messages
 * wait in a queue held by UserInstance; RollUserSpeak looks at it about once a second and opens
 * the view when there is something to show. The view takes lines until the queue is empty and then
 * removes itself. The input is a popup of its own, with its own controller.
 */
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "entities/PlayerTalkInfo.h"
#include "entities/TalkMessage.h"
#include "features/social/chat/RunningStrip.h"
#include "features/social/chat/UserSpeakController.h"
#include "requests/ReqPack.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/MsgToastController.h"
#include "ui/ScreenHooks.h"

namespace {
auto& Waiting() { return UserInstance::instance->UserSpeakContent; }  // who, what
constexpr float kDuration = 8;

// Set at static initialisation; the controller is looked up only when the hook is called.
[[maybe_unused]] const bool registered =
    ScreenHooks::rollUserSpeak.Set([] { return GlobalManager::instance->userSpeakController->RollUserSpeak(); });
}  // namespace

class UserSpeakView : public EasySmallView {
 public:
  FIELD(RunningStrip, strip);
  // Plays one line and passes itself on as the callback for its end, so lines that arrive
  // meanwhile are played too.
  void PlayUserBoradCast() {  // all that waits
    if (Waiting().empty()) return Object().Destroy(0.1f);
    // A copy, because pop_front destroys the element before the strip gets its words.
    const std::vector<std::string> line = Waiting().front();
    Waiting().pop_front();
    strip->Run(line[0] + " :", line[1], kDuration, On(this, &UserSpeakView::PlayUserBoradCast));
  }
};
POPUP(UserSpeakView, OverAll);

void UserSpeakController::InitUserSpeakData(const TalkMessage& spoken) {
  // Empty messages are dropped. A speaker without player info gets an empty name, which shows as "
  // :".
  if (!spoken.msg.empty()) Waiting().push_back({spoken.playerTalkInfo ? spoken.playerTalkInfo->name : "", spoken.msg});
}

Routine UserSpeakController::RollUserSpeak() {
  for (;;) {
    if (UserInstance::instance->isLoading) co_await Seconds(2);
    // No second view while there is one: that one takes what is added to the queue.
    if (!Waiting().empty() && !goView)
      CreateViewAysc("Common/Prefab_UserSpeak",
                     On(this, [](const Ref<UserSpeakView>& view) { view->PlayUserBoradCast(); }));
    co_await Seconds(1);
  }
}

// --- The input from the bag

class UserSpeakInputView : public EasySmallView {
 public:
  FIELD(InputField, ContentInput);
  FIELDS(Toggle, ToggleColorList);
  Callback<> back;

  HANDLER(OnClickSendBtn);
  HANDLER(OnClickCloseBtn);

 private:
  void CallBackSend(bool done) {
    // After a failure the popup stays open with its text, and the caller's action does not run.
    if (!done) return;
    back();
    CloseWindow();
  }
};
POPUP(UserSpeakInputView, AppearEffect(SHRINK, true));

void UserSpeakInputView::OnClickSendBtn() {
  if (ContentInput->Text().empty()) return Toast("输入不能为空!");
  // The index of the toggle that is on: the third gives 2, none gives 0, and of several the last
  // counts.
  int colour = 0;
  for (size_t i = 0; i < ToggleColorList.size(); ++i)
    if (ToggleColorList[i]->IsOn()) colour = static_cast<int>(i);
  ReqPack().Loudspeaker(On(this, &UserSpeakInputView::CallBackSend), colour, ContentInput->Text());
}
void UserSpeakInputView::OnClickCloseBtn() { CloseWindow(); }

void UserSpeakController::ShowInput(Callback<> sent) {
  static PerRun<Rec<EasySmallController<UserSpeakInputView>>> input;
  if (!*input) *input = New<EasySmallController<UserSpeakInputView>>();
  auto fill = [sent](const Ref<UserSpeakInputView>& view) {
    // Set at each opening, because the controller is kept and used again with another action.
    view->back = sent;
    view->InitWindow();
  };
  (*input)->CreateViewAysc("Common/Prefab_UserSpeakInput", fill);
}
