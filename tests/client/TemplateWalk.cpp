#include "client/TemplateWalk.h"

#include <fmt/format.h>

#include "engine/Bind.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "ui/FramedIcon.h"
#include "ui/Frames.h"

namespace {
constexpr float kSlack = 3;  // units that a text may be wider than its box, and buttons may share

Box OnCanvas(const SceneObject& o, const Box& b) {
  std::optional<Box> around;
  for (glm::vec2 p : {glm::vec2(b.left, b.bottom), {b.right, b.bottom}, {b.left, b.top}, {b.right, b.top}}) {
    const glm::vec3 at = o.ToWorld(glm::vec3(p, 0));
    around = Around(around, {at.x, at.y, at.x, at.y});
  }
  return *around;
}
bool Inside(const Box& a, const Box& b) {
  return a.left >= b.left - 1 && a.right <= b.right + 1 && a.bottom >= b.bottom - 1 && a.top <= b.top + 1;
}
// Of a thing: what it stands on, or what is written before it beside that.
bool IsGround(const SceneObject& ground, const SceneObject& thing) {
  for (const SceneObject* o = &thing; o; o = o->Parent()) {
    if (o->Parent() == &ground) return true;
    if (o->Parent() == ground.Parent()) return ground.SiblingIndex() < o->SiblingIndex();
  }
  return false;
}
// Both show whenever what holds them does, so the one in front is no window, nor the other state of a row.
bool ShowTogether(const SceneObject& front, const SceneObject& behind) {
  const SceneObject* both = &behind;
  for (; both && !front.IsUnder(both); both = both->Parent())
    if (!both->ActiveSelf()) return false;
  for (const SceneObject* o = &front; o && o != both; o = o->Parent())
    if (!o->ActiveSelf() || o->Get<Panel>()) return false;
  return true;
}
float Size(const Box& b) { return b.Width() * b.Height(); }
}  // namespace

TemplateWalk::TemplateWalk(SceneObject& root, glm::vec2 canvas) : root_(root), canvas_(canvas) {
  BindAllFields(root);
  for (const std::string& field : MissingFields(root)) faults.push_back("nothing fills " + field);
  LayOut();
  Visit(root, false);
  LookAtOverlaps();
  Draw(root);
  LookAtTapAreas();
  LookAtGrounds();
}

std::string TemplateWalk::Name(const SceneObject& object) const {
  std::string path = object.name;
  for (const SceneObject* o = object.Parent(); o && o != &root_; o = o->Parent()) path = o->name + "/" + path;
  return path;
}

// What the first shown frame does.
void TemplateWalk::LayOut() {
  for (const auto& placed : root_.GetAllInChildren<Placed>(Hidden::Include)) placed->FitToCanvas(canvas_);
  for (const auto& sheet : root_.GetAllInChildren<SheetFrame>(Hidden::Include)) sheet->FitHeight(canvas_.y);
  for (const auto& toggle : root_.GetAllInChildren<Toggle>(Hidden::Include)) toggle->Awake();
  auto arrangements = root_.GetAllInChildren<Arrangement>(Hidden::Include);
  for (size_t i = arrangements.size(); i-- > 0;) arrangements[i]->Reposition();  // inner ones first
  for (const auto& list : root_.GetAllInChildren<ScrollView>(Hidden::Include)) list->ResetPosition();
}

void TemplateWalk::Visit(SceneObject& object, bool clipped) {
  if (!object.ActiveSelf()) return;
  if (auto panel = object.Get<Panel>()) clipped = clipped || panel->Clips();
  LookAtText(object);
  LookAtPlace(object, clipped);
  LookAtHandlers(object);
  for (const auto& child : object.Children()) Visit(*child, clipped);
}

// A label without a box of its own stands in that of the button around it.
void TemplateWalk::LookAtText(SceneObject& object) {
  auto label = object.Get<Label>();
  if (!label || label->Text().empty()) return;
  glm::vec2 box = label->Widget::Size();
  if (box == glm::vec2(0) && object.Parent())
    if (auto around = object.Parent()->Get<Button>()) box = {around->Area().Width(), around->Area().Height()};
  const glm::vec2 text = label->TextSize();
  if ((box.x > 0 && text.x > box.x + kSlack) || (box.y > 0 && text.y > box.y + kSlack))
    faults.push_back(
        fmt::format("{}: its text needs {:.0f}×{:.0f} of {:.0f}×{:.0f}", Name(object), text.x, text.y, box.x, box.y));
}

void TemplateWalk::LookAtPlace(SceneObject& object, bool clipped) {
  auto tap = object.Get<TapArea>();
  auto label = object.Get<Label>();
  if (clipped || (!tap && !label) || (label && label->Text().empty())) return;
  const Box box = OnCanvas(object, tap ? tap->Area() : label->GetBox());
  const glm::vec2 half = canvas_ / 2.f + kSlack;
  const bool covers = box.Width() > canvas_.x * .9f && box.Height() > canvas_.y * .9f;  // masks and backgrounds
  if (covers && tap) buttons_.clear();  // what lies behind it cannot be tapped
  if (covers) return;
  if (!Inside(box, {-half.x, -half.y, half.x, half.y}))
    faults.push_back(fmt::format("{} lies off a canvas of {:.0f}×{:.0f}", Name(object), canvas_.x, canvas_.y));
  if (tap && object.Get<Button>()) buttons_.push_back({tap.get(), box});
}

