/*
 * Fills a row of awards and sets its button by the pack's status. InitItem is the usual way in: it
 * shows the title and the awards, then ShowStatus switches the marks, the button and the paper.
 * InitItemShare works out a status of its own before it goes the same way. ShowWay turns the grey
 * button into one that leads elsewhere, so it has to come after InitItem, which would overwrite
 * it.
 */
#include "features/activities/ActivityItem.h"

#include "boot/platform/WXShare.h"
#include "entities/Award.h"
#include "state/DisplayHelper.h"

COMPONENT(ActivityItem);

void ActivityItem::InitRankItem(const List<Award>& awards, const std::string& strTitle) {
  title->SetText(strTitle);
  propIconList->Show(awards);
}

void ActivityItem::InitItem(const std::string& titleStr, const std::string& canGet, const std::string& cannotGet,
                            const Rec<AwardPack>& awardPack, Claim onclickEvent, bool ads) {
  if (!awardPack) return;
  InitRankItem(awardPack->awards, titleStr);
  ShowStatus(awardPack->status, canGet, cannotGet, [onclickEvent, id = awardPack->id] { onclickEvent(id); }, ads);
}

void ActivityItem::InitItemShare(const std::string& titl, const std::string& canGet, const std::string& cannotGet,
                                 int count, bool isGetted, const Rec<AwardPack>& awardPack, Claim onclickEvent) {
  if (!awardPack) return;
  // An id of 1005 gives a target of 5, so a count of 3 reads 3/5 and can't be claimed yet.
  const int target = awardPack->id % 100;
  // The computed status goes into a copy, so the caller's pack keeps the one it came with.
  auto shown = New<AwardPack>(*awardPack);
  shown->status = isGetted ? Award::ALEADY_GET : count >= target ? Award::CAN_GET : Award::CANNOT_GET;
  InitItem(titl, canGet, cannotGet, shown, onclickEvent);
  progressText->SetText("进度: " + std::to_string(count) + "/" + std::to_string(target));
  if (shown->status == Award::CANNOT_GET) ShowWay(cannotGet, [] { WXShare->OnClickShareNew(); });
}

void ActivityItem::ShowWay(const std::string& text, Callback<> go) {
  // This also sets the honey sprite and a red point, so both are changed after it: the button can
  // be tapped, but there is nothing to claim.
  SetGetBtnStatus(true, text, go);
  objBtn->SetSprite("button_mint_small");
  DisplayHelper::ShowRedPoint(&objBtn->Object(), false);
}

// A state that it does not know leaves the row as its template has it.
void ActivityItem::ShowStatus(int status, const std::string& canGet, const std::string& cannotGet, Callback<> claim,
                              bool ads) {
  if (status != Award::CANNOT_GET && status != Award::CAN_GET && status != Award::ALEADY_GET) return;
  const bool can = status == Award::CAN_GET, below = status == Award::CANNOT_GET;
  objGetted->SetActive(status == Award::ALEADY_GET);
  objCannotGet->SetActive(below);
  objBtn->Object().SetActive(can || (below && !objCannotGet));
  adSprite->SetActive(can && ads);
  SetGetBtnStatus(can, can ? canGet : cannotGet, claim);
  paper->SetName(can ? "row_on" : "row");
}

void ActivityItem::SetGetBtnStatus(bool status, const std::string& text, Callback<> click) {
  objBtn->SetSprite("button_honey_small");
  objBtn->SetText(text);
  objBtn->SetEnabled(status);
  objBtn->onClick.Set([click](TapArea&) { click(); });
  DisplayHelper::ShowRedPoint(&objBtn->Object(), status);
}
