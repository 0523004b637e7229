/*
 * Runs a tab with two pages, one for Lingxi power and one for the golden lion, of which one is
 * shown at a time. A Lingxi step goes to the server, its answer sets off a query for the figures
 * of her new level, and the difference from the figures kept before is shown as the gain. On the
 * lion page the levels kept before an upgrade are compared with those in the answer, to find the
 * slot that has changed. Changes of the bag or of the user data only redraw the costs of the open
 * page, and whether jinShiRoot is active decides which page that is.
 */
#include "assets/SoundLoaders.h"
#include "config/DbUtil.h"
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "entities/FuncMall.h"
#include "entities/PlayerRole.h"
#include "entities/PlayerRoleAttr.h"
#include "entities/RoleConfig.h"
#include "entities/RoleLionData.h"
#include "entities/RoleLionDataWithAttr.h"
#include "entities/RoleStrengthenConf.h"
#include "features/characters/Growth.h"
#include "features/characters/RefreshAttrubute.h"
#include "features/characters/RoleLevelUpPanel.h"
#include "features/characters/RoleShowView.h"
#include "requests/ReqRoleStrengthen.h"
#include "state/EventController.h"
#include "state/GameTool.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/CommTipsController.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/ScreenNamed.h"
#include "ui/TabButton.h"

// Strengthening, for characters of level 100 and more: level by level with Lingxi power, and three slots of the golden
// lion, of which the server chooses the one that grows.
class IntensifyView : public RoleTab {
 public:
  FIELD(SceneObject, linXiRoot);
  FIELD(SceneObject, jinShiRoot);
  FIELD(TabButton, linXiTabButton);
  FIELD(TabButton, jinShiTabButton);
  FIELD(RoleLevelUpPanel, levelUpPanel);
  // Lingxi
  FIELD(SceneObject, AttrbutePanel);
  FIELD(SceneObject, UpLevelPanel);
  FIELD(SceneObject, MaxPhasePanel);
  FIELD(SceneObject, noOpen);
  FIELD(Label, lbCurrentLevel);
  FIELD(Label, lbNextLevel);
  FIELD(Label, lbMaxLevel);
  FIELDS(Label, currentAttrbuteList);
  FIELDS(Label, nextAttrbuteList);
  FIELDS(Label, maxAttrbuteList);
  FIELD(PropItem, starItem);
  FIELD(PropItem, elementItem);
  FIELD(PropItem, powerItem);
  FIELD(Label, strongCost);
  HANDLER(onClickStrong);
  HANDLER(onClickStrongAll);
  HANDLER(onClickGainPower);
  // The golden lion
  FIELDS(RefreshAttrubute, goldLionAttrbuteList);  // three slots, and what comes from her other levels
  FIELDS(Label, lionAttributes);                   // of the chosen row
  FIELD(Label, strongLevelLabel);
  FIELD(Label, goldLionTips);
  FIELD(PropItem, goldLionStarItem);
  FIELD(PropItem, goldLionElementItem);
  FIELD(PropItem, goldLionPowerItem);
  FIELD(Label, goldLionStrongCost);
  HANDLER(OnClickLionUpgrade);
  HANDLER(OnClickLionTips);

  void Awake() override;
  // The panel of gains is closed together with the tab, so that it does not outlast the character
  // it speaks of.
  void OnDisable() override { levelUpPanel->OnClickClose(); }
  StaticModelController::Resource TopBar() const override {
    return jinShiRoot->ActiveSelf() ? StaticModelController::LIONPOWER : StaticModelController::LINGXIPOWER;
  }

 protected:
  void Show() override;

