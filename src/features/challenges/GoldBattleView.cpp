/*
 * Runs a daily challenge whose difficulties share their tries. InitView takes the definition from
 * the controller and asks for the player's progress, and the reply fills the rows, the count and
 * the loot. A row starts a fight, with or without a helper, or a fast battle. The fast battle
 * stays on this screen, so its reply goes through FoughtFast to correct the count before the
 * result is shown.
 */
#include "battle/BattleHooks.h"
#include "battle_screens/BattleStart.h"
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/BattleField.h"
#include "entities/BattlePosInfo.h"
#include "entities/BattleResult.h"
#include "entities/ChallengeDefine.h"
#include "entities/ChallengeInfo.h"
#include "entities/RoleConfig.h"
#include "features/challenges/DifficultyItem.h"
#include "features/challenges/GoldBattleController.h"
#include "features/pve/SweepController.h"
#include "requests/ReqPVEChallenge.h"
#include "ui/HeadIconItem.h"
#include "ui/NewbieGuideView.h"
#include "ui/SoundPlayer.h"
#include "ui/View.h"

class GoldBattleView : public EasyBaseView<GoldBattleController> {
 public:
  FIELD(UITexture, scene);
  FIELD(SceneObject, gateGrid);
  FIELD(SceneObject, gateItem);
  FIELD(SceneObject, propGrid);
  FIELD(SceneObject, propItem);
  FIELD(Label, label_RemaiNum);
  FIELD(SceneObject, advicPanel);
  FIELD(Label, advicInfo);
  FIELD(SceneObject, advicGrid);
  FIELD(SceneObject, headItem);
  FIELD(Label, title);
  HANDLER(OpenAdvic);
  HANDLER(CloseAdvic);

  Rec<ChallengeDefine> challengeDefine;
  // The progress from the last reply. It can be null, and then the rows are drawn without stars
  // and no loot is filled in.
  Rec<ChallengeInfo> ci;
  void InitView() override;
  void GetChallengeInfo(const Rec<ChallengeInfo>& info);
  void FoughtFast();  // uses a try up, as the server has done

 private:
  void ShowAdvised();
  void ShowGates(int count);
  void InitAward();
  void JoinGuide();
};

class GoldBattleItem : public DifficultyItem {
 public:
  HANDLER(OnClickBattle);
  HANDLER(OnClickFastBattle);

  Rec<ChallengeDefine> cd;
  Ref<GoldBattleView> view;
  void Init(int star, int index, const Rec<ChallengeDefine>& cd, GoldBattleView& view);
  // An id of 0 means that no friend helps.
  void FriendHelpBattle(int64_t id);
  void Battle(const Rec<BattlePosInfo>& bpi);
  void FastBattle(const Rec<BattleField>& bf);
};

namespace {
SCREEN(GoldBattleController, GoldBattleView, PrefabAttr("GoldBattle/Prefab_GoldBattle", REMOTE));
COMPONENT(GoldBattleItem);

// Five rows are drawn when the reply holds no progress, ten otherwise. Three stars open the fast
// battle.
constexpr int kGates = 10, kGatesWithoutProgress = 5, kStarsToBeFast = 3;
constexpr int kGoldLesson = 23, kExpLesson = 24;
}  // namespace

// --- The screen

void GoldBattleView::InitView() {
  challengeDefine = GetController()->challengeDefine;
  // Without a definition there is no gate to ask for, and the methods below read it unchecked.
  if (!challengeDefine) return;
  // Stands until the reply brings the real numbers.
  label_RemaiNum->SetText("(每日05:00重置)今日剩余次数 0/0");
  SoundPlayer::PlayBGM("Main_background");
  title->SetText(challengeDefine->name);
  scene->SetPath("pictures/mode_" + challengeDefine->module);
  advicInfo->SetText(challengeDefine->advice);
  ShowAdvised();
  ReqPVEChallenge().QueryChallengeInfo(On(this, &GoldBattleView::GetChallengeInfo), challengeDefine->gateId);
  JoinGuide();
}

void GoldBattleView::ShowAdvised() {
  std::vector<int> ids;
  // Parts that are not numbers are left out: "12,x,15" yields 12 and 15.
  for (const std::string& part : Texts::Split(challengeDefine->roleAdvice, ","))
    if (auto id = Texts::Parse<int>(part)) ids.push_back(*id);
  FillGrid<SceneObject>(advicGrid, headItem, ids, [](SceneObject& row, int id) {
    row.name = std::to_string(id);
    row.GetInChildren<HeadIconItem>()->SetHeadIcon(id);
    // An id without a configuration still gets its head set, but its element and class signs stay
    // as the template has them.
    if (const Rec<RoleConfig> role = XmlSysConfig::GetRoleConfig(id)) {
      row.Child("element")->Get<Sprite>()->SetName("element_" + std::to_string(role->element));
      row.Child("class")->Get<Sprite>()->SetName("class_" + std::to_string(role->roleClass));
    }
  });
}

