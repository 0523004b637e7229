/*
 * Builds a figure's model from its usual values with the changes in look laid over them, then
 * gives the object that model and an animator that plays the chosen pose.
 */
#include "figures/PosedDoll.h"

#include "engine/draw3d/Animator.h"
#include "engine/draw3d/Renderer.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "figures/Figures.h"

COMPONENT(PosedDoll);

void PosedDoll::Awake() {
  const FigureLook girl{figure};
  Shapes::Values values = girl.Values();
  for (const std::string& part : Texts::Words(look.value, ";")) {
    const size_t equals = part.find('=');
    // "holdR=" stores an empty value under its key; a part without an equals sign changes nothing.
    if (equals != part.npos) values[part.substr(0, equals)] = part.substr(equals + 1);
  }
  Object().GetOrAdd<ModelRenderer>()->SetModel(Shapes::Build(girl.Shape(), values, Figures::kHeight));
  auto animator = Object().GetOrAdd<Animator>();
  animator->SetController(Figures::Controller(girl));
  animator->Play(pose.value, 0);
}
