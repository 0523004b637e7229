/*
 * Fills one row of the package shop and orders the package when its button is pressed. The table
 * of kinds gives each type its tab, icon and order type, and the names and countdowns worked out
 * here also serve the screen and the announcement of packages. A row whose time runs out tells the
 * screen around it, which then rebuilds its tabs and list.
 */
#include "features/shop/LimitPackageItem.h"

#include "boot/platform/VqSDKController.h"
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/Mall.h"
#include "entities/RoleConfig.h"
#include "features/activities/ActivityMgr.h"
#include "features/shop/LimitTimePackageView.h"
#include "ui/Countdown.h"

namespace {
COMPONENT(LimitPackageItem);

using M = MallRmbConfig;
// The last two kinds look alike because they share a tab, yet they are ordered under different
// types.
constexpr PackageKind kKinds[] = {
    {M::TYPE_FIGHTING, "战力祝福", "sword", M::BUY_TYPE_FIGHTING},
    {M::TYPE_GOLD, "金币祝福", "star-circle", M::BUY_TYPE_GOLD},
    {M::TYPE_ENERGY, "体力祝福", "flash", M::BUY_TYPE_ENERGY},
    {M::TYPE_ROLE_CARD, "角色祝福", "face", M::BUY_TYPE_ROLE_CARD},
    {M::TYPE_START_CARD, "星座祝福", "star-half", M::BUY_TYPE_START_CARD},
    {M::TYPE_UPGRADE_ROLE, "专属祝福", "auto-fix", M::BUY_TYPE_UPGRADE_ROLE},
    {M::TYPE_EXCLUSIVE_GIFT, "专属祝福", "auto-fix", M::BUY_TYPE_EXCLUSIVE_GIFT},
};

constexpr float kFaded = 0.55f;  // what was bought
}  // namespace

// Reads the times last stored in ActivityMgr, so these must be refreshed first. Null means that no
// end is known, and callers then start no countdown.
Rec<CountDownTimes> CountDownOf(const M& package) {
  return ActivityMgr->countDownTimes.Find([&](auto& time) {
    return package.type == M::TYPE_EXCLUSIVE_GIFT ? time->id == package.id : time->type == package.type;
  });
}

const PackageKind* PackageKind::Of(int type) {
  auto kind = std::ranges::find(kKinds, type, &PackageKind::type);
  return kind == std::end(kKinds) ? nullptr : kind;
}

// An exclusive gift brings its own name, and a role's package takes the role's, or just "专属礼包" if
// the role is not found. The rest add "礼包" to their tab, so gold gives "金币祝福礼包".
std::string NameOf(const M& package) {
  if (package.type == M::TYPE_EXCLUSIVE_GIFT) return package.secondExtral;
  if (package.type != M::TYPE_UPGRADE_ROLE) return std::string(PackageKind::Of(package.type)->tab) + "礼包";
  const auto role = package.roleId > 0 ? XmlSysConfig::FindRole(package.roleId) : nullptr;
  return (role ? role->name : "") + "专属礼包";
}

bool LimitPackageItem::IsBoughtOut(const M& package, const List<GameITN>& purchases) {
  const Rec<GameITN> made = purchases.Find([&](auto& purchase) { return purchase->id == package.id; });
  // With 3 allowed, 2 purchases leave it on sale and the third ends it; no record means none was
  // bought.
  return made && made->times >= package.times;
}

void LimitPackageItem::init(const Rec<M>& package, const List<GameITN>& purchases) {
  mPackage = package;
  packageName->SetText(NameOf(*package));
  price->SetText(fmt::format("限时抢购 ￥{}", package->price));
  packageAwards->Show(package->award);
  const bool isOut = IsBoughtOut(*package, purchases);
  Get<Sprite>()->SetName(isOut ? "card_got" : "card");
  packageName->SetAlpha(isOut ? kFaded : 1);
  for (auto& icon : packageAwards->Items()) icon->SetAlpha(isOut ? kFaded : 1);
  bought->SetActive(isOut), btnBuy->SetActive(!isOut), timeLeft->SetActive(!isOut);
  // A bought package has no countdown, and the text is cleared because the row may have shown
  // another package before.
  const Rec<CountDownTimes> end = isOut ? nullptr : CountDownOf(*package);
  if (!end) return countDown->SetText("");
  Ref<LimitTimePackageView> screen = Object().GetInParents<LimitTimePackageView>();
  // The callback belongs to the screen and not to this row, since the refresh it starts fills the
  // rows anew.
  Countdown::Until(countDown, Texts::ParseOr<int64_t>(end->endTime, 0),
                   On(screen.get(), [screen, end] { screen->refreshLimitTimePackageView(end); }));
}

void LimitPackageItem::onClickBuyPackage() {
  auto offer = New<Mall>();
  offer->mallId = mPackage->mallId, offer->cost = mPackage->price, offer->name = NameOf(*mPackage);
  // Order type, package type and package id, in this order and parted by commas.
  const std::string what =
      fmt::format("{},{},{}", PackageKind::Of(mPackage->type)->buyType, mPackage->type, mPackage->id);
  VqSDKController::ins()->RequestCreateOrder(offer, offer->mallId, offer->cost, what, {});
}
