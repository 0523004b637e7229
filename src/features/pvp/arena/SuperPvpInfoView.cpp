/*
 * Shows an opponent's three line-ups in a popup. The controller creates the view, gives it the id
 * and then asks for the teams: the super arena and the league's trial both answer into Show, while
 * an id below 0 takes a team from the configuration through ShowNpc. Both ways turn stored texts
 * into Teams with TeamOf and hand them to the blocks. The id stays in the view, because later taps
 * need it for the details of a role or of the player.
 */
#include "config/XmlSysConfig.h"
#include "engine/Random.h"
#include "engine/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "entities/League.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerPet.h"
#include "entities/SuperPvpNpcRole.h"
#include "entities/SuperPvpNpcTeamConf.h"
#include "entities/SuperPvpTeamInfo.h"
#include "entities/SuperTinyRole.h"
#include "entities/TinyPlayerRole.h"
#include "features/formation/SinglePetInfoController.h"
#include "features/pvp/arena/SuperPvpInfoController.h"
#include "features/pvp/legion/SuperPvpLegionController.h"
#include "features/social/OtherPlayerInfoController.h"
#include "requests/ReqLeague.h"
#include "requests/ReqLeagueTrial.h"
#include "requests/ReqSuperPvp.h"
#include "state/UserInstance.h"
#include "ui/HeadInfo.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"
#include "ui/PetHeadIcon.h"

namespace {
using Team = List<TinyPlayerRole>;  // with an entry for each place; none: an empty one

// A team by its text: the ids of its places.
template <class RoleOf>
Team TeamOf(const std::string& text, RoleOf roleOf) {
  Team team;
  // An id of 0, or one that roleOf does not know, leaves a null entry so that the others keep
  // their places: 12, 0, 7 gives a role, a gap and a role.
  for (int id : Texts::Ints(text)) team.push_back(id ? roleOf(id) : nullptr);
  return team;
}
}  // namespace

class LineUpItem : public Component {
 public:
  FIELD(Label, fightLabel);
  FIELDS(HeadInfo, fightHeroList);
  FIELD(PetHeadIcon, fightPetItem);

  void Show(const Team& team, int64_t fighting, const Rec<PlayerPet>& pet, Callback<int> tapped) {
    fightLabel->SetText(fighting);
    for (size_t i = 0; i < fightHeroList.size(); ++i) {
      HeadInfo& head = *fightHeroList[i];
      // A team may have fewer entries than the block has heads; the heads beyond its end are
      // hidden like the empty places.
      const Rec<TinyPlayerRole> role = static_cast<int>(i) < team.size() ? team[static_cast<int>(i)] : nullptr;
      head.Object().SetActive(!!role);
      if (!role) continue;
      head.Init(role);
      head.Object().GetInChildren<TapArea>()->onClick.Set(On(this, [tapped, id = role->roleId] { tapped(id); }));
    }
    fightPetItem->Object().SetActive(!!pet);
    // Without a pet the icon is hidden and there is nothing to build PetRoleData from.
    if (!pet) return;
    const auto data = New<PetRoleData>(pet);
    fightPetItem->SetHeadItem(data);
    fightPetItem->Object().GetInChildren<TapArea>()->onClick.Set(
        On(this, [data] { SinglePetInfoController::ShowOthers(data); }));
  }
};

class SuperPvpInfoView : public EasySmallView {
 public:
  FIELDS(LineUpItem, enemyLineUpItems);
  FIELD(Label, nameLabel);
  HANDLER(onClickClose);
  HANDLER(onClickLineup);
  HANDLER(OnClickInfo);

  int64_t id = 0;
  void Show(const Rec<SuperPvpTeamInfo>& teams);
  void ShowNpc();

 private:
  // The order in which the opponent's teams will fight is not told.
  void Mix() {
    // A shuffle from the back. It relies on Random::Int leaving out its upper end: for i = 2,
    // Int(0, 3) must give 0, 1 or 2 to stay within the three blocks. The swap moves the references
    // and not the blocks on the screen, so it has to run before they are filled.
    for (size_t i = 2; i > 0; --i)
      std::swap(enemyLineUpItems[i], enemyLineUpItems[static_cast<size_t>(Random::Int(0, static_cast<int>(i) + 1))]);
  }
  void ShowRole(const Team& team, int roleId);
};
POPUP(SuperPvpInfoView, AppearEffect(SHRINK, true));
namespace {
COMPONENT(LineUpItem);
}

