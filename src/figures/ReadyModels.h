#pragma once
#include "engine/Files.h"
#include "figures/FigureLook.h"

// The figures' models, which the build makes once (tools/models.cpp): the game only reads them. They count as long as the
// shapes that they were made of are the same.
namespace ReadyModels {
Rec<Model> Of(const FigureLook& look);  // made here if the build has not
bool Write(const Files& content, const std::vector<FigureLook>& looks);
}  // namespace ReadyModels
