#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

struct RingPassiveSkill;
struct RoleLionDataWithAttr;

// One hole of a character's ring, one attribute that may go there, or one slot of the golden lion. How rare an attribute
// is shows in its colours. Looks: the templates UIPrefab/RoleShow/RingHole and RingAttribute.
class RefreshAttrubute : public Component {
 public:
  FIELD(SceneObject, attr);  // what shows for an attribute,
  FIELD(SceneObject, hole);  // and for a hole without one
  FIELD(Label, refreshAttType);
  FIELD(Label, refteshAttNum);
  FIELD(Sprite, refreshLogo);
  FIELD(Sprite, holeIco);
  FIELD(Label, label_enable);
  OPTIONAL(Sprite, bgSprite);
  HANDLER(OnClickBg);

  void Init(const Rec<RingPassiveSkill>& rps);                 // none: nothing is there
  void Init(const Rec<RingPassiveSkill>& rps, int userLevel);  // as rare as it is for a player of that level
  void InitGoldLion(const Rec<RoleLionDataWithAttr>& data, const std::string& color);  // an empty colour: as before

  void SetBgSprite(int index);  // 3 shines, 4 is chosen
  void ResetBg();
  bool IsVeryRare() const { return rarity_ > 5; }
  const Rec<RingPassiveSkill>& RefreshRingPS() const { return skill_; }
  const Rec<RoleLionDataWithAttr>& LionData() const { return lion_; }

  Callback<RefreshAttrubute&> OnClick;

  static bool IsAttribute(const RingPassiveSkill& rps);
  static std::string ValueText(double value);  // "+352", "+12.5%"

 private:
  int BindingUserLevel() const;
  void ShowHole(const char* icon, const std::string& text, int background);
  void ShowAttribute();
  Rec<RingPassiveSkill> skill_;
  Rec<RoleLionDataWithAttr> lion_;
  std::string colour_;
  int rarity_ = 0, userLevel_ = -1, background_ = 1;
};
