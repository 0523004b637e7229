#include "battle/FlyNumber.h"

#include <array>
#include <charconv>

#include "battle/BattleFx.h"
#include "battle/ScenceInit.h"
#include "battle/ScenePosField.h"
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "engine/Ease.h"
#include "engine/PerRun.h"
#include "engine/Template.h"
#include "engine/ui/Bounds.h"
#include "engine/ui/ImageText.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UITexture.h"
#include "entities/RoleConfig.h"
#include "entities/SkillConst.h"
#include "state/GameTool.h"

namespace {
constexpr float kBetween = 0.8f;              // seconds from one text of a unit to its next
constexpr float kRise = 81, kRiseTime = 1;    // units of the canvas, seconds
constexpr float kBelow = 40;                  // they begin so far below the bar
constexpr float kStay = 1.5f, kAttrStay = 1;  // seconds
constexpr float kFade = 0.2f;                 // the last of them
constexpr float kTop = 76, kEdge = 30;        // units that they keep from the screen's upper edge, where the top bar is
constexpr float kSide = 6, kBottom = 84;      // and from the others; below are the buttons
constexpr size_t kFew = 3;                    // more at once are smaller
constexpr float kSmall = 0.62f;
constexpr float kBanner = 2.5f;

// Seen from the camera's holder, which goes on to the next wave: so what is over a fallen enemy stays there on the screen, and
// doesn't come to lie over the own team.
glm::vec3 Holder() { return ScenePosField::Ins()->cameras->Position(); }

// Goes up (or down) from its unit, and along with it from side to side; also from where the unit was, if it is gone.
struct Flight : Component {
  Ref<Charactor> unit;
  glm::vec3 above{0};  // the place over the unit, from the holder
  float from = 0, rise = kRise, stay = kStay;
  float lift = 0;  // to where there is room for it
  Box size;        // around its place

  Box End() const {  // where it will stand
    const glm::vec2 at(Object().LocalPosition().x, from + rise + lift);
    return {at.x + size.left, at.y + size.bottom, at.x + size.right, at.y + size.top};
  }
  void Start() override { Object().Destroy(stay); }
  void Shrink() {
    if (std::exchange(small_, true)) return;
    Object().SetLocalScale(Object().LocalScale() * kSmall);
    size = {size.left * kSmall, size.bottom * kSmall, size.right * kSmall, size.top * kSmall};
  }
  bool Leave() {  // now, unless it has just come
    constexpr float kRead = 0.35f;
    if (age_ >= kRead) Object().Destroy();
    return age_ >= kRead;
  }
  void Update() override {
    age_ += Clock::Delta();
    lifted_ += (lift - lifted_) * std::min(Clock::Delta() * 12, 1.f);
    glm::vec3 at = Object().LocalPosition();
    at.y = std::min(from + rise * Eased(Ease::Default, std::min(age_ / kRiseTime, 1.f)) + lifted_, Top() - size.top);
    if (unit) above = unit->BarPlace() - Holder();
    if (const auto place = Charactor::OnInterface(Holder() + above)) at.x = Object().Parent()->ToLocal(*place).x;
    Object().SetLocalPosition(Inside(at));
    if (stay - age_ < kFade)
      for (const Ref<Widget>& part : Object().GetAllInChildren<Widget>())
        part->SetAlpha(std::max((stay - age_) / kFade, 0.f));
  }
  glm::vec3 Inside(glm::vec3 at) const {
    const glm::vec2 half = UIRoot::Canvas() / 2.f;
    at.x = std::clamp(at.x, kSide - half.x - size.left, half.x - kSide - size.right);
    at.y = std::max(at.y, kBottom - half.y - size.bottom);
    return at;
  }
  static float Top() {
    const float margin = ScenceInit::instance()->l->summonChara ? kEdge : kTop;  // then there is no top bar
    return UIRoot::Canvas().y / 2 - margin;
  }

