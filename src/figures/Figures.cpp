#include "figures/Figures.h"

#include <pugixml.hpp>
#include <ranges>

#include "engine/Content.h"
#include "engine/draw/Target.h"
#include "engine/draw3d/Animator.h"
#include "engine/draw3d/Collider.h"
#include "engine/draw3d/Renderer.h"
#include "engine/PerRun.h"
#include "engine/Report.h"
#include "entities/SkillConst.h"
#include "figures/ReadyModels.h"

namespace {
using Clips = std::map<std::string, Rec<Clip>>;
struct State {
  Rec<Clip> timing;  // length, loops and events; no movement yet
  std::string next;
};
struct Made {
  std::map<std::string, Clips> movements;  // by kind of figure, in parts of a state's length
  std::map<std::string, State> states;
  std::map<std::pair<std::string, SkillTiming>, Rec<AnimatorController>> controllers;
  std::map<FigureLook, Rec<SceneObject>> prototypes;
};
PerRun<Made> made;

std::string ReadText(const std::string& path) {
  auto text = Content::Read(path);
  if (!text) Report("missing: " + path);
  return text.value_or("");
}

const std::map<std::string, State>& States() {
  if (!made->states.empty()) return made->states;
  pugi::xml_document text;
  text.load_string(ReadText("figures/states.xml").c_str());
  for (pugi::xml_node node : text.child("states")) {
    State state{New<Clip>(), node.attribute("next").value()};
    state.timing->name = node.attribute("name").value();
    state.timing->length = node.attribute("length").as_float(1);
    state.timing->loops = node.attribute("loops").as_bool();
    for (pugi::xml_node event : node.children("event"))
      state.timing->events.push_back({event.attribute("at").as_float(), event.attribute("call").value()});
    made->states[state.timing->name] = std::move(state);
  }
  return made->states;
}

const Clips& Movements(const std::string& kind) {
  Clips& clips = made->movements[kind];
  if (clips.empty()) clips = ReadClips(ReadText("figures/" + kind + ".xml"));
  return clips;
}

// The skill's events follow from how it is played: what flies has arrived before she is done.
void TimeSkill(Clip& clip, const SkillTiming& skill, int id) {
  constexpr float kBegun = 0.5f, kBetween = 0.25f, kAfter = 0.55f;
  const std::string& type = skill.playType;
  const int hits = std::max(skill.attackNumber, 1), shots = std::max(skill.projectiles, 1);
  const int releases = type == "5" ? shots : type == "9" ? hits : 1;
  clip.events = {{0, "OnBegin"}};
  for (int i = 0; i < releases; ++i) clip.events.push_back({kBegun + kBetween * float(i), "OnSkillDispatch"});
  float last = clip.events.back().at + skill.flight;
  if (type == "11") last = kBegun + 0.7f + (id == 46 ? 2.f : 0.f);  // one character's salvo takes its time
  const float first = kBegun + (type == "7" || type == "10" ? skill.flight : 0.1f);
  if (type != "9")
    for (int i = 0; i < hits; ++i) clip.events.push_back({first + kBetween * float(i), "OnHit"});
  std::ranges::sort(clip.events, {}, [](const Clip::Event& e) { return std::pair(e.at, e.call != "OnSkillDispatch"); });
  clip.length = std::max(last, clip.events.back().at) + kAfter;
  clip.events.push_back({clip.length, "OnOver"});
}

// When she strikes or throws. A skill is released as she begins to swing: until then a close-up may look at her face.
std::vector<float> Blows(const Clip& clip) {
  constexpr float kSwing = 0.1f;
  std::vector<float> blows, hits;
  for (const Clip::Event& e : clip.events)
    if (e.call == "OnSkillDispatch") blows.push_back(e.at + kSwing);
    else if (e.call == "OnHit") hits.push_back(e.at);
  return hits.size() > blows.size() ? hits : blows;
}

// Stretches a movement to the clip's length, so that its blow, if it names one, comes when it is due. Who strikes several
// times swings anew for each.
void Stretch(Clip& clip, const Clip& movement) {
  clip.moments = movement.moments;
  const std::vector<float> blows = Blows(clip);
  if (movement.events.empty() || blows.empty()) {
    for (Clip::Moment& m : clip.moments) m.at *= clip.length;
    return;
  }
  const float blow = movement.events[0].at, rest = clip.length - blows.back();
  const auto after = std::ranges::upper_bound(clip.moments, blow, {}, &Clip::Moment::at);
  std::vector<Clip::Moment> again;
  for (size_t i = 1; i < blows.size(); ++i) {
    again.push_back(*(after - 2)), again.push_back(*(after - 1));
    again.end()[-2].at = (blows[i - 1] + blows[i]) / 2, again.back().at = blows[i];
  }
  for (Clip::Moment& m : clip.moments)
    m.at = m.at <= blow ? m.at / blow * blows[0] : blows.back() + (m.at - blow) / (1 - blow) * rest;
  clip.moments.insert(after, again.begin(), again.end());
}

// A boss is not thrown down: nobody would see it get up.
Rec<Clip> Timed(const State& state, const Clips& movements, const std::string& style, bool isBoss) {
  Rec<Clip> clip = New<Clip>(*state.timing);
  const bool thrown = clip->name == "f_HurtAir" || clip->name == "f_HurtOutFall";
  auto movement = movements.find(clip->name + "." + style);
  if (movement == movements.end()) movement = movements.find(thrown && isBoss ? "f_HurtNormal" : clip->name);
  if (movement == movements.end()) {
    Report("no movement for " + clip->name);
    return clip;
  }
  clip->bones = movement->second->bones;
  Stretch(*clip, *movement->second);
  return clip;
}
}  // namespace

