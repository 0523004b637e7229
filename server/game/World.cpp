/*
 * Holds the accounts in memory and mirrors them in files, one JSON file for each player and
 * world.json for what they share. The constructor loads them; later changes are noted by id
 * through Changed and written by Poll or Save, so an account that changes without that call stays
 * unsaved. A player's file that cannot be read is not written over, and its id and the names found
 * in it remain taken. Logging in as a prepared player goes in two steps: Begin marks the account,
 * and EnterPrepared gives it a new player.
 */
#include "server/game/World.h"

#include <fmt/format.h>

#include <filesystem>

#include "engine/Clock.h"
#include "engine/Report.h"
#include "engine/Texts.h"
#include "server/game/Charm.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"
#include "server/game/Others.h"
#include "server/game/Tables.h"

namespace server {
// The account is the username for logging in, the name is what the new player is called in the
// game.
struct PreparedPlayer {
  std::string_view account;
  const char* name;
  Prepared as;
};
static constexpr PreparedPlayer kPrepared[] = {{"new", "小新", Prepared::New},
                                               {"level60", "星野", Prepared::Level60},
                                               {"league", "会长星野", Prepared::League},
                                               {"level120", "星野大人", Prepared::Level120}};

static bool IsPreparedName(std::string_view name) {
  return std::ranges::find(kPrepared, name, &PreparedPlayer::account) != std::end(kPrepared);
}
bool World::IsPrepared(const Account& account) { return IsPreparedName(account.username); }

int64_t World::Now() { return Clock::DeviceMs(); }

World::World(std::string folder) : files_(folder), keeps_(!folder.empty()) { Load(); }

// --- Files

static std::string FileOf(int64_t id) { return fmt::format("players/{}.json", id); }
constexpr const char* kWorld = "world.json";

// Whose file it is, as far as it can be read.
static World::Unreadable NamesIn(const std::string& text) {
  // The parser hands over keys and values as it meets them, so names that stand before a broken
  // spot are still found, and those after it stay empty. Depth 1 is the account itself, depth 2
  // what lies in its fields: for {"player": {"name": "Bo"}} the value comes with outer "player"
  // and inner "name".
  World::Unreadable names;
  std::string outer, inner;  // the keys that were read last
  auto look = [&](int depth, Json::parse_event_t event, const Json& part) {
    const bool isKey = event == Json::parse_event_t::key;
    if (isKey && depth <= 2) (depth == 1 ? outer : inner) = part.get<std::string>();
    if (isKey || !part.is_string()) return true;
    if (depth == 1 && outer == "username") names.username = part;
    if (depth == 2 && outer == "player" && inner == "name") names.name = part;
    return true;
  };
  (void)Json::parse(text, look, false);
  return names;
}

void World::LoadAccount(int64_t id, const Json& json) {
  // Without this a file that was renamed would give one player's progress to another id.
  if (json.at("id") != id) throw JsonError("it is another player's");
  auto account = std::make_unique<Account>(*this, id);
  account->username = json.at("username");
  account->player = FromJson<Rec<Player>>(json.at("player"));
  account->extra = FromJson<Rec<PlayerExtra>>(json.at("extra"));
  // An account without a player is fine, as he may not have entered the game yet, but a player
  // needs his extra part.
  if (account->player && !account->extra) throw JsonError("half of it is missing");
  account->kept.Load(json.at("kept"));
  account->playing = json.value("playing", false);
  for (auto& [number, answer] : json.at("answers").items())
    account->answers[Texts::ToInt(number)] = FromHex(answer.get<std::string>());
  // Put in only when everything has been read, so a fault above leaves no half account behind.
  accounts_[id] = std::move(account);
}

void World::Load() {
  if (!keeps_) return;
  for (const std::string& file : files_.List("players")) {
    const int64_t id = Texts::ParseOr<int64_t>(std::filesystem::path(file).stem().native(), 0);
    // Only the exact name counts: "players/7.json" gives 7 and is taken, while "players/007.json"
    // is not the path that FileOf makes for any id.
    if (file != FileOf(id)) continue;  // somebody's copy
    const std::string text = files_.Read(file).value_or("");
    try {
      LoadAccount(id, Json::parse(text));
    } catch (const std::exception& fault) {
      // One broken file costs only its own player, and the loading goes on with the next.
      unreadable_[id] = NamesIn(text);
      Report(file + " cannot be read and stays as it is: " + fault.what());
    }
  }
  if (!files_.Exists(kWorld)) return;
  // Set before reading and taken back as the last step, so an exception on the way leaves it true,
  // and Save then moves the file aside before it writes a new one.
  isWorldUnreadable_ = true;
  Guarded(kWorld, [&] {
    kept.Load(Json::parse(files_.Read(kWorld).value_or("")));
    isWorldUnreadable_ = false;
  });
}

bool World::Write(const std::string& file, const Json& json) const {
  // By default dump throws on text that is not valid UTF-8, and one such name would stop the whole
  // save.
  const std::string text = json.dump(1, ' ', false, Json::error_handler_t::replace);  // names come from anywhere
  const bool written = files_.Write(file, text, Files::Care::Secret);
  if (!written) Report("cannot write " + file);
  return written;
}

// What cannot be read makes room for a new file, and is kept beside it.
bool World::SetAside(const std::string& file) const {
  std::error_code error;
  // The time in the new name keeps a file that was set aside earlier from being replaced.
  std::filesystem::rename(*files_.Path(file), *files_.Path(fmt::format("{}.unreadable-{}", file, Now())), error);
  if (error) Report("cannot rename " + file);
  return !error;
}

bool World::Save() {
  // After a failed write isWorldSaved_ stays false, so the next call tries again even when no
  // account has changed. Whoever changes only the shared values must also call Changed for some
  // account, as they are written along with the next one.
  if (!keeps_ || (changed_.empty() && isWorldSaved_)) return true;
  isWorldSaved_ = false;
  // The condition does the writing: true means that the id is done and drops out, while a failed
  // write returns false and keeps the id for the next time.
  std::erase_if(changed_, [&](int64_t id) {
    const Account* a = Find(id);
    if (!a || unreadable_.contains(id)) return true;  // one of the server's own players may stand for an unreadable one
    Json answers = Json::object();  // with the state that they belong to, or a restart would have a call done twice
    for (auto& [number, answer] : a->answers) answers[std::to_string(number)] = ToHex(answer);
    return Write(FileOf(id), {{"id", id},
                              {"username", a->username},
                              {"player", ToJson(a->player, kVersion)},
                              {"extra", ToJson(a->extra, kVersion)},
                              {"kept", a->kept.Save()},
                              {"playing", a->playing},
                              {"answers", answers}});
  });
  // As long as the old world.json cannot be moved aside, nothing is written over it and Save
  // returns false.
  if (isWorldUnreadable_) isWorldUnreadable_ = !SetAside(kWorld);
  isWorldSaved_ = !isWorldUnreadable_ && Write(kWorld, kept.Save());
  return isWorldSaved_ && changed_.empty();
}

void World::Poll() {
  constexpr double kLost = 0.1;  // so much of what was answered may be gone when the server is killed
  constexpr double kFull = 1;    // a full disk is not asked that often
  if (Clock::Real() < saveAt_) return;
  // The clock is read again after saving, so the pause counts from the end of a slow write. With
  // nothing to save, Save returns at once.
  saveAt_ = Clock::Real() + (Save() ? kLost : kFull);
}

// --- Accounts

bool World::Has(int64_t id) const {
  // One of the server's own players counts without being made, which Find would do. An account
  // that has no player yet does not count.
  const auto found = accounts_.find(id);
  return Others::Is(id) || (found != accounts_.end() && found->second->player);
}

Account* World::Find(int64_t id) {
  auto found = accounts_.find(id);
  if (found != accounts_.end()) return found->second.get();
  if (!Others::Is(id)) return nullptr;
  // Made when first asked for and then owned by accounts_, so later calls give the same object.
  std::unique_ptr<Account> other = Others::Make(*this, id);
  return (accounts_[id] = std::move(other)).get();
}

// Passes over the server's own players, so nobody gets at one of them by its username.
Account* World::Named(std::string_view username) {
  for (auto& [id, account] : accounts_)
    if (account->username == username && !Others::Is(id)) return account.get();
  return nullptr;
}

Account& World::Add(std::string username) {
  // The next id lies above the last one given, the highest in memory, the highest unreadable file
  // and 1000. The first account gets 1001; with 1004 given last and an unreadable file of 1010,
  // the next gets 1011. As a reference into kept, the number is remembered there.
  int64_t& id = kept.Get<int64_t>("players.last");  // who comes later is not taken for somebody who is gone
  if (!accounts_.empty()) id = std::max(id, accounts_.rbegin()->first);
  if (!unreadable_.empty()) id = std::max(id, unreadable_.rbegin()->first);
  id = std::max<int64_t>(id, 1000) + 1;
  auto& account = accounts_[id] = std::make_unique<Account>(*this, id);
  account->username = std::move(username);
  Changed(*account);
  return *account;
}

Account* World::Begin(std::string_view name) {
  if (!IsPreparedName(name)) return nullptr;
  Account* me = Named(name);
  if (!me) me = &Add(std::string(name));
  // Only a mark: the old player stays until EnterPrepared runs, so a login that goes no further
  // changes nothing of him.
  me->beginAs = name;
  return me;
}

Account* World::Prepare(std::string_view name) {
  Account* me = Begin(name);
  if (me) EnterPrepared(*me);
  return me;
}

void World::EnterPrepared(Account& me) {
  // Taking the mark away makes a second call do nothing, so one login begins anew only once.
  // Without a mark the name is empty and fits no prepared player.
  std::string name = std::exchange(me.beginAs, "");
  for (const PreparedPlayer& p : kPrepared)
    if (p.account == name) Enter(me, p.name, p.as);
}

void World::Enter(Account& me, const std::string& name, Prepared as) {
  NeedTables();
  // This must be a copy, since kept is emptied next. The phone number lies in the same value and
  // survives with it.
  Json password = me.kept.Get<Json>("account");  // the account stays, only its player begins anew
  me.kept = {};
  me.kept.Get<Json>("account") = password;
  me.player = New<Player>();
  me.player->playerId = me.id, me.player->name = name;
  me.extra = Filled<PlayerExtra>();
  // The features and the calls after them work on the account, so its player and extra must be in
  // place before.
  Feature::PrepareAll(me, as);
  Charm::Look(me);
  Days::Begin(me);
  me.Did(Deed::LoggedIn);
  me.pushes.Take();  // a login hands everything out
  me.world.Changed(me);
}
}  // namespace server
