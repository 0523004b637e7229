/*
 * Shows one pop-up with five panels, of which a request fills one. Each request goes through Open,
 * which drops the current view, loads the template and, once it is there, lets the request's
 * callback fill it before the window appears. Requests by text key are parsed in ShowTips first;
 * the hook registered at the end leads there too. The callbacks hold what they need by value,
 * since loading may finish after the caller has returned.
 */
#include "ui/CommTipsController.h"

#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/ItemBase.h"
#include "entities/NpcRoleConfig.h"
#include "entities/PetConfig.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/RoleConfig.h"
#include "entities/SingleSkillLevel.h"
#include "entities/SkillConst.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"
#include "ui/HeadIconItem.h"
#include "ui/PropItem.h"

class CommTipsView : public EasySmallView {
 public:
  FIELD(Transform, obj_Role);
  FIELD(HeadIconItem, roleItemIcon);
  FIELD(Sprite, roleStatus);
  FIELD(Label, label_Rname);
  FIELD(Label, label_Rdesc);
  FIELD(Label, label_Rattribute);

  FIELD(Transform, obj_Prop);
  FIELD(PropItem, propItem);
  FIELD(Label, label_Pname);
  FIELD(Label, label_Pdesc);

  FIELD(Transform, obj_Pet);
  FIELD(UITexture, petHeadIcon);
  FIELD(Sprite, petElementIcon);
  FIELD(Transform, spIsBoss);
  FIELD(Label, label_Petname);
  FIELD(Label, label_Petdesc);

  FIELD(Transform, obj_Skill);
  FIELD(PropItem, skillIcon);
  FIELD(Label, label_SkillName);
  FIELD(Label, label_SkillDesc);

  FIELD(Transform, obj_Scroll);
  FIELD(PropItem, scrollIcon);
  FIELD(Label, label_ScrollName);
  FIELD(Label, label_ScrollDesc);

  void ShowRole(int id);
  void ShowItem(int id, float offsetX);
  void ShowPet(int id);
  void ShowSkill(const SkillConst& skill, int lv);
  void ShowCustom(const std::string& icon, const std::string& name, const std::string& desc);
  HANDLER(CloseTips);

 private:
  // Switches the chosen panel on and the other four off, so a Show method need only fill its own.
  void Only(const Ref<Transform>& panel) {
    for (auto* each : {&obj_Role, &obj_Prop, &obj_Pet, &obj_Skill, &obj_Scroll}) (*each)->SetActive(*each == panel);
  }
};
POPUP(CommTipsView, AppearEffect(SHRINK, true));

void CommTipsView::CloseTips() { CloseWindow(); }

// --- What they say

namespace {
constexpr int kFirstNpc = 1000;

// Owned and in the line-up, owned, or not yet hers to play with.
const char* StatusOf(int roleId) {
  if (!UserInstance::MyRole(roleId)) return "notget";
  // Without a line-up an owned character counts as "ready".
  const auto lineUp = UserInstance::TempPlayerDefaultRole();
  return lineUp && std::ranges::count(lineUp->rIds, roleId) ? "playing" : "ready";
}
}  // namespace

void CommTipsView::ShowRole(int id) {
  Only(obj_Role);
  roleItemIcon->SetHeadIcon(id);
  // NPCs have a table of their own: 999 is looked up with FindRole, 1000 with NpcRoleInfo. Their
  // attribute text and status picture are cleared.
  if (id >= kFirstNpc) {
    const auto npc = XmlSysConfig::NpcRoleInfo(id);
    label_Rname->SetText(npc->name), label_Rdesc->SetText(npc->description), label_Rattribute->SetText("");
    return roleStatus->SetName("");
  }
  const auto role = XmlSysConfig::FindRole(id);
  label_Rname->SetText(role->name), label_Rdesc->SetText(role->description), label_Rattribute->SetText(role->attribute);
  roleStatus->SetName(StatusOf(id));
}

void CommTipsView::ShowItem(int id, float offsetX) {
  Only(obj_Prop);
  // Only x moves; y stays as the template has it.
  obj_Prop->SetLocalPosition({offsetX, obj_Prop->LocalPosition().y, 0});
  const auto item = Global->GetItemBaseById(id);
  // An unknown id leaves the panel open with the template's own contents.
  if (!item) return;
  propItem->InitTexture(id);
  label_Pname->SetText(item->name), label_Pdesc->SetText(item->info);
}

