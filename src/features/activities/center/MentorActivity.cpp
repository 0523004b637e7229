/*
 * Serves a player both as a student, who binds to a teacher by code and takes awards for his
 * level, and as a teacher, who is paid by how many students have reached a level. Load fetches the
 * state, and InitInvitationPanel keeps it in playerMentorInfo for the other handlers and fills the
 * main panel. Claims pass through AfterAd and name the loader of their own list as the next step,
 * so rows and red points are worked out again. The teacher's awards are fetched at each click, the
 * ranking only until it has once arrived.
 */
#include "boot/platform/LoginStrategy.h"
#include "engine/Texts.h"
#include "engine/ui/InputField.h"
#include "entities/FullActivityInfo.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerMentorInfo.h"
#include "entities/SuperPlayerInfo.h"
#include "features/activities/ActivityItem.h"
#include "features/activities/ActivityPanel.h"
#include "features/activities/AwardPacks.h"
#include "requests/ReqInvitationCode.h"
#include "state/DisplayHelper.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "ui/Awards.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"

namespace {
constexpr int kGraduatesFrom = 50;  // the player's level from which a new student has something to take at once

// Who is new may enter a teacher's code: both are rewarded as he grows.
class MentorActivity : public ActivityPanel {
 public:
  // Without a teacher a code can be entered
  FIELD(SceneObject, InputInvitation);
  FIELD(Label, bindLabel);
  FIELD(InputField, codeInput);
  HANDLER(OnClickBtnConfirm);
  // With one
  FIELD(SceneObject, MyInvitationInfo);
  FIELD(Label, teacherName);
  FIELD(Button, notGetBtn);  // to the awards for growing up under him
  FIELD(SceneObject, getted);
  HANDLER(OnClickShowContact);
  HANDLER(OnClickShowTeacherAward);
  // As a teacher
  FIELD(Label, InvitationDescLabel);
  FIELD(SceneObject, InvitationAwardsGrid);
  FIELD(SceneObject, InvitationAwardItem);
  HANDLER(OnClickGetCode);
  HANDLER(OnClickShowInvitationedPanel);
  HANDLER(OnClickShowRank);
  HANDLER(OnClickShowRules);
  HANDLER(OnClickShowModifyContact);
  // What opens over it
  FIELD(SceneObject, InvitationedPanel);
  FIELD(SceneObject, InvitationedGrid);
  FIELD(SceneObject, InvitationedItem);
  FIELD(SceneObject, noStudents);
  FIELD(SceneObject, InvitationRankListPanel);
  FIELD(SceneObject, rankGrid);
  FIELD(SceneObject, RankItem);
  FIELD(SceneObject, TeacherAwardPanel);
  FIELD(SceneObject, TeacherAwardGrid);
  FIELD(SceneObject, TeacherAwardItem);
  FIELD(SceneObject, RulesPanel);
  FIELD(Label, RulesLabel);
  FIELD(SceneObject, ContactPanel);
  FIELD(InputField, ContactInput);
  HANDLER(OnClickModify);
  HANDLER(ClosePanels);

  void Open() override;

