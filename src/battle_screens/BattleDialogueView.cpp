/*
 * Plays a gate's talk for the current wave, line by line, and then runs what was waiting for its
 * end. InitView lets FollowGuide adjust the gate id, looks up the talk and shows the first line;
 * Next completes the typing or moves index_ on. The last line, the skip button and a missing talk
 * all end in Over. There the callbacks of the opener and of the guide, gathered in onOver_, are
 * run.
 */
#include "battle/BattleHooks.h"
#include "battle/BattleInstance.h"
#include "battle/BattleScreens.h"
#include "battle/Live.h"
#include "battle/ScenceInit.h"
#include "battle_screens/FirstBattle.h"
#include "engine/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/TapArea.h"
#include "engine/ui/UITexture.h"
#include "entities/GateTalkInfo.h"
#include "entities/GateTalkOne.h"
#include "state/ChapterRules.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/AudioPlay.h"
#include "ui/NewbieGuideView.h"
#include "ui/UIManager.h"

// Two speak in turn over the stage, the first from the left. A tap completes a line, the next one goes on.
class BattleDialogueView : public EasyBaseView<BattleDialogueController> {
 public:
  struct Speaker {
    Ref<SceneObject> go;
    Ref<UITexture> texture;
    Ref<Label> name;
  };
  FIELD(SceneObject, content);
  FIELD(SceneObject, leftGo);
  FIELD(UITexture, leftTexture);
  FIELD(Label, leftName);
  FIELD(SceneObject, rightGo);
  FIELD(UITexture, rightTexture);
  FIELD(Label, rightName);
  FIELD(Label, talk);
  FIELD(SceneObject, tip);
  FIELD(TapArea, clickButton);
  FIELD(SceneObject, skip);
  FIELD(SceneObject, tickets);
  FIELD(Label, adLabel);

  HANDLER(Next);
  HANDLER(OnClickSkip);
  void InitView() override;

 private:
  void FollowGuide();
  void Show(const GateTalkOne& line);
  void Over();
  std::string Voice(int number) const;
  Rec<GateTalkInfo> gti_;
  int index_ = 0;
  Ref<SceneObject> currGo_;
  Event<> onOver_;
};

namespace {
SCREEN(BattleDialogueController, BattleDialogueView, PrefabAttr("BattleDialogs/Prefab_BattleDialogs"), NoStaticTop);
constexpr int kTicket = 88;
constexpr float kTyping = 20;  // characters per second

// The dialogues of the newbie guide are those of gates that do not exist.
constexpr int kBeforeFirstBattle = -100, kAfterFirstBattle = -101;
// Small step 7 plays the talk of gate -102. A step that is not listed keeps the battle's own gate
// and leaves the skip button as it is.
constexpr std::pair<int, int> kGuideGates[] = {  // by the small step of lesson 0
    {0, kBeforeFirstBattle},
    {7, -102},
    {8, -103},
    {10, kAfterFirstBattle}};
}  // namespace

void BattleDialogueView::InitView() {
  // Has to come before FindTalk, because it may replace the gate id that the talk is looked up by.
  FollowGuide();
  const int count = UserInstance::GetCountInPack(kTicket);
  tickets->SetActive(count > 0);  // a newcomer would not know what is counted there
  adLabel->SetText(count);
  onOver_.Add(GetController()->onOver);
  gti_ = ChapterHelper::FindTalk(BattleInstance::instance->CURR_BATTLE_GATEID, GetController()->wave);
  // Without a talk the callbacks still have to run, or whoever opened the dialogue would wait for
  // ever.
  if (!gti_ || gti_->gateTalks.empty()) return Over();
  content->SetActive(true);
  Show(*gti_->gateTalks[0]);
}

