#include "figures/Effects.h"

#include "engine/PerRun.h"
#include "engine/Template.h"

namespace {
struct Kind {
  std::string_view begins;  // of the name
  const char* effect;       // templates/effects/
};
// The first that fits holds. a and g are the wind-up, b what flies, c the hit.
constexpr Kind kKinds[] = {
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

int NumberIn(std::string_view name) {
  int number = 0;
  for (char c : name)
    if (std::isdigit(static_cast<unsigned char>(c))) number = (number * 10 + c - '0') % 100000;
  return number;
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
  auto kind = std::ranges::find_if(kKinds, [&](const Kind& k) { return known.starts_with(k.begins); });
  if (kind == std::end(kKinds)) return nullptr;
  const char* colour = kColours[static_cast<size_t>(NumberIn(name)) % kColours.size()];
  const std::string xml = fmt::format(R"(<include template="effects/{}" name="{}" colour="{}"/>)", kind->effect, name,
                                      name == "hurt2" ? kColours[0] : colour);
  return Template::Parse(xml, name);
}
