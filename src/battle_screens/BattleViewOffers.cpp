/*
 * Puts two questions to the player and hands each answer to a callback that the battle passed in.
 * For pets, CreatePetDate builds the items, OpenSummon decides whether to ask at all, and
 * ChooseSummon ends the question with a pet's id, or 0 for none. A stored order can answer in the
 * player's place, as can the countdown or automatic clicking through OutTime. Reviving and sharing
 * keep their callbacks in the view until a button is pressed.
 */
#include "battle/AutoClickController.h"
#include "battle/BattleHooks.h"
#include "battle/BattleInstance.h"
#include "battle_screens/BattleView.h"
#include "battle_screens/Sharing.h"
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "engine/Preferences.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "entities/PetConfig.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerGuide.h"
#include "entities/PlayerPet.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/Countdown.h"
#include "ui/PetHeadIcon.h"

// What the player is asked in a battle: which pet comes along with the next wave, and whether a lost battle goes on.

namespace {
COMPONENT(BattlePetItem);
constexpr float kTimeToChoose = 30, kWaveComes = 6.5f;
constexpr int kPlaces = 4;          // the chooser shows at least so many
constexpr int kFirstEmpty = 99991;  // the names of empty places sort behind those of pets
// An index into allButtonList, not a count: the fourth button stays usable.
constexpr size_t kUsableWhileChoosing = 3;

// Kinds of battles in which no pet comes along.
bool WithoutPets(RoleExecuteType type) {
  using enum RoleExecuteType;
  // The last test relies on the order of the enumeration: a kind added behind SUPER_PVP_A goes
  // without pets too.
  return type == PVP_PK_REPLAY || type == PVP_REPLAY || type == PVP_MATCH || type >= SUPER_PVP_A;
}
// The player's id is part of the key, so each account on a device has an order of its own.
std::string StoredOrder() {
  return Preferences::GetString(std::to_string(UserInstance::UserData()->playerId) + "PetAutoOnStage");
}
}  // namespace

// --- The chooser's items

void BattlePetItem::Init(const PetInfo* pet, BattleView& view) {
  bv_ = &view;
  emptyBg->SetActive(!pet);
  if (!pet) return;
  const PetConfig& row = *pet->petConfig;
  // Sprite names count from 1 while quality counts from 0: quality 0 takes "sheadframe_01", and 6
  // or more takes "sheadframe_07".
  const int grade = std::min(pet->playerPet->quality, 6);
  petId_ = row.id;
  headIcon->SetPath(GameTool::GetBigHeadIconByItemId(row.modelId));
  frame->SetName(fmt::format("sheadframe_0{}", grade + 1));
  bg->SetName(fmt::format("headframe_bg_0{}", grade + 1));
  levelBg->SetName(PetHeadIcon::GetBgColorName(grade));
  name->SetText(row.name);
  detailInfo->SetText(row.description);
  level->SetText(pet->playerPet->growth);
  // Multiplied in 64 bits, since growth times face level may exceed an int: 50000 times 50000 is
  // 2.5 billion.
  fight->SetText(int64_t{pet->playerPet->growth} * UserInstance::UserData()->faceLevel);
  isBoss->SetActive(row.isBoss != 0);
  element->SetName(fmt::format("element_{}", row.element));
}

void BattlePetItem::Click_Choose() {
  if (IsUsed()) return;
  // The added zero makes the number in the name ten times as large, which moves a used pet back:
  // of four pets, "2" becomes "20" and sorts behind "3" and "4", yet still before the empty
  // places. It shows at the next Reposition, which ShowSummon calls.
  Object().name += "0";
  bv_->ChooseSummon(petId_);
  isUsed->SetActive(true);
}
void BattlePetItem::OnPress(const UiEvent& e) { selectedBg->SetActive(e.on); }

void BattleView::CreatePetDate() {
  // Names are compared as numbers; as text, "10" would come before "9".
  summonGrid->before = [](const SceneObject& a, const SceneObject& b) {
    return std::atoll(a.name.c_str()) < std::atoll(b.name.c_str());
  };
  const Rec<PlayerExtra>& player = UserInstance::instance->playerExtra;
  if (!player || !player->playerDefaultRole) return;
  std::vector<BattlePetItem::PetInfo> offered;
  // A pet that the player doesn't have, or that has no configuration, is dropped here, so the
  // items are numbered without gaps.
  auto offer = [&](const Rec<PlayerPet>& pet) {
    const Rec<PetConfig> row = pet ? XmlSysConfig::FindPetConfigById(pet->petId) : nullptr;
    if (row) offered.push_back({row, pet});
  };
  const List<PlayerPet>& lent = BattleInstance::instance->helpPlayerPet;
  // Lent pets replace the player's own in this kind of battle; if none are lent, his own are
  // offered.
  if (BattleInstance::instance->BATTLE_TYPE == RoleExecuteType::PVE_STARPVE && !lent.empty())
    for (const auto& pet : lent) offer(pet);
  else
    for (int id : player->playerDefaultRole->pIds) offer(player->petList.Find([&](auto& p) { return p->petId == id; }));

  GameTool::DeleteGridChild(&summonGrid->Object());
  petItems_.clear();
  int order = 0;
  // Numbering starts at 1, because a zero appended to "0" would not move a used pet back.
  for (const auto& pet : offered) AddPetItem(&pet, ++order);
  // With two pets the places 2 and 3 are filled up, named 99991 and 100001. Without any pet no
  // empty places are added either.
  for (int place = order; order > 0 && place < kPlaces; ++place)
    AddPetItem(nullptr, kFirstEmpty + 10 * (place - order));
  summonGrid->Reposition();
}
void BattleView::AddPetItem(const BattlePetItem::PetInfo* pet, int order) {
  const Ref<BattlePetItem> item = summonItem->Object().Clone(&summonGrid->Object())->Get<BattlePetItem>();
  item->Object().name = std::to_string(order);
  item->Init(pet, *this);
  petItems_.push_back(item);
}

