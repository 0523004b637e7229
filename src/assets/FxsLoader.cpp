/*
 * Collects the content keys that a battle or the player's line-up needs, loads them together and
 * moves the loading bar meanwhile. A battle runs Begin, then functions that mostly just record
 * keys in an FxPreloader, then DoLoad, then End, which copies the results into the battle's
 * dictionary. Star teams and the login line-up load their models through the object cache instead
 * and leave only effects to the preloader. Begin keeps the battle's preloader in the per-run
 * state, because ReleaseBattleRes needs its handles once the battle is over.
 */
#include "assets/FxsLoader.h"

#include "assets/CacheStrategy.h"
#include "assets/ResInstance.h"
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/AttackConst.h"
#include "entities/Attacker.h"
#include "entities/BattlePosInfo.h"
#include "entities/NpcRole.h"
#include "entities/PetConfig.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "entities/TeamPosInfo.h"
#include "entities/TinyRole.h"
#include "net/Log.h"
#include "state/DataHelper.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/UserInstance.h"

using Manager = RemoteAddressableManager;

namespace {
struct State {
  std::vector<std::string> LoadCountFlag;
  Rec<FxPreloader> lastPreloader;
  std::vector<HandleCaches> unRealesedHandleCaches;  // of earlier battles
};
PerRun<State> state;

constexpr int kGuideFighters[] = {1, 3, 19, 1144};  // whose skills the guide's battle shows
constexpr const char* kGuidePanels[] = {"UIPrefab/Battle/Prefab_Battle", "UIPrefab/Transcript/Prefab_ChapterSelect",
                                        "UIPrefab/Transcript/Prefab_GateSelect", "UIPrefab/Role/Prefab_Role",
                                        "UIPrefab/Common/Prefab_Messager_Item"};

// A side may hold several teams; only the first is loaded here. A side without teams gives an
// empty list, so callers simply loop over nothing.
List<Attacker> FirstTeam(const List<TeamPosInfo>& side) { return side.empty() ? List<Attacker>() : side[0]->attackers; }
// Never gives null, and posInfo is set as well, so callers dereference both unchecked. A battle
// that lacks a posInfo gets one written into it.
Rec<BattleToLoad> Battle() {
  Rec<BattleToLoad> battle = Hooks::BattleToLoad();
  if (!battle) battle = New<BattleToLoad>();
  if (!battle->posInfo) battle->posInfo = New<BattlePosInfo>();
  return battle;
}
}  // namespace

std::vector<std::string>& FxsLoader::LoadCountFlag() { return state->LoadCountFlag; }
Rec<FxPreloader>& FxsLoader::lastPreloader() { return state->lastPreloader; }
std::string FxsLoader::LoadCountToString() {
  return std::to_string(LoadCountFlag().size()) + "\n" + Texts::Join(LoadCountFlag(), "\n") + "\n";
}

// --- Which keys somebody needs

void FxsLoader::LoadModelByPreloaderAsync(FxPreloader& preloader, int modelId, int suit, bool isShift) {
  preloader.AddModelController(modelId);
  preloader.AddModel(GameTool::GetRoleModelPath(DataHelper::GarmentModleName(modelId, suit)));
  // The shift model takes no account of the suit: model 12 adds "M12R" whatever it wears.
  if (isShift) preloader.AddModel(GameTool::GetRoleModelPath("M" + std::to_string(modelId) + "R"));
}

void FxsLoader::LoadAttackAsync(FxPreloader& fxPreloader, int modelId, bool isShift) {
  auto attack = XmlSysConfig::FindAttackConstById(modelId, false);
  const std::string effect = attack ? attack->artEffectA : "";
  // The folder is what follows the last underscore: "fx_a_12" gives "12". A name without an
  // underscore is used whole, because npos + 1 is 0. Without a row or an effect name the model id
  // itself is the folder.
  const std::string id = effect.empty() ? std::to_string(modelId) : effect.substr(effect.rfind('_') + 1);
  fxPreloader.Add("role/" + id + "/normal/");
  if (isShift) fxPreloader.Add("role/" + id + "/shift/");
}

