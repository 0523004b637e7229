#include "server/game/GameServer.h"

#include <fmt/format.h>

#include "engine/Clock.h"
#include "engine/Report.h"
#include "engine/Settings.h"
#include "engine/Texts.h"
#include "net/TestCall.h"
#include "server/game/Days.h"
#include "server/game/EverySecond.h"
#include "server/game/Orders.h"
#include "server/game/RedPoints.h"
#include "server/game/Tables.h"

namespace server {
namespace {
constexpr size_t kAnswers = 32,
                 kLongestAnswer = 16384;  // what is kept of an account; longer ones only if they did something
// All that is answered before a login.
constexpr std::string_view kForStrangers[] = {"StartHandler.showServerVersion", "StartHandler.queryNotice",
                                              "StartHandler.fastEnterGame", "StartHandler.reconnect"};

// The account that an address speaks for; 0 when its signature is wrong.
int64_t AccountOf(const std::string& path) {
  auto parts = Texts::Split(path, "/");  // "", "game", account, server, time, signature
  if (parts.size() != 6 || parts[1] != "game") return 0;
  std::string signature =
      Texts::Md5(parts[2] + Settings::Get("signatureWord1") + parts[3] + Settings::Get("signatureWord2") + parts[4]);
  return signature == parts[5] ? Texts::ParseOr<int64_t>(parts[2], 0) : 0;
}

struct Request {
  int32_t id;
  std::string function;
};
Request Look(const std::string& frame) {
  ReceiveMsg m = ReceiveMsg::OfFrame(frame, kVersion);
  m.ReceiveInt();
  int32_t id = m.ReceiveInt();
  return {id, m.ReceiveString()};
}
}  // namespace

GameServer::GameServer(World& world) : world_(world) { Feature::AddAll(functions_); }

void GameServer::Accept(const std::string& path, Rec<WebSocket> socket) {
  Account* me = world_.Find(AccountOf(path));
  if (!me) return;  // letting the socket go closes it
  auto line = New<Line>();
  line->socket = socket, line->me = me;
  lines_.push_back(line);
  socket->OnMessage().Add([this, l = line.get()](const std::string& frame) {
    Rec<Line> hold(l);
    Guarded("a request", [&] { Hear(hold, frame); });
  });
}

// The developers' scenes don't log in. Their calls are heard for the prepared players, as whom anybody may play.
std::string GameServer::OrdinaryCall(Line& line, const std::string& received) {
  const std::optional<TestCall::Received> test = TestCall::Read(received, kVersion);
  if (!test) return received;
  if (!line.loggedIn && test->account == line.me->id && World::IsPrepared(*line.me)) {
    World::EnterPrepared(*line.me);
    line.me->answers.clear();  // whoever calls numbers his calls anew
    Enter(line);
  }
  return test->frame;
}

void GameServer::Hear(const Rec<Line>& line, const std::string& received) {
  if (silent) return;
  const std::string frame = OrdinaryCall(*line, received);
  auto [id, function] = Look(frame);
  std::pair<Instead, int> instead{Instead::Twice, -1};  // -1: nothing else than usual
  if (auto next = next_.find(function); next != next_.end()) {
    instead = next->second;
    next_.erase(next);
    if (instead.first == Instead::CloseFirst) return line->socket->Cut();
  }
  bool usual = instead.second == -1;
  if (!usual && instead.first == Instead::Refuse) {
    auto refuse = [&](std::string_view, ReceiveMsg&) -> ResultWriter { throw Refused{instead.second, ""}; };
    ReceiveMsg request = ReceiveMsg::OfFrame(frame, kVersion);
    line->socket->Send(Respond(request, line->me->pushes, refuse));
    return;
  }

  std::string answer = Answer(*line, frame, function);
  if (usual && slow > 0) return later_.push_back({Clock::Real() + slow, line, answer});
  if (usual) return void(line->socket->Send(answer));
  switch (instead.first) {
    case Instead::Twice: line->socket->Send(answer), line->socket->Send(answer); break;
    case Instead::Late: later_.push_back({Clock::Real() + instead.second, line, answer}); break;
    case Instead::Close: line->socket->Cut(); break;
    default: break;
  }
}

std::string GameServer::Answer(Line& line, const std::string& frame, const std::string& function) {
  Account& me = *line.me;
  int32_t id = Look(frame).id;
  bool login = function.starts_with("StartHandler.");
  if (auto stored = me.answers.find(id); stored != me.answers.end() && line.loggedIn && !login)
    return AnswerAgain(me, stored->second);

  const bool needsPlayer = !login, needsToken = !std::ranges::count(kForStrangers, function);
  if ((needsToken && !line.loggedIn) || (needsPlayer && !me.player)) {  // to be asked again after a login
    ServerPushes stranger(kVersion);
    stranger.PushSessionNotLogin(0);
    return stranger.TakeMessages().front();
  }

  bool changed = false;
  ReceiveMsg request = ReceiveMsg::OfFrame(frame, kVersion);
  ServerPushes pushes(kVersion);  // a stranger hears none of the player's
  std::string answer = Respond(request, pushes, [&](std::string_view name, ReceiveMsg& arguments) {
    if (me.player) NeedTables(), Days::Begin(me), me.RecoverEnergy();
    ResultWriter results;
    std::exception_ptr refused;
    try {
      results = functions_.Run(me, name, arguments);
    } catch (...) { refused = std::current_exception(); }
    if (std::exchange(me.entering, false)) GoOn(me, id), Enter(line);
    if (me.player && !refused) RedPoints::LookAt(me);
    me.PushChanges();
    changed = !me.pushes.Empty();
    if (line.loggedIn) std::swap(pushes, me.pushes);
    if (refused) std::rethrow_exception(refused);
    return results;
  });
  world_.Changed(me);
  if (login || !line.loggedIn || (answer.size() > kLongestAnswer && !changed)) return answer;
  me.answers[id] = answer;
  if (me.answers.size() > kAnswers) me.answers.erase(me.answers.begin());
  return answer;
}

// The pushes that an answer carried may be old by now, so what holds at present follows them.
std::string GameServer::AnswerAgain(Account& me, const std::string& answer) {
  ReceiveMsg old = ReceiveMsg::OfFrame(answer, kVersion);
  Message m(kVersion);
  m.Send(old.ReceiveInt()), m.Send(old.ReceiveInt()), m.Send(old.ReceiveBool()), m.Send(old.ReceiveString());
  List<PushContent> pushes = old.ReceiveObj<List<PushContent>>();
  me.AllChanged(), me.PushChanges();
  for (const Rec<PushContent>& push : me.pushes.Take()) pushes.push_back(push);
  m.Send(pushes);
  for (char byte : old.ReadSize(old.Left())) m.Send(static_cast<uint8_t>(byte));
  return m.Format();
}

// A client numbers its calls from its start on. With a lower number another run of it has come, which must not get the
// answers of the one before; at once on the disk too, as this server may end in the next moment.
void GameServer::GoOn(Account& me, int32_t id) {
  if (!me.answers.empty() && me.answers.rbegin()->first > id) {
    me.answers.clear(), me.playing = false;
    world_.Changed(me), world_.Save();
  }
  if (me.playing) me.AllChanged();
}

// One connection plays as one player: an older one is told that it ends.
void GameServer::Enter(Line& line) {
  for (const Rec<Line>& other : lines_) {
    if (other->me != line.me || other == &line || !std::exchange(other->loggedIn, false)) continue;
    ServerPushes goodbye(kVersion);
    goodbye.PushSessionKill(0);
    for (std::string& message : goodbye.TakeMessages()) other->socket->Send(message);
  }
  line.loggedIn = line.me->connected = true;
}

// What happens to a player without a call of his.
void GameServer::LookAfter(Account& me) {
  Days::Begin(me);
  Orders::Poll(me);
  EverySecond::LookAfter(me);
  RedPoints::LookAt(me);
}

void GameServer::Poll() {
  std::erase_if(lines_, [](const Rec<Line>& line) {
    if (line->socket->IsOpen()) return false;
    if (line->loggedIn) line->me->connected = false;
    return true;
  });
  const bool look = !silent && Clock::Real() - lookedAt_ >= 1;
  if (look) lookedAt_ = Clock::Real(), Days::Begin(world_);
  for (const Rec<Line>& line : lines_) {
    if (!line->loggedIn || !line->me->player) continue;
    if (look) Guarded("looking after a player", [&] { LookAfter(*line->me); });  // the others still get what is theirs
    line->me->PushChanges();
    for (std::string& message : line->me->pushes.TakeMessages()) line->socket->Send(std::move(message));
  }
  std::erase_if(later_, [](Later& l) {
    if (Clock::Real() < l.at) return false;
    l.line->socket->Send(l.answer);
    return true;
  });
}

void GameServer::CloseAll() {
  for (const Rec<Line>& line : lines_) line->socket->Cut();
}
}  // namespace server
