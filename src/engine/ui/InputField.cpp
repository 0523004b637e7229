/*
 * Edits a text with keys, typed letters and the clipboard, and shows it with a label and a caret
 * sprite. While the field is chosen, Update passes keys to Press and letters to Insert; both
 * change text_ and caret_ and end in Changed, which redraws and tells the handlers, or in Show
 * alone when only the caret moves. caret_ and first_ are byte offsets into the UTF-8 text and must
 * stand where a character begins. Handlers may destroy the field, hence the checks of Gone().
 */
#include "engine/ui/InputField.h"

#include "engine/Clock.h"
#include "engine/draw/Glyphs.h"
#include "engine/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIPointers.h"
#include "engine/ui/UIRoot.h"
#include "engine/Window.h"

namespace {
COMPONENT(InputField, TapArea::DescribeArea(a);
          a("text", &InputField::SetStart), a("hint", &InputField::SetHint), a("limit", &InputField::limit),
          a("password", &InputField::password), a("lines", &InputField::lines), a("change", &InputField::change),
          a("submit", &InputField::submit), a("sprite", &InputField::SetSprite), a("size", &InputField::SetSize),
          a("style", &InputField::SetStyle), a("label", &InputField::SetLabelField));

constexpr float kMargin = 14;  // between the box and its text
constexpr float kHintAlpha = .55f;
constexpr const char *kText = "Text", *kCaret = "Caret";

bool IsInside(char c) { return (static_cast<uint8_t>(c) & 0xc0) == 0x80; }  // of a character, not its beginning
// Steps back over a whole character: in "aé" from the end at 3, byte 2 is inside the é, so it
// stops at 1. At 0 it stays at 0.
int Before(const std::string& text, int at) {
  do --at;
  while (at > 0 && IsInside(text[at]));
  return std::max(at, 0);
}
int After(const std::string& text, int at) {
  const int end = static_cast<int>(text.size());
  do ++at;
  while (at < end && IsInside(text[at]));
  return std::min(at, end);
}

float WidthOf(std::string_view text, const Label& label) {
  float width = 0;
  while (!text.empty()) width += Glyphs::Advance(NextCharacter(text)) * label.FontSize();
  return width;
}
}  // namespace

// --- Its parts

Ref<Label> InputField::GetLabel() const {
  // The label is looked up by name and made on first use, so a child called "Text" that is already
  // there is used with its own style.
  if (auto child = Object().Child(kText)) return child->Get<Label>();
  auto label = SceneObject::Create(kText, &Object())->Add<Label>();
  label->SetStyle("body");
  label->SetAlign(TextLayout::Left);
  // What is typed has to appear as it is, not be read as markup.
  label->SetMarkup(false);
  return label;
}

Ref<Sprite> InputField::GetCaret() const {
  if (auto child = Object().Child(kCaret)) return child->Get<Sprite>();
  auto caret = SceneObject::Create(kCaret, &Object())->Add<Sprite>();
  caret->SetName("white");
  // The pivot is at the left edge, so that the sprite grows to the right from the pen when it is
  // stretched over a selected text.
  caret->SetPivot({0, .5f});
  caret->SetAlpha(0);
  return caret;
}

void InputField::SetSprite(std::string_view name) { Object().GetOrAdd<Sprite>()->SetName(name); }
void InputField::SetSize(glm::vec2 size) {
  Object().GetOrAdd<Sprite>()->SetSize(size);
  Show();
}
void InputField::SetStyle(std::string_view style) { GetLabel()->SetStyle(style), Show(); }
void InputField::SetLabelField(std::string_view field) { GetLabel()->Object().field = field; }
void InputField::SetHint(std::string_view hint) { hint_ = hint, Show(); }
// Unlike SetText this applies no limit and tells no handler.
void InputField::SetStart(std::string_view text) {
  text_ = text;
  Show();
}
float InputField::Room() const { return Area().Width() - 2 * kMargin; }

// --- Editing

void InputField::SetText(std::string_view text) {
  std::string fitting = limit > 0 ? Texts::Part(text, 0, static_cast<size_t>(limit)) : std::string(text);
  // A handler of onChange that sets the same text again ends here instead of calling itself
  // without end.
  if (fitting == text_) return;
  text_ = std::move(fitting);
  caret_ = static_cast<int>(text_.size());
  Changed();
}

void InputField::Changed() {
  all_ = false;
  Show();
  onChange(*this);
  if (!Gone()) CallView(change, {&Object(), false, 0, text_});
}

