#pragma once
#include "engine/draw3d/Shapes.h"

// Which figure somebody is. Every id looks different; up to 1000 they are girls, above that monsters.
struct FigureLook {
  int id = 1;
  int suit = 0;              // another garment; 0 is her own
  bool transformed = false;  // her second form
  auto operator<=>(const FigureLook&) const = default;

  bool IsMonster() const { return id > 1000; }
  bool IsBeast() const;           // else a doll
  Shapes::Values Values() const;  // hair, dress, colours and the thing on her head follow from the id
  const char* Shape() const { return IsBeast() ? "beast" : "doll"; }
};