void BattleDialogueView::FollowGuide() {
  PlayerGuiderInstance& guide = UserInstance::Guider();
  int& gate = BattleInstance::instance->CURR_BATTLE_GATEID;
  if (FirstBattle::Alone()) {  // one dialogue before it, one after it
    // The gate id itself remembers which dialogue is due: any other id becomes -100, and on the
    // next opening -100 becomes -101, which also ends the first battle.
    gate = gate == kBeforeFirstBattle ? kAfterFirstBattle : kBeforeFirstBattle;
    skip->SetActive(false);
    if (gate == kAfterFirstBattle) onOver_.Add(&FirstBattle::End);
    return;
  }
  const bool lesson = guide.IsBigStep(0) || guide.IsBigStep(5) || guide.IsBigStep(7);
  if (!lesson || !BattleHooks::OpenGuide()) return;
  onOver_.Add([] { BattleHooks::NextGuideStep(); });
  // Lessons 5 and 7 stop here with their gate's own talk; only lesson 0 uses the table.
  if (!guide.IsBigStep(0)) return NewbieGuideView::IsDisable(false);  // he may skip it
  for (auto [step, talks] : kGuideGates)
    if (guide.SmallStep() == step) gate = talks, skip->SetActive(false);
  BattleHooks::SetGuideTap(On(this, &BattleDialogueView::Next));
}

std::string BattleDialogueView::Voice(int number) const {
  return fmt::format("Begin/Battle_{}_{}.mp3", gti_->gateId, number);
}

void BattleDialogueView::Show(const GateTalkOne& line) {
  constexpr int kLastGuidedLine = 5;
  // In lesson 0 each line moves the guide on by one small step, until it has passed step 5.
  if (const auto& guide = UserInstance::Guider();
      !FirstBattle::Alone() && guide.IsBigStep(0) && guide.SmallStep() <= kLastGuidedLine)
    BattleHooks::NextGuideStep();
  if (currGo_) currGo_->SetActive(false);
  tip->SetActive(false);
  const Speaker who =
      index_ % 2 == 0 ? Speaker{leftGo, leftTexture, leftName} : Speaker{rightGo, rightTexture, rightName};
  who.texture->SetPath(GameTool::GetBattleDialogueIconByItemId(line.modeId));
  who.name->SetText(line.name);

  const Ref<Typewriter> writer = talk->Get<Typewriter>();
  writer->speed = kTyping;
  talk->SetText(line.talkInfo);
  writer->onFinished.Set(On(this, [this] { tip->SetActive(true); }));
  writer->Restart();
  // Voices count from 1 and index_ from 0, so Voice(index_) belongs to the line before. At index_
  // 2, number 2 is unloaded and number 3 is played.
  AudioPlay::UnLoadAudioName(Voice(index_));
  AudioPlay::LoadEffectOnceWithAudioName(Voice(index_ + 1));
  currGo_ = who.go;
  currGo_->SetActive(true);
}

void BattleDialogueView::Next() {
  if (const Ref<Typewriter> writer = talk->Get<Typewriter>(); writer->Typing()) return writer->Finish();
  ++index_;
  if (index_ < gti_->gateTalks.size()) Show(*gti_->gateTalks[index_]);
  else Over();
}
// Counted up as in Next, because Over unloads Voice(index_) and the current line was loaded as
// index_ + 1.
void BattleDialogueView::OnClickSkip() { ++index_, Over(); }

void BattleDialogueView::Over() {
  // Another tap would take index_ further past the last line and end the dialogue twice.
  clickButton->SetCollider(false);
  if (gti_) AudioPlay::UnLoadAudioName(Voice(index_));
  const Rec<BattleDialogueView> hold(this);  // what comes next may already be another scene
  ClickBack();
  if (const Ref<ScenceInit> scene = ScenceInit::instance(); scene && scene->l) scene->l->isOver = false;
  if (GetController()->isHide) Object().SetActive(false);
  // Taken out before the call, so a callback that leads back here finds the list empty and nothing
  // runs twice.
  Event<> over = std::exchange(onOver_, {});
  over();
}
