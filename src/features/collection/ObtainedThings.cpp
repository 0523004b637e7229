/*
 * Presents furniture, pets and the grown coin tree on the same view as the characters. Each Init
 * method switches on its part and starts a routine, which plays the sound, waits, marks the show
 * as over and only then loads the model and hangs it at a named place of the stage. A slow or
 * failed load therefore does not hold up the end of the show. InitPet creates _petDate, which
 * ShowPet and GoToPetLineUp read, so it has to come before them.
 */
#include "assets/SoundLoaders.h"
#include "assets/TemplateLoaders.h"
#include "config/XmlSysConfig.h"
#include "engine/Clock.h"
#include "engine/draw3d/Renderer.h"
#include "engine/Texts.h"
#include "entities/HouseItem.h"
#include "entities/PetConfig.h"
#include "entities/PlayerPet.h"
#include "features/characters/RoleNameRebirthColor.h"
#include "features/collection/GetSingleRoleView.h"
#include "features/formation/PetPreFightController.h"
#include "net/Log.h"
#include "state/GameTool.h"
#include "state/PetRoleData.h"
#include "ui/UIManager.h"

// Furniture, pets, and the coin tree in its new shape.

namespace {
constexpr int kRadarPet = 5;                               // the guide's: from her one goes to the pets' line-up
constexpr float kTreeScales[] = {6.2f, 6.2f, 5.2f, 5, 4};  // by the tree's shape; later ones are as large as the last

// "1,2,3"; anything with fewer parts is the origin.
glm::vec3 StringToV3(const std::string& text) {
  const std::vector<std::string> parts = Texts::Split(text, ",");
  // Parts after the third are ignored, and one that is no number counts as 0: "1,x,3" gives (1, 0,
  // 3).
  if (parts.size() < 3) return glm::vec3(0);
  glm::vec3 v;
  for (int i = 0; i < 3; ++i) v[i] = Texts::ParseOr<float>(parts[static_cast<size_t>(i)], 0);
  return v;
}

// Decoration, floors and wallpaper are shown as a picture; for these ShowFitment loads no model.
bool IsFlat(const HouseItem& item) {
  return item.typeDesc == "装潢" || item.typeDesc == "地板" || item.typeDesc == "墙纸";
}

// The box round all renderers below the model. Their bounds are in world space already, hence the
// identity matrix. Without renderers the box stays empty, which FitStage checks for.
Bounds Around(const SceneObject& model) {
  Bounds all;
  for (const Ref<Renderer>& part : model.GetAllInChildren<Renderer>()) all.Add(part->WorldBounds(), glm::mat4(1));
  return all;
}

// The stage comes closer to small things, and what hangs on walls stands on its floor.
void FitStage(SceneObject& place, const SceneObject& model) {
  // The length that the diagonal of the model's box gets on the stage.
  constexpr float kAcross = 1.35f;
  const Bounds real = Around(model);
  // An empty box has no diagonal to divide by.
  if (real.Empty()) return;
  // With a diagonal of 2.7 the scale is halved. If the lowest point lay 0.4 below the place, it is
  // 0.2 below after scaling, and the place rises by just that.
  const float closer = kAcross / glm::length(real.Size()), floor = place.Position().y;
  place.SetLocalScale(place.LocalScale() * closer);
  place.SetPosition(place.Position() + glm::vec3(0, closer * (floor - real.low.y), 0));
}
}  // namespace

// --- Furniture

void GetSingleRoleView::InitFitment() {
  fitmentGo->SetActive(true);
  if (auto item = XmlSysConfig::FindHouseItemById(GetController()->RoleId)) {
    fitmentName->SetText(item->name);
    face->SetText(fmt::format("[c2af71]颜值：[-][ffc000]+{}[-]", GameTool::GetFurnitureFace(item->id, 0)));
  }
  StartRoutine(ShowFitment());
}

Routine GetSingleRoleView::ShowFitment() {
  GameTool::PlaySoundEffect("uiCommon/Get");
  co_await Appearing(*fitmentContainer);
  ShowIsOver();
  const int id = GetController()->RoleId;
  const Rec<HouseItem> item = XmlSysConfig::FindHouseItemById(id);
  if (!item) co_return;
  // Flat items end here; what follows is for models.
  if (IsFlat(*item)) {
    fitmentItem->InitTexture(id);
    fitmentItem->Object().SetActive(true);
    co_return;
  }
  Rec<SceneObject> prototype;
  co_await GameTool::LoadAddressableUINotCachingAsync(fmt::format("Doll/Model/{}.prefab", item->modelId),
                                                      [&](const Rec<SceneObject>& loaded) { prototype = loaded; });
  if (!prototype) co_return;
  const Ref<SceneObject> place = stage->Stage()->Find("fitmentPos");
  const Ref<SceneObject> model = prototype->Clone(place.get());
  // Measured before the item's own position and zoom are set, so that these work within the fitted
  // stage and are not evened out by it.
  FitStage(*place, *model);
  model->SetLocalPosition(StringToV3(item->showPos));
  // The zoom is a percentage: 80 gives a scale of 0.8.
  model->SetLocalScale(static_cast<float>(item->showZoom) / 100);
  // This wait never ends by itself, so a step placed after it would not run.
  co_await RotationSlef(model);
}

// Around the middle of all its parts, so that it stays in its place.
Routine GetSingleRoleView::RotationSlef(Ref<SceneObject> model) {
  constexpr glm::vec3 kUp{0, 1, 0};
  constexpr float kStart = 90, kPerSecond = 60;
  // Taken once, before turning. The box round a turned model changes with the angle, and a middle
  // measured anew each frame could wander.
  const glm::vec3 middle = Around(*model).Centre();
  model->RotateAround(middle, kUp, kStart);
  // Multiplied by the time of the frame, so the speed does not depend on the frame rate.
  for (;; co_await EndOfFrame()) model->RotateAround(middle, kUp, kPerSecond * Clock::Delta());
}

