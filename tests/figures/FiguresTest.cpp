/*
 * Checks how figures look, move and are found, without a battle around them. A FigureLook picks
 * the prototype and, with a SkillTiming, the controller whose clips carry the events that battles
 * hear. Some tests play the states and listen, others read events and moments straight from the
 * clips. The rest cover the hub's stage, the names of models, and the choice between a stored
 * model and one built from its shapes.
 */
#include "figures/Figures.h"

#include <ranges>

#include "engine/Content.h"
#include "engine/draw/Screen.h"
#include "engine/draw3d/Animator.h"
#include "engine/draw3d/Camera.h"
#include "engine/draw3d/Renderer.h"
#include "engine/Field.h"
#include "engine/Template.h"
#include "entities/SkillConst.h"
#include "figures/ReadyModels.h"
#include "Stepped.h"

namespace {
// Shared by the handlers and Told, which clears it before it plays a state and empties it
// afterwards.
std::string heard;
// Stands in for the battle: clips call their events by name, and each handler here adds one word
// and a space, so a whole state reads like "Begin Hit Over ".
struct Ears : Component {
  HANDLER(OnBegin);
  HANDLER(OnHit);
  HANDLER(OnSkillDispatch);
  HANDLER(OnBuff);
  HANDLER(OnDie);
  HANDLER(OnOver);
};
void Ears::OnBegin() { heard += "Begin "; }
void Ears::OnHit() { heard += "Hit "; }
void Ears::OnSkillDispatch() { heard += "Dispatch "; }
void Ears::OnBuff() { heard += "Buff "; }
void Ears::OnDie() { heard += "Die "; }
void Ears::OnOver() { heard += "Over "; }

struct FiguresTest : Stepped {};

// What a figure's state tells the battle, and the state after it.
std::string Told(const FigureLook& look, const std::string& state, const SkillTiming& skill = {}) {
  // The ears must sit on the clone before the state plays, or its first events would go unheard.
  auto figure = Figures::Prototype(look)->Clone(nullptr);
  figure->Add<Ears>();
  auto animator = figure->Get<Animator>();
  animator->SetController(Figures::Controller(look, skill));
  animator->Play(state, 0);
  heard.clear();
  // Ends when another state has taken over, or at the end of a clip that stays in its state, as
  // f_Die does. 400 steps of 0.02 are 8 seconds, a bound for a state that does neither.
  for (int i = 0; i < 400 && animator->Is(state) && animator->Progress() < 1; ++i) Loop::Step(0.02);
  // The state reached comes last, after the words: f_Hit gives "Begin Hit Over f_Idle".
  const std::string told = std::exchange(heard, "") + animator->Current();
  figure->Destroy();
  return told;
}

// Battles wait for these: one that is missing stops them for good.
TEST_F(FiguresTest, StatesTellWhatBattlesWaitFor) {
  const std::pair<const char*, const char*> expected[] = {
      {"f_Hit", "Begin Hit Over f_Idle"},
      {"f_Skill", "Begin Dispatch Hit Over f_Idle"},
      {"f_Buff", "Begin Buff Dispatch Over f_Idle"},
      {"f_HurtNormal", "Begin Over f_Idle"},
      {"f_HurtAir", "Begin Over f_Idle"},
      {"f_HurtOutFall", "Begin Over f_Idle"},
      {"f_StandUp", "Over f_Idle"},
      {"f_Shift01", "Begin Over f_Shift01"},
      {"f_Shift02", "Over f_Idle"},
      {"f_Die", "Die Over f_Die"},
      {"f_TinyIdle", "f_Idle"},
  };
  for (int id : {1, 1001})  // a doll and a beast
    for (auto [state, told] : expected) EXPECT_EQ(Told({id}, state), told) << state << " of " << id;
}

TEST_F(FiguresTest, ASkillsEventsFollowFromItsRow) {
  // Hits and projectiles count differently by play type: "1" with 3 hits is released once and hits
  // three times, "9" with 4 hits is released four times and has no OnHit at all.
  const std::tuple<SkillTiming, int, int> rows[] = {
      // play type, hits, projectiles; then how often OnSkillDispatch and OnHit come
      {{"1", 3}, 1, 3},
      {{"5", 1, 3}, 3, 1},
      {{"9", 4}, 4, 0},
      {{"11", 1, 4}, 1, 1},
      {{"2", 0, 0}, 1, 1}};
  for (auto& [skill, releases, hits] : rows) {
    auto clip = Figures::Controller({7}, skill)->states.at("f_Skill").clip;
    EXPECT_EQ(std::ranges::count(clip->events, "OnSkillDispatch", &Clip::Event::call), releases) << skill.playType;
    EXPECT_EQ(std::ranges::count(clip->events, "OnHit", &Clip::Event::call), hits) << skill.playType;
    EXPECT_EQ(clip->events.front().call, "OnBegin");
    EXPECT_EQ(clip->events.back().call, "OnOver");
    // Searched from the back, this is the last release. The clip must outlast it by the flight, or
    // the state would be over before the last projectile lands.
    auto released = std::ranges::find(clip->events | std::views::reverse, "OnSkillDispatch", &Clip::Event::call);
    EXPECT_GT(clip->length, released->at + skill.flight) << "what flies has arrived";
    EXPECT_TRUE(std::ranges::is_sorted(clip->events, {}, &Clip::Event::at));
  }
  SkillConst row;
  // Two of the three parts between semicolons pair a bone with an effect, so there are 2
  // projectiles; "x" has no comma and doesn't count. 350 milliseconds become 0.35 seconds.
  row.artPlayType = "5", row.attackNumber = 2, row.artTime = 350,
  row.artEffectBBone = "handR,skill_b_1;handL,skill_b_2;x";
  EXPECT_EQ(SkillTiming::Of(row), (SkillTiming{"5", 2, 2, 0.35f}));
  EXPECT_LE(Figures::Controller({1002}, {.isBoss = true})->states.at("f_Die").clip->length, 0.31f);
}

// Each has her weapon and strikes as one does with it; who strikes thrice swings thrice.
TEST_F(FiguresTest, CharactersFightWithTheirWeapons) {
  const auto swings = [](const FigureLook& look, const SkillTiming& skill, const char* state) {
    return Figures::Controller(look, skill)->states.at(state).clip->moments;
  };
  const FigureLook plain{5};  // a sword
  for (int id = 1; id <= 36; ++id) {
    const FigureLook::Weapon& weapon = FigureLook{id}.Holds();
    EXPECT_TRUE(Shapes::Has(std::string("hold.") + weapon.thing)) << id;
    // The third moment turns the same way as the plain sword's exactly when the weapon has no
    // style of its own. A style that changes nothing fails here, and so does a missing style that
    // changes something.
    for (const char* state : {"f_Hit", "f_Skill"})
      EXPECT_EQ(swings({id}, {}, state)[2].places[0].turn == swings(plain, {}, state)[2].places[0].turn, !*weapon.style)
          << state << " of " << id;
  }
  // Two further swings bring 4 more moments, and these must still be in the order of time.
  const auto once = swings(plain, {"6", 1}, "f_Skill"), thrice = swings(plain, {"6", 3}, "f_Skill");
  EXPECT_EQ(thrice.size(), once.size() + 4);
  EXPECT_TRUE(std::ranges::is_sorted(thrice, {}, &Clip::Moment::at));
}

TEST_F(FiguresTest, ATapOnTheHubsStageFindsWhoStandsThere) {
  Screen::SetSize(960, 540);
  auto stage = Template::Load("stages/hub")->Clone(nullptr);
  for (int i = 0; i < 6; ++i) {
    auto place = stage->Find("pos" + std::to_string(i));
    ASSERT_TRUE(place);
    Figures::Prototype({i + 1})->Clone(place.get());
    // A point at the height of the head, 0.42 above the place. On the screen of 960 by 540 it has
    // to lie between 60 and 900 across and between 240 and 420 in height.
    const glm::vec3 head = Camera::Main()->WorldToScreen(place->ToWorld({0, 0.42, 0}));
    EXPECT_NEAR(head.x, 480, 420);
    EXPECT_NEAR(head.y, 330, 90);
    auto hit = CastRay(Camera::Main()->ScreenRay(head));
    ASSERT_TRUE(hit) << i;
    // The ray meets the place and not the figure on it, so a tap leads to the position in the
    // team.
    EXPECT_EQ(hit->object, place);
    EXPECT_EQ(hit->tag, "fitment");
  }
}

TEST_F(FiguresTest, ModelsAreFoundByName) {
  // The folder and the ending are ignored: M12S3R is id 12 with 3 and the R set. Letters that
  // don't fit, as in M12Q, make the whole name unknown.
  EXPECT_EQ(FigureLook::Named("Assets/RoleModel/M12S3R.prefab"), (FigureLook{12, 3, true}));
  EXPECT_EQ(FigureLook::Named("M1001"), FigureLook{1001});
  for (const char* none : {"", "M", "Mx", "M12Q", "monster"}) EXPECT_FALSE(FigureLook::Named(none)) << none;
}

TEST_F(FiguresTest, EveryIdIsAnotherFigureWithTheSameBones) {
  // A set keeps equal values once, so two ids that look the same would leave fewer than 80.
  std::set<Shapes::Values> looks;
  for (int id = 1; id <= 80; ++id) looks.insert(FigureLook{id}.Values());
  EXPECT_EQ(looks.size(), 80u);
  for (int id : {3, 1001, 1002, 1003, 1004}) {
    auto figure = Figures::Prototype({id})->Clone(nullptr);
    EXPECT_TRUE(figure->Find("body"));
    const Bounds seen = figure->Get<ModelRenderer>()->WorldBounds();
    EXPECT_NEAR(seen.low.y, 0, 0.02) << id << " stands on the ground";
    EXPECT_GT(seen.high.y, 0.25) << id;
    EXPECT_LT(seen.high.y, 0.8) << id;
  }
  auto doll = Figures::Prototype({3})->Clone(nullptr);
  for (const char* bone : {"head", "handL", "handR", "weaponBone"}) EXPECT_TRUE(doll->Find(bone)) << bone;
}

// Whether the figure with this id looks like the one with the other.
bool LooksLike(int id, int other) {
  // Compares the stored bytes of the model that would be used for id with those of one freshly
  // built for other.
  const FigureLook look{other};
  return ReadyModels::Of({id})->Store() == Shapes::Build(look.Shape(), look.Values(), Figures::kHeight)->Store();
}

TEST_F(FiguresTest, ModelsOfTheBuildCountWhileTheirShapesAreTheSame) {
  const Files made(OwnFolder("made"));
  ASSERT_TRUE(ReadyModels::Write(made, {{3}, {4}}));
  // The file of 3 gets the contents of 4: if 3 then looks like 4, her model was read from the
  // file, and if she looks like herself, it was built.
  const std::string third = "figures/models/M3S0", fourth = *made.Read("figures/models/M4S0");
  ASSERT_TRUE(made.Write(third, fourth));  // so that one sees where her model comes from
  Content::SetNewer([&](const std::string& path) { return made.Exists(path) ? *made.Path(path) : ""; });
  EXPECT_TRUE(LooksLike(3, 4));
  ASSERT_TRUE(made.Write(third, fourth.substr(0, fourth.size() / 2)));
  EXPECT_TRUE(LooksLike(3, 3)) << "a damaged file";
  // One more space is enough to make the shapes differ from those the models were made with,
  // though it draws nothing new.
  ASSERT_TRUE(made.Write(third, fourth) && made.Write("shapes/hair.xml", *Content::Read("shapes/hair.xml") + " "));
  Loop::Reset();
  EXPECT_TRUE(LooksLike(3, 3)) << "newer shapes";
  // The function refers to made, so it has to be withdrawn before made goes out of scope.
  Content::SetNewer({});
}
}  // namespace
