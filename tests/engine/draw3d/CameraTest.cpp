/*
 * Checks the way from the world to the screen and back, rays and what they hit, and the order in
 * which cameras are found. The fixture sets a screen of 960×540 and one camera at height 1, ten
 * units before the origin, so the expected places can be worked out by hand.
 */
#include "engine/draw3d/Camera.h"

#include "engine/draw/Screen.h"
#include "engine/draw3d/Renderer.h"
#include "engine/draw3d/Shapes.h"
#include "Stepped.h"

namespace {
void ExpectNear(const glm::vec3& a, const glm::vec3& b) {
  EXPECT_LT(glm::distance(a, b), 0.01f) << fmt::format("{} {} {} is not {} {} {}", a.x, a.y, a.z, b.x, b.y, b.z);
}

struct CameraTest : Stepped {
  void SetUp() override {
    Stepped::SetUp();
    Screen::SetSize(960, 540);
    camera = SceneObject::Create("camera")->Add<Camera>();
    camera->Object().SetPosition({0, 1, -10});
  }
  Ref<Camera> camera;
};

TEST_F(CameraTest, PlacesConvertBothWaysAlsoWhileItIsOff) {
  // A point straight ahead falls on the middle of the screen; the third number is its distance
  // from the camera, not a screen measure.
  ExpectNear(camera->WorldToScreen({0, 1, 0}), {480, 270, 10});
  EXPECT_GT(camera->WorldToScreen({1, 1, 0}).x, 480) << "looking along +z, x runs to the right";
  EXPECT_GT(camera->WorldToScreen({0, 2, 0}).y, 270) << "and y up";
  EXPECT_LT(camera->WorldToScreen({0, 1, -20}).z, 0) << "behind it";

  camera->SetEnabled(false);
  camera->Object().SetAngles({10, 30, 5});
  for (float size : {0.f, 4.f})
    for (glm::vec4 part : {glm::vec4(0, 0, 1, 1), glm::vec4(0.5, 0.25, 0.5, 0.5)}) {
      camera->orthographic = size, camera->viewport = part;
      const glm::vec3 there(2, 3, 7);
      ExpectNear(camera->ScreenToWorld(camera->WorldToScreen(there)), there);
      const Ray ray = camera->ScreenRay(camera->WorldToScreen(there));
      // This holds only if the ray's direction has length 1 and the ray runs through the place, in
      // both projections and in a partial viewport.
      ExpectNear(ray.from + ray.along * glm::distance(ray.from, there), there);
    }
}

TEST_F(CameraTest, APlaceOfTheStageIsFoundInTheInterface) {
  auto flat = SceneObject::Create("UICamera")->Add<Camera>();
  flat->orthographic = 1;
  // The place is straight ahead of the stage camera, so it lands in the middle of the flat
  // camera's view, at the asked distance 3.
  ExpectNear(camera->ToOther({0, 1, 5}, *flat.get(), 3), {0, 0, 3});
  // A projection set by hand stays until ResetProjection.
  camera->SetProjection(glm::scale(glm::mat4(1), {-1, 1, 1}) * camera->Projection());
  EXPECT_LT(camera->WorldToScreen({1, 1, 0}).x, 480) << "mirrored";
  camera->ResetProjection();
  EXPECT_GT(camera->WorldToScreen({1, 1, 0}).x, 480);
}

TEST_F(CameraTest, ATapFindsTheNearestActiveThing) {
  std::vector<Ref<SceneObject>> things;
  for (int i = 0; i < 3; ++i) {
    things.push_back(SceneObject::Create(std::to_string(i)));
    // Tree 1 stands right behind tree 0, and tree 2 stands 3 to the side.
    things[i]->SetPosition({i == 2 ? 3 : 0, 1, i});
    things[i]->tag = "fitment";
    things[i]->Add<ModelRenderer>()->SetModel(Shapes::Build("tree.fir"));
    things[i]->Add<BoxCollider>();  // fits itself
  }
  auto tap = [&](int at) {
    auto hit = CastRay(camera->ScreenRay(camera->WorldToScreen(things[at]->ToWorld({0, 0.7, 0}))));
    return hit ? hit->object->name + " " + hit->tag : "nothing";
  };
  EXPECT_EQ(tap(2), "2 fitment");
  EXPECT_EQ(tap(1), "0 fitment") << "it stands in front";
  things[0]->SetActive(false);
  EXPECT_EQ(tap(1), "1 fitment");
  things[1]->SetLocalScale(0.1f);
  // The ray still aims at where the hidden tree 0 stands, and passes over the shrunken tree 1.
  EXPECT_EQ(tap(0), "nothing");
  things[1]->SetLocalScale(0);
  EXPECT_EQ(tap(2), "2 fitment") << "what is shrunk to nothing is in nobody's way";
}

TEST_F(CameraTest, CamerasAreFoundInTheirOrder) {
  auto later = SceneObject::Create("later")->Add<Camera>();
  camera->depth = 5;
  later->Object().tag = "MainCamera";
  // The order goes by depth, not by creation: the camera at 5 comes after the one made later.
  EXPECT_EQ(Camera::All(), (std::vector<Camera*>{later.get(), camera.get()}));
  EXPECT_EQ(Camera::Main(), later);
  later->SetEnabled(false);
  EXPECT_FALSE(Camera::Main());
  // InScene still counts the camera that is switched off, which Main no longer finds.
  EXPECT_EQ(Camera::InScene().size(), 2u);
}
}  // namespace
