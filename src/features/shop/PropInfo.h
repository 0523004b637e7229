#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "entities/GateSimple.h"
#include "entities/ItemBase.h"
#include "entities/Pack.h"
#include "net/List.h"

// What an item is, where it comes from and where it goes, with the ways there. A panel of its own, UIPrefab/Common/PropInfo;
// a tap beside it hides it.
class PropInfo : public Component {
 public:
  FIELD(Sprite, ico);
  FIELD(Label, name);
  FIELD(Label, info);
  FIELD(Label, getWay1);
  FIELD(Label, getWay2);
  FIELD(Label, conWay1);
  FIELD(Label, conWay2);
  FIELD(Label, sell);
  FIELD(Label, useWay);
  FIELD(Button, btnSell);

  void Init(const Rec<Pack>& item);
  HANDLER(GetWay1);
  HANDLER(GetWay2);
  HANDLER(ConsumeWay1);
  HANDLER(ConsumeWay2);
  HANDLER(Hide);

 private:
  void Goto(const std::string& way);
  void GetGate(const List<GateSimple>& gates);
  Rec<Pack> item;
  Rec<ItemBase> ib;
};
