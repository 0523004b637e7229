/*
 * Writes records from the server into the shared UserInstance and offers helpers for awards, tips
 * and line-ups. State is renewed before anyone is told of it, so listeners read the new values.
 * The seven-day rewards pass through a cache kept per login: a first request stores its callback
 * there, the answer fills the cache, and AnswerSevenDay calls back a frame later.
 */
#include "state/DataHelper.h"

#include "engine/PerRun.h"
#include "engine/ui/TapArea.h"
#include "entities/Award.h"
#include "entities/AwardPack.h"
#include "entities/Player.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/RoleEquip.h"
#include "requests/ReqSevenDays.h"
#include "state/EventController.h"
#include "state/GameTool.h"
#include "state/GlobalManager.h"
#include "state/Hooks.h"
#include "state/PersistInstance.h"
#include "state/RoleRedPoint.h"
#include "state/UserInstance.h"

namespace {
struct SevenDayCache {
  List<AwardPack> cache;
  int day = 0;
  bool inited = false;
  Callback<const List<AwardPack>&, int> cacheAction;
};
PerLogin<SevenDayCache> sevenDayCache;

void AnswerSevenDay() {
  // The action is taken out before it runs, so it cannot be called twice, and one stored meanwhile
  // is not wiped. A second answer finds nothing to call.
  auto action = std::exchange(sevenDayCache->cacheAction, nullptr);
  if (action) action(sevenDayCache->cache, sevenDayCache->day);
}
}  // namespace

namespace DataHelper {
void InjectionPlayerToUser(Rec<UserData> user, const Rec<Player>& player) {
  if (!player) return;
  // Only a newly made object is registered; one that was passed in is renewed in place, so those
  // who hold it see the new values.
  if (!user) UserInstance::SetUserData(user = New<UserData>());
  user->Renew(player);
  UserInstance::SetServerTime(player->serverTime);
  GlobalManager::instance->eventController->sendUserDataChangeEvent();
  for (const Rec<RoleRedPoint>& point : UserInstance::instance->RoleRedPoint)
    Guarded("red points of a character", [&] { point->UpdateCosts(); });
}

void InjectionPlayerExtend(const Rec<PlayerExtend>& extend) { UserInstance::instance->extra = extend; }

void MergeEquip(const List<RoleEquip>& equips) {
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  if (!extra) return;
  List<RoleEquip>& own = extra->roleEquipList;
  for (const Rec<RoleEquip>& equip : equips) {
    if (!equip) continue;
    // The old piece goes before the new one is appended, so a character keeps one piece per kind.
    // The renewed piece moves to the end of the list, and of two equal ones in a push the later
    // stays.
    own.Remove(own.Find([&](auto& e) { return e && e->type == equip->type && e->roleId == equip->roleId; }));
    own.push_back(equip);
  }
}

List<Award> MergeAward(const List<Award>& awards) {
  List<Award> merged;
  for (const Rec<Award>& award : awards) {
    if (!award) continue;
    Rec<Award> same = merged.Find([&](auto& a) { return a->type == award->type && a->itemId == award->itemId; });
    // The first of a kind is copied, so summing changes the merged list and not the caller's
    // awards. Amounts 3 and 5 of one item become a single 8.
    if (same) same->num += award->num;
    else merged.push_back(New<Award>(*award));
  }
  return merged;
}

bool CheckAwardCostEnough(const Rec<Award>& cost) {
  // No cost counts as affordable.
  if (!cost) return true;
  switch (cost->type) {
    case Award::TYPE_DIAMOND: return UserInstance::UserData()->diamond >= cost->num;
    case Award::TYPE_GOLD: return UserInstance::UserData()->gold >= cost->num;
    default: return UserInstance::GetCountInPack(cost->itemId) >= cost->num;
  }
}

// A pet has tips of its own, a character those of her card.
static std::string TipsOf(const Award& award) {
  if (award.type == Award::TYPE_PET) return std::to_string(award.itemId) + ",2";
  if (award.type == Award::TYPE_ROLE) return std::to_string(CardOf(award.itemId)) + ",1";
  // An award without an item id goes by its negated type: type 3 gives "-3,1".
  return std::to_string(award.itemId ? award.itemId : -award.type) + ",1";
}
void BindOnClickItem(const Rec<Award>& award, const Ref<SceneObject>& icon) {
  if (!award || !icon) return;
  Ref<TapArea> area = icon->GetOrAdd<TapArea>();
  area->parameter = TipsOf(*award);
  // The handler reads the parameter at the moment of the tap. An icon that is used again therefore
  // only needs the new parameter, and a second handler would show the tips twice.
  if (area->onClick.Empty() && area->click.empty())
    area->onClick.Add([](TapArea& tapped) { Hooks::ShowTips(tapped.Parameter<std::string>()); });
}

std::string GarmentModleName(int roleId, int suit) {
  std::string name = "M" + std::to_string(roleId);
  return suit ? name + "S" + std::to_string(suit) : name;
}

std::string ShowCurrentPDRSnap() {
  std::string snap;
  const Rec<PlayerExtra>& extra = UserInstance::instance->playerExtra;
  if (!extra || !extra->playerDefaultRole) return snap;
  const List<int>& ids = extra->playerDefaultRole->rIds;
  // The place in the line-up is part of the text, so swapping two characters changes it too.
  // Character 12 in suit 3 at the first place gives "0-12-3"; empty places and characters the
  // player lacks add nothing.
  for (int i = 0; i < ids.size(); ++i)
    if (Rec<PlayerRole> role = UserInstance::MyRole(ids[i]); ids[i] && role)
      snap += std::to_string(i) + "-" + std::to_string(ids[i]) + "-" + std::to_string(role->suit);
  return snap;
}

int StandardCameraMinus() { return GameTool::ExtraHeight(); }

void GetSevenDay(Callback<const List<AwardPack>&, int> action) {
  // With a filled cache the action runs before this returns; otherwise it runs in a later frame.
  // Callers must cope with both.
  if (sevenDayCache->inited) return action(sevenDayCache->cache, sevenDayCache->day);
  sevenDayCache->cacheAction = std::move(action);
  ReqSevenDays().Query(On(UserInstance::Login(), [](const List<AwardPack>& packs, int day) {
    sevenDayCache->cache = packs, sevenDayCache->day = day, sevenDayCache->inited = true;
    PersistInstance::RunNextFrame(&AnswerSevenDay);
  }));
}
}  // namespace DataHelper
