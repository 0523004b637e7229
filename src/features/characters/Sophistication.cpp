#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "engine/ui/Toggle.h"
#include "entities/FuncMall.h"
#include "entities/RingPassiveSkill.h"
#include "entities/RoleConfig.h"
#include "features/characters/HelpPanel.h"
#include "features/characters/RefreshAttrubute.h"
#include "features/characters/RoleTab.h"
#include "requests/ReqRoleRing.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"

// A character's ring: its holes hold attributes. A refresh rolls up to four candidates, and one of them is drawn into the
// hole that the player has chosen; then he keeps it, or pays to draw again from those that are left.
class Sophistication : public RoleTab {
 public:
  FIELDS(RefreshAttrubute, haveAttr);  // the holes
  FIELDS(RefreshAttrubute, newAttr);   // the candidates
  FIELD(Label, refreshCoin);
  FIELD(Label, refreshGoden);
  FIELD(SceneObject, label_youngManComeRefresh);  // shows while there are no candidates
  FIELD(HelpPanel, helpPanel);
  FIELD(SceneObject, bottomPanel);
  FIELD(SceneObject, confirmFramePanel);
  FIELD(Label, confirmDes);
  FIELD(Button, btnConfirm);
  FIELD(SceneObject, MaskPanel);
  FIELD(Toggle, fastDrawToggle);
  HANDLER(Refresh);
  HANDLER(OnClickOK);
  HANDLER(OnClickOkBtn);
  HANDLER(OnClickReTryBtn);
  HANDLER(OnTouchHelp);
  HANDLER(OnChangeFastDraw, const UiEvent& e);

  void Awake() override;
  void OnEnable() override;
  void OnDisable() override { interrupted_ = randoming_ || Decides(), Free(); }

 protected:
  void Show() override;

 private:
  void View();
  void GetArribute(const List<RingPassiveSkill>& have, const List<RingPassiveSkill>& random);
  void ShowHoles(const List<RingPassiveSkill>& have);
  void RefreshSkill(const List<RingPassiveSkill>& candidates);
  void SendRefresh();
  void OnClickHole(int hole);
  void Choose(int hole);
  void OnClickLockAttr(int hole);
  void Unlock(int hole);
  void Select();
  void RandomSelect(int index, const List<RingPassiveSkill>& left, const List<RingPassiveSkill>& holes);
  Routine Draw(int index, List<RingPassiveSkill> left, List<RingPassiveSkill> holes);
  void ShowConfirm(bool on);
  bool Decides() const { return confirmFramePanel->ActiveSelf(); }  // keep it, or draw again?
  void Free();
  RefreshAttrubute& Hole(int hole) const { return *haveAttr[static_cast<size_t>(hole)]; }

  List<RingPassiveSkill> left_;  // the candidates after the last draw
  int selected_ = -1;            // the chosen hole
  bool randoming_ = false;       // a draw is being shown
  bool interrupted_ = false;     // the screen was left amid one, or before the player had decided
};

namespace {
COMPONENT(Sophistication);

constexpr int kCandidates = 4, kRounds = 12;  // the light goes round a few times: 12 fits any number of candidates
int Price(const char* key, int number) { return GameTool::GetFuncMallDataByKey(key + std::to_string(number)); }
int DrawPrice(int candidates) { return Price(FuncMall::RING_SELECT, candidates ? kCandidates - candidates : 0); }
}  // namespace

void Sophistication::Awake() {
  for (int i = 0; i < static_cast<int>(haveAttr.size()); ++i) Hole(i).OnClick = On(this, [this, i] { OnClickHole(i); });
}

void Sophistication::Show() {
  Free();
  selected_ = -1;
  RefreshSkill({});
  refreshCoin->SetText(GameTool::DisplayValue(Price(FuncMall::RING_FRESH, UserInstance::UserData()->level / 10)));
  View();
}
void Sophistication::OnEnable() {
  if (std::exchange(interrupted_, false)) View();
}
void Sophistication::View() { ReqRoleRing().View(hers(On(this, &Sophistication::GetArribute)), playConfig->id); }

// What a draw has locked.
void Sophistication::Free() {
  StopRoutines();
  randoming_ = false;
  MaskPanel->SetActive(false);
  ShowConfirm(false);
}
void Sophistication::ShowConfirm(bool on) {
  bottomPanel->SetActive(!on), confirmFramePanel->SetActive(on);
  btnConfirm->SetEnabled(!on);
}

void Sophistication::GetArribute(const List<RingPassiveSkill>& have, const List<RingPassiveSkill>& random) {
  ShowHoles(have);
  RefreshSkill(random);
}
void Sophistication::ShowHoles(const List<RingPassiveSkill>& have) {
  for (int i = 0; i < std::min(have.size(), static_cast<int>(haveAttr.size())); ++i) Hole(i).Init(have[i]);
  if (selected_ >= 0) Hole(selected_).SetBgSprite(4);
}

// --- The holes

