/*
 * Manages the Life block that a thing shares with its Refs. The block is freed with its last
 * reference, so it can outlive the thing and still tell Refs apart.
 */
#include "engine/Rec.h"

#include "engine/Errors.h"

void ThrowNone(const char* what) { throw NoneError(what); }

Living::~Living() {
  MarkGone();
  if (life_ && --life_->refs == 0) delete life_;
}

void Living::MarkGone() {
  gone_ = true;
  if (life_) life_->thing = nullptr;
}

Living::Life* Living::GetLife() const {
  if (!life_) life_ = new Life{gone_ ? nullptr : const_cast<Living*>(this), 1};  // one reference is the thing's own
  return life_;
}
