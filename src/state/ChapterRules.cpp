/*
 * Answers what the player may do in the story by setting the gate tables from the configuration
 * against the career record and today's counters. The small lookups in the unnamed namespace turn
 * a missing record into null or 0, and the star, try and sweep questions are built on them.
 * WhyClosed holds the opening rules, and both NextGate and LastEliteChapter treat its empty text
 * as "open". The previews at the end stand apart from this: they scale a row of a base table by
 * the rates of a character or guardian.
 */
#include "state/ChapterRules.h"

#include "config/XmlSysConfig.h"
#include "entities/DailyInfo.h"
#include "entities/GameWorldConfig.h"
#include "entities/GateDefine.h"
#include "entities/GateTalkInfo.h"
#include "entities/GateTry.h"
#include "entities/LeagueMonsterBase.h"
#include "entities/LeagueMonsterConfig.h"
#include "entities/PlayerCareer.h"
#include "entities/RoleBase.h"
#include "entities/RoleConfig.h"
#include "entities/SectionBoxInfo.h"
#include "entities/SectionInfo.h"
#include "state/Global.h"
#include "state/UserInstance.h"

namespace ChapterHelper {
namespace {
Rec<SectionInfo> Won(int gateId) {
  const Rec<PlayerCareer> career = UserInstance::PlayerCareer();
  return career ? career->careerInfo.Find([&](const auto& g) { return g && g->gateId == gateId; }) : nullptr;
}
Rec<GateTry> Today(int gateId) {
  const Rec<DailyInfo> daily = UserInstance::DailyInfo();
  return daily ? daily->careerTry.Find([&](const auto& g) { return g && g->gateId == gateId; }) : nullptr;
}
int Furthest() {
  const Rec<PlayerCareer> career = UserInstance::PlayerCareer();
  return career ? career->maxGateId : 0;
}
int Energy() { return UserInstance::UserData() ? UserInstance::UserData()->energy : 0; }
}  // namespace

// --- Gates

Rec<SectionInfo> FindSectionInfo(int gateId) {
  // The result is never null, so callers read stars from it without a check. What is written into
  // the empty one is lost, and whether a gate was won has to be asked of Won, as IsFightCurGate
  // does.
  const Rec<SectionInfo> won = Won(gateId);
  return won ? won : New<SectionInfo>();
}
int FindGateStar(int gateId, bool isElite) {
  const Rec<SectionInfo> won = FindSectionInfo(gateId);
  return isElite ? won->eliteStar : won->star;
}
int FindNormalGateStar(int gateId) { return FindGateStar(gateId, false); }
bool IsFightCurGate(int gateId) { return static_cast<bool>(Won(gateId)); }
int EnergyOf(bool isElite) {
  const Rec<GameWorldConfig>& world = Global->gameWorldConfig;
  // Without the world configuration the cost is 0, which FindMaxWipeTime turns into kNoEnergy
  // instead of dividing by it.
  return !world ? 0 : isElite ? world->vitElite : world->vitNormal;
}
int FindGateTryTime(int gateId) {
  const Rec<GateTry> today = Today(gateId);
  return today ? today->tryTime : 0;
}
int GetEliteCopyResetTimes(int gateId) {
  const Rec<GateTry> today = Today(gateId);
  return today ? today->eliteResetCount : 0;
}
Rec<GateTalkInfo> FindTalk(int gateId, int wave) {
  return XmlSysConfig::GateTalkInfo().Find(
      [&](const auto& talk) { return talk->gateId == gateId && talk->waveId == wave; });
}

std::string WhyClosed(const GateDefine& gate, bool isElite) {
  // The level comes first for both kinds, so it is the reason shown when several apply. The user
  // data must be there by now.
  if (UserInstance::UserData()->level < gate.level) return fmt::format("{}级开启", gate.level);
  // Normal gates open one after another: with 14 as the furthest, 15 is open and 16 is not.
  if (!isElite) return gate.gateId > Furthest() + 1 ? "通过前面的关卡后开启" : "";
  // Elite gates need the chapter's last normal gate first, then at least one star on the elite
  // gate named by elitePrefix. A prefix of 0 means there is none to win before.
  if (Furthest() < gate.sectionMaxGateId) return "通过本章的普通关卡后开启";
  return gate.elitePrefix && FindGateStar(gate.elitePrefix, true) < 1 ? "通过前面的精英关卡后开启" : "";
}
Rec<GateDefine> NextGate() {
  const int furthest = Furthest();
  const Rec<GateDefine> next = GetSingleGateDefine(furthest + 1);
  // With nothing won yet the first gate is the answer even if the level closes it. Later the story
  // moves on only to a gate that exists and is open; behind the last gate next is null and the
  // furthest one is returned.
  if (!furthest || (next && WhyClosed(*next, false).empty() && FindGateStar(furthest, false) > 0)) return next;
  return GetSingleGateDefine(furthest);
}
Rec<GateDefine> LastEliteChapter() {
  Rec<GateDefine> last;
  // The last match in table order wins, so this counts on rows that ascend by chapter. The gate
  // with innerId 1 stands for its chapter.
  for (const Rec<GateDefine>& gate : XmlSysConfig::GateDefine())
    if (gate->innerId == 1 && WhyClosed(*gate, true).empty()) last = gate;
  return last;
}

int FindMaxWipeTime(int gateId, bool isElite) {
  // With energy 50 and a cost of 12 the count is 4. If an elite gate then allows 3 tries a day and
  // 1 is used, 2 are left and the result is 2.
  const int cost = EnergyOf(isElite), count = cost > 0 ? Energy() / cost : 0;
  if (count < 1) return kNoEnergy;
  if (!isElite) return std::min(count, kSweeps);
  // The configuration needs no check here: a count above 0 means that EnergyOf found it.
  const int left = Global->gameWorldConfig->eliteDaily - FindGateTryTime(gateId);
  return left < 1 ? kNoTries : std::min({count, left, kSweeps});
}

// --- Chapters

Rec<GateDefine> GetSingleGateDefine(int gateId) { return XmlSysConfig::SingleGateDefine(gateId); }
List<GateDefine> GetSingleSectionDefine(int season, int chapter) {
  // The table is keyed by a chapter number that runs through the seasons: season 2, chapter 3
  // gives 20 + 3 - 10 = 13.
  return XmlSysConfig::StructGateDefine(season * 10 + chapter - 10);
}
int GetMaxChapter(int season) {
  const int reached = Furthest();
  const auto& chapters = XmlSysConfig::ChapterGateDefine(season);
  int furthest = 1;
  // Chapters are keyed from 1, and a chapter's first gate already knows the last gate id of the
  // chapter. With 20 reached and chapters ending at 10, 20 and 30, the second one sets the result
  // to 3.
  for (int i = 1; i <= static_cast<int>(chapters.size()); ++i)
    if (auto gates = chapters.find(i); gates != chapters.end() && !gates->second.empty())
      if (reached >= gates->second[0]->sectionMaxGateId) furthest = i + 1;
  return furthest;
}

int FindReceiveStatus(int season, int chapter, bool elite) {
  const Rec<PlayerCareer> career = UserInstance::PlayerCareer();
  if (!career) return 0;
  // In these records chapterId holds the season and sectionId the chapter within it.
  const auto box =
      career->boxInfo.Find([&](const auto& b) { return b && b->chapterId == season && b->sectionId == chapter; });
  // One number holds both counts, elite in the tens and normal in the ones: 21 means two elite
  // chests and one normal chest claimed.
  return !box ? 0 : elite ? box->award / 10 : box->award % 10;
}
bool CanGetReward(int season, int chapter, int stars, bool isElite) {
  constexpr int kNeeded[] = {9, 21, 30};  // stars for each of a chapter's chests
  const int claimed = FindReceiveStatus(season, chapter, isElite);
  // The number of claimed chests is also the index of the next one: after 1 claimed, 21 stars are
  // needed. The range is checked first, since 3 would read past the array.
  return claimed >= 0 && claimed < 3 && stars >= kNeeded[claimed];
}

// --- Previews

int ShowRoleCardId(int roleId) { return roleId * 10 + 3000; }

// Multiplying before dividing keeps the fraction until the end, where it is cut: 250 at 12500
// gives 312.
int64_t calRateValue(int64_t base, int rate) { return base * rate / 10000; }

namespace {
// Serves both kinds of base rows, as long as they and their configurations share these field
// names. Without a row for the grade and level the result is an object with its initial values,
// not null.
template <class Base, class Config>
Rec<Base> Preview(const List<Base>& rows, int rebirth, int level, const Config& config) {
  auto shown = New<Base>();
  const Rec<Base> row = rows.Find([&](const auto& r) { return r->rebirth == rebirth && r->level == level; });
  if (!row) return shown;
  // Takes a pointer to a field, so one lambda reads it from the row and writes it to the copy,
  // cast back to the field's own type.
  auto scale = [&](auto Base::* value, int rate) {
    (*shown).*value =
        static_cast<std::remove_reference_t<decltype((*shown).*value)>>(calRateValue((*row).*value, rate));
  };
  scale(&Base::attack, config.attackRate), scale(&Base::defence, config.defenceRate);
  scale(&Base::speed, config.speedRate), scale(&Base::maxhp, config.maxHpRate);
  scale(&Base::hit, config.hitRate), scale(&Base::hitRes, config.hitResRate);
  scale(&Base::crit, config.critRate), scale(&Base::critRes, config.critResRate);
  return shown;
}
}  // namespace

Rec<RoleBase> ShowRoleBase(int rebirth, int level, const RoleConfig& config) {
  return Preview(XmlSysConfig::RoleBaseList(), rebirth, level, config);
}
Rec<LeagueMonsterBase> showMonsterBase(int rebirth, int level, const LeagueMonsterConfig& config) {
  return Preview(XmlSysConfig::LeagueMonsterBaseList(), rebirth, level, config);
}
}  // namespace ChapterHelper
