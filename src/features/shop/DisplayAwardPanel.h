#pragma once
#include "engine/ui/Arrangement.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "ui/PropItem.h"

// One prize of a pool and its chance.
struct Prize {
  int type = 0, goodsId = 0, num = 0;
  float probability = 0;  // percent
  std::string prefixData;
  static std::vector<Prize> CalculatePrizes(std::string_view text);  // "kind,item,count,2.5%[,prefix];…"
};
class LuckyDrawItem : public Component {
 public:
  FIELD(PropItem, propItem);
  FIELD(Label, propName);
  FIELD(Label, probabiliy);
  void Init(const Prize& prize);
};

// All prizes of both pools, with their chances, as the account service tells them.
class DisplayAwardPanel : public Component {
 public:
  FIELD(Label, bigTitle);
  FIELD(ScrollView, scrollView);
  FIELD(Grid, grid);
  FIELD(SceneObject, luckyItem);

  HANDLER(OnOrdPrizesButtonClick);
  HANDLER(OnProPrizesButtonClick);
  HANDLER(OnCloseDiaplayButtonClick);
  void Awake() override;
  void OnEnable() override;

 private:
  Routine GetServerListData();
  void Show(const std::vector<Prize>& prizes, const char* title);
  void AddItemToGrid();  // the next ones, when the end of the list is reached
  void OnDragFinished();
  std::vector<Prize> ord_prizes, pro_prizes;
  const std::vector<Prize>* shown_ = nullptr;
};
