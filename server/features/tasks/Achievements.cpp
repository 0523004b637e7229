/*
 * Measures each achievement against the account as it is now and pays its stages one after
 * another. Quests::Achievements is the way in: it makes missing rows, renews the others and pushes
 * those that changed, so the claims that start with it see a current status. A claim pays the
 * stage, adds a point and moves the row on to the next stage, which Renew measures at once. Rows,
 * points and opened chests lie in the account's kept data under "quests.achievements". Arena wins
 * are the one figure gathered from deeds as they happen.
 */
#include "config/XmlSysConfig.h"
#include "entities/AllRecords.h"
#include "requests/ReqQuest.h"
#include "server/features/tasks/Quests.h"
#include "server/game/Feature.h"

// Achievements: goals in stages. Most look at what somebody owns, so nobody has to report it.
namespace server {
namespace {
// Hands out a reference into the kept data, so adding to it is all the saving that is needed.
int64_t& ArenaWins(Account& me) { return me.kept.Get<int64_t>("quests.arenaWins"); }
const Hears wins([](Account& me, Deed deed, int64_t times, int) {
  if (deed == Deed::WonArena) ArenaWins(me) += times;
});

int64_t Stars(Account& me) {
  int64_t stars = 0;
  // Without a career there are no stars, and the loop below would have nothing to read.
  if (!me.extra->career) return stars;
  for (const Rec<SectionInfo>& gate : me.extra->career->careerInfo) stars += gate->star + gate->eliteStar;
  return stars;
}
int64_t Furniture(Account& me) {
  int64_t pieces = 0;
  // Adds up pieces, not entries: one entry with num 3 counts as 3.
  for (const Rec<DollHouseItem>& item : me.extra->houseItemList) pieces += item->num;
  return pieces;
}
int64_t Dresses(Account& me) {  // but for those in which the characters come
  return std::ranges::count_if(me.extra->roleGarmentList, [](auto& dress) {
    // A role without a default suit has nothing to leave out, so all its garments count.
    const auto own = XmlSysConfig::FindRoleGarmentDefaultSuit(dress->roleId);
    return !own || own->garmentId != dress->garmentId;
  });
}
int64_t Friends(Account& me) {
  // The kept list can hold entries in other states too; they do not count.
  return std::ranges::count_if(me.kept.Get<List<PlayerFriendInfo>>("friends"),
                               [](auto& one) { return one->state == PlayerFriendConst::STATE_FRIEND; });
}

int64_t Reached(Account& me, int achievement) {
  switch (achievement) {
    case 101: return me.player->level;
    case 102: return Stars(me);
    case 103: return me.extra->fighters.size();
    case 104: return Dresses(me);
    case 105: return ArenaWins(me);
    case 106: return Furniture(me);
    case 107: return me.extra->petList.size();
    case 108: return Friends(me);
    // An id without a case reads as 0, so a stage with a target above 0 stays out of reach. A new
    // achievement in the configuration needs its case here.
    default: return 0;
  }
}

Rec<QuestDefine> Stage(int achievement, int phase) {
  // Null when there is no such phase. Claim and Begin recognise the last stage by that.
  return XmlSysConfig::AchieDefineList().Find(
      [&](auto& row) { return row->questId == achievement && row->phase == phase; });
}

// Looks how far he is with the stage at which he stands. True: that has changed.
bool Renew(Account& me, QuestProgress& row) {
  const Rec<QuestDefine> stage = Stage(row.id, row.phase);
  // A claimed last stage is frozen here; otherwise the next look would make it claimable again.
  if (!stage || row.status == Award::ALEADY_GET) return false;
  // Capped at the target before it is narrowed to 32 bits. With a target of 50, 73 reached gives
  // 50 and CAN_GET, 20 gives 20 and CANNOT_GET. Should the count drop before the claim, the stage
  // closes again.
  const auto progress = static_cast<int32_t>(std::min<int64_t>(Reached(me, row.id), stage->target));
  const int status = progress >= stage->target ? Award::CAN_GET : Award::CANNOT_GET;
  // Compares with the old values, so it must come before they are overwritten.
  const bool changed = row.progress != progress || row.status != status || row.targetProgress != stage->target;
  row.progress = progress, row.status = status, row.targetProgress = stage->target;
  return changed;
}

// The next stage takes the place of the one that was claimed; the last one stays, as claimed.
void Claim(Account& me, QuestDetail& all, QuestProgress& row, List<Award>& given) {
  // Expects a row at CAN_GET whose stage exists. The award is read by row.phase, so paying has to
  // come before the phase moves on.
  for (const Rec<Award>& award : me.Give(Stage(row.id, row.phase)->award)) given.push_back(award);
  ++all.point;
  // Renew can leave the new stage at CAN_GET straight away, and ClaimAll loops on that.
  if (Stage(row.id, row.phase + 1)) ++row.phase, row.status = Award::CANNOT_GET, Renew(me, row);
  else row.status = Award::ALEADY_GET;
  me.pushes.PushQuestProgress({New<QuestProgress>(row)});
}

auto ClaimOne(Account& me, int id) {
  QuestDetail& all = Quests::Achievements(me);
  const auto row = all.questProgress.Find([&](auto& one) { return one->id == id; });
  if (!row || row->status != Award::CAN_GET) throw Refused{Quests::NotReached, ""};
  List<Award> given;
  Claim(me, all, *row, given);
  return std::tuple(given, all.point);
}
// Every stage that he has reached.
auto ClaimAll(Account& me) {
  QuestDetail& all = Quests::Achievements(me);
  List<Award> given;
  List<std::string> ids;
  for (const Rec<QuestProgress>& row : all.questProgress) {
    if (row->status != Award::CAN_GET) continue;
    // Noted once, however many stages follow. With targets 10, 20 and 40 and 30 reached, two
    // stages are paid, two points added, and the row stops at phase 3 with progress 30.
    ids.push_back(std::to_string(row->id));
    while (row->status == Award::CAN_GET) Claim(me, all, *row, given);
  }
  if (ids.empty()) throw Refused{Quests::NotReached, ""};
  return std::tuple(given, all.point, ids);
}

// Who begins with everything has claimed what he could on the way, but for the last stages.
void Begin(Account& me, Prepared as) {
  if (as == Prepared::New) return;
  QuestDetail& all = Quests::Achievements(me);
  for (const Rec<QuestProgress>& row : all.questProgress)
    while (row->status == Award::CAN_GET && Stage(row->id, row->phase + 1)) {
      // Steps on without paying any award, but counts the point. With targets 10, 20 and 40 and 50
      // reached, it ends at phase 3, claimable, with 2 points.
      ++row->phase, ++all.point;
      Renew(me, *row);
    }
  // This list holds the ids of opened chests, as OpenChest uses it, so 101 is a chest here and not
  // the achievement of that number.
  all.achievements = {101};
}

const Feature achievements(
    [](Functions& f) {
      f.On(&ReqQuest::ReceiveQuestAward, &ClaimOne);
      f.On(&ReqQuest::ReceiveAllQuestAward, &ClaimAll);
    },
    &Begin);
}  // namespace

QuestDetail& Quests::Achievements(Account& me) {
  auto& kept = me.kept.Get<Rec<QuestDetail>>("quests.achievements");
  if (!kept) kept = New<QuestDetail>();
  QuestDetail& all = *kept;
  all.type = QuestDetail::QUEST;
  List<QuestProgress> changed;
  for (const Rec<QuestDefine>& first : XmlSysConfig::AchieDefineList()) {
    // One row stands for all phases of an achievement, so the first phase alone creates it.
    if (first->phase != 1) continue;
    auto row = all.questProgress.Find([&](auto& one) { return one->id == first->questId; });
    if (row) {
      // Pushes a copy of an older row that moved. A new row goes into the list without a push.
      if (Renew(me, *row)) changed.push_back(New<QuestProgress>(*row));
      continue;
    }
    row = New<QuestProgress>();
    row->id = first->questId, row->phase = 1;
    Renew(me, *row);
    all.questProgress.push_back(row);
  }
  if (!changed.empty()) me.pushes.PushQuestProgress(changed);
  return all;
}
}  // namespace server
