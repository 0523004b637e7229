/*
 * Fills the card of one character with figures, equipment and five pages. InitData finds her in
 * the list the opener passed, keeps her as playerRole and roleConfig, and then draws everything;
 * the other methods read these two, so they depend on it. SetButtonSelectState shows one page and
 * fills it at that moment. Introduction, skills and bonds come from data at hand, while rings and
 * guardian are asked from the server and drawn when ShowRings and ShowGuardian are called with the
 * answer.
 */
#include "config/XmlSysConfig.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/Button.h"
#include "entities/LeagueMonster.h"
#include "entities/LeagueMonsterConfig.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRoleAttr.h"
#include "entities/RelationConf.h"
#include "entities/RoleConfig.h"
#include "entities/RoleEquipConf.h"
#include "entities/SkillConst.h"
#include "features/characters/RefreshAttrubute.h"
#include "features/characters/RelationShipItem.h"
#include "features/characters/RoleController.h"
#include "features/characters/RoleNameRebirthColor.h"
#include "features/collection/CompoundController.h"
#include "features/collection/SingleRoleInfoController.h"
#include "features/collection/SingleSkillInfo.h"
#include "features/league/guardian/LeagueMonsterInfoMgr.h"
#include "features/league/guardian/MagicalPowerItem.h"
#include "requests/ReqLeagueMonster.h"
#include "requests/ReqRoleRing.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/PlayerRoleInfo.h"
#include "state/UserAttr.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/HeadIconItem.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

class SingleRoleInfoView : public EasyBaseView<SingleRoleInfoController> {
 public:
  // --- Her figures
  FIELD(HeadIconItem, headIconItem);
  FIELD(Label, label_name);
  FIELD(Label, label_level);
  FIELD(Label, label_star);
  FIELD(Label, label_strengthen);
  FIELD(Label, label_fighting);
  FIELD(Label, attack);
  FIELD(Label, defence);
  FIELD(Label, speed);
  FIELD(Label, maxhp);
  FIELD(Label, hit);
  FIELD(Label, hitRes);
  FIELD(Label, crit);
  FIELD(Label, critRes);
  FIELDS(Sprite, equipTransf);  // the places of her equipment: frames, with a back, a picture and a level

  // --- Pages
  FIELDS(Button, buttonList);
  // In the order of the buttons and of Page: one index stands for button, panel and content.
  FIELDS(SceneObject, panelList);
  FIELD(Label, label_description);
  FIELD(Label, label_special);
  FIELD(SceneObject, skillGrid);
  FIELD(SingleSkillInfo, skillItem);
  FIELDS(RefreshAttrubute, haveAttr);
  FIELD(SceneObject, sophisButton);
  FIELD(SceneObject, relationGrid);
  FIELD(RelationShipItem, relationItem);
  FIELD(SceneObject, noJoninedLeague);
  FIELD(SceneObject, joinLeague);
  FIELD(UITexture, monsterIcon);
  FIELD(Label, label_monsterLevel);
  FIELD(Label, label_monsterPower);
  FIELDS(MagicalPowerItem, magicalItem);
  HANDLER(OnClickGoToSophButton);
  HANDLER(OnClickCompoundButton);

  void InitView() override;
  void InitData() override;

 private:
  void ShowFigures();
  // Takes the server's attributes as well as the figures reckoned for a team, since both name
  // their fields alike.
  template <class Figures>
  void ShowFigures(const Figures& figures);
  // Not for NORMAL, whose figures ShowFigures takes directly from the character.
  Rec<RoleFightInfo> InTeam() const;
  void ShowEquipment();

  void SetButtonSelectState(int page);
  void ShowSkills();
  void AskForRings();
  void ShowRings(const List<RingPassiveSkill>& rings);
  void ShowBonds();
  bool IsActive(const RelationConf& bond) const;
  // Her rebirth, which IsActive compares with what the bond asks for.
  int GradeOf(int roleId) const;
  void ShowLeague();
  void ShowGuardian(const Rec<LeagueMonster>& guardian);

  Rec<PlayerRole> playerRole;
  // Null until InitData has found a row; the pages stay unfilled as long as it is.
  Rec<RoleConfig> roleConfig;
  // Outlives a refresh, so that the player comes back to the page he left.
  int page_ = 0;
};
SCREEN(SingleRoleInfoController, SingleRoleInfoView, Window, PrefabAttr("SingleRoleInfo/Prefab_SingleRoleInfo", REMOTE),
       AppearEffect(SHRINK));

