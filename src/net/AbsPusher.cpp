/*
 * Keeps one decoder and one event of handlers per push name. A push runs through both: the decoder
 * builds the values on its own stack and the event passes on their address, so a handler may use
 * the pointer only during its call.
 */
#include "net/AbsPusher.h"

#include <map>

#include "engine/PerRun.h"
#include "engine/Report.h"

using Values = const void*;

struct Subscribers : Counted {
  void (*reader)(ReceiveMsg&, const std::function<void(Values)>&) = nullptr;
  Event<Values> handlers;
};
static PerRun<std::map<std::string, Rec<Subscribers>, std::less<>>> subscribers;

void AbsPusher::HandlePush(std::string_view name, ReceiveMsg& msg) {
  auto found = subscribers->find(name);
  // Tested before decoding, so a push without listeners leaves its values unread.
  if (found == subscribers->end() || found->second->handlers.Empty()) return;
  Rec<Subscribers> hold = found->second;  // a handler may take out all the others
  hold->reader(msg, [&](Values values) { hold->handlers(values); });
}

void AbsPusher::Subscribe(std::string_view name, Reader reader, const Callback<Values>& handler, bool reg) {
  Rec<Subscribers>& all = (*subscribers)[std::string(name)];
  if (!all) all = New<Subscribers>();
  // Taking out a handler under an unknown name leaves an empty entry, which HandlePush treats like
  // none.
  if (!reg) return all->handlers.Remove(handler);
  if (all->handlers.Has(handler)) return;
  all->reader = reader;
  auto guarded = [handler](Values values) { Guarded("a push's handler", [&] { handler(values); }); };
  all->handlers.Add({handler.GetOwner(), guarded, handler.Key()});
}

void AbsPusher::UnregistAction(std::string_view name) {
  if (auto found = subscribers->find(name); found != subscribers->end()) subscribers->erase(found);
}

void AbsPusher::UnregistAll() { subscribers->clear(); }
