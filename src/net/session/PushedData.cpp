/*
 * Static PushedData objects put their functions into one list, and SubscribeAll later runs that
 * list on a PushDefault, which binds a handler to each kind of push. The handlers merge pushed
 * values into the shared player state and tell the event hub, the red points or the screens.
 * Merging usually comes before telling, so that listeners find the new values. PushPlayerInfo
 * differs: it compares the old and the new record first, and it is also called directly after a
 * new login.
 */
#include "net/session/PushedData.h"

#include <vector>

#include "entities/AllRecords.h"
#include "net/MessageServerController.h"
#include "net/session/SessionHooks.h"
#include "state/AwardText.h"
#include "state/DataHelper.h"
#include "state/EventController.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/PetRoleData.h"
#include "state/RoleRedPoint.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"

// What the server's pushes change in the player's state. Without a state they change nothing.

namespace {
constexpr int kLastRoleItem = 8999;                 // goods that characters grow with
constexpr int kFirstRole = 3000, kLastRole = 3999;  // awards that are a character
constexpr int kFirstGarment = 1000;

EventController& Hub() { return *GlobalManager::instance->eventController; }
const Rec<PlayerExtra>& Extra() { return UserInstance::instance->playerExtra; }
void ActivityPoints() { RedPoint::SetActivityRedPoint(); }

// The goods that the running activity exchanges.
List<Award> ExchangeItems() {
  // The last row of the matching type wins; without one the list is empty and no pushed pack
  // counts as an exchange item.
  Rec<AwardConfig> last;
  if (Extra()->fullActivityInfo)
    for (const Rec<AwardConfig>& row : Extra()->fullActivityInfo->list)
      if (row && row->type == AwardConfig::TYPE_WORLD_LOOT) last = row;
  return last ? AwardText::stringToAwardList(last->lootInfo) : List<Award>();
}

void MergePacks(const List<Pack>& packs) {
  if (!Extra()) return;
  const List<Award> exchange = ExchangeItems();
  bool roleItems = false, exchangeItems = false;
  for (const Rec<Pack>& pack : packs) {
    if (!pack) continue;
    // The pushed count is a total, not a gain: 7 pushed over an owned 5 leaves 7. Goods that are
    // not owned yet are appended.
    if (Rec<Pack> own = UserInstance::GetPack(pack->goodsId))
      own->goodsCount = pack->goodsCount, own->goodsType = pack->goodsType, own->packLock = pack->packLock;
    else Extra()->packList.push_back(pack);
    // The loop only collects flags. The refreshes follow once for the whole push, when all counts
    // are in place. Id 8999 still counts as a role item, 9000 does not.
    roleItems |= pack->goodsId <= kLastRoleItem;
    exchangeItems |= static_cast<bool>(exchange.Find([&](auto& award) { return award->itemId == pack->goodsId; }));
  }
  if (roleItems)
    for (const Rec<RoleRedPoint>& point : UserInstance::instance->RoleRedPoint) point->UpdateCosts();
  if (exchangeItems) ActivityPoints();
}

void PushPlayerActivity(const Rec<PlayerActivity>& activity) {
  if (!activity || !Extra() || !Extra()->fullActivityInfo) return;
  // Field by field, because the pushed record is of another type: the activity's list, which
  // ExchangeItems reads, must stay.
  FullActivityInfo& own = *Extra()->fullActivityInfo;
  own.receiveChargeLevels = activity->receiveChargeLevels;
  own.receiveCostLevels = activity->receiveCostLevels;
  own.totalCharge = activity->totalCharge;
  own.totalCost = activity->totalCost;
  own.roleId = activity->roleId;
  own.receiveExchange = activity->receiveExchange;
  ActivityPoints();
}

// A payment has arrived. Only some builds say so: elsewhere the payment's own screen does.
void Charged() {
  bool says = Global->customType == "brisko" || Global->customType == "WeChat" || Global->terminal == "APPLE";
  if (says) Toast("充值已到账...请查收!!!");
}

void PushChargeInfo(const Rec<ChargeInfo>& charge) {
  if (!charge) return;
  if (Extra() && Extra()->vip) {
    auto& state = Extra()->vip->firstCharge;  // 0 not charged yet, 1 its reward can be taken, 2 it was taken
    // A charge with diamonds moves 0 to 1, while 1 and 2 stay as they are, so a reward that was
    // taken does not come back. Values above 2 fall back to 0.
    if (state == 0 && charge->diamond > 0) state = 1;
    else if (state > 2) state = 0;
    UserInstance::instance->RedPoint.hasFirstChargeAward = state == 1;
  }
  // Outside the test above: the toast and the refresh do not depend on the player's state.
  Charged();
  SessionHooks::RefreshChargeScreens();
}

void PushAwardByRMB(const List<Award>& awards) {
  if (awards.empty()) return;
  Charged();
  const Rec<Award>& first = awards[0];
  // One award with an id from 3000 to 3999 gets the screen for a new character. Two awards, or a
  // single one with id 4000, go to the common list.
  if (awards.size() == 1 && first && first->itemId >= kFirstRole && first->itemId <= kLastRole)
    SessionHooks::ShowNewRole(first->itemId);
  else ShowAwards(awards);
  // Only from 0, so that a later purchase does not reopen a first-charge reward already taken.
  if (Extra() && Extra()->vip && Extra()->vip->firstCharge == 0) {
    Extra()->vip->firstCharge = 1;
    UserInstance::instance->RedPoint.hasFirstChargeAward = 1;
  }
  SessionHooks::RefreshChargeScreens();
}

void PushPlayerPet(const Rec<PlayerPet>& pet) {
  if (!pet || !Extra()) return;
  auto isIt = [&](auto& other) { return other && other->petId == pet->petId; };
  List<PetRoleData>& shown = UserInstance::petData();
  // A pet is held twice, in petList and as display data. Both get the new growth and quality, or
  // they would disagree.
  if (Rec<PlayerPet> own = Extra()->petList.Find(isIt)) {
    own->growth = pet->growth, own->quality = pet->quality;
    if (auto data = shown.Find([&](auto& d) { return d->id == pet->petId; }))
      data->growth = pet->growth, data->quality = pet->quality;
    return;
  }
  Extra()->petList.push_back(pet);
  auto data = New<PetRoleData>(pet);
  // Reached only for a pet that petList did not hold, so an update never marks an old pet as new.
  data->isNew = true;
  shown.push_back(data);
}

// Appends those whose id the list does not hold yet.
template <class T, class Id>
void AddNew(List<T>& own, const List<T>& pushed, Id id, int from = 0) {
  // The search runs over the growing list, so an id that comes twice in one push is added once.
  // Entries already held are not updated. With from at 1000, id 999 is skipped and 1000 is taken.
  for (const Rec<T>& one : pushed)
    if (one && (*one).*id >= from && !own.Find([&](auto& o) { return o && (*o).*id == (*one).*id; }))
      own.push_back(one);
}

void PushServerMsg(int type, const std::string& text) {
  // Type 1 interrupts with a dialog, type 0 is a passing toast, and other types show nothing.
  if (type == 1) Dialog().Show(text);
  if (type == 0) Toast(text);
}

const PushedData player([](PushDefault& p) {
  // Merged first, so that listeners of the event already find the new counts.
  p.PushPackUpdate([](const List<Pack>& packs) { MergePacks(packs), Hub().sendPushPackUpdateEvent(packs); });
  p.PushRoleUpdate([](const List<PlayerRole>& roles) { Hub().sendPushFighterUpdateEvent(roles); });
  p.PushPlayerInfo(&PushedData::PushPlayerInfo);
  p.PushExtendUpdate([](const Rec<PlayerExtend>& extend) {
    DataHelper::InjectionPlayerExtend(extend);
    Hub().sendPushExtendUpdate(extend);
    ActivityPoints();
  });
  p.PushDailyInfo(
      [](const Rec<DailyInfo>& daily) { UserInstance::SetDailyInfo(daily), Hub().sendPushDailyInfoEvent(daily); });
  p.PushPlayerActivity(&PushPlayerActivity);
  p.PushPlayerPet(&PushPlayerPet);
  p.PushRoleEquip([](const List<RoleEquip>& equips) { Hub().UpdateRoleEquip(equips); });
  p.PushDollHouseItemUpdate([](const List<DollHouseItem>& items) { Hub().UpdateDollHouseItem(items); });
  p.PushRedPoint([](const Rec<RedPointInfo>& info) { RedPoint::SetRedPointData(info); });
});

const PushedData parts([](PushDefault& p) {  // parts of the state that are replaced whole
  p.PushPlayerCareer([](const Rec<PlayerCareer>& v) {
    // The pushed record replaces the old one without a null test, so an empty push clears it.
    if (Extra()) Extra()->career = v;
  });
  p.PlayerDefendRole([](const Rec<PlayerDefendRole>& v) {
    if (Extra()) Extra()->playerDefendRole = v;
  });
  p.PushPetPlace([](const Rec<PetPlace>& v) {
    if (Extra()) Extra()->petPlace = v;
  });
  p.PushFriendHelp([](const List<FriendHelpInfo>& v) {
    if (Extra()) Extra()->helpList = v;
  });
  p.PlayerDefaultRole([](const Rec<PlayerDefaultRole>& v) {
    if (Extra()) Extra()->playerDefaultRole = v;
    Hub().sendPlayerDefaultRole(v);
  });
  p.PushLastingInfo([](const Rec<LastingInfo>& v) {
    if (!Extra()) return;
    Extra()->lastingInfo = v;
    UserInstance::UpdateTenLuckyDrawRedPoint();
  });
  p.PushFriendHelpOne([](const Rec<FriendHelpInfo>& v) {
    if (!v || !Extra()) return;
    // Replaces an entry that is already there; a player who is not in the list is not added.
    for (Rec<FriendHelpInfo>& own : Extra()->helpList)
      if (own && own->playerId == v->playerId) own = v;
  });
  p.PushDecorationUpdate([](const List<PlayerDecoration>& v) {
    if (Extra()) AddNew(Extra()->playerDecorationList, v, &PlayerDecoration::decorationId);
  });
  p.PushRoleGarmentUpdate([](const List<RoleGarment>& v) {
    if (Extra()) AddNew(Extra()->roleGarmentList, v, &RoleGarment::garmentId, kFirstGarment);
    // Sent whether or not anything was added, and with the whole push, including garments below
    // kFirstGarment.
    Hub().UpdateRoleGarment(v);
  });
});

const PushedData news([](PushDefault& p) {  // what is only shown
  p.PushNotice([](const List<Notice>& notices) { Hub().sendPushNoticeEvent(notices); });
  p.PushNewMail([](int) { Global->SetNewMail(true); });
  p.PushServerMsg(&PushServerMsg);
  p.PushItemUseCountModify([](const std::string& text) { Dialog().Show(text); });
  p.PushChargeInfo(&PushChargeInfo);
  p.PushAwardByRMB(&PushAwardByRMB);
  p.PushPlayerAch([](const List<int>& ids) {
    Global->isHaveNewAchievement = true;
    Global->newAchievementList = ids;
    Hub().SendPushNewAchievement(ids);
  });
  p.PushQuestProgress([](const List<QuestProgress>& quests) { Hub().updateAchievementPanel(quests); });
  p.PushDailyQuestProgress([](const List<QuestProgress>& quests) { Hub().updateTaskPanel(quests); });
  p.PushPlayerPermit([](const Rec<PlayerPermit>& permit) { Hub().updatePassportInfo(permit); });
});

std::vector<PushedData::Subscribe>& All() {
  // A local static exists from its first use on. PushedData objects in other source files may be
  // constructed before this file's own globals, and a plain global list might not be ready for
  // them.
  static std::vector<PushedData::Subscribe> all;
  return all;
}
}  // namespace

