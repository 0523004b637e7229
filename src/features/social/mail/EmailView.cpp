#include "features/social/mail/EmailView.h"

#include "engine/Texts.h"
#include "entities/League.h"
#include "requests/ReqLeague.h"
#include "requests/ReqMail.h"
#include "state/DisplayHelper.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/FillGrid.h"
#include "ui/ScreenNamed.h"

SCREEN(EmailController, EmailView, PrefabAttr("Email/Prefab_Email", REMOTE, NEW), PARAM(clickType));

namespace {
constexpr int MaxItemCount = 50;
constexpr float kLook = 2;  // seconds between two looks at the red points

bool IsPay(const Mail& mail) {
  return mail.mailType == Mail::TYPE_REQUEST_PAY || mail.mailType == Mail::TYPE_REQUEST_PAY_REFUSE ||
         mail.mailType == Mail::TYPE_REQUEST_PAY_APPROVE;
}
bool IsShown(const Mail& mail) {
  return mail.mailType == Mail::TYPE_SYS || mail.mailType == Mail::TYPE_INVITE_JOIN_LEAGUE ||
         mail.mailType == Mail::TYPE_QUENNA;
}
std::string GetTime(int64_t ms) { return GameTool::GetNowTime(ms).Format("yyyy/MM/dd"); }
bool IsUnreadLoss(const PvpRecord& r) {
  return r.type == PvpRecord::TYPE_DEFEND && r.result == PvpRecord::RESULT_LOSE && !r.isDefenderRead;
}

// A row of either list.
class EmailMessage : public Component {
 public:
  FIELD(Sprite, back);
  FIELD(Sprite, icon);
  FIELD(Label, title);
  FIELD(Label, date);
  FIELD(SceneObject, award);
  FIELD(SceneObject, canRevenge);
  FIELD(SceneObject, aleadyRevenge);
  FIELD(SceneObject, redPoint);

  void Show(const Mail& mail, bool isOpen) {
    const bool has = !mail.awardlist.empty() && mail.mailType != Mail::TYPE_REQUEST_PAY;
    icon->SetName(mail.mailType == Mail::TYPE_QUENNA ? "quenna"
                  : mail.isRead                      ? "icon_mail_word"
                  : has                              ? "icon_mail_reward"
                                                     : "icon_mail");
    title->SetText(mail.title), date->SetText(GetTime(mail.sendTime));
    back->SetName(isOpen ? "row_on" : "row");
    Mark(has, false, false, !mail.isRead);
  }
  void Show(const PvpRecord& report) {
    const bool attack = report.type == PvpRecord::TYPE_ATTACK, lost = report.result == PvpRecord::RESULT_LOSE;
    icon->SetName(attack ? "icon_seize" : "icon_taken");
    title->SetText(std::string(attack ? "挑战" : "战斗") + (lost ? "失败" : "胜利"));
    date->SetText(GetTime(report.createTime));
    Mark(false, lost && report.revenge == PvpRecord::CAN_REVENGE, lost && report.revenge == PvpRecord::ALEADY_REVENGE,
         IsUnreadLoss(report));
  }

 private:
  void Mark(bool has, bool can, bool already, bool unread) {
    award->SetActive(has), canRevenge->SetActive(can), aleadyRevenge->SetActive(already), redPoint->SetActive(unread);
  }
};
}  // namespace

void EmailView::InitView() {
  CloseDetail();
  Invoke(&EmailView::UpdateRedPointInfo, 0, kLook);
}
void EmailView::InitData() { ReqMail().QueryList(On(this, &EmailView::GetMailListData)); }

