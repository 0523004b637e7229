#pragma once
#include <functional>

#include "server/game/Account.h"

// How the server computes battles: the fighters of two sides act in turn, the quickest first, until one side is gone. Every
// third action is a skill. Who has taken and given enough is angry: she takes her other form, and is stronger for some
// rounds. Features bring the line-ups, and give what a victory brings:
//   lineUps->left.push_back(Battle::LineUp(me));
//   lineUps->right.push_back(Battle::LineUp(XmlSysConfig::ShowNpcRole(gate, 0)));
//   Rec<BattleField> wave = Battle::Fight({lineUps->left[0], &me, petId}, {lineUps->right[0]});
namespace server::Battle {
constexpr int kLongest = 35;  // rounds, if nothing else is said; then the left side has lost

Rec<TeamPosInfo> LineUp(const Account& player, bool left = true);  // his attack team at its places
Rec<TeamPosInfo> LineUp(const Account& player, const List<int32_t>& roleIds, bool left);  // any team; 0: an empty place
Rec<TeamPosInfo> LineUp(const List<NpcRole>& monsters);
// Somebody else's character fights along on a free place, if there is one. Records call her by a number of her own, as the
// team may have the same one.
void Join(TeamPosInfo& team, const PlayerRole& role);

struct Side {
  Rec<TeamPosInfo> lineUp;         // its fighters stand afterwards as the battle has left them
  const Account* owner = nullptr;  // whose characters they are; none: as the tables have them
  int pet = 0;                     // comes along for the first action
  // Changes what one of them can do, and by how many percent she heals more, in this battle alone.
  std::function<void(int roleId, PlayerRoleAttr& attr, int& healing)> favour = {};
  int skillLevel = 0;  // of monsters that learn; 0: as high as their own
};
// The record that clients replay. Its result tells only who has won and who fell.
Rec<BattleField> Fight(const Side& left, const Side& right, int rounds = kLongest);

void Toughen(const TeamPosInfo& lineUp, int percent);  // more hit points, from the start
// What a player has that makes all his characters stronger in battle, as his league's guardian does. Battles alone count it:
// the characters' own screens show what they are by themselves.
//   static const Battle::Strengthens guardian([](const Account& who, PlayerRoleAttr& attr) { … });
class Strengthens {
 public:
  using Raise = void (*)(const Account& who, PlayerRoleAttr& attr);
  explicit Strengthens(Raise raise);
};

void Heal(const TeamPosInfo& lineUp);  // all stand up again with all their hit points
int Fallen(const TeamPosInfo& lineUp);
// The stars of a battle that was won: three when nobody fell.
int Stars(const TeamPosInfo& lineUp);
// Tells in the result what was given. Gold and the arena's coins have a counter of their own there, the rest is a list.
void Pay(BattleResult& result, const List<Award>& given);
}  // namespace server::Battle
