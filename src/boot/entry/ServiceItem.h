/*
 * Binds the labels of one server's row; Init comes before ShowPlayer, as it would otherwise put
 * the saved level over the one given there.
 */
#pragma once
#include "boot/entry/ServerPartitionInfo.h"
#include "engine/ui/Label.h"

// One server on the server choice.
class ServiceItem : public Component {
 public:
  FIELD(Label, label_name);
  FIELD(Label, label_state);
  OPTIONAL(Label, label_level);  // the player's level there
  OPTIONAL(Transform, obj_lvBg);
  OPTIONAL(Label, label_playerName);

  void Init(const Rec<ServerPartitionInfo>& server, int64_t accountId);
  void ShowPlayer(const std::string& name, int level);
  Rec<ServerPartitionInfo> servData;

 private:
  void ShowLevel(const std::string& text);
};
