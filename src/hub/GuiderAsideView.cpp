#include "engine/Texts.h"
#include "engine/ui/Label.h"
#include "hub/EnterHub.h"
#include "hub/GuiderAsideController.h"
#include "hub/HubHooks.h"
#include "net/Log.h"
#include "ui/AudioPlay.h"
#include "ui/SoundPlayer.h"

class GuiderAsideView : public EasyBaseView<GuiderAsideController> {
 public:
  FIELDS(Typewriter, tweList);    // the lines; each types itself once it shows
  VALUE(std::string, times, "");  // "1,3.5,3": seconds from one line to the next, the first from the beginning
  HANDLER(Click);
  void InitView() override;

 private:
  void Schedule(size_t from);
  Routine DelayExecuter(float time, size_t line);
  Routine PlayOver(double time);
  void End();

  std::vector<float> times_;
  size_t index = 0;  // the last line that shows
  std::vector<Rec<RoutineRun>> pending_;
  bool battleIsReady_ = false, over_ = false;
};
SCREEN(GuiderAsideController, GuiderAsideView, NoStaticTop);

namespace {
constexpr const char* kVoice = "Begin/First.mp3";
constexpr double kWhole = 20;      // seconds, if nobody taps
constexpr float kAfterTap = 0.2f;  // until the next line
constexpr float kAtOnce = 100000;  // characters per second
}  // namespace

void GuiderAsideView::InitView() {
  AudioPlay::LoadEffectOnceWithAudioName(kVoice);
  SoundPlayer::Silence();
  for (const std::string& part : Texts::Split(std::string(times), ","))
    times_.push_back(Texts::ParseOr<float>(part, 0));
  times_.resize(tweList.size());
  Schedule(0);
  battleIsReady_ = HubHooks::PrepareFirstBattle();
  StartRoutine(PlayOver(kWhole));
}

void GuiderAsideView::Schedule(size_t from) {
  for (auto& reveal : pending_) reveal->Stop();
  pending_.clear();
  float time = 0;
  for (size_t line = from; line < tweList.size(); ++line)
    pending_.push_back(StartRoutine(DelayExecuter(time += times_[line], line)));
}

Routine GuiderAsideView::DelayExecuter(float time, size_t line) {
  co_await Seconds(time);
  tweList[line]->Object().SetActive(true);
  index = std::max(index, line);
}

// Completes the line that is being typed and hurries the next one; after the last line it ends the narration.
void GuiderAsideView::Click() {
  Log::d("index:" + std::to_string(index));
  if (index >= tweList.size()) return End();
  tweList[index]->Object().SetActive(true);
  tweList[index]->speed = kAtOnce;
  if (index + 1 < times_.size()) times_[index + 1] = kAfterTap;
  Schedule(index + 1);
  if (index + 1 >= tweList.size()) ++index;
}

Routine GuiderAsideView::PlayOver(double time) {
  co_await Seconds(time);
  End();
}

void GuiderAsideView::End() {
  if (std::exchange(over_, true)) return;
  AudioPlay::UnLoadAudioName(kVoice);
  Log::d("Guider First Begin");
  if (battleIsReady_) return HubHooks::StartFirstBattle();
  FinishGuide();
  EnterHub();
}
