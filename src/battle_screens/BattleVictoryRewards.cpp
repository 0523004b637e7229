/*
 * Turns the battle result in br_ into what the victory screen shows. ListRewards splits the awards
 * into icons, an apple total and a line of text; ListRoles builds a portrait and an experience bar
 * for each role and keeps the bars in roleProcessList_ until StartBars sets them going.
 * ShowPetAward announces a pet that was won or compares it with the one already owned. Without a
 * result these listings show nothing.
 */
#include "battle/BattleInstance.h"
#include "battle_screens/BattleVictoryView.h"
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "entities/Award.h"
#include "entities/BattleResult.h"
#include "entities/ItemBase.h"
#include "entities/LevelAndExp.h"
#include "entities/PetAward.h"
#include "entities/Player.h"
#include "entities/PlayerPet.h"
#include "entities/RoleConfig.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/PetRoleData.h"
#include "state/UserInstance.h"
#include "ui/HeadIconItem.h"
#include "ui/ScreenNamed.h"
#include "ui/TeamLevelUpController.h"

// What a victory brings: things, three counters, the characters' experience, and perhaps a pet.

namespace {
constexpr int kGuidedPet = 16;

// Cards and furniture shine.
bool Shines(int itemId) { return (itemId >= 3000 && itemId <= 3999) || (itemId >= 9000 && itemId <= 11999); }

// Fights against other players bring nothing, and do not say so.
bool TellsOfNoReward() {
  using enum RoleExecuteType;
  const RoleExecuteType type = BattleInstance::instance->BATTLE_TYPE;
  // The last two tests are ranges, so the A to C kinds must stay next to each other in the enum.
  return type != PVP_PK && type != PVP_FREND_PK && type != PVP_LEAGUE_FRIEND && type != PVP_LEAGUE_DIPLOMATIC &&
         type != PVP_LEAGUE_BOSS && type != PVE_LEAGUE_MINE_MONSTER && type != PVP_LEAGUE_MINE_DEFAULT_TEAM &&
         type != PVP_LEAGUE_MINE_TEAM && (type < SUPER_PVP_A || type > SUPER_PVP_C) &&
         (type < LEAGUE_TRIAL_PVP_A || type > LEAGUE_TRIAL_PVP_C);
}

std::string Names(const List<Award>& all) {  // "家族贡献×120，神兽果实×5"
  std::string text;
  for (const Rec<Award>& award : all) {
    const int kind = award->type == Award::TYPE_APPLE ? Award::TYPE_SCORE : award->type;  // as results tell the arena's
    // Items are found by their own id, everything else by its negated type.
    const Rec<ItemBase> thing = Global->GetItemBaseById(kind == Award::TYPE_ITEM ? award->itemId : -kind);
    // An unknown thing is left out. The comma depends on the text so far, so a skipped first entry
    // leaves none in front.
    if (thing) text += fmt::format("{}{}×{}", text.empty() ? "" : "，", thing->name, award->num);
  }
  return text;
}

// A full value of 0 gives an empty bar and no division by zero; 30 of 120 gives 0.25.
float Part(int exp, int full) { return full > 0 ? static_cast<float>(exp) / static_cast<float>(full) : 0; }

// Copies the pattern item into the grid and switches on the copy; the pattern itself is not
// changed.
template <class T>
Ref<T> AddTo(const Ref<Grid>& grid, const Ref<T>& item) {
  const Ref<T> added = item->Object().Clone(&grid->Object())->template Get<T>();
  added->Object().SetActive(true);
  grid->Reposition();  // what is hidden until later must have its place by then
  return added;
}

void ShowPet(SceneObject& place, const Rec<PlayerPet>& pet, bool isNew) {
  const PetRoleData data(pet);
  place.Child("head")->Get<HeadIconItem>()->SetNpcHeadIcon(data.modelId);
  place.Child("growth")->Get<Label>()->SetText(fmt::format("成长 {}", data.growth));
  place.Child("new")->SetActive(isNew);
  place.SetActive(true);
}
}  // namespace