void FxsLoader::LoadSkill(FxPreloader& preloader, int skillId) {
  preloader.Add("skill/" + std::to_string(skillId) + "/normal/");
}

// Only records keys and loads nothing itself. The preloader's key lists are sets, so a model that
// both teams use is listed once.
void FxsLoader::LoadTeamSkillAsync(FxPreloader& fxPreloader, const List<Attacker>& list) {
  for (auto& attacker : list) {
    const TinyRole& role = *attacker->roleInfo;
    const bool isShift = attacker->anger > 0;
    LoadModelByPreloaderAsync(fxPreloader, role.modelId, role.modelExtra, isShift);
    LoadAttackAsync(fxPreloader, role.modelId, isShift);
    LoadSkill(fxPreloader, role.skillId);
  }
}

void FxsLoader::LoadTeamSkillGuiderSync(FxPreloader& fxPreloader, const List<Attacker>& list) {
  for (auto& attacker : list) {
    const TinyRole& role = *attacker->roleInfo;
    // In the guide the role id decides on the shift form, not the anger as in LoadTeamSkillAsync.
    const bool isShift = attacker->roleId < 50;
    LoadModelByPreloaderAsync(fxPreloader, role.modelId, role.modelExtra, isShift);
    // Other fighters still get their model, recorded above, but no attack or skill effects.
    if (std::ranges::find(kGuideFighters, attacker->roleId) == std::end(kGuideFighters)) continue;
    LoadAttackAsync(fxPreloader, role.modelId, isShift);
    LoadSkill(fxPreloader, role.skillId);
  }
}

void FxsLoader::LoadPetAbout(FxPreloader& preloader) {
  auto battle = Battle();
  std::vector<int> ids{battle->posInfo->enemyPetId};
  List<int> own = battle->helpPets;
  // The battle's own pets come first; the pets of the player's default role serve only when it
  // names none. An id without a pet row adds nothing in the loop below.
  if (own.empty())
    if (auto extra = Global->playerExtra(); extra && extra->playerDefaultRole) own = extra->playerDefaultRole->pIds;
  ids.insert(ids.end(), own.begin(), own.end());
  for (int id : ids)
    if (auto pet = XmlSysConfig::FindPetConfigById(id)) {
      LoadModelByPreloaderAsync(preloader, pet->modelId, 0, false);
      LoadSkill(preloader, pet->skillId);
    }
}

// --- Models through the object cache

Routine FxsLoader::LoadModelAsync(Rec<ResDict> dict, std::string modelName) {
  return CacheComplexRes::LoadAllAndCheckCacheAddressableAsync(dict, "", modelName);
}
Routine FxsLoader::LoadModelAsync(Rec<ResDict> dict, int modelId, int suit, bool isShift) {
  co_await LoadModelAsync(dict, DataHelper::GarmentModleName(modelId, suit));
  if (isShift) co_await LoadModelAsync(dict, "M" + std::to_string(modelId) + "R");
}
void FxsLoader::LoadModelSync(ResDict& dict, const std::string& modelName) {
  CacheComplexRes::LoadAndCheckCache(dict, "Assets/RoleModel", modelName);
}

// --- A battle

Routine FxsLoader::Begin(Rec<FxPreloader> preloader) {
  // The list then covers only what is loaded from this battle on.
  LoadCountFlag().clear();
  Hooks::StopLoadingBar();
  // Stored before the first await, so ReleaseBattleRes finds this preloader even if the loading
  // has not ended yet.
  lastPreloader() = preloader;
  Hooks::MoveLoadingBar(0.1f);
  co_await CopyAllReadyLoaded(Rec<ResDict>(&BattleFxs()));
  Hooks::MoveLoadingBar(0.35f);
}

