/*
 * Shows the characters' screens and each tab for raising them. Show opens the detail screen at a
 * tab, while ShowTab puts a single tab on a page made here. Taps and held fingers are put off by a
 * delay, as the screen is not yet built when the picture's function returns. Each delay therefore
 * has to be long enough for its button to exist and shorter than the picture's wait.
 */
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "engine/ui/Button.h"
#include "entities/Pack.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "features/characters/RoleShowController.h"
#include "features/characters/RoleTab.h"
#include "program/Pictures.h"
#include "state/PersistInstance.h"
#include "state/UserInstance.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

// Characters, and each way to raise them.

namespace {
void Show(int roleId, RoleController::GotoType where = RoleController::NON) {
  auto detail = New<RoleShowController>();
  // The screen's list gets an entry for each role in the tables, not just for the one shown.
  for (const Rec<RoleConfig>& row : XmlSysConfig::RoleList()) {
    auto entry = New<TempRole>();
    entry->roleConfig = row, entry->roleId = row->id;
    detail->tempList.push_back(entry);
  }
  detail->roleConfig = XmlSysConfig::GetRoleConfig(roleId), detail->gotoType = where;
  UIManager::NextMoudle(detail);
}

// A tab that no screen has yet, on a paper of its own.
void ShowTab(const std::string& name) {
  Rec<SceneObject> page = Template::Parse(
      "<panel><sprite sprite=\"background\" size=\"960,540\"/><sprite sprite=\"panel_sheet\" "
      "size=\"404,452\"/><include template=\"UIPrefab/RoleShow/" +
          name + "\"/></panel>",
      "picture");
  // The tab is set up by hand with role 1, since there is no controller here to do it.
  page->Clone(UIManager::getGameObject())->GetInChildren<RoleTab>()->Init(XmlSysConfig::GetRoleConfig(1), true);
}

// Taps the button of that caption a moment later, once its screen is there.
void TapSoon(const char* caption, float seconds = 1.2f) {
  // Keeps the bare pointer until the delay is over, so the caption has to be a literal or live as
  // long.
  PersistInstance::DelayExecute(seconds, [caption] {
    auto buttons = UIManager::getGameObject()->GetAllInChildren<Button>();
    // Goes from the last button to the first, so the later one wins when two share a caption. `i--
    // > 0` tests before it lowers, which ends the loop at 0 and copes with an empty list.
    for (size_t i = buttons.size(); i-- > 0;)
      if (buttons[i]->Caption() && buttons[i]->Caption()->Text() == caption) return buttons[i]->Clicked({});
  });
}

// A finger comes down on what has this handler, and stays there.
void HoldSoon(const char* handler, float seconds = 1.2f) {
  PersistInstance::DelayExecute(seconds, [handler] {
    // The name may be that of the press or the click handler; the first match is taken.
    for (auto& area : UIManager::getGameObject()->GetAllInChildren<TapArea>())
      if (area->press == handler || area->click == handler) {
        // No release follows, so what shows while a finger is down stays for the picture.
        area->Pressed(true, {});
        return area->Clicked({});
      }
  });
}

// Takes a plain function pointer, so the lambdas passed in cannot capture anything. The model must
// be there when the delay ends, as it is used unchecked.
void OnHerStage(float seconds, void (*show)(RoleModelShow& shown)) {
  PersistInstance::DelayExecute(seconds, [show] { show(*UIManager::getGameObject()->GetInChildren<RoleModelShow>()); });
}
}  // namespace

PICTURE(characters, "level120", 2) { UIManager::NextMoudle(New<RoleController>()); }
PICTURE(character, "level60", 3) { Show(1); }
PICTURE(character_tapped, "level60", 3) {
  Show(12);
  // The tap at 2.6 s leaves 0.4 s before the picture at 3 s.
  OnHerStage(2.6f, [](RoleModelShow& shown) {
    shown.Get<TapArea>()->Pressed(true, {});
    shown.Get<TapArea>()->Clicked({});
  });
}
PICTURE(character_equipped, "level60", 3.1) {
  Show(1);
  OnHerStage(2.6f, [](RoleModelShow& shown) {
    for (int slot = 1; slot <= 6; ++slot) shown.PlayEquipmentUpLevelEffect(slot);
  });
}
PICTURE(character_missing, "level120", 3) { Show(7); }
PICTURE(character_levels, "level60", 3) { Show(1, RoleController::LEVELUP); }
PICTURE(character_raised, "level60", 4) {
  Show(8, RoleController::LEVELUP);
  TapSoon("升1级");
}
PICTURE(character_equipment, "level60", 3) { Show(1, RoleController::EQUIP); }
PICTURE(character_materials, "level120", 4) {
  // Takes away the goods with ids below 50, then empties the cache so that it keeps nothing of
  // them. Both come before Show, which opens the screen on what is left.
  UserInstance::instance->playerExtra->packList.RemoveIf([](auto& pack) { return pack->goodsId < 50; });
  UserInstance::instance->packCache.clear();
  Show(4, RoleController::EQUIP);
  TapSoon("购买材料");
}
PICTURE(character_skills, "level60", 3) { Show(1, RoleController::SKILL); }
PICTURE(character_skill_held, "level60", 3) {
  Show(1, RoleController::SKILL);
  HoldSoon("OnPress");
}
PICTURE(character_garments, "level60", 4) { Show(4, RoleController::FASHION); }
PICTURE(character_relations, "level60", 3) { Show(1, RoleController::RELATION); }
PICTURE(character_transforms, "level60", 5) { Show(8, RoleController::SHIFT); }
PICTURE(character_ring, "level60", 4) {
  Show(1, RoleController::SOPHI);
  TapSoon("刷新");
}
PICTURE(character_ring_help, "level60", 4) {
  Show(1, RoleController::SOPHI);
  // Waits 2 s instead of the usual 1.2 before the finger comes down.
  HoldSoon("OnTouchHelp", 2);
}
PICTURE(character_ring_drawn, "level60", 6) {
  Show(1, RoleController::SOPHI);
  // Both delays count from now: the first tap comes at 1.2 s, the second at 2.5 s.
  TapSoon("刷新"), TapSoon("抽取", 2.5f);
}
PICTURE(character_grade, "level120", 3) { Show(4, RoleController::GRADE); }
PICTURE(character_graded, "level60", 6) {
  Show(4, RoleController::GRADE);
  // The confirming tap comes 0.6 s after the first, which gives its window time to open.
  TapSoon("升阶"), TapSoon("确定", 1.8f);
}
PICTURE(character_strengthens, "level120", 4) { Show(1, RoleController::STRONG); }
PICTURE(character_lion, "level120", 4) {
  Show(3, RoleController::STRONG);
  TapSoon("金狮");
}
PICTURE(character_worn, "level60", 3) {
  ShowTab("Prefab_Equipment");
  HoldSoon("OnPress");
}
PICTURE(character_reset, "level60", 2) {
  ShowTab("Prefab_Reborn");
  HoldSoon("ShowHelpPanel");
}
PICTURE(lingxi_power, "level120", 2) { ScreenNamed("GainLingxiPowerController").Open(); }
