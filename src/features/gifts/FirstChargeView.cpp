/*
 * Shows the rewards of the first payment with one button that leads either to charging or to the
 * claim. What it does follows from firstCharge in the player's Vip record. Both requests take two
 * callbacks: the first stores the new record, the second draws from it, so the storing has to
 * happen first. After a claim, a character won for good is presented in her own window before the
 * remaining rewards are told.
 */
#include "entities/PlayerExtra.h"
#include "entities/Vip.h"
#include "features/activities/Obtained.h"
#include "features/collection/GetSingleRoleConroller.h"
#include "features/gifts/FirstChargeController.h"
#include "hub/MainGameController.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqOrder.h"
#include "state/DisplayHelper.h"
#include "ui/View.h"

class FirstChargeView : public EasyBaseView<FirstChargeController> {
 public:
  FIELDS(PropItem, awards);
  FIELD(Button, btnCharge);
  FIELD(SceneObject, Geted);
  FIELD(UITexture, textureBlock);
  HANDLER(OnClickCharge);
  void InitView() override;
  void InitData() override;  // he may come back from charging

 private:
  void SetPanel(const List<Award>& list);
  void ShowState();
  void CallBackReceiveFirstCharge(const List<Award>& list);
  void CallBackShowRole();
  List<Award> receiveAward;  // what is told after the character was presented
};
SCREEN(FirstChargeController, FirstChargeView, PrefabAttr("FirstCharge/Prefab_FirstCharge", REMOTE), NoStaticTop,
       AppleIOSLimit);

namespace {
// These are compared directly with Vip's firstCharge, so the order must stay: 0, 1, 2.
enum FirstCharge { NotYet, CanTake, Taken };
constexpr int kOrange = 5;

void Remember(const Rec<Vip>& vip) { UserInstance::instance->playerExtra->vip = vip; }
// Reads through the stored record without a test, so a Vip must be there before anything asks for
// the state.
int State() { return UserInstance::instance->playerExtra->vip->firstCharge; }

// A card that brings a character for some days, or one that brings her for good.
bool IsForDays(int itemId) { return itemId >= 30000 && itemId < 31000; }
// Either kind of card counts. The range for days includes 30000 and ends before 31000; other ids
// count if RoleOfCard finds a character.
bool IsSomebody(const Award& award) { return IsForDays(award.itemId) || RoleOfCard(award.itemId); }
}  // namespace

void FirstChargeView::InitView() {
  textureBlock->mainTextureLaterNoCache(GameTool::GetBigBackground("first_recharge"));
  // A refresh of the charge screens asks for the status again, so the button can change from
  // charging to claiming while this screen is open.
  SessionHooks::RefreshChargeScreens.Add(On(this, &FirstChargeView::InitData));
}
void FirstChargeView::InitData() {
  ReqOrder().QueryFirstChargeAndStatus(On(
      this, [](const List<Award>&, const Rec<Vip>& vip) { Remember(vip); },
      [this](const List<Award>& list) { SetPanel(list); }));
}

void FirstChargeView::SetPanel(const List<Award>& list) {
  for (int i = 0; i < static_cast<int>(awards.size()); ++i) {
    PropItem& slot = *awards[static_cast<size_t>(i)];
    // The number of slots is fixed by the layout. With 4 slots and 3 awards the last slot is
    // hidden; awards beyond the slots are not drawn.
    slot.Object().SetActive(i < list.size());
    if (i >= list.size()) continue;
    slot.Show(list[i]);
    const int role = RoleOfCard(list[i]->itemId);
    // A result of 0 means the award is no character's card, and the slot keeps the usual look that
    // Show gave it.
    if (!role) continue;
    slot.SetChosen(true), slot.SetMarks(true);  // she herself, not her card
    // Comes after Show, because it replaces the picture and the number that were just set.
    slot.InitRoleTexture(role, kOrange), slot.num->SetText("");
  }
  ShowState();
}

// State 0 shows the button for charging, 1 the same button for taking with a red point, and 2
// hides it and shows Geted instead.
void FirstChargeView::ShowState() {
  const int state = State();
  btnCharge->Object().SetActive(state != Taken);
  btnCharge->SetText(state == CanTake ? "领取" : "充点小钱");
  DisplayHelper::ShowRedPoint(&btnCharge->Object(), state == CanTake);
  Geted->SetActive(state == Taken);
}

void FirstChargeView::OnClickCharge() {
  // Taken would also end up here, but ShowState hides the button in that state.
  if (State() != CanTake) return GlobalManager::GoToCharget();
  ReqOrder().ReceiveFirstCharge(On(
      this, [](const List<Award>&, const Rec<Vip>& vip) { Remember(vip); },
      [this](const List<Award>& list) { CallBackReceiveFirstCharge(list); }));
}

// The character comes first, with a show of her own, and then all else.
void FirstChargeView::CallBackReceiveFirstCharge(const List<Award>& list) {
  ShowState();
  receiveAward = list;
  Rec<Award> somebody;
  // If several awards are characters, the last one is chosen, and the others stay in receiveAward.
  for (const Rec<Award>& award : list)
    if (IsSomebody(*award)) somebody = award;
  if (!somebody) return CallBackShowRole();
  receiveAward.Remove(somebody);
  if (IsForDays(somebody->itemId)) return ShowAwards({somebody});
  OpenWindow<GetSingleRoleConroller>([&](auto& show) {
    show.RoleId = somebody->itemId, show.callBack = On(this, &FirstChargeView::CallBackShowRole);
  });
}
// Called at once when there is no character, or as the callback of her window. The list is a
// member so that it is still there by then. If she was the only reward it is empty, and just the
// hub's entry is hidden.
void FirstChargeView::CallBackShowRole() {
  if (!receiveAward.empty()) ShowAwards(receiveAward);
  MainGameController::HideFirstCharge();
}
