#pragma once
#include "engine/ui/Label.h"
#include "net/List.h"

struct Award;
struct Mall;

// Buys what is still missing to bring a piece of equipment to a level that the player chooses.
class EquipBuyPanel : public Component {
 public:
  FIELD(Label, levelLabel);
  FIELD(Label, costLabel);
  FIELD(SceneObject, itemGrid);
  FIELD(SceneObject, itemTemplate);
  HANDLER(OnClickConfirm);
  HANDLER(OnClickCancel);
  HANDLER(OnClcikAdd);
  HANDLER(OnClcikAdd10);
  HANDLER(OnClickReduce);

  void Open(int roleId, int type, int level, int most);

 private:
  void Add(int levels);
  void refreshPanel();
  List<Award> Missing() const;
  int CostOf(const Award& item) const;

  List<Mall> malls_;  // the offers, asked for once
  bool isGetMall_ = false;
  int roleId_ = 0, type_ = 0, level_ = 0, most_ = 0;
  int buyLevel_ = 0, cost_ = 0;
  List<Award> items_;  // what is missing
};
