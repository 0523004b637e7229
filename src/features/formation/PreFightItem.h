#pragma once
#include "features/formation/DragItem.h"
#include "features/formation/RoleHead.h"

// A free character in the list of the line-up.
class PreFightItem : public DragItem {
 public:
  FIELD(RoleHead, head);

  int RoleId = 0;
  int sigleNum = 0;  // her index among the characters

  void Init(const PlayerRole& role, int index);
  HANDLER(OnClickCurRole);

 protected:
  int Model() const override { return RoleId; }
  bool MayStart() override;
  bool FarEnough(const Pointer& pointer) const override;
  void Dropped(int place) override;
  void NotPulled() override;
};
