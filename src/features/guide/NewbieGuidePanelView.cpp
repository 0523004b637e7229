/*
 * Shows a notice that can't be dismissed until a countdown has run out. InitView sets the text and
 * starts the countdown, whose end raises read_; from then on clinkClose calls FinishGuide, and its
 * callback closes the window before it clicks the guide's finger.
 */
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "features/guide/NewbieGuidePanelController.h"
#include "hub/EnterHub.h"
#include "ui/Countdown.h"
#include "ui/NewbieGuideView.h"
#include "ui/Open.h"

class NewbieGuidePanelView : public EasyBaseView<NewbieGuidePanelController> {
 public:
  VALUE(int, totalSeconds, 3);
  FIELD(Label, contentLabel);
  FIELD(Button, knowBtn);
  FIELD(Label, timeLabel);
  HANDLER(clinkClose);
  void InitView() override;

 private:
  bool read_ = false;
};
SCREEN(NewbieGuidePanelController, NewbieGuidePanelView, Window, PrefabAttr("Guider/Prefab_NewbieGuidePanel"),
       NoStaticTop, AppearEffect(SHRINK));

void NewbieGuidePanelController::Show(const std::string& content) {
  Open<NewbieGuidePanelController>([&](auto& notice) { notice.content = content; });
}

void NewbieGuidePanelView::InitView() {
  contentLabel->SetText(GetController()->content);
  // With 3 it runs for 4 seconds: 3 and 2 whole seconds left both show 3, then 1 shows 2, and 0
  // shows 1.
  Countdown::For(timeLabel, totalSeconds + 1, On(this, [this] { read_ = true, timeLabel->SetText("我知道了"); }),
                 [most = int{totalSeconds}](TimeSpan left) {
                   return fmt::format("我知道了（{}）", std::min(most, left.Seconds() + 1));
                 });
}

void NewbieGuidePanelView::clinkClose() {
  if (!read_) return;
  FinishGuide(On(this, [this] {
    ClickBack();
    NewbieGuideView::ClickFinger();
  }));
}
