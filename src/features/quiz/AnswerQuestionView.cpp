/*
 * Runs the daily quiz in one window: a ranking beside either a notice page or the current
 * question. The server's status picks the page, both when the window opens and when the player
 * presses start. During a run each question fills a grid of options, a tap sends the chosen
 * number, and the reply marks that row and updates gold and score. The run ends by the countdown
 * or shortly after the last answer, and both ways lead to the same closing page.
 */
#include "config/XmlSysConfig.h"
#include "engine/Random.h"
#include "engine/Tween.h"
#include "engine/WidgetTween.h"
#include "entities/DailyQuestionInfo.h"
#include "entities/PlayerExtra.h"
#include "entities/Question.h"
#include "features/quiz/AnswerQuestionAwardController.h"
#include "features/quiz/AnswerQuestionController.h"
#include "requests/ReqDailyQuestion.h"
#include "ui/Countdown.h"
#include "ui/Replies.h"
#include "ui/View.h"

namespace {
// Sent by the server, so the values must stay as they are. Running is not tested by name: whatever
// is not one of the other three is treated as a run in progress.
enum Status { NotOpen = 1, Ready, Running, Finished };
constexpr int Pictures = 2;  // a question of this type is answered by a picture
constexpr const char* Expect_Text = "[5d411d]关注Ivralan剧情回答问题，可获得丰富奖励喔！";
constexpr const char* Except_Text2 = "[5d411d]答题时间：[2f2117]11:00-21:00";
constexpr const char* End_Text = "[5d411d]恭喜Ivralan战士完成所有题目";
constexpr const char* End_Text2 = "[5d411d]明日答题时间：[2f2117]11:00-21:00";

struct Option {
  // Counts from 1 and stays with the text through the shuffle. It is what the server is told and
  // what lastChoose is compared with, so the place on screen must not be used instead.
  int number;  // of the question's row
  std::string text;
  int picture = 0;
};

// Words are mixed, pictures keep their order.
std::vector<Option> OptionsOf(const Question& q) {
  std::vector<Option> options;
  const auto add = [&](int number, const std::string& text, int picture) {
    // An empty text or "0" marks an unused column. Skipping it here keeps the places, and so the
    // letters, without gaps.
    if (!text.empty() && text != "0") options.push_back({number, text, picture});
  };
  if (q.type == Pictures) {
    // A picture option needs both its icon and its text, since add still drops an empty text.
    if (q.icon1) add(1, q.text1, q.icon1);
    if (q.icon2) add(2, q.text2, q.icon2);
    if (q.icon3) add(3, q.text3, q.icon3);
    return options;
  }
  add(1, q.text1, 0), add(2, q.text2, 0), add(3, q.text3, 0), add(4, q.text4, 0);
  // Shuffles in place from the back. With one option or none the loop does not run.
  for (int i = static_cast<int>(options.size()) - 1; i > 0; --i)
    std::swap(options[static_cast<size_t>(i)], options[static_cast<size_t>(Random::Int(0, i + 1))]);
  return options;
}

class AnswerOption : public Component {
 public:
  FIELD(Button, button);
  FIELD(Label, textLabel);
  FIELD(Sprite, result);
  OPTIONAL(UITexture, headIcon);
  int number = 0;

  void Show(const Option& option, int place) {
    number = option.number;
    // The letter follows the place after the shuffle: place 0 gives "A.", place 2 gives "C.".
    // Picture options get their bare text.
    textLabel->SetText(option.picture ? option.text
                                      : std::string(1, static_cast<char>('A' + place)) + "." + option.text);
    // headIcon is optional in the prefab, so it is touched only for an option that has a picture.
    if (option.picture) headIcon->mainTextureLater(GameTool::GetHeadIconByItemId(option.picture));
  }
  void Mark(bool right) {
    result->SetName(right ? "correct" : "error");
    result->Object().SetActive(true);
    button->SetSprite(right ? "answer_correct" : "answer_error");
    textLabel->SetStyle(right ? "button_mint" : "button_rose");
  }
};
COMPONENT(AnswerOption);

class AnswerQuestionRankItem : public Component {
 public:
  FIELD(Label, rankLabel);
  FIELD(Label, nameLabel);
  FIELD(Label, correctSumLabel);
  FIELD(Sprite, icon);
};
COMPONENT(AnswerQuestionRankItem);
}  // namespace

class AnswerQuestionView : public EasyBaseView<AnswerQuestionController> {
 public:
  FIELD(Label, rankTitle);
  FIELD(Label, correctLabel);
  FIELD(SceneObject, rankItem);
  FIELD(SceneObject, rankGrid);
  FIELD(SceneObject, questionPanel);
  FIELD(Label, questionNumLabel);
  FIELD(Label, questionLabel);
  FIELD(Label, questionScore);
  FIELD(Label, restTimelLabel);
  FIELD(SceneObject, picSelctItem);
  FIELD(SceneObject, GridPic);
  FIELD(SceneObject, textSelectItem);
  FIELD(SceneObject, GridText);
  FIELD(SceneObject, nextBtn);
  FIELD(SceneObject, ideas);  // what was won so far
  FIELD(SceneObject, goldUiTexture);
  FIELD(Label, goldLabel);
  FIELD(SceneObject, normalPanel);
  FIELD(Label, middleLabel);
  FIELD(Label, exceptLabel1);
  FIELD(Label, exceptLabel2);
  FIELD(Label, endLabel2);
  FIELD(SceneObject, startBtn);
  FIELD(SceneObject, endGroup);
  FIELD(Label, end_goldlabel);
  HANDLER(OnClick_Start);
  HANDLER(OnClick_NextQuestion);
  HANDLER(OnClick_AwardBox);

