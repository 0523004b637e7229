// lands OUT: draws the places of the story (content/lands): the chapters' maps with the path from gate to gate, their cards, and
// the seasons behind their curtains, as OUT/bundle/BigBackground/Gate/1.png, OUT/bundle/Chapter/chatper1_01.png and
// OUT/bundle/BigBackground/season1.png. The build runs it when one of them may look different.
#include <cstdio>
#include <filesystem>
#include <random>

#include "engine/Content.h"
#include "engine/draw/Device.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Target.h"
#include "engine/draw3d/Animator.h"
#include "engine/draw3d/Camera.h"
#include "engine/draw3d/Renderer.h"
#include "engine/Texts.h"
#include "figures/Figures.h"

namespace {
namespace fs = std::filesystem;
// The seen part sits in the middle, so the map reaches 120 units beyond it at the left and right
// and 90 above and below. Places on the map are counted from the seen part's corner and may
// therefore run from -120 to 1080 and from -90 to 630.
constexpr glm::vec2 kMap{1200, 720}, kSeen{960, 540};  // canvas units; the middle is what every screen sees
// A map is thus 1800 by 1080 pixels.
constexpr float kMapPixels = 1.5f;                     // for each unit
constexpr glm::ivec2 kCard{420, 648}, kSeason{572, 824};

using Place = Shapes::Values;  // what content/lands tells of a chapter
// A missing key is no error: the caller gets the fallback, which is an empty text unless given.
std::string Of(const Place& place, const char* what, const char* otherwise = "") {
  const auto found = place.find(what);
  return found == place.end() ? otherwise : found->second;
}

// A scene that is put together, drawn once and cleared away.
class Scene {
 public:
  // The camera is turned half round, so it stands at positive z and looks towards the origin; down
  // tilts it in degrees. The device is resized only when the size differs, so a run of cards keeps
  // the same one.
  Scene(glm::ivec2 size, glm::vec3 eye, float down, float fieldOfView) {
    if (Screen::Width() != size.x || Screen::Height() != size.y) Device::SetSize(size.x, size.y);
    camera = SceneObject::Create("eye")->Add<Camera>();
    camera->fieldOfView = fieldOfView;
    camera->Object().SetPosition(eye);
    camera->Object().SetLocalAngles({down, 180, 0});
    things_.push_back(&camera->Object());
  }
  // Scenes must follow one another and not overlap, since Camera::Draw isn't told which one to
  // draw. The camera is first in the list, so a curtain hung on it is already gone when its own
  // entry comes up, and the test skips it.
  ~Scene() {
    for (const auto& thing : things_)
      if (thing) thing->DestroyNow();  // what hangs on the eye goes with it
  }

  // The scene keeps the object and destroys it; the caller may use the reference to turn, scale or
  // rehang it while the scene lives.
  SceneObject& Put(const std::string& shape, const Place& values, glm::vec3 at, glm::vec3 scale = glm::vec3(1)) {
    // The key joins the shape with all its values: the lake's seven glints share
    // "map.flatcolor#e4ecff" and so one model, differing only in place and scale.
    std::string key = shape;
    for (const auto& [name, value] : values) key += name + value;
    Rec<Model>& model = models_[key];  // made once for all that look the same
    if (!model) model = Shapes::Build(shape, values);
    SceneObject& thing = Add(shape);
    thing.Add<ModelRenderer>()->SetModel(model);
    thing.SetPosition(at), thing.SetLocalScale(scale);
    return thing;
  }
  // The scale is the doll's height in scene units, as the figure's own height is divided out. She
  // is cloned without a parent, so her entry in things_ is what gets her destroyed.
  Ref<SceneObject> Doll(int id, const char* pose, glm::vec3 at, float scale, float turn) {
    const Ref<SceneObject> girl = Figures::Prototype({id})->Clone(nullptr);
    things_.push_back(girl);
    girl->SetPosition(at), girl->SetLocalAngles({0, turn, 0}), girl->SetLocalScale(glm::vec3(scale / Figures::kHeight));
    const auto animator = girl->Get<Animator>();
    animator->SetController(Figures::Controller({id}));
    animator->Play(pose, 0.3f);
    // Puts the pose on her without letting time pass.
    animator->Advance(0);
    return girl;
  }
  bool Save(const fs::path& file) const {
    Device::Frame().Clear();
    Camera::Draw();
    Picture picture = Device::Capture();
    // Half-transparent edges are captured with their colour already multiplied by alpha, while PNG
    // stores it undivided by coverage; without this step they would come out dark.
    picture.DivideByAlpha();
    return picture.SavePng(file);
  }
  Ref<Camera> camera;

