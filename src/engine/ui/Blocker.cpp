/*
 * Describes Blocker by a tap area's attributes and a depth of its own.
 */
#include "engine/ui/Blocker.h"

namespace {
COMPONENT(Blocker, TapArea::DescribeArea(a); a("depth", &Blocker::depth));
}  // namespace
