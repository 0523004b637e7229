/*
 * Answers look-ups in the configuration tables through Rows, Find, Index and Group of Table.h,
 * which read a table at its first use and keep it for the run; the archive must therefore be set
 * before. Where a row is known by two values, a key function packs them into one number, and the
 * look-up must pack its arguments in the same way. A missing row is mostly null, but some methods
 * answer a substitute.
 */
#include "config/XmlSysConfig.h"

#include "config/Table.h"
#include "config/UiModel.h"
#include "entities/AchievementAward.h"
#include "entities/AdAwardConf.h"
#include "entities/AdConfig.h"
#include "entities/AttackConst.h"
#include "entities/ChallengeDefine.h"
#include "entities/Combine.h"
#include "entities/DailyQuestDefine.h"
#include "entities/DecorationConf.h"
#include "entities/ExchangeRoleCardConf.h"
#include "entities/FaceConst.h"
#include "entities/Festival.h"
#include "entities/FuncConfig.h"
#include "entities/FuncMall.h"
#include "entities/GateDefine.h"
#include "entities/GateStarAward.h"
#include "entities/GateTalkInfo.h"
#include "entities/GuiderInfo.h"
#include "entities/HouseAddressConfig.h"
#include "entities/HouseItem.h"
#include "entities/HouseSet.h"
#include "entities/ItemBase.h"
#include "entities/LeagueCopyDefine.h"
#include "entities/LeagueDefaultArmy.h"
#include "entities/LeagueGatedConfig.h"
#include "entities/LeagueLevel.h"
#include "entities/LeagueMineConf.h"
#include "entities/LeagueMonsterBase.h"
#include "entities/LeagueMonsterConfig.h"
#include "entities/LeagueMonsterLevel.h"
#include "entities/LeagueMonsterMagicalConf.h"
#include "entities/LeaguePet.h"
#include "entities/LeagueTaskDefine.h"
#include "entities/LvConst.h"
#include "entities/NpcRole.h"
#include "entities/NpcRoleConfig.h"
#include "entities/OpenLevelDefine.h"
#include "entities/PermitQuestDefine.h"
#include "entities/PetConfig.h"
#include "entities/QuestDefine.h"
#include "entities/Question.h"
#include "entities/RelationConf.h"
#include "entities/RoleBase.h"
#include "entities/RoleConfig.h"
#include "entities/RoleEquipConf.h"
#include "entities/RoleGarmentConf.h"
#include "entities/RoleRingConfData.h"
#include "entities/SectionDefine.h"
#include "entities/SingleSkillLevel.h"
#include "entities/SkillConst.h"
#include "entities/SuitConf.h"
#include "entities/SuperPvpNpcRole.h"
#include "entities/SuperPvpNpcTeamConf.h"
#include "entities/VipConst.h"
#include "entities/WantStrong.h"

