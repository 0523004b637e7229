/*
 * Deals a board of fifteen cards for each account and keeps it until a new day begins. Open turns
 * a card and pays its stones, uncovers a fight or sets off a bomb. An uncovered fight is begun by
 * Start and settled by Next, with a RunningBattle that remembers the card, the doubling and the
 * help. A card's state decides what may still be done with it, and the bits of stuntState tell
 * which aids are spent.
 */
#include "engine/Random.h"
#include "requests/ReqPlayerStar.h"
#include "server/features/challenges/Victory.h"
#include "server/game/Days.h"
#include "server/game/Feature.h"
#include "server/game/Others.h"
#include "server/game/RunningBattle.h"
#include "server/game/Tables.h"

// The board of star cards: fifteen to turn each day, with things to win, fights, and bombs that end the game. Four aids help
// once a day each; more boards come with VIP levels.
namespace server {
namespace {
constexpr const char *kKind = "starCards", *kBoard = "starCards.board";
// Positions in the .what list that Start fills; the two orders must agree.
enum What { kCard, kTwice, kHelped };
constexpr int kNoCard = 30001, kTurned = 30003, kUsedUp = 30005;
constexpr int kCards = 15, kFights = 4, kBombs = 2, kMostStars = 4, kHelpers = 6, kLentPets = 4;
constexpr const char* kSigns[] = {"白羊座", "金牛座", "双子座", "巨蟹座", "狮子座", "处女座",
                                  "天秤座", "天蝎座", "射手座", "摩羯座", "水瓶座", "双鱼座"};

Rec<StarCard> NewCard(int type) {
  constexpr int kStones = 6990, kStonesApart = 10;  // the signs' stones
  const int sign = Random::Int(0, static_cast<int>(std::size(kSigns)));
  auto card = New<StarCard>();
  card->type = type, card->state = StarCard::STATE_CLOSE;
  card->name = type == StarCard::TYPE_BOMB ? "炸弹" : kSigns[sign];
  // One to four stars, as the upper bound is left out. A bomb has none.
  card->starNum = type == StarCard::TYPE_BOMB ? 0 : Random::Int(1, kMostStars + 1);
  // The first sign gives 6990 + 10 = 7000, the twelfth 6990 + 120 = 7110.
  card->goodsId = kStones + kStonesApart * (sign + 1);
  return card;
}
// The guide turns the first two: a lucky one and a fight.
void Deal(PlayerStar& board) {
  // Just the cards are replaced. stuntState and resetCount stay, so a reset gives no aid back and
  // still counts.
  board.cardList.clear();
  // Before the shuffle, card 0 is a lucky one, 1 to 4 are fights, 5 and 6 are bombs, and the other
  // eight are lucky.
  for (int i = 0; i < kCards; ++i)
    board.cardList.push_back(NewCard(i >= 1 && i <= kFights                 ? StarCard::TYPE_BATTLE
                                     : i > kFights && i <= kFights + kBombs ? StarCard::TYPE_BOMB
                                                                            : StarCard::TYPE_PASS));
  // Shuffles from the end and swaps each card with one between 2 and itself. Cards 0 and 1 are
  // left in place, because the guide's two functions open them by index.
  for (int i = kCards - 1; i > 2; --i) std::swap(board.cardList[i], board.cardList[Random::Int(2, i + 1)]);
}

Rec<PlayerStar> BoardOf(Account& me) {
  // A reference into the kept data, so the assignment below also stores the new board.
  Rec<PlayerStar>& board = me.kept.Get<Rec<PlayerStar>>(kBoard);
  if (!board) board = New<PlayerStar>(), Deal(*board);
  return board;
}
StarCard& CardAt(PlayerStar& board, int index) {
  if (index < 0 || index >= board.cardList.size()) throw Refused{kNoCard, ""};
  return *board.cardList[index];
}
// A lost fight still waits, so it can be tried again or cleared.
bool AwaitsFight(const StarCard& card) {
  return card.type == StarCard::TYPE_BATTLE &&
         (card.state == StarCard::STATE_OPEN || card.state == StarCard::STATE_LOSE);
}
void UseUp(PlayerStar& board, int aid) {
  // Each aid is a bit of its own, so spending one leaves the others free.
  if (board.stuntState & aid) throw Refused{kUsedUp, ""};
  board.stuntState |= aid;
}
List<Award> Gain(Account& me, const StarCard& card, bool twice) {
  return {me.Give(Award::TYPE_ITEM, card.goodsId, card.starNum * (twice ? 2 : 1))};
}

// --- Turning

std::tuple<Rec<PlayerStar>, List<Award>> Open(Account& me, int index, int aid) {
  const Rec<PlayerStar> board = BoardOf(me);
  StarCard& card = CardAt(*board, index);
  const bool closed = card.state == StarCard::STATE_CLOSE;
  // On a lucky card the clearing aid does nothing and is not spent; the card opens as usual.
  const bool clears = aid == PlayerStar::STUNT_CLEAR && card.type != StarCard::TYPE_PASS;
  // A card that was turned before can be touched again for one purpose, to clear a fight that
  // still waits.
  if (!closed && !(clears && AwaitsFight(card))) throw Refused{kTurned, ""};
  const bool twice = aid == PlayerStar::STUNT_DOUBLE && card.type == StarCard::TYPE_PASS;
  // Comes after the check above, so a refused turn spends no aid.
  if (clears || twice) UseUp(*board, aid);
  // Clearing a fight that is already open does not count as another turn.
  if (closed) {
    ++me.extra->dailyInfo->turnCardCount;
    me.DailyChanged();
    me.Did(Deed::TurnedStarCard, 1);
  }
  card.state = clears ? StarCard::STATE_CLEAN : StarCard::STATE_OPEN;
  if (card.type == StarCard::TYPE_PASS) return {board, Gain(me, card, twice)};
  // Switching off the closed cards and the waiting fights ends the game. Won and cleared cards
  // keep their state, and so does the bomb, which is open by now.
  if (card.type == StarCard::TYPE_BOMB && !clears)
    for (auto& other : board->cardList)
      if (other->state == StarCard::STATE_CLOSE || AwaitsFight(*other)) other->state = StarCard::STATE_OFF;
  return {board, List<Award>()};
}

Rec<PlayerStar> Reset(Account& me) {
  const Rec<PlayerStar> board = BoardOf(me);
  const Rec<VipConst> vip = XmlSysConfig::FindVipByLevel(me.player->vipLevel);
  // Without a row for his VIP level there is no further board. Otherwise starPve is the number of
  // resets until the next day.
  if (!vip || board->resetCount >= vip->starPve) throw Refused{kUsedUp, ""};
  ++board->resetCount;
  Deal(*board);
  me.extra->dailyInfo->turnCardCount = 0;
  me.DailyChanged();
  return board;
}

// --- Fights. Who is stronger meets others.

int GateOf(const Account& me, const StarCard& card) {
  constexpr int kFirst = 11100, kLevels = 20, kApart = 10;
  // Two stars at level 45 give 11100 + 2 + 44 / 20 × 10 = 11122. Stars go up to 4, so the steps of
  // 10 keep the level groups apart.
  return kFirst + card.starNum + (me.player->level - 1) / kLevels * kApart;
}

List<OtherPlayer> Help(Account& me) {
  List<OtherPlayer> helpers;
  // The first helper moves on by one each day, so all who ask on the same day start from the same
  // one.
  const int all = static_cast<int>(Others::kLast - Others::kFirst + 1), first = static_cast<int>(Days::Today() % all);
  for (int i = 0; i < kHelpers; ++i)
    if (const Account* other = me.world.Find(Others::kFirst + (first + i * all / kHelpers) % all))
      helpers.push_back(Others::Profile(*other));
  return helpers;
}

// Who helps fights with his own team and his own pets.
std::tuple<Rec<BattlePosInfo>, List<PlayerPet>> Start(Account& me, int index, int64_t helper, bool twice) {
  const Rec<PlayerStar> board = BoardOf(me);
  const StarCard& card = CardAt(*board, index);
  if (!AwaitsFight(card)) throw Refused{kTurned, ""};
  const Account* other = helper && Others::Is(helper) ? me.world.Find(helper) : nullptr;
  // An id that is not one of the server's own players, or has no account, is refused before an aid
  // is spent.
  if (helper && !other) throw Refused{kNoCard, ""};
  if (helper) UseUp(*board, PlayerStar::STUNT_HELP);
  if (twice) UseUp(*board, PlayerStar::STUNT_DOUBLE);
  List<PlayerPet> pets;
  if (other)
    for (const Rec<PlayerPet>& pet : other->extra->petList)
      if (pets.size() < kLentPets) pets.push_back(pet);
  // The doubling and the help are stored with the battle, because the reward comes in a later
  // request.
  return {RunningBattle::Begin(me, {.kind = kKind,
                                    .what = {index, twice, other != nullptr},
                                    .own = Battle::LineUp(other ? *other : me),
                                    .ally = other,
                                    .waves = {Battle::LineUp(XmlSysConfig::ShowNpcRole(GateOf(me, card), 0))}}),
          pets};
}

std::tuple<Rec<PlayerStar>, Rec<BattleField>> Next(Account& me, int64_t progressId, int petId) {
  const Rec<PlayerStar> board = BoardOf(me);
  RunningBattle battle(me, kKind, progressId);
  // The wave is fixed at 1, since Start gives the battle a single one.
  const Rec<BattleField> field = battle.Next(1, petId, [&](BattleField& last) {
    StarCard& card = CardAt(*board, static_cast<int>(battle.What(kCard)));
    // This also keeps a card from paying twice: once it is won it no longer waits, so a second
    // battle begun for it brings nothing.
    if (!AwaitsFight(card)) return;  // another day's board
    card.state = last.record->leftWin ? StarCard::STATE_WIN : StarCard::STATE_LOSE;
    if (!last.record->leftWin) return;
    last.result->star = static_cast<uint8_t>(Battle::Stars(battle.Own()));
    last.result->list = Gain(me, card, battle.What(kTwice));
    // With a helper the team was not his own, so an empty one is passed on.
    Victory::ShowTeam(me, battle.What(kHelped) ? TeamPosInfo() : battle.Own(), *last.result);
  });
  return {board, field};
}

// The next call of BoardOf deals a fresh board, with all aids and resets available again.
const NewDay anew([](Account& me, int) { me.kept.Drop(kBoard); });
const Feature starCards([](Functions& f) {
  f.On(&ReqPlayerStar::Query, &BoardOf);
  f.On(&ReqPlayerStar::Open, &Open);
  f.On(&ReqPlayerStar::NewbieGuideOpenLucky, [](Account& me) { return Open(me, 0, 0); });
  f.On(&ReqPlayerStar::NewbieGuideOpenBattle, [](Account& me) { return Open(me, 1, 0); });
  f.On(&ReqPlayerStar::Reset, &Reset);
  f.On(&ReqPlayerStar::Help, &Help);
  f.On(&ReqPlayerStar::StartFight, &Start);
  f.On(&ReqPlayerStar::NextFight, &Next);
});
}  // namespace
}  // namespace server