void CommTipsView::ShowPet(int id) {
  Only(obj_Pet);
  const auto pet = XmlSysConfig::FindPetConfigById(id);
  if (!pet) return;
  label_Petname->SetText(pet->name), label_Petdesc->SetText(pet->description);
  spIsBoss->SetActive(pet->isBoss > 0);
  petElementIcon->SetName("element_" + std::to_string(pet->element));
  petHeadIcon->mainTextureLater(GameTool::GetBigHeadIconByItemId(pet->modelId));
}

void CommTipsView::ShowSkill(const SkillConst& skill, int lv) {
  Only(obj_Skill);
  skillIcon->InitSkillTexture(std::to_string(skill.id));
  label_SkillName->SetText(skill.name + "   LV " + std::to_string(lv));
  const auto& levels = XmlSysConfig::SkillLevelList();
  // Level 0 is looked up as level 1, so the title says "LV 0" above the first level's values.
  auto level = levels.find(SingleSkillLevel::GetKey(skill.id, std::max(lv, 1)));
  if (level == levels.end() || level->second.empty()) return;
  std::vector<Texts::Value> values;
  // The level's text is a comma list that supplies the values for skill.effect: "10,20" gives two.
  for (auto& value : Texts::Split(level->second, ",")) values.emplace_back(value);
  label_SkillDesc->SetText(skill.info + "\n" + Texts::FormatAll(skill.effect, values.data(), values.size()));
}

void CommTipsView::ShowCustom(const std::string& icon, const std::string& name, const std::string& desc) {
  Only(obj_Scroll);
  scrollIcon->InitTexture(icon);
  label_ScrollName->SetText(name), label_ScrollDesc->SetText(desc);
}

// --- Requests

void CommTipsController::Open(Callback<CommTipsView&> fill) {
  // The old tips go at once, not when the new ones arrive. Of two quick requests, CreateViewAysc
  // drops the overtaken one, so only the later opens.
  if (goView) goView->Object().Destroy();
  CreateViewAysc("CommTips/Prefab_RoleOrPropTips", [this, fill](Ref<CommTipsView> view) {
    // Filled before ShowWindow, so the contents are in place when the window opens.
    fill(*view);
    ShowWindow();
  });
}

void CommTipsController::ShowTips(const std::string& key) {
  const auto parts = Texts::Split(key, ",");
  // Fewer than two parts, or an id that is no number, opens nothing. "12,1,-40" gives item 12 at x
  // -40; "12,2" gives pet 12. The offset is used for items alone.
  const auto id = parts.size() < 2 ? std::nullopt : Texts::Parse<int>(parts[0]);
  if (!id) return;
  const int type = Texts::ToInt(parts[1]);
  if (type < ROLE || type > PET) return;
  const int offsetX = parts.size() > 2 ? Texts::ToInt(parts[2]) : 0;
  Open([id = *id, type, offsetX](CommTipsView& view) {
    if (type == ROLE) view.ShowRole(id);
    else if (type == PET) view.ShowPet(id);
    else view.ShowItem(id, static_cast<float>(offsetX));
  });
}
void CommTipsController::ShowItemTips(int itemId) {
  Open([itemId](CommTipsView& view) { view.ShowItem(itemId, 0); });
}
void CommTipsController::ShowSkillTips(const Rec<SkillConst>& skill, int lv) {
  // The Rec in the callback keeps the skill alive until the template has loaded.
  if (skill) Open([skill, lv](CommTipsView& view) { view.ShowSkill(*skill, lv); });
}
void CommTipsController::ShowCustomTips(const std::string& icon, const std::string& name, const std::string& desc) {
  Open([icon, name, desc](CommTipsView& view) { view.ShowCustom(icon, name, desc); });
}

// Set during static initialisation; GlobalManager::instance is read at each call, so it need not
// exist yet.
[[maybe_unused]] static const bool registered =
    Hooks::ShowTips.Set([](const std::string& key) { GlobalManager::instance->commTipsController->ShowTips(key); });