// --- Choosing

void BattleView::OpenSummon(Callback<int> choose) {
  // Also true for an empty list, so a player without pets is never asked.
  const bool nothingLeft = std::ranges::all_of(petItems_, [](auto& item) { return item->IsUsed(); });
  // Every way out must answer the callback sooner or later; 0 tells that no pet comes.
  if (WithoutPets(BattleInstance::instance->BATTLE_TYPE) || nothingLeft) return choose(0);
  const auto& lessons = UserInstance::instance->localPlayerGuideMirror;
  if (lessons && lessons->radar == 20 && UserInstance::Guider().IsNotInGuide()) {  // after another one's battle
    constexpr int kPets = 16;
    UserInstance::instance->guiderCurrent = nullptr;
    UserInstance::CheckSubGuide(kPets);
  }
  // Asked before the stored order, so that a player in this step of the guide sees the panel even
  // if he has saved an order.
  if (UserInstance::Guider().IsStep(16, 20) && BattleHooks::OpenGuide()) return ShowSummon(choose);  // without haste
  if (FollowStoredOrder(choose)) return;
  // Must come before ShowSummon: with automatic clicking the choice is made inside that call, and
  // ChooseSummon stops the countdown there. Started afterwards, it would run on and could cut the
  // next choice short.
  SummonAddCDTimer();
  ShowSummon(choose);
}

// The player has chosen an order before: one pet for each wave, and none when all were sent.
bool BattleView::FollowStoredOrder(const Callback<int>& choose) {
  const std::string order = StoredOrder();
  // The text is parsed only while no stored pet has been sent; after that the list stays fixed and
  // the index moves on by one for each wave. "12;0;7" gives 12 to the first wave and 7 to the
  // second, as ids below 1 are skipped, and the third wave gets 0.
  if (storedIndex_ == 0) {
    storedPets_.clear();
    for (std::string_view id : Texts::Split(order, ";"))
      if (int pet = 0; FromText(id, pet) && pet > 0) storedPets_.push_back(pet);
  }
  if (storedIndex_ < storedPets_.size()) choose(storedPets_[storedIndex_++]);
  else if (!order.empty()) choose(0);
  else return false;
  return true;
}

void BattleView::ShowSummon(Callback<int> choose) {
  SetButtonEnable(false);
  if (allButtonList.size() > kUsableWhileChoosing) Enable(*allButtonList[kUsableWhileChoosing], true);
  summonGrid->Reposition();
  summonAction_ = std::move(choose);
  // The panel runs at normal speed; ChooseSummon needs the remembered value to set the speed
  // again.
  tempSpeed_ = currSpeed_;
  Clock::SetScale(1);
  summonPanel->SetActive(true);
  // Has to stay last: OutTime chooses at once, and for that the callback and the remembered speed
  // must be in place.
  if (AutoClickController::Runs()) OutTime();
}

void BattleView::SummonAddCDTimer() {
  Countdown::For(summonTime, kTimeToChoose, On(this, &BattleView::OutTime),
                 [](TimeSpan left) { return std::to_string(left.Seconds()) + "s.."; });
}

void BattleView::OutTime() {
  // Once a choice has been made there is no callback left, and a late call does nothing.
  if (!summonAction_) return;
  // The loop never goes round twice: it clicks the first shown item as the player would, and
  // returns.
  for (const Ref<SceneObject>& child : summonGrid->Shown())  // sorted: the first one is still there
    return child->Get<BattlePetItem>()->Click_Choose();
}

void BattleView::ChooseSummon(int summonId) {
  Countdown::Stop(summonTime);
  // The member is emptied before the callback runs, so the same question can't be answered twice,
  // and a new question asked from within the callback is not lost.
  const Callback<int> choose = std::exchange(summonAction_, {});
  summonPanel->SetActive(false);
  SetButtonEnable(false);
  // Only whole speeds are set here: 1.5 becomes 1, while 2 stays 2.
  ReSetSpeed(std::floor(tempSpeed_));  // the player's own one comes back with the wave
  choose(summonId);
  WatchWave(kWaveComes);
}
void BattleView::CloseSummon() { ChooseSummon(0); }

// --- A lost battle may go on

void BattleView::OpenRevive(Callback<> goOn, Callback<> giveUp) {
  reviveGoOn_ = std::move(goOn);
  reviveGiveUp_ = std::move(giveUp);
  // Opening this panel also ends automatic clicking, and nothing here turns it on again.
  revivePanel->SetActive(true);
  *AutoClickController::isAutoClick = false;
}
// The panel stays open on this path; only giving up closes it here.
void BattleView::OnClick_ReviveGoOn() { reviveGoOn_(); }
void BattleView::OnClick_CloseRevive() {
  revivePanel->SetActive(false);
  reviveGiveUp_();
}

void BattleView::OpenShare(Callback<> goOn) {
  shareGoOn_ = std::move(goOn);
  share_Btn->SetActive(Global->ShareEnable());
}
void BattleView::OnClick_ShareToGoOn() {
  // The button goes as soon as the share returns, but the battle goes on later, when Sharing has
  // seen a connection.
  Sharing::Start(On(this, [this] { share_Btn->SetActive(false); }), On(this, [this] { shareGoOn_(); }));
}
