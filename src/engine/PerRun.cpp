/*
 * Links the living Resettables into a list, newest first, and walks it to empty them. The list's
 * head is a function's static, so globals in other files can register before this file's are
 * built.
 */
#include "engine/PerRun.h"

namespace {
Resettable*& First() {
  static Resettable* first = nullptr;
  return first;
}
}  // namespace

Resettable::Resettable() : next_(First()) { First() = this; }

Resettable::~Resettable() {
  for (Resettable** p = &First(); *p; p = &(*p)->next_)
    if (*p == this) {
      *p = next_;
      break;
    }
}

void Resettable::ResetRun() {
  for (Resettable* r = First(); r; r = r->next_) r->EndRun();
}

void Resettable::ResetLogin() {
  for (Resettable* r = First(); r; r = r->next_) r->EndLogin();
}
