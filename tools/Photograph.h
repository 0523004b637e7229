#pragma once
#include "engine/draw/Target.h"
#include "engine/draw3d/Renderer.h"

// All that stands there, seen from `eye`: a picture of so many units, with `scale` pixels for each.
inline Picture Photograph(glm::vec3 eye, glm::vec3 to, float angle, glm::vec2 size, int scale) {
  constexpr float kScreen = 540;  // units; outlines are as thick as on it
  SpacePainter::View view;
  view.eye = glm::lookAtLH(eye, to, glm::vec3(0, 1, 0));
  view.aspect = size.x / size.y;
  view.projection = glm::perspectiveLH_NO(glm::radians(angle), view.aspect, 0.1f, 100.f);
  view.outline *= kScreen / size.y;
  for (const Renderer* r : Renderer::All())
    if (const Light* light = r->OwnLight()) view.light = *light;
  Target target(static_cast<int>(size.x) * scale, static_cast<int>(size.y) * scale, 4);
  target.Clear();
  SpacePainter::Begin(view);
  for (Renderer* r : Renderer::All()) r->DrawSolids();
  for (Renderer* r : Renderer::All()) r->DrawOutline();
  for (Renderer* r : Renderer::All()) r->DrawSeeThrough(glm::inverse(view.eye));
  SpacePainter::End();
  Picture picture = target.Read();
  picture.DivideByAlpha();
  return picture;
}
