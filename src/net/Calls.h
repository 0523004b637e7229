#pragma once
#include <tuple>

#include "engine/Report.h"
#include "net/AbsPusher.h"
#include "net/AbsRequest.h"
#include "net/ReceiveMsg.h"

// What the generated request classes, pushes and server functions are made of. Only their sources include this.

// Writes values as they are now, whenever it is called.
template <class... A>
std::function<void(Message&)> Writer(const A&... values) {
  return [=](Message& m) { (m.Send(values), ...); };
}

template <class... R>
class ReplyTo : public Reply {
 public:
  explicit ReplyTo(Callback<R...> done) : done_(std::move(done)) {}
  const Owner& GetOwner() const override { return done_.GetOwner(); }
  void Read(ReceiveMsg& results) override { values_ = std::tuple<R...>{results.ReceiveObj<R>()...}; }
  void RunState() override {
    if (done_.state) std::apply(done_.state, values_);
  }
  void Run() override { std::apply(done_, values_); }

 private:
  Callback<R...> done_;
  std::tuple<R...> values_;
};

template <class... R, class... A>
void SendCall(AbsRequest& request, const Callback<R...>& done, std::string_view name, const A&... arguments) {
  request.Send({name, Writer(arguments...), done ? Rec<Reply>(New<ReplyTo<R...>>(done)) : Rec<Reply>(), {}});
}

template <class... A>
class SubscribersTo : public AbsPusher::Subscribers {
 public:
  void Set(const Callback<A...>& handler, bool reg) {
    if (!reg) return handlers_.Remove(handler);
    if (handlers_.Has(handler)) return;
    // The entry keeps the handler's key, by which it is found again.
    auto run = [handler](A... a) {
      Guarded("a push's handler", [&] {
        if (handler.state) handler.state(a...);
        handler(a...);
      });
    };
    handlers_.Add(Callback<A...>(handler.GetOwner(), run, handler.Key()));
  }
  void Deliver(ReceiveMsg& values) override { std::apply(handlers_, std::tuple<A...>{values.ReceiveObj<A>()...}); }

 private:
  Event<A...> handlers_;
};

template <class... A>
void Subscribe(Rec<AbsPusher::Subscribers>& all, const Callback<A...>& handler, bool reg) {
  if (!all) all = New<SubscribersTo<A...>>();
  static_cast<SubscribersTo<A...>&>(*all).Set(handler, reg);
}