  void InitView() override;

 private:
  void UpdateState(const Rec<DailyQuestionInfo>& info);
  void GetRankInfos(const DailyQuestionInfo& info);
  void RequestRank(const List<DailyQuestionInfo>& list);
  void UpdateCorrectLabel(bool isToday, int score);
  void ShowPage(bool question);
  void ToExcept();
  void ToStart(int seconds);
  void ToEnd();
  void ShowCountdown(int seconds);
  void GetNextQuestion(const Rec<DailyQuestionInfo>& info);
  void OnClick_SelectItem(const Ref<AnswerOption>& row);
  void AnswerQuestion(const Rec<DailyQuestionInfo>& info);
  void SetGold(int award);

  // gold is the total won in this run as last reported, not the gain of one answer. The closing
  // page reads it, and SetGold counts up from it.
  int MAX_Question_Count = 0, gold = 0;
  // isAnswer locks the options of the current question once one is picked. isEnd tells that this
  // question is the last.
  bool isAnswer = false, isEnd = false;
  // The row whose answer is on its way. The reply does not name a row, so it has to be kept here.
  Ref<AnswerOption> selected;
};
SCREEN(AnswerQuestionController, AnswerQuestionView, Window, PrefabAttr("AnswerQuestion/Prefab_AnswerQuestion", REMOTE),
       NoStaticTop);

void AnswerQuestionView::InitView() {
  ReqDailyQuestion().GetMyDailyQuestionInfo(On(this, &AnswerQuestionView::UpdateState));
}

void AnswerQuestionView::UpdateState(const Rec<DailyQuestionInfo>& info) {
  // Both fields are set before the page is chosen, because ToEnd shows gold and GetNextQuestion
  // compares with the question count.
  MAX_Question_Count = info->totalQuestion;
  gold = info->award;
  GetRankInfos(*info);
  if (info->status == NotOpen) return ToExcept();
  if (info->status == Ready) return ToStart(info->lastTime);
  if (info->status == Finished) return ToEnd();
  // Set directly, without the counting of SetGold: gold already equals the award here, so SetGold
  // would return at once and leave the label unset.
  goldLabel->SetText(gold);
  ShowCountdown(info->lastTime);
  GetNextQuestion(info);
}

// --- The day's ranking

void AnswerQuestionView::GetRankInfos(const DailyQuestionInfo& info) {
  rankTitle->SetText(info.isToday ? "今日排行" : "昨日排行");
  UpdateCorrectLabel(info.isToday, info.score);
  ReqDailyQuestion().GetRank(On(this, &AnswerQuestionView::RequestRank));
}
void AnswerQuestionView::RequestRank(const List<DailyQuestionInfo>& list) {
  constexpr int kWithMedal = 3;
  using Row = AnswerQuestionRankItem;
  FillGrid<Row>(rankGrid, rankItem, list, [](Row& row, const Rec<DailyQuestionInfo>& info, int i) {
    row.icon->SetName("rank" + std::to_string(i + 1));
    // Rows 0 to 2 show the sprites rank1 to rank3. From row 3 on the icon is hidden and the label
    // shows the number, starting with 4.
    row.icon->Object().SetActive(i < kWithMedal);
    row.rankLabel->SetText(i < kWithMedal ? "" : std::to_string(i + 1));  // the medal tells it
    row.nameLabel->SetText(info->name);
    row.correctSumLabel->SetText(info->score);
  });
}
void AnswerQuestionView::UpdateCorrectLabel(bool isToday, int score) {
  correctLabel->SetText(fmt::format("{}：[ff4e00]{}[-]分", isToday ? "今日分数" : "昨日分数", score));
}

// --- Before and after the run

void AnswerQuestionView::ShowPage(bool question) {
  questionPanel->SetActive(question);
  ideas->SetActive(question);
  normalPanel->SetActive(!question);
  // Clears what any earlier page left behind. Each page therefore calls ShowPage first and then
  // sets only its own texts and buttons; the other way round they would be wiped.
  for (auto* text : {&middleLabel, &exceptLabel1, &exceptLabel2, &endLabel2}) (*text)->SetText("");
  startBtn->SetActive(false);
  endGroup->SetActive(false);
}
void AnswerQuestionView::ToExcept() {
  ShowPage(false);
  exceptLabel1->SetText(Expect_Text);
  exceptLabel2->SetText(Except_Text2);
}
void AnswerQuestionView::ToStart(int seconds) {
  ShowPage(false);
  startBtn->SetActive(true);
  middleLabel->SetText(fmt::format("[5d411d]答题全程[2f2117]{}秒[5d411d]倒计时，可邀请爸爸妈妈一起完成哦", seconds));
}
void AnswerQuestionView::ToEnd() {
  // The run may end with time left, after the last answer. Without this the countdown would go on
  // and call ToEnd again.
  Countdown::Stop(restTimelLabel);
  ShowPage(false);
  middleLabel->SetText(End_Text);
  endLabel2->SetText(End_Text2);
  endGroup->SetActive(true);
  end_goldlabel->SetText(gold);
  // Keeps the local player data in step, as the day's questions are done.
  UserInstance::instance->playerExtra->canAns = false;
}
void AnswerQuestionView::OnClick_AwardBox() { Open<AnswerQuestionAwardController>(); }