// Records the left team, then the opponents and the pets, and only then loads, so that DoLoad sees
// the complete set of keys.
Routine FxsLoader::GetLoadingFxs(bool) {
  auto preloader = New<FxPreloader>(New<ResDict>());
  auto battle = Battle();
  co_await Begin(preloader);
  LoadTeamSkillAsync(*preloader, FirstTeam(battle->posInfo->left));
  co_await NextFrame();
  Hooks::MoveLoadingBar(0.45f);
  Hooks::StopLoadingBar();
  // A star team's models are loaded right here, one after another, while a Team only has its keys
  // recorded. Npcs and None both go to LoadNpcs, where an empty list of rows adds nothing.
  if (battle->opponents == BattleToLoad::StarTeam) co_await LoadTeamSkill(preloader, FirstTeam(battle->posInfo->right));
  else if (battle->opponents == BattleToLoad::Team) LoadTeamSkillAsync(*preloader, FirstTeam(battle->posInfo->right));
  else co_await LoadNpcs(preloader, battle->gateId, battle->mode);
  if (!battle->isTest) LoadPetAbout(*preloader);
  // From here on the preloader moves the bar. The guide's loading sets no such callback and moves
  // it only at fixed points.
  preloader->PercentCallback = [](float value) { Hooks::MoveLoadingBar(value); };
  co_await preloader->DoLoad();
  co_await End(preloader);
}

Routine FxsLoader::GetGuideLoadingFxs() {
  auto preloader = New<FxPreloader>(New<ResDict>());
  auto battle = Battle();
  co_await Begin(preloader);
  LoadTeamSkillGuiderSync(*preloader, FirstTeam(battle->posInfo->left));
  // Model 2 is listed with its shift form whether or not it stands in the line-up.
  LoadModelByPreloaderAsync(*preloader, 2, 0, true);
  for (auto* panel : kGuidePanels) preloader->AddGameObject(panel);
  co_await NextFrame();
  Hooks::MoveLoadingBar(0.55f);
  Hooks::StopLoadingBar();
  LoadTeamSkillGuiderSync(*preloader, FirstTeam(battle->posInfo->right));
  co_await preloader->DoLoad();
  co_await End(preloader);
}

// The copy into dict, or into BattleFxs when dict is not set, comes before LoadMore, which can
// therefore already use the loaded things.
Routine FxsLoader::End(Rec<FxPreloader> preloader) {
  co_await NextFrame();
  Hooks::MoveLoadingBar(0.9f);
  (dict ? *dict : BattleFxs()).CopyFrom(*preloader->cacheDict);
  // Waits at least one frame, and then for as long as the owner keeps beforeLoadMoreWait set.
  do co_await NextFrame();
  while (beforeLoadMoreWait);
  if (LoadMore) co_await LoadMore();
  // Set after LoadMore has ended, so whoever polls Finish also waits for that.
  Finish = true;
  co_await NextFrame();
}

// Takes the list by value, because the routine is suspended between the fighters. Models go
// straight into the preloader's dictionary; attack and skill effects are only recorded, for the
// later DoLoad. The shift effects are recorded whatever the anger, the shift model only with some.
Routine FxsLoader::LoadTeamSkill(Rec<FxPreloader> preloader, List<Attacker> list) {
  for (auto attacker : list) {
    const bool isShift = attacker->anger > 0;
    // This share keeps the role alive across the await below.
    const Rec<TinyRole> role = attacker->roleInfo;
    co_await LoadModelAsync(preloader->cacheDict, role->modelId, role->modelExtra, isShift);
    LoadAttackAsync(*preloader, role->modelId, true);
    LoadSkill(*preloader, role->skillId);
  }
  co_await NextFrame();
}

Routine FxsLoader::LoadNpcs(Rec<FxPreloader> preloader, int gateId, int mode) {
  const List<NpcRole> rows = XmlSysConfig::ShowNpcRole(gateId, mode);
  float loaded = 0;
  for (auto row : rows) {
    const bool isShift = row->angerMax > 0;
    LoadSkill(*preloader, row->skillId);
    LoadAttackAsync(*preloader, row->modelId, isShift);
    LoadModelByPreloaderAsync(*preloader, row->modelId, 0, isShift);
    // Runs from 0.6 to 0.85. With five rows each adds 0.05, so the first gives 0.65 and the last
    // 0.85. Without rows the loop is skipped, so nothing is divided by zero.
    Hooks::MoveLoadingBar(0.6f + ++loaded * 0.25f / static_cast<float>(rows.size()));
    co_await NextFrame();
  }
}