// A small one inside another is meant: a button on a card. Two that share a part leave a player guessing.
void TemplateWalk::LookAtOverlaps() {
  const auto on = [](const Tapped& small, const Tapped& card) {
    return small.tap->Object().IsUnder(&card.tap->Object()) ||
           (Inside(small.box, card.box) && Size(small.box) < Size(card.box) * .6f);
  };
  for (size_t i = 0; i < buttons_.size(); ++i)
    for (size_t k = i + 1; k < buttons_.size(); ++k) {
      const Box &a = buttons_[i].box, &b = buttons_[k].box;
      if (std::min(a.right, b.right) - std::max(a.left, b.left) <= kSlack ||
          std::min(a.top, b.top) - std::max(a.bottom, b.bottom) <= kSlack || on(buttons_[i], buttons_[k]) ||
          on(buttons_[k], buttons_[i]))
        continue;
      faults.push_back(Name(buttons_[i].tap->Object()) + " and " + Name(buttons_[k].tap->Object()) + " overlap");
    }
}

// Rows and frames may leave a handler to the screen that uses them: only under a view all must be there.
void TemplateWalk::LookAtHandlers(SceneObject& object) {
  std::vector<std::string> wanted;
  for (const auto& tap : object.GetAll<TapArea>()) wanted.push_back(tap->click), wanted.push_back(tap->press);
  if (auto toggle = object.Get<Toggle>()) wanted.push_back(toggle->change);
  for (const std::string& name : wanted) {
    bool view = false, found = name.empty();
    for (SceneObject* o = &object; o && !found; o = o->Parent())
      for (const auto& c : o->Components())
        for (BoundEntry* h = c->Handlers(); h; h = h->next) view = true, found = found || h->name == name;
    if (view && !found) faults.push_back("no handler " + name + " for " + Name(object));
  }
}

// --- What lies behind what

// Everything as if all of it showed: rows and panels that wait to be shown can have the same faults.
void TemplateWalk::Draw(SceneObject& context) {
  // As the interface does: a panel is one thing among its surroundings, and depths count anew inside it.
  std::vector<std::tuple<int, size_t, SceneObject*>> order;
  auto collect = [&](auto& self, SceneObject& o) -> void {
    const auto panel = o.Get<Panel>();
    const auto widget = o.Get<Widget>();
    if (panel && &o != &context) return order.emplace_back(panel->Depth(), order.size(), &o), void();
    if (widget) order.emplace_back(widget->Depth(), order.size(), &o);
    for (const auto& child : o.Children()) self(self, *child);
  };
  collect(collect, context);
  std::ranges::sort(order);
  for (auto [depth, number, o] : order)
    if (o->Get<Panel>() && o != &context) Draw(*o);
    else Draw(*o->Get<Widget>());
}

void TemplateWalk::Draw(Widget& widget) {
  Painter painter;
  painter.out = &list_.vertices;
  painter.place = Flat::Of(widget.Object().World());
  for (const SceneObject* o = &widget.Object(); o; o = o->Parent())
    if (auto fading = o->Get<Fading>()) painter.alpha *= fading->Alpha();
  if (auto* label = dynamic_cast<Label*>(&widget); label && label->Text().empty()) label->SetText("字");
  const auto first = static_cast<int>(list_.vertices.size() / 4);
  widget.Paint(painter);
  const auto end = static_cast<int>(list_.vertices.size() / 4);
  list_.Add(widget.PaintedWith(), end - first);
  drawn_.push_back({&widget, first, end});
}

// What a template writes first is meant to lie behind: what holds a thing, and what stands beside that. No picture lies on
// a text that shows together with it; a line through it may.
void TemplateWalk::LookAtGrounds() {
  const auto hides = [this](const Drawn& front, const Drawn& behind) {
    const Box box = OnCanvas(behind.widget->Object(), behind.widget->GetBox());
    for (const float up : {-.25f, 0.f, .25f})
      if (list_.Hides(box.Center() + glm::vec2(0, up * box.Height()), front.first, front.end) <= .5f) return false;
    return true;
  };
  for (size_t k = 0; k < drawn_.size(); ++k)
    for (size_t front = k + 1; front < drawn_.size(); ++front) {
      const SceneObject &thing = drawn_[k].widget->Object(), &over = drawn_[front].widget->Object();
      const bool ground = IsGround(over, thing);
      const bool read = thing.Get<Label>() && !thing.Parent()->Get<FramedIcon>();  // an icon's count is often left out
      const bool covers = read && !over.Get<Label>() && ShowTogether(over, thing);
      if (drawn_[k].first != drawn_[k].end && (ground || covers) && hides(drawn_[front], drawn_[k]))
        faults.push_back(Name(thing) + (ground ? " lies below its own ground " : " is covered by ") + Name(over));
    }
}

// A tap area takes its size from what shows: there must be something.
void TemplateWalk::LookAtTapAreas() {
  for (const auto& tap : root_.GetAllInChildren<TapArea>(Hidden::Include))
    if (const Box area = tap->Area(); area.Width() <= 0 || area.Height() <= 0)
      faults.push_back(Name(tap->Object()) + " can't be tapped: it has no size");
}
