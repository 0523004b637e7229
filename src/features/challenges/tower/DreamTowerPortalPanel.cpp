/*
 * Lets the player pick the next door of a tower run, directly or through a confirm panel that
 * leafs through the doors still open. The view's current record fills the panel through Init, and
 * each door shows whether it may still be chosen. Both ways of picking end in SelectDoor, which
 * sends the request. The answer goes back to the view's OnDreamPagodaData, which decides what page
 * comes next.
 */
#include "features/challenges/tower/DreamTowerPortalPanel.h"

#include "config/XmlSysConfig.h"
#include "entities/DreamPagoda.h"
#include "entities/VipConst.h"
#include "features/challenges/tower/DreamTowerView.h"
#include "requests/ReqDreamPagoda.h"
#include "ui/View.h"

namespace {
COMPONENT(DreamTowerPortalPanel);
COMPONENT(DreamTowerPortalDoor);
COMPONENT(DreamTowerPortalDoorBuffPanel);
COMPONENT(DreamTowerPortalDoorConfirmPanel);

bool MayChoose(const DreamPagodaDoor& door) { return door.status == DreamPagodaDoor::STATUS_待选择; }
}  // namespace

// --- The doors

void DreamTowerPortalPanel::Init(DreamTowerView& view) {
  dreamTowerView = &view;
  const DreamPagoda& run = *view.dreamPagoda;
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel);
  refreshTimeLabel->SetText(
      fmt::format("本场剩余 [ffd978]{}[-] 次", (vip ? vip->maxDreamRefresh : 0) - run.doorRefreshCount));
  doorConfirmPanel->Object().SetActive(false);
  for (size_t i = 0; i < doorList.size() && static_cast<int>(i) < run.doorList.size(); ++i)
    doorList[i]->Init(run.doorList[static_cast<int>(i)], *this);
}
// Slots that never received a door are passed over, so only a door that still awaits a choice
// makes this false.
bool DreamTowerPortalPanel::AllDecided() const {
  return std::ranges::none_of(doorList, [](auto& door) { return door->doorBase && MayChoose(*door->doorBase); });
}

void DreamTowerPortalPanel::RefreshDoor() {
  ReqDreamPagoda().RefreshGateDoor(On(dreamTowerView.get(), &DreamTowerView::OnDreamPagodaData));
}
void DreamTowerPortalPanel::SelectDoor(int doorId) {
  ReqDreamPagoda().ChooseNextDoor(On(this, &DreamTowerPortalPanel::OnChooseNextDoor), doorId);
}
void DreamTowerPortalPanel::OnChooseNextDoor(const Rec<DreamPagoda>& dp, const Rec<ChallengeInfo>& ci,
                                             const List<Award>& awards) {
  // The callback holds its own copies of the view and both records, because with awards it runs
  // later than this function.
  auto goOn = [view = dreamTowerView, dp, ci] { view->OnDreamPagodaData(dp, ci); };
  if (awards.empty()) goOn();
  else ShowAwards(awards, On(dreamTowerView.get(), goOn));
}

void DreamTowerPortalDoor::Init(const Rec<DreamPagodaDoor>& door, DreamTowerPortalPanel& panel) {
  doorBase = door, portalPanel = &panel;
  selectDoorWave->SetActive(MayChoose(*door));
  unSelectDoorWave->SetActive(!MayChoose(*door));
  doorBuff->Object().SetActive(MayChoose(*door));
  // A door that can be chosen but carries no buffs shows this tip in place of a buff list.
  awardTip->SetActive(MayChoose(*door) && door->buff.empty());
  DreamTowerGateBuffItem::ShowAll(doorBuff->buffItems, door->buff);
}

// Past the last floor there is nothing to compare.
void DreamTowerPortalDoor::OnSelect() {
  if (!doorBase || !MayChoose(*doorBase)) return;
  const DreamPagoda& run = *portalPanel->dreamTowerView->dreamPagoda;
  if (run.progress > run.maxGate) portalPanel->SelectDoor(doorBase->id);
  else portalPanel->doorConfirmPanel->Init(*portalPanel, doorBase);
}

// --- One of them

void DreamTowerPortalDoorConfirmPanel::Init(DreamTowerPortalPanel& panel, const Rec<DreamPagodaDoor>& door) {
  portalPanel = &panel, doorBase = door, data = panel.dreamTowerView->dreamPagoda;
  Object().SetActive(true);
  DreamTowerGateBuffItem::ShowAll(buffItems, door->buff);
}

void DreamTowerPortalDoorConfirmPanel::Step(int by) {
  const List<DreamPagodaDoor>& doors = data->doorList;
  const int all = doors.size();
  int at = 0;
  while (at < all && doors[at] != doorBase) ++at;
  // Adding the count keeps the index from going negative: of three doors, going back from 0 tries
  // (0 + 2) % 3 = 2, then (0 + 4) % 3 = 1. Doors already decided are skipped. The loop stops
  // before it comes round to the current door, so when no other is open the panel stays as it is.
  for (int step = 1; step < all; ++step)
    if (const Rec<DreamPagodaDoor> next = doors[(at + (by + all) * step) % all]; MayChoose(*next))
      return Init(*portalPanel, next);
}
void DreamTowerPortalDoorConfirmPanel::OnClickNext() { Step(1); }
void DreamTowerPortalDoorConfirmPanel::OnClickPrev() { Step(-1); }
void DreamTowerPortalDoorConfirmPanel::OnClickClose() { Object().SetActive(false); }
void DreamTowerPortalDoorConfirmPanel::OnClickConfirm() {
  portalPanel->SelectDoor(doorBase->id);
  OnClickClose();
}
