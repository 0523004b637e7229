/*
 * Takes pictures of the screen and writes them as PNG files. The shots go through Device::Capture
 * and Save, with Cut between them where an area is given. The overload with a camera first clears
 * the frame and draws that camera alone, and the G key repeats it in a routine. Without a ready
 * device the shots do nothing, or return an empty picture.
 */
#include "battle_screens/CaptureScreen.h"

#include "engine/draw/Device.h"
#include "engine/draw/Target.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Report.h"
#include "engine/Template.h"
#include "engine/ui/UIRoot.h"
#include "net/Log.h"
#include "ui/MessageController.h"

namespace {
COMPONENT(CaptureScreen);

// The area counts from the bottom, the picture's rows from the top. In a picture 720 high, an area
// with y 100 and height 200 spans 100 to 300, so copying starts at row 420. Edges are clamped to
// the picture, so an area outside it gives an empty part instead of a read beyond the pixels.
Picture Cut(const Picture& whole, const glm::vec4& area) {
  const glm::ivec4 a(area);
  const int left = std::clamp(a.x, 0, whole.width), right = std::clamp(a.x + a.z, left, whole.width);
  const int low = std::clamp(a.y, 0, whole.height), high = std::clamp(a.y + a.w, low, whole.height);
  Picture part(right - left, high - low);
  for (int y = 0; y < part.height; ++y)
    std::copy_n(whole.At(left, whole.height - high + y), part.width * 4, part.At(0, y));
  return part;
}

void Save(const Picture& picture, const std::string& name) {
  if (!picture) return;  // nothing is drawn: there is no device, or the area lies outside
  const std::vector<uint8_t> png = picture.EncodePng();
  if (Files::Private().Write(name, {reinterpret_cast<const char*>(png.data()), png.size()})) Log::i(name);
  else Report("cannot write " + name);
}
}  // namespace

void CaptureScreen::Update() {
  if (Input::Typed() == "g") StartRoutine(CaptureScreenShootZ());
  if (Input::Typed() == "h") Dialog().Show("由于您是未成年用户，当前时段可玩游戏时间已经结束，点击确定退出游戏");
}

void CaptureScreen::CaptureScreenShoot() {
  if (Device::Ready()) Save(Device::Capture(), "截取全屏.png");
}
Picture CaptureScreen::CaptureScreenShoot(const glm::vec4& area) {
  if (!Device::Ready()) return {};
  Picture part = Cut(Device::Capture(), area);
  Save(part, fmt::format("ScreenShot {}.png", i_++));
  return part;
}

// The frame can serve here when it is drawn anew afterwards.
Picture CaptureScreen::CaptureScreenShoot(Camera& camera, const glm::vec4& area, const std::string& name) {
  if (!Device::Ready()) return {};
  Device::Frame().Clear();
  // Cameras are picked by depth, not by identity: the range ends at the next larger float, which
  // keeps out cameras at other depths.
  Camera::Draw(camera.depth, std::nextafter(camera.depth, 1e9f));
  Picture part = Cut(Device::Capture(), area);
  if (auto root = UIRoot::Current()) root->Object().Touch();
  // Colours drawn over a cleared frame are already multiplied by their alpha, but PNG wants them
  // plain: red 128 at alpha 128 becomes 255.
  part.DivideByAlpha();
  Save(part, name);
  return part;
}

Routine CaptureScreen::CaptureScreenShootZ() {
  constexpr int kFrames = 14;
  for (int n = 0; n < kFrames && c; ++n) {
    co_await Seconds(0.05);
    // The shot clears the frame and draws into it, so it waits until the current one is finished.
    co_await EndOfFrame();
    // Numbers start from 0 in each series, so a second one uses the same file names.
    CaptureScreenShoot(*c, captureArea, fmt::format("ScreenShot{}.png", n));
  }
}
