/*
 * Shows the phone number bound to the account and sends a new one to the account service. Saving
 * checks the two new entries, then runs RegisterManger::DoUpdatePhoneNumRequest on this view. Its
 * callback comes only after a success and closes the window, so after a refusal the window stays
 * open for another try.
 */
#include "boot/account/LoginHelper.h"
#include "boot/account/RegisterManger.h"
#include "boot/entry/ChangeBindPhoneNumController.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "ui/Frames.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"

class ChangeBindPhoneNumView : public EasyBaseView<ChangeBindPhoneNumController> {
 public:
  FIELD(Label, currentPhoneNum);
  FIELD(Transform, oldRow);
  FIELD(InputField, inputPhoneOldNum);
  FIELD(InputField, inputPhoneNewNum);
  FIELD(InputField, inputPhoneNewNumRepeat);
  FIELD(Grid, grid);

  void InitView() override;
  HANDLER(OnClickSave);

 private:
  bool CheckRegisterPhoneNum() const;
  void UpdatePhoneNumCallback();
  // The last request, empty until the first save; it keeps a second press from sending another.
  Rec<RoutineRun> saving;
};
SCREEN(ChangeBindPhoneNumController, ChangeBindPhoneNumView, Window, PrefabAttr("Login/Prefab_ChangeBindPhoneNum"),
       NoStaticTop, AppearEffect(SHRINK), BeforeGame);

void ChangeBindPhoneNumView::InitView() {
  const std::string& bound = LoginHelper->phoneNum;
  currentPhoneNum->SetText(bound.empty() ? "当前帐号未绑定手机号码" : "当前已绑定的手机号码：" + bound);
  oldRow->SetActive(!bound.empty());
  // Without a bound number the row for the old one is hidden, and the window is 58 lower.
  Get<WindowFrame>()->SetSize({420, bound.empty() ? 330.f : 388.f});
  grid->Reposition();
}

bool ChangeBindPhoneNumView::CheckRegisterPhoneNum() const {
  // The old number is not checked here but goes to the service as typed.
  if (!RegisterManger::CheckPhoneNum(inputPhoneNewNum->Text())) return false;
  if (inputPhoneNewNum->Text() == inputPhoneNewNumRepeat->Text()) return true;
  Dialog().Show("两次输入的手机号不一致");
  return false;
}

void ChangeBindPhoneNumView::OnClickSave() {
  if (!CheckRegisterPhoneNum() || (saving && saving->Running())) return;
  saving = StartRoutine(RegisterManger::DoUpdatePhoneNumRequest(
      inputPhoneNewNum->Text(), inputPhoneOldNum->Text(), On(this, &ChangeBindPhoneNumView::UpdatePhoneNumCallback)));
}
void ChangeBindPhoneNumView::UpdatePhoneNumCallback() {
  Toast("修改成功");
  ClickBack();
}