// --- The run

void AnswerQuestionView::OnClick_Start() { ReqDailyQuestion().Start(On(this, &AnswerQuestionView::UpdateState)); }

void AnswerQuestionView::ShowCountdown(int seconds) {
  constexpr int kHurry = 20;
  Countdown::For(restTimelLabel, seconds, On(this, &AnswerQuestionView::ToEnd), [this](TimeSpan left) {
    // The label's scale animation runs only for the last 20 seconds; it is switched off again when
    // a new countdown starts higher.
    restTimelLabel->Get<TweenScale>()->SetEnabled(left.TotalSeconds() <= kHurry);
    return fmt::format("{:02}:{:02}:{:02}", left.TotalHours(), left.Minutes(), left.Seconds());
  });
}

void AnswerQuestionView::GetNextQuestion(const Rec<DailyQuestionInfo>& info) {
  const auto question = XmlSysConfig::QuestionList().Find([&](auto& q) { return q->id == info->questionId; });
  // A question missing from the local config leaves the page as it was, as nothing has been
  // changed yet.
  if (!question) return;
  ShowPage(true);
  // The index counts from 1: with 10 questions, index 10 is the last, and the next button is
  // hidden.
  isEnd = info->questionIndex >= MAX_Question_Count;
  nextBtn->SetActive(!isEnd);
  // A choice above 0 means this question was answered before the window was opened again. The
  // options stay locked and the loop below marks the earlier choice.
  isAnswer = info->lastChoose > 0;
  questionNumLabel->SetText(fmt::format("第{}题：", info->questionIndex));
  questionLabel->SetText(question->title);
  questionScore->SetText(fmt::format("{}分", question->score));
  const bool pictures = question->type == Pictures;
  GridPic->SetActive(pictures), GridText->SetActive(!pictures);
  auto fill = [&](AnswerOption& row, const Option& option, int place) {
    row.Show(option, place);
    if (option.number == info->lastChoose) row.Mark(info->lastResult);
    row.button->onClick.Set(On(this, [this, row = Ref<AnswerOption>(&row)] { OnClick_SelectItem(row); }));
  };
  FillGrid<AnswerOption>(pictures ? GridPic : GridText, pictures ? picSelctItem : textSelectItem, OptionsOf(*question),
                         fill);
}

void AnswerQuestionView::OnClick_SelectItem(const Ref<AnswerOption>& row) {
  // Sets the lock and tests its former value in one step, so a second tap, even before the reply,
  // sends nothing.
  if (std::exchange(isAnswer, true)) return;
  selected = row;
  // A refused request opens the lock again, so that the player can pick once more.
  ReqDailyQuestion(WhenRefused(On(this, [this] {
    isAnswer = false;
  }))).Answer(On(this, &AnswerQuestionView::AnswerQuestion), row->number);
}

void AnswerQuestionView::AnswerQuestion(const Rec<DailyQuestionInfo>& info) {
  constexpr float kShows = 1.2f;  // the last answer, before the end
  // Only the picked row is marked, right or wrong; the right one is not pointed out.
  selected->Mark(info->result);
  SetGold(info->award);
  UpdateCorrectLabel(true, info->score);
  if (!isEnd) return;
  GetRankInfos(*info);
  // The delay leaves the mark on the last answer visible before ToEnd swaps the page.
  Invoke(&AnswerQuestionView::ToEnd, kShows);
}

void AnswerQuestionView::SetGold(int award) {
  constexpr float kCounts = .5f;
  if (award == gold) return;
  const auto count = [this](float value) { goldLabel->SetText(static_cast<int>(value)); };
  // Counts from the old total to the new one, for example 100 to 150 in half a second. The old
  // value must be read before gold is overwritten below; gold itself is right at once, while the
  // label still runs.
  Tween::Value(static_cast<float>(gold), static_cast<float>(award), kCounts, count)->With(Ease::Linear)->EndWith(this);
  Tween::Shake(goldUiTexture.get(), 1, {5, 5, 0}, 10);
  gold = award;
}

void AnswerQuestionView::OnClick_NextQuestion() {
  // The lock doubles as the sign that an option was picked. The next question's reply sets it
  // anew.
  if (!isAnswer) return Toast("本题尚未作答哦！");
  ReqDailyQuestion().GetNextQuestion(On(this, &AnswerQuestionView::GetNextQuestion));
}
