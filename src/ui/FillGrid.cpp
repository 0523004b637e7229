#include "ui/FillGrid.h"

void detail::ClearGrid(const ObjectOf& grid, const ObjectOf& item) {
  item.Show(false);
  for (int i = grid->ChildCount() - 1; i >= 0; --i)
    if (SceneObject* child = grid->Child(i); child != item.get()) child->Destroy();
}

void detail::GridIsFull(const ObjectOf& grid) {}
