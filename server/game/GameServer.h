#pragma once
#include "engine/WebSocket.h"
#include "server/game/Feature.h"

namespace server {
// What a test may have the server do with one answer in place of sending it.
enum class Instead {
  Refuse,      // fail with a code
  Late,        // send it after so many seconds
  Never,       // do what was asked, and lose the answer
  Twice,       // send it two times
  Close,       // do what was asked, and close the connection
  CloseFirst,  // close the connection before the call is heard
};

// The game server: takes connections under their signed address, answers calls through the features' functions, and
// carries pushes. A call that comes again under its old number gets the stored answer, so nothing is bought twice.
class GameServer {
 public:
  explicit GameServer(World& world);

  void Accept(const std::string& path, Rec<WebSocket> socket);
  void Poll();  // for the frame loop: sends late answers, and pushes that no answer carried

  // Does something else with the next answer of a function: game.Next("G:MallHandler.buy", Instead::Late, 5).
  void Next(std::string function, Instead what, int value = 0) { next_[std::move(function)] = {what, value}; }
  void CloseAll();      // every connection, without a goodbye
  bool silent = false;  // hears and answers nothing
  double slow = 0;      // seconds that each answer takes

 private:
  struct Line : Counted {  // one connection
    Rec<WebSocket> socket;
    Account* me = nullptr;
    bool loggedIn = false;  // has shown his token
  };
  struct Later {
    double at;
    Rec<Line> line;
    std::string answer;
  };
  void Hear(const Rec<Line>& line, const std::string& received);
  std::string OrdinaryCall(Line& line, const std::string& received);
  std::string Answer(Line& line, const std::string& frame, const std::string& function);
  std::string AnswerAgain(Account& me, const std::string& answer);
  void Enter(Line& line);
  void GoOn(Account& me, int32_t id);
  static void LookAfter(Account& me);

  World& world_;
  Functions functions_;
  std::vector<Rec<Line>> lines_;
  std::vector<Later> later_;
  double lookedAt_ = 0;
  std::map<std::string, std::pair<Instead, int>, std::less<>> next_;
};
}  // namespace server
