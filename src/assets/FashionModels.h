#pragma once
#include "assets/TemplateLoaders.h"

struct PlayerRole;
struct RoleGarmentConf;
struct TinyRole;

// The models of characters in the garments that they wear, for all screens that show them.
//   StartRoutine(Fashion::GetFashionModel(roleId, On(this, &ArenaView::ShowModel)));
class FashionModels {
 public:
  static std::string GetGarmentModleName(const RoleGarmentConf& garment);  // "M12", "M12S3"
  static std::string GetGarmentModleName(const PlayerRole& pr);
  static std::string GetGarmentModleName(const TinyRole& tinyRole);
  static std::string ShowSelfSuitPath(int roleId);  // of the player's own character; of her own dress if there is none

  // No callback when nothing could be loaded.
  static Routine GetFashionModel(int roleId, GameTool::TemplateAction AfterLoad);
  static Routine GetFashionModelForDollHouse(int roleId, GameTool::TemplateAction AfterLoad);
};
