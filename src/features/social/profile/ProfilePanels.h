#pragma once
#include "engine/Field.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"

// The panels by which the player changes his name, sex and head, and takes what a code gives. Each tells the page when it is
// done, by the page's ClosePanel.

class ModifyNickName : public Component {
 public:
  static constexpr int kPrice = 300, kLongest = 12;  // diamonds; letters and digits count one, all else two
  FIELD(Label, label_diamond);
  FIELD(InputField, label_inputNickName);
  void UpdateDiamond();
  static int LengthOf(std::string_view name);
  HANDLER(OnClickStartModifyNickName);
  HANDLER(OnClickRandNameButton);

 private:
  void Change(const std::string& name);
};

class ModifySex : public Component {
 public:
  FIELD(Toggle, sprite_male);
  FIELD(Toggle, sprite_female);
  void Init();
  HANDLER(OnClickConfirmButton);
};

class SelectArmyImage : public Component {
 public:
  FIELD(Table, list);
  FIELD(SceneObject, grid_get);   // heads that he has
  FIELD(SceneObject, grid_lock);  // and those that he lacks
  FIELD(SceneObject, item);
  void InitHeadData();
  HANDLER(OnClickNormalHead);
  HANDLER(OnClickExtendHead);

 private:
  void Fill(const std::vector<int>& own, const std::vector<int>& missing);
  void OnClickHeadIcon(int roleId);
  void OnClickSpecialHeadIcon(int id);
  bool useSpecialHead = false;
};

class ConvertCode : public Component {
 public:
  FIELD(InputField, input_code);
  HANDLER(OnClickConvertButton);
};
