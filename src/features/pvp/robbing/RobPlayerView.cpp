/*
 * Lists the players who can be robbed of a fragment and starts the robbery. The controller holds
 * the list and whether robbing is open; UpdateCurRobState draws from these, and a refresh writes
 * them and draws again. A robbery takes three steps in a row's item: Query asks whether robbing is
 * open, RequestRob asks for the fight, and StartRob enters the battle. The newbie guide comes in
 * at Query with its own kind of fight.
 */
#include "battle_screens/BattleStart.h"
#include "config/XmlSysConfig.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "entities/DailyInfo.h"
#include "entities/PvpFightInfo.h"
#include "entities/PvpSearch.h"
#include "entities/TinyPlayerRole.h"
#include "entities/VipConst.h"
#include "features/pvp/robbing/RobPlayerController.h"
#include "requests/ReqBattleRob.h"
#include "requests/ReqGuide.h"
#include "requests/ReqPvpSearch.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/HeadInfo.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/NewbieGuideView.h"
#include "ui/Replies.h"
#include "ui/UIManager.h"

class RobPlayerView;

// Somebody who can be robbed, with his team.
class RoleDetailItem : public Component {
 public:
  FIELD(Label, label_tname);
  FIELD(Label, label_tLv);
  FIELD(Label, label_tfight);
  FIELD(Button, button_rob);
  FIELD(SceneObject, hasRob);
  FIELDS(HeadInfo, roleList);
  HANDLER(OnClickRob);

  void Show(const Rec<PvpFightInfo>& victim, RobPlayerView& view);
  // Set before Query and taken back in RequestRob, so it counts for one robbery.
  bool isGuider = false;  // the guide's robbery
  void Query();

 private:
  void RequestRob(bool open, const Rec<PvpSearch>& result);
  void StartRob(bool may, const Rec<BattlePosInfo>& lineUps);
  Rec<PvpFightInfo> pvpFightInfo;
  // Needed to redraw the whole list when robbing turns out to be closed.
  Ref<RobPlayerView> view_;
};

class RobPlayerView : public EasyBaseView<RobPlayerController> {
 public:
  FIELD(SceneObject, grid);
  FIELD(SceneObject, item);
  FIELD(Label, label_robTimes);
  FIELD(SceneObject, container_noTeam);
  HANDLER(OnClickUpdate);

  void InitView() override;
  void UpdateCurRobState();
  void GuiderStartRob();

 private:
  void UpdateRobTime();
  void SearcCallback(bool open, const Rec<PvpSearch>& found);
  bool isRequest = false;  // a refresh is on its way
};
SCREEN(RobPlayerController, RobPlayerView, Window, PrefabAttr("RobPlayer/Prefab_RobDebirs", REMOTE, NEW), NoStaticTop,
       AppearEffect(SHRINK));
namespace {
COMPONENT(RoleDetailItem);

int ExtraRobberies() {
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel);
  // A VIP level without an entry adds nothing.
  return vip ? vip->pvpRevenge : 0;
}
}  // namespace

// Back from a robbery: whoever was robbed is done for today.
void RobPlayerController::DoinitBack(Rec<BaseModel> back) {
  EasyBaseController::DoinitBack(back);
  // There may be no view to refresh. If there is, it searches again, which also brings the new
  // state of the one just robbed.
  if (view) view->OnClickUpdate();
}

void RobPlayerView::InitView() {
  if (NewbieGuideView::Open())
    NewbieGuideView::Join("robPlayerView", this, {{"GuiderStartRob", &RobPlayerView::GuiderStartRob}});
  UpdateCurRobState();
}

void RobPlayerView::UpdateCurRobState() {
  UpdateRobTime();
  const RobPlayerController& c = *GetController();
  // When robbing is closed the list is drawn empty, whatever the controller still holds, and
  // container_noTeam goes along to FillGrid for that case.
  const List<PvpFightInfo> victims = c.isOpen ? c.playerList : List<PvpFightInfo>();
  FillGrid<RoleDetailItem>(
      grid, item, victims, [this](RoleDetailItem& row, const Rec<PvpFightInfo>& victim) { row.Show(victim, *this); },
      container_noTeam);
}

void RobPlayerView::UpdateRobTime() {
  const DailyInfo& today = *UserInstance::DailyInfo();
  // Bought and VIP robberies add to the daily number, and those done are taken off. With 1 bought,
  // 2 from VIP and 3 done, exactly ROB_COUNT_MAX are left.
  const int left = today.robBuyCount + ExtraRobberies() - today.robCount + DailyInfo::ROB_COUNT_MAX;
  // The inner colour marks end before the number of the VIP level, and the outer pair is put
  // around either text below.
  const std::string text =
      left < 1 ? "抢夺次数已用完"
               : fmt::format("今日还可抢夺[ff3000]{}[-][2f2117]次(vip{})", left, UserInstance::UserData()->vipLevel);
  label_robTimes->SetText("[2f2117]" + text + "[-]");
}

