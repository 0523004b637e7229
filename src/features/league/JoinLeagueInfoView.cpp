/*
 * Shows the league of an invitation and sends the player's answer to it. Both buttons pass on the
 * emailId of the controller and share Answered, which closes the window only when the reply
 * reports success; after a failure it stays open for another try. The controller's league must be
 * set before the screen opens, since InitView reads it at once.
 */
#include "entities/LeagueDyamicInfo.h"
#include "features/league/JoinLeagueInfoController.h"
#include "features/league/LeagueInfoMgr.h"
#include "requests/ReqLeagueInviteMgr.h"
#include "ui/View.h"

class JoinLeagueInfoView : public EasyBaseView<JoinLeagueInfoController> {
 public:
  FIELD(Label, nameLabel);
  FIELD(Label, ownerLabel);
  FIELD(Label, levelLabel);
  FIELD(Label, memberLabel);
  FIELD(Label, fightingLabel);
  FIELD(Label, sloganLabel);
  HANDLER(OnClickJoin);
  HANDLER(OnClickRefuse);
  void InitView() override;

 private:
  Callback<bool> Answered(const std::string& text);
};
SCREEN(JoinLeagueInfoController, JoinLeagueInfoView, Window, PrefabAttr("League/Prefab_JoinLeagueInfo", REMOTE));

void JoinLeagueInfoView::InitView() {
  const League& league = *GetController()->league;
  // These texts are written by players, so markup goes off before they are set; otherwise tags
  // typed into a name would change how it is drawn.
  for (Label* text : {nameLabel.get(), ownerLabel.get(), sloganLabel.get()}) text->SetMarkup(false);
  nameLabel->SetText(league.name), ownerLabel->SetText(league.gmName), sloganLabel->SetText(league.slogan);
  levelLabel->SetText("Lv" + std::to_string(league.level)), fightingLabel->SetText(std::to_string(league.fighting));
  memberLabel->SetText(LeagueInfoMgr::Members(league));
}

// The mail that brought the invitation is gone then, so its screen looks again.
Callback<bool> JoinLeagueInfoView::Answered(const std::string& text) {
  return On(this, [this, text](bool done) {
    if (!done) return;
    Dialog().Show(text);
    ClickBack();
  });
}
void JoinLeagueInfoView::OnClickJoin() {
  const Rec<League>& league = GetController()->league;
  const int from = UserInstance::instance->leagueDyamicInfo->joinLeagueLv;
  // The needed level itself is enough: with joinLeagueLv 10, a player of level 10 passes. Both
  // tests come before the request, so a refusal here costs no call.
  if (UserInstance::UserData()->level < from) return Dialog().Show(fmt::format("您的等级不足{}级，无法加入家族", from));
  if (LeagueInfoMgr::IsFull(*league)) return Toast("家族人数已满，无法加入家族!");
  ReqLeagueInviteMgr().JoinLeague(Answered("等待管理员审核中.."), league->id, UserInstance::UserData()->playerId,
                                  GetController()->emailId);
}
void JoinLeagueInfoView::OnClickRefuse() {
  ReqLeagueInviteMgr().RejectJoinLeague(Answered("已拒绝.."), UserInstance::UserData()->playerId,
                                        GetController()->emailId);
}