 private:
  // The reference is to the object itself, not to the list's entry, so it stays good when the list
  // grows.
  SceneObject& Add(const std::string& name) {
    things_.push_back(SceneObject::Create(name));
    return *things_.back();
  }
  std::vector<Ref<SceneObject>> things_;
  std::map<std::string, Rec<Model>> models_;
};

// --- The map: toys on a meadow, seen from above

class Map {
 public:
  Map(const Place& place, const std::vector<glm::vec2>& gates)
      : place_(place), scene_(glm::ivec2(kMap * kMapPixels), {0, 9.6f, 11.5f}, 39.3f, 31.65f) {
    // Takes a hundred points on each stretch between two gates, ending a hundredth short of the
    // last gate. Comparing i + 1 keeps an empty list from wrapping round; with fewer than two
    // gates there is no path.
    for (size_t i = 0; i + 1 < gates.size(); ++i)
      for (int step = 0; step < 100; ++step) way_.push_back(Between(gates, i, static_cast<float>(step) / 100));
  }

  bool Save(const fs::path& file) {
    scene_.Put("map.ground", place_, {0, 0, 0});
    // Height decides what covers what: these patches lie at .004, the lake from .01 to .03, the
    // path's stones at .04 and the glints at .045. Something new on the ground needs a height of
    // its own between them.
    for (const auto& [x, y, wide, deep] : {std::tuple(120, 330, 1.5f, .8f),
                                           {420, 470, 1.8f, .7f},
                                           {700, 470, 1.7f, .8f},
                                           {860, 200, 1.5f, 1.f},
                                           {560, 150, 1.6f, .8f},
                                           {300, 170, 1.4f, .6f},
                                           {-60, 200, 1.5f, .8f},
                                           {1030, 420, 1.5f, .8f},
                                           {500, 590, 2.f, .8f}})
      Flat(Of(place_, "patch"), {x, y}, {wide, deep}, .004f);
    if (place_.contains("water")) Lake(Of(place_, "water"));
    Path();
    scene_.Put(Of(place_, "mark"), place_, On(kLandmark), glm::vec3(kLandmarkSize));
    Wood();
    Flowers();
    return scene_.Save(file);
  }

 private:
  // In units of the seen part. Free uses the same two points to keep trees away, so the clearing
  // moves with them; the glints in Lake have their own numbers.
  static constexpr glm::vec2 kLandmark{306, 186}, kLake{590, 322};
  static constexpr float kLandmarkSize = .44f;