// --- Pets

void GetSingleRoleView::InitPet() {
  const Rec<PetAward>& award = GetController()->petAward;
  // An award brings the pet itself with its own values; otherwise only the id is known and the
  // data is made from that.
  _petDate = award && award->newgot ? New<PetRoleData>(award->newgot) : New<PetRoleData>(GetController()->petId);
  HideUntilPlayed(*petContainer);
  petGo->SetActive(true);
  elementIcon->SetName("element_" + std::to_string(_petDate->element));
  nameLabel->SetText(_petDate->name);
  // Quality 0 keeps the label's own colour.
  if (_petDate->quality > 0) nameLabel->SetColour(RoleNameRebirthColor::GetColorByQuality(_petDate->quality));
  growthLabel->SetText(_petDate->growth);
  StartRoutine(ShowPet());
}

Routine GetSingleRoleView::ShowPet() {
  GameTool::PlaySoundEffect("uiCommon/Get");
  co_await Appearing(*roleContainer);
  GameTool::GravityTop(petContainer->Object().Child("Titel"), 4);
  ShowIsOver();
  Rec<SceneObject> prototype;
  co_await GameTool::LoadAddressableModelNotCachingAsync(
      GameTool::GetRoleModelPath("M" + std::to_string(_petDate->modelId)),
      [&](const Rec<SceneObject>& loaded) { prototype = loaded; });
  const Rec<PetConfig> row = XmlSysConfig::FindPetConfigById(_petDate->id);
  // The row is needed as much as the model, since it holds the angles and the zoom.
  if (prototype && row) {
    const Ref<SceneObject> hull = stage->Stage()->Find("petPos")->Child("hull");
    // The hull is turned and scaled, and the model hangs below it, so the clone's own transform
    // can stay as it is.
    hull->SetLocalAngles(StringToV3(row->rotatePos));
    hull->SetLocalScale(PetRoleData::GetScale(row->fullScreenZoomRate));
    StartMove(*prototype->Clone(hull.get()));
  } else {
    Log::b("模型为 null");
  }
  // Played without a model too, because InitPet has hidden the container with the name and growth.
  petContainer->PlayForward();
}

// True means that the way to the line-up has been taken; false leaves it to the caller where to
// go. The next module is set before the level is loaded.
bool GetSingleRoleView::GoToPetLineUp() {
  if (_petDate->id != kRadarPet) return false;
  UIManager::TurnNextMoudle(New<PetPreFightController>(), nullptr);
  UIManager::LoadLevel("Main");
  return true;
}

// Of two of a kind only the better one stays; the other becomes gold.
void GetSingleRoleView::ShowInfoPanel() {
  const Rec<PetAward>& award = GetController()->petAward;
  // Without an older pet of the kind there is nothing to compare, and the click simply leads back.
  if (!award || !award->old) return ClickBack();
  infoPanel->SetActive(true);
  headIcon1->SetHeadItem(New<PetRoleData>(award->old));
  auto now = New<PetRoleData>(award->newgot);
  now->isNew = true;
  headIcon2->SetHeadItem(now);
  // The new pet's head appears only if she is the better one.
  headIcon2->Object().SetActive(award->isBetter);
  // The amount goes to price1 if the old pet is given up, and to price2 if it is the new one.
  const Field<Label>& price = award->isBetter ? price1 : price2;
  price->SetText(award->money);
  price->Object().SetActive(true);
  glod->SetActive(true);
  desLabel->SetText(award->isBetter ? "恭喜你获得更高级的相同灵宠，低级灵宠将被换取成金币！"
                                    : "灵宠阵容中已有更高级的相同灵宠，新灵宠将被换取成金币！");
}

// --- The coin tree

void GetSingleRoleView::InitTree() {
  Tree->SetActive(true);
  StartRoutine(ShowTreeItem());
}

Routine GetSingleRoleView::ShowTreeItem() {
  GameTool::PlaySoundEffect("uiCommon/Get");
  co_await EndOfFrame();
  isShowOver = true;
  const Rec<DollHouseTreeInfo>&before = GetController()->old_dhTreeInfo, &now = GetController()->dhTreeInfo;
  // The labels compare two states, so both are needed; without them the tree is not loaded either.
  if (!before || !now) co_return;
  label_oldLv->SetText(fmt::format("等级:{}", before->level));
  label_newLv->SetText(fmt::format("等级:{}", now->level));
  label_oldCoin->SetText(fmt::format("金币:{}", before->gold));
  label_newCoin->SetText(fmt::format("金币:{}", now->gold));
  const Rec<SceneObject> prototype = GameTool::LoadPrefabByPath(fmt::format("Doll/OtherModel/Tree_{}", now->modelId));
  if (!prototype) co_return;
  const Ref<SceneObject> place = stage->Stage()->Find("treeTransfomPos");
  prototype->Clone(place.get());
  // The tweens sit on the place and not on the tree, so the clone grows and turns with its parent.
  auto grow = place->Get<TweenScale>();
  // The shape is brought into 1 to 5 before it becomes an index: shape 3 gives 5.2, shape 7 gives
  // 4, and 0 gives 6.2.
  grow->to = glm::vec3(kTreeScales[std::clamp(now->modelId, 1, static_cast<int>(std::size(kTreeScales))) - 1]);
  grow->PlayForward();
  place->Get<TweenRotation>()->PlayForward();
}
