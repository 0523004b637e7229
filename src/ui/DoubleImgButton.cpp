/*
 * Swaps both pictures by name to match the usable or unusable state.
 */
#include "ui/DoubleImgButton.h"

namespace {
COMPONENT(DoubleImgButton);
}

void DoubleImgButton::SetShowable(bool showable) {
  showable_ = showable;
  bg->SetName((showable ? enablebg : disableBg).value);
  text->SetName((showable ? enableText : disableText).value);
}
