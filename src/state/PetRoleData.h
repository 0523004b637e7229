#pragma once
#include <glm/glm.hpp>
#include <string>

#include "engine/Rec.h"

struct PetConfig;
struct PlayerPet;

// One pet as screens show it: its table row together with the player's own record, if she is owned.
struct PetRoleData : Counted {
  explicit PetRoleData(int id);                     // any pet
  explicit PetRoleData(const Rec<PlayerPet>& own);  // one of the player's
  explicit PetRoleData(const Rec<PetConfig>& row);  // one of the table's

  int id = 0;
  std::string name, introduce;
  std::string attackIntroduce = "单攻伤害，击中有概率造成敌人眩晕。";
  int modelId = 0;
  int element = 0;              // 1 earth, 2 water, 3 fire, 4 wind
  int growth = 0, quality = 0;  // 0 when not owned
  bool isNew = false, isBoss = false, isHave = false;
  glm::vec3 petScale{1};

  static glm::vec3 GetScale(int zoom) { return glm::vec3(static_cast<float>(zoom) / 100); }

 private:
  void Show(const Rec<PetConfig>& row);
  void Own(const Rec<PlayerPet>& own);
};
