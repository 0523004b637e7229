#pragma once
#include "engine/ui/Button.h"
#include "features/characters/RoleTab.h"
#include "ui/StageView.h"

struct RoleGarmentConf;
struct RoleGarmentMallConf;

// One of a character's garments, worn by her on a small stage.
class FashionCard : public Component {
 public:
  FIELD(StageView, stage);
  FIELD(Label, fishionName);
  FIELD(Label, fishionFace);  // the charm that it brings
  FIELD(Sprite, fishionIsOwn);
  FIELD(SceneObject, price);
  FIELD(SceneObject, diamond);
  FIELD(Label, cost);
  FIELD(Button, buyButton);
  FIELD(Button, changeButton);
  HANDLER(OnClickBuy);
  HANDLER(OnClickChange);

  void Show(class Fashion& tab, const Rec<RoleGarmentConf>& garment, bool has, bool isHave);

 private:
  void initGarmentPriceInfo(const Rec<RoleGarmentMallConf>& offer);
  Ref<Fashion> tab_;
  Rec<RoleGarmentConf> garment_;
};

// The garments that she does not wear, two at a time: bought for diamonds or money, and put on.
class Fashion : public RoleTab {
 public:
  FIELDS(FashionCard, cards);
  FIELD(Label, pageLabel);
  HANDLER(OnClickPageUp);
  HANDLER(OnClickPageDoen);

  void Dress(const RoleGarmentConf& garment);
  void Buy(const RoleGarmentMallConf& offer);
  // By the guide: the second garment of all, without a question.
  void Buy();
  void Dress();
  void SkipWhatIsDone();  // before he was cut off
  void Awake() override;

 protected:
  void Show() override;

 private:
  void ShowGarment();
  void Turn(int pages);
  void BuyForDiamonds(int suit, bool isGuider);
  void buyByRMB(const RoleGarmentMallConf& offer);
  void Bought(bool isGuider);
  Rec<RoleGarmentConf> GuidersGarment() const;

  List<RoleGarmentConf> all_;
  int currPage_ = 0, totalPage_ = 0;
  int faceLevel_ = 0;       // before a purchase
  int orderedGarment_ = 0;  // for money
};
