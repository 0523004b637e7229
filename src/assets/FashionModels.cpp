/*
 * Names the model for a character and suit through DataHelper, and loads the models of the
 * player's own characters. Both loaders take their path from ShowSelfSuitPath and wrap the
 * callback in IfLoaded, so their callers get a model or no call at all.
 */
#include "assets/FashionModels.h"

#include "entities/PlayerRole.h"
#include "entities/RoleGarmentConf.h"
#include "entities/TinyRole.h"
#include "state/DataHelper.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"

std::string FashionModels::GetGarmentModleName(const RoleGarmentConf& garment) {
  return DataHelper::GarmentModleName(garment.roleId, garment.suit);
}
std::string FashionModels::GetGarmentModleName(const PlayerRole& pr) {
  return DataHelper::GarmentModleName(pr.roleId, pr.suit);
}
std::string FashionModels::GetGarmentModleName(const TinyRole& tinyRole) {
  return DataHelper::GarmentModleName(tinyRole.modelId, tinyRole.modelExtra);
}

std::string FashionModels::ShowSelfSuitPath(int roleId) {
  // The suit is read when the path is built, so a later change of dress needs a new call. Without
  // a PlayerRole it is 0.
  Rec<PlayerRole> role = UserInstance::MyRole(roleId);
  return GameTool::GetRoleModelPath(DataHelper::GarmentModleName(roleId, role ? role->suit : 0));
}

static GameTool::TemplateAction IfLoaded(GameTool::TemplateAction action) {
  return [action](const Rec<SceneObject>& model) {
    if (model) action(model);
  };
}
Routine FashionModels::GetFashionModel(int roleId, GameTool::TemplateAction AfterLoad) {
  return GameTool::LoadAddressableModelNotCachingAsync(ShowSelfSuitPath(roleId), IfLoaded(AfterLoad));
}
Routine FashionModels::GetFashionModelForDollHouse(int roleId, GameTool::TemplateAction AfterLoad) {
  return GameTool::LoadRemoteAddressableAndReleaseImmdiately(GameTool::ResType::DOLLHOUSE, ShowSelfSuitPath(roleId),
                                                             IfLoaded(AfterLoad));
}
