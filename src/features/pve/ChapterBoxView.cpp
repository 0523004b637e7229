/*
 * Fills the pop-up with a chapter's star chests for the normal or the elite mode. DoShow looks up
 * the configured awards, asks how many chests are claimed and sets up each row from the two before
 * the pop-up becomes visible. Nothing is claimed here: one handler explains that stars are
 * missing, the other hides the pop-up.
 */
#include "features/pve/ChapterBoxView.h"

#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "engine/ui/Sprite.h"
#include "entities/Award.h"
#include "entities/GateStarAward.h"
#include "state/ChapterRules.h"
#include "ui/AwardStrip.h"
#include "ui/MsgToastController.h"

namespace {
COMPONENT(ChapterBoxView);

class ChapterBoxRow : public Component {
 public:
  FIELD(Sprite, box);
  FIELD(Sprite, star);
  FIELD(Label, label);
  FIELD(AwardStrip, awards);
  FIELD(SceneObject, Sprite_hasGet);
  FIELD(SceneObject, Button_get);
};
COMPONENT(ChapterBoxRow);
}  // namespace

Rec<GateStarAward> ChapterBoxView::FindGateStarAward(int key) {
  // Null when no row has this key.
  return XmlSysConfig::GateStarAward().Find([key](const auto& row) { return row->sectionId == key; });
}

void ChapterBoxView::DoShow(int seasonId, int star, int sectionId, bool elite) {
  constexpr int kMostAwards = 7;
  // Ten keys go to each season: section 3 has key 3 in season 1 and 13 in season 2.
  const Rec<GateStarAward> row = FindGateStarAward(sectionId + seasonId * 10 - 10);
  // Without a row the empty one stands in, so the chests still appear, with nothing in them.
  const GateStarAward none, &all = row ? *row : none;
  // The normal lists come first, so the elite ones start at index 3.
  const List<Award>* awards[] = {&all.awards1,      &all.awards2,      &all.awards3,
                                 &all.eliteAwards1, &all.eliteAwards2, &all.eliteAwards3};
  // A count, not an index: 2 means that the first two chests are open and the third is not.
  const int claimed = ChapterHelper::FindReceiveStatus(seasonId, sectionId, elite);
  // There must be no more than three rows, as kStars and each half of the lists have three
  // entries.
  for (int i = 0; i < static_cast<int>(transformMan.size()); ++i) {
    const Ref<ChapterBoxRow> chest = transformMan[i]->Get<ChapterBoxRow>();
    chest->label->SetText(fmt::format("{}/{}", star, kStars[i]));
    chest->star->SetName(star >= kStars[i] ? "star_01" : "star_02");
    List<Award> shown = *awards[i + (elite ? 3 : 0)];
    // The cut is made on a copy, so the configured list stays whole.
    if (shown.size() > kMostAwards) shown.resize(kMostAwards);
    chest->awards->Show(shown);
    chest->box->SetName(i < claimed ? "box_opend" : "box_closed");
    chest->Sprite_hasGet->SetActive(i < claimed);
    chest->Button_get->SetActive(i >= claimed);
  }
  Object().SetActive(true);
}

void ChapterBoxView::OnClickUnGetButton() { Toast("星星不足，无法领取"); }
void ChapterBoxView::OnClickCloseButton() { Object().SetActive(false); }
