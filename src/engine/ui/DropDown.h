#pragma once
#include "engine/ui/Button.h"

// A button that opens a list of texts below itself; the one that is tapped becomes its caption.
class DropDown : public Button {
 public:
  void SetItems(std::vector<std::string> items);
  void SetList(std::string_view items);  // "甲,乙,丙"
  const std::vector<std::string>& Items() const { return items_; }
  int Choice() const { return choice_; }  // -1: none yet
  void Choose(int index);                 // tells onChange
  void ChooseQuietly(int index);

  Event<int> onChange;  // also when the same one is chosen again
  std::string change;   // name of a handler of the nearest view above; it takes (const UiEvent& e) with e.text

  void Open();
  void Close();
  bool IsOpen() const { return static_cast<bool>(list_); }
  void Clicked(const Pointer& pointer) override;
  void OnDisable() override;

 private:
  std::vector<std::string> items_;
  int choice_ = -1;
  Ref<SceneObject> list_;
};
