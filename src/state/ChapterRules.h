#pragma once
#include <string>

#include "net/List.h"

struct GateDefine;
struct GateTalkInfo;
struct LeagueMonsterBase;
struct LeagueMonsterConfig;
struct RoleBase;
struct RoleConfig;
struct SectionInfo;

// What the player has reached in the story: seasons of ten chapters of ten gates, each gate normal and elite. Whatever is
// unknown has no stars and no tries.
namespace ChapterHelper {
// --- Gates
constexpr int SeasonOf(int gateId) { return (gateId - 1) / 100 + 1; }
constexpr int ChapterOf(int gateId) { return (gateId - 1) % 100 / 10 + 1; }
Rec<SectionInfo> FindSectionInfo(int gateId);  // an empty one for a gate that was never won
int FindGateStar(int gateId, bool isElite);
int FindNormalGateStar(int gateId);
bool IsFightCurGate(int gateId);  // was won once
int EnergyOf(bool isElite);       // for one fight or sweep
int FindGateTryTime(int gateId);  // today's elite tries
int GetEliteCopyResetTimes(int gateId);
Rec<GateTalkInfo> FindTalk(int gateId, int wave);  // a dialogue in this gate's battle, or none

std::string WhyClosed(const GateDefine& gate, bool isElite);  // what the player lacks for it; empty: he may fight there
// Where the story goes on: behind the furthest gate that was won, or there again while the player's level is too low.
Rec<GateDefine> NextGate();
Rec<GateDefine> LastEliteChapter();  // whose elite gates are open, by its first one; none: no chapter is won yet

// How many sweeps one tap does, at most ten: so many at once are for everybody.
constexpr int kSweeps = 10, kNoEnergy = -2, kNoTries = -3;
int FindMaxWipeTime(int gateId, bool isElite);

// --- Chapters
Rec<GateDefine> GetSingleGateDefine(int gateId);
List<GateDefine> GetSingleSectionDefine(int season, int chapter);
int GetMaxChapter(int season);  // the furthest one that can be reached; one more than there are when all are won
// Star chests: how many of a chapter's three are claimed, and whether the next one may be.
int FindReceiveStatus(int season, int chapter, bool elite);
bool CanGetReward(int season, int chapter, int stars, bool isElite);

// --- What characters and guardians will be at a grade and a level
int ShowRoleCardId(int roleId);
Rec<RoleBase> ShowRoleBase(int rebirth, int level, const RoleConfig& config);
Rec<LeagueMonsterBase> showMonsterBase(int rebirth, int level, const LeagueMonsterConfig& config);
int64_t calRateValue(int64_t base, int rate);  // in parts of 10000
}  // namespace ChapterHelper