 private:
  // OPEN puts up two panels, the attributes and the cost of a step, while MAX and UNOPENED put up
  // one each.
  enum OpenState { UNOPENED, OPEN, MAX };
  void ShowPage(bool lion);
  void InitLinXiPage();
  void InitJinShiPage();
  void setPanelView(OpenState state);
  void DoRefresh();
  void DoRefreshLinXi(const PlayerRole& role);
  void DoRefreshLion(const PlayerRole& role);
  void QueryBaseInfo();
  void initRoleAttributeInfo(const List<RoleStrengthenConf>& rows);
  bool CanStrong();
  void Strong(bool all);
  void CallBackLevlUp();
  void ShowStep(const RoleStrengthenConf& before, const RoleStrengthenConf& now);
  Routine ShowGains(std::function<void()> show);
  void OnLionInfoUpdate(const List<RoleLionDataWithAttr>& slots, const Rec<RoleLionDataWithAttr>& levels,
                        const std::string& tips);
  void OnClickLionSlot(RefreshAttrubute& row);
  void SelectRow(RefreshAttrubute& row);
  void Upgrade();

  List<RoleStrengthenConf> roleStrengthenConfs_;  // of her level and the next one
  Rec<RoleStrengthenConf> raisedFrom_;            // her level before a step, until its figures have come
  // Holds whether both kinds of stones sufficed at the last refresh of the Lingxi page; gold is
  // compared at the click.
  bool isCanStrong_ = false;
  int goldCost_ = 0;
  std::vector<int> lastLionLevel_;  // before an upgrade
  std::string lastLionTips_;
};

namespace {
COMPONENT(IntensifyView);

// The slots are rows 0 to 2, so kSlots is also the index of the fourth row, and
// goldLionAttrbuteList needs at least four entries.
constexpr int kSlots = 3, kLionPower = 97, kLingxiPower = 85;
constexpr const char* kSlotColours[] = {"金", "红", "彩", "-"};
constexpr int kBeads[] = {81, 82, 83, 84}, kBetterBeads[] = {92, 93, 94, 95};  // by element
// Compared with the level she has, not the one she gets: the step from 299 to 300 still takes the
// ordinary bead, the step from 300 to 301 the better one.
constexpr int kBetterFrom = 300;

int StarItem(const PlayerRole& role) { return Growth::StarStoneOf(role.starType); }
int Bead(const PlayerRole& role, bool better) {
  // The clamp keeps the index between 0 and 3. Element 3 gives index 2, so bead 83 or 94; an
  // element of 0 is treated like 1, and one above 4 like 4.
  const int element = std::clamp<int>(role.element, 1, 4) - 1;
  return (better ? kBetterBeads : kBeads)[element];
}
}  // namespace

void IntensifyView::Awake() {
  linXiTabButton->onClick = On(this, [this] { ShowPage(false); });
  jinShiTabButton->onClick = On(this, [this] { ShowPage(true); });
  for (auto& row : goldLionAttrbuteList) row->OnClick = On(this, &IntensifyView::OnClickLionSlot);
  auto& events = *GlobalManager::instance->eventController;
  // Both events end in DoRefresh, which works from what the client already holds and sends no
  // request, so frequent events cost little.
  events.PushPackUpdateEvent.Add(On(this, &IntensifyView::DoRefresh));
  events.UserDataChangeEvent.Add(On(this, &IntensifyView::DoRefresh));
}

void IntensifyView::Show() {
  // A ShowGains that is still waiting would otherwise open its panel for the character just left.
  StopRoutines();
  roleStrengthenConfs_.clear(), raisedFrom_ = nullptr;  // another character's figures are no gains
  ShowPage(false);
}

void IntensifyView::ShowPage(bool lion) {
  // The roots are switched first, because TopBar() reads jinShiRoot to tell which resource belongs
  // above the page.
  linXiRoot->SetActive(!lion), jinShiRoot->SetActive(lion);
  linXiTabButton->SetSelected(!lion), jinShiTabButton->SetSelected(lion);
  StaticModelController::SetLabelState(TopBar());
  // Both init methods count on a role, and InitLinXiPage dereferences it unchecked, so without one
  // the page is switched but not filled.
  if (!Role()) return;
  lion ? InitJinShiPage() : InitLinXiPage();
}

void IntensifyView::DoRefresh() {
  const Rec<PlayerRole> role = Role();
  if (!role) return;
  jinShiRoot->ActiveSelf() ? DoRefreshLion(*role) : DoRefreshLinXi(*role);
}

// --- Lingxi power

