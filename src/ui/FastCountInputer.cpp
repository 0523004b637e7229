/*
 * Keeps useCount for a picker whose buttons, handlers and reset all go through Step, which limits
 * the count, rewrites the label and tells the listener.
 */
#include "ui/FastCountInputer.h"

#include "engine/Template.h"
#include "entities/Pack.h"
#include "state/UserInstance.h"
#include "ui/HoldToRepeat.h"

namespace {
COMPONENT(FastCountInputer);
}

void FastCountInputer::Awake() {
  HoldToRepeat::Bind(addOneBtn, On(this, [this](int steps) { Step(steps); }));
  HoldToRepeat::Bind(minusOneBtn, On(this, [this](int steps) { Step(-steps); }), 3);
}

void FastCountInputer::Init(int goodsId) { curPack = UserInstance::FindPackByGoodsId(goodsId); }
int FastCountInputer::maxCount() const { return curPack ? curPack->goodsCount : maxCount_; }

void FastCountInputer::DoReset() {
  useCount = 1;
  // A step of 0 only refreshes the label and the listener.
  Step(0);
}
void FastCountInputer::OnClickPlusButtonByCount(int count) { Step(count); }
void FastCountInputer::OnClickPlusButton() { Step(1); }
void FastCountInputer::OnClickMinusButton() { Step(-1); }
void FastCountInputer::DoNothing() {}

void FastCountInputer::Step(int by) {
  // With a maximum of 10, 8 plus 5 gives 10; with a maximum of 0, a count of 1 stays.
  if (by > 0 && useCount < maxCount()) useCount = std::min(useCount + by, maxCount());
  if (by < 0) useCount = std::max(useCount + by, 1);
  useCountLabel->SetText(useCount);
  OnUseCountChanged(useCount);
}
