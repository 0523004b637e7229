/*
 * Helpers for raising characters: material cells, the four main numbers, base attributes from the
 * tables and short effects. They keep no state of their own; the data comes from the arguments,
 * the bag and the configuration.
 */
#include "features/characters/Growth.h"

#include "config/XmlSysConfig.h"
#include "entities/PlayerRoleAttr.h"
#include "entities/RoleBase.h"
#include "entities/RoleConfig.h"
#include "entities/RoleStrengthenConf.h"
#include "features/shop/GoodsDetailsGotController.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "ui/MessageController.h"
#include "ui/RemoteTemplates.h"
#include "ui/ScreenHooks.h"

namespace Growth {
// True once the bag holds enough; exactly the needed number counts, so 2 of 2 passes.
bool ShowMaterial(PropItem& cell, int itemId, int need) {
  cell.Init(Global->GetItemBaseById(itemId), 0, true, &ShowSources, itemId, need);
  return GameTool::GetBagPropNumById(itemId) >= need;
}

void ShowSources(int itemId) { GlobalManager::instance->goodsDetailsGotController->GuiderShowDetails(itemId); }

void OfferGold(const std::string& question, const std::string& yes) {
  Dialog().Show("", question, yes, "取消", [] { ScreenHooks::buyGold(); }, {});
}

Four FourOf(const PlayerRoleAttr& a) { return {a.attack, a.defence, a.speed, a.maxhp}; }
Four FourOf(const RoleStrengthenConf& r) { return {r.attack, r.defend, r.speed, r.hp}; }

// Stops at the shorter of the two, so two labels would show attack and defence only.
void Show(const std::vector<Ref<Label>>& labels, const Four& values) {
  for (size_t i = 0; i < std::min(labels.size(), values.size()); ++i)
    labels[i]->SetText(GameTool::DisplayValue(values[i]));
}

Rec<PlayerRoleAttr> BaseOf(const RoleConfig& role, int level, int grade) {
  auto a = New<PlayerRoleAttr>();
  auto base = XmlSysConfig::RoleBaseList().Find([=](auto& r) { return r->level == level && r->rebirth == grade; });
  // An unknown pair of level and grade gives the record as it was made, not null.
  if (!base) return a;
  // Rates are in ten-thousandths: 250 at 12000 gives 300. The product is taken in 64 bits, since
  // 300000 * 12000 is past the 32-bit range; fractions are cut off.
  auto rated = [](int64_t value, int rate) { return static_cast<int32_t>(value * rate / 10000); };
  a->attack = rated(base->attack, role.attackRate), a->defence = rated(base->defence, role.defenceRate);
  a->maxhp = rated(base->maxhp, role.maxHpRate), a->speed = rated(base->speed, role.speedRate);
  a->hit = rated(base->hit, role.hitRate), a->hitRes = rated(base->hitRes, role.hitResRate);
  a->crit = rated(base->crit, role.critRate), a->critRes = rated(base->critRes, role.critResRate);
  return a;
}

void PlayEffect(const std::string& name, const Ref<SceneObject>& on, float seconds) {
  RemoteTemplates::Load("GamePrefab/UIFxs/" + name, [on, seconds](const Rec<SceneObject>& effect) {
    // Either can be missing by the time the load ends.
    if (!effect || !on) return;
    effect->Clone(on.get())->Destroy(seconds);
  });
}
}  // namespace Growth
