/*
 * Shows the guardian's level, its power and what its rings give to the members. The view asks for
 * the guardian of the player's own league on opening, and Show spreads the reply over the labels
 * and the ring slots. Both buttons lead to the guardian's own screen, which gets Ask as its
 * callback, so that changes made there are fetched anew. The texts for a ring come from static
 * helpers that need no item on screen.
 */
#include "config/XmlSysConfig.h"
#include "engine/PerRun.h"
#include "engine/Template.h"
#include "entities/LeagueMonsterConfig.h"
#include "entities/LeagueMonsterMagicalConf.h"
#include "features/league/guardian/LeagueMagicalPowerController.h"
#include "features/league/guardian/LeagueMonsterInfoMgr.h"
#include "features/league/guardian/LeagueMonsterShowController.h"
#include "features/league/guardian/MagicalPowerItem.h"
#include "requests/ReqLeagueMonster.h"
#include "state/UserData.h"
#include "ui/View.h"

class LeagueMagicalPowerView : public EasyBaseView<LeagueMagicalPowerController> {
 public:
  FIELD(UITexture, monsterIcon);
  FIELD(Label, magicalLv);
  FIELD(Label, magiclInfo);
  FIELDS(MagicalPowerItem, magicalItem);
  HANDLER(onClickGoToUpgrade);
  HANDLER(onClickGoToMagical);
  void InitView() override;

 private:
  void Ask();
  void Show(const Rec<LeagueMonster>& leagueMonster);
  void GoToGuardian(bool powers);
};
SCREEN(LeagueMagicalPowerController, LeagueMagicalPowerView, Window,
       PrefabAttr("LeagueMonster/Prefab_LeagueMagicalAndPower", REMOTE), AppearEffect(SHRINK));

namespace {
COMPONENT(MagicalPowerItem);
// Lets Exists answer without a view at hand; it is set in InitView.
PerRun<Ref<LeagueMagicalPowerView>> last;
}  // namespace

bool LeagueMagicalPowerController::Exists() { return static_cast<bool>(*last); }

// --- One power

std::string MagicalPowerItem::Title(const LeagueMonsterRing& ring) {
  // A locked ring has no level worth showing, so its name stands there instead.
  return Locked(ring) ? LeagueMonsterInfoMgr::PowerName(ring.type) : fmt::format("Lv.{}", ring.level);
}
std::string MagicalPowerItem::Gives(const LeagueMonsterRing& ring) {
  // Type and level together pick the row. A ring whose level has no row reads as not opened, just
  // like a locked one.
  const auto row = XmlSysConfig::LeagueMonsterMagicalConfigs().Find(
      [&](auto& r) { return r->type == ring.type && r->level == ring.level; });
  if (Locked(ring) || !row) return "未开启";
  return fmt::format("{} +{}", LeagueMonsterInfoMgr::PowerName(ring.type), row->fixAttribute);
}
void MagicalPowerItem::init(const Rec<LeagueMonsterRing>& ring) {
  // The type is appended to the number: type 2 gives "32002".
  magicalAttriSprite->SetName(fmt::format("3200{}", ring->type));
  magicalLevel->SetText(Title(*ring));
  magicalInfo->SetText(Gives(*ring));
  magicalLock->SetActive(Locked(*ring));
}

// --- All of them

void LeagueMagicalPowerView::InitView() {
  *last = this;
  Ask();
}
void LeagueMagicalPowerView::Ask() {
  ReqLeagueMonster().QueryLeagueMonsterMagical(On(this, &LeagueMagicalPowerView::Show),
                                               UserInstance::UserData()->leagueId);
}
void LeagueMagicalPowerView::Show(const Rec<LeagueMonster>& leagueMonster) {
  // Without a guardian in the reply the window keeps what it shows.
  if (!leagueMonster) return;
  // The picture belongs to the modelId of the configuration, not to the monsterId; with no row for
  // it the icon stays as it is.
  if (auto row = XmlSysConfig::FindLeagueMonsterById(leagueMonster->monsterId))
    monsterIcon->mainTextureLater(GameTool::GetHeadIconByItemId(row->modelId));
  magicalLv->SetText(fmt::format("Lv.{}", leagueMonster->level));
  // The mark in front sets the text's colour. With no power to tell, the label is left alone.
  if (const std::string power = LeagueMonsterInfoMgr::PowerOf(*leagueMonster); !power.empty())
    magiclInfo->SetText("[2f2117]" + power);
  // Bounded by both counts: rings without a slot are left out, and slots without a ring are not
  // touched.
  for (int i = 0; i < std::min(leagueMonster->leagueMonsterRings.size(), static_cast<int>(magicalItem.size())); ++i)
    magicalItem[static_cast<size_t>(i)]->init(leagueMonster->leagueMonsterRings[i]);
}

// powers tells the guardian's screen which of the two buttons was used.
void LeagueMagicalPowerView::GoToGuardian(bool powers) {
  Open<LeagueMonsterShowController>([=, this](auto& guardian) {
    guardian.isFromMagicalBtn = powers, guardian.refreshCallBack = On(this, &LeagueMagicalPowerView::Ask);
  });
}
void LeagueMagicalPowerView::onClickGoToUpgrade() { GoToGuardian(false); }
void LeagueMagicalPowerView::onClickGoToMagical() { GoToGuardian(true); }
