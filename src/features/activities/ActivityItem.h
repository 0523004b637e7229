#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "entities/AwardPack.h"
#include "features/activities/ADPlayHelper.h"
#include "ui/AwardStrip.h"

// A row of awards, as nearly all activities show them: what for, what one gets, and a button that is grey until they can be
// claimed and gives way to a mark once they are taken. Its looks are templates: UIPrefab/Activity/Row, AwardCard.
//   FillGrid<ActivityItem>(grid, goItem, packs, [this](ActivityItem& row, const Rec<AwardPack>& pack) {
//     row.InitItem(std::to_string(pack->id) + "级礼包", "可领取", "加油升级", pack, On(this, &LevelAwards::Claim));
//   });
class ActivityItem : public Component {
 public:
  FIELD(Label, title);
  FIELD(AwardStrip, propIconList);
  OPTIONAL(Label, progressText);
  OPTIONAL(Button, objBtn);
  OPTIONAL(SceneObject, objGetted);     // the mark of what was taken
  OPTIONAL(SceneObject, objCannotGet);  // what stands in the button's place below the target; else the button is grey
  OPTIONAL(SceneObject, adSprite);      // on the button: an advertisement comes first
  OPTIONAL(Label, timeText);            // when it begins
  OPTIONAL(UITexture, replaceBg);       // a picture of what it is about
  OPTIONAL(Sprite, paper);              // bright while there is something to claim

  using Claim = Callback<int>;  // gets the pack's id

  void InitItem(const std::string& titleStr, const std::string& canGet, const std::string& cannotGet,
                const Rec<AwardPack>& awardPack, Claim onclickEvent, bool ads = ADPlayHelper::IsOpen());
  void InitRankItem(const List<Award>& awards, const std::string& strTitle);  // nothing to claim
  // For so many shares, which the pack's id counts by its last two digits. Until then the button shares again.
  void InitItemShare(const std::string& titl, const std::string& canGet, const std::string& cannotGet, int count,
                     bool isGetted, const Rec<AwardPack>& awardPack, Claim onclickEvent);

  // Below the target: the button leads to where that grows.
  void ShowWay(const std::string& text, Callback<> go);

 private:
  void ShowStatus(int status, const std::string& canGet, const std::string& cannotGet, Callback<> claim, bool ads);
  void SetGetBtnStatus(bool status, const std::string& text, Callback<> click);
};
