#pragma once
#include "engine/draw/Picture.h"
#include "engine/draw3d/Clip.h"
#include "engine/SceneObject.h"
#include "figures/FigureLook.h"

struct SkillConst;

// What of a character's skill decides when her skill clip tells the battle what.
struct SkillTiming {
  std::string playType = "1";
  int attackNumber = 1;  // hits
  int projectiles = 1;   // that fly from her bones, one after another or as a salvo
  float flight = 0.2f;   // seconds
  bool isBoss = false;   // dies in 0.3 s, as that is shown in slow motion
  static SkillTiming Of(const SkillConst& row);
  auto operator<=>(const SkillTiming&) const = default;
};

// The figures of the game: how they look, how they move, and their heads as pictures. All of it is made once and kept.
namespace Figures {
constexpr float kHeight = 0.6f;  // of a doll without her hat, on the ground at y 0

// To be cloned: stands on the ground and looks along its +z. Bones and hands are found by name (handR, weaponBone,
// head, body …). Its animator plays what Controller gives for an ordinary skill until it gets another one.
Rec<SceneObject> Prototype(const FigureLook& look);
Rec<SceneObject> Make(const FigureLook& look);  // the same, but not kept: it ends with its last user

// All states that battles, screens and the doll house name, each with the events that they wait for.
Rec<AnimatorController> Controller(const FigureLook& look, const SkillTiming& skill = {});

// Her head in front of nothing, size by size pixels; beasts are shown whole. Needs a device to draw with; without one it is empty.
Picture Head(const FigureLook& look, int size);
// The same, down to the waist and with a hand raised: who speaks in a dialogue. She looks to the right.
Picture Bust(const FigureLook& look, int size);
Picture Whole(const FigureLook& look, int size);  // from head to foot, waving
}  // namespace Figures
