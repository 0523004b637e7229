#pragma once
#include "engine/draw/Painter.h"
#include "engine/Template.h"
#include "engine/ui/Placed.h"

class Texture;

// Base of everything that shows something on the canvas. A widget has a box around its pivot, which is its object's
// place; alpha also fades all that is below it. Setters may be called at any time, also while it is hidden.
class Widget : public Placed {
 public:
  virtual glm::vec2 Size() const { return size_; }
  void SetSize(glm::vec2 size);
  float Width() const { return Size().x; }
  float Height() const { return Size().y; }
  void SetWidth(float width) { SetSize({width, Height()}); }
  void SetHeight(float height) { SetSize({Width(), height}); }
  virtual Box GetBox() const;  // in its object's space

  glm::vec2 Pivot() const { return pivot_; }  // 0,0 is the lower left corner, 1,1 the upper right one
  void SetPivot(glm::vec2 pivot);
  int Depth() const { return depth_; }  // a higher one is drawn later; equal ones in the order of the tree
  void SetDepth(int depth);

  const glm::vec4& Colour() const { return colour_; }
  virtual void SetColour(const glm::vec4& colour);
  float Alpha() const override { return colour_.a; }
  void SetAlpha(float alpha) override;
  bool Grey() const { return grey_; }
  void SetGrey(bool grey);

  // Binds a handler of the nearest view above: also makes the widget one that can be tapped.
  void SetClick(std::string_view handler);
  void SetPress(std::string_view handler);

  virtual void Paint(Painter& painter) = 0;                 // what it shows now, in its object's space
  virtual Texture* PaintedWith() const { return nullptr; }  // none: from the atlas and the font
  virtual int SpareQuads(int quads) const { return 0; }     // room for what it may need more before long
  void Changed();                                           // it must be painted anew

  template <class T>
  static void Describe(Attributes<T>& a) {
    a("size", &T::SetSize), a("pivot", &T::SetPivot), a("depth", &T::SetDepth), a("colour", &T::SetColour);
    a("alpha", &T::SetAlpha), a("grey", &T::SetGrey), a("edges", &T::SetEdges);
    a("click", &T::SetClick), a("press", &T::SetPress);
  }

 protected:
  void Grow(glm::vec2 by) override { SetSize(Size() + by); }
  glm::vec4 Tint() const { return {glm::vec3(colour_), 1}; }  // its alpha is in the painter's already

 private:
  friend class UILayer;
  glm::vec2 size_{0}, pivot_{.5f};
  glm::vec4 colour_{1};
  int depth_ = 0;
  bool grey_ = false, changed_ = true;
};