SkillTiming SkillTiming::Of(const SkillConst& row) {
  SkillTiming timing{row.artPlayType, row.attackNumber, 0, static_cast<float>(row.artTime) / 1000};
  const std::string& shots = row.artEffectBBone;  // "bone,effect;bone,effect"; a part without a comma is none
  for (size_t at = 0; at < shots.size();) {
    const size_t end = std::min(shots.find(';', at), shots.size());
    timing.projectiles += shots.find(',', at) < end;
    at = end + 1;
  }
  return timing;
}

Rec<AnimatorController> Figures::Controller(const FigureLook& look, const SkillTiming& skill) {
  const std::string kind = look.Shape(), style = look.IsBeast() ? "" : look.Holds().style;
  // The one character whose salvo is slower has controllers of her own.
  auto& controller = made->controllers[{kind + style + (look.id == 46 ? "46" : ""), skill}];
  if (controller) return controller;
  controller = New<AnimatorController>();
  controller->name = kind;
  controller->start = "f_Idle";
  for (State state : std::views::values(States())) {
    const std::string& name = state.timing->name;
    if (name == "f_Skill" || (name == "f_Die" && skill.isBoss)) state.timing = New<Clip>(*state.timing);
    if (name == "f_Skill") TimeSkill(*state.timing, skill, look.id);
    if (name == "f_Die" && skill.isBoss) {
      const float faster = 0.3f / state.timing->length;
      for (Clip::Event& e : state.timing->events) e.at *= faster;
      state.timing->length = 0.3f;
    }
    controller->states[name] = {Timed(state, Movements(kind), style, skill.isBoss), state.next};
  }
  return controller;
}

Rec<SceneObject> Figures::Prototype(const FigureLook& look) {
  Rec<SceneObject>& figure = made->prototypes[look];
  if (!figure) figure = Make(look);
  return figure;
}

Rec<SceneObject> Figures::Make(const FigureLook& look) {
  Rec<SceneObject> figure = SceneObject::CreatePrototype("M" + std::to_string(look.id));
  figure->Add<ModelRenderer>()->SetModel(ReadyModels::Of(look));
  figure->Add<Animator>()->SetController(Controller(look));
  return figure;
}

namespace {
// Part of a figure in front of nothing.
struct Shot {
  float middle, seen;                               // height that it looks at, and how much it sees
  float turn = 0;                                   // degrees that the figure is turned to the viewer's right
  float outline = 1;                                // width in pixels of the design
  bool icon = false;                                // without her hat's top; a beast's face, or all of it
  std::optional<glm::vec3> handL = {}, handR = {};  // where her hands are; else at rest
};
Picture Draw(const FigureLook& look, int size, const Shot& shot) {
  if (!Device::Ready()) return {};
  Shapes::Values values = look.Values();
  values["holdR"] = "";
  const Rec<Model> model = Shapes::Build(look.Shape(), values);
  model->soft = nullptr;  // no shadow
  std::vector<glm::mat4> bones;
  for (const Model::Bone& b : model->bones) {
    bones.push_back(b.rest);
    const auto& hand = b.name == "handL" ? shot.handL : b.name == "handR" ? shot.handR : std::nullopt;
    if (hand) bones.back()[3] = glm::vec4(*hand, 1);
  }
  const std::vector<glm::mat4> pose = model->Pose(bones);

  constexpr float kAngle = 20;
  const Bounds around = model->solids->GetBounds();
  const float high = around.high.y, wide = around.Size().x;
  float low = shot.middle - shot.seen / 2, seen = shot.icon ? shot.seen : std::max(shot.seen, high * 1.02f - low);
  if (look.IsBeast()) {
    const auto face = std::ranges::find(model->bones, "face", &Model::Bone::name);
    const bool near = shot.icon && face != model->bones.end();
    const float foot = near ? face->rest[3].y - .32f : 0;
    seen = near ? std::max(high - foot, .72f) * 1.06f : std::max(high, wide) * 1.1f;
    low = shot.icon ? (foot + high - seen) / 2 : high * -.05f;
  }
  const float middle = low + seen / 2;
  const float away = seen / 2 / std::tan(glm::radians(kAngle / 2)), side = glm::radians(shot.turn);
  SpacePainter::View view;
  view.eye = glm::lookAtLH(glm::vec3(away * std::sin(side), middle, away * std::cos(side)), glm::vec3(0, middle, 0),
                           glm::vec3(0, 1, 0));
  view.projection = glm::perspectiveLH_NO(glm::radians(kAngle), 1.f, 0.1f, 20.f);
  view.aspect = 1;
  view.outline = shot.outline;
  Target target(size, size, 4);
  target.Clear();
  SpacePainter::Begin(view);
  SpacePainter::Solids(*model, pose);
  SpacePainter::Outline(*model, pose);
  SpacePainter::End();
  Picture picture = target.Read();
  picture.DivideByAlpha();
  return picture;
}
}  // namespace

Picture Figures::Head(const FigureLook& look, int size) {
  return Draw(look, size,
              {.middle = 0.7f,
               .seen = 0.56f,
               .turn = look.IsBeast() ? 12.f : 0,
               .outline = 0.8f * 540 / 60,  // as it looks in a head icon
               .icon = true});
}
Picture Figures::Bust(const FigureLook& look, int size) {
  return Draw(look, size, {.middle = 0.66f, .seen = 0.8f, .turn = 24, .outline = 1.5f, .handL = {{-.30f, .47f, .16f}}});
}
Picture Figures::Whole(const FigureLook& look, int size) {
  return Draw(look, size,
              {.middle = 0.5f,
               .seen = 1.2f,
               .turn = -10,
               .outline = 2,
               .handL = {{-.205f, .62f, .05f}},
               .handR = {{.17f, .33f, .03f}}});
}
