#pragma once
#include <optional>

#include "engine/ui/Panel.h"
#include "ui/TallPage.h"

// The frames in which screens and pop-ups stand, so that all look alike. What stands in them is placed from the middle.
//   <window size="400,236" title="提示" close="ClickBack"> … </window>
//   <sheet title="竞技场" paper="812,452" paperAt="58,-32"> … </sheet>

// What both are made of: sprites, labels and buttons behind their contents, laid out anew with each attribute.
class Frame : public Panel {
 public:
  void SetTitle(std::string_view title);
  void SetTitleField(std::string_view field);  // the view's field that the title's label fills

 protected:
  template <class T>
  T* Part(const char* name);  // made when it is first asked for
  SceneObject* Sprite(const char* name, const char* sprite, glm::vec2 at, glm::vec2 size, const char* edges = "");
  SceneObject* Button(const char* name, const char* sprite, glm::vec2 at, std::string_view click,
                      const char* edges = "");
  virtual void Lay() = 0;
  bool Has(const char* name) const;
  int parts_ = 0;  // so many of the first children are the frame's
};

// A window of cream paper, with a strip for the title if it has one; the close button hangs on its corner. The screen
// behind it is dimmed and takes no taps: a tap beside the window does what its close button does. A window in which texts
// are typed says outside="", so that none is lost.
class WindowFrame : public Frame {
 public:
  void SetSize(glm::vec2 size) { size_ = size, Lay(); }
  void SetClose(std::string_view handler);             // of the button on the corner
  void SetOutside(std::string_view handler);           // of a tap beside the window, if it is another
  void SetPeek(int figure) { peek_ = figure, Lay(); }  // a doll that looks over the upper edge
  void SetDim(bool dim) { dim_ = dim, Lay(); }         // false: the screen behind stays as it is

  // One that dims shows in something that lies behind this depth: what lies there has to dim itself.
  static bool DimsBehind(float depth, int page);
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Lay() override;
  glm::vec2 size_{400, 236};
  int peek_ = 0;
  bool dim_ = true;
  std::string close_;
  std::optional<std::string> outside_;
};

// A full screen: background, the bar at the top with the title, and paper on which things lie.
class SheetFrame : public Frame {
 public:
  void SetButtons(bool own) { buttons_ = own, Lay(); }  // back and home, where the shared top bar does not show
  void SetPaper(glm::vec2 size) { paper_ = size, Lay(); }
  void SetPaperAt(glm::vec2 middle) { paperAt_ = middle, Lay(); }
  void SetTall(bool fits) { fits_ = fits; }  // false: what stands on it names the canvas's edges itself
  void FitHeight(float canvas) {
    if (fits_) tall_.Fit(Object(), parts_, canvas);
  }
  void OnEnable() override;
  void LateUpdate() override;  // the window may have changed its shape

 private:
  void Lay() override;
  TallPage tall_;
  bool fits_ = true;
  bool buttons_ = false;
  glm::vec2 paper_{0}, paperAt_{58, -32};
};
