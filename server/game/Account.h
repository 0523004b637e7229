#pragma once
#include "entities/AllRecords.h"
#include "net/RemoteService.h"
#include "requests/ServerPushes.h"
#include "server/game/Deeds.h"
#include "server/game/Shelf.h"

namespace server {
class World;

// A player as the server knows him: what his login hands out, what the features keep of him, and what he is to be told.
// The client changes nothing by itself: Give, Take and the pushes below travel with the answer of the running call.
class Account {
 public:
  Account(World& world, int64_t id) : world(world), id(id) {}
  Account(const Account&) = delete;

  World& world;
  const int64_t id;
  std::string username;
  Rec<Player> player;      // none: he has not entered this server yet
  Rec<PlayerExtra> extra;  // what the login hands out beside it
  Shelf kept;              // whatever else a feature keeps of him
  ServerPushes pushes{kVersion};

  std::string beginAs;  // one of the prepared players: he begins anew when he enters next

  // His connection
  std::map<int32_t, std::string> answers;  // the last ones, by the number of their call
  bool entering = false;                   // the running call logs him in
  bool playing = false;                    // his client holds his data and hears of changes only, also after a restart
  bool connected = false;
  bool Online() const;  // also true for some of the server's own players

  // How much he has of an award's kind: of an item, a currency, energy.
  int64_t Count(int type, int itemId = 0) const;
  // Refuses the call with the code that the client knows for this shortage.
  void Need(int type, int itemId, int64_t num) const;
  void Take(int type, int itemId, int64_t num);  // needs it first
  void Pay(int mallCostType, int64_t num);       // by a MallConst cost type; 96 is paid with that item
  // Hands out goods and gives back what was handed out. Kinds that a feature owns (characters, furniture, pets) go to the
  // handler that it registered with OnGive.
  List<Award> Give(const List<Award>& awards);
  Rec<Award> Give(int type, int itemId, int64_t num);
  List<Award> GiveText(std::string_view awards);  // "kind,id,count;…"
  // The handler may change the award into what was given in its place: an owned character comes as her card.
  static void OnGive(int type, void (*give)(Account& me, Award& award));
  // A kind that a feature counts by itself: where the number lies, and the code for having too little.
  static void OnCount(int type, int code, int32_t& (*purse)(const Account& me));

  void Did(Deed deed, int64_t times = 1, int what = 0) { Hears::Tell(*this, deed, times, what); }

  // What was changed by hand is told with the answer, once.
  void PlayerChanged() { playerChanged_ = true; }
  void DailyChanged() { dailyChanged_ = true; }  // dailyInfo
  void Changed(const Rec<Pack>& pack);
  void Changed(const Rec<PlayerRole>& role);
  void AllChanged();  // his client may have missed something
  void PushChanges();

  void GainExp(int64_t exp);  // and the levels that come with it
  void RecoverEnergy();       // what the time since the last look has brought

 private:
  Rec<Pack> Goods(int itemId) const;
  bool playerChanged_ = false, dailyChanged_ = false;
  List<Pack> packs_;
  List<PlayerRole> roles_;
};

Rec<Award> MakeAward(int type, int itemId, int64_t num);
List<Award> ReadAwards(std::string_view text);
// Equal things summed up, and of each sum what `part` leaves.
std::string WriteAwards(const List<Award>& awards, const std::function<int64_t(int64_t)>& part = std::identity());
}  // namespace server
