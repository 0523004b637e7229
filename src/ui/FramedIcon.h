#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"

// A picture in a frame whose colours tell how rare or grown something is: the base of the icons of items and characters.
// It makes its parts itself for any size; what else a screen wants on it stands inside it:
//   <propItem field="item" at="0,40" size="74" named="true"/>
//   <headIconItem field="head" size="68" marks="true"><label text="上阵" at="0,-30" style="caption"/></headIconItem>
class FramedIcon : public Sprite {  // its own sprite is the back
 public:
  OPTIONAL(UITexture, textureIco);
  OPTIONAL(Sprite, frame);
  OPTIONAL(Sprite, element);  // the marks of a character, on the upper corners
  OPTIONAL(Sprite, roleClass);
  std::string frameName;  // what the names of its frames begin with

  void SetSize(glm::vec2 size) { Sprite::SetSize(size), Lay(); }
  void SetMarks(bool on) { marks_ = on, Lay(); }
  void SetChosen(bool on);   // a glow around it
  void TurnGray(bool gray);  // all of it

  template <class T>
  static void Describe(Attributes<T>& a) {
    Widget::Describe(a);
    a("marks", &T::SetMarks);
  }
  void Paint(Painter& painter) override;

 protected:
  virtual void Lay();  // makes its parts and gives them their places
  // A part of its own, made when it is first asked for: it fills the field of that name.
  template <class T>
  Ref<T> Part(const char* name, glm::vec2 at = {0, 0}, glm::vec2 size = {0, 0}) {
    Ref<SceneObject> part = PartNamed(name);
    auto widget = part->GetOrAdd<T>();
    part->SetLocalPosition({at, 0});
    widget->SetSize(size);
    FillField(*part);
    return widget;
  }
  void LayCornerText(const char* name);  // a label in the lower right corner

  void ShowThing(const std::string& path);
  void ShowHead(const std::string& path);  // fills the frame
  void ShowFrame(int grade);               // and the back
  void ShowMarks(int elementId, int classId);

 private:
  Ref<SceneObject> PartNamed(const char* name);
  void FillField(SceneObject& part);
  void ShowPicture(const std::string& path, glm::vec2 size);
  bool ownParts_ = false, marks_ = false, chosen_ = false;
};
