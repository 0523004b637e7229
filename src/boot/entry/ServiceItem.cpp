/*
 * Shows one server as a row: name, state and the player's level there. Init looks up the state's
 * label and colour in kStates and the saved level in Preferences; ShowPlayer comes after it,
 * replaces that level and adds the player's name.
 */
#include "boot/entry/ServiceItem.h"

#include "boot/account/AccountModel.h"
#include "engine/Preferences.h"
#include "engine/Template.h"

COMPONENT(ServiceItem);

namespace {
struct State {
  int status;
  const char* label;
  glm::vec3 colour;  // of 255
};
constexpr State kStates[] = {{ServerPartitionInfo::STATUS_SMOOTH, "流畅", {39, 229, 74}},
                             {ServerPartitionInfo::STATUS_HOT, "火爆", {220, 60, 28}},
                             {ServerPartitionInfo::STATUS_NEW, "新服", {239, 182, 27}},
                             {ServerPartitionInfo::STATUS_MAINTAIN, "维护中", {204, 204, 204}},
                             {ServerPartitionInfo::STATUS_TESTING, "测试", {109, 182, 227}}};
// A status that is not in the table gets the first row, so the row for STATUS_SMOOTH has to stay
// in front.
const State& StateOf(int status) {
  for (const State& state : kStates)
    if (state.status == status) return state;
  return kStates[0];
}
}  // namespace

void ServiceItem::Init(const Rec<ServerPartitionInfo>& server, int64_t accountId) {
  servData = server;
  const State& state = StateOf(server->status);
  label_name->SetText(server->name);
  label_state->SetText(state.label);
  // The table counts to 255, the label to 1: 39, 229, 74 becomes about 0.15, 0.90, 0.29, with full
  // opacity.
  label_state->SetColour({state.colour / 255.f, 1});
  // GameTool::SetTeamLevel keeps it under the same key.
  ShowLevel(Preferences::GetString(AccountModel::SERVICE_TAG + server->name + "_" + std::to_string(accountId)));
}
// An empty level means that none was saved: the text is cleared and its background hidden with it.
void ServiceItem::ShowLevel(const std::string& level) {
  label_level->SetText(level.empty() ? "" : "Lv." + level);
  obj_lvBg->SetActive(!level.empty());
}
void ServiceItem::ShowPlayer(const std::string& name, int level) {
  ShowLevel(std::to_string(level));
  label_playerName->SetText(name);
  label_name->Object().SetLocalPosition(label_name->Object().LocalPosition() + glm::vec3(0, 9, 0));  // room below
}
