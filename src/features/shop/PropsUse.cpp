/*
 * Carries out the buttons of the chosen thing in the bag. OnClickControlButton takes the code from
 * the button and leads to using, combining, selling or, through Ways, another screen. Use turns
 * away what the player already owns, then chooses the handling by id; ordinary things go through
 * the count panel to the server. Ordinary uses and choice packs both report to GetUsePropResult,
 * which shows the gain and refreshes the bag. The methods read curPack and curItemBase, so a thing
 * must have been chosen before.
 */
#include "config/ItemIds.h"
#include "config/XmlSysConfig.h"
#include "entities/AwardConfig.h"
#include "entities/Combine.h"
#include "entities/DollHouse.h"
#include "entities/DollHouseItem.h"
#include "entities/PetAward.h"
#include "entities/PlayerExtra.h"
#include "entities/RoleGarment.h"
#include "entities/RoleGarmentConf.h"
#include "entities/UseEffect.h"
#include "features/collection/CompoundController.h"
#include "features/collection/GetSingleRoleConroller.h"
#include "features/house/BuyDollHouseController.h"
#include "features/shop/PropsActions.h"
#include "features/shop/PropsView.h"
#include "features/shop/UseSpecialGiftPackController.h"
#include "features/social/chat/UserSpeakController.h"
#include "requests/ReqDollHouse.h"
#include "requests/ReqPack.h"
#include "requests/ReqRole.h"
#include "state/DataHelper.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/GotoHelper.h"
#include "ui/Jumps.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

// What can be done with a thing: it is used or sold here, or the player goes where it is needed.

namespace {
// A code without a caption gets no button in ShowActions. A new code therefore needs an entry
// here, and also one in Ways or a branch in OnClickControlButton to lead somewhere.
const std::unordered_map<std::string, std::string> kCaptions{
    {"USE", "使用"},  {"QUEST", "任务"},     {"COMBINE", "合成"},  {"PVE", "副本"},
    {"ROLE", "角色"}, {"STARPVE", "星座"},   {"PVPGEM", "镶嵌"},   {"PVP", "抢夺"},
    {"SELL", "出售"}, {"HOUSEITEM", "家私"}, {"MAGICSHOP", "契约"}};

// The table is built at the first call. The two lambdas fetch the UIManager at each jump, so they
// do not hold on to the one that existed then.
const Jumps& Ways() {
  static const Jumps ways{{"ROLE", ScreenNamed("RoleController")},
                          {"PVE", ScreenNamed("TranscriptSeasonController")},
                          {"HOUSEITEM", [] { GotoHelper(UIManager::instance().get()).OnClickHouseItem(); }},
                          {"MAGICSHOP", [] { GotoHelper(UIManager::instance().get()).OnClickTenLucky(); }}};
  return ways;
}
const PlayerExtra& Extra() { return *UserInstance::instance->playerExtra; }
}  // namespace

std::string PropsActions::CaptionOf(const std::string& code) {
  const auto known = kCaptions.find(code);
  return known == kCaptions.end() ? "" : known->second;
}

void PropsView::OnClickControlButton(const UiEvent& e) {
  const auto code = e.source->Get<Button>()->Parameter<std::string>();
  // Copied now, so the sale is sent for the thing that was chosen at the tap, whatever curPack is
  // when the count is confirmed.
  const int id = curPack->goodsId;
  if (code == PropsActions::kUse) return Use();
  if (code == PropsActions::kCombine) return GoToCombine();
  if (code != PropsActions::kSell) {
    // Go reports false for a code it has no way for, and the player is told so instead of nothing
    // happening.
    if (!Ways().Go(code)) NoFunctionOnClick();
    return;
  }
  countPanel->Show(curPack, curItemBase->sellGold,
                   On(this, [this, id](int count) { ReqPack().Sold(On(this, &PropsView::SoldResult), id, count); }));
}

void PropsView::SoldResult(bool success) {
  Toast(success ? "出售成功" : "出售失败");
  // A failed sale leaves the bag as it was, so the list is refreshed after a success.
  if (success) UpdateUIData();
}

void PropsView::GoToCombine() {
  const int id = curPack->goodsId;  // of a piece, what it becomes a part of
  // A piece is looked up by the card it belongs to, any other thing by its own id. The recipe
  // screen then opens at that product.
  const int product = curItemBase->itemType == ItemBase::ITEM_TYPE_DEBRIS ? DataHelper::CardOf(id) : id;
  const int category = Global->GetCombineTypeById(product);
  if (category < Combine::CATEGORY_BOOK) return Toast("该道具无法合成!");
  auto recipes = New<CompoundController>();
  recipes->At(category, product);
  GotoHelper(this).OnClickCompound(recipes);
}

// --- Using it

void PropsView::Use() {
  const int id = curPack->goodsId;
  if (IsOwnedAlready()) return;
  if (ItemIds::IsHouseCard(id)) return UseHouseCard();
  if (ItemIds::IsTrialCard(id)) return UseTrialCard();
  if (ItemIds::IsChoicePack(id)) return UseChoicePack();
  if (id == ItemIds::kLoudspeaker) return UseLoudspeaker();
  // Remembered before the request, because the answer may come with the level already raised;
  // ShowObtained compares the two.
  tmpFaceLv = UserInstance::UserData()->faceLevel;
  countPanel->Show(curPack, 0, On(this, [this, id](int count) {
                     ReqPack().Use(On(this, &PropsView::GetUsePropResult), id, count);
                   }));
}