void BattleVictoryView::ListRewards() {
  if (!br_) return;
  // Gold and experience are not in the award list but count as a reward, so the message about
  // getting nothing stays away.
  bool any = false, counted = br_->gold || br_->exp;
  List<Award> others;  // neither things nor counted
  for (const Rec<Award>& award : br_->list) {
    if (award->type == Award::TYPE_APPLE) totalAppleGold_ += award->num, counted = true;
    else if (award->type != Award::TYPE_ITEM) others.push_back(award);
    // An item without a configuration row gets no icon and does not count as shown.
    if (award->type != Award::TYPE_ITEM || !XmlSysConfig::ItemDict().contains(award->itemId)) continue;
    const Ref<PropItem> item = AddTo<PropItem>(propGrid, propItem);
    item->Object().name += "_" + std::to_string(award->itemId);
    item->Show(award);
    // Not every pattern has a glow, so the child may be null.
    if (const auto glow = item->Object().Child("fx")) glow->SetActive(Shines(award->itemId));
    any = true;
  }
  FitRewards();
  const bool nothing = !any && !counted && others.empty() && TellsOfNoReward();
  // The text only stands in for icons: as soon as one item is shown, the label is left alone.
  if (!any) noAward->SetText(nothing ? "这次没有获得物品" : Names(others));
  awardsHeading->SetActive(any || !noAward->Text().empty());
  // The summary pill is for a screen whose awards panel is hidden, and not for kinds that only
  // replay.
  if (awards->ActiveSelf() || BattleInstance::Type().OnlyReplays()) return;
  const std::string all = Names(br_->list);
  paid->SetText("获得 " + all);
  paidPill->SetActive(!all.empty());
}

// Five have room in a line; more of them are smaller, and many fill two lines.
void BattleVictoryView::FitRewards() {
  constexpr int kFull = 5, kLine = 8, kTwoLines = 10;
  const int count = static_cast<int>(propGrid->Shown().size());
  propGrid->perLine = count <= kLine ? kLine : kTwoLines;
  // Up to 5 items keep size 1, 8 get 0.625, and from 10 on it stays at 0.5.
  const float size = static_cast<float>(kFull) / static_cast<float>(std::clamp(count, kFull, kTwoLines));
  SceneObject& row = propGrid->Object();
  // Keeps the left edge in place while the row shrinks: a cell 100 wide at x 0 has its edge at
  // -50, and at size 0.5 the row moves to -25. The sum expects the unscaled position, so this
  // should run once; a second call would shift a shrunken row again.
  const float edge = row.LocalPosition().x - propGrid->cell.x / 2;
  row.SetLocalScale(size);
  row.SetLocalPosition({edge + size * propGrid->cell.x / 2, row.LocalPosition().y + (count > kLine ? 20.f : 0), 0});
}

void BattleVictoryView::ListRoles() {
  if (!br_) return;
  if (br_->roles.empty()) headExpBar->SetActive(false);  // none where somebody else has fought
  for (const Rec<LevelAndExp>& role : br_->roles) {
    const Ref<UpdateLabelNumer> head = AddTo<UpdateLabelNumer>(roleHeadGrid, roleHeadItem);
    head->headIco->SetPath(GameTool::GetBigHeadIconByItemId(role->roleId));
    // A role without a configuration row keeps the pattern's frame and signs but still gets its
    // level and bar.
    if (const auto row = XmlSysConfig::GetRoleConfig(role->roleId)) {
      const int grade = HeadIconItem::GetIndexByPhase(role->roleId, role->rebirth);
      head->star->SetName(fmt::format("element_{}", row->element));
      head->teyp->SetName(fmt::format("class_{}", row->roleClass));
      head->frame->SetName(fmt::format("sheadframe_0{}", grade));
      head->bg->SetName(fmt::format("headframe_bg_0{}", grade));
    }
    head->Object().Child("level")->Get<Label>()->SetText(fmt::format("Lv.{}", role->newLevel));
    head->Object().Child("upgrade")->SetActive(role->newLevel > role->oldLevel);

    const Ref<UpdateLabelNumer> bar = AddTo<UpdateLabelNumer>(roleProcessGrid, roleProcessItem);
    // Going from 30 of 120 at level 4 to 50 of 200 at level 6 stores 0.25, 0.25 and 2. Without the
    // number of levels the bar would seem not to move.
    bar->nCurValue_Proc = Part(role->oldExp, role->oldFullExp);
    bar->nLastValue_Proc = Part(role->newExp, role->newFullExp);
    bar->level_Proc = role->newLevel - role->oldLevel;
    bar->process_bar->SetValue(0);
    roleProcessList_.push_back(bar);
  }
}
// Needs ListRoles to have run, since the list is empty before that.
void BattleVictoryView::StartBars() {
  for (const Ref<UpdateLabelNumer>& bar : roleProcessList_) bar->isStart_Proc = true;
}

