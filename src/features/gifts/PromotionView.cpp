/*
 * Shows announcement pictures one after the other and closes itself after the last. The list comes
 * from an activity's description, with commas between the entries. index points to the entry that
 * comes next, and each ShowNext takes one, sets the button's text and the target for
 * GotoPromotion, and loads the picture.
 */
#include "engine/Preferences.h"
#include "engine/Texts.h"
#include "engine/WidgetTween.h"
#include "entities/ActivityControl.h"
#include "entities/PlayerExtra.h"
#include "features/gifts/PromotionController.h"
#include "hub/MainGameController.h"
#include "state/DbImages.h"
#include "ui/Replies.h"
#include "ui/View.h"

class PromotionView : public EasyBaseView<PromotionController> {
 public:
  FIELD(UITexture, bg);
  FIELD(TweenScale, tweenScale);
  FIELD(Label, nextLabel);
  HANDLER(ShowNext);
  HANDLER(DontShowToday, const UiEvent& e);
  HANDLER(GotoPromotion);
  void InitView() override;

 private:
  void SetTexture(const Rec<Texture>& picture);
  std::vector<std::string> netTexUrl;  // "address#feature": where the picture leads to, if anywhere
  size_t index = 0;
  std::string currentTargetModule;
  Newest newest;
};
SCREEN(PromotionController, PromotionView, Window, PrefabAttr("Activity/Prefab_Promotion", REMOTE), NoStaticTop);

void PromotionView::InitView() {
  // If the activity is missing, the list stays empty and the first ShowNext closes the screen at
  // once.
  const auto activity = UserInstance::instance->playerExtra->activityList.Find(
      [](auto& a) { return a->id == ActivityControl::TYPE_宣传公告; });
  if (activity) netTexUrl = Texts::Split(activity->description, ",");
  ShowNext();
}

void PromotionView::ShowNext() {
  if (index >= netTexUrl.size()) return ClickBack();
  // index moves on before the label is chosen, so the test asks whether another entry follows.
  // With two entries the first call offers the next picture, the second offers to close, and the
  // third closes.
  const std::string& entry = netTexUrl[index++];
  nextLabel->SetText(index < netTexUrl.size() ? "下一张" : "关闭");
  const std::vector<std::string> parts = Texts::Split(entry, "#");
  // An entry "a#b" leads to "b". Without a "#" the target is emptied, so a tap does not follow the
  // target of the picture before.
  currentTargetModule = parts.size() > 1 ? parts[1] : "";
  DbUtil::LoadWebTexture(entry, newest(On(this, &PromotionView::SetTexture)));
}
void PromotionView::SetTexture(const Rec<Texture>& picture) {
  bg->SetMainTexture(picture);
  // The same tween serves all pictures, so it is set back before it plays again.
  tweenScale->ResetToBeginning();
  tweenScale->PlayForward();
}

void PromotionView::DontShowToday(const UiEvent& e) {
  // Ticking stores today's local date rather than a plain yes, which ties the choice to one day.
  // Unticking overwrites it.
  Preferences::SetString("promotion_date", e.on ? GameTool::GetLocalTodayString() : "");
}

void PromotionView::GotoPromotion() {
  if (!currentTargetModule.empty()) MainGameController::GotoModuleString(currentTargetModule);
}