namespace {
// The values are indices into buttonList and panelList, so a new order here needs the same order
// there.
enum Page { Introduction, Skills, Rings, Bonds, Guardian };
constexpr int kNeedsMore = 1001;  // bonds from this id on ask for full growth

// One more than the number of steps reached: level 0 gives 1, level 59 gives 3, and from 160 on it
// is 8.
int FrameOf(int equipLevel) {
  constexpr int kSteps[] = {20, 40, 60, 80, 100, 130, 160};
  return 1 + static_cast<int>(std::ranges::count_if(kSteps, [=](int from) { return equipLevel >= from; }));
}

// A weapon has a picture for each character, the other pieces one for each sex: a belt for sex 1
// is "equip_common_41".
std::string EquipIcon(int slot, const RoleConfig& role) {
  if (slot == RoleEquipConf::TYPE_WEAPON) return "weapon_" + std::to_string(role.id);
  // Belt and trousers are numbered the other way round in the pictures' names.
  const int picture = slot == RoleEquipConf::TYPE_BELT ? 4 : slot == RoleEquipConf::TYPE_HAND ? 3 : slot;
  return fmt::format("equip_common_{}{}", picture, role.sex);
}

void Show(const Field<Label>& label, int64_t value) { label->SetText(GameTool::DisplayValue(value)); }
}  // namespace

// With an empty team roleType stays NORMAL, and the card shows the figures as the server sent
// them.
void SingleRoleInfoController::ShowMine(int roleId, const List<int>& team) {
  Open<SingleRoleInfoController>([&](auto& card) {
    card.RoleId = roleId, card.palyerRoleList = UserInstance::instance->playerExtra->fighters;
    if (!team.empty()) card.roleType = SingleRoleType::OTHER, card.rIds = team;
  });
}

void SingleRoleInfoView::InitView() {
  // The index is captured by value, as the loop variable is gone when a click comes.
  for (size_t i = 0; i < buttonList.size(); ++i)
    buttonList[i]->onClick.Set(On(this, [this, i] { SetButtonSelectState(static_cast<int>(i)); }));
}

// Also when a screen above it has closed, on which the player may have raised her.
void SingleRoleInfoView::InitData() {
  SingleRoleInfoController& opened = *GetController();
  if (opened.palyerRoleList.empty()) return Toast("当前队伍不存在");
  // The player's own list is fetched anew, because the one given at opening may be out of date by
  // now. Another player's list stays as it was passed.
  if (!opened.isOtherPlayer) opened.palyerRoleList = UserInstance::instance->playerExtra->fighters;
  playerRole = opened.palyerRoleList.Find([&](auto& role) { return role->roleId == opened.RoleId; });
  if (!playerRole) return Toast("没有找到当前角色");
  headIconItem->SetHeadIcon(opened.RoleId, playerRole->rebirth);
  roleConfig = XmlSysConfig::GetRoleConfig(opened.RoleId);
  if (!roleConfig) return;
  ShowFigures();
  ShowEquipment();
  // Fills the open page again with the fresh data, not the first one.
  SetButtonSelectState(page_);
}

// --- Her figures

void SingleRoleInfoView::ShowFigures() {
  RoleNameRebirthColor::SetDarkColor(*label_name, playerRole->rebirth, roleConfig->name);
  label_level->SetText(fmt::format("Lv:{}级", playerRole->level));
  label_star->SetText(roleConfig->star);
  label_strengthen->SetText(playerRole->strengthen);
  // Only the other types need a reckoning, as bonds depend on who else is in the team.
  if (GetController()->roleType == SingleRoleType::NORMAL) {
    Show(label_fighting, playerRole->attr->fighting);
    return ShowFigures(*playerRole->attr);
  }
  const Rec<RoleFightInfo> figures = InTeam();
  label_fighting->SetText(figures->fighting);
  ShowFigures(*figures);
}
template <class Figures>
void SingleRoleInfoView::ShowFigures(const Figures& figures) {
  Show(attack, figures.attack), Show(defence, figures.defence);
  Show(speed, figures.speed), Show(maxhp, figures.maxhp);
  Show(hit, figures.hit), Show(hitRes, figures.hitRes);
  Show(crit, figures.crit), Show(critRes, figures.critRes);
}

Rec<RoleFightInfo> SingleRoleInfoView::InTeam() const {
  const SingleRoleInfoController& opened = *GetController();
  if (opened.roleType == SingleRoleType::ATTACK) return UserAttr::CalculatePlayerDefaultRoleRelation(*playerRole);
  if (opened.roleType == SingleRoleType::DEFENT) return UserAttr::CalculatePlayerDefendRoleRelation(*playerRole);
  // What is left is OTHER, with the team in rIds.
  return UserAttr::CalculateOtherTeamRoleRelation(*playerRole, opened.rIds);
}

