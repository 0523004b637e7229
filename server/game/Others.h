#pragma once
#include "entities/OtherPlayer.h"
#include "server/game/World.h"

// The server's own players: about a hundred, the same ones everywhere, in arenas, boards, chats, leagues and houses. They are
// accounts like everybody's, made when somebody first looks at them, so whatever looks at a player can look at them:
//   for (int64_t id : Others::All()) world.Find(id)->player->name
namespace server::Others {
constexpr int64_t kSupport = 1;  // who answers in the chat; no player
constexpr int64_t kFirst = 2, kLast = 101, kSampleHouse = 19;
constexpr bool Is(int64_t id) { return id >= kFirst && id <= kLast; }
std::vector<int64_t> All();
std::unique_ptr<Account> Make(World& world, int64_t id);

// A number that is always the same for this player and purpose: from <= n < below.
int Pick(int64_t id, int purpose, int from, int below);
int Level(int64_t id);
// Some of them are online, others in another hour.
bool Online(int64_t id);
// How strong somebody's attack team is.
int Fighting(const Account& who);
// What others see of a player, with his attack team or another one. Empty places are none.
Rec<OtherPlayer> Profile(const Account& who);
Rec<OtherPlayer> Profile(const Account& who, const List<int32_t>& team);

// What a feature brings to them: a furnished house, a league.
//   static const Others::Have houses([](Account& other) { … });
class Have {
 public:
  using Bring = void (*)(Account& other);
  explicit Have(Bring bring);
};
}  // namespace server::Others
