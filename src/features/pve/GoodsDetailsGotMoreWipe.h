#pragma once
#include "engine/Field.h"

// A panel that sweeps a normal gate in large counts. It stays open after a sweep.
//   <include template="UIPrefab/Common/MoreWipe" field="moreWipe" active="false"/>
class GoodsDetailsGotMoreWipe : public Component {
 public:
  FIELD(SceneObject, moreWipeExtend);  // the three largest counts
  // The action runs when the list of a sweep is closed.
  void Show(Callback<> action, int gateId, bool isElite);
  HANDLER(CloseWipePanel);
  HANDLER(Wipe10);
  HANDLER(Wipe20);
  HANDLER(Wipe50);
  HANDLER(Wipe100);
  HANDLER(Wipe500);
  HANDLER(Wipe2000);
  HANDLER(Wipe10000);

 private:
  void Wipe(int count);
  void WipeWhenSure(int count);
  void Req(int count);
  bool HasEnergy(int count) const;
  Callback<> action;
  int gateId = 0;
  bool isElite = false;
};