void SuperPvpInfoController::showOtherPlayer(int64_t playerId) {
  CreateViewAysc("SuperPvpInfo/Prefab_SuperPvpInfoView", On(this, [this, playerId](const Ref<SuperPvpInfoView>& view) {
                   // Set before anything else, since ShowNpc finds its row by it. ShowWindow below
                   // does not wait for the answer of QueryTeams.
                   view->id = playerId;
                   if (playerId < 0) view->ShowNpc();
                   else ReqSuperPvp().QueryTeams(On(view.get(), &SuperPvpInfoView::Show), playerId);
                   ShowWindow();
                 }));
}
// The trial's answer has the same type as the super arena's, so Show serves both. There is no
// branch for ids below 0 here.
void SuperPvpInfoController::showLeagueOtherPlayer(int64_t playerId) {
  CreateViewAysc("SuperPvpInfo/Prefab_SuperPvpInfoView", On(this, [this, playerId](const Ref<SuperPvpInfoView>& view) {
                   view->id = playerId;
                   ReqLeagueTrial().QueryTeams(On(view.get(), &SuperPvpInfoView::Show), playerId);
                   ShowWindow();
                 }));
}

void SuperPvpInfoView::Show(const Rec<SuperPvpTeamInfo>& teams) {
  if (!teams) return;
  // A player's name is shown literally, so brackets in it do not act as colour codes. ShowNpc
  // leaves markup as it is, because its names come from the configuration.
  nameLabel->SetMarkup(false), nameLabel->SetText(teams->name);
  Mix();
  const std::string* heroes[] = {&teams->heroTeams1, &teams->heroTeams2, &teams->heroTeams3};
  const std::string* pets[] = {&teams->petTeams1, &teams->petTeams2, &teams->petTeams3};
  const int64_t fighting[] = {teams->fighting1, teams->fighting2, teams->fighting3};
  for (size_t i = 0; i < 3; ++i) {
    const Team team = TeamOf(*heroes[i], [&](int role) {
      // The text holds just ids; level and rebirth come from superTinyRoles. A role that is
      // missing there becomes null, and its place is hidden.
      const auto known = teams->superTinyRoles.Find([role](auto& r) { return r->roleId == role; });
      auto tiny = known ? New<TinyPlayerRole>() : nullptr;
      if (known) tiny->roleId = static_cast<int16_t>(role), tiny->level = known->level, tiny->rebirth = known->rebirth;
      return tiny;
    });
    // If no pet has the id in the text, the result is null and the block hides its pet icon.
    const auto pet = teams->playerPets.Find([&](auto& p) { return p->petId == Texts::ToInt(*pets[i]); });
    // The team is captured by value, because the tap comes long after this loop has ended.
    enemyLineUpItems[i]->Show(team, fighting[i], pet, On(this, [this, team](int role) { ShowRole(team, role); }));
  }
}

void SuperPvpInfoView::ShowNpc() {
  const auto row = XmlSysConfig::SuperPvpNpcTeamConfs().Find([this](auto& conf) { return conf->playerId == id; });
  if (!row) return;
  nameLabel->SetText(row->name);
  Mix();
  const std::string* heroes[] = {&row->heroDefendA, &row->heroDefendB, &row->heroDefendC};
  const int64_t fighting[] = {row->fightingA, row->fightingB, row->fightingC};
  for (size_t i = 0; i < 3; ++i) {
    // This id is a role's and hides the view's own id of the same name.
    const Team team = TeamOf(*heroes[i], [](int id) {
      const auto role = XmlSysConfig::SuperPvpNpcRoles().Find([id](auto& r) { return r->roleId == id; });
      auto tiny = role ? New<TinyPlayerRole>() : nullptr;
      // The row is found by its roleId but shown as its modelId: a row with roleId 501 and modelId
      // 12 appears as role 12.
      if (role) tiny->roleId = role->modelId, tiny->level = role->level, tiny->rebirth = role->rebirth;
      return tiny;
    });
    enemyLineUpItems[i]->Show(team, fighting[i], nullptr, On(this, [](int) { Toast("该角色为NPC，无法查看信息！"); }));
  }
}

// The league is asked for first because its id goes along to the window of the role; without a
// league 0 is passed. Team and role are copied into the callback, while the view's id is read when
// the answer comes.
void SuperPvpInfoView::ShowRole(const Team& team, int roleId) {
  auto show = [this, team, roleId](const Rec<League>& league) {
    OtherPlayerInfoController::ShowRole({id, roleId, team, 0, league ? league->id : 0});
  };
  ReqLeague().QueryPlayerIsLeagueMember(On(this, show), id);
}

void SuperPvpInfoView::onClickClose() { CloseWindow(); }
void SuperPvpInfoView::onClickLineup() {
  Open<SuperPvpLegionController>();
  CloseWindow();
}
void SuperPvpInfoView::OnClickInfo() {
  // The same test as in showOtherPlayer: below 0 there is no player whose page could be opened.
  if (id < 0) return Toast("该角色为NPC,无法查看信息！");
  GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(id);
}
