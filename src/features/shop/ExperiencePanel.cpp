/*
 * Lets the player choose how long a role comes on trial and sends the choice. InitExperi must come
 * first, as it stores the card, the warning flag and the action that later steps use. Confirming
 * asks once more if a trial would be replaced, then Send makes the request and hides the panel
 * without waiting for the reply.
 */
#include "features/shop/ExperiencePanel.h"

#include "entities/FriendHelpInfo.h"
#include "entities/PlayerExtra.h"
#include "requests/ReqRole.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"

namespace {
COMPONENT(ExperiencePanel);

// She takes the place of the one who is on trial now.
void KeepHelper(const Rec<FriendHelpInfo>& helper) {
  if (!helper) return;
  List<FriendHelpInfo>& all = UserInstance::instance->playerExtra->helpList;
  // A lastTime above 0 marks a helper on trial. The first one found is overwritten in its place;
  // without one the new helper goes to the front.
  for (Rec<FriendHelpInfo>& other : all)
    if (other->lastTime > 0) return void(other = helper);
  all.insert(all.begin(), helper);
}
}  // namespace

void ExperiencePanel::InitExperi(const Rec<ExRoleCardConfig>& card, bool hasCards, Callback<> used) {
  card_ = card, hasCards_ = hasCards, used_ = std::move(used);
  Object().SetActive(true);
  // Three lengths are known, so there may be at most three times, and a head for each.
  const int days[] = {card->lastTime1, card->lastTime2, card->lastTime3};
  const std::string name = GameTool::GetNameByItemId(card->itemId);
  for (size_t i = 0; i < times.size(); ++i) {
    times[i]->SetText(fmt::format("{}天 {}", days[i], name));
    heads[i]->SetHeadIcon(card->roleId);
  }
}

void ExperiencePanel::OnClickConifrmButton() {
  if (!hasCards_) return Send();
  Dialog().Show("提示", "已经拥有了体验角色，使用后会替换替换之前的角色", "确认", "取消",
                On(this, &ExperiencePanel::Send), {});
}
void ExperiencePanel::Send() {
  // The request counts from 1: the second toggle has index 1 and sends 2. One toggle has to be on
  // for the number to name a length.
  const auto chosen = std::ranges::find_if(choices, [](auto& choice) { return choice->IsOn(); }) - choices.begin();
  ReqRole().RoleExperience(On(this, &KeepHelper, &ExperiencePanel::CallBack), card_->itemId,
                           static_cast<int>(chosen) + 1);
  OnClickCloseButton();
}
void ExperiencePanel::CallBack(const Rec<FriendHelpInfo>& helper) {
  // No helper means that the trial didn't start, so neither the message nor the caller's action
  // follows.
  if (!helper) return;
  Dialog().Show("使用成功，可以在助战界面中使用该体验角色了！");
  used_();
}
void ExperiencePanel::OnClickCloseButton() { Object().SetActive(false); }