void IntensifyView::InitLinXiPage() {
  const Rec<PlayerRole> role = Role();
  // The cost is drawn before the level is checked, so it is up to date whichever panel follows.
  DoRefreshLinXi(*role);
  if (role->level < PlayerRole::ROLE_STRENGTH_OPEN_LEVEL) return setPanelView(UNOPENED);
  setPanelView(OPEN);
  // At strengthening 0 the free step is requested instead of the figures, and CallBackLevlUp then
  // queries them. Right after Show there are no earlier figures to compare with, so this step
  // announces no gain.
  if (role->strengthen) return QueryBaseInfo();
  ReqRoleStrengthen().FreeStrengthenRole(hers(On(this, &IntensifyView::CallBackLevlUp)),
                                         role->roleId);  // the first is free
}

void IntensifyView::setPanelView(OpenState state) {
  AttrbutePanel->SetActive(state == OPEN);
  UpLevelPanel->SetActive(state == OPEN);
  MaxPhasePanel->SetActive(state == MAX);
  noOpen->SetActive(state == UNOPENED);
}

void IntensifyView::DoRefreshLinXi(const PlayerRole& role) {
  // The cost is that of the coming step: strengthening 41 reads row STRENGTH-42. At the maximum
  // the clamp stays on the last row instead of asking for one beyond it.
  const int next = std::clamp(role.strengthen + 1, 1, int(PlayerRole::MAX_STRENGTH));
  const Rec<FuncMall> cost = XmlSysConfig::ShowFuncMall("STRENGTH-" + std::to_string(next));
  const std::vector<int> needs = cost ? Texts::Ints(cost->extra) : std::vector<int>();
  // The row must give four numbers in this order: star stones, beads, power, gold. With fewer, the
  // labels, isCanStrong_ and goldCost_ all keep their former values.
  if (needs.size() < 4) return;
  const bool stars = Growth::ShowMaterial(*starItem, StarItem(role), needs[0]);
  const bool beads = Growth::ShowMaterial(*elementItem, Bead(role, role.strengthen >= kBetterFrom), needs[1]);
  isCanStrong_ = stars && beads;
  powerItem->Show(kLingxiPower);
  powerItem->num->SetText(needs[2]);
  goldCost_ = needs[3];
  strongCost->SetText(GameTool::DisplayValueResource(goldCost_));
}

void IntensifyView::QueryBaseInfo() {
  ReqRoleStrengthen().QueryStrengthenBaseInfo(hers(On(this, &IntensifyView::initRoleAttributeInfo)), playConfig->id);
}

void IntensifyView::initRoleAttributeInfo(const List<RoleStrengthenConf>& rows) {
  // rows[0] is her present level and rows[1] the next. A shorter answer changes nothing, and
  // raisedFrom_ goes on waiting for a complete one.
  if (rows.size() < 2) return;
  roleStrengthenConfs_ = rows;
  // The exchange empties raisedFrom_ while reading it, so one step is announced once, and a query
  // without a step before it announces nothing.
  if (auto before = std::exchange(raisedFrom_, nullptr)) ShowStep(*before, *rows[0]);
  DoRefresh();
  // Two rows of the same level mean that there is no next one, so the last figures stand alone in
  // the panel for the maximum.
  if (rows[0]->level == rows[1]->level) {
    lbMaxLevel->SetText(fmt::format("{}级", int(PlayerRole::MAX_STRENGTH)));
    Growth::Show(maxAttrbuteList, Growth::FourOf(*rows[0]));
    return setPanelView(MAX);
  }
  lbCurrentLevel->SetText(fmt::format("{}级", rows[0]->level)),
      lbNextLevel->SetText(fmt::format("{}级", rows[1]->level));
  Growth::Show(currentAttrbuteList, Growth::FourOf(*rows[0]));
  Growth::Show(nextAttrbuteList, Growth::FourOf(*rows[1]));
  setPanelView(OPEN);
}