void InputField::Insert(std::string_view text) {
  std::string plain;
  for (char c : text)
    if (static_cast<uint8_t>(c) >= ' ' || (c == '\n' && lines)) plain += c;
  if (plain.empty()) return;  // an empty clipboard leaves what is selected
  const std::string before = text_;
  // Typing over a selected text replaces it.
  if (std::exchange(all_, false)) text_.clear(), caret_ = 0;
  if (limit > 0)
    plain = Texts::Part(plain, 0, static_cast<size_t>(limit) - std::min<size_t>(limit, Texts::Length(text_)));
  text_.insert(static_cast<size_t>(caret_), plain);
  caret_ += static_cast<int>(plain.size());
  // Input that the limit cuts away completely changes nothing, so nobody is told.
  if (text_ != before) Changed();
}

void InputField::Take(int from, int to) {
  // A selection always covers the whole text, so it overrides the range that the key asked for.
  if (all_) from = 0, to = static_cast<int>(text_.size());
  // Backspace at the beginning and Delete at the end arrive here with an empty range.
  if (from >= to) return;
  text_.erase(static_cast<size_t>(from), static_cast<size_t>(to - from));
  caret_ = from;
  Changed();
}

void InputField::Press(Input::Key key) {
  using Input::Key;
  const int end = static_cast<int>(text_.size());
  auto go = [&](int to) { caret_ = to, all_ = false, Show(); };
  switch (key) {
    case Key::Left: return go(Before(text_, caret_));
    case Key::Right: return go(After(text_, caret_));
    case Key::Up:
    case Key::Home: return go(0);
    case Key::Down:
    case Key::End: return go(end);
    case Key::Backspace: return Take(Before(text_, caret_), caret_);
    case Key::Delete: return Take(caret_, After(text_, caret_));
    case Key::SelectAll: all_ = end > 0; return Show();
    case Key::Paste: return Insert(Window::Clipboard());
    case Key::Cut:
    case Key::Copy:
      // Only a selected text can be copied, and a password never leaves the field this way.
      if (!all_ || password) return;
      Window::SetClipboard(text_);
      if (key == Key::Cut) Take(0, end);
      return;
    case Key::Tab: return GoToNext();
    case Key::Enter:
      if (lines) return Insert("\n");
      // Without anything that listens for a submit, Enter works like Tab.
      if (submit.empty() && onSubmit.Empty()) return GoToNext();
      onSubmit(*this);
      if (!Gone()) CallView(submit, {&Object(), false, 0, text_});
      return;
    default: return;
  }
}

void InputField::GoToNext() {
  // Climbs to the object directly below the UI root, so that Tab stays within one screen.
  SceneObject* screen = &Object();
  while (screen->Parent() && !screen->Parent()->Get<UIRoot>()) screen = screen->Parent();
  auto fields = screen->GetAllInChildren<InputField>();
  std::erase_if(fields, [](auto& field) { return !field->CanBePicked(); });
  auto here = std::ranges::find(fields, Ref<InputField>(this));
  if (here == fields.end()) return;
  // After the last field comes the first again: with A, B and C, Tab in C leads to A.
  const Ref<InputField> next = std::next(here) == fields.end() ? fields.front() : *std::next(here);
  // The next field's Update may still run in this frame, and would otherwise handle the same key
  // and jump on.
  next->enteredBy_ = Clock::Frame();
  next->StartTyping();
}

void InputField::Update() {
  if (!typing_ || enteredBy_ == Clock::Frame()) return;
  std::string typed = Input::Typed();
  if (composing_.empty())  // else the keys were meant for what is being composed
    for (Input::Key key : std::vector<Input::Key>(Input::Keys())) {
      if (key == Input::Key::Enter || key == Input::Key::Tab)
        Insert(std::exchange(typed, {}));  // the last letters are sent too
      if (Gone() || !typing_) return;
      Press(key);
    }
  if (Gone() || !typing_) return;
  Insert(typed);
  if (composing_ != Input::Composing()) composing_ = Input::Composing(), Show();
  ShowCaret();
}

void InputField::StartTyping() { UIPointers::Choose(this); }
void InputField::StopTyping() {
  // A field that is not the chosen one must not take the choice away from another, for instance
  // when it is disabled.
  if (UIPointers::Chosen() == this) UIPointers::Choose(nullptr);
}

void InputField::Chosen(bool on) {
  typing_ = on;
  all_ = false;
  composing_.clear();
  Input::Compose({});  // what another field left unfinished
  if (on) caret_ = static_cast<int>(text_.size());
  Window::ShowKeyboard(on);
  Show();
}

