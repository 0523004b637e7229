/*
 * Lists a character's garments two to a page without the one she wears, and lets the player put an
 * owned one on or buy another. Fashion holds the list and sends the requests; a FashionCard draws
 * one garment and hands its taps back to the tab. Show builds the list and must come before paging
 * or the guide's calls, which read all_. Both ways of paying note the face level first and end in
 * Bought, which redraws the cards and compares it.
 */
#include "features/characters/Fashion.h"

#include "assets/FashionModels.h"
#include "boot/platform/VqSDKController.h"
#include "config/XmlSysConfig.h"
#include "entities/Mall.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "entities/RoleGarment.h"
#include "entities/RoleGarmentConf.h"
#include "entities/RoleGarmentMallConf.h"
#include "features/characters/ControlModelQuad.h"
#include "features/characters/RoleShowView.h"
#include "features/social/profile/FaceChangeController.h"
#include "hub/MainGameController.h"
#include "requests/PushDefault.h"
#include "requests/ReqRole.h"
#include "requests/ReqRoleGarment.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/ModelAnchor.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

namespace {
COMPONENT(FashionCard);
COMPONENT(Fashion);

constexpr int kCards = 2, kNotForSale = 9000;  // yuan: beyond this a garment comes from events only
const char* const kFromEvents = "限定活动获取";

bool Has(int garmentId) {
  return static_cast<bool>(UserInstance::instance->playerExtra->roleGarmentList.Find(
      [=](auto& own) { return own->garmentId == garmentId; }));
}
}  // namespace

// --- A card

void FashionCard::Show(Fashion& tab, const Rec<RoleGarmentConf>& garment, bool has, bool isHave) {
  tab_ = &tab, garment_ = garment;
  Object().SetActive(static_cast<bool>(garment));
  if (!garment) return;
  fishionName->SetText(garment->name);
  fishionFace->SetText(fmt::format("+{}", garment->face));
  fishionIsOwn->SetName(has ? "have" : "Did not have");
  // The order matters: this call switches the price and the buy button by the offer alone, and the
  // lines after it then hide them where has is set or isHave is not.
  initGarmentPriceInfo(UserInstance::GetRoleGarmentMallConfById(garment->garmentId));
  if (has) price->SetActive(false);
  changeButton->Object().SetActive(has && isHave);
  if (has || !isHave) buyButton->Object().SetActive(false);
  ModelAnchor::Show(
      stage->Place(),
      {.path = GameTool::GetRoleModelPath(FashionModels::GetGarmentModleName(*garment)),
       .fallbacks = {GameTool::GetRoleModelPath(fmt::format("M{}", garment->roleId)), GameTool::GetRoleModelPath("M2")},
       .angles = {0, 0, 0}},
      [tab = tab_, role = garment->roleId](SceneObject& model) {
        if (tab) tab->StartRoutine(tab->roleModel->CopyAnimator(&model, role));
        if (auto effect = model.Child("effect"))
          if (auto quad = effect->Get<ControlModelQuad>()) quad->ActiveQuad();
      });
}

// Without an offer, or with rmb above 9000, the events text shows and there is no buy button. With
// rmb 0 the diamond price shows; with rmb 68 it is ￥68 and a button while charging is open,
// otherwise a text that it comes soon and no button.
void FashionCard::initGarmentPriceInfo(const Rec<RoleGarmentMallConf>& offer) {
  const bool forDiamonds = offer && offer->rmb < 1;
  const bool forMoney = offer && !forDiamonds && offer->rmb <= kNotForSale;
  price->SetActive(true), diamond->SetActive(forDiamonds);
  cost->SetText(forDiamonds            ? std::to_string(offer->diamond)
                : !forMoney            ? kFromEvents
                : Global->ShowCharge() ? fmt::format("￥{}", offer->rmb)
                                       : "即将上线");
  buyButton->Object().SetActive(forDiamonds || (forMoney && Global->ShowCharge()));
}

void FashionCard::OnClickBuy() {
  if (auto offer = UserInstance::GetRoleGarmentMallConfById(garment_->garmentId)) tab_->Buy(*offer);
}
void FashionCard::OnClickChange() { tab_->Dress(*garment_); }

// --- The tab

void Fashion::Awake() {
  // Purchases for money end here and not in a reply; a push for another garment, or while the tab
  // is not showing, is passed over.
  PushDefault().PushBuyRoleGarmentSuccess(On(this, [this](int garmentId) {
    if (garmentId == orderedGarment_ && Shows()) Bought(false);
  }));
}

void Fashion::Show() {
  all_.clear();
  for (auto& row : XmlSysConfig::FindRoleGarmentSuits(playConfig->id))
    if (row->display == RoleGarmentConf::VISIBLE) all_.push_back(row);
  // With one worn, n garments leave n - 1 to show, and n / 2 rounded down is just enough pages: 4
  // leave 3 on 2 pages, 5 leave 4 on 2.
  totalPage_ = all_.size() / kCards;  // one of them is worn
  currPage_ = 0;
  // The offers are asked for only while the player's list of them is empty; the reply stores them
  // before it draws, as the cards read their prices from there.
  if (!UserInstance::instance->RoleGarmentMallConfList.empty()) return ShowGarment();
  ReqRoleGarment().QuerayMallGarment(hers(On(this, &UserInstance::SetRoleGarmentMallConfList, &Fashion::ShowGarment)));
}