void EmailView::GetMailListData(const List<Mail>& mails, const List<PvpRecord>& reports) {
  _mailList.clear(), _payList.clear();
  for (const Rec<Mail>& mail : mails)
    if (IsPay(*mail)) _payList.push_back(mail);
    else if (IsShown(*mail)) _mailList.push_back(mail);
  _robList = reports;
  std::ranges::sort(_mailList, {}, [](auto& mail) { return std::pair(mail->sendTime, mail->id); });
  std::ranges::sort(_payList, {}, [](auto& mail) { return std::pair(mail->sendTime, mail->id); });
  std::ranges::sort(_robList, {}, [](auto& report) { return std::pair(report->createTime, report->id); });
  auto& dots = UserInstance::instance->RedPoint;
  dots.hasNewMail = !!_mailList.Find([](auto& mail) { return !mail->isRead || !mail->awardlist.empty(); });
  dots.hasNewRobRcord = !!_robList.Find([](auto& report) { return IsUnreadLoss(*report); });
  toggleList[EmailController::PAY]->Object().SetActive(!_payList.empty());
  UpdateRedPointInfo();
  InitScrollViewByType();
}
void EmailView::UpdateRedPointInfo() {
  const bool on = UserInstance::instance->RedPoint.hasNewRobRcord;
  DisplayHelper::ShowRedPoint(&toggleList[EmailController::ROB]->Object(), on);
}

void EmailView::OnTab(const UiEvent& e) {
  if (!e.on) return;
  GetController()->clickType = Texts::ToInt(e.text);
  CloseDetail();
  InitScrollViewByType();
}

void EmailView::InitScrollViewByType() {
  const int type = GetController()->clickType;
  toggleList[static_cast<size_t>(type)]->SetQuietly(true);
  goBottomBar->SetActive(type == EmailController::EMAIL);
  if (type == EmailController::ROB) {
    List<PvpRecord> some = _robList;
    if (some.size() > MaxItemCount) some.resize(MaxItemCount);
    return FillGrid<EmailMessage>(
        grid, item, some,
        [this](EmailMessage& row, const Rec<PvpRecord>& report) {
          row.Show(*report);
          row.Object().Get<TapArea>()->onClick.Set(On(this, [this, report] { Open(report); }));
        },
        noEmail);
  }
  List<Mail> some = type == EmailController::PAY ? _payList : _mailList;
  if (some.size() > MaxItemCount) some.resize(MaxItemCount);
  GetAllBtn->SetEnabled(!some.empty()), DeleteAllBtn->SetEnabled(!some.empty());
  FillGrid<EmailMessage>(
      grid, item, some,
      [this](EmailMessage& row, const Rec<Mail>& mail) {
        row.Show(*mail, mail->id == opened);
        row.Object().Get<TapArea>()->onClick.Set(On(this, [this, mail] { Open(mail); }));
      },
      noEmail);
}

// --- What lies open

void EmailView::CloseDetail() {
  opened = 0;
  edm->Object().SetActive(false), robView->Object().SetActive(false), payView->Object().SetActive(false);
  nothingOpen->SetActive(true);
}

void EmailView::Open(const Rec<Mail>& mail) { ReqMail().Read(On(this, &EmailView::ShowOpened), mail->id); }
void EmailView::ShowOpened(const Rec<Mail>& mail) {
  if (!mail) return;
  if (mail->mailType == Mail::TYPE_INVITE_JOIN_LEAGUE) {
    auto invite = [id = mail->id](const Rec<League>& league) {
      if (league) ScreenNamed("JoinLeagueInfoController").With("league", league).With("emailId", id).AsWindow().Open();
    };
    return ReqLeague().QueryLeague(On(this, invite), Texts::ParseOr<int64_t>(mail->extraInfo, 0));
  }
  CloseDetail();
  opened = mail->id;
  nothingOpen->SetActive(false);
  if (IsPay(*mail)) payView->Init(mail, *this);
  else edm->InitView(mail, *this);
  InitData();
}

void EmailView::Open(const Rec<PvpRecord>& report) {
  auto show = [this, report](const Rec<PvpRecord>& read) {
    CloseDetail();
    nothingOpen->SetActive(false);
    robView->UpdatePanel(read ? read : report);
    InitData();
  };
  ReqMail().ReadPvpRecord(On(this, show), report->id);
}

// --- All at once

void EmailView::OnClickGetAll() {
  auto got = [this](const List<Award>& awards) {
    CloseDetail();
    if (!awards.empty()) ShowAwards(awards);
    InitData();
  };
  ReqMail().OneKeyReceiveAllAward(On(this, got));
}
void EmailView::OnClickDeleteAll() {
  auto gone = [this] { CloseDetail(), InitData(); };
  ReqMail().OneKeyDeleteAllEmail(On(this, gone));
}
