#include "features/characters/Growth.h"

#include "entities/PlayerRoleAttr.h"
#include "entities/RoleBase.h"
#include "entities/RoleStrengthenConf.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/RemoteTemplates.h"
#include "ui/ScreenHooks.h"

namespace Growth {
bool ShowMaterial(PropItem& cell, int itemId, int need) {
  cell.Init(Global->GetItemBaseById(itemId), 0, true, &ShowSources, itemId, need);
  return GameTool::GetBagPropNumById(itemId) >= need;
}

void ShowSources(int) { Toast("敬请期待"); }

void OfferGold(const std::string& question, const std::string& yes) {
  Dialog().Show("", question, yes, "取消", [] { ScreenHooks::buyGold(); }, {});
}

Four FourOf(const PlayerRoleAttr& a) { return {a.attack, a.defence, a.speed, a.maxhp}; }
Four FourOf(const RoleBase& b) { return {b.attack, b.defence, b.speed, b.maxhp}; }
Four FourOf(const RoleStrengthenConf& r) { return {r.attack, r.defend, r.speed, r.hp}; }

void Show(const std::vector<Ref<Label>>& labels, const Four& values) {
  for (size_t i = 0; i < std::min(labels.size(), values.size()); ++i)
    labels[i]->SetText(GameTool::DisplayValue(values[i]));
}

void PlayEffect(const std::string& name, const Ref<SceneObject>& on, float seconds) {
  RemoteTemplates::Load("GamePrefab/UIFxs/" + name, [on, seconds](const Rec<SceneObject>& effect) {
    if (!effect || !on) return;
    effect->Clone(on.get())->Destroy(seconds);
  });
}
}  // namespace Growth