namespace XmlSysConfig {
// The first number takes the upper 32 bits, the second the lower: Pair(2, 5) is 2 * 2^32 + 5.
// Without the unsigned cast a negative second one would overwrite the first.
static int64_t Pair(int first, int second) { return int64_t{first} << 32 | static_cast<uint32_t>(second); }

// --- The tables and the rows they hold
#define TABLE(name, Row) \
  const List<::Row>& name() { return Rows<::Row>(); }
// Each line makes a method that returns the list kept by Rows, which has no null rows, so callers
// may dereference every element. The macro writes `::` before the record because methods such as
// PetConfig share its name and would hide it.
TABLE(RoleList, RoleConfig)
TABLE(RoleBaseList, RoleBase)
TABLE(RelationConf, RelationConf)
TABLE(RoleEquipList, RoleEquipConf)
TABLE(ExchangeRoleCardConfs, ExchangeRoleCardConf)
TABLE(roleGarment, RoleGarmentConf)
TABLE(RoleRingConfDatas, RoleRingConfData)
TABLE(SkillList, SkillConst)
TABLE(AttackConstList, AttackConst)
TABLE(PetConfig, PetConfig)
TABLE(ItemList, ItemBase)
TABLE(CombineList, Combine)
TABLE(FuncConfigList, FuncConfig)
TABLE(houseItem, HouseItem)
TABLE(HouseSet, HouseSet)
TABLE(houseAddressConfig, HouseAddressConfig)
TABLE(faceConst, FaceConst)
TABLE(suitConfig, SuitConf)
TABLE(LvConstList, LvConst)
TABLE(OpenLevelDefineList, OpenLevelDefine)
TABLE(VipConst, VipConst)
TABLE(DecorationList, DecorationConf)
TABLE(FestivalList, Festival)
TABLE(AchieDefineList, QuestDefine)
TABLE(TaskDefineList, DailyQuestDefine)
TABLE(PermitQuestDefines, PermitQuestDefine)
TABLE(ActiveDefineList, AchievementAward)
TABLE(StrongList, WantStrong)
TABLE(QuestionList, Question)
TABLE(AdConfigs, AdConfig)
TABLE(AdAwardConfs, AdAwardConf)
TABLE(GateDefine, GateDefine)
TABLE(SectionDefine, SectionDefine)
TABLE(GuiderInfo, GuiderInfo)
TABLE(GateStarAward, GateStarAward)
TABLE(GateTalkInfo, GateTalkInfo)
TABLE(ChallengeDefineList, ChallengeDefine)
TABLE(NcpRoleList, NpcRole)
TABLE(NpcRoleConfig, NpcRoleConfig)
TABLE(SuperPvpNpcRoles, SuperPvpNpcRole)
TABLE(SuperPvpNpcTeamConfs, SuperPvpNpcTeamConf)
TABLE(LeagueLevelConfig, LeagueLevel)
TABLE(LeaguePetConfig, LeaguePet)
TABLE(LeagueGatedConfig, LeagueGatedConfig)
TABLE(LeagueTaskDefineConfig, LeagueTaskDefine)
TABLE(LeagueCopyDefineConfig, LeagueCopyDefine)
TABLE(LeagueMineConfs, LeagueMineConf)
TABLE(LeagueDefaultArmys, LeagueDefaultArmy)
TABLE(LeagueMonsterConfig, LeagueMonsterConfig)
TABLE(LeagueMonsterBaseList, LeagueMonsterBase)
TABLE(LeagueMonsterLevelConfig, LeagueMonsterLevel)
TABLE(LeagueMonsterMagicalConfigs, LeagueMonsterMagicalConf)
#undef TABLE

// --- Characters
Rec<RoleConfig> GetRoleConfig(int roleId) { return Find<&RoleConfig::id>(roleId); }

// Unlike GetRoleConfig it never answers null: an unknown id gives a new, default RoleConfig. It
// also walks the list and takes the first match, where the index keeps the last.
Rec<RoleConfig> FindRole(int roleId) {
  auto found = RoleList().Find([&](const Rec<RoleConfig>& role) { return role->id == roleId; });
  return found ? found : New<RoleConfig>();
}

// Serves as the index's key function, so RoleEquip has to pack type and level in this same order.
static int64_t EquipKey(const RoleEquipConf& equip) { return Pair(equip.type, equip.level); }
Rec<RoleEquipConf> RoleEquip(int type, int level) { return Find<&EquipKey>(Pair(type, level)); }

Rec<RoleGarmentConf> FindRoleGarmentConfByGarmentId(int garmentId) {
  return Find<&RoleGarmentConf::garmentId>(garmentId);
}
// An unknown role gets an empty list, which lets the default suit's search run without a check.
const List<RoleGarmentConf>& FindRoleGarmentSuits(int roleId) { return Group<&RoleGarmentConf::roleId>(roleId); }
// The default is the role's first garment in table order with suit 0; null if it has none.
Rec<RoleGarmentConf> FindRoleGarmentDefaultSuit(int roleId) {
  return FindRoleGarmentSuits(roleId).Find([](const Rec<RoleGarmentConf>& garment) { return garment->suit == 0; });
}

// --- Rings
static int RingKey(const RoleRingConfData& ring) { return ring.id * 100000 + ring.vtype; }
// Keys are id * 100000 + vtype, 332001 for id 3 and vtype 32001, and stay distinct while vtype is
// below 100000.
const Dict<int, Rec<RoleRingConfData>>& RoleRingConfDataDic() { return Index<&RingKey>(); }

Rec<RoleRingConfData> ShowRoleRingConfDataByLvAndType(int lv, int type) {
  // Ten levels share a band: 1 to 10 give 1, 25 gives 24 / 10 + 1 = 3, and from 341 on it stays
  // 35.
  int band = lv < 351 ? (lv - 1) / 10 + 1 : 35;
  return Find<&RingKey>(band * 100000 + type);
}

// Grades a value by its place between the ring's min and max: 1 to 6, or 0 when there is no such
// ring. With min 100 and max 200, 185 reaches 0.85, passes three limits and gets 4.
int ShowRarityRingConfDataByLvAndType(int lv, int type, double value) {
  auto ring = ShowRoleRingConfDataByLvAndType(lv, type);
  if (!ring) return 0;
  double span = ring->max - ring->min;
  // Avoids a division by zero; with so wide a span ordinary values stay at grade 1.
  if (span <= 0) span = 1e13;
  double reached = (value - ring->min) / span;
  int grade = 1;
  // A value exactly on a limit already counts as having reached it.
  for (double limit : {0.4, 0.6, 0.8, 0.95, 0.995}) grade += reached >= limit;
  return grade;
}

// --- Skills
static PerRun<Dict<int, std::string>> skillLevels;
void InitSkillLevelList(const List<SingleSkillLevel>& more) {
  // A level whose k is already there is overwritten, so the latest text counts.
  for (auto& level : more) (*skillLevels)[level->k] = level->v;
}
const Dict<int, std::string>& SkillLevelList() {
  // The table is read only while the map is empty.
  if (skillLevels->empty()) InitSkillLevelList(Rows<SingleSkillLevel>());
  return *skillLevels;
}

// Doubling leaves the lowest bit for the shift: id 7 has key 14 without and 15 with it. This holds
// for a shift of 0 or 1.
static int AttackKey(const AttackConst& attack) { return attack.id * 2 + attack.shift; }
Rec<AttackConst> FindAttackConstById(int id, bool isShift) { return Find<&AttackKey>(id * 2 + isShift); }

const List<SkillOpen>& SkillOpenList() {
  // A plain static is enough, as the list comes from code and not from the archive.
  static const List<SkillOpen> open = SkillOpen::GetConfig();
  return open;
}

// The numbers have a gap at 32009, so a look-up must allow for a missing name.
const Dict<int, std::string>& SophiAttrInfo() {
  static const Dict<int, std::string> names{
      {0, "没有开启"}, {32000, "无"},   {32001, "攻击"}, {32002, "防御"}, {32003, "血量"},
      {32004, "速度"}, {32005, "命中"}, {32006, "闪避"}, {32007, "暴击"}, {32008, "免暴"},
      {32010, "冰冻"}, {32011, "中毒"}, {32012, "晕眩"}, {32013, "混乱"}, {32014, "灼烧"},
  };
  return names;
}

// --- Pets
const Dict<int, Rec<::PetConfig>>& PetConfigDict() { return Index<&::PetConfig::id>(); }
// Uses the same index as PetConfigDict, so both give the same row objects.
Rec<::PetConfig> FindPetConfigById(int id) { return Find<&::PetConfig::id>(id); }

// --- Items, prices, furniture
const Dict<int, Rec<ItemBase>>& ItemDict() { return Index<&ItemBase::id>(); }
// The key here is the row's name, a text, not a number.
const Dict<std::string, Rec<::FuncMall>>& FuncMall() { return Index<&::FuncMall::name>(); }
Rec<::FuncMall> ShowFuncMall(const std::string& key) { return Find<&::FuncMall::name>(key); }
Rec<HouseItem> FindHouseItemById(int id) { return Find<&HouseItem::id>(id); }

// Collects each suit's items from six columns, where 0 marks an unused one: 501, 502 and four
// zeros give a list of two.
const Dict<int, List<int>>& suitConfiIdList() {
  static PerRun<Dict<int, List<int>>> suits;
  if (suits->empty())
    for (auto& suit : suitConfig())
      for (int item : {suit->itemId1, suit->itemId2, suit->itemId3, suit->itemId4, suit->itemId5, suit->itemId6}) {
        // Made before the test for 0, so that a suit without items still has its entry, an empty
        // list.
        auto& items = (*suits)[suit->id];
        if (item) items.push_back(item);
      }
  return *suits;
}

// --- The player
int FindLvConstExpRateByLevel(int level) {
  auto row = Find<&LvConst::lv>(level);
  // The rate is in thousandths, as DailyTasks::RewardOf divides by 1000: 1500 makes 300 of 200. A
  // level without a row gets 1000, which leaves the amount unchanged.
  return row ? row->missionBonusMulti : 1000;
}
Rec<OpenLevelDefine> ShowOpenLeavelDefineById(int id) { return Find<&OpenLevelDefine::id>(id); }
Rec<::VipConst> FindVipByLevel(int level) { return Find<&::VipConst::vipLevel>(level); }
Rec<Festival> GetFestivalById(int id) { return Find<&Festival::id>(id); }

// --- Gates
Rec<::GateDefine> SingleGateDefine(int gateId) { return Find<&::GateDefine::gateId>(gateId); }

// Chapter 1, section 1 has key 1, and chapter 2, section 3 has 20 + 3 - 10 = 13. Keys stay
// distinct for sections 1 to 10; an eleventh would meet the next chapter's first.
static int ChapterKey(const ::GateDefine& gate) { return gate.chapterId * 10 + gate.sectionId - 10; }
const List<::GateDefine>& StructGateDefine(int key) { return Group<&ChapterKey>(key); }

// The season is compared with the gates' chapterId; the inner dictionary goes by sectionId and
// keeps the table's order within a section.
const Dict<int, List<::GateDefine>>& ChapterGateDefine(int season) {
  static PerRun<Dict<int, Dict<int, List<::GateDefine>>>> seasons;
  if (seasons->empty())
    for (auto& gate : GateDefine()) (*seasons)[gate->chapterId][gate->sectionId].push_back(gate);
  static const Dict<int, List<::GateDefine>> none;
  // Searches with find, because [] would add an entry for each unknown season.
  auto found = seasons->find(season);
  return found == seasons->end() ? none : found->second;
}

static int64_t NpcKey(const NpcRole& npc) { return Pair(npc.gateId, npc.mode); }
// Several rows may share gate and mode, so this groups them instead of keeping the last one only.
const List<NpcRole>& ShowNpcRole(int gateId, int mode) { return Group<&NpcKey>(Pair(gateId, mode)); }

const Dict<int, Rec<::NpcRoleConfig>>& NpcRoleConfigDict() { return Index<&::NpcRoleConfig::modelId>(); }
Rec<::NpcRoleConfig> NpcRoleInfo(int modelId) {
  auto row = Find<&::NpcRoleConfig::modelId>(modelId);
  if (row) return row;
  // A substitute that carries just the modelId spares callers the null check. It is new at each
  // call and not added to NpcRoleConfigDict.
  row = New<::NpcRoleConfig>();
  row->modelId = modelId;
  return row;
}

// --- League
Rec<::LeagueMonsterConfig> FindLeagueMonsterById(int id) { return Find<&::LeagueMonsterConfig::id>(id); }
// Has an index of its own beside the one by id; if rows share a modelId, the last one answers.
Rec<::LeagueMonsterConfig> FindLeagueMonsterByModelId(int id) { return Find<&::LeagueMonsterConfig::modelId>(id); }
}  // namespace XmlSysConfig