  // A smooth line through the gates.
  static glm::vec2 Between(const std::vector<glm::vec2>& gates, size_t i, float t) {
    // A Catmull-Rom curve: t = 0 gives gate i and t = 1 the next one, while the neighbours on both
    // sides set the bend. At the ends the missing neighbour is replaced by the end gate itself.
    // With gates at x 0, 100 and 200, the first stretch is at 43.75 when t is .5. Gate i + 1 must
    // exist.
    const glm::vec2 p0 = gates[i ? i - 1 : 0], p1 = gates[i], p2 = gates[i + 1],
                    p3 = gates[std::min(i + 2, gates.size() - 1)];
    return .5f * (2.f * p1 + (p2 - p0) * t + (2.f * p0 - 5.f * p1 + 4.f * p2 - p3) * t * t +
                  (3.f * p1 - p0 - 3.f * p2 + p3) * t * t * t);
  }
  // Where a place of the screen lies on the ground.
  glm::vec3 On(glm::vec2 seen, float height = 0) const {
    // The middle {480, 270} becomes {.5, .5} and then pixel {900, 540}. The corner {0, 0} becomes
    // {.1, .125}, and as y is turned over for the ray, pixel {180, 945}.
    const glm::vec2 unit = (seen - kSeen / 2.f) / kMap + .5f;
    const Ray ray = scene_.camera->ScreenRay(glm::vec2(unit.x, 1 - unit.y) * kMap * kMapPixels);
    // Follows the ray until it is at the wanted height. This needs a ray that isn't level, which
    // the camera's tilt of 39.3 degrees sees to.
    return ray.from + ray.along * ((height - ray.from.y) / ray.along.y);
  }
  void Flat(const std::string& colour, glm::vec2 seen, glm::vec2 size, float height) {
    // Finds the spot on the ground first and then lifts it straight up, so layers of different
    // height stay over the same point.
    glm::vec3 at = On(seen);
    at.y = height;
    scene_.Put("map.flat", {{"color", colour}}, at, {size.x, 1, size.y});
  }
  void Lake(const std::string& water) {
    Flat(Of(place_, "path"), kLake, {1.42f, .7f}, .01f);
    Flat(water, kLake, {1.32f, .62f}, .02f);
    Flat(water + "*1.12", kLake - glm::vec2(10, 6), {.95f, .4f}, .03f);
    // The remainders scatter the glints without dice: number 5 lies at {630, 336} and is .08 wide.
    for (int i = 0; i < 7; ++i)
      Flat("#e4ecff", {520 + i * 22, 305 + i * 13 % 34}, {.12f - static_cast<float>(i % 3) * .02f, .012f}, .045f);
  }
  void Path() {
    constexpr float kApart = 17;
    glm::vec2 last(-99, 0);
    for (const glm::vec2& at : way_) {
      // Heights on the picture count one and a half times, because the ground is seen aslant: 12
      // units upwards count as 18 and earn a new stone, 12 sideways don't. The far-off start value
      // lets the first point have its stone.
      if (glm::length((at - last) * glm::vec2(1, 1.5f)) <= kApart) continue;
      // A larger, darker slab, a little lower in the picture and beneath the stone, shows as its
      // edge.
      Flat(Of(place_, "path") + "*.8", at + glm::vec2(0, 1.5f), {.125f, .105f}, .02f);
      Flat(Of(place_, "path"), at, {.115f, .095f}, .04f);
      last = at;
    }
  }

