/*
 * Sets two cameras on four screen shapes and checks that SetCarmera confines the view to a centred
 * 16:9 area, while SetCarmeraX with true gives the whole screen back and picks the field of view.
 */
#include "battle_view/CameraManager.h"
#include "engine/draw/Screen.h"
#include "Stepped.h"

namespace {
struct CameraFit : Stepped {};

TEST_F(CameraFit, FollowsTheScreensShape) {
  struct Case {
    int width, height;
    glm::vec4 design;  // where 16:9 lies on it
    float field, closeup;
  };
  // At 2340 by 1080 the area is 1920 wide: 1920 / 2340 = 0.8205, and half of the rest, 0.0897,
  // lies on the left.
  const Case cases[] = {{1920, 1080, {0, 0, 1, 1}, 25, 54},
                        {2340, 1080, {0.0897f, 0, 0.8205f, 1}, 25, 54},
                        {2166, 1000, {0.0896f, 0, 0.8207f, 1}, 25, 45},
                        {1024, 768, {0, 0.125f, 1, 0.75f}, 33, 58}};
  auto camera = SceneObject::Create("some")->Add<Camera>(),
       closeup = SceneObject::Create("CloseUpCamera")->Add<Camera>();
  for (const Case& c : cases) {
    SCOPED_TRACE(c.width);
    Screen::SetSize(c.width, c.height);
    GameTool::SetCarmera(camera);
    for (int i = 0; i < 4; ++i) EXPECT_NEAR(camera->viewport[i], c.design[i], 1e-3);
    EXPECT_NEAR(camera->Aspect(), 16 / 9.f, 1e-3);
    GameTool::SetCarmeraX(camera, true);
    GameTool::SetCarmeraX(closeup, true);
    EXPECT_EQ(camera->viewport, glm::vec4(0, 0, 1, 1));
    EXPECT_EQ(camera->fieldOfView, c.field);
    EXPECT_EQ(closeup->fieldOfView, c.closeup);
  }
}
}  // namespace
