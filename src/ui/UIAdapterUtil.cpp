#include "ui/UIAdapterUtil.h"

#include "engine/Template.h"

namespace {
COMPONENT(HideBorder);
COMPONENT(SummonBgAdapter);
}  // namespace

void HideBorder::Awake() {
  if (!UIAdapterUtil::IsExceedBaseRate()) Object().SetActive(false);
}
void SummonBgAdapter::Start() {
  if (UIAdapterUtil::IsExceedBaseRate()) Object().SetLocalScale(Object().LocalScale() + glm::vec3(factor, 0, 0));
}