bool IntensifyView::CanStrong() {
  // Missing stones are reported before missing gold, so the offer to buy gold comes up only when
  // gold is what is lacking.
  if (!isCanStrong_) return Toast("强化道具不足！"), false;
  if (UserInstance::UserData()->gold >= goldCost_) return true;
  Growth::OfferGold("金币不足，是否前往购买金币？", "前往");
  return false;
}
void IntensifyView::onClickStrong() {
  if (CanStrong()) Strong(false);
}
void IntensifyView::onClickStrongAll() {
  if (!CanStrong()) return;
  // While a guide is running the question is left out and the request goes off directly.
  if (!UserInstance::Guider().IsNotInGuide()) return Strong(true);
  AskOncePerLogin("strengthenAll", "将消耗资源强化到当前可强化的最高等级，是否继续强化？",
                  On(this, [this] { Strong(true); }));
}
void IntensifyView::Strong(bool all) {
  ReqRoleStrengthen().StrengthenRole(hers(On(this, &IntensifyView::CallBackLevlUp)), playConfig->id, all);
}

// What a step has brought is known with the figures of her new level: it may have been several levels at once.
void IntensifyView::CallBackLevlUp() {
  // These rows still describe the level before the step, since DoRefresh does not touch them. They
  // have to be kept now, before the answer to QueryBaseInfo replaces them.
  if (!roleStrengthenConfs_.empty()) raisedFrom_ = roleStrengthenConfs_[0];
  QueryBaseInfo();
}
void IntensifyView::ShowStep(const RoleStrengthenConf& before, const RoleStrengthenConf& now) {
  // Each gain is new minus old: attack 1200 before and 1350 now gives 150, however many levels lie
  // between.
  auto gains = New<PlayerRoleAttr>();
  gains->attack = now.attack - before.attack, gains->defence = now.defend - before.defend;
  gains->speed = now.speed - before.speed, gains->maxhp = now.hp - before.hp;
  // The level is copied and the gains are held by the lambda, because it runs after the waits in
  // ShowGains, when the references passed in here may be gone.
  StartRoutine(ShowGains([this, gains, level = now.level] {
    if (UserInstance::Guider().IsNotInGuide()) levelUpPanel->InitStrongPanel(level, *gains);
  }));
}

// The sound comes at once, her move after one second and the panel after 1.3 seconds. The function
// is taken by value because the routine lives on after its caller has returned.
Routine IntensifyView::ShowGains(std::function<void()> show) {
  GameTool::PlaySoundEffect("uiCommon/RoleLevelUp");
  co_await Seconds(1);
  roleModel->PlayUpLevelSkill();
  co_await Seconds(0.3f);
  show();
}

void IntensifyView::onClickGainPower() { ScreenNamed("GainLingxiPowerController").Open(); }

// --- The golden lion

void IntensifyView::InitJinShiPage() {
  // With no levels kept, the first answer has nothing to be compared with, so opening the page
  // does not look like an upgrade.
  lastLionLevel_.clear(), lastLionTips_.clear();
  DoRefresh();
  ReqRoleStrengthen().QueryLionInfo(hers(On(this, &IntensifyView::OnLionInfoUpdate)), playConfig->id);
}

void IntensifyView::DoRefreshLion(const PlayerRole& role) {
  // The cost goes by her own level, not by that of a slot.
  const Rec<FuncMall> cost = XmlSysConfig::ShowFuncMall("LION-" + std::to_string(role.level));
  const std::vector<int> needs = cost ? Texts::Ints(cost->extra) : std::vector<int>();
  if (needs.size() < 4) return;
  Growth::ShowMaterial(*goldLionStarItem, StarItem(role), needs[0]);
  Growth::ShowMaterial(*goldLionElementItem, Bead(role, true), needs[1]);
  Growth::ShowMaterial(*goldLionPowerItem, kLionPower, needs[2]);
  goldLionStrongCost->SetText(GameTool::DisplayValueResource(needs[3]));
}