void BattleVictoryView::AddCounter(int64_t amount, int kind) {
  // Zero or less gets no counter, so the grid has no empty places.
  if (amount <= 0) return;
  const Ref<UpdateLabelNumer> counter = AddTo<UpdateLabelNumer>(propGoldGrid, propGoldItem);
  counter->sprite_icon->SetName(std::to_string(-kind));
  counter->label_num->SetText(amount);
  counter->nTotalCnt_Exp = static_cast<float>(amount);
  // For 400 this starts at 20, while the label already holds the full amount.
  counter->nCurCnt_Exp = std::sqrt(counter->nTotalCnt_Exp);
}

// --- A pet

void BattleVictoryView::ShowPetAward() {
  const Rec<PetAward> pet = br_ ? br_->petAward : nullptr;
  if (!pet || !pet->newgot) return;
  // With no older pet there is nothing to compare, so the new one gets its own window. The
  // level-up follows from here, except at step 10 of the pet lesson.
  if (!pet->old) {
    ScreenNamed("GetSingleRoleConroller").With("petAward", pet).With("type", 2).AsWindow().OpenIfThere();
    if (!UserInstance::Guider().IsStep(kGuidedPet, 10)) CheckLevelUp();
    return;
  }
  infoPanel->SetActive(true);
  // The owned pet takes the first place; the new one appears beside it only if it is better.
  ShowPet(*headIcon1, pet->old, false);
  if (pet->isBetter) ShowPet(*headIcon2, pet->newgot, true);
  else headIcon1->SetLocalPosition({0, headIcon1->LocalPosition().y, 0});  // alone
  // The weaker pet is turned into money: the old one under price1, the new one under price2. The
  // price's parent is switched on, so the whole tag appears.
  const Field<Label>& price = pet->isBetter ? price1 : price2;
  price->SetText(pet->money);
  price->Object().Parent()->SetActive(true);
  info->SetText(pet->isBetter ? "恭喜你获得成长度更高的相同灵宠，成长度低灵宠将被换取成金币！"
                              : "灵宠阵容中已有成长度更高的相同灵宠，新灵宠将被换取成金币！");
  mask->SetCollider(false);  // it is to be read first
  Invoke(&BattleVictoryView::LetPetInfoClose, 1);
}
void BattleVictoryView::ClosePetInfo() { infoPanel->SetActive(false); }

// The pop-up remembers the level, so it comes once.
void BattleVictoryView::CheckLevelUp() {
  // Null before a first state was kept, and then nothing pops up. This is a Rec of its own, so it
  // still holds the old player should Show replace OldPlayerData.
  const Rec<Player> before = UserInstance::instance->OldPlayerData;
  const Rec<Player>& now = UserInstance::UserData()->player;
  if (before && before->level < now->level && UserInstance::Guider().IsNotInGuide())
    GlobalManager::instance->teamLevelUpController->Show(before, now);
}
