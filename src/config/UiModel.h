#pragma once
#include <string>

#include "net/List.h"

// From which level of the player a character's skill place is open.
struct SkillOpen : Counted {
  SkillOpen() = default;
  SkillOpen(int index, int level) : index(index), level(level) {}
  int index = 0, level = 0;

  static List<SkillOpen> GetConfig();
};

// Texts of skills and items as screens take them, without the tables' other columns.
namespace UiModel {
struct ItemModel {
  int id = 0;
  std::string name;
  int itemType = 0;
  bool canUse = false;
  std::string dexcription;
};

struct RoleEquipConf {
  int id = 0, type = 0, level = 0;
  int attack = 0, defence = 0, hp = 0, speed = 0, hit = 0, hitRes = 0, crit = 0, critRes = 0;
  int gold = 0, intenStone = 0;
};

struct SkillLevelModel {
  std::string key, value;
};

// Both fill the places {0}, {1} … of their effect text from a list like "120,3".
struct SkillConst {
  int id = 0;
  std::string name;
  int activeType = 0;
  std::string info, effect;
  std::string FillEffect(const std::string& values) const;
};

struct SkillModel {
  int id = 0;
  std::string name, description, effect;
  std::string FillEffect(const std::string& values) const;
};
}  // namespace UiModel