void SingleRoleInfoView::ShowEquipment() {
  const SingleRoleInfoController& opened = *GetController();
  const List<RoleEquip>& all =
      opened.isOtherPlayer ? opened.roleEquipList : UserInstance::instance->playerExtra->roleEquipList;
  // Slots count from 1 and match the type of the equipment, while the places in the list count
  // from 0.
  for (int slot = 1; slot <= static_cast<int>(equipTransf.size()); ++slot) {
    const auto own = all.Find([&](auto& e) { return e->roleId == opened.RoleId && e->type == slot; });
    // Stays null if she wears nothing in this slot or the level has no row. The place then gets
    // the frame of level 0, still with the picture for the slot.
    const Rec<RoleEquipConf> equip = own ? XmlSysConfig::RoleEquip(slot, own->level) : nullptr;
    const std::string frame = std::to_string(FrameOf(equip ? equip->level : 0));
    Sprite& place = *equipTransf[static_cast<size_t>(slot - 1)];
    place.SetName("headframe_0" + frame);
    place.Object().Child("Sprite_bg")->Get<Sprite>()->SetName("headframe_bg_0" + frame);
    place.Object()
        .Child("Sprite_weapon")
        ->Get<UITexture>()
        ->mainTextureLateCache(GameTool::GetEquipIconByName(EquipIcon(slot, *roleConfig)));
    if (equip) place.Object().Child("Label")->Get<Label>()->SetText("Lv." + std::to_string(equip->level));
  }
}

// --- Pages

void SingleRoleInfoView::SetButtonSelectState(int page) {
  // Kept before anything else, so that a later InitData opens this page again.
  page_ = page;
  // Runs over all panels and not only the two that change, so exactly the chosen one is active
  // whatever was open before.
  for (int i = 0; i < static_cast<int>(panelList.size()); ++i) {
    buttonList[static_cast<size_t>(i)]->SetSprite(i == page ? "button_mint_small" : "button_cream_small");
    panelList[static_cast<size_t>(i)]->SetActive(i == page);
  }
  // The pages can be switched without a config row, but there is nothing to fill them with.
  if (!roleConfig) return;
  switch (page) {
    case Introduction:
      label_description->SetText(roleConfig->description);
      return label_special->SetText(roleConfig->attribute);
    case Skills: return ShowSkills();
    case Rings: return AskForRings();
    case Bonds: return ShowBonds();
    case Guardian: return ShowLeague();
  }
}

void SingleRoleInfoView::ShowSkills() {
  // Each skill id goes with the level she has in it, in the order of the cells.
  const std::vector<std::pair<int, int>> skills{{roleConfig->skill1, playerRole->skill1Level},
                                                {roleConfig->skill2, playerRole->skill2Level},
                                                {roleConfig->skill3, playerRole->skill3Level},
                                                {roleConfig->skill4, playerRole->skill4Level}};
  FillGrid<SingleSkillInfo>(skillGrid, skillItem, skills, [&](SingleSkillInfo& cell, auto& skill, int place) {
    // A cell is filled only if the skill table has a row for the id.
    if (const auto row = XmlSysConfig::SkillList().Find([&](auto& s) { return s->id == skill.first; }))
      cell.Init(row, skill.second, place, playerRole->rebirth);
  });
}

void SingleRoleInfoView::AskForRings() {
  const SingleRoleInfoController& opened = *GetController();
  // The button leads to the player's own characters, so he must have her himself, also when the
  // card belongs to somebody else.
  sophisButton->SetActive(static_cast<bool>(UserInstance::MyRole(opened.RoleId)));
  // Another player's rings are asked for with his id too; both answers arrive in ShowRings.
  if (opened.isOtherPlayer)
    ReqRoleRing().ViewOneRole(On(this, &SingleRoleInfoView::ShowRings), opened.PlayerId, opened.RoleId);
  else ReqRoleRing().View(On(this, &SingleRoleInfoView::ShowRings), opened.RoleId);
}
void SingleRoleInfoView::ShowRings(const List<RingPassiveSkill>& rings) {
  const SingleRoleInfoController& opened = *GetController();
  // The level of the card's owner counts. If another player's level is 0, that is not known, the
  // player's own stands in for it.
  const int level =
      opened.isOtherPlayer && opened.otherPlayerLevel > 0 ? opened.otherPlayerLevel : UserInstance::UserData()->level;
  // Stops at the shorter of the two, so neither more rings than cells nor fewer do harm.
  for (int i = 0; i < std::min(rings.size(), static_cast<int>(haveAttr.size())); ++i)
    haveAttr[static_cast<size_t>(i)]->Init(rings[i], level);
}
void SingleRoleInfoView::OnClickGoToSophButton() {
  Open<RoleController>([this](auto& roles) {
    roles.RoleId = GetController()->RoleId;
    roles.goToDetailRole = roles.goToSophi = true;
  });
}

