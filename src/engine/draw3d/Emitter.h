#pragma once
#include "engine/draw3d/Renderer.h"

// Lets sparks, stars and smoke fly: soft dots, or small pictures. It starts afresh each time its object is shown, and
// runs in game time. All those of an effect are listed with GetAllInChildren<Emitter>().
class Emitter : public Renderer {
 public:
  Emitter() = default;
  Emitter(const Emitter&) = default;

  float rate = 0;            // new ones per second
  int burst = 0;             // at once, at the start
  float duration = 0;        // for so long new ones come; 0: as long as it is shown
  glm::vec2 life{0.6f, 1};   // seconds, from and to: each draws a number between them
  glm::vec2 speed{0.5f, 1};  // units per second, along the object's +y
  float spread = 180;        // degrees to each side of that way
  float radius = 0;          // they begin so far away from the middle at most
  float flat = 0;            // 1: they begin and fly in the object's x and z only
  float gravity = 0, drag = 0;
  glm::vec2 size{0.1f, 0.02f};  // at the beginning and at the end of their life
  glm::vec4 colour{1}, endColour{1, 1, 1, 0};
  float stretch = 0;  // makes streaks of them: seconds of flight that one shows
  float spin = 0;     // degrees per second
  bool addsLight = true;
  bool follows = false;  // those that fly move with the object

  void Pause() { paused_ = true; }
  void Resume() { paused_ = false; }
  bool Paused() const { return paused_; }
  void Restart();
  int Flying() const { return static_cast<int>(flying_.size()); }

  void OnEnable() override;
  void Update() override;
  void DrawSeeThrough(const glm::mat4& cameraPlace) override;
  Bounds DrawnBounds() const override;

 private:
  struct Spark {
    glm::vec3 at, speed;
    float age, life, turn;
  };
  void Add(int count);
  glm::mat4 Space() const { return follows ? Object().World() : glm::mat4(1); }
  std::vector<Spark> flying_;
  float time_ = 0, due_ = 0;
  bool paused_ = false, begun_ = false;
};

// A thing that comes and goes by itself: it grows, turns, and fades out with all below it. In game time.
class Pop : public Component {
 public:
  float time = 0.4f, delay = 0;  // seconds
  float from = 0.2f, to = 1;     // size
  float turn = 0;                // degrees about z, over the whole time
  float fade = 0.5f;             // part of the time in which it fades
  void OnEnable() override;
  void Update() override;

 private:
  void Show(float part);
  float age_ = 0;
};

// Turns its object so that its front looks at the main camera, or at the one that is on in its place: for flat things
// that everybody shall see.
class FaceCamera : public Component {
 public:
  void OnEnable() override { LateUpdate(); }
  void LateUpdate() override;
};
