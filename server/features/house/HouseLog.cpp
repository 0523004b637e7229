/*
 * Keeps two lists of lines for each account, what others did in his house and what he did himself,
 * and hands them to the client. Note writes both sides of one deed, and the flag for news that it
 * sets on the owner goes out when he opens the list of helpers.
 */
#include "server/features/house/HouseLog.h"

#include "requests/ReqDollHouseEvent.h"
#include "server/game/Feature.h"

namespace server {
namespace {
constexpr int kMost = 40;
constexpr const char* kNews = "house.news";

::List<LogDollHouseEventInfo>& Of(Account& who, int list) {
  return who.kept.Get<::List<LogDollHouseEventInfo>>("house.log" + std::to_string(list));
}
void Add(Account& who, int list, const Rec<LogDollHouseEventInfo>& line) {
  auto& lines = Of(who, list);
  lines.insert(lines.begin(), line);  // the newest one comes first
  // The 41st line pushes out the oldest, which is at the end.
  if (lines.size() > kMost) lines.resize(kMost);
  who.world.Changed(who);
}

const Feature log([](Functions& f) {
  f.On(&ReqDollHouseEvent::Log, [](Account& me, int list) {
    if (list == HouseLog::OfHelpers) me.kept.Get<bool>(kNews) = false;
    // An unknown list number is answered with the player's own list.
    return Of(me, list == HouseLog::OfHelpers ? HouseLog::OfHelpers : HouseLog::Own);
  });
});
}  // namespace

void HouseLog::Note(Account& helper, Account& owner, const Entry& entry) {
  auto line = New<LogDollHouseEventInfo>();
  line->helpPlayerId = helper.id, line->helpPlayerName = helper.player->name;
  line->helpedPlayerId = owner.id, line->helpedPlayerName = owner.player->name;
  if (entry.helped) line->helpAward.push_back(entry.helped);
  if (entry.owner) line->helpedAward.push_back(entry.owner);
  line->eventType = entry.kind, line->logTime = World::Now();
  line->info = "tree:" + std::to_string(entry.treeLevel);
  // A visitor's line goes to the owner, and also to the visitor unless it says that the tree grew.
  // Without a visit, only the growth of the tree is written down.
  const bool visit = helper.id != owner.id;
  if (visit) Add(owner, OfHelpers, line), owner.kept.Get<bool>(kNews) = true;
  if (visit ? entry.kind != TreeGrew : entry.kind == TreeGrew) Add(helper, Own, line);
}
bool HouseLog::HasNews(const Account& owner) { return owner.kept.Copy<bool>(kNews); }
}  // namespace server