 private:
  float age_ = 0, lifted_ = 0;
  bool small_ = false;
};

// No text lies over another, also not over a neighbour's: those above make room upwards. What has been read leaves where
// the screen ends, and what is new there pushes the others down.
void MakeRoom(SceneObject& panel) {
  const auto beside = [](const Box& a, const Box& b) { return a.left < b.right && b.left < a.right; };
  std::vector<Ref<Flight>> all = panel.GetAllInChildren<Flight>();
  if (all.size() > kFew)
    for (const Ref<Flight>& f : all) f->Shrink();
  std::ranges::sort(all, {}, [](auto& f) { return f->End().bottom; });
  for (size_t i = 1; i < all.size(); ++i)
    for (size_t j = 0; j < i; ++j)
      if (const Box upper = all[i]->End(), lower = all[j]->End(); beside(upper, lower) && upper.bottom < lower.top)
        all[i]->lift += lower.top - upper.bottom;
  std::erase_if(all, [](const Ref<Flight>& f) { return f->End().top > Flight::Top() && f->Leave(); });
  std::ranges::sort(all, std::greater(), [](auto& f) { return f->End().top; });
  for (size_t i = 0; i < all.size(); ++i) {
    all[i]->lift -= std::max(all[i]->End().top - Flight::Top(), 0.f);
    for (size_t j = 0; j < i; ++j)
      if (const Box lower = all[i]->End(), upper = all[j]->End(); beside(upper, lower) && lower.top > upper.bottom)
        all[i]->lift -= lower.top - upper.bottom;
  }
}

// Digits in a word choose its colours in the number font.
std::string Shown(const std::string& word) {
  std::string shown;
  std::ranges::copy_if(word, std::back_inserter(shown), [](char c) { return !std::isdigit(static_cast<uint8_t>(c)); });
  return shown;
}

bool IsNumber(const std::string& text, int& number) {
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size();
}

void ShowNumber(SceneObject& text, int number, bool plus) {
  const Ref<ImageText> digits = text.Find("number")->Get<ImageText>();
  digits->SetFont(number < 0 ? "r" : "g");
  digits->SetText((plus && number > 0 ? "+" : "") + std::to_string(number));
}

// What one entry shows; none: nothing.
Ref<SceneObject> Make(const TextType& t, SceneObject& panel) {
  auto load = [&](const char* name) { return Template::Load(std::string("battle/") + name)->Clone(&panel); };
  int number = 0;
  if (t.flyType == FlyType::PARALLEL) {
    const size_t comma = t.text.find(',');
    if (!IsNumber(t.text.substr(0, comma), number) || number == 0) return {};
    const Ref<SceneObject> both = load("FlyBoth");
    ShowNumber(*both, number, false);
    const Ref<Label> word = both->Find("word")->Get<Label>();
    if (comma != t.text.npos) word->SetText(Shown(t.text.substr(comma + 1)));
    return both;
  }
  if (IsNumber(t.text, number)) {
    if (number == 0) return {};
    const Ref<SceneObject> digits = load("FlyNumber");
    ShowNumber(*digits, number, true);
    return digits;
  }
  if (t.text.empty()) return {};
  const Ref<SceneObject> word =
      load(t.flyType == FlyType::UP || t.flyType == FlyType::DOWN ? "FlyAttribute" : "FlyWord");
  word->Find("word")->Get<Label>()->SetText(Shown(t.text));
  if (auto arrow = word->Find("arrow")) arrow->Get<Sprite>()->SetName(t.flyType == FlyType::UP ? "up" : "down");
  return word;
}

// From the place over a unit; it may be gone by then.
void Fly(const Ref<Charactor>& unit, const glm::vec3& above, const TextType& t) {
  const auto place = Charactor::OnInterface(Holder() + above);
  const Ref<SceneObject> panel = ScenceInit::instance()->textPanel;
  if (!place || !panel) return;
  const Ref<SceneObject> text = Make(t, *panel);
  if (!text) return;
  const bool attribute = t.flyType == FlyType::UP || t.flyType == FlyType::DOWN;
  const Ref<Flight> flight = text->Add<Flight>();
  flight->size = BoundsOf(*text).value_or(Box());
  text->SetLocalPosition(flight->Inside(panel->ToLocal(*place) - glm::vec3(0, kBelow, 0)));
  flight->unit = unit, flight->above = above;
  flight->from = text->LocalPosition().y;
  if (attribute) flight->stay = kAttrStay;
  if (t.flyType == FlyType::DOWN) flight->rise = -kRise;
  MakeRoom(*panel);
  if (attribute) BattleFx::Sound(t.flyType == FlyType::UP ? "battleCommon/AttrAdd2" : "battleCommon/AttrMinus");
}

PerRun<int> cleared;                              // how often: texts that were waiting then no longer come
PerRun<std::array<Ref<SceneObject>, 2>> banners;  // the last one of each side

Routine ShowAll(Ref<Charactor> unit, std::vector<TextType> texts) {
  const int now = *cleared;
  glm::vec3 above = unit->BarPlace() - Holder();
  for (const TextType& text : texts) {
    if (unit) above = unit->BarPlace() - Holder();
    Fly(unit, above, text);
    co_await Seconds(kBetween);
    if (now != *cleared) co_return;
  }
}

void Banner(const std::string& text, int modelId, bool isLeft) {
  const Ref<SceneObject> panel = ScenceInit::instance()->textPanel;
  if (!panel) return;
  Ref<SceneObject>& banner = (*banners)[isLeft];
  if (banner) banner->Destroy();  // two heads would look over one another
  banner = Template::Load(isLeft ? "battle/SkillTips1" : "battle/SkillTips2")->Clone(panel.get());
  banner->Find("labelSkillName")->Get<Label>()->SetText(text);
  banner->Find("headIcoTexture")
      ->Get<UITexture>()
      ->SetPath(std::string(GameTool::PREFIX_Head) + std::to_string(modelId));
  BattleFx::On(*banner, BattleFx::Find("UI_jinengjieshaoxingguang"));
  banner->Destroy(kBanner);
}
}  // namespace

void FlyNumber::Create(Charactor& unit, const std::vector<TextType>& texts) {
  std::vector<TextType> inOrder;
  for (FlyType kind : {FlyType::NONE, FlyType::PRESHOW, FlyType::PARALLEL, FlyType::BLOOD, FlyType::UP, FlyType::DOWN})
    std::ranges::copy_if(texts, std::back_inserter(inOrder), [&](const TextType& t) { return t.flyType == kind; });
  if (!inOrder.empty()) ScenceInit::instance()->StartRoutine(ShowAll(&unit, std::move(inOrder)));
}

void FlyNumber::Clear() {
  ++*cleared;
  if (const Ref<SceneObject>& texts = ScenceInit::instance()->textPanel) texts->DestroyChildren();
}

void FlyNumber::SkillTips(int skillId, int modelId, bool isLeft) {
  const auto row = XmlSysConfig::SkillList().Find([&](const auto& s) { return s->id == skillId; });
  Banner(row ? row->name : "", modelId, isLeft);
}
void FlyNumber::ShiftTips(int modelId, bool isLeft) {
  const auto role = XmlSysConfig::GetRoleConfig(modelId);
  Banner(role ? role->name + "变身" : "", modelId, isLeft);
}
