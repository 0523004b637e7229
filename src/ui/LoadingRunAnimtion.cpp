/*
 * Plays a looping picture sequence on its object's texture. OnEnable draws a figure if the run has
 * none yet and loads its frames afresh; FixedUpdate then shows the next one at every fifth fixed
 * step.
 */
#include "engine/Content.h"
#include "engine/PerRun.h"
#include "engine/Random.h"
#include "engine/Template.h"
#include "engine/ui/UITexture.h"

// The little figure that runs along the loading bar: one of five, the same for the whole run.
class LoadingRunAnimtion : public Component {
 public:
  void OnEnable() override;
  void FixedUpdate() override;

 private:
  static constexpr int kFigures = 5, kStepsPerFrame = 5;
  void Show() {
    if (!frames_.empty()) Object().GetOrAdd<UITexture>()->SetMainTexture(frames_[index_]);
  }
  std::vector<Rec<Texture>> frames_;
  size_t index_ = 0;
  int counter_ = 0;
};
COMPONENT(LoadingRunAnimtion);

namespace {
struct Figure {
  int cid = -1;
};
PerRun<Figure> figure;
}  // namespace

void LoadingRunAnimtion::OnEnable() {
  if (figure->cid < 0) figure->cid = Random::Int(0, kFigures);
  frames_.clear(), index_ = 0;
  // The number of frames loaded so far is the number of the next file: 2_0, then 2_1 and so on.
  // The first one not found ends the sequence.
  auto file = [&] { return fmt::format("bundle/LoadingAnim/{}_{}.png", figure->cid, frames_.size()); };
  for (std::string path; !(path = Content::Find(file())).empty();) frames_.push_back(Texture::Load(path));
  Show();
}

void LoadingRunAnimtion::FixedUpdate() {
  // Leaving when there are no frames also keeps the remainder below from dividing by zero.
  if (++counter_ % kStepsPerFrame || frames_.empty()) return;
  index_ = (index_ + 1) % frames_.size();
  Show();
}