Routine FxsLoader::CopyAllReadyLoaded(Rec<ResDict> battleDict) {
  auto& common = ResInstance::instance->cacheResCommon;
  if (!common) {
    // Filled in before the awaits, so a second call in the meantime does not start the same loads
    // again.
    common = New<ResDict>();
    // An own share, so the loads keep a valid target even if ResInstance lets go of the dictionary
    // while they run.
    Rec<ResDict> dict = common;
    co_await CacheComplexRes::LoadAllFX(dict, "FxAllLoad", "");
    co_await CacheComplexRes::LoadAllFX(dict, "CharactorBase", "CharactorBase");
    CacheCommonFinish = true;
    co_await NextFrame();
  }
  // Read afresh, since the awaits above leave time for it to be replaced or dropped; with none
  // there, nothing is copied.
  if (auto& loaded = ResInstance::instance->cacheResCommon) battleDict->CopyFrom(*loaded);
  co_await NextFrame();
}

void FxsLoader::ReleaseBattleRes() {
  CacheStrategy::Get().AfterBattleFinish();
  BattleFxs().clear();
  BattleFxs().animCache.clear();
  // Taking the preloader out of the state means a second call finds none and cannot release the
  // same handles twice.
  Rec<FxPreloader> preloader = std::exchange(lastPreloader(), nullptr);
  if (!preloader) return;
  // Without the second cache level the battle's handles are released at once and none are kept for
  // later battles.
  if (!Manager::Current().CACHE_L2_ENABLED) return preloader->ReleaseAll();
  auto& waiting = state->unRealesedHandleCaches;
  preloader->CopyHandles(waiting);
  // The limit counts handles, not battles, and passing it releases the whole list rather than the
  // oldest part: with a limit of 100, 100 handles stay, but 101 all go.
  if (static_cast<int>(waiting.size()) <= Manager::Current().CACHE_BATTLE_MAX) return;
  for (auto& each : waiting) each.handle->Release();
  waiting.clear();
  Log::i("Clear battle Mem");
}

// --- The player's line-up, at login

Routine FxsLoader::LoadDefaultRoleRes() {
  co_await LoadDefalultRoleRes();
  CacheMyRoleFinish = true;
  co_await NextFrame();
}

Routine FxsLoader::LoadDefalultRoleRes() {
  CacheComplexRes& models = *ResInstance::instance->cacheResMyRole;
  // The preloader writes directly into the young container, so unlike a battle this needs no copy
  // at the end.
  auto preloader = New<FxPreloader>(Rec<ResDict>(&models.Young()));
  const List<PlayerRole> roles = CacheStrategy::Get().GetPlayerDefalutRoles();
  float loaded = 0;
  for (auto role : roles) {
    co_await LoadPlayerRole(preloader, role);
    // The two extra parts keep the bar short of full while DoLoad is still to come: the last of
    // six roles gives 6 / 8 = 0.75.
    Hooks::MoveLoadingBar(++loaded / static_cast<float>(roles.size() + 2));
    co_await NextFrame();
  }
  co_await preloader->DoLoad();
  // Follows DoLoad, so the container holds the effects as well as the models by now.
  ResInstance::instance->cacheResMyRole->ResetPermContainer();
  co_await NextFrame();
  Finish = true;
}

Routine FxsLoader::LoadPlayerRole(Rec<FxPreloader> preloader, Rec<PlayerRole> playerRole) {
  const bool isShift = playerRole->angerMax > 0;
  co_await LoadModelAsync(preloader->cacheDict, playerRole->roleId, playerRole->suit, isShift);
  LoadAttackAsync(*preloader, playerRole->roleId, isShift);
  // The skill comes from the role's config row; a role without one still gets its model and attack
  // effects.
  if (auto config = XmlSysConfig::GetRoleConfig(playerRole->roleId)) LoadSkill(*preloader, config->skill1);
  co_await NextFrame();
}
