#include "net/AbsPusher.h"

#include <map>

#include "engine/PerRun.h"

static PerRun<std::map<std::string, Rec<AbsPusher::Subscribers>, std::less<>>> subscribers;

void AbsPusher::HandlePush(std::string_view name, ReceiveMsg& values) {
  auto found = subscribers->find(name);
  if (found == subscribers->end()) return;
  Rec<Subscribers> hold = found->second;  // a handler may take out all the others
  hold->Deliver(values);
}

void AbsPusher::UnregistAction(std::string_view name) {
  if (auto found = subscribers->find(name); found != subscribers->end()) subscribers->erase(found);
}

void AbsPusher::UnregistAll() { subscribers->clear(); }

Rec<AbsPusher::Subscribers>& AbsPusher::SubscribersOf(std::string_view name) {
  return (*subscribers)[std::string(name)];
}
