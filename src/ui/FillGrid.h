#pragma once
#include "engine/Bind.h"
#include "ui/ObjectOf.h"

// Fills a grid with one copy of a row template for each thing of a list:
//   FillGrid<MailRow>(grid, goItem, mails, [](MailRow& row, const Rec<Mail>& mail) { row.Show(mail); }, emptyMarker);
// The template is a hidden object of the screen, inside the grid or beside it; fill may also take the index. What stood
// in the grid is gone at once, the grid is laid out and its list begins at the start. The marker shows when there is
// nothing to show.
namespace detail {
void ClearGrid(const ObjectOf& grid, const ObjectOf& item);
void GridIsFull(const ObjectOf& grid);
}  // namespace detail

template <class Row, class Things, class F>
void FillGrid(const ObjectOf& grid, const ObjectOf& item, const Things& things, F fill,
              const ObjectOf& whenEmpty = {}) {
  detail::ClearGrid(grid, item);
  int index = 0;
  for (const auto& thing : things) {
    Ref<SceneObject> object = item->Clone(grid.get());
    if constexpr (std::is_same_v<Row, SceneObject>) {
      detail::CallWithFirst<3>(fill, std::tie(*object, thing, index));
    } else {
      Ref<Row> row = object->Get<Row>();
      if (!row) {  // the template does not name it
        row = object->Add<Row>();
        BindFields(*object, *row);
      }
      detail::CallWithFirst<3>(fill, std::tie(*row, thing, index));
    }
    ++index;
  }
  whenEmpty.Show(index == 0);
  detail::GridIsFull(grid);
}