 private:
  void Load() { ReqInvitationCode().QueryMentorInfo(On(this, &MentorActivity::InitInvitationPanel)); }
  void InitInvitationPanel(const List<AwardPack>& awards, const Rec<PlayerMentorInfo>& info, int graduateUsers);
  void OnclickInvitationItem(int students);
  void LoadTeacherAwards();
  void SetTeacherAwardItem(const List<AwardPack>& awards);
  void OnClickGetAward(int level);
  void ShowInvitationRankPanel(const List<SuperPlayerInfo>& list);
  template <class Claim>
  void AfterAd(int type, Claim claim);
  // Null until the first reply, which is how Open knows that it still has to load.
  Rec<PlayerMentorInfo> playerMentorInfo;
  // Set when the ranking arrives and not at the click, so a query that brought nothing is sent
  // again next time.
  bool ranked_ = false;
};
COMPONENT(MentorActivity);

struct MentorPerson : Component {
  // Only the ranking sets this label; the list of students fills its rows without it.
  OPTIONAL(Label, Rank_Label);
  FIELD(Label, Name_Label);
  FIELD(Label, Level_Label);
};
COMPONENT(MentorPerson);

// Opening again does not ask the server again. Later changes come through Load, after binding or a
// claim.
void MentorActivity::Open() {
  if (!playerMentorInfo) Load();
}

void MentorActivity::InitInvitationPanel(const List<AwardPack>& awards, const Rec<PlayerMentorInfo>& info,
                                         int graduateUsers) {
  playerMentorInfo = info;
  InvitationDescLabel->SetText(info->code);
  const bool bound = !info->teacherName.empty();
  // Exactly one of the two blocks is visible: the teacher's details if there is a teacher's name,
  // else the field for a code.
  MyInvitationInfo->SetActive(bound), InputInvitation->SetActive(!bound);
  teacherName->SetText(info->teacherName);
  notGetBtn->Object().SetActive(!info->isLeaveSchool), getted->SetActive(info->isLeaveSchool);
  // This point is not worked out here but read from the shared state, which binding and the
  // teacher's award list write.
  DisplayHelper::ShowRedPoint(&notGetBtn->Object(), Points().haseGraduationRedPoint == 1);
  bindLabel->SetText(std::to_string(info->bindLevel) + "级前可以拜师");

  FillGrid<MentorPerson>(
      InvitationedGrid, InvitationedItem, info->superPlayerInfos,
      [](MentorPerson& row, const Rec<SuperPlayerInfo>& student) {
        row.Name_Label->SetText(student->name);
        row.Level_Label->SetText(std::to_string(student->level) + "级");
      },
      noStudents);
  const std::string level = std::to_string(info->conditonLevel);
  // The pack's id is the number of students needed. With id 3, a condition level of 40 and 2
  // graduates, the row asks for 3 students at level 40 and shows the progress 2 / 3.
  FillGrid<ActivityItem>(InvitationAwardsGrid, InvitationAwardItem, awards,
                         [&](ActivityItem& row, const Rec<AwardPack>& pack) {
                           const std::string number = std::to_string(pack->id);
                           row.InitItem(number + "个徒弟达到" + level + "级", "领取", "领取", pack,
                                        On(this, &MentorActivity::OnclickInvitationItem));
                           row.progressText->SetText("进度： " + std::to_string(graduateUsers) + " / " + number);
                         });
  const bool any = AwardPacks::AnyToTake(awards);
  Points().hasInvitationAward = any;
  // The same answer is kept twice, as a red point and as the text "1" or "0" in the activity info,
  // so both have to change together.
  UserInstance::instance->playerExtra->fullActivityInfo->canReceiveInviteAward = any ? "1" : "0";
}

// --- Awards

template <class Claim>
void MentorActivity::AfterAd(int type, Claim claim) {
  // The claim may run long after this call has returned, so it must hold its values by copy, as
  // the callers' lambdas do.
  if (ADPlayHelper::IsOpen()) ADPlayHelper::CallPlayAD(type, On(this, claim));
  else claim();
}

void MentorActivity::OnclickInvitationItem(int students) {
  AfterAd(AdConfig::TYPE_INVITATION_AWARD_AD, [this, students] {
    ReqInvitationCode().ReceiveStudentFinishAwards(Claimed(this, &MentorActivity::Load), students);
  });
}

void MentorActivity::OnClickShowTeacherAward() { LoadTeacherAwards(); }
void MentorActivity::LoadTeacherAwards() {
  ReqInvitationCode().QueryFinishGraduationAwards(On(this, &MentorActivity::SetTeacherAwardItem));
}
void MentorActivity::SetTeacherAwardItem(const List<AwardPack>& awards) {
  // Without a teacher the status that came is overruled: the rows can be looked at, but none is
  // ready to take and no red point is lit.
  if (playerMentorInfo->teacherName.empty())
    for (const Rec<AwardPack>& pack : awards) pack->status = Award::CANNOT_GET;
  FillGrid<ActivityItem>(TeacherAwardGrid, TeacherAwardItem, awards,
                         [this](ActivityItem& row, const Rec<AwardPack>& pack) {
                           // Here the threshold is in pack->extra and not in the id, so the level
                           // is captured for the claim.
                           const int level = Texts::ToInt(pack->extra);
                           row.InitItem("在你的师父指导下达到" + pack->extra + "级即可领取以下奖励", "领取", "未达成",
                                        pack, On(this, [this, level] { OnClickGetAward(level); }));
                         });
  TeacherAwardPanel->SetActive(true);
  const bool any = AwardPacks::AnyToTake(awards);
  // True when no pack is found that is still to be taken, and so for an empty list too. The button
  // then gives way to the mark that all is received.
  const bool all = !awards.Find([](auto& pack) { return pack->status != Award::ALEADY_GET; });
  Points().haseGraduationRedPoint = any;
  DisplayHelper::ShowRedPoint(&notGetBtn->Object(), any);
  notGetBtn->Object().SetActive(!all), getted->SetActive(all);
}
void MentorActivity::OnClickGetAward(int level) {
  AfterAd(AdConfig::TYPE_TEACHER_AWARD_AD, [this, level] {
    ReqInvitationCode().GetFinishGraduationAwards(Claimed(this, &MentorActivity::LoadTeacherAwards), level);
  });
}

// --- Teacher and students

void MentorActivity::OnClickBtnConfirm() {
  if (codeInput->Text().empty()) return Toast("邀请码不能为空！");
  // Runs on the reply to the binding. The graduation point has to be set before Load has redrawn
  // the panel, which reads it. At level 50 it is lit, at 49 it stays as it was.
  auto bound = [](const std::string&) {
    Points().hasTeacherRedPoint = 0;
    if (UserInstance::UserData()->level >= kGraduatesFrom) Points().haseGraduationRedPoint = 1;
  };
  ReqInvitationCode().BindTeacher(On(this, bound, &MentorActivity::Load), Global->DeviceId, codeInput->Text());
}

// The list was filled together with the main panel, so it needs no request of its own.
void MentorActivity::OnClickShowInvitationedPanel() { InvitationedPanel->SetActive(true); }

void MentorActivity::OnClickShowRank() {
  // The panel opens before the reply, and its rows follow when the ranking comes.
  InvitationRankListPanel->SetActive(true);
  if (!ranked_) ReqInvitationCode().QueryTeacherRank(On(this, &MentorActivity::ShowInvitationRankPanel));
}
void MentorActivity::ShowInvitationRankPanel(const List<SuperPlayerInfo>& list) {
  ranked_ = true;
  FillGrid<MentorPerson>(rankGrid, RankItem, list, [](MentorPerson& row, const Rec<SuperPlayerInfo>& teacher, int i) {
    // The index starts at 0 and the ranks at 1. The order is the one in which the list came.
    row.Rank_Label->SetText(i + 1);
    row.Name_Label->SetText(teacher->name);
    row.Level_Label->SetText(teacher->extral);
  });
}

// --- Texts

void MentorActivity::OnClickShowRules() {
  // The label's own text is the template. Once [code] has been replaced it is gone, so further
  // clicks leave the text as it is.
  RulesLabel->SetText(Texts::Replace(RulesLabel->Text(), "[code]", "[ff0000]" + playerMentorInfo->code + "[-]"));
  RulesPanel->SetActive(true);
}
void MentorActivity::OnClickGetCode() {
  LoginStrategy::Current().copy(playerMentorInfo->code);
  Dialog().Show("邀请码复制成功，快去邀请徒弟吧");
}
void MentorActivity::OnClickShowContact() {
  ReqInvitationCode().GetTeacherContactContent(
      On(this, [](const std::string& text) { Dialog().Show("联系师父", text, Callback<>()); }));
}
void MentorActivity::OnClickShowModifyContact() {
  // The panel opens only after the saved text has come, so the player edits that and not an empty
  // field.
  ReqInvitationCode().GetContactContent(On(this, [this](const std::string& text) {
    ContactInput->SetText(text);
    ContactPanel->SetActive(true);
  }));
}
void MentorActivity::OnClickModify() {
  const std::string& text = ContactInput->Text();
  // Trimming serves only this test for blanks; the text is sent as it was typed.
  if (Texts::Trim(text).empty()) return Toast("宣言不能为空,请输入新的宣言!");
  if (GameTool::checkSpecialWord(text)) return Toast("宣言中有非法内容,请重新输入!");
  ReqInvitationCode().SetContactContent(On(this, [](bool saved) { Toast(saved ? "修改成功" : "修改失败"); }), text);
}
void MentorActivity::ClosePanels() {
  // One handler closes whichever panel is open. A new panel over this one has to be added to the
  // list to be closed with them.
  for (auto* panel : {&InvitationedPanel, &InvitationRankListPanel, &TeacherAwardPanel, &RulesPanel, &ContactPanel})
    (*panel)->SetActive(false);
}
}  // namespace
