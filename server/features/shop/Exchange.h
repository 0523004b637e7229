#pragma once
#include "server/game/World.h"

namespace server {
// A shop that sells for a currency of its own. Some of its offers lie on the shelf, each once; new ones come at 12, 18 and 21
// o'clock. Its rows in the table Mall name their price by the kind of award.
//   Exchange shop(me, {.name = "arena", .first = 85001, .last = 85999, .coin = Award::TYPE_SCORE});
class Exchange {
 public:
  struct Kind {
    const char* name;
    int first, last;   // its offers
    int coin;          // the kind of award that is paid with
    int refresh = 50;  // what it costs to buy everything once more, or to see other offers
    int item = 0;      // if that is an item
  };
  Exchange(Account& me, const Kind& kind);

  std::tuple<List<Mall>, List<int32_t>> Shelf() const;  // and what was bought
  List<Award> Buy(int mallId);                          // nothing: it isn't there, or was bought
  List<Award> GiveFirst(int index);                     // for nothing, once in his life
  List<int32_t> Refresh();  // empties the list of what was bought; an empty one costs nothing
  void Renew();             // puts other offers on the shelf

 private:
  void Stock();
  List<int32_t>& Offers() const;
  List<int32_t>& Bought() const;
  Account& me_;
  const Kind& kind_;
};
}  // namespace server
