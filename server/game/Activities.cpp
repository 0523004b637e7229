#include "server/game/Activities.h"

#include "engine/Texts.h"
#include "server/game/Feature.h"
#include "server/web/ContentService.h"

namespace server {
static std::vector<std::pair<Activity::Row, Activity::Begins>>& All() {
  static std::vector<std::pair<Activity::Row, Activity::Begins>> all;
  return all;
}
Activity::Activity(Row row, Begins begins) { All().emplace_back(std::move(row), begins); }

bool Activity::Runs(const Account& me, int id) {
  return !!me.extra->activityList.Find(
      [&](auto& a) { return a->id == id && a->isActive && a->endTime > World::Now(); });
}

// The server's address may be another one after each start.
static std::string Described(const Activity::Row& row) {
  return Texts::Replace(row.description, "{here}", *ContentService::here);
}

void Activity::BeginAll(Account& me) {
  List<ActivityControl>& list = me.extra->activityList;
  for (auto& [row, begins] : All()) {
    if (Runs(me, row.id)) {
      list.Find([&](auto& a) { return a->id == row.id; })->description = Described(row);
      continue;
    }
    list.RemoveIf([&](auto& a) { return a->id == row.id; });
    auto activity = New<ActivityControl>();
    activity->id = row.id, activity->name = row.name, activity->description = Described(row), activity->isActive = true;
    activity->vtype = row.type, activity->vorder = row.order;
    activity->startTime = Days::At(Days::Today()), activity->endTime = activity->startTime + row.lasts - 1;
    list.push_back(activity);
    if (begins) begins(me);
  }
}

static const NewDay again([](Account& me, int) { Activity::BeginAll(me); });
static const Feature first([](Functions&) {}, [](Account& me, Prepared) { Activity::BeginAll(me); }, -60);
}  // namespace server
