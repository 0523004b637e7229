/*
 * Simulates a player of a chosen kind day by day and prints his progress as a table. Main finds
 * the kind by its name, seeds the random numbers, builds one Gamer from the habits and hands it to
 * PlayDays, which plays the days in rising order and reads the results from the same account after
 * each. PrintThings comes last, since it lists what the Gamer gathered in came and went over the
 * whole run.
 */
#include <fmt/format.h>

#include <cstdlib>
#include <iostream>

#include "engine/Random.h"
#include "server/game/Growth.h"
#include "server/game/Others.h"
#include "server/game/Tables.h"
#include "tools/player/Gamer.h"

// player KIND [DAYS] [things]: lets somebody play on the local server and prints how far he is on which day; with `things` also
// what came and went, and by what. docs/tables.md tells more.
namespace server {
namespace {
struct Kind {
  Habits habits;
  std::map<int, std::pair<int, int>> aims;  // by the day: his level, and the gates of the story that he has won
};
// The name is what the first word of the command must equal. Where a kind has no aims, or none for
// a day, the last two columns stay blank.
const Kind kKinds[] = {
    {{.name = "free", .about = "half an hour, three times a day", .hours = {12, 18, 21}, .minutes = 30},
     {{1, {29, 50}}, {3, {36, 60}}, {7, {48, 80}}, {14, {64, 110}}, {30, {94, 160}}, {60, {144, 240}}}},
    {{.name = "pays", .about = "the same with a month card", .hours = {12, 18, 21}, .minutes = 30, .pays = true}, {}},
    {{.name = "short", .about = "ten minutes a day", .hours = {18}, .minutes = 10},
     {{1, {15, 15}}, {3, {19, 32}}, {7, {26, 48}}, {14, {41, 70}}, {30, {62, 110}}, {60, {94, 160}}}},
    {{.name = "lazy",
      .about = "as long as the first, but raises levels only",
      .hours = {12, 18, 21},
      .minutes = 30,
      .raises = false},
     {}}};

// The mean rebirth of the line-up. Ids without a fighter are left out, so grades 3 and 4 beside
// four empty places give 3.5, and the lower bound of 1 turns an empty line-up into 0.
double GradeOfTeam(const Account& me) {
  double sum = 0, count = 0;
  for (int id : me.extra->playerDefaultRole->rIds)
    if (const auto role = Growth::RoleOf(me, id)) sum += role->rebirth, ++count;
  return sum / std::max(count, 1.);
}

// Repeats and losses are those since the row before.
void PlayDays(Gamer& gamer, const Kind& kind, int days) {
  // Adding days makes sure that the last day gets a row; the set drops it if it is there already.
  const std::set<int> shown{1, 2, 3, 5, 7, 10, 14, 21, 30, 45, 60, 90, 120, days};
  std::cout << "day  level  gates  elite  power  friends  grade  repeats  losses  aims: level, gates\n";
  std::string chapters, dull;
  int repeats = 0, losses = 0, before = 0;
  const Account& me = gamer.Me();
  for (int day = 1; day <= days; ++day) {
    gamer.PlayDay(day);
    const PlayerCareer& career = *me.extra->career;
    const int friends = me.extra->fighters.size(), reached = career.maxGateId + career.maxEliteGateId + friends;
    for (int i = 0; i < gamer.today.chapters; ++i) chapters += fmt::format(" {}", day);
    // A day is dull if gates, elite gates and friends add up to the same as the day before and no
    // grade was raised.
    if (reached == before && !gamer.today.grades) dull += fmt::format(" {}", day);
    // Summed before the continue, so that days without a row still count: the row of day 5 holds
    // days 4 and 5.
    before = reached, repeats += gamer.today.repeats, losses += gamer.today.losses;
    if (!shown.contains(day)) continue;
    const auto aim = kind.aims.find(day);
    std::cout << fmt::format("{:3}{:7}{:7}{:7}{:7}{:9}{:7.1f}{:9}{:8}", day, me.player->level, career.maxGateId,
                             career.maxEliteGateId, Others::Fighting(me), friends, GradeOfTeam(me), repeats, losses)
              << (aim == kind.aims.end() ? "" : fmt::format("{:8}{:5}", aim->second.first, aim->second.second))
              << std::endl;
    repeats = losses = 0;
  }
  std::cout << "chapters open on the days" << chapters << "\nnothing new on" << (dull.empty() ? " none" : dull) << "\n";
}

void PrintThings(const Gamer& gamer) {
  auto sources = [](const std::map<std::string, int64_t>& by) {
    std::vector<std::pair<int64_t, std::string>> most;
    for (const auto& [cause, count] : by) most.emplace_back(count, cause);
    std::ranges::sort(most, std::greater());
    std::string text;
    // Without a colon, find gives npos, and adding 1 wraps it to 0, which keeps the whole cause.
    for (const auto& [count, cause] : most) text += fmt::format("  {} {}", cause.substr(cause.find(':') + 1), count);
    return text;
  };
  for (const auto& [id, by] : gamer.came) {
    const auto item = XmlSysConfig::ItemDict().find(id);
    std::cout << "\n"
              << id << " " << (item == XmlSysConfig::ItemDict().end() ? "" : item->second->name)
              << "\n  came:" << sources(by) << "\n";
    if (auto went = gamer.went.find(id); went != gamer.went.end())
      std::cout << "  went:" << sources(went->second) << "\n";
  }
}

int Main(const std::vector<std::string>& words) {
  const auto kind =
      std::ranges::find_if(kKinds, [&](auto& one) { return !words.empty() && words[0] == one.habits.name; });
  if (kind == std::end(kKinds)) {
    std::cerr << "usage: player KIND [DAYS] [things]\n";
    for (auto& one : kKinds) std::cerr << fmt::format("  {:6} {}\n", one.habits.name, one.habits.about);
    return 2;
  }
  const char* seed = std::getenv("SEED");
  // Seeded before the Gamer is built, and with 1 by default, so that runs can be repeated; SEED
  // gives another course.
  Random::Seed(seed ? std::strtoull(seed, nullptr, 10) : 1);
  Gamer gamer(kind->habits);
  const int days = words.size() > 1 ? std::atoi(words[1].c_str()) : 60;
  PlayDays(gamer, *kind, days);
  // There is at least one word here, because an empty list matches no kind and has returned above.
  if (words.back() == "things") PrintThings(gamer);
  return 0;
}
}  // namespace
}  // namespace server

int main(int argc, char** argv) { return server::Main({argv + 1, argv + argc}); }