  // As tall as the trees, whatever it is.
  void Grow(const std::string& shape, const Place& values, glm::vec2 seen, float size) {
    constexpr float kTall = 1.3f;
    SceneObject& thing = scene_.Put(shape, values, On(seen));
    const Bounds box = thing.Get<ModelRenderer>()->LocalBounds();
    const glm::vec3 measures = box.high - box.low;
    // Wide things are measured by .6 of their width, so that they don't outgrow the trees. A shape
    // 2 high and 1 wide with size .4 is scaled by .26 and ends .52 high; one 1 high and 3 wide
    // counts as 1.8.
    thing.SetLocalScale(glm::vec3(size * kTall / std::max(measures.y, measures.x * .6f)));
  }
  // Trees wherever nobody walks and nothing stands; among them the place's small things.
  void Wood() {
    int number = 0;
    for (int row = 0; row < 15; ++row)
      for (int column = 0; column < 20; ++column) {
        // A grid of 66 by 40 units, shaken by up to 24 and 14, so that neighbours never change
        // places and rows don't show.
        const glm::vec2 seen(-150 + column * 66 + Random(-24, 24), 60 + row * 40 + Random(-14, 14));
        // Free is asked first, so the last die is rolled only for free spots. A change to the path
        // or the lake therefore shifts every later roll, and with it the rest of the wood and the
        // flowers.
        if (!Free(seen) || Random(0, 1) < .38f) continue;
        // Counts only what is planted. Of six in a row, the fourth is one of the place's small
        // things, the third and sixth are round trees with leaf1, and the others are the place's
        // own tree with leaf2 or leaf3.
        const int kind = ++number % 3;
        const float size = .34f + Random(0, .2f);
        if (number % 6 == 4) Grow(Of(place_, "small"), place_, seen, size * .8f);
        else
          Grow(kind ? Of(place_, "tree") : "tree.round",
               {{"leaf", Of(place_, std::array{"leaf1", "leaf2", "leaf3"}[static_cast<size_t>(kind)])}}, seen, size);
      }
  }
  // Free isn't asked here, so a flower may land anywhere. Four colours make four models for all
  // 150; the three sizes are only scales.
  void Flowers() {
    constexpr const char* kColours[] = {"#ffd978", "#ffc0d0", "#fff4e0", "#d0b0ff"};
    for (int i = 0; i < 150; ++i) {
      const glm::vec3 at = On({Random(-110, 1070), Random(150, 620)}, .03f);
      scene_.Put("map.flower", {{"color", kColours[i % 4]}}, at, glm::vec3(.028f + static_cast<float>(i % 3) * .007f));
    }
  }
  bool Free(glm::vec2 seen) const {
    // Measures within an ellipse whose half axes are room. Beside a path point, a tree 30 units to
    // the side gives 30 / 44 and is refused; one 50 away gives more than 1 and may stand.
    const auto near = [seen](glm::vec2 at, glm::vec2 room) { return glm::length((seen - at) / room) < 1; };
    // The landmark's clearing is moved 20 units up the picture, as the thing rises from its foot.
    // The lake counts only where the place has water.
    if (near(kLandmark - glm::vec2(0, 20), {100, 60}) || (place_.contains("water") && near(kLake, {125, 48})))
      return false;
    return std::ranges::none_of(way_, [&](const glm::vec2& at) { return near(at, {44, 34}); });
  }
  float Random(float from, float to) { return std::uniform_real_distribution<float>(from, to)(dice_); }

  const Place& place_;
  Scene scene_;
  std::vector<glm::vec2> way_;
  // The fixed seed gives the same wood on every run. All maps start from it and share the gates,
  // so those that agree on having water also have their trees in the same spots.
  std::mt19937 dice_{9};
};

// --- Cards and seasons: toy theatres with those who play in them

bool SaveCard(const Place& place, const fs::path& file) {
  constexpr const char* kPoses[] = {"standPose1", "standPose2", "standPose3"};
  Scene card(kCard, {0, 1.75f, 8}, 1.8f, 30);
  card.Put(Of(place, "card", "land.any"), place, {0, 0, 0});
  // Each chapter's line must name a doll by number, as stoi throws on an empty text. Doll 7, for
  // one, takes standPose2, stands at x -.4 and is turned by -12 degrees.
  const int doll = std::stoi(Of(place, "doll"));
  const float side = doll % 2 ? -.4f : .4f;
  card.Doll(doll, kPoses[doll % 3], {side, .02f, 1}, 1.3f, side * 30);
  return card.Save(file);
}

// Size is the height in scene units and turn is in degrees, both handed on to Scene::Doll.
struct Actor {
  int id;
  const char* pose;
  glm::vec3 at;
  float size, turn;
};
// An empty shape leaves the stage out, so that with no actors only the curtain is drawn.
bool SaveSeason(const std::string& shape, const Place& curtain, const std::vector<Actor>& actors,
                const fs::path& file) {
  Scene season(kSeason, {0, 1.75f, 8}, 4.2f, 30);
  if (!shape.empty()) season.Put(shape, {}, {0, 0, 0});
  for (const Actor& a : actors) season.Doll(a.id, a.pose, a.at, a.size, a.turn);
  SceneObject& cloth = season.Put("season.curtain", curtain, {0, 0, 0});
  // Hung on the eye, the curtain stays square to the picture although the camera is tilted. Its
  // place, angles and scale are set after this, since they are relative to the eye: 4 units ahead,
  // in front of all actors, the nearest of whom stand at z 1.5 while the eye is at 8.
  cloth.SetParent(&season.camera->Object());
  cloth.SetLocalPosition({0, 0, 4}), cloth.SetLocalAngles({0, 180, 0}), cloth.SetLocalScale(glm::vec3(1));
  return season.Save(file);
}

bool SaveSeasons(const fs::path& folder) {
  const std::vector<Actor> first{{4, "standPose3", {.66f, .04f, .7f}, 1.04f, -16},
                                 {2, "standPose2", {-.68f, .04f, .7f}, 1.04f, 16},
                                 {1, "standPose2", {-.02f, 0, 1.5f}, 1.16f, 0}},
      second{{3, "sitPose1", {.9f, 1.02f, -1.5f}, .8f, 10},
             {9, "standPose3", {.42f, 1.02f, -1.3f}, .8f, 10},
             {1, "standPose3", {-.1f, -.14f, 1.5f}, 1.12f, 8}},
      third{{1, "standPose2", {.3f, 0, 1.4f}, 1.12f, -10}, {41, "standPose3", {-.62f, .04f, .8f}, 1.04f, 16}};
  // The first picture that can't be saved ends the chain, and the rest aren't drawn.
  return SaveSeason("season.1", {}, first, folder / "season1.png") &&
         SaveSeason("season.2", {}, second, folder / "season2.png") &&
         SaveSeason("season.3", {{"cloth", "#5f6ab8"}, {"fold", "#4f5aa6"}, {"under", "#3f4690"}}, third,
                    folder / "season3.png") &&
         SaveSeason(
             "",
             {{"part", "closed"}, {"cloth", "#8f80a6"}, {"fold", "#7c6d95"}, {"under", "#8577a6"}, {"gold", "#cbbfd8"}},
             {}, folder / "seasongray.png");
}
}  // namespace

