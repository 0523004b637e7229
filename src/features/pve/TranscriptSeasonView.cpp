/*
 * Shows the story's seasons as cards and opens the chapters of the chosen one. InitData derives
 * the number of seasons from the last gate, and each card decides in Init whether it is open. A
 * closed card keeps -1 as its season, so a tap on it takes the same way to OnClickItem and ends
 * there in a toast. The newbie guide uses that method too, with season 1.
 */
#include <numeric>

#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/UITexture.h"
#include "entities/GateDefine.h"
#include "features/pve/ChapterSelectController.h"
#include "features/pve/TranscriptSeasonController.h"
#include "state/ChapterRules.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/MsgToastController.h"
#include "ui/NewbieGuideView.h"
#include "ui/Open.h"
#include "ui/SoundPlayer.h"
#include "ui/UIManager.h"

class TranscriptSeasonView : public EasyBaseView<TranscriptSeasonController> {
 public:
  FIELD(SceneObject, grid);
  FIELD(SceneObject, item);
  void InitView() override;
  void InitData() override;
  void ClickBack() override { ClickHome(); }
  void OnClickItem(int season);
  void GuiderCallBack() { OnClickItem(1); }
};

namespace {
SCREEN(TranscriptSeasonController, TranscriptSeasonView, PrefabAttr("Transcript/Prefab_SeasonSelect"));

// Gate ids run on through the seasons: season 1 begins at gate 1, season 2 at 101, season 3 at
// 201.
constexpr int kGatesOfSeason = 100;
constexpr const char* kNames[] = {"第一季", "第二季", "第三季", "第四季", "第五季",
                                  "第六季", "第七季", "第八季", "第九季"};

// A season: closed until the one before was won and the player has grown enough.
class TranscriptItem : public Component {
 public:
  FIELD(UITexture, sprite_item);
  FIELD(Label, label_season);
  FIELD(SceneObject, obj_lv);
  FIELD(Label, label_lv);
  HANDLER(OnClick);

  void Init(TranscriptSeasonView& view, int season) {
    view_ = Ref(&view);
    const int level = UserInstance::UserData()->level;
    // For season 1 this looks up gate 0, so `before` must not be read there; the tests below check
    // for season 1 first.
    const Rec<GateDefine> before = ChapterHelper::GetSingleGateDefine(kGatesOfSeason * (season - 1)),
                          first = ChapterHelper::GetSingleGateDefine(kGatesOfSeason * (season - 1) + 1);
    // Season 3, for example, needs a star on gate 200 and a level that reaches those of both gate
    // 200 and gate 201.
    const bool won = season == 1 || (ChapterHelper::FindNormalGateStar(before->gateId) > 0 && level >= before->level);
    const bool open = season == 1 || (won && level >= first->level);
    season_ = open ? season : -1;
    // The modulo keeps the index within the names listed above.
    label_season->SetText(kNames[(season - 1) % std::size(kNames)]);
    label_season->Object().Parent()->SetActive(open);
    obj_lv->SetActive(!open);
    label_lv->SetText(fmt::format("{}级开启", first->level));
    // Seasons 1 to 6 use the picture of their own number; from 7 on they share: 7 gives 1 + 0 = 1,
    // 8 gives 1 + 1 = 2.
    sprite_item->mainTextureLater("bundle/BigBackground/season" +
                                  (open ? std::to_string(season / 7 + season % 7) : "gray"));
  }

 private:
  Ref<TranscriptSeasonView> view_;
  int season_ = -1;
};
COMPONENT(TranscriptItem);
void TranscriptItem::OnClick() {
  if (view_) view_->OnClickItem(season_);
}
}  // namespace

bool TranscriptSeasonController::Live() {
  return std::ranges::any_of(UIManager::UIList(),
                             [](const auto& screen) { return bool(As<TranscriptSeasonController>(screen)); });
}

void TranscriptSeasonView::InitView() {
  NewbieGuideView::Join("transView", this, {{"GuiderCallBack", &TranscriptSeasonView::GuiderCallBack}});
  NewbieGuideView::Open();
}

void TranscriptSeasonView::InitData() {
  SoundPlayer::PlayBGM("Main_background");
  const List<GateDefine>& gates = XmlSysConfig::GateDefine();
  // Counts on the last gate having the highest chapterId: if that is 9, the cards are 1 to 9. With
  // no gates there are no cards.
  std::vector<int> seasons(gates.empty() ? 0 : gates[gates.size() - 1]->chapterId);
  std::iota(seasons.begin(), seasons.end(), 1);
  FillGrid<TranscriptItem>(grid, item, seasons, [this](TranscriptItem& card, int season) { card.Init(*this, season); });
}

void TranscriptSeasonView::OnClickItem(int season) {
  if (season < 0) return Toast("尚未开启本季，等级不够或上一季未通关");
  Open<ChapterSelectController>([season](auto& chapters) { chapters.curSeaonID = season; });
}
