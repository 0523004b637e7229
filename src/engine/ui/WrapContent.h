#pragma once
#include "engine/ui/ScrollView.h"

// Long lists with few objects: this object's children are used again and again while its scroll view moves. Each stands
// for one item of the list; when it leaves the view on one side it comes back on the other as another item.
// Item i of the list lies at -i × itemSize (in a horizontal view at +i × itemSize); its real index is that place ÷
// itemSize, so further items of a vertical list have negative ones.
class WrapContent : public Component {
 public:
  float itemSize = 100;
  int minIndex = 0, maxIndex = 0;                  // real indexes that exist; both 0: no end
  Event<SceneObject&, int, int> onInitializeItem;  // the object, its place among the children, its real index

  void SortChildren();  // takes the children as they are now, puts them in a line and reports each
  void Wrap();          // brings them to where the scroll view looks: by itself when it moves
  int RealIndex(const SceneObject& child) const;

  void Start() override;
  virtual void UpdateItem(SceneObject& item, int index);

 protected:
  float middle_ = 0;  // of an item, from its place
  Ref<ScrollView> View();
  bool Horizontal() { return View() && View()->way == ScrollView::Horizontal; }

 private:
  void SetAlong(SceneObject& child, float at);
  std::vector<Ref<SceneObject>> children_;
};
