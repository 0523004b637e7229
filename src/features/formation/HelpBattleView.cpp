/*
 * Lets the player choose a helper before a battle. The hook registered here checks whether a
 * choice is possible and opens the pop-up, either with the player's real helpers or with the
 * guide's fixed list. The battle's callback travels from the hook through the controller into the
 * view, which keeps it until a row or the skip button answers through ExtCallBack, with a player
 * id or with 0 for nobody.
 */
#include "battle/AutoClickController.h"
#include "battle/BattleHooks.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "entities/FriendHelpInfo.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/TinyPlayerRole.h"
#include "features/formation/HelpBattleConroller.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/HeadIconItem.h"
#include "ui/MsgToastController.h"
#include "ui/NewbieGuideView.h"
#include "ui/PropItem.h"

class HelpBattleView : public EasySmallView {
 public:
  FIELD(SceneObject, item);
  FIELD(SceneObject, grid);
  Callback<int64_t> callBack;

  HANDLER(ClickSkip);
  void Init(const List<FriendHelpInfo>& list, Callback<int64_t> callBack);
  void ExtCallBack(int64_t playerId);  // answers, once, and closes
};

class HelpBattleItem : public Component {
 public:
  FIELD(Label, name);
  FIELD(Label, fight);
  FIELD(Label, num);  // how often she still helps, or for how long
  FIELD(Label, level);
  FIELD(Sprite, vipSprite);
  FIELD(Sprite, firend);
  FIELD(PropItem, head);

  Ref<HelpBattleView> view;
  Rec<FriendHelpInfo> fhi;
  void Init(const Rec<FriendHelpInfo>& entry, HelpBattleView& view);
  HANDLER(ClickFight);
};

namespace {
POPUP(HelpBattleView, AppearEffect(SHRINK, true));
COMPONENT(HelpBattleItem);

constexpr int kPlaces = 6;

// The negative id alone is not enough, because the guide's entries have one too.
bool IsTrial(const FriendHelpInfo& entry) { return entry.playerId < 0 && entry.lastTime > 0; }

const List<FriendHelpInfo>& Helpers() { return UserInstance::instance->playerExtra->helpList; }

// Those who are rested come first, the strongest in front; somebody on trial heads the list.
List<FriendHelpInfo> GetFriendHelpInfoList() {
  List<FriendHelpInfo> list = Helpers();
  // The pairs sort false before true, then by negated strength: 900 becomes -900 and comes before
  // 500. An entry without a role counts as 0, behind those of its group with positive strength.
  std::ranges::sort(
      list, {}, [](const Rec<FriendHelpInfo>& h) { return std::pair(h->isHelp, h->role ? -h->role->fighting : 0); });
  auto trial = std::ranges::find_if(list, [](auto& h) { return IsTrial(*h); });
  // This swaps and doesn't shift: A, B, trial, C becomes trial, B, A, C, so the strongest takes
  // the place that the trial had. With an empty list nothing is found and the front is not
  // touched.
  if (trial != list.end()) std::swap(*trial, *list.begin());
  return list;
}

// The newbie guide's. It presses the first one.
struct Guided {
  int64_t playerId;
  int head;
  const char* name;
  int roleId, rebirth, fighting, starType;
};
constexpr Guided kGuided[] = {
    {-8, 6, "微妙无名", 5, 0, 927, 9}, {-9, 5, "值钱肯", 6, 0, 927, 1}, {-10, 21, "自由龙二", 21, 5, 1194, 9}};

List<FriendHelpInfo> CreateData(int gateId) {
  constexpr int kLevel = 10;
  // The gate decides who comes first and so whom the guide takes: id -9 at gate 9, id -10 at gate
  // 10, otherwise id -8.
  const std::array order = gateId == 9 ? std::array{1, 0, 2} : gateId == 10 ? std::array{2, 0, 1} : std::array{0, 1, 2};
  List<FriendHelpInfo> list;
  for (int i : order) {
    const Guided& g = kGuided[i];
    auto entry = New<FriendHelpInfo>();
    entry->playerId = g.playerId, entry->name = g.name, entry->head = g.head, entry->level = kLevel;
    entry->role = New<TinyPlayerRole>();
    entry->role->roleId = g.roleId, entry->role->level = kLevel, entry->role->rebirth = g.rebirth;
    entry->role->fighting = g.fighting, entry->role->starType = g.starType;
    list.push_back(entry);
  }
  return list;
}

std::string TimeLeft(int seconds) {
  constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;
  // Only the largest unit is shown, rounded down: 90000 seconds give 1 day, 7199 give 1 hour, and
  // 59 give 0 minutes.
  if (seconds >= kDay) return fmt::format("剩余{}天", seconds / kDay);
  if (seconds < kHour) return fmt::format("剩余{}分", seconds / kMinute);
  return fmt::format("剩余{}时", seconds / kHour);
}

// Battles ask here. False: nobody can help, and nothing is called.
[[maybe_unused]] const bool registered = BattleHooks::ChooseHelper.Set([](int guidedGate, Callback<int64_t> start) {
  if (!HelpBattleConroller::IsHelp() || *AutoClickController::isAutoClick || !UIManager::getGameObject()) return false;
  HelpBattleConroller& helpers = *GlobalManager::instance->helpBattleConroller;
  // Gate 0 means that no guide is running, so the player's own helpers are offered.
  if (guidedGate) helpers.ShowGuider(guidedGate, std::move(start));
  else helpers.Show(std::move(start));
  return true;
});
}  // namespace