// Serves both the opening of the page and an upgrade. With {5, 7, 6} kept and levels 5, 9, 6
// arriving, changed becomes 1: the second row is selected and the gains are played. If nothing
// differs it stays 3, which selects the row for her other levels and plays nothing.
void IntensifyView::OnLionInfoUpdate(const List<RoleLionDataWithAttr>& slots, const Rec<RoleLionDataWithAttr>& levels,
                                     const std::string& tips) {
  lastLionTips_ = tips;
  auto sum = New<PlayerRoleAttr>();
  int changed = kSlots;  // none: the last row is chosen
  for (int i = 0; i < std::min(slots.size(), kSlots); ++i) {
    goldLionAttrbuteList[size_t(i)]->InitGoldLion(slots[i], kSlotColours[i]);
    const PlayerRoleAttr& a = *slots[i]->attr;
    // Only the three slots are added up; the fourth row does not enter the sum that the panel
    // receives.
    sum->attack += a.attack, sum->defence += a.defence, sum->speed += a.speed, sum->maxhp += a.maxhp;
    // The test against kSlots keeps the first slot that differs. When lastLionLevel_ is not empty
    // it holds an entry for each of the three slots, so the index is in range.
    if (changed == kSlots && !lastLionLevel_.empty() && slots[i]->data->lv != lastLionLevel_[size_t(i)]) changed = i;
  }
  goldLionAttrbuteList[kSlots]->InitGoldLion(levels, kSlotColours[kSlots]);
  SelectRow(*goldLionAttrbuteList[size_t(changed)]);
  if (changed < kSlots) StartRoutine(ShowGains([this, sum] { levelUpPanel->InitLionUpPanel(*sum); }));
  strongLevelLabel->SetText(fmt::format("强化等级 = 全装备等级之和 + 全技能等级之和 （当前：{}）", levels->data->lv));
  goldLionTips->SetText(tips);
  DoRefresh();
}

void IntensifyView::OnClickLionSlot(RefreshAttrubute& row) {
  // A row whose data has not come, or whose level is negative, can't be chosen; level 0 can.
  if (row.LionData() && row.LionData()->data->lv >= 0) SelectRow(row);
}
void IntensifyView::SelectRow(RefreshAttrubute& row) {
  // All rows are reset first, so that one alone is marked. The chosen row must have its data, as
  // it is read here unchecked.
  for (auto& other : goldLionAttrbuteList) other->ResetBg();
  row.SetBgSprite(3);
  Growth::Show(lionAttributes, Growth::FourOf(*row.LionData()->attr));
}

void IntensifyView::OnClickLionUpgrade() {
  bool full = true;
  for (int i = 0; i < kSlots; ++i) {
    const auto& slot = goldLionAttrbuteList[size_t(i)]->LionData();
    // Upgrade reads the same three records without a check and relies on this one.
    if (!slot) return;  // they are still on their way
    // Levels 4, 3, 2 make it full, and the question warns that the lowest is replaced. With 4, 0,
    // 2 a slot is still free, and the server's last tips are shown instead.
    full &= slot->data->lv > 0;
  }
  Dialog().Show("提示",
                full ? "本次强化后将替换\n当前最低等级的金狮强化，是否确认操作？" : lastLionTips_ + "\n确认要强化吗？",
                On(this, &IntensifyView::Upgrade), {});
}

void IntensifyView::Upgrade() {
  // The levels are read from the rows before the request goes off, because InitGoldLion gives the
  // rows new data when the answer comes.
  lastLionLevel_.clear();
  for (int i = 0; i < kSlots; ++i) lastLionLevel_.push_back(goldLionAttrbuteList[size_t(i)]->LionData()->data->lv);
  // The answer to an upgrade carries a role and one more record than OnLionInfoUpdate takes; both
  // are dropped here.
  auto raised = [this](const Rec<PlayerRole>&, const List<RoleLionDataWithAttr>& slots,
                       const Rec<RoleLionDataWithAttr>& levels, const Rec<RoleLionDataWithAttr>&,
                       const std::string& tips) {
    roleShow->ShowModelInfo();
    OnLionInfoUpdate(slots, levels, tips);
  };
  ReqRoleStrengthen().LionStrength(hers(On(this, raised)), playConfig->id);
}

void IntensifyView::OnClickLionTips() {
  GlobalManager::instance->commTipsController->ShowCustomTips("97", "金狮强化", DbUtil::LoadText("lionDesc.txt"));
}
