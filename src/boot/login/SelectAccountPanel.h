#pragma once
#include "engine/ui/Label.h"

class LoadingButtonView;

// All accounts saved on this device, to choose one or to remove it.
class SelectAccountPanel : public Component {
 public:
  FIELD(Transform, grid);
  FIELD(Transform, baseItem);
  FIELD(Transform, noItem);

  void ShowFullAccount();
  void OnSelectItem(const std::string& name);
  void Remove(const std::string& slot);
  HANDLER(OnClosePanel);

 private:
  void InitGrid();
  LoadingButtonView& Panel() const;
};

// One of them.
class MyAccountItem : public Component {
 public:
  FIELD(Label, nameLabel);
  void Init(SelectAccountPanel* panel, const std::string& slot);
  HANDLER(OnSelect);
  HANDLER(OnClickRemove);

 private:
  Ref<SelectAccountPanel> selectAccountPanel;
  std::string offsetKey;
};
