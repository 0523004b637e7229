#pragma once
#include <memory>
#include <optional>

#include "engine/draw/Target.h"
#include "engine/draw3d/Backdrop.h"
#include "engine/draw3d/Collider.h"
#include "engine/SceneObject.h"

// Looks at the scene from its object's place, along +z. Several may be on at once; each draws its layers into its part
// of the screen, in order of depth. Interface layers can lie between them: see Draw.
// Screen positions are pixels from the lower left; their third part is the distance in front of the camera.
class Camera : public Component {
 public:
  float depth = -1;        // later cameras draw over earlier ones; those below 0 stand behind the whole interface
  float fieldOfView = 60;  // degrees, from top to bottom
  float orthographic = 0;  // half the height that it sees; 0 for perspective
  float nearest = 0.05f, farthest = 300;
  glm::vec4 viewport{0, 0, 1, 1};  // x, y, width, height in parts of the screen
  uint32_t layers = ~0u;
  glm::vec2 shift{0};                        // moves what it sees, in halves of its picture, without turning it
  glm::vec4 background{0};                   // alpha 0 leaves what earlier cameras drew
  void SetLayers(const std::string& names);  // "Default,fx"

  float Aspect() const;  // of its viewport, unless another one is forced
  void ForceAspect(float aspect) { aspect_ = aspect; }

  // The projection follows from the fields above until another one is set: a copied or mirrored one, say.
  glm::mat4 Projection() const;
  void SetProjection(const glm::mat4& projection) { projection_ = projection; }
  void ResetProjection() { projection_.reset(); }
  glm::mat4 Eye() const;  // from the world into its space

  // These also work while it is off.
  glm::vec3 WorldToScreen(const glm::vec3& world) const;
  glm::vec3 ScreenToWorld(const glm::vec3& screen) const;
  glm::vec3 WorldToViewport(const glm::vec3& world) const;  // 0 to 1 within its viewport
  glm::vec3 ViewportToWorld(const glm::vec3& place) const;
  Ray ScreenRay(const glm::vec2& screen) const;

  // The same place as another camera sees it: from the stage to the interface and back.
  glm::vec3 ToOther(const glm::vec3& world, const Camera& other, float distance) const;

  static const std::vector<Camera*>& All();   // those that are on, in drawing order
  static Ref<Camera> Main();                  // the first one that is on and tagged "MainCamera"
  static std::vector<Ref<Camera>> InScene();  // also those that are off

  // Draws what all cameras from one depth up to below another see onto the frame.
  static void Draw(float fromDepth = -1e9f, float belowDepth = 1e9f);

  // From now on it draws into a picture of its own, of so many pixels, in place of the frame: a widget shows it. It is
  // drawn before the interface.
  void DrawInto(int width, int height);
  Rec<Texture> Picture() const { return own_ ? own_->Colour() : nullptr; }
  static void DrawPictures();

  void OnEnable() override;
  void OnDisable() override;

 private:
  struct Scene;
  struct Pixels;
  Pixels Place() const;  // its part of what it draws onto
  const Target& Onto() const;
  void DrawScene();
  void DrawAll(const Scene& scene) const;
  void DrawBeforeBackdrop(const Scene& scene);
  std::optional<glm::mat4> projection_;
  float aspect_ = 0;
  std::shared_ptr<Target> own_;
  Rec<Backdrop> backdrop_;
};
