/*
 * Tests the daily quiz in two ways. QuizRoad plays it on the screen, finding the current question
 * by its title and tapping options, while QuizRules sends the requests itself and moves the clock
 * to check opening hours and ranking. Both take the right answers from the question table.
 */
#include "config/XmlSysConfig.h"
#include "engine/ui/Button.h"
#include "hub/Road.h"
#include "requests/ReqDailyQuestion.h"
#include "server/game/Days.h"
#include "server/game/Mails.h"

namespace {
constexpr int kIdeas = 25009;

struct QuizRoad : Road {
  void Open() {
    person.Tap("答题");
    ASSERT_TRUE(person.Sees("今日排行", 5)) << Texts();
    person.Wait(1);
  }
  // Looks for the table row whose title is on the screen; the result is null while no question
  // shows.
  Rec<Question> Asked() {
    return XmlSysConfig::QuestionList().Find([](auto& question) { return Person::Find(question->title); });
  }
  // Taps the option whose label ends so.
  void Choose(const std::string& text) {
    for (auto& label : UIRoot::Current()->Object().GetAllInChildren<Label>()) {
      // The button is not the label's parent but its sibling, so the way leads up to the parent
      // and down to the child named "button".
      const auto button = label->Object().Parent() ? label->Object().Parent()->Child("button") : nullptr;
      if (button && label->Text().ends_with(text))
        return person.TapAt(Person::Middle(*button, button->Get<Button>()->Area()));
    }
    FAIL() << text << Texts();
  }
  void Answer(bool right) {
    const Rec<Question> q = Asked();
    ASSERT_TRUE(q) << Texts();
    // The empty first entry lets the pictures be counted from 1, as text4 does.
    const std::string inPictures[] = {"", q->text1, q->text2, q->text3};
    // In a question of type 2, text4 holds the number of the right picture; in the others text1 is
    // the right answer.
    const int number = q->type == 2 ? std::stoi(q->text4) : 1;
    // A wrong picture is the next one round: 1 gives 2, and 3 gives 3 % 3 + 1 = 1.
    if (q->type == 2) Choose(inPictures[right ? number : number % 3 + 1]);
    else Choose("." + (right ? q->text1 : q->text2));
    person.Wait(.5);
  }
};

TEST_F(QuizRoad, TenQuestionsOnceADay) {
  Open();
  person.Tap("开始答题");
  ASSERT_TRUE(person.Sees("第1题", 5)) << Texts();
  person.Wait(.5);
  person.Tap("下一题");
  EXPECT_TRUE(person.Sees("本题尚未作答哦！", 2));
  const int64_t ideas = me().Count(Award::TYPE_ITEM, kIdeas);
  const int mails = server::Mails::Of(me()).size();
  for (int i = 1; i <= 10; ++i) {
    ASSERT_TRUE(person.Sees("第" + std::to_string(i) + "题", 5)) << Texts();
    // The first two are answered wrongly and eight rightly, which makes 80 points. Were the second
    // tap to count, it would be 100.
    Answer(i > 2);
    Answer(true);  // too late
    if (i < 10) person.Tap("下一题");
  }
  EXPECT_TRUE(person.Sees("恭喜Ivralan战士完成所有题目", 5)) << Texts();
  EXPECT_TRUE(Person::Find("今日分数：[ff4e00]80[-]分")) << Texts();
  EXPECT_EQ(me().Count(Award::TYPE_ITEM, kIdeas), ideas + 160);
  EXPECT_EQ(server::Mails::Of(me()).size(), mails + 1);

  Restart();
  Back();
  EXPECT_FALSE(me().extra->canAns);
  Open();
  EXPECT_TRUE(person.Sees("恭喜Ivralan战士完成所有题目", 5)) << Texts();
}

TEST_F(QuizRoad, WhoComesBackFindsTheRunningQuestionAndItsMark) {
  Open();
  person.Tap("开始答题");
  ASSERT_TRUE(person.Sees("第1题", 5)) << Texts();
  person.Wait(.5);
  Answer(true);
  const std::string title = Asked()->title;
  Back();
  Open();
  ASSERT_TRUE(person.Sees(title, 5)) << Texts();
  // The wrong answer comes after a right one, so the mark must stay at 10 even though the screen
  // was left and opened again.
  Answer(false);  // it was answered
  EXPECT_TRUE(Person::Find("今日分数：[ff4e00]10[-]分")) << Texts();
  person.Tap("下一题");
  EXPECT_TRUE(person.Sees("第2题", 5)) << Texts();
  // After five minutes without a tap the quiz must have ended by itself, with most questions still
  // open.
  person.Wait(300);
  EXPECT_TRUE(Person::Find("恭喜Ivralan战士完成所有题目")) << Texts();
}

struct QuizRules : Session {
  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    Play("level60");
  }
  // The answer arrives only while the loop runs. The variable is emptied first, so that a missing
  // answer gives null and not the info of an earlier call.
  Rec<DailyQuestionInfo> Info() {
    static Rec<DailyQuestionInfo> info;
    info = nullptr;
    ReqDailyQuestion().GetMyDailyQuestionInfo([](const Rec<DailyQuestionInfo>& now) { info = now; });
    Loop::StepFor(0.3);
    return info;
  }
};

