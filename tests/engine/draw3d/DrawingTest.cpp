/*
 * Draws small stages on a device of 320×180 and compares the captured pictures by the number of
 * pixels that differ. Draw() clears the frame, lets the cameras draw and captures it, without a
 * step of the loop; the last test goes through Loop::Step instead. The limits allow for a few
 * changed pixels at edges, as exact equality is asked for only where the same frame is captured
 * again.
 */
#include "engine/draw/Screen.h"
#include "engine/draw/Target.h"
#include "engine/draw3d/Camera.h"
#include "engine/draw3d/Renderer.h"
#include "Stepped.h"

namespace {
struct DrawingTest : Stepped {
  void SetUp() override {
    Stepped::SetUp();
    ASSERT_TRUE(Device::Open(320, 180));
    Screen::SetSize(320, 180);
    camera = SceneObject::Create("camera")->Add<Camera>();
    camera->Object().SetPosition({0, 1, -7});
    camera->fieldOfView = 30;
  }
  void TearDown() override {
    // The scene is taken down while the device is still open, in the reverse order of SetUp.
    Stepped::TearDown();
    Device::Close();
  }
  static Ref<SceneObject> Put(const char* shape, glm::vec3 at, float turn = 0) {
    auto o = SceneObject::Create(shape);
    o->Add<ModelRenderer>()->SetShape(shape);
    o->SetPosition(at);
    o->SetAngles({0, turn, 0});
    return o;
  }
  static Picture Draw() {
    Device::Frame().Clear({0, 0, 0, 1});
    Camera::Draw();
    return Device::Capture();
  }
  // Pixels that differ clearly.
  static int Different(const Picture& a, const Picture& b) {
    // A pixel counts as one if its red and green differences add up to more than 40; blue and
    // alpha are ignored. Both pictures must have the same size, since the loop runs by the first.
    int count = 0;
    for (size_t i = 0; i < a.pixels.size(); i += 4)
      count += std::abs(a.pixels[i] - b.pixels[i]) + std::abs(a.pixels[i + 1] - b.pixels[i + 1]) > 40;
    return count;
  }
  Ref<Camera> camera;
};

TEST_F(DrawingTest, ARememberedStageLooksAsWhenItIsDrawnAnew) {
  Put("wood", {0, 0, 0}, 180);
  auto doll = Put("doll hairShape=bob hair=#f7c75a dressShape=bell dress=#e8607f scale=1.4", {0, 0, 0}, 180);
  const Picture first = Draw(), second = Draw();
  EXPECT_LT(Different(first, second), 60) << "the edge of her feet at most";
  doll->SetActive(false);
  const Picture without = Draw();
  EXPECT_GT(Different(second, without), 1500) << "she was there, and is gone";
  camera->Object().SetPosition({0, 1.4f, -7});
  const Picture moved = Draw();
  EXPECT_GT(Different(without, moved), 3000);
  // The view has changed, so what was remembered for the old place must not show; the second frame
  // from the new place has to match the first.
  EXPECT_LT(Different(moved, Draw()), 20);
}

// A wallpaper lies a hair before its wall, which slants far more than that within a pixel.
TEST_F(DrawingTest, APictureOnARememberedWallCoversItWhole) {
  camera->Object().SetPosition({0, 2, -60});
  camera->fieldOfView = 10;
  auto wall = Put("house.wall length=8 depth=.2", {0, 0, 0}, 50);
  wall->Get<ModelRenderer>()->still = true;
  auto paper = SceneObject::Create("paper", wall.get());
  // Half the wall's depth of .2 is .1, so the picture is just .01 in front of its face.
  paper->SetLocalPosition({0, 1, -0.11f});
  paper->Add<PictureRenderer>()->size = {8, 2};
  paper->Get<PictureRenderer>()->OwnMaterial().colour = {0, 0.2f, 1, 1};
  const Picture first = Draw(), second = Draw();
  EXPECT_LT(Different(first, second), 200) << "its edges at most";
}

TEST_F(DrawingTest, CamerasDrawTheirLayersIntoTheirPartOfTheScreen) {
  Put("tree.round scale=1.5", {0, 0, 0});
  const Picture one = Draw();
  const uint8_t* middle = one.At(160, 80);
  EXPECT_GT(middle[0] + middle[1] + middle[2], 100);
  camera->SetLayers("fx");
  EXPECT_GT(Different(one, Draw()), 500) << "the tree is on another layer";
  camera->SetLayers("Default");
  camera->viewport = {0, 0, 0.5f, 1};
  const Picture half = Draw();
  for (int y = 0; y < 180; ++y)
    for (int x = 161; x < 320; ++x) ASSERT_EQ(half.At(x, y)[0], 0);
  EXPECT_GT(half.At(80, 80)[1], 50);
}

// Frames without a display cost nothing until somebody looks, and then show that very moment.
TEST_F(DrawingTest, FramesAreDrawnWhenTheyAreLookedAt) {
  auto tree = Put("tree.round scale=1.5", {0, 0, 0});
  Loop::Step(1 / 60.);
  const Picture one = Device::Capture();
  EXPECT_EQ(Different(one, Device::Capture()), 0);
  tree->SetPosition({2, 0, 0});
  // Moving the tree does not make the captured frame out of date; that takes a further step of the
  // loop.
  EXPECT_EQ(Different(one, Device::Capture()), 0) << "the frame was drawn already";
  Loop::Steps(3);
  EXPECT_GT(Different(one, Device::Capture()), 500);
  EXPECT_EQ(Different(Draw(), Device::Capture()), 0) << "what was drawn by hand stays";
}
}  // namespace
