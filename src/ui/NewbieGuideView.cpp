/*
 * Keeps the joined screens by slot name and runs their operations by name.
 */
#include "ui/NewbieGuideView.h"

#include "engine/PerRun.h"

std::map<std::string, NewbieGuideView::Slot>& NewbieGuideView::Slots() {
  static PerRun<std::map<std::string, Slot>> slots;
  return *slots;
}

bool NewbieGuideView::Press(const std::string& slot, const std::string& operation, int a, int b) {
  auto joined = Slots().find(slot);
  // The slot may outlast its screen, so the view is tested before an operation that holds a plain
  // pointer to it.
  if (joined == Slots().end() || !joined->second.view) return false;
  auto found = joined->second.operations.find(operation);
  if (found == joined->second.operations.end()) return false;
  auto run = found->second;  // it may leave its slot
  run(a, b);
  return true;
}

Ref<Component> NewbieGuideView::Joined(const std::string& slot) {
  auto joined = Slots().find(slot);
  return joined == Slots().end() ? Ref<Component>() : joined->second.view;
}
