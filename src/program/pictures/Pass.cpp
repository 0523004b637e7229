/*
 * Opens the season pass and the quiz and works them by pressing buttons found through their
 * captions. Pass starts a routine that presses a list of captions in turn. Quiz first moves the
 * clock to noon, then opens the screen and, if asked, starts a routine that answers a number of
 * questions by looking up the displayed title in the configured list.
 */
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "entities/Question.h"
#include "program/Pictures.h"
#include "state/PersistInstance.h"
#include "ui/ScreenNamed.h"
#include "ui/UIManager.h"

// The season pass and the daily quiz.
namespace {
// The frontmost button with that caption, or with a label beside it that ends so.
Ref<Button> Named(const std::string& text) {
  // Later matches overwrite earlier ones, so the last in the order of children wins. The result is
  // null when nothing matches.
  Ref<Button> found;
  for (auto& label : UIManager::getGameObject()->GetAllInChildren<Label>())
    if (label->Text().ends_with(text) && label->Object().Parent())
      if (auto button = label->Object().Parent()->GetInChildren<Button>()) found = button;
  return found;
}
// The captions are taken by value because the routine outlives its caller; a reference could
// dangle after the first wait.
Routine Press(std::vector<std::string> captions) {
  for (const std::string& caption : captions) {
    co_await Seconds(.8f);
    if (auto button = Named(caption)) button->Clicked({});
  }
}
void Pass(std::vector<std::string> captions) {
  ScreenNamed("PermitController").Open();
  PersistInstance::Instance().StartRoutine(Press(std::move(captions)));
}

void AtNoon() {
  constexpr int64_t kDay = 86'400'000, kHour = 3'600'000, kZone = 8 * kHour;
  // Rounds down to midnight at UTC+8, then adds twelve hours. For 72,000,000 ms (20:00 UTC) the
  // shifted time falls in day 1, whose local midnight is 57,600,000, so the clock is set to
  // 100,800,000, which is 04:00 UTC or noon local time.
  Clock::SetDevice((Clock::DeviceMs() + kZone) / kDay * kDay - kZone + 12 * kHour, 0);
}
Routine Answer(int rightOnes) {
  co_await Seconds(.8f);
  if (auto start = Named("开始答题")) start->Clicked({});
  for (int i = 0; i < rightOnes; ++i) {
    co_await Seconds(.3f);
    // The first question is already there after the start button, so only later rounds press for
    // the next one.
    if (i)
      if (auto next = Named("下一题")) next->Clicked({});
    co_await Seconds(.3f);
    for (const Rec<Question>& question : XmlSysConfig::QuestionList()) {
      if (!Named(question->title)) continue;
      const std::string pictures[] = {question->text1, question->text2, question->text3};
      const bool inWords = question->type == 1;
      // For type 1 the answer is text1, found behind the dot of its option label. Otherwise text4
      // is a position counted from 1: "2" picks text2.
      const auto right = Named(inWords ? "." + question->text1 : pictures[std::stoi(question->text4) - 1]);
      if (right) right->Clicked({});
    }
  }
}
void Quiz(int rightOnes) {
  AtNoon();
  ScreenNamed("AnswerQuestionController").Open();
  // With zero answers no routine starts, and the quiz stays on its opening page.
  if (rightOnes) PersistInstance::Instance().StartRoutine(Answer(rightOnes));
}
}  // namespace

PICTURE(pass, "level60", 2) { Pass({}); }
PICTURE(pass_tasks, "level60", 2) { Pass({"任务"}); }
PICTURE(pass_exchange, "level60", 2) { Pass({"兑换"}); }
PICTURE(pass_offers, "level60", 2) { Pass({"特惠"}); }
PICTURE(quiz, "level60", 6) { Quiz(7); }
PICTURE(quiz_start, "level60", 2) { Quiz(0); }
PICTURE(quiz_over, "level60", 10) { Quiz(10); }
PICTURE(quiz_prizes, "level60", 2) { ScreenNamed("AnswerQuestionAwardController").Open(); }
