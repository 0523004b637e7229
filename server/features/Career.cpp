/*
 * Works on a player's story progress in me.extra: stars for each gate, chests of each chapter, and
 * the day's tries. The Gates functions answer what is won, open or still allowed today; the
 * handlers after them build resets, chests, loot search and shared victories on those answers.
 * Resets and chests that break a rule end with a thrown Refused. Prepare fills the same records
 * for players who start further on, and the Feature at the end ties the handlers to the client's
 * requests.
 */
#include "requests/ReqCareer.h"
#include "requests/ReqDailyInviteInfo.h"
#include "server/features/Gates.h"
#include "server/features/WildPets.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"
#include "server/game/Tables.h"

// What a player has reached in the story: stars, their chests, tries at elite gates.
namespace server {
namespace Gates {
Rec<SectionInfo> Won(const Account& me, int gateId) {
  return me.extra->career->careerInfo.Find([&](auto& g) { return g->gateId == gateId; });
}
int32_t SectionInfo::* StarOf(bool elite) { return elite ? &SectionInfo::eliteStar : &SectionInfo::star; }
// Zero stands both for a gate without a record and for one won only in the other mode.
int Stars(const Account& me, int gateId, bool elite) {
  const Rec<SectionInfo> won = Won(me, gateId);
  return won ? (*won).*StarOf(elite) : 0;
}

// The first check that fails decides the refusal code. A prefix of 0 or less means that no gate
// has to be won before. Elite mode also wants normal stars at sectionMaxGateId. Tries and energy
// are not looked at here.
Rec<GateDefine> Need(const Account& me, int gateId, bool elite) {
  const Rec<GateDefine> gate = XmlSysConfig::SingleGateDefine(gateId);
  if (!gate) throw Refused{kNoGate, ""};
  if (me.player->level < gate->level) throw Refused{kClosed, ""};
  const int before = elite ? gate->elitePrefix : gate->normalPrefix;
  if (before > 0 && !Stars(me, before, elite)) throw Refused{kWinTheOneBefore, ""};
  if (elite && !Stars(me, gate->sectionMaxGateId, false)) throw Refused{kWinTheOneBefore, ""};
  return gate;
}
// Turns the refusal of Need into false, so that both follow the same rules.
bool IsOpen(const Account& me, int gateId, bool elite) {
  try {
    return static_cast<bool>(Need(me, gateId, elite));
  } catch (const Refused&) { return false; }
}
int Energy(const Account& me, bool elite) {
  const GameWorldConfig& world = *me.extra->gameWorldConfig;
  return elite ? world.vitElite : world.vitNormal;
}

// Makes the day's record on first use and calls DailyChanged each time, even if the caller then
// changes nothing. NeedTries only looks and creates no record.
GateTry& Today(Account& me, int gateId) {
  List<GateTry>& all = me.extra->dailyInfo->careerTry;
  Rec<GateTry> today = all.Find([&](auto& t) { return t->gateId == gateId; });
  if (!today) {
    today = New<GateTry>();
    today->gateId = gateId;
    all.push_back(today);
  }
  me.DailyChanged();
  return *today;
}
void NeedTries(Account& me, int gateId, int count) {
  const auto today = me.extra->dailyInfo->careerTry.Find([&](auto& t) { return t->gateId == gateId; });
  // With eliteDaily at 3 and two tries used, a count of 1 passes and a count of 2 is refused.
  // Nothing is booked here.
  if ((today ? today->tryTime : 0) + count > me.extra->gameWorldConfig->eliteDaily)
    throw Refused{kNoTries, std::to_string(gateId) + ","};
}
}  // namespace Gates

namespace {
constexpr int kNoMoreResets = 31008, kNoChest = 20015, kChestIsClosed = 20016;

List<GateTry> Reset(Account& me, int gateId) {
  GateTry& today = Gates::Today(me, gateId);
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(me.player->vipLevel);
  if (!vip || today.eliteResetCount >= vip->resetElitePve) throw Refused{kNoMoreResets, ""};
  // eliteResetCount is still the old count, so the first reset of the day looks up RESET_PVE-1.
  // Payment comes before the counters change: if Take throws, they stay as they were.
  me.Take(Award::TYPE_DIAMOND, 0,
          XmlSysConfig::ShowFuncMall("RESET_PVE-" + std::to_string(today.eliteResetCount + 1))->price);
  today.tryTime = 0;
  ++today.eliteResetCount;
  return me.extra->dailyInfo->careerTry;
}

// --- The three chests of a chapter's stars, one after the other

SectionBoxInfo& Chests(Account& me, int season, int chapter) {
  List<SectionBoxInfo>& all = me.extra->career->boxInfo;
  // The season is kept in chapterId and the chapter in sectionId.
  Rec<SectionBoxInfo> chests = all.Find([&](auto& b) { return b->chapterId == season && b->sectionId == chapter; });
  if (!chests) {
    chests = New<SectionBoxInfo>();
    chests->chapterId = season, chests->sectionId = chapter;
    all.push_back(chests);
  }
  return *chests;
}

List<Award> OpenChest(Account& me, int season, int chapter, int mode) {
  constexpr int kStars[] = {9, 21, 30};
  const bool elite = mode == PlayerCareer::MODE_ELITE;
  const Rec<GateStarAward> row = XmlSysConfig::GateStarAward().Find([&](auto& r) {  // ten chapters a season
    // Sections are numbered on through the seasons: sectionId 10 is season 1, chapter 10, and 11
    // is season 2, chapter 1.
    return season == (r->sectionId - 1) / 10 + 1 && chapter == (r->sectionId - 1) % 10 + 1;
  });
  if (!row) throw Refused{kNoChest, ""};
  int stars = 0;
  for (const Rec<GateDefine>& gate : XmlSysConfig::StructGateDefine(row->sectionId))
    stars += Gates::Stars(me, gate->gateId, elite);
  SectionBoxInfo& chests = Chests(me, season, chapter);
  // award holds two counters: its units count the normal chests taken, its tens the elite ones. At
  // 21 an elite request finds 2 taken, needs 30 stars, raises award to 31 and gets eliteAwards3.
  // Three taken must be refused before kStars is indexed.
  const int taken = elite ? chests.award / 10 : chests.award % 10;
  if (taken >= 3 || stars < kStars[taken]) throw Refused{kChestIsClosed, ""};
  chests.award += elite ? 10 : 1;
  const List<Award>* all[] = {&row->awards1,      &row->awards2,      &row->awards3,
                              &row->eliteAwards1, &row->eliteAwards2, &row->eliteAwards3};
  return me.Give(*all[taken + (elite ? 3 : 0)]);
}

// --- Where an item can be won: what is open comes first

List<GateSimple> Drops(Account& me, int goodsId) {
  constexpr int kMost = 20;
  List<GateSimple> open, closed;
  for (const Rec<GateDefine>& gate : XmlSysConfig::GateDefine())
    for (const int mode : {PlayerCareer::MODE_NORMAL, PlayerCareer::MODE_ELITE}) {
      const bool elite = mode == PlayerCareer::MODE_ELITE;
      const List<WeightAward>& loot = (elite ? gate->elite : gate->normal)->itemList;
      if (!loot.Find([&](auto& a) { return a->type == Award::TYPE_ITEM && a->itemId == goodsId; })) continue;
      auto found = New<GateSimple>();
      found->gateId = gate->gateId, found->name = gate->name, found->mode = mode;
      found->star = Gates::Stars(me, gate->gateId, elite), found->power = Gates::Energy(me, elite);
      found->isOpen = Gates::IsOpen(me, gate->gateId, elite);
      (found->isOpen ? open : closed).push_back(found);
    }
  for (const Rec<GateSimple>& gate : closed) open.push_back(gate);
  // The cut comes after joining, so closed gates drop out first: 15 open and 12 closed leave 15
  // and 5.
  if (open.size() > kMost) open.resize(kMost);
  return open;
}

// A victory is shared with friends: diamonds, once a day for each gate and mode.
Rec<PlayerCareer> Share(Account& me, int mode, int gateId) {
  constexpr int kDiamonds = 20;
  const bool elite = mode == PlayerCareer::MODE_ELITE;
  if (!Gates::Stars(me, gateId, elite)) return me.extra->career;
  List<int32_t>& shared = me.kept.Get<List<int32_t>>("gates.shared");
  // Gate and mode become one number: gate 7 gives 14 for normal and 15 for elite, so no two pairs
  // collide.
  if (const int32_t which = gateId * 2 + elite; !shared.Contains(which)) {
    shared.push_back(which);
    me.Give(Award::TYPE_DIAMOND, 0, kDiamonds);
    me.Did(Deed::Shared);
  }
  return me.extra->career;
}
// The key must match the one in Share, or yesterday's gates would stay on the list and earn
// nothing today.
const NewDay shares([](Account& me, int) { me.kept.Get<List<int32_t>>("gates.shared").clear(); });

// Who plays on stands in the middle of a chapter, with a chest waiting.
void Prepare(Account& me, Prepared as) {
  if (as == Prepared::New) return;
  // Together these are 9 stars, just what OpenChest asks for the first chest.
  constexpr int kStars[] = {3, 2, 3, 1};  // of the running chapter's gates
  const int before = as == Prepared::Level120 ? 120 : 60, elite = before / 2;
  PlayerCareer& career = *me.extra->career;
  for (int gate = 1; gate <= before + 4; ++gate) {
    auto won = New<SectionInfo>();
    won->gateId = gate, won->star = gate <= before ? 3 : kStars[gate - before - 1],
    won->eliteStar = gate <= elite ? 3 : 0;
    // The ascending order matters to WildPets::Come, which takes the end of this list for where he
    // plays now.
    career.careerInfo.push_back(won);
  }
  career.maxGateId = before + 4, career.maxEliteGateId = elite;
  for (int gate = 1; gate <= before; gate += 10) {
    SectionBoxInfo& chests = Chests(me, (gate - 1) / 100 + 1, (gate - 1) % 100 / 10 + 1);
    // With 60 gates before, elite is 30: the chapters from gates 1 and 11 get 33, all six chests
    // taken. The one from gate 21 gets 3, so its elite chests still wait.
    chests.award = gate + 10 <= elite ? 33 : 3;
  }
}

const Feature career(
    [](Functions& f) {
      f.On(&ReqCareer::FindChapterCareer, [](Account& me) {
        // Called for its effect alone: pet places that are missing or too old are replaced before
        // the answer.
        WildPets::Places(me);
        return std::tuple(me.extra->career, me.extra->dailyInfo->careerTry);
      });
      f.On(&ReqCareer::ResetGate, &Reset);
      f.On(&ReqCareer::ReceiveSectionBox, [](Account& me, int season, int chapter, int mode) {
        const List<Award> given = OpenChest(me, season, chapter, mode);
        return std::tuple(me.extra->career->boxInfo, given);
      });
      f.On(&ReqCareer::QueryGateLoot, &Drops);
      f.On(&ReqDailyInviteInfo::BattleBossVictoryShare, &Share);
    },
    Prepare);
}  // namespace
}  // namespace server
