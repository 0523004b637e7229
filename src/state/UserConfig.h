#pragma once

// What a login has asked about once already and does not ask again.
struct UserConfig {
  bool hasFirstSpendSearchPetRadar = false;  // a paid search of the pet radar
  bool hasFirstEquipAllUpLevel = false;      // raising all equipment at once
  bool hasFirstSkillAllUpLevel = false;      // all skills
  bool hasFirstStrongAllUpLevel = false;     // strengthening
};
