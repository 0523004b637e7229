/*
 * Shows a season's chapters as cards and leads from a card to that chapter's map of gates. The
 * controller keeps the season and the chapter entered last; InitChapterData turns the season into
 * cards and season buttons, then starts the routine that scrolls the list. A card judges its
 * chapter by the first gate alone. A tap and the newbie guide both end in IntoGateUIBySectionId,
 * which notes the chapter before it opens the map, so that the list can come back to it.
 */
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UITexture.h"
#include "entities/PlayerCareer.h"
#include "features/pve/ChapterSelectController.h"
#include "features/pve/GateSlectController.h"
#include "features/pve/TranscriptSeasonController.h"
#include "state/ChapterRules.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/MsgToastController.h"
#include "ui/NewbieGuideView.h"
#include "ui/Open.h"
#include "ui/SoundPlayer.h"
#include "ui/UIManager.h"

class ChapterSelectView : public EasyBaseView<ChapterSelectController> {
 public:
  FIELD(SceneObject, grid_chater);
  FIELD(SceneObject, item_chater);
  FIELDS(Button, buttonList);  // the seasons
  FIELD(ScrollView, scroll);
  HANDLER(OnClickSeason, const UiEvent& e);
  HANDLER(ClickSeasonSelect);

  void InitView() override;
  void InitData() override;
  void ClickBack() override;
  void IntoGateUIBySectionId(int chapter);
  void GuiderCallBack() { IntoGateUIBySectionId(1); }

 private:
  void InitChapterData();
  Routine ScrollToChapter();
};

namespace {
SCREEN(ChapterSelectController, ChapterSelectView, PrefabAttr("Transcript/Prefab_ChapterSelect"));

constexpr const char* kNumerals[] = {"一", "二", "三", "四", "五", "六", "七", "八", "九", "十"};

// A chapter: its picture, and a lock while the player may not enter it.
class ChapterCard : public Component {
 public:
  FIELD(UITexture, sprite_chapterIcon);
  FIELD(Label, label_chapterName);
  FIELD(SceneObject, obj_spriteLock);
  FIELD(Label, label_lv);
  HANDLER(OnClickChatetrItem);

  void Show(ChapterSelectView& list, const Rec<GateDefine>& first) {
    selectChapter = Ref(&list), gate_ = first;
    const int reached = UserInstance::PlayerCareer()->maxGateId;
    levelIsLow_ = UserInstance::UserData()->level < first->level;
    // Chapter one's first gate is open at whatever level. Other chapters need the gate before
    // their first one won and a sufficient level: first gate 11 opens with maxGateId 10 and stays
    // locked with 9.
    open_ = first->gateId == 1 || (reached >= first->gateId - 1 && !levelIsLow_);
    // sectionId counts from 1, so 3 reads index 2. The remainder keeps the index inside the table:
    // 11 starts over at the first numeral.
    label_chapterName->SetText(fmt::format("第{}章", kNumerals[(first->sectionId - 1) % std::size(kNumerals)]));
    sprite_chapterIcon->mainTextureLater(
        fmt::format("bundle/Chapter/chatper{}_{:02}", first->chapterId, first->sectionId));
    sprite_chapterIcon->SetColour(open_ ? glm::vec4(1) : glm::vec4(0.05f, 0.55f, 0.62f, 1));
    obj_spriteLock->SetActive(!open_);
    label_lv->SetText(levelIsLow_ ? fmt::format("{}级开启", first->level) : "");
    label_lv->Object().Parent()->SetActive(levelIsLow_);
  }

  bool IsOpen() const { return open_; }
  int Chapter() const { return gate_->sectionId; }

 private:
  Ref<ChapterSelectView> selectChapter;
  Rec<GateDefine> gate_;
  bool open_ = false, levelIsLow_ = false;
};
COMPONENT(ChapterCard);

void ChapterCard::OnClickChatetrItem() {
  // When the level is too low and the chapter before is not won either, the level is the reason
  // told.
  if (open_ && selectChapter) selectChapter->IntoGateUIBySectionId(gate_->sectionId);
  else Toast(levelIsLow_ ? fmt::format("当前关卡需要{}级开启", gate_->level) : "上一章未通关！");
}
}  // namespace

