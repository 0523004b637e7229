#include "engine/PerRun.h"

namespace {
Resettable*& First() {
  static Resettable* first = nullptr;
  return first;
}
}  // namespace

Resettable::Resettable(bool perLogin) : perLogin_(perLogin), next_(First()) { First() = this; }

Resettable::~Resettable() {
  for (Resettable** p = &First(); *p; p = &(*p)->next_)
    if (*p == this) {
      *p = next_;
      break;
    }
}

void Resettable::ResetRun() {
  for (Resettable* r = First(); r; r = r->next_) r->Reset();
}

void Resettable::ResetLogin() {
  for (Resettable* r = First(); r; r = r->next_)
    if (r->perLogin_) r->Reset();
}
