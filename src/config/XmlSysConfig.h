#pragma once
#include <string>
#include <unordered_map>

#include "net/List.h"

struct AchievementAward;
struct AdAwardConf;
struct AdConfig;
struct AttackConst;
struct ChallengeDefine;
struct Combine;
struct DailyQuestDefine;
struct DecorationConf;
struct ExchangeRoleCardConf;
struct FaceConst;
struct Festival;
struct FuncConfig;
struct FuncMall;
struct GateDefine;
struct GateStarAward;
struct GateTalkInfo;
struct GuiderInfo;
struct HouseAddressConfig;
struct HouseItem;
struct HouseSet;
struct ItemBase;
struct LeagueCopyDefine;
struct LeagueDefaultArmy;
struct LeagueGatedConfig;
struct LeagueLevel;
struct LeagueMineConf;
struct LeagueMonsterBase;
struct LeagueMonsterConfig;
struct LeagueMonsterLevel;
struct LeagueMonsterMagicalConf;
struct LeaguePet;
struct LeagueTaskDefine;
struct LvConst;
struct NpcRole;
struct NpcRoleConfig;
struct OpenLevelDefine;
struct PermitQuestDefine;
struct PetConfig;
struct QuestDefine;
struct Question;
struct RelationConf;
struct RoleBase;
struct RoleConfig;
struct RoleEquipConf;
struct RoleGarmentConf;
struct RoleRingConfData;
struct SectionDefine;
struct SingleSkillLevel;
struct SkillConst;
struct SkillOpen;
struct SuitConf;
struct SuperPvpNpcRole;
struct SuperPvpNpcTeamConf;
struct VipConst;
struct WantStrong;

