#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/UITexture.h"

// The bar of the loading screen with the glow that rides on its end, the picture behind it, and tips in turn.
class LoadingPanel : public Component {
 public:
  FIELD(ProgressBar, slider);
  OPTIONAL(Transform, silderEffect);  // the glow
  OPTIONAL(Label, label_tips);
  OPTIONAL(UITexture, loadingBg);
  VALUE(float, baseOffset, -290);  // x of the bar's left end, for the glow

  float BarValue() const { return slider ? slider->Value() : 0; }
  void SetValue(float value);

  std::function<float()> ProgressIndicator;  // asked for the bar's value in every frame, if set

  void Start() override;
  void LateUpdate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void UpdateTips();
};

// For templates that show the loading picture elsewhere.
class LoadingPanelBridge : public Component {
 public:
  FIELD(UITexture, loadingBg);
  void Awake() override;
};
