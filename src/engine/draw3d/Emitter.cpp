/*
 * Moves and draws short-lived sparks, and holds two small helpers that animate an object and turn
 * it to the camera. Update ages the sparks, drops the old ones and adds new ones through Add;
 * DrawSeeThrough then makes one square of each. Sparks are kept in the object's space if they
 * follow it and in the world's otherwise, and adding, measuring and drawing must all agree on
 * that.
 */
#include "engine/draw3d/Emitter.h"

#include "engine/Clock.h"
#include "engine/draw3d/Camera.h"
#include "engine/Ease.h"
#include "engine/Random.h"
#include "engine/Template.h"

void Emitter::OnEnable() {
  Renderer::OnEnable();
  Restart();
}

void Emitter::Restart() {
  flying_.clear();
  time_ = due_ = 0;
  paused_ = false;
  begun_ = false;
}

void Emitter::Add(int count) {
  const glm::mat4 place = follows ? glm::mat4(1) : Object().World();
  const float scale = glm::length(glm::vec3(place[1]));
  for (; count > 0; --count) {
    const float aside = glm::radians(Random::Float(0, spread)), around = Random::Float(0, 6.2832f);
    glm::vec3 way(std::sin(aside) * std::cos(around), std::cos(aside), std::sin(aside) * std::sin(around));
    way = glm::mix(way, glm::vec3(std::cos(around), 0, std::sin(around)), flat);
    // The root spreads them evenly over a disc: a draw of 0.25 lands at half the radius, and the
    // inner half holds a quarter of the area.
    const glm::vec3 from = way * radius * std::sqrt(Random::Float(0, 1));
    flying_.push_back({glm::vec3(place * glm::vec4(from, 1)), glm::mat3(place) * way * Random::Float(speed.x, speed.y),
                       0, std::max(Random::Float(life.x, life.y), 0.01f), Random::Float(0, 360)});
    // An object shrunk to nothing emits none, though the random numbers are drawn all the same.
    if (scale <= 0) flying_.pop_back();
  }
}

void Emitter::Update() {
  if (paused_) return;
  if (!begun_) Add(burst);  // only now it stands where its creator put it
  begun_ = true;
  const float step = Clock::Delta();
  time_ += step;
  for (Spark& s : flying_) {
    s.age += step;
    s.speed.y -= gravity * step;
    // The floor of 0 keeps strong drag in a long frame from turning the flight round: drag 5 over
    // 0.3 seconds would give -0.5.
    s.speed *= std::max(0.f, 1 - drag * step);
    s.at += s.speed * step;
    s.turn += spin * step;
  }
  std::erase_if(flying_, [](const Spark& s) { return s.age >= s.life; });
  // Those already flying live on to their end.
  if (duration > 0 && time_ > duration) return;
  due_ += rate * step;
  // The fraction is carried over, so 30 per second at 60 frames gives one every second frame.
  // After a long pause at most 200 come at once; the whole ones beyond that are dropped.
  const int count = static_cast<int>(std::min(due_, 200.f));
  due_ -= std::floor(due_);
  Add(count);
}

Bounds Emitter::DrawnBounds() const {
  Bounds b;
  const glm::mat4 toLocal = follows ? glm::mat4(1) : glm::inverse(Object().World());
  const glm::vec3 around(std::max(size.x, size.y) + stretch * speed.y);
  for (const Spark& s : flying_) b.Add({s.at - around, s.at + around}, toLocal);
  return b;
}

