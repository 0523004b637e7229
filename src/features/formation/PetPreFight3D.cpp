/*
 * Decorates the places of the pets' stage with effects that are loaded by name and cloned below
 * the place's own objects. One goes by itself after a set time; the other stays, and its object's
 * name records which element lies there.
 */
#include "features/formation/PetPreFight3D.h"

#include "assets/TemplateLoaders.h"
#include "engine/Template.h"

namespace {
COMPONENT(PetPreFight3D);
constexpr float kJoins = 2;  // seconds

Ref<SceneObject> AddEffect(const std::string& name, SceneObject& under) {
  auto effect = GameTool::LoadPrefabByPath("GamePrefab/UIFxs/" + name);
  if (!effect) return {};
  auto shown = effect->Clone(&under);
  shown->SetLayerOfTree(under.Layer());
  return shown;
}
}  // namespace

void PetPreFight3D::AddRoleEffect(int index) {
  if (auto effect = AddEffect("zhaohuanshouzhandoushangshengguang", *posTransform[static_cast<size_t>(index)]))
    effect->Destroy(kJoins);
}

void PetPreFight3D::AddElementEffect(int index, int element) {
  // Indexed by element: 2 loads "lingcongdizuo(shui)", while 0 or 5 only clears the place.
  constexpr std::array kBases{"", "di", "shui", "huo", "feng"};
  SceneObject& base = *fullPosFx[static_cast<size_t>(index)];
  const std::string name = std::to_string(element);
  if (base.Child(name)) return;  // it lies there already
  DelectElementEffect(index);
  if (element < 1 || element >= static_cast<int>(kBases.size())) return;
  // The element's number becomes the object's name, which the check above looks for. Without it
  // each ShowPlaces would destroy and load the same base again.
  if (auto effect = AddEffect(fmt::format("lingcongdizuo({})", kBases[static_cast<size_t>(element)]), base))
    effect->name = name;
}
void PetPreFight3D::DelectElementEffect(int index) { fullPosFx[static_cast<size_t>(index)]->DestroyChildren(); }

void PetPreFight3D::ShowChoice(int index) {
  for (int i = 0; i < static_cast<int>(goChoiceEffect.size()); ++i)
    goChoiceEffect[static_cast<size_t>(i)]->SetActive(i == index);
}
