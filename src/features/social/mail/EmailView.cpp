/*
 * Shows mails, robbery reports and requests to pay as three tabs, with at most one entry open
 * beside the list. InitData asks for everything at once; GetMailListData splits the reply into
 * three lists, sets the red points and has the current tab drawn. A tap on a row calls Open, which
 * tells the server that the entry was read, fills the matching panel from the reply and asks for
 * the lists again, so that rows and dots follow. The field opened ties the marked row to the
 * panel.
 */
#include "features/social/mail/EmailView.h"

#include "engine/Texts.h"
#include "entities/League.h"
#include "features/league/JoinLeagueInfoController.h"
#include "requests/ReqLeague.h"
#include "requests/ReqMail.h"
#include "state/DisplayHelper.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/FillGrid.h"
#include "ui/Open.h"

SCREEN(EmailController, EmailView, PrefabAttr("Email/Prefab_Email", REMOTE, NEW));

namespace {
constexpr int MaxItemCount = 50;
constexpr float kLook = 2;  // seconds between two looks at the red points

bool IsPay(const Mail& mail) {
  return mail.mailType == Mail::TYPE_REQUEST_PAY || mail.mailType == Mail::TYPE_REQUEST_PAY_REFUSE ||
         mail.mailType == Mail::TYPE_REQUEST_PAY_APPROVE;
}
// A mail that is neither one of these types nor a pay type is dropped by GetMailListData and
// appears on no tab.
bool IsShown(const Mail& mail) {
  return mail.mailType == Mail::TYPE_SYS || mail.mailType == Mail::TYPE_INVITE_JOIN_LEAGUE ||
         mail.mailType == Mail::TYPE_QUENNA;
}
// What lies in a request to pay is what the friend wants paid, not something to take, so it does
// not count.
bool HoldsAwards(const Mail& mail) { return !mail.awardlist.empty() && mail.mailType != Mail::TYPE_REQUEST_PAY; }
bool IsUnread(const Rec<Mail>& mail) { return !mail->isRead; }
bool CallsForLook(const Rec<Mail>& mail) { return IsUnread(mail) || HoldsAwards(*mail); }
std::string GetTime(int64_t ms) { return GameTool::GetNowTime(ms).Format("yyyy/MM/dd"); }
bool IsUnreadLoss(const PvpRecord& r) {
  return r.type == PvpRecord::TYPE_DEFEND && r.result == PvpRecord::RESULT_LOSE && !r.isDefenderRead;
}

// A row of either list.
class EmailMessage : public Component {
 public:
  FIELD(Sprite, back);
  FIELD(Sprite, icon);
  FIELD(UITexture, quenna);  // in its place: the support has written
  FIELD(Label, title);
  FIELD(Label, date);
  FIELD(SceneObject, award);
  FIELD(SceneObject, canRevenge);
  FIELD(SceneObject, aleadyRevenge);
  FIELD(SceneObject, redPoint);

  void Show(const Mail& mail, bool isOpen) {
    const bool has = HoldsAwards(mail);
    // Being read wins over holding awards: a read mail with awards gets the plain icon, while Mark
    // still shows its award sign.
    icon->SetName(mail.isRead ? "icon_mail_word" : has ? "icon_mail_reward" : "icon_mail");
    const bool fromSupport = mail.mailType == Mail::TYPE_QUENNA;
    icon->Object().SetActive(!fromSupport), quenna->Object().SetActive(fromSupport);
    if (fromSupport) quenna->mainTextureLater(GameTool::GetHeadIconByItemId(kQuennasHead));
    title->SetText(mail.title), date->SetText(GetTime(mail.sendTime));
    Mark(isOpen, has, false, false, !mail.isRead);
  }
  void Show(const PvpRecord& report, bool isOpen) {
    const bool attack = report.type == PvpRecord::TYPE_ATTACK, lost = report.result == PvpRecord::RESULT_LOSE;
    icon->SetName(attack ? "icon_seize" : "icon_taken"), quenna->Object().SetActive(false);
    title->SetText(TitleOf(report));
    date->SetText(GetTime(report.createTime));
    Mark(isOpen, false, lost && report.revenge == PvpRecord::CAN_REVENGE,
         lost && report.revenge == PvpRecord::ALEADY_REVENGE, IsUnreadLoss(report));
  }

