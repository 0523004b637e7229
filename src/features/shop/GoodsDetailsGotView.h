#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/UITexture.h"
#include "features/pve/GoodsDetailsGotMoreWipe.h"
#include "ui/EasySmallController.h"
#include "ui/Guard.h"
#include "ui/PropItem.h"

struct GateDefine;
class GoodsDetailsGotView;

// One way to an item: what it is called, and up to two things to do.
class GoodsDetailsItemView : public Component {
 public:
  FIELD(Label, title);
  FIELD(Label, subTitle);
  FIELD(UITexture, spIcon);
  FIELD(SceneObject, headFrame);  // around the head of a gate's last enemy
  FIELD(Button, btn1);
  FIELD(Button, btn2);

  void Init(GoodsDetailsGotView& window, const std::string& module, const std::string& name);
  void InitGate(GoodsDetailsGotView& window, const Rec<GateDefine>& gate, bool elite);
  void ShowPVE();
  HANDLER(OnClick1);
  HANDLER(OnClick2);

 private:
  void ShowTexts(const std::string& name, const std::string& note);
  void Offer(const std::string& caption, Callback<> action);  // on the first button alone
  void OfferSweeping(int maxTime);
  void Sweep(int times);
  void ResetTries();
  void Press(const Callback<>& action);
  void Go();
  void GoToGate();
  void BuyEnergy();

  Ref<GoodsDetailsGotView> superView;
  std::string moduleName;
  int gateId = 0;
  bool isElite = false;
  Callback<> action1, action2;
};

// The window with all ways to one item.
class GoodsDetailsGotView : public EasySmallView {
 public:
  FIELD(Label, lbTitle);
  FIELD(Label, lbExplain);
  FIELD(Label, haveNum);
  FIELD(PropItem, propItem);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, gotFromItem);
  FIELD(GoodsDetailsGotMoreWipe, moreWipe);

  int goodsId = 0, saidToHave = -1;
  Guard isRequesting{0.5};  // a button was just pressed

  void Init(int goodsID);
  void Refresh();  // the rows of gates, after a sweep
  void ClickBack() override;
  void AfterWindowClosed() override;

 private:
  void CreateItem(const std::string& module, const std::string& name);
  void UpdateItemCountInfo();
  GoodsDetailsItemView& AddRow();
  std::vector<Ref<GoodsDetailsItemView>> subItemListView;  // of gates
};
