#pragma once
#include <map>

#include "net/Calls.h"
#include "net/PushOutbox.h"
#include "net/RemoteFunction.h"

// Thrown by a server's function: the call fails with this error code, and the client reacts to it.
struct Refused {
  int32_t code;
  std::string info;
};

// The name under which a request class's method calls the server.
template <class C, class... R, class... A>
std::string_view RemoteName(void (C::*method)(Callback<R...>, A...)) {
  struct Probe : C {
    std::string_view name;
    void Send(PendingCall call) override { name = call.name; }
  } probe;
  (probe.*method)(nullptr, std::decay_t<A>()...);
  return probe.name;
}

using ResultWriter = std::function<void(Message&)>;
// Reads a request's body, has it answered, and gives back the response, ready for the connection. Pushes that were sent
// meanwhile travel with it.
std::string Respond(ReceiveMsg& request, PushOutbox& pushes,
                    const std::function<ResultWriter(std::string_view name, ReceiveMsg& arguments)>& answer);

// The server's end of the request classes, for the local server and for tests. A function is named by the method that
// calls it, and takes the one who calls, then the arguments; several results are a std::tuple:
//   service.On(&ReqBattleArena::StartFight, [](Player& player, int64_t enemyId) { return player.Fight(enemyId); });
// What has no function here is answered with defaults.
template <class Caller>
class RemoteService {
 public:
  template <class C, class... R, class... A, class F>
  void On(void (C::*method)(Callback<R...>, A...), F function) {
    functions_[RemoteName(method)] = [function](Caller& caller, ReceiveMsg& arguments) mutable {
      std::tuple<std::decay_t<A>...> values{arguments.ReceiveObj<std::decay_t<A>>()...};
      std::tuple<R...> results = std::apply([&](auto&... v) { return function(caller, v...); }, values);
      return std::apply([](auto&... r) { return Writer(r...); }, results);
    };
  }

  // One request in, one response out. ReceiveMsg::OfFrame reads requests without logging their bytes: some carry tokens.
  std::string Answer(Caller& caller, ReceiveMsg& request, PushOutbox& pushes) {
    return Respond(request, pushes,
                   [&](std::string_view name, ReceiveMsg& arguments) { return Run(caller, name, arguments); });
  }
  // The function alone, for a server that does more around it. None: nothing answers this name.
  ResultWriter Run(Caller& caller, std::string_view name, ReceiveMsg& arguments) {
    auto found = functions_.find(name);
    return found == functions_.end() ? ResultWriter() : found->second(caller, arguments);
  }

 private:
  std::map<std::string_view, std::function<ResultWriter(Caller&, ReceiveMsg&)>> functions_;
};