void RobPlayerView::OnClickUpdate() {
  // While one refresh is on its way, further taps are dropped. The flag is set in the same step.
  if (std::exchange(isRequest, true)) return;
  auto again = [this] { isRequest = false; };
  // A refused request never reaches SearcCallback, so the refusal has to clear the flag too, or
  // the button would stay dead.
  ReqPvpSearch(WhenRefused(On(this, again))).Search(On(this, &RobPlayerView::SearcCallback), GetController()->goodsId);
}
void RobPlayerView::SearcCallback(bool open, const Rec<PvpSearch>& found) {
  isRequest = false;
  // No result counts as an empty list. List and state are both written before the redraw, which
  // reads them.
  GetController()->playerList = found ? found->fightInfo : List<PvpFightInfo>();
  GetController()->isOpen = open;
  UpdateCurRobState();
}

void RobPlayerView::GuiderStartRob() {
  // The guide takes the first row; with an empty list there is none and nothing happens.
  const Ref<RoleDetailItem> first = grid->GetInChildren<RoleDetailItem>();
  if (!first) return;
  first->isGuider = true;
  first->Query();
}

// --- One of them

void RoleDetailItem::Show(const Rec<PvpFightInfo>& victim, RobPlayerView& view) {
  pvpFightInfo = victim, view_ = Ref<RobPlayerView>(&view);
  label_tname->SetMarkup(false), label_tname->SetText(victim->name);
  label_tLv->SetText("Lv" + std::to_string(victim->level));
  int64_t fighting = 0;
  // The team's strength is the sum of its members, and an empty place counts 0: 300, nobody and
  // 200 give 500.
  for (const Rec<TinyPlayerRole>& role : victim->list) fighting += role ? role->fighting : 0;
  label_tfight->SetText(fighting);
  // Any state other than PVP_STATUS_NOT counts as robbed, and the mark then takes the place of the
  // button.
  const bool robbed = victim->pvpStatus != PvpFightInfo::PVP_STATUS_NOT;
  button_rob->Object().SetActive(!robbed), hasRob->SetActive(robbed);
  for (size_t i = 0; i < roleList.size(); ++i) {
    // A team may be smaller than the row of heads. With two members and three heads the third
    // finds no role and is hidden, so no picture from the layout stays.
    const Rec<TinyPlayerRole> role =
        static_cast<int>(i) < victim->list.size() ? victim->list[static_cast<int>(i)] : nullptr;
    roleList[i]->Object().SetActive(!!role);
    if (role) roleList[i]->Init(role);
  }
}

void RoleDetailItem::OnClickRob() {
  if (UserInstance::DailyInfo()->robCount < ExtraRobberies() + DailyInfo::ROB_COUNT_MAX) return Query();
  // With the robberies used up no request is sent; the player is offered the way to a higher VIP
  // level.
  Dialog().OfferCharge("次数不足", "次数不足", "次数不足了! 增加VIP等级来获得抢夺次数!", "VIP",
                       &GlobalManager::GoToCharget);
}
// Asks anew at each attempt, since robbing may have closed after the list was drawn.
void RoleDetailItem::Query() { ReqPvpSearch().Query(On(this, &RoleDetailItem::RequestRob)); }
void RoleDetailItem::RequestRob(bool open, const Rec<PvpSearch>&) {
  if (!open) {
    // Stored in the controller, because the redraw takes the state from there and then shows an
    // empty list.
    view_->GetController()->isOpen = false;
    return view_->UpdateCurRobState();
  }
  // Both kinds of fight answer to StartRob. The guide's names no opponent; the usual one sends the
  // id of the player in this row.
  if (std::exchange(isGuider, false)) ReqGuide().RobFight(On(this, &RoleDetailItem::StartRob));
  else ReqBattleRob().StartFight(On(this, &RoleDetailItem::StartRob), pvpFightInfo->playerId);
}
void RoleDetailItem::StartRob(bool may, const Rec<BattlePosInfo>& lineUps) {
  // The request can still be turned down here, when the victim has too little of the fragment; the
  // battle is then not entered.
  if (!may) return Toast("该玩家没有足够的道具可以抢夺....");
  BattleStart::Enter({.type = RoleExecuteType::PVP_ROB, .lineUps = lineUps, .opponent = pvpFightInfo});
}
