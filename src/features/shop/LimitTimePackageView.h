/*
 * Declares a view with a grid of tabs above a scrollable grid of packages. Both the tab toggles
 * and the chosen tab are keyed by the kind of package.
 */
#pragma once
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "entities/CountDownTimes.h"
#include "entities/GameITN.h"
#include "entities/MallRmbConfig.h"
#include "features/shop/LimitTimePackageController.h"
#include "net/List.h"

class LimitTimePackageView : public EasyBaseView<LimitTimePackageController> {
 public:
  FIELD(SceneObject, tabGrid);
  FIELD(SceneObject, tabItem);
  FIELD(ScrollView, scrollView);
  FIELD(SceneObject, packageGrid);
  FIELD(SceneObject, packageItem);

  void InitView() override;
  HANDLER(onClickTabBtn, const UiEvent& e);
  void refreshLimitTimePackageView(const Rec<CountDownTimes>& over);  // these have run out

 private:
  void reqLimitTimesActivity();
  void ShowTimes(const List<CountDownTimes>& times);
  void initTabBtns();
  void setBtnClickView(int type);
  // packages comes by value, so the method may reorder or trim its own list, while purchases is a
  // const reference.
  void initPanelView(List<MallRmbConfig> packages, const List<GameITN>& purchases);

  std::map<int, Ref<Toggle>> tabBtnInfoDic;  // by the kind of package
  // Starts at -1, before a tab has been chosen.
  int btnType = -1;                          // the chosen one
};
