#pragma once
#include <map>
#include <memory>
#include <set>

#include "engine/Files.h"
#include "server/game/Account.h"

namespace server {
// The players that everybody can begin with, besides his own: each login as one of them begins anew.
enum class Prepared {
  New,      // has just entered the game, before the guide
  Level60,  // has everything open and something of everything
  League,   // and leads a league
  Level120  // has come far: higher grades, the goods for the next steps; some characters are still missing
};

// All players of the server and what they share, kept in files: whoever plays finds his progress again.
class World {
 public:
  explicit World(std::string folder);  // an empty one keeps nothing
  ~World() { Save(); }

  Account* Find(int64_t id);  // also one of the server's own players: Others.h
  // Whether there is such a player. Somebody whose id was kept may be gone: his file is missing, or cannot be read.
  bool Has(int64_t id) const;
  Account* Named(std::string_view username);
  Account& Add(std::string username);
  // The account of that name ("new", "level60", "league", "level120"), whose player begins anew when he enters; none when it is no
  // such name. Prepare brings him into that state at once.
  Account* Begin(std::string_view name);
  Account* Prepare(std::string_view name);
  static bool IsPrepared(const Account& account);
  const std::map<int64_t, std::unique_ptr<Account>>& Accounts() const { return accounts_; }  // all that were looked at

  // Players whose files this server cannot read. These stay as they are, and their ids and names remain taken.
  struct Unreadable {
    std::string username, name;
  };
  const std::map<int64_t, Unreadable>& Unreadables() const { return unreadable_; }

  static int64_t Now();                    // the server's clock in milliseconds
  static void EnterPrepared(Account& me);  // if he is to begin anew
  // Gives an account its player, who has just entered the game.
  static void Enter(Account& me, const std::string& name, Prepared as = Prepared::New);

  Shelf kept;                // what players share: leagues, chats, rankings
  bool noPlayerYet = false;  // new accounts enter without a player, and make one themselves

  void Changed(const Account& account) { changed_.insert(account.id); }
  void Poll();  // saves what has changed
  bool Save();  // false: not all could be written, so the next time tries again

 private:
  void Load();
  void LoadAccount(int64_t id, const Json& json);
  bool Write(const std::string& file, const Json& json) const;
  bool SetAside(const std::string& file) const;
  Files files_;
  bool keeps_;
  std::map<int64_t, std::unique_ptr<Account>> accounts_;
  std::map<int64_t, Unreadable> unreadable_;
  std::set<int64_t> changed_;
  bool isWorldSaved_ = true, isWorldUnreadable_ = false;  // world.json
  double saveAt_ = 0;
};
}  // namespace server
