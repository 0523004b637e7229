#pragma once
#include "engine/draw/DrawList.h"
#include "engine/SceneObject.h"

class Panel;
class TapArea;
class Widget;

// One child of the interface's root with all that is below it, as a flat list that follows the scene: a still frame
// looks at one number, a change is followed down to the widgets that changed, and only those are painted anew.
class UILayer {
 public:
  struct View {  // how the canvas lies in the world and on the screen
    glm::vec2 origin{0}, middle{0}, half{480, 270};
    float scale = 1, pixelsPerUnit = 1;
    int epoch = 0;  // of the atlas and the glyphs
    bool operator==(const View&) const = default;
  };

  explicit UILayer(SceneObject& top) : top_(&top), id_(top.Id()) {}
  bool Shows(const SceneObject& top) const { return id_ == top.Id(); }
  void Rebuild() { nodes_.clear(); }  // its order or its parts have changed
  void Refresh(const View& view);     // its top must still exist
  TapArea* Pick(glm::vec2 canvas) const;
  void Draw(const View& view) { list_.Draw(view.half); }
  const DrawList& List() const { return list_; }
  std::pair<int, int> Quads(
      const SceneObject& object) const;  // of that list: its widget's first one, and the next one's

  struct Place {  // from back to front
    bool toast = false;
    int depth = 0;
    float front = 0;  // minus the lowest local z
    int sibling = 0;
    auto operator<=>(const Place&) const = default;
  };
  Place GetPlace(int sibling) const;
  float Cameras() const;

  static int built, painted;  // counted since they were last set to 0

 private:
  struct Node {
    SceneObject* object;
    int id;
    int end;  // behind the last node below it
    uint32_t version;
    Widget* widget;  // only what is on
    Panel* panel;
    TapArea* tap;
    Flat place;
    float z;
    float above;  // alpha of what is above it, and
    float alpha;  // with its own
    int clip;     // the node whose box cuts it off, -1 for none
    Box box;      // of a clipping panel, on the canvas
    Texture* texture;
    int first, room, quads;  // its place in the list
  };
  void Build(const View& view);
  void Add(SceneObject& object);
  void CollectOrder(int context);
  void CollectEntries(int node, int context, std::vector<std::pair<int, int>>& entries) const;
  bool Update(int node, float alpha, int clip, bool moved, const View& view);
  void Repaint(Node& node, const View& view);
  void Paint(Node& node, std::vector<Vertex>& out, const View& view) const;
  void Assemble(const View& view);

  SceneObject* top_;
  int id_;
  std::vector<Node> nodes_;  // depth first
  std::vector<int> order_;   // nodes that can be seen or tapped, from back to front
  bool assemble_ = false;    // the list has no room for what was painted
  View view_;
  DrawList list_;
  std::vector<Vertex> scratch_;
};
