#pragma once
#include "engine/ui/Button.h"

// A button that stays on or off: check boxes, tabs, choices. Of a screen's toggles with the same group exactly one is
// on, and tapping that one changes nothing. Which one it is at the start is content: on="true".
class Toggle : public Button {
 public:
  bool IsOn() const { return on_; }
  void Set(bool on);  // tells onChange, first of the one that goes off for it
  void SetQuietly(bool on);

  Event<Toggle&> onChange;
  std::string group;         // none: it stands for itself
  bool canAllBeOff = false;  // tapping the one that is on switches it off
  std::string change;        // name of a handler of the nearest view above; it takes (const UiEvent& e) with e.on
  void ShowWhileOn(SceneObject* object);

  void SetPlainSprite(std::string_view name) { plain_ = name, ShowState(); }
  void SetOnSprite(std::string_view name) { onSprite_ = name, ShowState(); }

  // For templates: the names of nearby objects that show while it is on, and how far it moves and how much it grows then.
  std::string shows;
  glm::vec2 lift{0}, grow{0};

  void Clicked(const Pointer& pointer) override;
  void Awake() override;
  void OnEnable() override;

 private:
  void Change(bool on, bool tell);
  void ShowState();
  void Lift();
  std::vector<Ref<Toggle>> Others() const;
  std::string plain_, onSprite_;
  std::vector<Ref<SceneObject>> shown_;
  bool on_ = false, lifted_ = false;
};
