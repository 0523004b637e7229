#include "engine/Texts.h"
#include "engine/ui/Label.h"
#include "engine/WidgetTween.h"
#include "hub/EnterHub.h"
#include "hub/GuiderAsideController.h"
#include "hub/HubHooks.h"
#include "net/Log.h"
#include "ui/AudioPlay.h"
#include "ui/SoundPlayer.h"
#include "ui/StageBehind.h"

class GuiderAsideView : public EasyBaseView<GuiderAsideController> {
 public:
  FIELDS(Typewriter, tweList);    // the lines; each types itself once it shows
  VALUE(std::string, times, "");  // "1,3.5,3": seconds from one line to the next, the first from the beginning
  FIELD(StageBehind, stage);      // "picture0" … in it belong to the lines
  FIELD(TweenAlpha, veil);        // lifts from each new picture
  HANDLER(Click);
  void InitView() override;

 private:
  void Schedule(size_t from);
  Routine DelayExecuter(float time, size_t line);
  Routine PlayOver(double time);
  void Show(size_t line);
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
constexpr float kLowest = -224, kApart = 40;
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
  Show(line);
  index = std::max(index, line);
}

// With its picture; the line before it goes up and stays for slow readers.
void GuiderAsideView::Show(size_t line) {
  for (size_t i = 0; i <= line; ++i) {
    const Ref<Label> text = tweList[i]->Get<Label>();
    const size_t above = line - i;
    text->Object().SetActive(above < 2);
    text->Object().SetLocalPosition({0, kLowest + kApart * above, 0});
    text->SetAlpha(above ? 0.65f : 1);
    if (const Ref<SceneObject> picture = stage->Stage()->Find("picture" + std::to_string(i)))
      picture->SetActive(above == 0);
  }
  if (line == 0) return;  // its picture has been there from the beginning
  veil->ResetToBeginning();
  veil->Play();
}

// Completes the line that is being typed and hurries the next one; after the last line it ends the narration.
void GuiderAsideView::Click() {
  Log::d("index:" + std::to_string(index));
  if (index >= tweList.size()) return End();
  if (!tweList[index]->Object().Active()) Show(index);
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
