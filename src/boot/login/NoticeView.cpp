/*
 * Fills one window with either the announcements or a single fixed text. The NoticeManager calls
 * go through Open, which raises the panel, stores the close callback and sets the tabs.
 * Announcements come from LoginHelper's noticeInfos; the agreement and the policy come from its
 * text fields and are fetched when these are empty.
 */
#include "boot/login/NoticeView.h"

#include "boot/login/PrivacyView.h"
#include "engine/Content.h"
#include "engine/Texts.h"
#include "ui/UIManager.h"

COMPONENT(NoticeView);

// --- Opening

static NoticeView* Open(Callback<> onClose, bool announcements) {
  auto panel = UIManager::ShowPanel("Login/Prefab_Notice");
  auto view = panel ? panel->Get<NoticeView>() : nullptr;
  if (!view) return nullptr;
  UIManager::BringForward(*panel, UIManager::kObtainedDepth);
  view->OnClosePanel = onClose;
  view->ShowDefaultNotice(announcements);
  return view.get();
}
void NoticeManager::ShowNoticePanel(Callback<NoticeView&> afterLoad, Callback<> onClose) {
  // Set after Open has returned, so it counts on Start, which calls it, running later.
  if (auto* view = Open(onClose, true)) view->OnViewInited = afterLoad;
}
void NoticeManager::ShowProtocol(Callback<> onClose) {
  if (auto* view = Open(onClose, false)) view->ShowProtocol();
}
void NoticeManager::ShowPrivacy(Callback<> onClose) {
  if (auto* view = Open(onClose, false)) view->ShowPrivacy();
}
void NoticeManager::ShowAgeTips(Callback<> onClose) {
  if (auto* view = Open(onClose, false)) view->ShowAgeTips();
}

static Rec<NoticeInfo> NoticeOf(int type) {
  return LoginHelper->noticeInfos.Find([&](auto& info) { return info->type == type; });
}

// Tabs show as far as there is something behind them.
void NoticeView::ShowDefaultNotice(bool b) {
  constexpr float kNext = 66;
  defaultNotice = b;
  glm::vec3 place = leftButtons.at(0)->Object().LocalPosition();
  // Tabs and types run in step: the first tab stands for TYPE_NOTICE, each further one for the
  // next number. ShowTab relies on the same order.
  for (int type = NoticeInfo::TYPE_NOTICE; auto& tab : leftButtons) {
    const bool shows = b && NoticeOf(type++);
    tab->Object().SetActive(shows);
    if (!shows) continue;
    tab->Object().SetLocalPosition(place);
    // Only a tab that shows takes up room: if the second kind is missing, the third tab stands 66
    // below the first, not 132.
    place.y -= kNext;
  }
}

void NoticeView::Start() {
  // Skipped for the fixed texts, whose heading and content an announcement would replace.
  if (defaultNotice) ShowTab(NoticeInfo::TYPE_NOTICE);
  OnViewInited(*this);
}
void NoticeView::OnCloseNoticePanel() {
  OnClosePanel();
  Object().Destroy();
}

// --- Announcements

void NoticeView::ShowTab(int type) {
  // Noted even when there is no notice of this type, as GetProtocolData compares it after its
  // wait.
  selectedTab = type;
  for (auto& tab : leftButtons) tab->SetQuietly(false);
  auto notice = NoticeOf(type);
  if (!notice) return;
  ShowText(notice->title, notice->content);
  leftButtons.at(static_cast<size_t>(type - NoticeInfo::TYPE_NOTICE))->SetQuietly(true);
}
void NoticeView::OnClickNotice() { ShowTab(NoticeInfo::TYPE_NOTICE); }
void NoticeView::OnClickUpdateInfo() { ShowTab(NoticeInfo::TYPE_UPDATE_INFO); }
void NoticeView::OnClickOpenServer() { ShowTab(NoticeInfo::TYPE_NEW_SERVER); }
void NoticeView::OnClickMergeServer() { ShowTab(NoticeInfo::TYPE_MERGE_SERVER); }

// Announcements are written for light paper: their dark text becomes light here.
void NoticeView::ShowText(const std::string& heading, const std::string& content) {
  title->SetText(heading);
  labelContent->SetText(Texts::Replace(content, "2f2117", "F2E8C9"));
  scrollView->ResetPosition();
}

// --- Fixed texts

void NoticeView::ShowProtocol() { ShowFetched(NoticeInfo::TYPE_PROTOCAL, "用户协议", &AccountState::userProtocolBody); }
void NoticeView::ShowPrivacy() {
  ShowFetched(NoticeInfo::TYPE_PRIVACY, "隐私政策", &AccountState::privateProtocolBody);
}
void NoticeView::ShowAgeTips() {
  ShowTab(NoticeInfo::TYPE_AGE_TIPS);
  ShowText("适龄提示", Content::Read("texts/AgeTips.txt").value_or(""));
}

// The member pointer says which of the two texts is meant, so both share this path. A text that is
// already there shows without a request; otherwise the heading stands alone until the answer
// comes.
void NoticeView::ShowFetched(int type, const char* heading, std::string AccountState::* text) {
  ShowTab(type);
  if ((*LoginHelper).*text != "") return ShowText(heading, (*LoginHelper).*text);
  title->SetText(heading);
  StartRoutine(GetProtocolData(heading, text));
}
Routine NoticeView::GetProtocolData(const char* heading, std::string AccountState::* text) {
  const int asked = selectedTab;
  co_await PrivacyView::QueryProtocolInfos();
  // The player may have chosen another tab during the wait, and a failed request leaves the text
  // empty; in both cases the window stays as it is.
  if (asked == selectedTab && (*LoginHelper).*text != "") ShowText(heading, (*LoginHelper).*text);
}