// The game's tables. A table is read from the configuration archive when it is first asked for, and kept for the run.
// Rows come in the order of the table; a missing table has none. Where two rows share a key, the later one counts.
//   if (auto role = XmlSysConfig::GetRoleConfig(roleId)) label.SetText(role->name);   // include entities/RoleConfig.h
// A key without a row gives none, or an empty list.
namespace XmlSysConfig {
template <class Key, class Value>
using Dict = std::unordered_map<Key, Value>;

// --- Characters, their equipment and costumes
const List<RoleConfig>& RoleList();
Rec<RoleConfig> GetRoleConfig(int roleId);
Rec<RoleConfig> FindRole(int roleId);  // a new empty row when there is none
const List<RoleBase>& RoleBaseList();
const List<RelationConf>& RelationConf();
const List<RoleEquipConf>& RoleEquipList();
Rec<RoleEquipConf> RoleEquip(int type, int level);
const List<ExchangeRoleCardConf>& ExchangeRoleCardConfs();

const List<RoleGarmentConf>& roleGarment();
Rec<RoleGarmentConf> FindRoleGarmentConfByGarmentId(int garmentId);
const List<RoleGarmentConf>& FindRoleGarmentSuits(int roleId);
Rec<RoleGarmentConf> FindRoleGarmentDefaultSuit(int roleId);

// Ring attributes stand in bands of ten levels.
const List<RoleRingConfData>& RoleRingConfDatas();
const Dict<int, Rec<RoleRingConfData>>& RoleRingConfDataDic();
Rec<RoleRingConfData> ShowRoleRingConfDataByLvAndType(int lv, int type);
int ShowRarityRingConfDataByLvAndType(int lv, int type, double value);  // a value's grade, 1 to 6; 0 without a row

// --- Skills and battles
const List<SkillConst>& SkillList();
const Dict<int, std::string>& SkillLevelList();  // skill id × 1000 + level: the numbers for the skill's text
void InitSkillLevelList(const List<SingleSkillLevel>& more);
const List<AttackConst>& AttackConstList();
Rec<AttackConst> FindAttackConstById(int id, bool isShift);
const List<SkillOpen>& SkillOpenList();         // config/UiModel.h: from which level a skill place is open
const Dict<int, std::string>& SophiAttrInfo();  // names of attributes and conditions by their code

// --- Pets
const List<PetConfig>& PetConfig();
const Dict<int, Rec<::PetConfig>>& PetConfigDict();
Rec<::PetConfig> FindPetConfigById(int id);

// --- Items, prices, furniture
const List<ItemBase>& ItemList();
const Dict<int, Rec<ItemBase>>& ItemDict();
const List<Combine>& CombineList();
const Dict<std::string, Rec<FuncMall>>& FuncMall();
Rec<::FuncMall> ShowFuncMall(const std::string& key);
const List<FuncConfig>& FuncConfigList();
const List<HouseItem>& houseItem();
Rec<HouseItem> FindHouseItemById(int id);
const List<HouseSet>& HouseSet();
const List<HouseAddressConfig>& houseAddressConfig();
const List<FaceConst>& faceConst();
const List<SuitConf>& suitConfig();
const Dict<int, List<int>>& suitConfiIdList();  // a suit's items

// --- The player's level, VIP, looks, tasks
const List<LvConst>& LvConstList();
int FindLvConstExpRateByLevel(int level);  // thousandths
const List<OpenLevelDefine>& OpenLevelDefineList();
Rec<OpenLevelDefine> ShowOpenLeavelDefineById(int id);
const List<VipConst>& VipConst();
Rec<::VipConst> FindVipByLevel(int level);
const List<DecorationConf>& DecorationList();
const List<Festival>& FestivalList();
Rec<Festival> GetFestivalById(int id);
const List<QuestDefine>& AchieDefineList();
const List<DailyQuestDefine>& TaskDefineList();
const List<PermitQuestDefine>& PermitQuestDefines();
const List<AchievementAward>& ActiveDefineList();
const List<WantStrong>& StrongList();
const List<Question>& QuestionList();
const List<AdConfig>& AdConfigs();
const List<AdAwardConf>& AdAwardConfs();

// --- Gates: a season has chapters (here sections), a chapter has gates
const List<GateDefine>& GateDefine();
Rec<::GateDefine> SingleGateDefine(int gateId);
const List<::GateDefine>& StructGateDefine(int key);  // season × 10 + chapter − 10
const Dict<int, List<::GateDefine>>& ChapterGateDefine(int season);
const List<SectionDefine>& SectionDefine();
const List<GuiderInfo>& GuiderInfo();  // the newbie guide; the player walks its chain: state/GuiderInfoLinked.h
const List<GateStarAward>& GateStarAward();
const List<GateTalkInfo>& GateTalkInfo();
const List<ChallengeDefine>& ChallengeDefineList();
const List<NpcRole>& NcpRoleList();
const List<NpcRole>& ShowNpcRole(int gateId, int mode);
const List<NpcRoleConfig>& NpcRoleConfig();
const Dict<int, Rec<::NpcRoleConfig>>& NpcRoleConfigDict();
Rec<::NpcRoleConfig> NpcRoleInfo(int modelId);  // a new row without texts when there is none
const List<SuperPvpNpcRole>& SuperPvpNpcRoles();
const List<SuperPvpNpcTeamConf>& SuperPvpNpcTeamConfs();

// --- League
const List<LeagueLevel>& LeagueLevelConfig();
const List<LeaguePet>& LeaguePetConfig();
const List<LeagueGatedConfig>& LeagueGatedConfig();
const List<LeagueTaskDefine>& LeagueTaskDefineConfig();
const List<LeagueCopyDefine>& LeagueCopyDefineConfig();
const List<LeagueMineConf>& LeagueMineConfs();
const List<LeagueDefaultArmy>& LeagueDefaultArmys();
const List<LeagueMonsterConfig>& LeagueMonsterConfig();
Rec<::LeagueMonsterConfig> FindLeagueMonsterById(int id);
Rec<::LeagueMonsterConfig> FindLeagueMonsterByModelId(int id);
const List<LeagueMonsterBase>& LeagueMonsterBaseList();
const List<LeagueMonsterLevel>& LeagueMonsterLevelConfig();
const List<LeagueMonsterMagicalConf>& LeagueMonsterMagicalConfigs();
}  // namespace XmlSysConfig
