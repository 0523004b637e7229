/*
 * Picks random poses for the dolls, avoiding the one just shown. Standing and sitting poses share
 * one table and are remembered by index, while lying poses are told apart by name. Change reads
 * the running animation, records it with GetIndex and only then draws the next, since the draw
 * itself records nothing.
 */
#include "features/house/IvraPoses.h"

#include "engine/draw3d/Animator.h"
#include "engine/PerRun.h"
#include "engine/Random.h"

namespace {
constexpr const char* kPoses[] = {"standPose1", "standPose2", "standPose3", "sitPose1",
                                  "sitPose2",   "sitPose3",   "sitPose4",   "sitPose5"};
// The first kStanding entries of kPoses are the standing ones, the rest sit; the order of the
// table matters.
constexpr int kStanding = 3, kLying = 3;
struct Last {
  int randomId = -1;
};
PerRun<Last> last;
}  // namespace

std::string IvraPoses::GetIvraRandPose(bool isStand) {
  for (;;) {
    // The upper bound is not drawn: standing gives 0 to 2, sitting 3 to 7. The loop can end
    // because each group has more than one pose.
    const int i = isStand ? Random::Int(0, kStanding) : Random::Int(kStanding, static_cast<int>(std::size(kPoses)));
    if (i != last->randomId) return kPoses[i];
  }
}
std::string IvraPoses::GetIvraRandLiePos(const std::string& name) {
  for (;;)
    if (std::string pose = "liePose" + std::to_string(Random::Int(1, kLying + 1)); pose != name) return pose;
}
void IvraPoses::GetIndex(const std::string& name) {
  // Names outside the table, such as the lying ones, leave the last index as it was.
  if (auto found = std::ranges::find(kPoses, name); found != std::end(kPoses))
    last->randomId = static_cast<int>(found - std::begin(kPoses));
}

void IvraPoses::Change(const SceneObject& holder) {
  constexpr float kIntoPose = 0.2f;
  const Ref<SceneObject> doll = holder.Child(holder.name);
  const Ref<Animator> animator = doll ? doll->Get<Animator>() : nullptr;
  if (!animator) return;
  const std::string now = animator->Current();
  GetIndex(now);
  // With sitPose2 running, index 4 is recorded and 3 to 7 are drawn until it is not 4. A name that
  // begins with neither lie nor stand leads to a sitting pose.
  animator->CrossFade(now.starts_with("lie") ? GetIvraRandLiePos(now) : GetIvraRandPose(now.starts_with("stand")),
                      kIntoPose);
}
