/*
 * Clones its template without a parent, and therefore hides and destroys the clone itself along
 * with the component.
 */
#include "ui/StageBehind.h"

#include "engine/Template.h"

namespace {
COMPONENT(StageBehind);
}

void StageBehind::Awake() {
  if (auto prototype = Template::Load(stage)) stage_ = prototype->Clone(nullptr);
}
void StageBehind::Show(bool on) {
  if (stage_) stage_->SetActive(on);
}
void StageBehind::OnDestroy() {
  if (stage_) stage_->Destroy();
}