// --- The pop-up

bool HelpBattleConroller::IsHelp() {
  const Rec<PlayerExtra>& mine = UserInstance::instance->playerExtra;
  // Only positive ids count as taken places. With six of them nobody else fits in; without player
  // data the answer is also no.
  if (!mine || std::ranges::count_if(mine->playerDefaultRole->rIds, [](int id) { return id > 0; }) >= kPlaces)
    return false;
  return std::ranges::any_of(mine->helpList, [](auto& h) { return !h->isHelp; });
}

void HelpBattleConroller::Show(Callback<int64_t> callBack) { Open(GetFriendHelpInfoList(), std::move(callBack)); }
void HelpBattleConroller::ShowGuider(int gateId, Callback<int64_t> callBack) {
  Open(CreateData(gateId), std::move(callBack));
}

void HelpBattleConroller::Open(List<FriendHelpInfo> list, Callback<int64_t> callBack) {
  if (!UIManager::getGameObject()) return;
  // Applies to the guide's list as well: unless somebody in the player's own list is still free to
  // help, it is not shown and the battle gets 0 at once.
  if (!IsHelp() || *AutoClickController::isAutoClick) return callBack(0);
  // The view arrives later, so the list and the callback are captured by value. The rows are
  // filled before the window is shown.
  CreateViewAysc("HelpBattle/Prefab_HelpBattle", On(this, [this, list, callBack](const Ref<HelpBattleView>& view) {
                   view->Init(list, callBack);
                   ShowWindow();
                 }));
}

void HelpBattleView::Init(const List<FriendHelpInfo>& list, Callback<int64_t> then) {
  callBack = std::move(then);
  FillGrid<HelpBattleItem>(grid, item, list, [this](HelpBattleItem& row, auto& entry) { row.Init(entry, *this); });
  // Joined after the grid is filled, because the guide's step looks for a row in it.
  NewbieGuideView::Join(
      "helpBattle", this,
      {{"ClickFight", [](HelpBattleView* v) { v->grid->GetInChildren<HelpBattleItem>()->ClickFight(); }}});
}
void HelpBattleView::ClickSkip() { ExtCallBack(0); }
void HelpBattleView::ExtCallBack(int64_t playerId) {
  // The callback is taken out before anything else happens, so a second click, or a call during
  // closing, finds none and does nothing. The local copy also keeps it usable after the window has
  // been closed.
  const auto answer = std::exchange(callBack, nullptr);
  if (!answer) return;
  CloseWindow();
  answer(playerId);
}

void HelpBattleItem::Init(const Rec<FriendHelpInfo>& entry, HelpBattleView& from) {
  view = &from, fhi = entry;
  const bool trial = IsTrial(*entry);
  name->SetText(entry->name + (trial ? "体验" : ""));
  level->SetText("Lv." + std::to_string(entry->level));
  vipSprite->SetName(std::to_string(entry->vipLevel));
  // Somebody on trial shows the time left; for the others isHelp turns into 0 or 1 remaining
  // times.
  num->SetText(trial ? TimeLeft(entry->lastTime) : fmt::format("剩余{}次", entry->isHelp ? 0 : 1));
  if (trial) {
    Get<Sprite>()->SetName("tiyanka_border");
    for (const char* part : {"bg", "Vip", "Sprite"})
      if (auto object = Object().Child(part)) object->SetActive(false);
  } else {
    firend->SetName(entry->isFriend ? "friend" : "stranger");
  }
  // Without a role there is no strength or face to read, and those two fields stay as they are.
  if (!entry->role) return;
  fight->SetText(entry->role->fighting);
  head->frameName = "sheadframe_";
  head->InitRoleTexture(entry->role->roleId, HeadIconItem::GetIndexByPhase(0, entry->role->rebirth));
}

// The player's own character on trial may help again and again.
void HelpBattleItem::ClickFight() {
  // A trial's id is negative, so its amount is compared: -1234 matches the player 1234. A refused
  // click leaves the pop-up open and the callback unanswered.
  if (fhi->isHelp && std::abs(fhi->playerId) != UserInstance::UserData()->playerId)
    return Toast("今天已经找过这位小伙伴帮忙了，让别人休息一会嘛 > w < ");
  // The id keeps its sign, so the battle receives -1234 for that trial.
  view->ExtCallBack(fhi->playerId);
}
