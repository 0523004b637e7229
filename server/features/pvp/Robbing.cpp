/*
 * Runs the robberies of fragments, both those the player starts and those he suffers. Search()
 * stores the wanted piece and lets Look() draw three holders; Start() accepts one of these, and
 * Ended() pays and reports when the running battle is over. BeRobbed() fights at once without the
 * player, and a loss there can leave a report that Revenge() turns into another battle. The piece,
 * the holders shown and those robbed today are kept with the account between requests.
 */
#include "engine/Random.h"
#include "engine/Texts.h"
#include "requests/ReqBattleRob.h"
#include "requests/ReqGuide.h"
#include "requests/ReqPvpSearch.h"
#include "server/features/guide/Guide.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"
#include "server/game/Mails.h"
#include "server/game/Others.h"
#include "server/game/Replays.h"
#include "server/game/RunningBattle.h"
#include "server/game/Tables.h"

// Fragments can be taken from others, and others take them from the player. Each robbery leaves a report, which offers
// revenge to who has lost something.
namespace server {
namespace {
constexpr int kNoRobberies = 30005;
constexpr int kHolders = 3, kGuidedPiece = 3201, kReports = 20, kRobbedEach = 3;  // days
constexpr int kBuffPercent = 10;
constexpr const char* kKind = "rob";
enum What { kVictim, kPiece, kReport };  // what a running robbery knows

// A piece can be robbed if it is a part of at least one combination that allows it.
bool CanRob(int piece) {
  return !!XmlSysConfig::CombineList().Find(
      [&](auto& r) { return r->canRob && r->baseInfo.Find([&](auto& part) { return part->itemId == piece; }); });
}
// Holds the victims of won robberies, without revenge; it is emptied when a new day begins.
List<int64_t>& RobbedToday(Account& me) { return me.kept.Get<List<int64_t>>("rob.done"); }
List<int64_t>& Shown(Account& me) { return me.kept.Get<List<int64_t>>("rob.shown"); }
// 0 until he searches for the first time, which Query() answers without holders.
int32_t& Searched(Account& me) { return me.kept.Get<int32_t>("rob.piece"); }

// --- Who has one

// Other ones than those who were shown last, as long as there are some. The first is about as far as the player.
void Look(Account& me) {
  constexpr size_t kAlike = 8;
  List<int64_t>& shown = Shown(me);
  std::vector<int64_t> others = Others::All();
  std::erase_if(others, [&](int64_t id) { return shown.Contains(id) || RobbedToday(me).Contains(id); });
  // With fewer than three left, it starts again from the full list, so those shown or robbed
  // before may return. The loop below counts on at least three being in there.
  if (others.size() < kHolders) others = Others::All();
  std::ranges::sort(others, {}, [&](int64_t id) { return std::abs(Others::Level(id) - me.player->level); });
  shown.clear();
  while (shown.size() < kHolders) {
    // The list is sorted by the distance in level, so the first is drawn from the eight nearest
    // and the other two from all that remain.
    const size_t among = shown.empty() ? std::min(kAlike, others.size()) : others.size();
    const auto one = others.begin() + Random::Int(0, static_cast<int>(among));
    // The id has to be copied out before erase() makes the iterator invalid.
    shown.push_back(*one);
    others.erase(one);
  }
}
Rec<PvpSearch> Holders(Account& me) {
  auto found = New<PvpSearch>();
  found->playerId = me.id, found->name = me.player->name, found->goodsId = Searched(me);
  // For a piece that cannot be robbed, the answer has no holders.
  if (!CanRob(Searched(me))) return found;
  // Draws only if nobody is shown yet, so that repeated questions give the same three and Start()
  // can check against them.
  if (Shown(me).empty()) Look(me);
  for (const int64_t id : Shown(me)) {
    const Account& who = *me.world.Find(id);
    auto holder = New<PvpFightInfo>();
    // Copies the profile into the base part only; the status is set separately below.
    static_cast<OtherPlayer&>(*holder) = *Others::Profile(who, who.extra->playerDefendRole->rIds);
    holder->list.RemoveIf([](auto& role) { return !role; });
    holder->pvpStatus = RobbedToday(me).Contains(id) ? PvpFightInfo::PVP_STATUS_YET : PvpFightInfo::PVP_STATUS_NOT;
    found->fightInfo.push_back(holder);
  }
  return found;
}
using Found = std::tuple<bool, Rec<PvpSearch>>;
Found Search(Account& me, int piece) {
  Searched(me) = piece;
  Look(me);
  return {true, Holders(me)};
}
Found Query(Account& me) { return {true, Searched(me) ? Holders(me) : nullptr}; }

// --- A robbery

Rec<PvpRecord> Report(Account& me, int type, const Account& other, int piece, bool won, int64_t replay) {
  // Returns the report that was stored, so that callers can add the award and the revenge to it
  // afterwards.
  auto report = New<PvpRecord>();
  const bool attack = type == PvpRecord::TYPE_ATTACK;
  report->id = ++me.kept.Get<int32_t>("reports.last");
  report->attackId = attack ? me.id : other.id, report->defendId = attack ? other.id : me.id;
  report->head = other.player->head, report->name = other.player->name, report->level = other.player->level;
  report->type = type, report->result = won ? PvpRecord::RESULT_WIN : PvpRecord::RESULT_LOSE;
  // Revenge() reads the piece back from this text.
  report->createTime = World::Now(), report->battleRecordId = replay, report->extra = std::to_string(piece);
  List<PvpRecord>& all = Mails::Reports(me);
  all.push_back(report);
  // New ones are added at the end here, so the oldest is the first.
  if (all.size() > kReports) all.erase(all.begin());
  return report;
}

Rec<BattlePosInfo> Begin(Account& me, const Account& victim, int piece, int report = 0, int buff = 0) {
  RunningBattle::Setup battle{.kind = kKind, .what = {victim.id, piece, report}, .own = Battle::LineUp(me)};
  // Each step of the buff adds ten percent: 1000 points with buff 2 become 1000 * 120 / 100 =
  // 1200. Everyone starts with full health, even without a buff.
  for (const Rec<Attacker>& one : battle.own->attackers)
    one->hp = one->hpMax = one->hpMax * (100 + kBuffPercent * buff) / 100;
  battle.waves = {Battle::LineUp(victim, victim.extra->playerDefendRole->rIds, false)};
  battle.enemy = &victim;
  return RunningBattle::Begin(me, battle);
}

std::tuple<bool, Rec<BattlePosInfo>> Start(Account& me, int64_t id) {
  DailyInfo& today = *me.extra->dailyInfo;
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(me.player->vipLevel);
  if (today.robCount >= DailyInfo::ROB_COUNT_MAX + (vip ? vip->pvpRevenge : 0)) throw Refused{kNoRobberies, ""};
  const Rec<PvpSearch> found = Holders(me);
  const Rec<PvpFightInfo> holder = found->fightInfo.Find([id](auto& h) { return h->playerId == id; });
  // Only somebody who is shown now and not yet robbed today is accepted. A refusal here comes
  // before the count and costs no robbery.
  if (!holder || holder->pvpStatus == PvpFightInfo::PVP_STATUS_YET) return {false, nullptr};
  // Counted at the start, so a lost robbery uses up one as well.
  ++today.robCount;
  me.DailyChanged();
  return {true, Begin(me, *me.world.Find(id), Searched(me))};
}

void Ended(Account& me, const RunningBattle& battle, BattleField& last) {
  const bool won = last.record->leftWin;
  const Account& victim = *me.world.Find(battle.What(kVictim));
  const int piece = static_cast<int>(battle.What(kPiece));
  // The player is on the left side of this battle; a defeat has no stars.
  last.result->star = won ? Battle::Stars(battle.Own()) : 0;
  if (won) last.result->list.push_back(me.Give(Award::TYPE_ITEM, piece, 1));
  const Rec<PvpRecord> report = Report(me, PvpRecord::TYPE_ATTACK, victim, piece, won, Replays::Keep(me, last));
  report->awardlist = last.result->list, report->isAttackerRead = true;
  me.Did(Deed::Robbed);
  // 0 for a plain robbery, otherwise the id of the report that is being avenged.
  const int64_t revenged = battle.What(kReport);
  // After a defeat nothing is marked, so the victim can be tried again and a revenge stays open.
  if (!won) return;
  if (!revenged) RobbedToday(me).push_back(victim.id);
  else if (auto old = Mails::Reports(me).Find([&](auto& r) { return r->id == revenged; }))
    old->revenge = PvpRecord::ALEADY_REVENGE;
}

std::tuple<bool, Rec<BattlePosInfo>> Revenge(Account& me, int id, int buff) {
  const Rec<PvpRecord> report = Mails::Reports(me).Find([id](auto& r) { return r->id == id; });
  // Only a robbery that really cost him a piece carries this mark, and a won revenge removes it.
  if (!report || report->revenge != PvpRecord::CAN_REVENGE) return {false, nullptr};
  // The number comes from the client, so it is brought into the known range before it sets the
  // price and the health.
  buff = std::clamp<int>(buff, PvpRecord::BUFF_NIL, PvpRecord::BUFF_2);
  if (buff)
    if (const auto price = XmlSysConfig::ShowFuncMall(FuncMall::REVENGE + std::to_string(buff)))
      me.Take(Award::TYPE_DIAMOND, 0, price->price);
  // The robber of that time is now the victim, and the same piece is at stake. This way does not
  // count as one of the day's robberies.
  return {true, Begin(me, *me.world.Find(report->attackId), Texts::ToInt(report->extra), id, buff)};
}

void NeedLesson(const Account& me) {
  if (me.extra->playerGuide->combine == Guide::kDone) throw Refused{99001, ""};
}

// Clients show these for the first of those found, whoever he is.
Rec<TeamPosInfo> LessonsVictims() {
  constexpr int kLevel = 5, kPower = 1053;
  List<NpcRole> three;
  for (const int id : {1, 5, 10}) {
    const Rec<RoleConfig> row = XmlSysConfig::GetRoleConfig(id);
    auto one = New<NpcRole>();
    one->roleId = static_cast<uint8_t>(id), one->modelId = static_cast<int16_t>(id), one->name = row->name;
    one->roleClass = row->roleClass, one->element = row->element, one->skillId = row->skill1;
    // The size before adding gives the positions 0, 1 and 2.
    one->level = kLevel, one->pos = static_cast<uint8_t>(three.size());
    three.push_back(one);
  }
  const Rec<TeamPosInfo> team = Battle::LineUp(three);
  team->fighting = kPower, team->faceLevel = 1;
  return team;
}

// --- The player as the victim: of what he has of pieces

void BeRobbed(Account& me, int64_t by) {
  List<int32_t> pieces;
  for (const Rec<Pack>& pack : me.extra->packList)
    if (pack->goodsCount > 0 && CanRob(pack->goodsId)) pieces.push_back(pack->goodsId);
  // Who has nothing to take is not attacked and gets no report.
  if (pieces.empty()) return;
  const int piece = pieces[Random::Int(0, pieces.size())];
  const Account& robber = *me.world.Find(by);
  const Rec<BattleField> field = Battle::Fight({Battle::LineUp(robber), &robber},
                                               {Battle::LineUp(me, me.extra->playerDefendRole->rIds, false), &me});
  field->progressId = RunningBattle::NewId(me.world);
  // The robber is on the left, so his victory is the player's loss.
  const bool lost = field->record->leftWin;
  const Rec<PvpRecord> report =
      Report(me, PvpRecord::TYPE_DEFEND, robber, piece, !lost, Replays::KeepForDefender(me, *field));
  if (!lost) return;
  // A lock is used up instead of the piece. The report then still shows a defeat, but without an
  // award and without the right to revenge.
  if (me.player->itemLockState && me.Count(Award::TYPE_ITEM, ItemBase::LOCK_ITEM_ID) > 0) {
    me.Take(Award::TYPE_ITEM, ItemBase::LOCK_ITEM_ID, 1);
    // With the last lock gone, the protection switches itself off.
    if (!me.Count(Award::TYPE_ITEM, ItemBase::LOCK_ITEM_ID)) me.player->itemLockState = Player::ITEM_LOCK_STATE_OFF;
    me.PlayerChanged();
    return;
  }
  me.Take(Award::TYPE_ITEM, piece, 1);
  report->awardlist = {MakeAward(Award::TYPE_ITEM, piece, 1)};
  report->revenge = PvpRecord::CAN_REVENGE;
}

const NewDay day([](Account& me, int) {
  // Has to stand before the check of the level, as the list is emptied for everybody.
  RobbedToday(me).clear();
  constexpr int kFrom = 10;  // levels
  // Spreads the players over three days by their ids: id 7 has the remainder 1 and is robbed on
  // days with the remainder 1.
  if (me.player->level >= kFrom && Days::Today() % kRobbedEach == me.id % kRobbedEach)
    BeRobbed(me, Others::kFirst + Random::Int(0, 100));
});

void Prepare(Account& me, Prepared as) {
  constexpr int64_t kRobber = 17;
  // Prepared players get one robbery in advance; new ones start without.
  if (as != Prepared::New) BeRobbed(me, kRobber);
}

const Feature robbing(
    [](Functions& f) {
      f.On(&ReqPvpSearch::Search, &Search);
      f.On(&ReqPvpSearch::Query, &Query);
      f.On(&ReqBattleRob::StartFight, &Start);
      f.On(&ReqBattleRob::PvpRevenge, &Revenge);
      f.On(&ReqBattleRob::NextFight, [](Account& me, int64_t progressId, int petId) {
        RunningBattle battle(me, kKind, progressId);
        // The function runs when the battle has its last field, and Ended() reads from the battle
        // what was stored at the beginning.
        return battle.Next(1, petId, [&](BattleField& last) { Ended(me, battle, last); });
      });
      // The guide's robbery is never refused, until its lesson has ended.
      f.On(&ReqGuide::RobView, [](Account& me) {
        NeedLesson(me);
        return Search(me, kGuidedPiece);
      });
      f.On(&ReqGuide::RobFight, [](Account& me) {
        NeedLesson(me);
        // Set again, because he may have searched for something else since. The piece has to be
        // one that CanRob() accepts, otherwise there is no first holder below.
        Searched(me) = kGuidedPiece;
        const int64_t first = Holders(me)->fightInfo[0]->playerId;
        // Goes past Start(), so neither the day's limit nor an earlier robbery stops it. The
        // report id 0 lets Ended() treat it as a plain robbery.
        return std::tuple(true, RunningBattle::Begin(me, {.kind = kKind,
                                                          .what = {first, kGuidedPiece, 0},
                                                          .own = Battle::LineUp(me),
                                                          .waves = {LessonsVictims()}}));
      });
    },
    Prepare, 61);
}  // namespace
}  // namespace server