// Besides answering, it shows the reason: the comma runs the toast and then returns true. A caller
// must stop on true without a message of its own.
bool PropsView::IsOwnedAlready() const {
  const int id = curPack->goodsId;
  if (ItemIds::IsGarment(id) && Extra().roleGarmentList.Find([id](auto& g) { return g->garmentId == id; }))
    return Toast("已经拥有当前的时装,不可以重复使用..."), true;
  if (ItemIds::IsFurniture(id) && Extra().houseItemList.Find([id](auto& f) { return f->itemId == id; }))
    return Toast("你已拥有该家私，可以用来给家私升级!"), true;
  if (ItemIds::IsRoleCard(id) && UserInstance::MyRole(ItemIds::RoleOfCard(id)))
    return Toast("您已经拥有该角色了,可以用来给角色升阶哦!"), true;
  return false;
}

void PropsView::UseHouseCard() {
  const List<DollHouse>& houses = Extra().dollHouseList;
  const int mine = houses.empty() ? 0 : houses[0]->addressId, level = ItemIds::LevelOfHouseCard(curPack->goodsId);
  // Houses are taken one level at a time, and no house counts as 0. With house 2, a level 3 card
  // passes, a level 4 card is too early and a level 2 card is already used up; without a house
  // only level 1 passes.
  if (mine + 1 < level) return Toast("娃娃名片使用顺序不对，请使用等级低的名片!!!");
  if (mine + 1 > level) return Toast("已经拥有此娃娃屋，不可以重复使用!!!");
  // Touches the player's data and no member of the view. An empty answer keeps the old list, and
  // show then opens nothing.
  auto keep = [](const List<DollHouse>& all) {
    if (!all.empty()) UserInstance::instance->playerExtra->dollHouseList = all;
  };
  auto show = [this](const List<DollHouse>& all) {
    if (all.empty()) return;
    UpdateUIData();
    Open<BuyDollHouseController>([](auto& house) { house.isUseCards = true; });
  };
  // The request is handed to AskToMove as a callback and not sent here. The id is captured, so a
  // later choice in the bag does not change which card is used.
  auto move = [this, id = curPack->goodsId, keep, show] { ReqDollHouse().UseCard(On(this, keep, show), id); };
  BuyDollHouseController::AskToMove(On(this, move));
}

void PropsView::UseTrialCard() {
  auto ask = [this](bool hasCards, const Rec<ExRoleCardConfig>& card) {
    // Without a card in the answer the panel stays closed. The panel gets UpdateUIData to refresh
    // the bag afterwards.
    if (card) experiencePanel->InitExperi(card, hasCards, On(this, &PropsView::UpdateUIData));
  };
  ReqRole().HasRoleExperience(On(this, ask), curPack->goodsId);
}

void PropsView::UseChoicePack() {
  auto choose = [this](bool found, const Rec<AwardConfig>& config) {
    if (!found) return;
    UseSpecialGiftPackController& packs = *GlobalManager::instance->useSpecialGiftPackController;
    // The controller is shared through GlobalManager, so the callback is set anew before each
    // show; the result then takes the same path as an ordinary use.
    packs.callBackWhitParam = On(this, &PropsView::GetUsePropResult);
    packs.show(config);
  };
  ReqPack().GetAwardConfigInfor(On(this, choose), curPack->goodsId);
}

void PropsView::UseLoudspeaker() { UserSpeakController::ShowInput(On(this, &PropsView::UpdateUIData)); }

// --- What came of it

void PropsView::GetUsePropResult(const List<UseEffect>& effects) {
  // No effect at all means nothing to show or refresh. An effect without awards still refreshes,
  // since the thing may have been used up.
  if (effects.empty()) return;
  if (effects[0]->awards.empty()) Toast("您没有获得任何物品");
  else ShowObtained(*effects[0]);
  UpdateUIData();
}

// Needs at least one award, which GetUsePropResult has checked. The first award decides the form:
// a role, pet or garment gets the single show, everything else the list of awards.
void PropsView::ShowObtained(const UseEffect& effect) {
  const Award& first = *effect.awards[0];
  const bool isHouseItem = effect.type == UseEffect::GET_HOUSE_ITEM;
  auto celebrate = [this, isHouseItem] {
    // Read when the callback runs, not when it is made. If furniture raised the level from 4 to 5,
    // the toast names 5; an unchanged level shows none.
    const int level = UserInstance::UserData()->faceLevel;
    if (isHouseItem && level > tmpFaceLv) Toast(fmt::format("恭喜你颜值等级提升到{}级", level));
  };
  // A garment id without a configuration leaves this null, and the award is then listed like an
  // ordinary one.
  const Rec<RoleGarmentConf> garment =
      ItemIds::IsGarment(first.itemId) ? XmlSysConfig::FindRoleGarmentConfByGarmentId(first.itemId) : nullptr;
  if (first.type != Award::TYPE_ROLE && first.type != Award::TYPE_PET && !garment)
    return ShowAwards(effect.awards, On(this, celebrate));
  OpenWindow<GetSingleRoleConroller>([&](auto& show) {
    // A garment is shown on the role that wears it, so that role's card id replaces the garment's
    // own id.
    show.RoleId = garment ? ItemIds::CardOfRole(garment->roleId) : first.itemId;
    show.roleConf = garment;
    if (first.type == Award::TYPE_PET) show.type = GetSingleType::PET, show.petAward = effect.petAward;
  });
}
