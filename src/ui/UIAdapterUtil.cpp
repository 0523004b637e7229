/*
 * Three components fit objects to the screen's shape: two decide once, on waking or starting, and
 * the third measures again with each update.
 */
#include "ui/UIAdapterUtil.h"

#include "engine/Template.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/Widget.h"

namespace {
COMPONENT(HideBorder);
COMPONENT(SummonBgAdapter);
COMPONENT(CoverScreen);
}  // namespace

void HideBorder::Awake() {
  if (!UIAdapterUtil::IsExceedBaseRate()) Object().SetActive(false);
}
void SummonBgAdapter::Start() {
  if (UIAdapterUtil::IsExceedBaseRate()) Object().SetLocalScale(Object().LocalScale() + glm::vec3(factor, 0, 0));
}
void CoverScreen::Update() {
  const glm::vec2 grown = UIRoot::Canvas() / Get<Widget>()->Size();
  // A canvas twice as wide as the picture and equally high gives 2 and 1, hence 2.
  Object().SetLocalScale(std::max({1.f, grown.x, grown.y}));
}