int main(int argc, char** argv) {
  if (argc != 2) return std::fputs("usage: lands OUT\n", stderr), 2;
  const fs::path backgrounds = fs::path(argv[1]) / "bundle/BigBackground", cards = fs::path(argv[1]) / "bundle/Chapter";
  fs::create_directories(backgrounds / "Gate"), fs::create_directories(cards);
  if (!Device::Open(kCard.x, kCard.y)) return 1;
  std::vector<glm::vec2> gates;
  std::vector<std::pair<std::string, Place>> places;  // by the names of their cards
  // Without the content there are no chapters; the seasons are still drawn, as they don't depend
  // on it.
  for (const std::string& line : Texts::Split(Content::Read("lands").value_or(""), "\n")) {
    const std::vector<std::string> words = Texts::Split(line, " ");
    // The first word is "path" itself, so the points start with the second, each written as x,y in
    // units of the seen part. All chapters share these gates.
    if (line.starts_with("path "))
      for (size_t i = 1; i < words.size(); ++i)
        std::sscanf(words[i].c_str(), "%f,%f", &gates.emplace_back().x, &gates.back().y);
    int season = 0, chapter = 0;
    // Only lines that begin like "1-2" tell of a chapter; path lines and others end here.
    if (std::sscanf(line.c_str(), "%d-%d", &season, &chapter) != 2) continue;
    // Each word is cut at its first equals sign, and words without one are passed over. As the
    // line is split at spaces, a value can't contain any.
    Place place;
    for (const std::string& word : words)
      if (const size_t equals = word.find('='); equals != word.npos)
        place[word.substr(0, equals)] = word.substr(equals + 1);
    places.emplace_back(Texts::Format("chatper{0}_{1:00}.png", season, chapter), place);
  }
  // From here on a failure is only remembered: the cards and maps are still tried, and the exit
  // code tells of it at the end.
  bool saved = SaveSeasons(backgrounds);
  for (const auto& [card, place] : places) saved &= SaveCard(place, cards / card);
  // Maps are numbered by the chapters' order in the content, starting from 1, not by season and
  // chapter. A chapter put in between renumbers all that follow.
  for (size_t i = 0; i < places.size(); ++i)
    saved &= Map(places[i].second, gates).Save(backgrounds / "Gate" / (std::to_string(i + 1) + ".png"));
  if (!saved) std::fputs("cannot write the places\n", stderr);
  Device::Close();
  return saved ? 0 : 1;
}
