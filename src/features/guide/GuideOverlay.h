#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TapArea.h"
#include "features/guide/GuideScripts.h"
#include "ui/StageView.h"

struct GuiderInfo;

// The newbie guide's layer over all screens. It shows one row at a time: the guide with her words, and a finger on what is
// to be tapped. Taps on it go on (GuideRunner.h).
class GuideOverlay : public Component {
 public:
  FIELD(SceneObject, model);  // the panels: speaking alone, and beside a finger; each also mirrored
  FIELD(SceneObject, model_2);
  FIELD(SceneObject, model2);
  FIELD(SceneObject, model2_2);
  FIELD(StageView, guider);  // she stands on the panel that shows
  FIELD(SceneObject, handbg);
  FIELDS(Sprite, shades);
  FIELD(Sprite, spot);
  FIELD(Sprite, mask);
  FIELD(SceneObject, finger);
  FIELD(SceneObject, hand);
  FIELD(TapArea, fingerBoxColl);
  FIELD(TapArea, bgBoxColl);

  static Ref<GuideOverlay> Instance();
  static Ref<GuideOverlay> Make();  // or the one that is there
  static void Close();

  Callback<> OnClick;  // what a tap does
  void IsDisable(bool takesTaps);
  void SetGuiderInfo();  // shows the row where the player stands; ends what an older one waited for

  // For tests: where a finger that follows the guide taps. None while nothing can be tapped.
  std::optional<glm::vec2> TapHere() const;  // in canvas units

  void Awake() override;
  void LateUpdate() override;

 private:
  Routine Show(Rec<GuiderInfo> row);
  void HoldTaps() const;
  void HideAll();
  void HideWords();
  struct Stand {  // a panel, and its middle on the canvas
    Ref<SceneObject> panel;
    glm::vec2 at;
  };
  void ShowPanel(const GuiderInfo& row);
  Stand FindStand(const GuiderInfo& row) const;
  float Cost(const Stand& stand, const Stand& wished, const std::vector<Box>& seen) const;
  void PlaceFinger(const GuiderInfo& row);
  void Light(const Box& box);
  static bool FillsScreen(const TapArea& target);
  bool Reachable(const TapArea& target) const;
  Ref<TapArea> FindTarget() const;
  bool Lost() const;                       // what is to be tapped is not there
  bool Shown() const;                      // but it is
  bool Waits() const;                      // for it, and says nothing
  Box BoxOf(const TapArea& target) const;  // on the canvas
  void Tapped(bool onFinger);

  Ref<SceneObject> currModel_;
  Rec<GuiderInfo> row_;
  Ref<TapArea> target_;
  const char* targetName_ = "";
  Rec<RoutineRun> showing_;
  bool takesTaps_ = true, armed_ = false;
  bool sought_ = false;   // for as long as a screen takes to open
  bool covered_ = false;  // by another screen, which the player has opened: what is to be tapped, and her words
};
