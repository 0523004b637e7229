#pragma once
#include <string>

#include "engine/SceneObject.h"
#include "net/List.h"
#include "state/UserData.h"

struct Award;
struct AwardPack;
struct Player;
struct PlayerExtend;
struct RoleEquip;

// Brings pushed records into the player's state, and what several screens do with awards, line-ups and costumes.
namespace DataHelper {
// A pushed player: renews the values, the server clock, the screens that show them and the characters' red points.
void InjectionPlayerToUser(Rec<UserData> user, const Rec<Player>& player);
void InjectionPlayerExtend(const Rec<PlayerExtend>& extend);
void MergeEquip(const List<RoleEquip>& equips);  // each replaces the one of its character and kind

List<Award> MergeAward(const List<Award>& awards);     // equal things summed up, in order of their first appearance
bool CheckAwardCostEnough(const Rec<Award>& cost);     // the player has as much
constexpr int CardOf(int id) { return id / 10 * 10; }  // a card and its fragments have ids of the same ten
// Tapping the icon shows tips of the award, unless it already does something else.
void BindOnClickItem(const Rec<Award>& award, const Ref<SceneObject>& icon);
std::string GarmentModleName(int roleId, int suit);  // "M12", "M12S3"
std::string ShowCurrentPDRSnap();                    // differs when the line-up or a costume in it differs
int StandardCameraMinus();                           // how many canvas units the screen is taller than 16:9

// The rewards of the first seven days and the day. The server is asked once in a login; while it is being asked, only
// the last one who wants to know is answered.
void GetSevenDay(Callback<const List<AwardPack>&, int> action);
}  // namespace DataHelper