void Fashion::ShowGarment() {
  const Rec<PlayerRole> role = Role();
  const int worn = role ? role->suit : 0;
  List<RoleGarmentConf> others;
  for (auto& row : all_)
    if (row->suit != worn) others.push_back(row);
  for (int i = 0; i < static_cast<int>(cards.size()); ++i) {
    // On page index 1, card 1 is place 3; a place past the end gives a null garment, on which the
    // card hides itself.
    const int place = currPage_ * kCards + i;
    auto garment = place < others.size() ? others[place] : nullptr;
    cards[static_cast<size_t>(i)]->Show(*this, garment, garment && Has(garment->garmentId), isHave);
  }
  pageLabel->SetText(fmt::format("{}/{}", currPage_ + 1, totalPage_));
}

void Fashion::OnClickPageUp() { Turn(-1); }
void Fashion::OnClickPageDoen() { Turn(1); }
void Fashion::Turn(int pages) {
  // An empty list has no pages, and the remainder below would divide by zero.
  if (!totalPage_ || !roleShow->clicks.Pass()) return;
  // Adding totalPage_ keeps the sum from going negative: one back from page 0 of 3 gives (0 - 1 +
  // 3) % 3 = 2, the last.
  currPage_ = (currPage_ + pages + totalPage_) % totalPage_;
  ShowGarment();
}

// --- Putting one on

void Fashion::Dress(const RoleGarmentConf& garment) {
  auto state = [](const List<RoleGarment>& owned) { UserInstance::instance->playerExtra->roleGarmentList = owned; };
  auto view = [this] {
    roleShow->SetModel();
    ShowGarment();
    MainGameController::ReloadTeamResources();  // she may stand on the hub's stage
  };
  ReqRoleGarment().Dressing(hers(On(this, state, view)), playConfig->id, garment.garmentId);
}

// --- Buying one

void Fashion::Buy(const RoleGarmentMallConf& offer) {
  if (offer.rmb > 0) return Global->ShowCharge() ? buyByRMB(offer) : Toast("敬请期待");
  auto garment = XmlSysConfig::FindRoleGarmentConfByGarmentId(offer.garmentId);
  // The answer comes later, so the dialog keeps the suit number and not the reference to the
  // offer.
  Dialog().Show("", fmt::format("花费{}钻石购买时装", offer.diamond),
                On(this, [this, suit = garment->suit] { BuyForDiamonds(suit, false); }), {});
}

void Fashion::BuyForDiamonds(int suit, bool isGuider) {
  faceLevel_ = UserInstance::UserData()->faceLevel;
  ReqRole().BuyRoleGarment(hers(On(this, [this, isGuider] { Bought(isGuider); })), playConfig->id, suit);
}

// The server delivers by the extra text and pushes what was bought.
void Fashion::buyByRMB(const RoleGarmentMallConf& offer) {
  faceLevel_ = UserInstance::UserData()->faceLevel;
  // Awake compares the pushed garment with this number, so it is set before the order goes out.
  orderedGarment_ = offer.garmentId;
  auto mall = New<Mall>();
  mall->mallId = offer.mallId, mall->cost = offer.rmb;
  if (auto garment = XmlSysConfig::FindRoleGarmentConfByGarmentId(offer.garmentId)) mall->name = garment->name;
  VqSDKController::ins()->RequestCreateOrder(mall, offer.mallId, offer.rmb, fmt::format("10,9,{}", offer.garmentId),
                                             {});
}

void Fashion::Bought(bool isGuider) {
  ShowGarment();
  if (UserInstance::UserData()->faceLevel == faceLevel_) return;
  Open<FaceChangeController>([&](auto& risen) { risen.beforeLv = faceLevel_, risen.isGuider = isGuider; });
}

// --- The guide's lesson

Rec<RoleGarmentConf> Fashion::GuidersGarment() const { return all_.size() > 1 ? all_[1] : nullptr; }
void Fashion::Buy() {
  if (auto garment = GuidersGarment()) BuyForDiamonds(garment->suit, true);
}
void Fashion::Dress() {
  if (auto garment = GuidersGarment()) Dress(*garment);
}
// Does nothing until the garment is owned; then whether she wears it decides between the two
// jumps.
void Fashion::SkipWhatIsDone() {
  const Rec<RoleGarmentConf> garment = GuidersGarment();
  if (!garment || !Has(garment->garmentId)) return;
  const Rec<PlayerRole> role = Role();
  if (role && role->suit == garment->suit) UserInstance::Guider().ForceNext(9, 0, 1);  // home
  else UserInstance::Guider().ForceNext(8, 7, 0);                                      // she puts it on
}
