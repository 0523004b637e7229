#pragma once

// Which effects the chosen graphics level shows. Until a level is applied, all.
struct GraphicStrategy {
  bool ShowLevel1FX = true, ShowLevel2FX = true, ShowLevel3FX = true;
};
constexpr GraphicStrategy GraphicLow{false, false, false}, GraphicMiddle{true, true, false}, GraphicHigh{};
