#include "server/game/World.h"

#include <fmt/format.h>

#include "engine/Clock.h"
#include "engine/Report.h"
#include "engine/Texts.h"
#include "server/game/Charm.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"
#include "server/game/Others.h"
#include "server/game/Tables.h"

namespace server {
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

void World::Load() {
  if (!keeps_) return;
  for (const std::string& file : files_.List("players"))
    Guarded(("the player in " + file).c_str(), [&] {
      Json json = Json::parse(files_.Read(file).value_or(""));
      int64_t id = json.at("id");
      auto account = std::make_unique<Account>(*this, id);
      account->username = json.at("username");
      account->player = FromJson<Rec<Player>>(json.at("player"));
      account->extra = FromJson<Rec<PlayerExtra>>(json.at("extra"));
      account->kept.Load(json.at("kept"));
      account->playing = json.value("playing", false);
      for (auto& [number, answer] : json.at("answers").items())
        account->answers[Texts::ToInt(number)] = FromHex(answer.get<std::string>());
      accounts_[id] = std::move(account);
    });
  if (auto shared = files_.Read("world.json")) Guarded("world.json", [&] { kept.Load(Json::parse(*shared)); });
}

void World::Save() {
  if (!keeps_ || changed_.empty()) return;
  auto write = [&](const std::string& file, const Json& json) {
    std::string text = json.dump(1, ' ', false, Json::error_handler_t::replace);  // names come from anywhere
    if (!files_.Write(file, text, Files::Care::Secret)) Report("cannot write " + file);
  };
  for (int64_t id : std::exchange(changed_, {})) {
    Account* a = Find(id);
    if (!a) continue;
    Json answers = Json::object();  // with the state that they belong to, or a restart would have a call done twice
    for (auto& [number, answer] : a->answers) answers[std::to_string(number)] = ToHex(answer);
    write(fmt::format("players/{}.json", id), {{"id", id},
                                               {"username", a->username},
                                               {"player", ToJson(a->player, kVersion)},
                                               {"extra", ToJson(a->extra, kVersion)},
                                               {"kept", a->kept.Save()},
                                               {"playing", a->playing},
                                               {"answers", answers}});
  }
  write("world.json", kept.Save());
}

void World::Poll() {
  constexpr double kLost = 0.1;  // so much of what was answered may be gone when the server is killed
  if (Clock::Real() - savedAt_ < kLost) return;
  savedAt_ = Clock::Real();
  Save();
}

Account* World::Find(int64_t id) {
  auto found = accounts_.find(id);
  if (found != accounts_.end()) return found->second.get();
  if (!Others::Is(id)) return nullptr;
  std::unique_ptr<Account> other = Others::Make(*this, id);
  return (accounts_[id] = std::move(other)).get();
}

Account* World::Named(std::string_view username) {
  for (auto& [id, account] : accounts_)
    if (account->username == username && !Others::Is(id)) return account.get();
  return nullptr;
}

Account& World::Add(std::string username) {
  int64_t id = std::max<int64_t>(accounts_.empty() ? 0 : accounts_.rbegin()->first, 1000) + 1;
  auto& account = accounts_[id] = std::make_unique<Account>(*this, id);
  account->username = std::move(username);
  Changed(*account);
  return *account;
}

Account* World::Begin(std::string_view name) {
  if (!IsPreparedName(name)) return nullptr;
  Account* me = Named(name);
  if (!me) me = &Add(std::string(name));
  me->beginAs = name;
  return me;
}

Account* World::Prepare(std::string_view name) {
  Account* me = Begin(name);
  if (me) EnterPrepared(*me);
  return me;
}

void World::EnterPrepared(Account& me) {
  std::string name = std::exchange(me.beginAs, "");
  for (const PreparedPlayer& p : kPrepared)
    if (p.account == name) Enter(me, p.name, p.as);
}

void World::Enter(Account& me, const std::string& name, Prepared as) {
  NeedTables();
  Json password = me.kept.Get<Json>("account");  // the account stays, only its player begins anew
  me.kept = {};
  me.kept.Get<Json>("account") = password;
  me.player = New<Player>();
  me.player->playerId = me.id, me.player->name = name;
  me.extra = Filled<PlayerExtra>();
  Feature::PrepareAll(me, as);
  Charm::Look(me);
  Days::Begin(me);
  me.Did(Deed::LoggedIn);
  me.pushes.Take();  // a login hands everything out
  me.world.Changed(me);
}
}  // namespace server
