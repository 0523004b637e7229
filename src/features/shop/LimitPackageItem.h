#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "entities/CountDownTimes.h"
#include "entities/GameITN.h"
#include "entities/MallRmbConfig.h"
#include "net/List.h"
#include "ui/AwardStrip.h"

// What the kinds of packages are called, and as what they are ordered.
struct PackageKind {
  int type;
  const char *tab, *icon;
  int buyType;
  static const PackageKind* Of(int type);  // none: packages of that type are not shown
  static int TabOf(int type) {             // two kinds share a tab
    return type == MallRmbConfig::TYPE_EXCLUSIVE_GIFT ? MallRmbConfig::TYPE_UPGRADE_ROLE : type;
  }
};
std::string NameOf(const MallRmbConfig& package);
// The packages of one kind run out together; those of the last kind each for itself.
Rec<CountDownTimes> CountDownOf(const MallRmbConfig& package);

// One package.
class LimitPackageItem : public Component {
 public:
  FIELD(Label, packageName);
  FIELD(Label, price);
  FIELD(AwardStrip, packageAwards);
  FIELD(SceneObject, bought);
  FIELD(SceneObject, btnBuy);
  FIELD(SceneObject, timeLeft);
  FIELD(Label, countDown);

  void init(const Rec<MallRmbConfig>& package, const List<GameITN>& purchases);
  HANDLER(onClickBuyPackage);
  static bool IsBoughtOut(const MallRmbConfig& package, const List<GameITN>& purchases);

 private:
  Rec<MallRmbConfig> mPackage;
};
