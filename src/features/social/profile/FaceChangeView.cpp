/*
 * Shows a change of charm level side by side, with the level, bonus and title before and after.
 * The old level comes from the controller and the new one from the player's data, which must
 * therefore be up to date before the window opens. On closing, the window goes first and then the
 * controller's callback runs.
 */
#include "engine/ui/Label.h"
#include "engine/ui/UITexture.h"
#include "entities/Player.h"
#include "features/social/profile/CharmPanels.h"
#include "features/social/profile/FaceChangeController.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/NewbieGuideView.h"

class FaceChangeView : public EasyBaseView<FaceChangeController> {
 public:
  FIELD(Label, label_uFace);
  FIELD(Label, label_uLv);
  FIELD(Label, label_uHurt);
  FIELD(UITexture, sprite_uTitle);
  FIELD(Label, label_uAddLv);
  FIELD(Label, label_uAddHurt);
  FIELD(UITexture, sprite_uAddTitle);

  void InitView() override {
    const Player& p = *UserInstance::UserData()->player;
    const int before = GetController()->beforeLv;
    label_uFace->SetText(p.face);
    label_uLv->SetText(std::to_string(before) + "级"), label_uAddLv->SetText(std::to_string(p.faceLevel) + "级");
    label_uHurt->SetText(CharmBonus(before)), label_uAddHurt->SetText(CharmBonus(p.faceLevel));
    sprite_uTitle->mainTextureLater(GameTool::GetFaceTitle(p.sex, before));
    sprite_uAddTitle->mainTextureLater(GameTool::GetFaceTitle(p.sex, p.faceLevel));
    // The flag is cleared as it is read, so setting it once joins the guide no more than once.
    if (std::exchange(GetController()->isGuider, false) && NewbieGuideView::Open())
      NewbieGuideView::Join("faceChange", this, {{"ClickBack", &FaceChangeView::ClickBack}});
  }
  void ClickBack() override {
    // Copied before closing, so that the call below does not depend on the controller still being
    // there.
    auto then = GetController()->clickBack;
    BaseView::ClickBack();
    if (then) then();
  }
};
SCREEN(FaceChangeController, FaceChangeView, Window, Repeats, PrefabAttr("FaceChange/Panel_faceChange", REMOTE),
       NoStaticTop, AppearEffect(SHRINK));
