#include "battle/BattleScreens.h"
#include "engine/draw3d/Emitter.h"
#include "engine/ui/Label.h"

// The banner that names a boss while the camera is on him. The effects on him stand still with him until it goes.
class BossAppearView : public EasyBaseView<BossApperaController> {
 public:
  FIELD(Label, name);
  void InitView() override;
  void OnDisable() override { PlayParticle(); }

 private:
  Routine HoldParticles();
  void PlayParticle();
  std::vector<Ref<Emitter>> pss_;
};

namespace {
SCREEN(BossApperaController, BossAppearView, PrefabAttr("BossAppera/Prefab_BossAppera"), NoStaticTop, NoLoadingShow);
}

void BossAppearView::InitView() {
  name->SetText(GetController()->name);
  StartRoutine(HoldParticles());
}

Routine BossAppearView::HoldParticles() {
  co_await RealSeconds(0.2);
  if (const Ref<SceneObject>& boss = GetController()->chara) pss_ = boss->GetAllInChildren<Emitter>();
  for (const Ref<Emitter>& effect : pss_) effect->Pause();
}
void BossAppearView::PlayParticle() {
  for (const Ref<Emitter>& effect : pss_)
    if (effect) effect->Resume();
}
