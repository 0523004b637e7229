#pragma once
#include "engine/Template.h"
#include "engine/ui/Bounds.h"

// Gives its object's children their places: the base of grids and tables. Children that are hidden have none. It lays
// out when it is shown, and when it is asked to.
class Arrangement : public Component {
 public:
  void Reposition();                           // now
  void RepositionLater() { waiting_ = true; }  // once, before this frame is drawn
  void Settle() {                              // what waits is done now
    if (waiting_) Reposition();
  }

  // Which child comes first; none: they stay in the order of the tree.
  std::function<bool(const SceneObject&, const SceneObject&)> before;
  bool slides = false;  // children slide to their new places
  Event<> onReposition;

  std::vector<Ref<SceneObject>> Shown() const;            // the children that have places, in order
  virtual std::optional<Box> Room() const { return {}; }  // what it takes, if that does not follow from what shows

  void OnEnable() override { RepositionLater(); }
  void LateUpdate() override { Settle(); }

 protected:
  virtual void Place(const std::vector<Ref<SceneObject>>& children) = 0;
  void Put(SceneObject& child, glm::vec2 at) const;

 private:
  bool waiting_ = false, placed_ = false;
};

// Equal cells, in lines of so many. The first cell's middle is at the grid's place, unless the whole is centred there.
class Grid : public Arrangement {
 public:
  enum Flow { Across, Down };  // which way a line goes
  glm::vec2 cell{100};
  int perLine = 0;  // 0: all in one line
  Flow flow = Across;
  bool centred = false;
  Ref<SceneObject> AddRow(const SceneObject& row);  // a copy as the last child, placed before this frame is drawn
  std::optional<Box> Room() const override;         // its cells, whatever hangs out of them

 protected:
  void Place(const std::vector<Ref<SceneObject>>& children) override;

 private:
  struct Cells {
    int line, count;
    glm::vec2 first, last;  // middles of the upper left one and of the lower right one
  };
  Cells GetCells(int count) const;
};
bool FromText(std::string_view text, Grid::Flow& flow);

// Rows of different heights, one under the other: each is as high as what shows in it. With more columns these are as
// wide as their widest child. The first row's upper edge is at the table's place.
class Table : public Arrangement {
 public:
  int columns = 1;
  glm::vec2 gap{0, 8};

 protected:
  void Place(const std::vector<Ref<SceneObject>>& children) override;
};

// Things side by side, as wide as they are: a pictogram and its number, words on a label. It follows when one of them
// changes. On an object with a widget it lies in that widget's box; with `hug` the box becomes as wide as the line.
class Line : public Arrangement {
 public:
  float gap = 6, padding = 0;
  bool hug = false;
  TextLayout::Align align = TextLayout::Center;
  void LateUpdate() override;

 protected:
  void Place(const std::vector<Ref<SceneObject>>& children) override;

 private:
  uint32_t seen_ = 0;
};
