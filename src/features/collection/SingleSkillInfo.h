#pragma once
#include "ui/PropItem.h"

struct SkillConst;

// One skill on a character's card: what it does, or from which grade she knows it.
class SingleSkillInfo : public Component {
 public:
  FIELD(Label, label_name);
  FIELD(Label, label_lv);
  FIELD(Label, label_desc);
  FIELD(PropItem, spIcon);
  HANDLER(OnClickSkillInfo);

  void Init(const Rec<SkillConst>& skill, int lv, int place, int rebirth);  // her first to fourth: 0 to 3
  static std::string Description(const SkillConst& skill, int lv);

 private:
  Rec<SkillConst> skillConst;
  int level = 0;
};
