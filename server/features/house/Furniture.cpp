/*
 * Raises furniture by feeding it cards, and pays the awards for complete sets of pieces. Three
 * requests lead to UpLevel, which checks the cards, takes them together with gold, and hands the
 * summed experience to Grow. Experience, costs and level thresholds are the prices of FuncMall
 * rows, found by a key with a number behind it. Accounts prepared with some play behind them go
 * through Grow as well, and GiveForLesson provides what the first upgrade needs.
 */
#include "server/features/house/Furniture.h"

#include <numeric>

#include "config/XmlSysConfig.h"
#include "entities/FuncMall.h"
#include "entities/HouseItem.h"
#include "entities/HouseSet.h"
#include "entities/LastingInfo.h"
#include "requests/ReqDollHouse.h"
#include "requests/ReqGuide.h"
#include "requests/ReqQuest.h"
#include "server/features/guide/Guide.h"
#include "server/features/house/Rooms.h"
#include "server/game/Charm.h"
#include "server/game/Feature.h"

// Furniture that grows by being fed cards, and the pictures that it fills.
namespace server {
namespace {
enum Code { NotOwned = 120004, NoCards = 120013, WrongSet = 14004 };
constexpr int kFirstFurniture = 9000, kMostCards = 10;

Rec<FuncMall> Row(const char* key, int number) { return XmlSysConfig::ShowFuncMall(key + std::to_string(number)); }
// A missing row counts as 0: such a card costs no gold and brings no experience.
int Price(const char* key, int number) {
  const Rec<FuncMall> row = Row(key, number);
  return row ? row->price : 0;
}
int QualityOf(int itemId) {
  const auto row = XmlSysConfig::ItemDict().find(itemId);
  return row == XmlSysConfig::ItemDict().end() ? 0 : row->second->quality;
}
Rec<DollHouseItem> Owned(const Account& me, int itemId) {
  return me.extra->houseItemList.Find([&](auto& own) { return own->itemId == itemId; });
}

// A piece and its card share one id; the award type tells them apart, TYPE_DOLLHOUSEITEM for the
// piece and TYPE_ITEM for the card.
bool IsCard(int itemId) {
  const Rec<HouseItem> row = itemId < kFirstFurniture ? nullptr : XmlSysConfig::FindHouseItemById(itemId);
  return row && !Rooms::IsDefaultCovering(*row);
}

// Experience is a total, and stays when a level is reached.
void Grow(DollHouseItem& piece, int exp) {
  piece.exp += exp;
  // Several levels can come at once: if levels 2, 3 and 4 need 100, 300 and 600, a piece of level
  // 1 with 80 that gets 250 has 330 and ends at level 3.
  while (piece.level < DollHouseItem::MAX_LEVEL) {
    const Rec<FuncMall> next = Row(FuncMall::FURNITURE_EXP, piece.level + 1);
    if (!next || piece.exp < next->price) return;
    ++piece.level;
  }
}

Rec<DollHouseItem> UpLevel(Account& me, int itemId, const List<int>& cards) {
  const Rec<DollHouseItem> piece = Owned(me, itemId);
  const Rec<HouseItem> row = XmlSysConfig::FindHouseItemById(itemId);
  if (!piece || !row || Rooms::IsDefaultCovering(*row)) throw Refused{NotOwned, ""};
  if (cards.empty() || cards.size() > kMostCards) throw Refused{NoCards, ""};
  std::map<int, int> eaten;
  int exp = 0, gold = 0;
  for (int card : cards) {
    if (!IsCard(card)) throw Refused{NoCards, ""};
    // The same card may be named more than once, and then that many must be in the pack.
    ++eaten[card];
    exp += Price(FuncMall::RARE_EXP, QualityOf(card)), gold += Price(FuncMall::RARE_COST, QualityOf(card));
  }
  // The cards are asked for before the first Take, and gold goes before them, so that a lack shows
  // while the cards are still there.
  for (auto [card, count] : eaten) me.Need(Award::TYPE_ITEM, card, count);
  me.Take(Award::TYPE_GOLD, 0, gold);
  for (auto [card, count] : eaten) me.Take(Award::TYPE_ITEM, card, count);
  Grow(*piece, exp);
  // The lesson only moves forward, and a finished one stays finished.
  if (int32_t& lesson = me.extra->playerGuide->houseItem; lesson != Guide::kDone)
    lesson = std::max(lesson, Guide::kFurnitureRaised);
  me.Did(Deed::RaisedFurniture);
  Charm::Look(me);
  return piece;
}

// One after the other, each once all its pieces are owned.
Rec<LastingInfo> ReceiveSet(Account& me, int group) {
  auto& received = me.extra->lastingInfo->houseCollectReceive;
  std::string awards;
  for (const Rec<HouseSet>& piece : XmlSysConfig::HouseSet()) {
    if (piece->groupId != group) continue;
    if (!Owned(me, piece->id)) throw Refused{WrongSet, ""};
    if (awards.empty()) awards = piece->awards;
  }
  // Sets come strictly in order: with 2 received, only group 3 is accepted. An unknown group
  // matches no row, so its awards are empty and it is refused here too.
  if (group != received + 1 || awards.empty()) throw Refused{WrongSet, ""};
  ++received;
  me.GiveText(awards);
  me.pushes.PushLastingInfo(me.extra->lastingInfo);
  return me.extra->lastingInfo;
}

const Feature furniture(
    [](Functions& f) {
      f.On(&ReqDollHouse::UpLevel, &UpLevel);
      f.On(&ReqDollHouse::FirstUpLevel, &UpLevel);
      f.On(&ReqGuide::UpHouseItemLevel, &UpLevel);
      f.On(&ReqQuest::ReceiveHouseItemGroupSet, &ReceiveSet);
    },
    [](Account& me, Prepared as) {  // who has played for a while has fed some of his pieces
      if (as == Prepared::New) return;
      // The id picks which threshold is given as experience, so pieces differ but come out the
      // same each time: 11030 * 7 % 13 is 3, the threshold of level 3. A number without a row adds
      // nothing.
      for (const Rec<DollHouseItem>& piece : me.extra->houseItemList)
        if (piece->itemId >= kFirstFurniture) Grow(*piece, Price(FuncMall::FURNITURE_EXP, piece->itemId * 7 % 13));
    });
}  // namespace

// All cards that he has are put in together, the dearest first.
void Furniture::GiveForLesson(Account& me) {
  constexpr int kCards = 2;
  if (!Owned(me, kGuidesSofa)) me.Give(Award::TYPE_DOLLHOUSEITEM, kGuidesSofa, 1);
  // Given before the pack is walked, so that their cost is in the sum.
  me.Give(Award::TYPE_ITEM, kGuidesSofa, kCards);
  std::vector<int> costs;
  for (const Rec<Pack>& pack : me.extra->packList)
    if (IsCard(pack->goodsId))
      costs.insert(costs.end(), pack->goodsCount, Price(FuncMall::RARE_COST, QualityOf(pack->goodsId)));
  // An upgrade takes ten cards at most, so the ten dearest are enough for any choice: two cards at
  // 50 and nine at 20 make 2 * 50 + 8 * 20 = 260 gold.
  std::ranges::sort(costs, std::greater());
  costs.resize(std::min<size_t>(costs.size(), kMostCards));
  me.Give(Award::TYPE_GOLD, 0, std::accumulate(costs.begin(), costs.end(), 0));
}
}  // namespace server
