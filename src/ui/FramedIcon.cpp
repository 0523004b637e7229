#include "ui/FramedIcon.h"

#include "engine/Texts.h"

namespace {
constexpr float kThing = 0.7f;                  // of the icon's size; pictures of things have a margin
constexpr float kHeadInside = 4;                // from the icon's edge: its corners lie behind the frame's
constexpr float kMark = 0.3f, kMarkInside = 5;  // of the icon's size; its middle, from the corner
constexpr glm::vec2 kText{4, 11};               // the right end of the text in the lower right corner
constexpr float kChosen = 7;                    // how far the glow goes beyond the icon
}  // namespace

Ref<SceneObject> FramedIcon::PartNamed(const char* name) {
  if (auto part = Object().Child(name)) return part;
  auto part = SceneObject::Create(name, &Object());
  part->field = name;
  return part;
}
void FramedIcon::FillField(SceneObject& part) {
  for (BoundEntry* entry = Fields(); entry; entry = entry->next)
    if (part.field == entry->name) static_cast<FieldEntry*>(entry)->Offer(part);
}

void FramedIcon::Lay() {
  const glm::vec2 size = Size(), corner = size / 2.f - kMarkInside;
  ownParts_ = true;
  Part<UITexture>("textureIco", {0, 0}, size * kThing);
  Part<Sprite>("frame", {0, 0}, size);
  if (!marks_) return;
  const glm::vec2 mark(std::clamp(size.x * kMark, 20.f, 24.f));
  Part<Sprite>("element", {-corner.x, corner.y}, mark);
  Part<Sprite>("roleClass", corner, mark);
}

void FramedIcon::LayCornerText(const char* name) {
  auto text = Part<Label>(name, {Size().x / 2 - kText.x, -Size().y / 2 + kText.y});
  text->SetStyle("count"), text->SetAlign(TextLayout::Right);
}

void FramedIcon::SetChosen(bool on) {
  if (on == chosen_) return;
  chosen_ = on;
  Changed();
}

void FramedIcon::TurnGray(bool gray) {
  SetGrey(gray);
  textureIco->TurnGray(gray);
  frame->SetGrey(gray);
}

void FramedIcon::ShowThing(const std::string& path) { ShowPicture(path, Size() * kThing); }
void FramedIcon::ShowHead(const std::string& path) { ShowPicture(path, Size() - 2 * kHeadInside); }
void FramedIcon::ShowPicture(const std::string& path, glm::vec2 size) {
  if (ownParts_) textureIco->SetSize(size);  // a template that brings its own has placed them
  textureIco->mainTextureLater(path);
}

void FramedIcon::ShowFrame(int grade) {
  frame->SetName(frameName + Texts::Format("{0:00}", grade));
  SetName(Texts::Format("headframe_bg_{0:00}", grade));
}

void FramedIcon::ShowMarks(int elementId, int classId) {
  element->SetName("element_" + std::to_string(elementId));
  roleClass->SetName("class_" + std::to_string(classId));
}

void FramedIcon::Paint(Painter& p) {
  if (const AtlasSprite* glow = chosen_ ? Atlas::Find("chosen") : nullptr) {
    const Box b = GetBox();
    p.Draw(*glow, {b.left - kChosen, b.bottom - kChosen, b.right + kChosen, b.top + kChosen});
  }
  Sprite::Paint(p);
}