PushedData::PushedData(Subscribe subscribe) { All().push_back(subscribe); }

void PushedData::SubscribeAll() {
  PushDefault pushes;
  // The list is kept, so each login subscribes the same functions again. ServerObjectView::Start
  // therefore unregisters all pushers just before.
  for (Subscribe subscribe : All()) subscribe(pushes);
}

void PushedData::PushPlayerInfo(const Rec<Player>& player) {
  const Rec<UserData> user = UserInstance::UserData();
  if (!player || !user) return;
  // During the guide the new values are merged as usual, but the celebrations are left out.
  const bool free = UserInstance::Guider().IsNotInGuide();
  // Only a rise counts: from 3 to 5 the screen comes once, with 5. An equal or lower level goes
  // straight to the merge.
  if (user->vipLevel < player->vipLevel) {
    user->vipLevel = player->vipLevel;
    if (free) SessionHooks::ShowVipLevelUp(player->vipLevel);
    ActivityPoints();
  }
  if (user->level < player->level) {
    // The old record must be fetched before the merge, since the level-up screen shows both.
    const Rec<Player> before = user->player;
    UserInstance::instance->OldPlayerData = before;
    Hub().OnUpgrade(player);
    if (free && !Hooks::BattleIsOpen()) SessionHooks::ShowLevelUp(before, player);
  }
  // After both comparisons: merged earlier, the levels would be equal and no rise would be
  // noticed.
  DataHelper::InjectionPlayerToUser(user, player);
  Hub().sendPushPlayerInfoEvent(player);
}
