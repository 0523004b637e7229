#include "ui/FillGrid.h"

#if __has_include("engine/ui/ScrollView.h")  // grids and lists are about to arrive
#include "engine/ui/Arrangement.h"
#include "engine/ui/ScrollView.h"
#endif

void detail::ClearGrid(const ObjectOf& grid, const ObjectOf& item) {
  item.Show(false);
  for (int i = grid->ChildCount() - 1; i >= 0; --i)
    if (SceneObject* child = grid->Child(i); child != item.get()) child->Destroy();
}

void detail::GridIsFull(const ObjectOf& grid) {
#if __has_include("engine/ui/ScrollView.h")
  if (auto rows = grid->Get<Arrangement>()) rows->Reposition();
  if (auto list = grid->GetInParents<ScrollView>()) list->ResetPosition();
#endif
}
