#pragma once
#include "engine/Field.h"
#include "engine/ui/Sprite.h"

// A small icon with the energy that a unit has gathered.
class HeadEnergyItem : public Component {
 public:
  FIELD(Sprite, headEnergy);
  FIELD(Sprite, headIco);
  float Energy() const { return energy_; }
  void SetEnergy(float energy) { headEnergy->SetFillAmount(energy_ = energy); }  // 0 to 1
  void SetIco(int id) { headIco->SetName(id <= 8 ? std::to_string(id) : "1"); }

 private:
  float energy_ = 0;
};
