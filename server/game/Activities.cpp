/*
 * Keeps a player's activityList in step with the activities that features register. Static
 * Activity objects put a Kind into one shared list; the NewDay and Feature hooks at the end call
 * BeginAll. It refreshes the description of what still runs and starts the rest anew, first
 * mailing what an old round still owes.
 */
#include "server/game/Activities.h"

#include "engine/Texts.h"
#include "server/game/Feature.h"
#include "server/game/Mails.h"
#include "server/web/ContentService.h"

namespace server {
namespace {
struct Kind {
  Activity::Row row;
  Activity::Begins begins;
  Activity::Owes owes;
};
std::vector<Kind>& All() {
  // Static objects of other sources register here before main, so the list is made on first use,
  // whatever their order.
  static std::vector<Kind> all;
  return all;
}
}  // namespace
Activity::Activity(Row row, Begins begins, Owes owes) { All().emplace_back(std::move(row), begins, owes); }

bool Activity::Runs(const Account& me, int id) {
  return !!me.extra->activityList.Find(
      [&](auto& a) { return a->id == id && a->isActive && a->endTime > World::Now(); });
}

namespace {
// The server's address may be another one after each start.
std::string Described(const Activity::Row& row) {
  return Texts::Replace(row.description, "{here}", *ContentService::here);
}

void End(Account& me, const Kind& kind) {
  const List<Award> owed = kind.owes ? kind.owes(me) : List<Award>();
  if (owed.empty()) return;
  const std::string name = kind.row.name;
  Mails::Send(me, {.title = name.ends_with("奖励") ? name : name + "奖励",
                   .text = fmt::format("这一期{}已经结束了，你还有奖励没有领取，都在这里。", kind.row.name),
                   .awards = WriteAwards(owed)});
}

void BeginAnew(Account& me, const Kind& kind) {
  List<ActivityControl>& list = me.extra->activityList;
  // End comes before the removal, as owes may read the old row; begins comes last, as it may drop
  // the progress that owes counts.
  if (list.Find([&](auto& a) { return a->id == kind.row.id; })) End(me, kind);
  list.RemoveIf([&](auto& a) { return a->id == kind.row.id; });
  auto activity = New<ActivityControl>();
  activity->id = kind.row.id, activity->name = kind.row.name, activity->description = Described(kind.row);
  activity->isActive = true, activity->vtype = kind.row.type, activity->vorder = kind.row.order;
  // One short of the full span: Runs is false from the end itself on, so the next day starts a new
  // round.
  activity->startTime = Days::At(Days::Today()), activity->endTime = activity->startTime + kind.row.lasts - 1;
  list.push_back(activity);
  if (kind.begins) kind.begins(me);
}
}  // namespace

void Activity::BeginAll(Account& me) {
  for (const Kind& kind : All()) {
    if (!Runs(me, kind.row.id)) BeginAnew(me, kind);
    else me.extra->activityList.Find([&](auto& a) { return a->id == kind.row.id; })->description = Described(kind.row);
  }
}

static const NewDay again([](Account& me, int) { Activity::BeginAll(me); });
static const Feature first([](Functions&) {}, [](Account& me, Prepared) { Activity::BeginAll(me); }, -60);
}  // namespace server