// Null when no such screen is on the stack; GateSlectView then makes a list of its own.
Rec<ChapterSelectController> ChapterSelectController::Live() {
  for (const auto& screen : UIManager::UIList())
    if (auto list = As<ChapterSelectController>(screen)) return list;
  return nullptr;
}

void ChapterSelectView::InitView() {
  NewbieGuideView::Join("chapterView", this, {{"GuiderCallBack", &ChapterSelectView::GuiderCallBack}});
  constexpr int kLastLessonHere = 9;
  if (UserInstance::Guider().BigStep() <= kLastLessonHere) NewbieGuideView::Open();
}

void ChapterSelectView::InitData() {
  SoundPlayer::PlayBGM("Main_background");
  InitChapterData();
}

void ChapterSelectView::InitChapterData() {
  const int season = GetController()->curSeaonID;
  List<GateDefine> firsts;
  // Chapters without gates are left out, which also makes gates[0] valid.
  for (const auto& [chapter, gates] : XmlSysConfig::ChapterGateDefine(season))
    if (!gates.empty()) firsts.push_back(gates[0]);
  // The cards must stand in order of progress, since ScrollToChapter takes the last open one for
  // the furthest.
  std::ranges::sort(firsts, {}, [](const Rec<GateDefine>& gate) { return gate->gateId; });
  FillGrid<ChapterCard>(grid_chater, item_chater, firsts,
                        [this](ChapterCard& card, const Rec<GateDefine>& first) { card.Show(*this, first); });
  // Button 0 stands for season 1, hence the i + 1. A season without chapters hides its button.
  for (int i = 0; i < static_cast<int>(buttonList.size()); ++i) {
    buttonList[i]->SetSprite(i + 1 == season ? "season_on" : "season");
    buttonList[i]->SetStyle(i + 1 == season ? "button_honey_small" : "tab_right");
    buttonList[i]->Object().SetActive(!XmlSysConfig::ChapterGateDefine(i + 1).empty());
  }
  StartRoutine(ScrollToChapter());
}

// To where he was last, or else to the furthest one that he may enter.
Routine ChapterSelectView::ScrollToChapter() {
  co_await EndOfFrame();  // when the list has its place
  const int last = GetController()->lastChapter;
  Ref<ChapterCard> shown;
  // There is no break, so a later match replaces an earlier one: with lastChapter 0 and chapters 1
  // to 4 open, the fourth is kept. Without a match the list stays where it is.
  for (const Ref<ChapterCard>& card : grid_chater->GetAllInChildren<ChapterCard>())
    if (last ? card->Chapter() == last : card->IsOpen()) shown = card;
  if (shown) scroll->ScrollTo(shown->Object());
}

void ChapterSelectView::OnClickSeason(const UiEvent& e) {
  FromText(e.text, GetController()->curSeaonID);
  // The number belongs to the season just left; if kept, it would scroll the new season to its
  // chapter of the same number.
  GetController()->lastChapter = 0;
  InitChapterData();
}

void ChapterSelectView::IntoGateUIBySectionId(int chapter) {
  const int season = GetController()->curSeaonID;
  // A chapter that the season lacks is ignored before lastChapter changes.
  if (!XmlSysConfig::ChapterGateDefine(season).contains(chapter)) return;
  GetController()->lastChapter = chapter;
  Open<GateSlectController>([&](auto& map) { map.curSeason = season, map.ChapterId = chapter; });
}

// --- Ways away

void ChapterSelectView::ClickSeasonSelect() { Open<TranscriptSeasonController>(); }
void ChapterSelectView::ClickBack() {
  // With the choice of seasons on the stack, plain back will do; otherwise a new one is made.
  if (TranscriptSeasonController::Live()) BaseView::ClickBack();
  else UIManager::ToNextMudelRemoveBefore(New<TranscriptSeasonController>());
}
