/*
 * Shows how far loading is, with a bar, a glow at its end and changing tips. SetValue moves bar
 * and glow together, and LateUpdate feeds it from ProgressIndicator if there is one. While the
 * panel is enabled, isLoading in UserInstance is true.
 */
#include "ui/LoadingPanel.h"

#include "config/DbUtil.h"
#include "engine/PerRun.h"
#include "engine/Random.h"
#include "state/UserInstance.h"
#include "ui/LoadingManager.h"

COMPONENT(LoadingPanel);
COMPONENT(LoadingPanelBridge);

namespace {
constexpr float kBarLength = 578;

PerRun<std::vector<std::string>> strTips;

const std::vector<std::string>& Tips() {
  if (strTips->empty()) {
    std::string line;
    // The added line break stores a last line that has none of its own. After "\r\n" the second
    // character finds the line empty, so no empty tip is stored.
    for (char c : DbUtil::LoadText("tips.txt") + "\n")
      if (c != '\r' && c != '\n') line += c;
      else if (!line.empty()) strTips->push_back(std::exchange(line, ""));
  }
  return *strTips;
}
}  // namespace

void LoadingPanel::SetValue(float value) {
  value = std::clamp(value, 0.f, 1.f);
  if (slider) slider->SetValue(value);
  const glm::vec3 glow = silderEffect->LocalPosition();
  // With the default offset of -290 the glow goes from x = -290 at 0 to 578 - 290 = 288 at 1.
  silderEffect->SetLocalPosition({value * kBarLength + baseOffset, glow.y, glow.z});
}

void LoadingPanel::UpdateTips() {
  const auto& tips = Tips();
  label_tips->SetText(tips.empty() ? "" : tips[Random::Int(0, static_cast<int>(tips.size()))]);
}

void LoadingPanel::Start() {
  // Work may have moved the bar before Start runs; only a bar still at zero gets this first
  // sliver.
  if (BarValue() == 0) SetValue(0.02f);
  UpdateTips();
  Invoke(&LoadingPanel::UpdateTips, 3, 3);
}
void LoadingPanel::LateUpdate() {
  if (ProgressIndicator) SetValue(ProgressIndicator());
}
void LoadingPanel::OnEnable() { UserInstance::instance->isLoading = true; }
void LoadingPanel::OnDisable() { UserInstance::instance->isLoading = false; }

void LoadingPanelBridge::Awake() { LoadingManager::SetLoadingBg(loadingBg.get()); }
