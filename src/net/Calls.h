#pragma once
#include <tuple>

#include "net/AbsPusher.h"
#include "net/AbsRequest.h"
#include "net/ReceiveMsg.h"

// What the generated request classes, pushes and server functions are made of. Only their sources include this.

// Writes these values whenever it is called: for a call, and again when it is sent once more.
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

// A push's values travel between these two as a pointer to their tuple.
template <class... A>
void ReadPush(ReceiveMsg& msg, const std::function<void(const void*)>& give) {
  std::tuple<A...> values{msg.ReceiveObj<A>()...};
  give(&values);
}
template <class... A>
Callback<const void*> TakingPush(const Callback<A...>& handler) {
  auto take = [handler](const void* values) {
    const auto& v = *static_cast<const std::tuple<A...>*>(values);
    if (handler.state) std::apply(handler.state, v);
    std::apply(handler, v);
  };
  return {handler.GetOwner(), take, handler.Key()};  // by its key the handler is found again
}
