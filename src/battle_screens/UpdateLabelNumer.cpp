/*
 * Advances two victory displays once per frame, each behind its own start flag: an amount counted
 * up over 1.2 seconds, and a bar that wraps per level.
 */
#include "battle_screens/UpdateLabelNumer.h"

#include "engine/Clock.h"
#include "engine/Template.h"

namespace {
COMPONENT(UpdateLabelNumer);
}

void UpdateLabelNumer::Update() {
  if (isStart_Exp && !isFinish_Exp) Count();
  if (isStart_Proc) Fill();
}

void UpdateLabelNumer::Count() {
  constexpr float kTime = 1.2f;
  nCurCnt_Exp += nTotalCnt_Exp / kTime * Clock::Delta();
  if (nCurCnt_Exp >= nTotalCnt_Exp) {
    nCurCnt_Exp = nTotalCnt_Exp;
    isStart_Exp = false;
    isFinish_Exp = true;
  }
  label_num->SetText(fmt::format("+{:.0f}", std::floor(nCurCnt_Exp)));
}

// In steps of frames: levels rush by, the last stretch is slow.
void UpdateLabelNumer::Fill() {
  float& c = nCurValue_Proc;
  if (level_Proc >= 1) {
    // From 0 the bar goes to 0.1, 0.31, 0.76 and 1.70, so a level takes four frames.
    c += c / 0.9f + 0.1f;
    if (c > 1.1f) c = 0, --level_Proc;
  } else {
    c += (nLastValue_Proc / 0.9f + 0.1f) * 0.01f;
    if (c >= nLastValue_Proc) c = nLastValue_Proc, isStart_Proc = false;
  }
  process_bar->SetValue(c);
}
