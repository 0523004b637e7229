#pragma once
#include "server/game/Feature.h"

// The server's functions, called without a client: as anybody, and with anything.
//   EXPECT_EQ(Call(me, &ReqDollHouse::Buy, 7), 120010);                  // refused with this code
//   auto [rows, own] = Ask(me, &ReqRank::ArenaRank);
namespace server {
struct Calls {
  Functions functions;
  Calls() { Feature::AddAll(functions); }

  enum { Done = 0, No = -1 };  // or whether the answer says so: nothing but false, zeros and empty lists
  template <class C, class... R, class... A>
  int Call(Account& who, void (C::*method)(Callback<R...>, A...), std::type_identity_t<std::decay_t<A>>... arguments) {
    try {
      return Run(who, Sent(method, nullptr, arguments...)).find_first_not_of('\0') == std::string::npos ? No : Done;
    } catch (const Refused& refused) { return refused.code; }
  }
  template <class C, class... R, class... A>
  std::tuple<R...> Ask(Account& who, void (C::*method)(Callback<R...>, A...),
                       std::type_identity_t<std::decay_t<A>>... arguments) {
    std::tuple<R...> answer;
    const PendingCall call =
        Sent(method, [&](const std::decay_t<R>&... results) { answer = {results...}; }, arguments...);
    ReceiveMsg results(Run(who, call), kVersion);
    call.reply->Read(results), call.reply->Run();
    return answer;
  }

 private:
  template <class C, class... R, class... A>
  static PendingCall Sent(void (C::*method)(Callback<R...>, A...), std::type_identity_t<Callback<R...>> done,
                          const std::decay_t<A>&... arguments) {
    struct Request : C {
      PendingCall call;
      void Send(PendingCall c) override { call = std::move(c); }
    } request;
    (request.*method)(done, arguments...);
    return request.call;
  }
  std::string Run(Account& who, const PendingCall& call) {
    Message arguments(kVersion), answer(kVersion);
    call.write(arguments);
    ReceiveMsg received(arguments.FormatLocal(), kVersion);
    functions.Run(who, call.name, received)(answer);
    return answer.FormatLocal();
  }
};
}  // namespace server