void Emitter::DrawSeeThrough(const glm::mat4& camera) {
  constexpr glm::vec2 kCorners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
  const Material* m = SharedMaterial().get();
  const glm::mat4 space = Space();
  const float scale = glm::length(glm::vec3(Object().World()[1]));
  std::vector<SpacePainter::Corner> corners;
  corners.reserve(flying_.size() * 4);
  for (const Spark& s : flying_) {
    const float part = s.age / s.life, half = glm::mix(size.x, size.y, part) * scale / 2, turn = glm::radians(s.turn);
    const glm::vec3 at(space * glm::vec4(s.at, 1)), flight = glm::mat3(space) * s.speed;
    glm::vec3 right(camera[0]), up(camera[1]);
    if (stretch > 0 && glm::length(flight) > 1e-4f) {
      up = glm::normalize(flight);
      right = glm::normalize(glm::cross(up, glm::vec3(camera[2])) + glm::vec3(1e-6f));
      // Makes the half length `half` plus the way flown in `stretch` seconds: with half 0.05,
      // stretch 0.1 and speed 2, up is 5 long and reaches 0.25.
      up *= 1 + stretch * glm::length(flight) / std::max(half, 1e-4f);
    } else if (m && m->texture) {
      const glm::vec3 turned = right * std::cos(turn) + up * std::sin(turn);
      up = up * std::cos(turn) - right * std::sin(turn), right = turned;
    }
    const glm::vec4 c = glm::mix(colour, endColour, part) * Colour();
    for (glm::vec2 k : kCorners)
      corners.push_back({at + (right * (k.x * 2 - 1) + up * (k.y * 2 - 1)) * half, {k.x, 1 - k.y}, c});
  }
  const Texture* picture = m ? m->texture.get() : nullptr;
  SpacePainter::Quads(corners, picture ? SpacePainter::Look::Picture : SpacePainter::Look::Dots, picture, addsLight,
                      false);
}

void Pop::OnEnable() {
  // Shows the first state at once, so that nothing of an earlier run is seen before Update.
  age_ = 0;
  Show(0);
}

void Pop::Update() {
  age_ += Clock::Delta();
  Show(time > 0 ? std::clamp((age_ - delay) / time, 0.f, 1.f) : 1);
}

void Pop::Show(float part) {
  const float grown = Eased(Ease::OutCubic, part);
  Object().SetLocalScale(std::max(glm::mix(from, to, grown), 1e-3f));
  Object().SetLocalAngles({Object().LocalAngles().x, Object().LocalAngles().y, turn * grown});
  // With fade 0.5 it is solid up to half the time and at 0.5 strength at three quarters. Without a
  // fade it vanishes at the end. The object itself stays on, unseen.
  const float left = fade > 0 ? std::clamp((1 - part) / fade, 0.f, 1.f) : part < 1 ? 1.f : 0.f;
  // This replaces the alpha of each renderer below, so a value set elsewhere does not last.
  for (const auto& r : Object().GetAllInChildren<Renderer>()) r->tint.a = age_ < delay ? 0 : left;
}

void FaceCamera::LateUpdate() {
  Ref<Camera> camera = Camera::Main();
  if (!camera && !Camera::All().empty()) camera = Camera::All().back();  // another one has taken its place
  // Takes the camera's rotation, not the direction to it, so all such objects stand parallel to
  // the picture. Half a turn about y points their +z back at the viewer.
  if (camera) Object().SetRotation(camera->Object().Rotation() * QuatOfAngles({0, 180, 0}));
}

COMPONENT(FaceCamera);
COMPONENT(Emitter, a("order", &Emitter::order), a("tint", &Emitter::tint), a("texture", &Emitter::SetTexture),
          a("rate", &Emitter::rate), a("burst", &Emitter::burst), a("duration", &Emitter::duration),
          a("life", &Emitter::life), a("speed", &Emitter::speed), a("spread", &Emitter::spread),
          a("radius", &Emitter::radius), a("flat", &Emitter::flat), a("gravity", &Emitter::gravity),
          a("drag", &Emitter::drag), a("size", &Emitter::size), a("colour", &Emitter::colour),
          a("endColour", &Emitter::endColour), a("stretch", &Emitter::stretch), a("spin", &Emitter::spin),
          a("addsLight", &Emitter::addsLight), a("follows", &Emitter::follows));
COMPONENT(Pop, a("time", &Pop::time), a("delay", &Pop::delay), a("from", &Pop::from), a("to", &Pop::to),
          a("turn", &Pop::turn), a("fade", &Pop::fade));