void GoldBattleView::JoinGuide() {
  // A module other than "Gold" counts as the experience challenge.
  UserInstance::CheckSubGuide(challengeDefine->module == "Gold" ? kGoldLesson : kExpLesson);
  if (NewbieGuideView::Open())
    NewbieGuideView::Join("goldBattleView", this, {{"FriendHelpBattle", [](GoldBattleView* v) {
                                                      // The guide fights in the first row and skips the
                                                      // choice of a helper. It does nothing while no row
                                                      // exists.
                                                      if (auto first = v->gateGrid->GetInChildren<GoldBattleItem>())
                                                        first->FriendHelpBattle(0);
                                                    }}});
}

void GoldBattleView::GetChallengeInfo(const Rec<ChallengeInfo>& info) {
  ci = info;
  // The null case must leave here, since the count and InitAward read ci.
  if (!ci) return ShowGates(kGatesWithoutProgress);
  const int most = challengeDefine->timesLimit;
  label_RemaiNum->SetText(fmt::format("(每日05:00重置)剩余次数 {}/{}", most - ci->times, most));
  ShowGates(kGates);
  InitAward();
}

void GoldBattleView::ShowGates(int count) {
  // Starts with zeros and copies as many stars as both sides have: 10 rows with 3 stored values
  // leave the last 7 at 0.
  std::vector<int> stars(static_cast<size_t>(count));
  for (int i = 0; ci && i < std::min(count, ci->stars.size()); ++i) stars[static_cast<size_t>(i)] = ci->stars[i];
  FillGrid<GoldBattleItem>(gateGrid, gateItem, stars, [this](GoldBattleItem& row, int star, int index) {
    row.Init(star, index, challengeDefine, *this);
  });
}

void GoldBattleView::InitAward() {
  const List<int32_t>& levels = challengeDefine->levelLimits;
  // Walks down from the highest tier to the last one the player has reached. With limits 10, 20,
  // 30 and level 25 it stops at tier 1, which is loots2. Below level 10 it ends at -1, and LootsOf
  // gives an empty list.
  int tier = levels.size() - 1;
  while (tier >= 0 && UserInstance::UserData()->level < levels[tier]) --tier;
  FillGrid<PropItem>(propGrid, propItem, LootsOf(*ci, tier),  // it grows with the player's level
                     [](PropItem& row, const Rec<Award>& award) { row.Show(award); });
}

void GoldBattleView::FoughtFast() {
  // Counted here to spare a new query. It changes the kept record, so ci must have arrived before.
  ++ci->times;
  const int most = challengeDefine->timesLimit;
  label_RemaiNum->SetText(fmt::format("剩余次数 {}/{}", most - ci->times, most));
}

void GoldBattleView::OpenAdvic() { advicPanel->SetActive(true); }
void GoldBattleView::CloseAdvic() { advicPanel->SetActive(false); }

// --- A difficulty

void GoldBattleItem::Init(int star, int difficulty, const Rec<ChallengeDefine>& define, GoldBattleView& from) {
  // Set first, because ShowLeader reads index and the lambda below reads cd.
  index = difficulty, cd = define, view = &from;
  ShowLeader(cd->gateId, index);
  // A row beyond the configured limits shows its name and leader, but its lock and buttons stay as
  // they were in the template.
  if (index >= cd->levelLimits.size()) return;
  const auto open = [this](int difficulty) {
    // The bound matters for index + 1: after the last limit it answers false, so the last row
    // counts as the hardest when it is open.
    return difficulty < cd->levelLimits.size() && UserInstance::UserData()->level >= cd->levelLimits[difficulty];
  };
  ShowOpen(open(index), open(index + 1), star, star >= kStarsToBeFast,
           std::to_string(cd->levelLimits[index]) + "级开启");
}

void GoldBattleItem::OnClickBattle() {
  // When no choice of helper is offered the callback is not awaited, and the fight starts at once
  // without one.
  if (!BattleHooks::ChooseHelper(0, On(this, &GoldBattleItem::FriendHelpBattle))) FriendHelpBattle(0);
}
void GoldBattleItem::FriendHelpBattle(int64_t id) {
  ReqPVEChallenge().StartFight(On(this, &GoldBattleItem::Battle), cd->gateId, index, id);
}
void GoldBattleItem::Battle(const Rec<BattlePosInfo>& bpi) {
  // The gate and the index are the same pair that StartFight was asked with, so the battle matches
  // the line-up it was given.
  BattleStart::Enter({.type = RoleExecuteType::PVE_CHALLENGE, .lineUps = bpi, .gate = cd->gateId, .mode = index});
}

void GoldBattleItem::OnClickFastBattle() {
  // Sends the same gate and index as a fight, but gets a finished battle back instead of a
  // line-up.
  ReqPVEChallenge().Wipe(On(this, &GoldBattleItem::FastBattle), cd->gateId, index);
}
void GoldBattleItem::FastBattle(const Rec<BattleField>& bf) {
  // The remaining tries are put right before the result covers the screen.
  view->FoughtFast();
  GlobalManager::instance->sweepController->GetSweepRetOne(bf, "快速战斗");
}
