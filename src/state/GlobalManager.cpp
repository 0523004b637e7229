/*
 * Gives screens shared entry points for opening the doll house, offering a charge and attaching
 * tips to an award. What the player sees goes through Hooks, so without a registered hook a call
 * ends silently. GoToDollHouse passes the level gate first; AddOnPressEvent only prepares a text
 * that a later press hands to ShowTips.
 */
#include "state/GlobalManager.h"

#include "config/XmlSysConfig.h"
#include "engine/ui/TapArea.h"
#include "entities/Award.h"
#include "entities/ItemBase.h"
#include "entities/OpenLevelDefine.h"
#include "state/ChapterHelper.h"
#include "state/Global.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"

PerRun<GlobalManager> GlobalManager::instance;

bool GlobalManager::CheckOpenLevel(std::string_view ico) {
  // A feature without a row counts as open, so only a row with a higher level can refuse the
  // player.
  auto opening = XmlSysConfig::OpenLevelDefineList().Find([&](auto& row) { return row && row->ico == ico; });
  if (!opening || UserInstance::UserData()->level >= opening->level) return true;
  Hooks::Toast("未达到开放等级");
  return false;
}

void GlobalManager::GoToDollHouse(const List<DollHouse>& houses, const List<PlayerRoleGarment>& garments,
                                  const Rec<PlayerFriendInfo>& friend_, bool isMyself) {
  // The level is tested first: a player below it gets the toast even when the list is empty, while
  // later an empty list does nothing.
  if (CheckOpenLevel("dollhouse") && !houses.empty()) Hooks::VisitDollHouse(houses, garments, friend_, isMyself);
}

static constexpr int kFirstCard = 3000;  // a character's card has ten times her id behind it

void GlobalManager::AddOnPressEvent(const Rec<Award>& award, const Ref<SceneObject>& o) {
  if (!award || !o) return;
  Rec<ItemBase> item = Global->GetItemBaseById(award->itemId);
  bool isFragment = award->type == Award::TYPE_ITEM && item && item->itemType == ItemBase::ITEM_TYPE_DEBRIS;
  std::string key = isFragment ? std::to_string(award->itemId) : ChapterHelper::AwardToImg(award);
  // Item 3120 gives (3120 - 3000) / 10 = 12, and with kind 0 the parameter becomes "12,0".
  if (award->type == Award::TYPE_ROLE) key = std::to_string((award->itemId - kFirstCard) / 10);  // whose card it is
  int kind = award->type == Award::TYPE_ROLE ? 0 : award->type == Award::TYPE_PET ? 2 : 1;
  Ref<TapArea> area = o->GetOrAdd<TapArea>();
  area->parameter = key + "," + std::to_string(kind);
  // The handler captures nothing and reads the parameter when pressed, so it shows the award
  // assigned last.
  area->onPress.Set([](TapArea& pressed, bool down) {
    if (down) Hooks::ShowTips(pressed.Parameter<std::string>());
  });
}

void GlobalManager::GoToCharget() { Hooks::OpenCharge(); }

void GlobalManager::GoToBuyDiamond() { Hooks::OfferCharge("你的钻石不足，去充点小钱吧?", "确定", "钻石不足"); }
