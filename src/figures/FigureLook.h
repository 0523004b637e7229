#pragma once
#include <optional>

#include "engine/draw3d/Shapes.h"

// Which figure somebody is. Every id looks different; up to 1000 they are girls and a few boys, above that monsters.
struct FigureLook {
  int id = 1;
  int suit = 0;              // another garment; 0 is her own
  bool transformed = false;  // her second form
  auto operator<=>(const FigureLook&) const = default;

  // From a model's name, with or without a folder before it: "M12", in her third garment "M12S3", transformed "M12R".
  static std::optional<FigureLook> Named(std::string_view model);

  // What a doll fights with: a shape of hold.xml, in both hands perhaps; what flies from it is the shape of that name in
  // shot.xml. Her movements with it are those of the style (figures/doll.xml).
  struct Weapon {
    const char* thing = "";
    const char* style = "";
    bool both = false;
  };
  const Weapon& Holds() const;

  bool IsMonster() const { return id > 1000; }
  bool IsBoy() const;
  bool IsBeast() const;           // else a doll
  Shapes::Values Values() const;  // hair, dress, colours and the thing on her head follow from the id
  const char* Shape() const { return IsBeast() ? "beast" : "doll"; }
};
