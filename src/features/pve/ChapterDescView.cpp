/*
 * Introduces a chapter with its name and a text that types itself. Show replaces an open pop-up
 * and fills the new one once it is loaded. After a short pause the label is switched on, which
 * starts the typing, and its end is noted with the time. From then on a tap can close the pop-up,
 * or, in a guided show, it moves the guide on and closes itself.
 */
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "engine/ui/Label.h"
#include "entities/SectionDefine.h"
#include "features/pve/ChapterDescController.h"
#include "ui/NewbieGuideView.h"

class ChapterDescView : public EasySmallView {
 public:
  FIELD(Label, label_name);
  FIELD(Label, label_desc);
  HANDLER(OnClickBackground);
  void Init(int seasonId, int chapterId, bool guided);

 private:
  Ref<Typewriter> typeWriter() const { return label_desc->Get<Typewriter>(); }
  Routine WaitSecondTimes();
  void FinishDesc();
  void DelayExecute();
  // typeDone decides what a tap does: hurry the text before, close the pop-up after.
  bool guided_ = false, typeDone = false;
  double timeDoneTime = -1;
};

namespace {
POPUP(ChapterDescView, AppearEffect(SHRINK, true));
constexpr float kBeforeTyping = 0.5f, kAfterText = 1;
}  // namespace

void ChapterDescController::Show(int seasonId, int chapterId, Callback<> action) {
  if (goView) goView->Object().Destroy();
  CreateViewAysc("Transcript/Prefab_ChapterDesc",
                 On(this, [this, seasonId, chapterId, guided = bool(action)](const Ref<ChapterDescView>& view) {
                   ShowWindow();
                   view->Init(seasonId, chapterId, guided);
                 }));
}

void ChapterDescView::Init(int seasonId, int chapterId, bool guided) {
  guided_ = guided;
  const Rec<SectionDefine> chapter = XmlSysConfig::SectionDefine().Find(
      [&](const auto& row) { return row->chapterId == seasonId && row->sectionId == chapterId; });
  label_name->SetText(chapter ? chapter->name : "");
  label_desc->SetText(chapter ? chapter->description : "");
  label_desc->Object().SetActive(false);  // it types when it shows
  // Set while the label is still off, so that the end of the typing can't come before the handler.
  typeWriter()->onFinished.Set(On(this, &ChapterDescView::FinishDesc));
  // With no chapter nothing will be typed, so the end is set by hand. A time of -1 makes the wait
  // of 1 second already over.
  if (chapter) StartRoutine(WaitSecondTimes());
  else typeDone = true, timeDoneTime = -kAfterText;  // nothing to tell: a tap closes it
}

Routine ChapterDescView::WaitSecondTimes() {
  co_await Seconds(kBeforeTyping);
  label_desc->Object().SetActive(true);
}

// Shows the rest of the text; a little later it closes the pop-up.
void ChapterDescView::OnClickBackground() {
  if (!typeDone) {
    // A tap during the first half second does nothing, as the typing has not begun.
    if (typeWriter()->Typing()) typeWriter()->Finish();
  } else if (Clock::Real() - timeDoneTime > kAfterText) CloseWindow();
}

void ChapterDescView::FinishDesc() {
  typeDone = true, timeDoneTime = Clock::Real();
  if (guided_) Invoke(&ChapterDescView::DelayExecute, kAfterText);
}
void ChapterDescView::DelayExecute() {
  // The guide may have gone in the meantime, so it is checked again before it moves on.
  if (NewbieGuideView::Shows()) NewbieGuideView::ExecuteNext();
  CloseWindow();
}
