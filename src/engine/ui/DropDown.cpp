/*
 * Opens a list under a button and turns the tapped row into the choice. Open builds the list as a
 * child object with a panel, a blocker that closes it on a tap elsewhere, and a row for each text.
 * A row calls Choose, which closes the list, sets the caption through ChooseQuietly and then tells
 * the handlers.
 */
#include "engine/ui/DropDown.h"

#include "engine/Texts.h"
#include "engine/ui/Blocker.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"

namespace {
COMPONENT(DropDown, Button::DescribeButton(a);
          a("items", &DropDown::SetList), a("choice", &DropDown::ChooseQuietly), a("change", &DropDown::change));

constexpr float kRow = 44, kMargin = 4;
constexpr int kAboveAll = 1000;  // of the screen around it
}  // namespace

void DropDown::SetList(std::string_view items) { SetItems(Texts::Split(items, ",")); }
void DropDown::SetItems(std::vector<std::string> items) {
  items_ = std::move(items);
  choice_ = -1;
  Close();
}

void DropDown::ChooseQuietly(int index) {
  // The items must be set before a choice, since an index outside them is ignored and SetItems
  // goes back to -1.
  if (index < 0 || index >= static_cast<int>(items_.size())) return;
  choice_ = index;
  SetText(items_[index]);
}

void DropDown::Choose(int index) {
  Close();
  if (index < 0 || index >= static_cast<int>(items_.size())) return;
  ChooseQuietly(index);
  // A copy, since a handler of onChange may replace items_.
  const std::string text = items_[index];
  onChange(index);
  if (!Gone()) CallView(change, {&Object(), true, static_cast<float>(index), text});
}

void DropDown::Clicked(const Pointer& pointer) {
  IsOpen() ? Close() : Open();
  Button::Clicked(pointer);
}
void DropDown::Close() {
  if (list_) std::exchange(list_, {})->Destroy();
}
void DropDown::OnDisable() {
  Close();
  Button::OnDisable();
}

void DropDown::Open() {
  if (items_.empty()) return;
  const Box box = Area();
  // Three items give 3 * 44 + 2 * 4 = 140.
  const float height = kRow * static_cast<float>(items_.size()) + 2 * kMargin;
  list_ = SceneObject::Create("List", &Object());
  list_->Add<Panel>()->SetDepth(kAboveAll);
  list_->Add<Blocker>()->onClick.Add(On(this, &DropDown::Close));
  auto sheet = SceneObject::Create("Sheet", list_.get())->Add<Sprite>();
  sheet->SetName("field_list");
  sheet->SetSize({box.Width(), height});
  sheet->Object().SetLocalPosition({box.Center().x, box.bottom - kMargin - height / 2, 0});
  for (int i = 0; i < static_cast<int>(items_.size()); ++i) {
    auto row = SceneObject::Create("Row", &sheet->Object());
    // Rows count down from the sheet's middle: with three items and a height of 140 they lie at 70
    // - 4 - 22 = 44, then at 0 and -44.
    row->SetLocalPosition({0, height / 2 - kMargin - kRow * (static_cast<float>(i) + .5f), 0});
    auto tap = row->Add<TapArea>();
    tap->SetSize({box.Width(), kRow});
    tap->onClick.Add(On(this, [this, i] { Choose(i); }));
    auto label = row->Add<Label>();
    label->SetText(items_[i]);
  }
}
