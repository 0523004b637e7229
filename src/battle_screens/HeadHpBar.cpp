/*
 * Keeps one large bar in step with one unit through that unit's events. ChangeChara moves the
 * handlers from the old unit to the new one and fills in the head, name and health; from then on
 * the events drive ChangeHpBar and, for a boss, the arrows.
 */
#include "battle_screens/HeadHpBar.h"

#include "battle_view/HpBarState.h"
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "engine/Tween.h"
#include "engine/WidgetTween.h"
#include "entities/RoleBuffEffectSnap.h"
#include "entities/RoleConfig.h"
#include "entities/TinyRole.h"
#include "state/GameTool.h"

namespace {
COMPONENT(HeadHpBar);
constexpr float kInDanger = 0.4f;
}  // namespace

void HeadHpBar::ChangeChara(Charactor& unit) {
  // Without this, choosing the same unit again would rebuild the arrows and handlers for nothing.
  if (chara_ == &unit) return;
  // Must run while chara_ is still the old unit, or its handlers would stay and go on changing
  // this bar.
  Release();
  chara_ = &unit;
  const TinyRole& looks = *unit.roleInfo;
  if (unit.IsBoss()) {
    unit.OnAddBuff.Add(On(this, &HeadHpBar::AddState));
    unit.OnRemoveBuff.Add(On(this, &HeadHpBar::RemoveState));
    for (const auto& buff : unit.roleBuffList) AddState(buff);  // while the bar showed somebody else
  }
  headIco->SetPath(GameTool::GetHPHeadIconByItemId(looks.modelId));
  const std::string name = Texts::Trim(looks.name);
  const Rec<RoleConfig> row = XmlSysConfig::GetRoleConfig(looks.modelId);
  // The configured name comes first, then the unit's own, and its role id when both are absent.
  label_name->SetText(row ? row->name : name.empty() ? std::to_string(unit.roleId) : name);
  unit.OnChangeHp.Add(On(this, &HeadHpBar::ChangeHpBar));
  ChangeHpBar();
}

void HeadHpBar::Release() {
  if (chara_) {
    chara_->OnChangeHp.Remove(On(this, &HeadHpBar::ChangeHpBar));
    chara_->OnAddBuff.Remove(On(this, &HeadHpBar::AddState));
    chara_->OnRemoveBuff.Remove(On(this, &HeadHpBar::RemoveState));
  }
  GameTool::DeleteGridChild(&grid->Object());
}

void HeadHpBar::ChangeHpBar() {
  if (!chara_) return;
  // A unit without maximum health shows an empty bar instead of dividing by zero. 120 of 400 gives
  // 0.3 and blinks; 200 of 400 doesn't.
  const float part = chara_->hpMax > 0 ? chara_->hp / chara_->hpMax : 0;
  hplabel->SetText(fmt::format("{:.0f}/ {:.0f}", chara_->hp, chara_->hpMax));
  hpBar->SetValue(part);
  const Ref<TweenAlpha> blink = hpBar->Get<TweenAlpha>();
  if (part < kInDanger) return blink->Play();
  blink->Stop();
  // Blinking may stop halfway through a fade, so full opacity is restored.
  hpBar->SetAlpha(1);
}

void HeadHpBar::AddState(const Rec<RoleBuffEffectSnap>& buff) {
  for (auto [bits, up] : {std::pair(buff->ups, 1.f), std::pair(buff->downs, -1.f)})
    for (int bit : HpBarState::GetBuff(bits)) {
      const Ref<SceneObject> arrow = state->Object().Clone(&grid->Object());
      // The name is the key by which RemoveState finds the arrow. One buff can bring several
      // arrows, all with the same name.
      arrow->name = std::to_string(buff->effectType);
      arrow->Get<Sprite>()->SetName("arrow_up_0" + std::to_string(bit));
      // There is one picture for both directions: a lowered value turns it upside down.
      arrow->SetLocalScale({1, up, 1});
      arrow->SetActive(true);
    }
  grid->Reposition();
}
void HeadHpBar::RemoveState(int effectType) {
  // Removes every arrow of this type, whichever buff it came from.
  const std::string type = std::to_string(effectType);
  while (auto arrow = grid->Object().Child(type)) arrow->Destroy();
  grid->Reposition();
}

void HeadHpBar::Shake() {
  SceneObject& head = headIco->Object();
  // Ends a shake that is still running, so that two never pull at the same head.
  Tween::KillOf(&head, true);
  Tween::Shake(&head, 1, {5, 5, 0}, 10);
}
