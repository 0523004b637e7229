/*
 * Lists the guardian's magical powers, unlocks them and raises their level. LeagueMonsterMagical
 * gives each item the one upgrade panel they share, and its ring if the guardian has it. An
 * upgrade click opens that panel with the item's own init as callback, so a successful raise
 * updates the stored guardian, the item and the panel in turn. Unlocking goes through a
 * confirmation and a request before the item redraws itself.
 */
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "engine/ui/ProgressBar.h"
#include "entities/LeagueMonsterMagicalConf.h"
#include "entities/LeaguePlayer.h"
#include "features/league/guardian/LeagueMonsterShowView.h"
#include "features/league/guardian/MagicalPowerItem.h"
#include "requests/ReqLeagueMonster.h"
#include "state/DisplayHelper.h"
#include "state/UserData.h"
#include "ui/View.h"

namespace {
// The pack's count of kThing decides the red points. kPrice appears in the question to the player,
// while the unlock request itself carries just the type.
constexpr int kThing = 79, kPrice = 1000;

// Raises one magical power.
class LeagueMonsterUpgrade : public Component {
 public:
  FIELD(Sprite, iconSprite);
  FIELD(Label, levelLabel);
  FIELD(Label, descLabel);
  FIELD(Label, sliderValueLabel);
  FIELD(ProgressBar, slider);
  FIELD(GuardianMaterial, materialItem);
  HANDLER(OnClickUpgrade);
  HANDLER(OnClickClose);

  // The callback receives the new ring after each raise, which keeps the item behind the panel in
  // step.
  void init(const Rec<LeagueMonsterRing>& ring, Callback<const Rec<LeagueMonsterRing>&> callBack);

 private:
  void Fill();
  void Raised(const Rec<LeagueMonster>& monster, const Rec<LeagueMonsterRing>& ring);
  Rec<LeagueMonsterRing> leagueMonsterRing;
  Callback<const Rec<LeagueMonsterRing>&> refreshMagical;
};

class MonsterMagicalItem : public Component {
 public:
  FIELD(Sprite, icon);
  FIELD(Label, levelLabel);
  FIELD(Label, addPropertyLabel);
  FIELD(SceneObject, lock);
  FIELD(SceneObject, upgradeBtn);
  FIELD(SceneObject, unlockBtn);
  HANDLER(onClickUpgradeBtn);
  HANDLER(onClickUnlockBtn);

  // Set by LeagueMonsterMagical::init before the item can be clicked; the items share this one
  // panel.
  Ref<LeagueMonsterUpgrade> leagueMonsterUpgrade;
  void init(const Rec<LeagueMonsterRing>& ring);

