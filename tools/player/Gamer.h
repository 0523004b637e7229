#pragma once
#include <map>
#include <optional>

#include "server/game/Feature.h"

namespace server {
struct Habits {
  const char *name, *about;
  std::vector<int> hours;  // at which he begins
  int minutes;             // that he plays each time
  bool pays = false;       // for a month card
  bool raises = true;      // grades, equipment and skills, not levels alone
};

// Somebody who plays on the local server day after day, and sees of the game what the client would show him. He is alone in his
// process: all requests are his, and the clock is moved for him.
class Gamer : public Sender {
 public:
  explicit Gamer(const Habits& habits);
  void PlayDay(int day);  // from 1 on

  const Account& Me() const { return me_; }
  struct Day {
    int grades = 0, repeats = 0, losses = 0, chapters = 0;
  } today;
  // What came and went by which remote function: item ids, and for currencies their kinds below 0.
  std::map<int, std::map<std::string, int64_t>> came, went;

 private:
  // --- The server
  void Send(PendingCall call) override;
  void LookIntoPurse(const std::string& cause);
  // Calls the server as the client does. None: it refuses.
  template <class C, class... R, class... A, class... B>
  std::optional<std::tuple<R...>> Ask(void (C::*call)(Callback<R...>, A...), const B&... arguments) {
    std::optional<std::tuple<R...>> answer;
    C request;
    (request.*call)([&](const R&... results) { answer.emplace(results...); }, arguments...);
    return answer;
  }
  // The first thing that a call brings, or an empty one
  template <class C, class First, class... R, class... A, class... B>
  First Get(void (C::*call)(Callback<First, R...>, A...), const B&... arguments) {
    auto answer = Ask(call, arguments...);
    return answer ? std::get<0>(*answer) : First();
  }
  void Until(int64_t time);    // the clock's
  void Wait(double seconds);   // he is online meanwhile
  bool Spend(double seconds);  // false: so much time is not left
  // Watches a battle that has begun, to its end. True: he wins it.
  template <class Begun, class C, class... R, class... A, class... B>
  bool Wins(const Begun& begun, void (C::*next)(Callback<R...>, int64_t, A...), const B&... arguments) {
    if (!begun || !Spend(kBattle)) return false;
    auto ended = Ask(next, std::get<Rec<BattlePosInfo>>(*begun)->progressId, arguments...);
    return ended && std::get<Rec<BattleField>>(*ended)->record->leftWin;
  }

  static constexpr int kBattle = 40;  // seconds

  void Play();
  int Level() const { return me_.player->level; }
  int64_t Has(int item) const { return me_.Count(Award::TYPE_ITEM, item); }
  bool Closed(std::string_view feature) const;

  // --- His team (Team.cpp)
  List<int32_t> Team() const;
  bool InTeam(int role) const { return Team().Contains(role); }
  int BestPet() const;
  void Grow();
  void MakeCharacters();
  void OpenPacks();
  void LineUp();
  void RaiseGrades();
  void RaiseLevels();
  void RaiseEquipmentAndSkills();
  void Strengthen();

  // --- The gates (Gates.cpp)
  bool WinsGate(int gate, int mode, int64_t helper = 0, int pet = 0);
  std::optional<bool> Conquers(int gate, int mode);
  void Advance();
  bool Repeats(int gate, int mode);
  void Repeat();
  void RepeatForPiece(int piece, int64_t until);
  std::map<int, int64_t> PiecesForGrade() const;
  int ScarceMaterial() const;
  void CatchPets();

  // --- What else there is to fight (Fights.cpp)
  void Challenges();
  void StarCards();
  void Tower();
  bool Climbs();
  void Arenas();
  void Rob();
  void League();

  // --- What he gets without a battle (Gains.cpp)
  void Claim();
  void Buy();
  void Draw();
  void House();
  void Friends();

  const Habits habits_;
  World world_{""};
  Functions functions_;
  Account& me_;
  int64_t now_ = 0;                          // milliseconds
  double left_ = 0;                          // seconds that he still plays
  bool stuck_ = false, stuckElite_ = false;  // at the next gate, until he plays again
  int seen_ = 0;                             // the first gate of the last chapter that has opened
  std::map<int, int64_t> purse_;
};
}  // namespace server