void InputField::OnDisable() {
  TapArea::OnDisable();
  StopTyping();
}

// The caret goes to where it was tapped.
void InputField::Clicked(const Pointer& p) {
  const glm::vec2 at = UIRoot::Current() ? UIRoot::Current()->ToLocal(p.at, Object()) : p.at;
  const auto label = GetLabel();
  float x = label->Object().LocalPosition().x;
  int to = first_;
  while (to < static_cast<int>(text_.size()) && !lines) {
    const int next = After(text_, to);
    const float width = WidthOf(Shown(std::string_view(text_).substr(to, next - to)), *label);
    // A tap left of a character's middle puts the caret before it: with characters 10 wide from x
    // = 0, a tap at 14 passes the middle at 5 but not the one at 15, so the caret goes to 1.
    if (x + width / 2 > at.x) break;
    x += width, to = next;
  }
  // In a field of several lines the caret stays where it was.
  if (!lines) caret_ = to;
  all_ = false;
  Show();
  TapArea::Clicked(p);
}

// --- What is seen

std::string InputField::Shown(std::string_view part) const {
  if (!password) return std::string(part);
  std::string dots;
  while (!part.empty()) NextCharacter(part), dots += "●";
  return dots;
}

// A text that is too long for its line is seen from where the caret still is in sight.
void InputField::Show() {
  const auto label = GetLabel();
  caret_ = std::min(caret_, static_cast<int>(text_.size()));
  const bool hint = text_.empty() && composing_.empty();
  // What is being composed is shown at the caret but is not part of text_ yet.
  std::string before = Shown(std::string_view(text_).substr(0, caret_)) + composing_;
  std::string after = Shown(std::string_view(text_).substr(caret_));
  first_ = 0;
  const Box box = Area();
  if (lines) {
    label->SetFit(Label::Fit::Wrap);
    label->SetTop(true);
    label->SetSize({Room(), 0});
    label->SetPivot({0, 1});
    label->Object().SetLocalPosition({box.left + kMargin, box.top - kMargin, 0});
  } else {
    label->Object().SetLocalPosition({box.left + kMargin, box.Center().y, 0});
    // Characters are dropped from the left until the caret fits, and first_ follows in text_: with
    // room for 10 equal characters and 12 before the caret, 2 go and first_ stands at the third.
    // The part after the caret then gets what room is left.
    while (!before.empty() && WidthOf(before, *label) > Room()) {
      before.erase(0, static_cast<size_t>(After(before, 0)));
      first_ = After(text_, first_);
    }
    const float room = Room() - WidthOf(before, *label);
    while (!after.empty() && WidthOf(after, *label) > room)
      after.resize(static_cast<size_t>(Before(after, static_cast<int>(after.size()))));
  }
  label->SetText(hint ? hint_ : before + after);
  label->SetAlpha(hint ? kHintAlpha : 1);
  // An offset into the shown text, as PlaceOf is asked about the label's text: behind two password
  // characters it is 6.
  caretShown_ = hint ? 0 : static_cast<int>(before.size());
  // The blinking starts anew, so the caret is lit right after each change.
  moved_ = Clock::Real();
  ShowCaret();
}

void InputField::ShowCaret() {
  const auto caret = GetCaret();
  const bool lit = typing_ && (all_ || std::fmod(Clock::Real() - moved_, 1.) < .5);
  // For a selection the caret becomes a pale sheet over the whole text, and it does not blink.
  caret->SetAlpha(!lit ? 0 : all_ ? .25f : 1);
  if (!typing_) return;
  const auto label = GetLabel();
  const glm::vec2 pen = label->PlaceOf(all_ ? 0 : caretShown_);
  const float height = TextLayout::LineHeight(label->FontSize());
  // The colour carries its own alpha, so the one just set is put into it again.
  caret->SetColour(glm::vec4(glm::vec3(label->Style().colour), caret->Alpha()));
  caret->SetSize({all_ ? label->TextSize().x : 2, height});
  const glm::vec3 place = label->Object().LocalPosition() + glm::vec3(pen.x, pen.y + height * .3f, 0);
  // This runs in each frame while typing, but the window is told of the place only when the caret
  // has moved.
  if (place == caret->Object().LocalPosition()) return;
  caret->Object().SetLocalPosition(place);
  if (auto root = UIRoot::Current()) {  // the choices of composed text appear beside it
    const glm::vec2 at(root->Object().ToLocal(caret->Object().Position())), half(1, height / 2);
    Window::PlaceComposing(root->ToPixel(at - half), root->ToPixel(at + half));
  }
}