TEST_F(QuizRules, OpenFromElevenToTwentyOne) {
  using server::Days::At;
  const int64_t today = server::Days::Today();
  const struct {
    int hour, minute, status;
    bool isToday;
  } cases[] = {{10, 59, 1, false}, {11, 0, 2, true}, {20, 59, 2, true}, {21, 0, 1, true}};
  for (auto& c : cases) {
    // Tomorrow's hours lie ahead of the present whatever the time of day at which the test starts.
    // The opening minute counts as open and the closing minute as closed; isToday turns true at
    // 11:00, not at midnight.
    Clock::SetDevice(At(today + 1, c.hour, c.minute), 0);
    const auto info = Info();
    EXPECT_EQ(info->status, c.status) << c.hour;
    EXPECT_EQ(info->isToday, c.isToday) << c.hour;
  }
}

TEST_F(QuizRules, WhoHasAllRightFirstIsTheFirstOfTheDay) {
  using server::Days::At;
  // Sets the clock to the given day and hour before asking, so each call also moves the time for
  // whatever follows it.
  const auto ranking = [](int64_t day, int hour) {
    Clock::SetDevice(At(day, hour), 0);
    static List<DailyQuestionInfo> rows;
    ReqDailyQuestion().GetRank([](const List<DailyQuestionInfo>& all) { rows = all; });
    Loop::StepFor(0.3);
    return rows;
  };
  constexpr int64_t kFrom = 20'000, kDays = 60;
  int hundreds = 0;
  int64_t day = 0;  // on which another one has all right, too
  for (int64_t d = kFrom; d < kFrom + kDays; ++d) {
    const auto rows = ranking(d, 22);
    const auto all = std::ranges::count_if(rows, [](auto& row) { return row->score == 100; });
    hundreds += static_cast<int>(all);
    if (all) day = d;
  }
  // Chance decides who has all right, so about 60 hits in 60 days may be off by 20.
  EXPECT_NEAR(hundreds, kDays, kDays / 3.) << "one a day";

  // Goes back to the opening hour of a day on which another has 100 points. With the same score
  // the player must stand first, because he finishes at eleven.
  Clock::SetDevice(At(day, 11), 0);
  static Rec<DailyQuestionInfo> now;
  const auto heard = [](const Rec<DailyQuestionInfo>& info) { now = info; };
  ReqDailyQuestion().Start(heard);
  Loop::StepFor(0.3);
  for (int i = 0; i < 10; ++i) {
    const auto q = XmlSysConfig::QuestionList().Find([](auto& row) { return row->id == now->questionId; });
    ReqDailyQuestion().Answer(heard, q->type == 2 ? std::stoi(q->text4) : 1);
    Loop::StepFor(0.3);
    // The tenth question is the last, so no next one is asked for.
    if (i < 9) ReqDailyQuestion().GetNextQuestion(heard);
    Loop::StepFor(0.3);
  }
  const auto rows = ranking(day, 22);
  EXPECT_EQ(rows[0]->playerId, id);
  EXPECT_EQ(rows[1]->score, 100);
  server::Mails::Of(me()).clear();
  // Asking for the ranking just after midnight takes the clock past the day's end; the mails were
  // cleared before, so the prize found is a new one.
  ranking(day + 1, 0);
  EXPECT_TRUE(server::Mails::Of(me()).Find([](auto& mail) { return mail->title == "每日答题排名奖励"; }));
}
}  // namespace