// --- Bonds: those that count come first

void SingleRoleInfoView::ShowBonds() {
  // Two lists instead of a sort: within each the bonds keep the order in which they came.
  List<RelationConf> bonds, others;
  for (const Rec<RelationConf>& bond : PlayerRoleInfo::ShowRoleConf(GetController()->RoleId))
    (IsActive(*bond) ? bonds : others).push_back(bond);
  bonds.Add(others);
  FillGrid<RelationShipItem>(relationGrid, relationItem, bonds, [this](auto& row, const Rec<RelationConf>& bond) {
    // For another player the row gets his characters as well, because without them it has only the
    // bond to go by.
    GetController()->isOtherPlayer ? row.Init(bond, GetController()->palyerRoleList) : row.Init(bond);
  });
}
// A bond counts if each of its characters reaches the least grade. Below id 1001 that is 0, so
// being there is enough: grades 0 and 2 make it active, a -1 does not. From 1001 on each needs
// REBIRTH_COLOR_FIVE.
bool SingleRoleInfoView::IsActive(const RelationConf& bond) const {
  const int least = bond.id >= kNeedsMore ? PlayerRole::REBIRTH_COLOR_FIVE : 0;
  return std::ranges::all_of(RelationShipItem::getRoleIdList(bond), [&](int id) { return GradeOf(id) >= least; });
}
int SingleRoleInfoView::GradeOf(int roleId) const {
  // For the player himself the grade comes from those in battle; for another player it is looked
  // up in the whole list passed to the card.
  if (!GetController()->isOtherPlayer) return UserInstance::GetOnBattleRoleRebirth(roleId);
  const auto role = GetController()->palyerRoleList.Find([=](auto& r) { return r->roleId == roleId; });
  // A missing character must be below 0, because 0 is a valid grade and already fulfils the
  // simpler bonds.
  return role ? role->rebirth : -1;
}

// --- The league's guardian

void SingleRoleInfoView::ShowLeague() {
  const int64_t league =
      GetController()->isOtherPlayer ? GetController()->otherLeagueId : UserInstance::UserData()->leagueId;
  // Ids start at 1, so exactly one of the two panels is on, and only a real league is asked for
  // its guardian.
  noJoninedLeague->SetActive(league < 1), joinLeague->SetActive(league > 0);
  if (league > 0) ReqLeagueMonster().QueryLeagueMonsterMagical(On(this, &SingleRoleInfoView::ShowGuardian), league);
}
void SingleRoleInfoView::ShowGuardian(const Rec<LeagueMonster>& guardian) {
  // Without a guardian the page keeps what it shows.
  if (!guardian) return;
  if (const auto look = XmlSysConfig::FindLeagueMonsterById(guardian->monsterId))
    monsterIcon->mainTextureLater(GameTool::GetHeadIconByItemId(look->modelId));
  label_monsterLevel->SetText("Lv." + std::to_string(guardian->level));
  // An empty text is not set, or the label would hold nothing but the colour code.
  if (const std::string power = LeagueMonsterInfoMgr::PowerOf(*guardian); !power.empty())
    label_monsterPower->SetText("[2f2117]" + power);
  const auto& rings = guardian->leagueMonsterRings;
  // Limited by both the cells and the rings, as either may be fewer.
  for (size_t i = 0; i < magicalItem.size() && static_cast<int>(i) < rings.size(); ++i)
    magicalItem[i]->init(rings[static_cast<int>(i)]);
}

// --- Her card is made of pieces

void SingleRoleInfoView::OnClickCompoundButton() {
  constexpr int kFirstCard = 3000;
  // Role 12 has card 3120. The type found for that card is the category to open, and a negative
  // one means that there is no recipe for her.
  const int card = kFirstCard + 10 * GetController()->RoleId, category = Global->GetCombineTypeById(card);
  if (category < 0) return Toast("该道具无法合成!");
  // Opens the recipes at her own card, so the player need not look for it.
  Open<CompoundController>([&](auto& recipes) { recipes.At(category, card); });
}
