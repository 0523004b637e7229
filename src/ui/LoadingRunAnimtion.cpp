#include "engine/Field.h"
#include "engine/PerRun.h"
#include "engine/Random.h"
#include "engine/ui/Sprite.h"

// The little figure that runs along the loading bar: one of five, the same for the whole run. Its frames are the sprites
// run0_0, run0_1, …
class LoadingRunAnimtion : public Component {
 public:
  void OnEnable() override;
  void FixedUpdate() override;

 private:
  static constexpr int kFigures = 5, kStepsPerFrame = 5;
  std::string FrameName(int frame) const;
  void Show() { Object().GetOrAdd<Sprite>()->SetName(FrameName(index)); }
  int index = 0, counter = 0;
};
COMPONENT(LoadingRunAnimtion);

namespace {
struct Figure {
  int cid = -1;
};
PerRun<Figure> figure;
}  // namespace

std::string LoadingRunAnimtion::FrameName(int frame) const {
  return "run" + std::to_string(figure->cid) + "_" + std::to_string(frame);
}
void LoadingRunAnimtion::OnEnable() {
  if (figure->cid < 0) figure->cid = Random::Int(0, kFigures);
  index = 0;
  Show();
}
void LoadingRunAnimtion::FixedUpdate() {
  if (++counter % kStepsPerFrame) return;
  if (!Sprite::Exists(FrameName(++index))) index = 0;
  Show();
}
