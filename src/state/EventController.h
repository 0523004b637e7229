#pragma once
#include "engine/Callback.h"
#include "engine/Report.h"
#include "net/List.h"
#include "net/Log.h"

struct DailyInfo;
struct DollHouseItem;
struct Notice;
struct Pack;
struct Player;
struct PlayerDefaultRole;
struct PlayerExtend;
struct PlayerPermit;
struct PlayerRole;
struct PlayerRoleAttr;
struct QuestProgress;
struct RoleEquip;
struct RoleGarment;

// One event of the hub. A listener that throws does not stop those behind it.
template <class... A>
class HubEvent {
 public:
  explicit HubEvent(const char* log = nullptr) : log_(log) {}
  void Add(const Callback<A...>& listener) {
    auto guarded = [listener](A... a) { Guarded("a listener of the event hub", [&] { listener(a...); }); };
    listeners_.Add({listener.GetOwner(), guarded, listener.Key()});
  }
  void Remove(const Callback<A...>& listener) { listeners_.Remove(listener); }
  void operator()(A... a) {
    if (listeners_.Empty()) return;
    if (log_) Log::i(log_);
    listeners_(a...);
  }

 private:
  Event<A...> listeners_;
  const char* log_;
};

// The client's event hub. What a push of the server changes is merged into the player's state first, then the screens
// hear of it. A listener ends with its owner:
//   GlobalManager::instance->eventController->PushPackUpdateEvent.Add(On(this, &BagView::ShowBag));
class EventController : public Living {
 public:
  // --- Pushes of the server
  HubEvent<const List<Notice>&> PushNoticeEvent{"广播 推送通知消息"};
  HubEvent<const List<Pack>&> PushPackUpdateEvent{"推送背包变更消息，用根据指定的packId替换"};
  HubEvent<const List<PlayerRole>&> PushFighterUpdateEvent{"广播 推送角色变更消息，用根据指定的fighterId替换"};
  HubEvent<int, const Rec<PlayerRoleAttr>&> SingleRoleUpdateEvent;  // a character and what its figures gained
  HubEvent<const Rec<PlayerDefaultRole>&> PushUpdatePlayerDefault{"推送，部署阵容"};
  HubEvent<const Rec<Player>&> PushPlayerInfoEvent{"广播 推送玩家基本信息变更"};
  HubEvent<const Rec<DailyInfo>&> PushDailyInfoEvent{"广播 每日操作"};
  HubEvent<const Rec<PlayerExtend>&> PushExtendUpdateEvent{"广播 推送玩家基本信息变更"};
  HubEvent<> PushNewMailEvent{"广播 推送新邮件信息"};
  HubEvent<const List<int>&> PushNewAchievementEvent{"广播 有新成就信息"};
  HubEvent<const Rec<PlayerPermit>&> PushUpdatePassportInfoEvent{"推送，玩家通行证信息"};
  HubEvent<const List<QuestProgress>&> PushUpdatePassportTaskPanelEvent;
  HubEvent<const List<QuestProgress>&> PushUpdateTaskPanelEvent{"推送，日常任务进度"};
  HubEvent<const List<QuestProgress>&> PushUpdateAchievementPanelEvent{"推送，成就进度"};
  HubEvent<const List<RoleGarment>&> updateRoleGarment{"推送，角色时装更新"};
  HubEvent<const List<RoleEquip>&> updateRoleEquip{"推送，角色装备更新"};
  HubEvent<const List<DollHouseItem>&> updateDollHouseItem{"推送，娃娃屋更新"};
  HubEvent<const Rec<Player>&> onUpgrade;  // a new player level

  void sendPushNoticeEvent(const List<Notice>& notices) { PushNoticeEvent(notices); }
  void sendPushPackUpdateEvent(const List<Pack>& packs) { PushPackUpdateEvent(packs); }
  void sendPushFighterUpdateEvent(const List<PlayerRole>& roles);
  void sendPlayerDefaultRole(const Rec<PlayerDefaultRole>& lineUp);
  void sendPushPlayerInfoEvent(const Rec<Player>& player) { PushPlayerInfoEvent(player); }
  void sendPushDailyInfoEvent(const Rec<DailyInfo>& daily) { PushDailyInfoEvent(daily); }
  void sendPushExtendUpdate(const Rec<PlayerExtend>& extend) { PushExtendUpdateEvent(extend); }
  void sendPushNewMail() { PushNewMailEvent(); }
  void SendPushNewAchievement(const List<int>& ids) { PushNewAchievementEvent(ids); }
  void updatePassportInfo(const Rec<PlayerPermit>& permit) { PushUpdatePassportInfoEvent(permit); }
  void updatePassportTaskPanel(const List<QuestProgress>& tasks) { PushUpdatePassportTaskPanelEvent(tasks); }
  void updateTaskPanel(const List<QuestProgress>& tasks) { PushUpdateTaskPanelEvent(tasks); }
  void updateAchievementPanel(const List<QuestProgress>& achievements) {
    PushUpdateAchievementPanelEvent(achievements);
  }
  void UpdateRoleGarment(const List<RoleGarment>& garments);
  void UpdateRoleEquip(const List<RoleEquip>& equips);
  void UpdateDollHouseItem(const List<DollHouseItem>& items);
  void OnUpgrade(const Rec<Player>& player);

  // --- The client's own
  HubEvent<> UserDataChangeEvent;  // gold, energy, level … were renewed: whoever shows them follows
  HubEvent<> PushSoundChangeEvent{"广播 游戏声音修改事件"};
  HubEvent<> PushHideHenshinModelEvent;   // a pop-up covers the 3D models below it
  HubEvent<> PushShowHenshinModelEvent;   // and is gone
  HubEvent<> PushHideEasySmallViewEvent;  // the charge screen covers small pop-ups
  HubEvent<> PushShowEasySmallViewEvent;

  void sendUserDataChangeEvent() { UserDataChangeEvent(); }
  void sendSoundChangeEvent() { PushSoundChangeEvent(); }
  void hideHenshinModelEvent() { PushHideHenshinModelEvent(); }
  void showHenshinModelEvent() { PushShowHenshinModelEvent(); }
  void hideEasySmallViewEvent() { PushHideEasySmallViewEvent(); }
  void showEasySmallViewEvent() { PushShowEasySmallViewEvent(); }

  bool isNewRole = false;  // whether the character that is being shown as obtained is a new one

  void ForgetPlayer() { isNewRole = false; }  // listeners end with their owners, not with a login

 private:
  void CheckRoleUpdate(const List<PlayerRole>& roles);
};
