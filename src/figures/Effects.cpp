#include "figures/Effects.h"

#include "config/DbUtil.h"
#include "config/XmlSysConfig.h"
#include "engine/draw3d/Shapes.h"
#include "engine/PerRun.h"
#include "engine/Template.h"
#include "entities/AttackConst.h"
#include "entities/SkillConst.h"
#include "figures/FigureLook.h"

namespace {
struct Look {
  std::string_view begins;  // of the name
  const char* effect;       // templates/effects/
};
// The first that fits holds. a and g are the wind-up, b what flies, c the hit.
constexpr Look kLooks[] = {
    {"hurt2", "hit"},
    {"attack_a", "slash"},
    {"attack_g", "gather"},
    {"attack_b", "shot"},
    {"attack_c", "hit"},
    {"skill_a", "cast"},
    {"skill_b_line", "beam"},
    {"skill_b", "shot"},
    {"skill_c", "burst"},
    {"heal_c", "blessing"},
    {"heal", "heal"},
    {"boost", "boost"},
    {"ready_shift", "aura"},
    {"shift_", "shift"},
    {"buff_", "buff"},
    {"weapon_effect_", "sparkle"},
    {"fb_battle_enter", "enter"},
    {"fb_battle", "broken"},
    {"ready_attack", "ready"},
    {"summonFx", "enter"},
    {"summon_element_", "element"},
    {"summon_", "enter"},
};
constexpr std::array kColours{"#ff8f2e", "#5fb4ff", "#7fd36a", "#f06fb0", "#b48af5", "#ffd95c", "#ff6a5a"};

struct Element {
  const char* effect;  // what it does where it hits
  const char* colour;
};
constexpr Element kElements[] = {{"earth", "#e0a04e"}, {"water", "#5fb4ff"}, {"fire", "#ff6a3a"}, {"wind", "#7fd36a"}};

// That of the skill or the attack which names the effect; other effects have none.
const Element* ElementOf(const std::string& effect) {
  if (!DbUtil::xmlLoadFinish()) return nullptr;
  const auto names = [&](const auto& row) {
    return row->artEffectA == effect || row->artEffectB == effect || row->artEffectC == effect;
  };
  const Rec<SkillConst> skill = XmlSysConfig::SkillList().Find(names);
  const Rec<AttackConst> attack = skill ? nullptr : XmlSysConfig::AttackConstList().Find(names);
  const int element = skill ? skill->element : attack ? attack->element : 0;
  return element >= 1 && element <= 4 ? &kElements[element - 1] : nullptr;
}

int NumberIn(std::string_view name) {
  int number = 0;
  for (char c : name)
    if (std::isdigit(static_cast<unsigned char>(c))) number = (number * 10 + c - '0') % 100000;
  return number;
}

// How somebody strikes or throws follows from her weapon: the effect, and the shape of what flies. A monster's skill may
// have a thing of its own.
std::pair<std::string, std::string> ByWeapon(const std::string& effect, int number) {
  const FigureLook who{number};
  const std::string thing = who.Holds().thing, style = who.Holds().style;
  const bool swings = !who.IsBeast() && (style.empty() || style == "smash");
  if (effect == "slash" && !swings) return {"leap", ""};
  if (effect != "shot") return {effect, ""};
  for (const std::string& each : {std::to_string(number), thing})
    if (Shapes::Has("shot." + each)) return {style == "shoot" ? "arrow" : "shot", "shot." + each};
  return {"shot", "shot.light"};
}
PerRun<std::map<std::string, Rec<SceneObject>>> made;
}  // namespace

Rec<SceneObject> Effects::Prototype(const std::string& name) {
  if (auto known = made->find(name); known != made->end()) return known->second;
  Rec<SceneObject> effect = Make(name);
  return effect ? (*made)[name] = effect : nullptr;
}

Rec<SceneObject> Effects::Make(const std::string& name) {
  const std::string_view known(name == "skill_c_2" ? "heal" : name.c_str());  // what all who get better see
  auto look = std::ranges::find_if(kLooks, [&](const Look& k) { return known.starts_with(k.begins); });
  if (look == std::end(kLooks)) return nullptr;
  const int number = NumberIn(name);
  const Element* element = ElementOf(name);
  const char* colour = element ? element->colour : kColours[static_cast<size_t>(number) % kColours.size()];
  const auto [effect, shape] = ByWeapon(look->effect, number);
  const std::string xml =
      fmt::format(R"(<include template="effects/{}" name="{}" colour="{}" element="{}" shape="{}"/>)", effect, name,
                  name == "hurt2" ? kColours[0] : colour, element ? element->effect : "sparks", shape);
  return Template::Parse(xml, name);
}
