#pragma once
#include "engine/ui/TapArea.h"
#include "ui/EasySmallController.h"

class CommTipsView;
struct SkillConst;

// Tips about one thing: a character, an item, a pet, a skill. A new request takes the place of the open tips, a tap
// beside them closes them. Icons show theirs by themselves; whatever else is tapped names the thing in its parameter:
//   area->parameter = "12,0";                                                     id, kind and, if wanted, where at x
//   area->onClick.Set(On(tips, &CommTipsController::ClickShow));                  tips: commTipsController.get()
class CommTipsController : public EasySmallController<CommTipsView> {
 public:
  enum tipsType { ROLE, PROP, PET };  // a ROLE from 1000 on is an NPC
  void ShowTips(const std::string& key);
  void ClickShow(TapArea& go) { ShowTips(go.Parameter<std::string>()); }
  void Show(TapArea& go, bool pressed) {
    if (pressed) ClickShow(go);
  }
  void ShowItemTips(int itemId);
  void ShowSkillTips(const Rec<SkillConst>& skill, int lv);
  void ShowCustomTips(const std::string& icon, const std::string& name, const std::string& desc);

 private:
  void Open(Callback<CommTipsView&> fill);
};