void Sophistication::OnClickHole(int hole) {
  if (randoming_ || Decides() || !Hole(hole).RefreshRingPS()) return;  // the next draw is for the same hole
  if (Hole(hole).RefreshRingPS()->effectId == RingPassiveSkill::SKILL_LOCK) OnClickLockAttr(hole);
  else Choose(hole);
}
void Sophistication::Choose(int hole) {
  for (auto& row : haveAttr) row->ResetBg();
  selected_ = hole;
  if (hole >= 0) Hole(hole).SetBgSprite(4);
}

void Sophistication::OnClickLockAttr(int hole) {
  Dialog().Show("确认开启", fmt::format("本次需要消耗{}钻石", Price(FuncMall::RING_DOCK, hole)),
                On(this, [this, hole] { Unlock(hole); }), {});
}
void Sophistication::Unlock(int hole) {
  auto opened = [this, hole](bool done) {
    if (!done) return;
    auto empty = New<RingPassiveSkill>();
    empty->effectId = RingPassiveSkill::SKILL_NONE;
    Hole(hole).Init(empty);
    if (selected_ < 0) Choose(hole);
  };
  ReqRoleRing().Unlock(hers(On(this, opened)), playConfig->id, hole);
}

// --- The candidates

void Sophistication::RefreshSkill(const List<RingPassiveSkill>& candidates) {
  refreshGoden->SetText(DrawPrice(candidates.size()));
  label_youngManComeRefresh->SetActive(candidates.empty());
  for (int i = 0; i < static_cast<int>(newAttr.size()); ++i) {
    RefreshAttrubute& row = *newAttr[static_cast<size_t>(i)];
    row.Object().SetActive(!candidates.empty());
    row.Init(i < candidates.size() ? candidates[i] : nullptr);
  }
}

void Sophistication::Refresh() {
  if (std::ranges::none_of(newAttr, [](auto& row) { return row->RefreshRingPS() && row->IsVeryRare(); }))
    return SendRefresh();
  Dialog().Show("确认刷新", "当前刷新出的属性中有高稀有度的词条，确定要刷掉吗？",
                On(this, &Sophistication::SendRefresh), {});
}
void Sophistication::SendRefresh() {
  auto shown = hers(On(this, &Sophistication::RefreshSkill));
  if (fastDrawToggle->IsOn()) ReqRoleRing().RandomFreshFast(shown, playConfig->id);
  else ReqRoleRing().RandomFresh(shown, playConfig->id);
}

void Sophistication::OnChangeFastDraw(const UiEvent& e) {
  if (e.on) Dialog().Show("快速洗练模式下，如果没有刷出红色词条就自动继续刷新，最大尝试次数不超过20次");
}
void Sophistication::OnTouchHelp() { helpPanel->Open(); }

// --- Drawing one of them

void Sophistication::OnClickOK() {
  if (randoming_) return;
  if (selected_ < 0) return Toast("请选择属性孔!");
  if (label_youngManComeRefresh->ActiveSelf()) return Toast("你还没有刷新呢？！");
  Select();
}

// Until the answer has come everything stays as it is, so a refusal needs no way back.
void Sophistication::Select() {
  auto drawn = [this](int index, const Rec<RingPassiveSkill>&, const List<RingPassiveSkill>& left,
                      const List<RingPassiveSkill>& holes) { RandomSelect(index, left, holes); };
  ReqRoleRing().RandomSelect(hers(On(this, drawn)), playConfig->id, selected_);
}

void Sophistication::RandomSelect(int index, const List<RingPassiveSkill>& left, const List<RingPassiveSkill>& holes) {
  if (index >= 0) StartRoutine(Draw(index, left, holes));
}

// A light runs over the candidates and stops on the one that was drawn.
Routine Sophistication::Draw(int index, List<RingPassiveSkill> left, List<RingPassiveSkill> holes) {
  randoming_ = true;
  if (Decides()) RefreshSkill(left_);  // the one drawn before is out
  ShowConfirm(false);
  btnConfirm->SetEnabled(false);
  MaskPanel->SetActive(true);
  const int candidates = left.size() + 1;
  for (int step = 0; step <= index + kRounds; ++step) {
    co_await Seconds(0.1f);
    for (int i = 0; i < static_cast<int>(newAttr.size()); ++i)
      if (i == step % candidates) newAttr[static_cast<size_t>(i)]->SetBgSprite(3);
      else newAttr[static_cast<size_t>(i)]->ResetBg();
  }
  co_await Seconds(1);
  left_ = left;
  ShowHoles(holes);
  refreshGoden->SetText(DrawPrice(left.size()));
  MaskPanel->SetActive(false);
  randoming_ = false;
  if (left.empty()) {
    OnClickOkBtn();
    co_return;
  }
  confirmDes->SetText(fmt::format("对选中结果满意么不满意可以花{}钻石去除现在的再来一次 ", DrawPrice(left.size())));
  ShowConfirm(true);
}

void Sophistication::OnClickOkBtn() {
  ReqRoleRing().Confirm({}, playConfig->id);
  Choose(-1);
  RefreshSkill({});
  ShowConfirm(false);
}
void Sophistication::OnClickReTryBtn() { Select(); }
