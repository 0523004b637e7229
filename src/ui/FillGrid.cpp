/*
 * Empties a grid for refilling and lays it out again afterwards.
 */
#include "ui/FillGrid.h"

#include "engine/ui/Arrangement.h"
#include "engine/ui/ScrollView.h"

void detail::ClearGrid(const ObjectOf& grid, const ObjectOf& item) {
  item.Show(false);
  // Counts down, so that a child taken out does not shift those still to be visited; the template
  // stays.
  for (int i = grid->ChildCount() - 1; i >= 0; --i)
    if (SceneObject* child = grid->Child(i); child != item.get()) child->Destroy();
}

void detail::GridIsFull(const ObjectOf& grid) {
  if (auto rows = grid->Get<Arrangement>()) rows->Reposition();
  if (auto list = grid->GetInParents<ScrollView>()) list->ResetPosition();
}