 private:
  void Mark(bool isOpen, bool has, bool can, bool already, bool unread) {
    back->SetName(isOpen ? "row_on" : "row");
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
  // The id settles equal times, so entries of the same moment keep their order from one reload to
  // the next.
  std::ranges::sort(_mailList, {}, [](auto& mail) { return std::pair(mail->sendTime, mail->id); });
  std::ranges::sort(_payList, {}, [](auto& mail) { return std::pair(mail->sendTime, mail->id); });
  std::ranges::sort(_robList, {}, [](auto& report) { return std::pair(report->createTime, report->id); });
  auto& dots = UserInstance::instance->RedPoint;
  dots.hasNewMail = _mailList.Find(&CallsForLook) || _payList.Find(&CallsForLook);
  dots.hasNewRobRcord = !!_robList.Find([](auto& report) { return IsUnreadLoss(*report); });
  SceneObject& pay = toggleList[EmailController::PAY]->Object();
  pay.SetActive(!_payList.empty());
  DisplayHelper::ShowRedPoint(&pay, !!_payList.Find(&IsUnread));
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
  // Sets opened back to 0 before the other list is drawn; otherwise a report whose id equals that
  // of the open mail would be marked as open.
  CloseDetail();
  InitScrollViewByType();
}

// Takes the list by value, so the cap shortens this copy alone; the dots and the two buttons still
// go by the full member lists.
template <class T>
void EmailView::Fill(List<T> some) {
  if (some.size() > MaxItemCount) some.resize(MaxItemCount);
  auto fill = [this](EmailMessage& row, const Rec<T>& one) {
    row.Show(*one, one->id == opened);
    // The handler keeps its own handle on the entry, as a reload refills the member lists. The
    // type of one picks the Open for mails or for reports.
    row.Object().template Get<TapArea>()->onClick.Set(On(this, [this, one] { Open(one); }));
  };
  FillGrid<EmailMessage>(grid, item, some, fill, noEmail);
  nothingOpen->SetActive(!opened && !some.empty());
}

void EmailView::InitScrollViewByType() {
  const int type = GetController()->clickType;
  // Read before the list is refilled and set again after it. A reload of the same tab keeps its
  // place, say 0.4; a change of tab, or the first draw with shown at -1, starts at 0.
  const float place =
      std::exchange(shown, type) == type ? list->Value() : 0;  // an opened letter stays under the finger
  toggleList[static_cast<size_t>(type)]->SetQuietly(true);
  constexpr const char* kTitles[] = {"邮件", "抢夺", "代付"};
  lbTitle->SetText(kTitles[type]);
  goBottomBar->SetActive(type == EmailController::EMAIL);
  // Both buttons go by the mails alone. If each mail still holds awards, only taking is enabled;
  // if none does, only deleting; a mixed box enables both.
  GetAllBtn->SetEnabled(!!_mailList.Find([](auto& mail) { return HoldsAwards(*mail); }));
  DeleteAllBtn->SetEnabled(!!_mailList.Find([](auto& mail) { return !HoldsAwards(*mail); }));
  if (type == EmailController::ROB) Fill(_robList);
  else Fill(type == EmailController::PAY ? _payList : _mailList);
  list->SetValue(place);
}

// --- What lies open

void EmailView::CloseDetail() {
  // Forgets the last tap as well, so its reply does not open a panel after the closing. The hint
  // that nothing is open stays off until Fill decides about it.
  opened = 0, newest.Forget();
  edm->Object().SetActive(false), robView->Object().SetActive(false), payView->Object().SetActive(false);
  nothingOpen->SetActive(false);
}

void EmailView::Open(const Rec<Mail>& mail) { ReqMail().Read(newest(On(this, &EmailView::ShowOpened)), mail->id); }
void EmailView::ShowOpened(const Rec<Mail>& mail) {
  if (!mail) return;
  if (mail->mailType == Mail::TYPE_INVITE_JOIN_LEAGUE) {
    auto invite = [id = mail->id](const Rec<League>& league) {
      // The leading :: is needed, since a plain Open in here would find the member functions. An
      // invitation opens the league's screen and leaves the panels as they are.
      if (league) ::Open<JoinLeagueInfoController>([&](auto& info) { info.league = league, info.emailId = id; });
    };
    return ReqLeague().QueryLeague(On(this, invite), Texts::ParseOr<int64_t>(mail->extraInfo, 0));
  }
  // Has to come before opened is set, because it resets it to 0.
  CloseDetail();
  opened = mail->id;
  if (IsPay(*mail)) payView->Init(mail, *this);
  else edm->InitView(mail, *this);
  InitData();
}

void EmailView::Open(const Rec<PvpRecord>& report) {
  auto show = [this, report](const Rec<PvpRecord>& read) {
    CloseDetail();
    opened = report->id;
    // If the reply carries no report, the one from the tapped row is shown.
    robView->UpdatePanel(read ? read : report);
    InitData();
  };
  ReqMail().ReadPvpRecord(newest(On(this, show)), report->id);
}

// --- All at once

void EmailView::OnClickGetAll() {
  auto got = [this](const List<Award>& awards) {
    // The open letter may be among those just emptied, so its panel is closed before the lists are
    // asked for again.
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