 private:
  void Unlock();
  void Unlocked(const Rec<LeagueMonster>& monster);
  Rec<LeagueMonsterRing> leagueMonsterRing;
};

// The guardian's four magical powers.
class LeagueMonsterMagical : public GuardianPanel {
 public:
  FIELD(LeagueMonsterUpgrade, upgradePanel);
  FIELDS(MonsterMagicalItem, monsterMagicalItems);
  void init() override;
};

COMPONENT(LeagueMonsterUpgrade);
COMPONENT(MonsterMagicalItem);
COMPONENT(LeagueMonsterMagical);

void LeagueMonsterMagical::init() {
  upgradePanel->Object().SetActive(false);
  // The type counts along with the items, so their order in the layout must follow types 1 to 4. A
  // missing ring leaves its item unfilled, but the count still moves on.
  for (int type = 1; auto& item : monsterMagicalItems) {
    item->leagueMonsterUpgrade = upgradePanel;
    if (auto ring = Monster().leagueMonsterRings.Find([=](auto& r) { return r->type == type; })) item->init(ring);
    ++type;
  }
}

// --- One power

void MonsterMagicalItem::init(const Rec<LeagueMonsterRing>& ring) {
  leagueMonsterRing = ring;
  const bool locked = MagicalPowerItem::Locked(*ring);
  icon->SetName(fmt::format("3200{}", ring->type));
  levelLabel->SetText(MagicalPowerItem::Title(*ring));
  addPropertyLabel->SetText(MagicalPowerItem::Gives(*ring));
  lock->SetActive(locked);
  // Other members see a locked power without the button that opens it.
  unlockBtn->SetActive(locked && UserInstance::UserData()->title == LeaguePlayer::LEAGUE_MASTER);
  upgradeBtn->SetActive(!locked);
  const bool canRise = UserInstance::GetCountInPack(kThing) > 0;
  DisplayHelper::ShowRedPoint(upgradeBtn, canRise);
  // A locked power leaves the tab's red point alone. The unlocked ones agree on its value, because
  // it depends on the pack and not on the power.
  if (auto screen = LeagueMonsterShowView::instance(); screen && !locked)
    screen->setRedPoint(LeagueMonsterShowView::Magical, canRise);
}

void MonsterMagicalItem::onClickUpgradeBtn() {
  leagueMonsterUpgrade->Object().SetActive(true);
  // With init as the callback, the item swaps its old ring for the raised one and redraws its
  // texts and buttons.
  leagueMonsterUpgrade->init(leagueMonsterRing, On(this, &MonsterMagicalItem::init));
}

void MonsterMagicalItem::onClickUnlockBtn() {
  Dialog().Show("开启神通", fmt::format("开启神通需要消耗{}钻石,确定开启神通吗？", kPrice),
                On(this, &MonsterMagicalItem::Unlock), {});
}
void MonsterMagicalItem::Unlock() {
  ReqLeagueMonster().UnlockMagical(On(this, &MonsterMagicalItem::Unlocked), leagueMonsterRing->type);
}
void MonsterMagicalItem::Unlocked(const Rec<LeagueMonster>& monster) {
  LeagueMonsterInfoMgr::instance->leagueMonster = monster;
  // The answer brings the guardian but no separate ring, so the item sets its own to level 1 and
  // redraws as unlocked.
  leagueMonsterRing->level = 1;
  init(leagueMonsterRing);
  Toast(LeagueMonsterInfoMgr::PowerName(leagueMonsterRing->type) + "开启成功!!!");
}

// --- Its level

void LeagueMonsterUpgrade::init(const Rec<LeagueMonsterRing>& ring, Callback<const Rec<LeagueMonsterRing>&> callBack) {
  leagueMonsterRing = ring, refreshMagical = std::move(callBack);
  Fill();
}
void LeagueMonsterUpgrade::Fill() {
  const LeagueMonsterRing& ring = *leagueMonsterRing;
  Rec<LeagueMonsterMagicalConf> next;  // the next level, or the last one
  // The candidate moves along the rows of this type until the wanted level comes up. With levels 1
  // to 5, a ring at 3 stops at 4, while a ring at 5 finds no 6 and keeps 5. This relies on the
  // rows of a type standing in rising order.
  for (auto& row : XmlSysConfig::LeagueMonsterMagicalConfigs()) {
    if (row->type == ring.type) next = row;
    if (row->type == ring.type && row->level == ring.level + 1) break;
  }
  if (!next) return;
  iconSprite->SetName(fmt::format("3200{}", ring.type));
  levelLabel->SetText(fmt::format("Lv.{}", next->level));
  descLabel->SetText(fmt::format("{} +{}", LeagueMonsterInfoMgr::PowerName(ring.type), next->fixAttribute));
  materialItem->Show(next->itemId);
  sliderValueLabel->SetText(fmt::format("{}/{}", ring.exp, next->count));
  // The floor of 1 keeps a count of zero from dividing by zero.
  slider->SetValue(static_cast<float>(ring.exp) / static_cast<float>(std::max(next->count, 1)));
}

void LeagueMonsterUpgrade::OnClickUpgrade() {
  materialItem->Inject("道具数量不足", On(this, [this](int count) {
                         ReqLeagueMonster().UpgradeMagicalLv(On(this, &LeagueMonsterUpgrade::Raised),
                                                             leagueMonsterRing->type,
                                                             std::min(materialItem->Owned(), count));
                       }));
}
void LeagueMonsterUpgrade::Raised(const Rec<LeagueMonster>& monster, const Rec<LeagueMonsterRing>& ring) {
  LeagueMonsterInfoMgr::instance->leagueMonster = monster;
  // The new ring must be in place before Fill, which reads the level and the experience from it.
  leagueMonsterRing = ring;
  refreshMagical(ring);
  Fill();
  GuardianMaterial::Done();
}
// Hides the panel without destroying it, so that the next upgrade click can show it again.
void LeagueMonsterUpgrade::OnClickClose() { Object().SetActive(false); }
}  // namespace
