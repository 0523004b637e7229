#pragma once
#include "engine/Input.h"
#include "engine/ui/TapArea.h"

class Label;
class Sprite;

// A box into which a player types: also composed Chinese, with the keys and the clipboard of a desktop. Its text is
// plain, colour marks in it are only text; it is shown by a label of its own. Tab goes to the next one of the screen, as
// does Enter in one without `submit`.
class InputField : public TapArea {
 public:
  const std::string& Text() const { return text_; }
  void SetText(std::string_view text);  // as if it were typed: cut at the limit, and heard by onChange
  bool Typing() const { return typing_; }
  void StartTyping();
  void StopTyping();

  Event<InputField&> onChange;
  Event<InputField&> onSubmit;  // the Enter key
  int limit = 0;                // UTF-16 units; 0 for none
  bool password = false;
  bool lines = false;          // Enter begins a new line
  std::string change, submit;  // names of handlers of the nearest view above; they take (const UiEvent& e) with e.text

  void SetHint(std::string_view hint);  // shown while it is empty
  void SetSprite(std::string_view name);
  void SetSize(glm::vec2 size);
  void SetStyle(std::string_view style);
  void SetLabelField(std::string_view field);  // a view's field that the label fills
  void SetStart(std::string_view text);        // what a template puts into it

  void Chosen(bool on) override;
  void Clicked(const Pointer& pointer) override;
  void Awake() override { Show(); }
  void OnDisable() override;
  void Update() override;

 private:
  Ref<Label> GetLabel() const;
  Ref<Sprite> GetCaret() const;
  void Insert(std::string_view text);
  void Take(int from, int to);  // removes these bytes
  void Press(Input::Key key);
  void GoToNext();
  void Changed();
  void Show();
  void ShowCaret();
  std::string Shown(std::string_view part) const;
  float Room() const;

  std::string text_, hint_;
  int caret_ = 0, first_ = 0;          // bytes: where text is entered, and the first one that is in sight
  int caretShown_ = 0;                 // the caret's place in the label's text
  bool typing_ = false, all_ = false;  // all_: the whole text is selected
  double moved_ = 0;                   // when the caret last moved: it blinks from there on
  int64_t enteredBy_ = -1;             // the frame whose key led here from another field: it is used up
  std::string composing_;
};
