/*
 * Keeps one run per player under kRun, which goes from Ready through Running to Over. Start draws
 * the questions and sets the clock, then Answer and Next take turns until Finish pays, called by
 * the tenth answer, the clock or the new day. Points also go into a separate list by day, because
 * the ranking needs them after the run is dropped. Requests that show the run send a copy made by
 * Shown, never the kept record.
 */
#include "engine/Random.h"
#include "engine/Texts.h"
#include "entities/DailyQuestionInfo.h"
#include "entities/GameITN.h"
#include "entities/Question.h"
#include "requests/ReqDailyQuestion.h"
#include "server/features/activities/Packs.h"
#include "server/game/Boards.h"
#include "server/game/Days.h"
#include "server/game/EverySecond.h"
#include "server/game/Mails.h"

// The daily quiz: ten questions against the clock. Right answers pay at its end, the best of the day at midnight.
namespace server {
namespace {
enum Status { Closed = 1, Ready, Running, Over };
constexpr int kQuestions = 10, kSeconds = 300, kIdeas = 25009, kIdeasForAnswer = 20;
constexpr int kOpens = 11, kCloses = 21;  // o'clock: also in the screen's texts
constexpr int kNotOpen = 140001, kIsOver = 140002, kTookPart = 140003, kAnswered = 140004, kNotAnswered = 99001;
constexpr const char *kRun = "quiz.run", *kIds = "quiz.questions", *kBegan = "quiz.began", *kScores = "quiz.scores";

bool HasOpened() { return World::Now() >= Days::At(Days::Today(), kOpens); }
bool IsOpen() { return HasOpened() && World::Now() < Days::At(Days::Today(), kCloses); }

// --- Scores of the last days

constexpr int kDaysKept = 7;

struct Score {
  int points = 0;
  int reached = 0;  // in which second of the day
};

// Called after each right answer: the day has one entry, which is overwritten, so its second is
// that of the latest right answer. In GameITN the id holds the day, times the points and type the
// second.
void KeepScore(Account& me, int points) {
  const int64_t day = Days::Today();
  List<GameITN>& scores = me.kept.Get<List<GameITN>>(kScores);
  // On day 100 the entry of day 92 goes and that of day 93 stays.
  scores.RemoveIf([&](auto& one) { return one->id < day - kDaysKept; });
  Rec<GameITN> score = scores.Find([&](auto& one) { return one->id == day; });
  if (!score) {
    score = New<GameITN>();
    score->id = static_cast<int32_t>(day);
    scores.push_back(score);
  }
  score->times = points, score->type = static_cast<int>((World::Now() - Days::At(day)) / 1000);
}

// The server's own players take part at some time of the day. About one in a hundred knows everything.
Score ScoreOf(const Account& who, int64_t day) {
  if (!Others::Is(who.id)) {
    const auto score = who.kept.Copy<List<GameITN>>(kScores).Find([&](auto& one) { return one->id == day; });
    return score ? Score{score->times, score->type} : Score();
  }
  // Each day owns three numbers, so that its picks do not share a purpose with the next day's: day
  // 100 has 300 to 302, day 101 starts at 303. Rankings are worked out anew on each request and
  // rely on equal picks for equal arguments.
  const int purpose = 3 * static_cast<int>(day);
  // A minute within the opening hours, as a second of the day: a pick of 90 gives 60 * (660 + 90)
  // = 45000, which is 12:30.
  const int at = 60 * (60 * kOpens + Others::Pick(who.id, purpose, 0, 60 * (kCloses - kOpens)));
  // Until that second has come they have no points, and Ranking leaves them out.
  if (Days::At(day) + 1000LL * at > World::Now()) return {};
  const bool all = !Others::Pick(who.id, purpose + 1, 0, 100);
  return {10 * (all ? kQuestions : Others::Pick(who.id, purpose + 2, 2, kQuestions)), at};
}

// Of equal scores the one that was reached first stands higher.
List<DailyQuestionInfo> Ranking(Account& me, int64_t day) {
  // Points are negated so that an ascending sort puts the highest first: (-80, 40000) stands
  // before (-80, 41000), and both before (-70, 100). The id settles what is still equal.
  std::vector<std::tuple<int, int, int64_t>> order;
  for (const Account* who : Boards::Everybody(me.world))
    if (const Score score = ScoreOf(*who, day); score.points) order.emplace_back(-score.points, score.reached, who->id);
  std::ranges::sort(order);
  List<DailyQuestionInfo> rows;
  for (const auto& [points, reached, id] : order) {
    auto row = New<DailyQuestionInfo>();
    row->playerId = id, row->name = me.world.Find(id)->player->name, row->score = -points;
    rows.push_back(row);
  }
  return rows;
}

// --- The run of today

DailyQuestionInfo& Run(Account& me) {
  // Made on first use, so after the new day's Drop the next caller finds a fresh run that is
  // Ready.
  auto& kept = me.kept.Get<Rec<DailyQuestionInfo>>(kRun);
  if (!kept) {
    kept = New<DailyQuestionInfo>();
    kept->playerId = me.id, kept->name = me.player->name;
    kept->status = Ready, kept->totalQuestion = kQuestions;
  }
  return *kept;
}
int Left(Account& me) {
  // Whole seconds, rounded down: after 299.9 seconds 299 are gone and 1 is left. The clamp keeps a
  // long finished run at 0.
  const int64_t gone = (World::Now() - me.kept.Get<int64_t>(kBegan)) / 1000;
  return static_cast<int>(std::clamp<int64_t>(kSeconds - gone, 0, kSeconds));
}

void Finish(Account& me) {
  DailyQuestionInfo& run = Run(me);
  // The status changes before anything is paid. FinishInTime acts on Running alone, so a run is
  // not paid twice.
  run.status = Over, me.extra->canAns = false;
  me.world.Changed(me);
  if (run.award) me.Give(Award::TYPE_ITEM, kIdeas, run.award);
  Rec<AwardConfig> prize;
  // One row pays, not the sum of them: the highest that he reached. With rows for 3, 6 and 9,
  // seven right answers bring the row for 6, and two bring no mail.
  for (const Rec<AwardConfig>& row : AwardRows(AwardConfig::TYPE_每日答题答对题目数奖励))
    if (row->subType <= run.correctSum && (!prize || row->subType > prize->subType)) prize = row;
  if (prize)
    Mails::Send(me, {.title = "每日答题奖励",
                     .text = fmt::format("今天你答对了{}题，这是给你的奖励。", run.correctSum),
                     .awards = prize->lootInfo});
  me.Did(Deed::AnsweredQuiz);
}
void FinishInTime(Account& me) {
  // Copy is asked first because Run would create a record, and this check comes every second for
  // players who may never open the quiz.
  if (me.kept.Copy<Rec<DailyQuestionInfo>>(kRun) && Run(me).status == Running && !Left(me)) Finish(me);
}
const EverySecond clock([](Account& me) { FinishInTime(me); });

Rec<DailyQuestionInfo> Shown(Account& me) {
  FinishInTime(me);
  auto shown = New<DailyQuestionInfo>(Run(me));
  // Closed is set in the copy alone. The kept run stays Ready, which Start demands once the quiz
  // opens.
  if (shown->status == Ready && !IsOpen()) shown->status = Closed;
  shown->lastTime = shown->status == Running ? Left(me) : kSeconds;
  shown->isToday = HasOpened();
  // Before opening the score is yesterday's, the same day that GetRank shows then.
  if (!shown->isToday) shown->score = ScoreOf(me, Days::Today() - 1).points;
  return shown;
}

// --- Questions

Question& Current(Account& me) {
  const DailyQuestionInfo& run = Run(me);
  // The result is used without a check, so the question that the run names must be in the table.
  return *XmlSysConfig::QuestionList().Find([&](auto& question) { return question->id == run.questionId; });
}
void Ask(Account& me, int index) {
  DailyQuestionInfo& run = Run(me);
  // Questions count from 1, the list of ids from 0. Clearing lastChoose below is what lets Answer
  // accept a choice again.
  run.questionIndex = index, run.questionId = me.kept.Get<List<int>>(kIds)[index - 1];
  run.lastChoose = 0, run.lastResult = run.result = false;
}
void NeedRunning(Account& me) {
  // Ending a run that is out of time comes first, so a late answer is refused even if the clock
  // has not ticked yet.
  FinishInTime(me);
  if (Run(me).status != Running) throw Refused{kIsOver, ""};
}

Rec<DailyQuestionInfo> Start(Account& me) {
  DailyQuestionInfo& run = Run(me);
  if (run.status != Ready) throw Refused{kTookPart, ""};
  // The hours matter only for the start: a run begun at 20:59 may go on until 21:04.
  if (!IsOpen()) throw Refused{kNotOpen, ""};
  List<int> all;
  for (const Rec<Question>& question : XmlSysConfig::QuestionList()) all.push_back(question->id);
  List<int>& ids = me.kept.Get<List<int>>(kIds);
  ids.clear();
  // Each drawn id leaves the pool, so none comes twice. The table must hold at least ten
  // questions, or the pool runs dry.
  while (ids.size() < kQuestions) {
    const int at = Random::Int(0, all.size());
    ids.push_back(all[at]);
    all.erase(all.begin() + at);
  }
  // The start time must be set before Shown, which ends a running quiz whose time is up and would
  // measure from an old start.
  run.status = Running, me.kept.Get<int64_t>(kBegan) = World::Now();
  Ask(me, 1);
  return Shown(me);
}

// Of words the first is right; of pictures, which stay in order, the last text tells.
int RightAnswer(const Question& question) {
  constexpr int kPictures = 2;
  return question.type == kPictures ? Texts::ToInt(question.text4) : 1;
}

Rec<DailyQuestionInfo> Answer(Account& me, int selection) {
  NeedRunning(me);
  DailyQuestionInfo& run = Run(me);
  if (run.lastChoose) throw Refused{kAnswered, ""};
  const Question& question = Current(me);
  run.lastChoose = selection, run.result = run.lastResult = selection == RightAnswer(question);
  if (run.result) {
    // Ideas only add up here and Finish hands them out: seven right answers make 140.
    ++run.correctSum, run.score += question.score, run.award += kIdeasForAnswer;
    KeepScore(me, run.score);
  }
  // The run is over with the tenth answer, so NeedRunning refuses a further Next and Ask never
  // reads behind the list.
  if (run.questionIndex == kQuestions) Finish(me);
  return Shown(me);
}
Rec<DailyQuestionInfo> Next(Account& me) {
  NeedRunning(me);
  const DailyQuestionInfo& run = Run(me);
  if (!run.lastChoose) throw Refused{kNotAnswered, ""};
  Ask(me, static_cast<int>(run.questionIndex) + 1);
  return Shown(me);
}

// --- The next day

void PayRank(Account& me, int64_t day) {
  const List<DailyQuestionInfo> ranking = Ranking(me, day);
  const auto own = std::ranges::find(ranking, me.id, [](auto& row) { return row->playerId; });
  if (own == ranking.end()) return;
  const int rank = static_cast<int>(own - ranking.begin()) + 1;
  if (const auto prize = AwardRow(AwardConfig::TYPE_每日答题排名奖励, rank))
    Mails::Send(me, {.title = "每日答题排名奖励",
                     .text = fmt::format("恭喜你在每日答题中获得第{}名！", rank),
                     .awards = prize->lootInfo});
}

const NewDay day([](Account& me, int days) {
  // A run still open is paid before it is dropped. The ranking counts for the last day on which he
  // was here: after three days away that is Today() - 3.
  if (Run(me).status == Running) Finish(me);
  PayRank(me, Days::Today() - days);
  me.kept.Drop(kRun);
  me.extra->canAns = true;
});

const Feature quiz(
    [](Functions& f) {
      f.On(&ReqDailyQuestion::GetMyDailyQuestionInfo, &Shown);
      f.On(&ReqDailyQuestion::Start, &Start);
      f.On(&ReqDailyQuestion::Answer, &Answer);
      f.On(&ReqDailyQuestion::GetNextQuestion, &Next);
      f.On(&ReqDailyQuestion::GetRank, [](Account& me) { return Ranking(me, Days::Today() - (HasOpened() ? 0 : 1)); });
      f.On(&ReqDailyQuestion::GetAwardConfig, [](Account&) {
        const auto open = [](int) { return Award::CANNOT_GET; };
        return std::tuple(MakePacks(AwardConfig::TYPE_每日答题排名奖励, open),
                          MakePacks(AwardConfig::TYPE_每日答题答对题目数奖励, open));
      });
    },
    [](Account& me, Prepared) {
      me.extra->canAns = true;
      me.extra->gameWorldConfig->dailyQuestionStart = fmt::format("2020-01-01 {}:00:00", kOpens);
      me.extra->gameWorldConfig->dailyQuestionEnd = fmt::format("2020-01-01 {}:00:00", kCloses);
    });
}  // namespace
}  // namespace server
