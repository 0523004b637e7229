#include "battle/FlyNumber.h"

#include <charconv>

#include "battle/BattleFx.h"
#include "battle/ScenceInit.h"
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "engine/Ease.h"
#include "engine/Template.h"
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
constexpr float kRoom = 30;                   // that a newer text needs below the unit's older ones
constexpr float kTop = 76, kEdge = 30;        // units that they keep from the screen's upper edge, where the top bar is
constexpr float kBanner = 2.5f;

// Goes up (or down) from its unit, and along with it from side to side; also from where the unit was, if it is gone.
struct Flight : Component {
  Ref<Charactor> unit;
  float rise = kRise, stay = kStay;
  float above = 0;  // how far it goes on above its middle
  float lift = 0;   // by newer texts
  void Start() override {
    from_ = Object().LocalPosition().y;
    Object().Destroy(stay);
  }
  void Update() override {
    age_ += Clock::Delta();
    lifted_ += (lift - lifted_) * std::min(Clock::Delta() * 12, 1.f);
    glm::vec3 at = Object().LocalPosition();
    at.y = from_ + rise * Eased(Ease::Default, std::min(age_ / kRiseTime, 1.f)) + lifted_;
    const float margin = ScenceInit::instance()->l->summonChara ? kEdge : kTop;  // then there is no top bar
    at.y = std::min(at.y, UIRoot::Canvas().y / 2 - margin - above);
    if (unit) above_ = unit->BarPlace();
    if (const auto place = Charactor::OnInterface(above_)) at.x = Object().Parent()->ToLocal(*place).x;
    Object().SetLocalPosition(at);
    if (stay - age_ < kFade)
      for (const Ref<Widget>& part : Object().GetAllInChildren<Widget>())
        part->SetAlpha(std::max((stay - age_) / kFade, 0.f));
  }

 private:
  float from_ = 0, age_ = 0, lifted_ = 0;
  glm::vec3 above_{0};
};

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

void Fly(Charactor& unit, const TextType& t) {
  const auto place = unit.HpUiPos();
  const Ref<SceneObject> panel = ScenceInit::instance()->textPanel;
  if (!place || !panel) return;
  const Ref<SceneObject> text = Make(t, *panel);
  if (!text) return;
  text->SetLocalPosition(panel->ToLocal(*place) - glm::vec3(0, kBelow, 0));
  for (const Ref<Flight>& older : panel->GetAllInChildren<Flight>())
    if (older->unit == &unit) older->lift += t.flyType == FlyType::PARALLEL ? kRoom * 2 : kRoom;
  const Ref<Flight> flight = text->Add<Flight>();
  flight->unit = &unit;
  if (t.flyType == FlyType::PARALLEL) flight->above = kRoom;
  if (t.flyType != FlyType::UP && t.flyType != FlyType::DOWN) return;
  flight->stay = kAttrStay;
  if (t.flyType == FlyType::DOWN) flight->rise = -kRise;
  BattleFx::Sound(t.flyType == FlyType::UP ? "battleCommon/AttrAdd2" : "battleCommon/AttrMinus");
}

Routine ShowAll(Ref<Charactor> unit, std::vector<TextType> texts) {
  for (const TextType& text : texts) {
    if (!unit) co_return;
    Fly(*unit, text);
    co_await Seconds(kBetween);
  }
}

void Banner(const std::string& text, int modelId, bool isLeft) {
  const Ref<SceneObject> panel = ScenceInit::instance()->textPanel;
  if (!panel) return;
  const Ref<SceneObject> banner =
      Template::Load(isLeft ? "battle/SkillTips1" : "battle/SkillTips2")->Clone(panel.get());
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

void FlyNumber::SkillTips(int skillId, int modelId, bool isLeft) {
  const auto row = XmlSysConfig::SkillList().Find([&](const auto& s) { return s->id == skillId; });
  Banner(row ? row->name : "", modelId, isLeft);
}
void FlyNumber::ShiftTips(int modelId, bool isLeft) {
  const auto role = XmlSysConfig::GetRoleConfig(modelId);
  Banner(role ? role->name + "变身" : "", modelId, isLeft);
}
