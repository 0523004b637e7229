/*
 * Drives the one chat window and the controller through which others reach it. Opening, changing a
 * tab and reloading all end in initPanelViewInfo, which shows the kept lines of the selected panel
 * or asks the server for them. Pushed lines are already stored in ChatMsgMgr when they arrive
 * here, so a line that isn't on the screen can be left out. Sending checks the text and the pause
 * of the panel, hands the text to the channel's request and starts the next pause. The pauses are
 * kept outside the window, by panel.
 */
#include <map>

#include "boot/platform/Browser.h"
#include "boot/platform/WeChat.h"
#include "boot/platform/WxCustomerService.h"
#include "engine/Clock.h"
#include "engine/Preferences.h"
#include "engine/Texts.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/ScrollView.h"
#include "entities/MoudleSwitch.h"
#include "entities/Player.h"
#include "features/social/chat/ChatController.h"
#include "features/social/chat/ChatMsgMgr.h"
#include "features/social/chat/ChatRows.h"
#include "features/social/chat/ChatSidePanel.h"
#include "hub/HubHooks.h"
#include "hub/UIMainGameTeam.h"
#include "requests/ReqMoudleSwitch.h"
#include "requests/ReqZubChat.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/Countdown.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/Replies.h"

// Two areas serve four panels: publics for the world and the league, privates for partners and
// support. Which one is active also decides into which table the rows go, so it must be set before
// lines are shown.
class ChatView : public EasySmallView {
 public:
  FIELD(Grid, tabs);
  FIELDS(Toggle, topButtons);  // each stands for the panel of its parameter
  FIELD(SceneObject, privateDot);
  FIELD(SceneObject, publics);
  FIELD(ScrollView, scrollView);
  FIELD(Table, grid);
  FIELD(SceneObject, privates);
  FIELD(ScrollView, privateScrollView);
  FIELD(Table, privateGrid);
  FIELD(Grid, chatUserGrid);
  FIELD(Label, noChatPanel);
  FIELD(SceneObject, otherChatItemSmall);
  FIELD(SceneObject, chatUserItem);
  FIELD(SceneObject, concatBtn);
  FIELD(SceneObject, speaking);
  FIELD(InputField, textInput);
  FIELD(SceneObject, waiting);  // in its place, until one may speak again
  FIELD(Label, wait);
  FIELD(EmotionUserSpeakerView, sidePanel);

  Callback<> AfterCloseHide;
  void InitStart(int panel, const Rec<ChatInfo>& partner, const List<ChatInfo>& lines);
  void initPanelViewInfo();
  void AskAgain();
  void pushAddNewChatMsg(const Rec<ChatInfo>& line);
  void HeardPrivately(const Rec<ChatInfo>& line);

  HANDLER(OnTab, const UiEvent& e);
  HANDLER(DoSendMessage);
  HANDLER(ClickSupport);
  HANDLER(Out);

 private:
  // Invitations appear in the world's panel. For the rest the type of a line is compared directly
  // with a panel, so both enums have to keep the same numbers.
  int PanelOf(const ChatInfo& line) const {
    return line.type == ChatInfo::CHAT_TYPE_LEAGUE_INVITE ? ChatController::World : line.type;
  }
  void Show(const List<ChatInfo>& lines);
  void ShowEmpty(const char* text);  // none: somebody has spoken
  void AddRow(Table& to, const Rec<ChatInfo>& line);
  void ToEnd();
  void TakePublic(List<ChatInfo>& kept, const List<ChatInfo>& lines);
  void initPrivateChatRecordInfos(const List<ChatInfo>& heads, const List<ChatInfo>& lines);
  Ref<PrivateChatHeadItem> AddHead(const ChatInfo& partner);
  Ref<PrivateChatHeadItem> HeadOf(int64_t playerId) const;
  void ChooseChatPlayer(int64_t playerId);
  void Look(int64_t partner);
  void ShowDots();
  void initSupport();
  void Send(int chatType, const std::string& text);
  bool isSendMessageTips(const std::string& text);
  bool DoLocalCmd(const std::string& text);
  void ShowCountdown();
  void LetSpeak(bool may);
  void WaitFor(int panel, double seconds);
  void ClickReport(const Rec<ChatInfo>& line);

  int selectedPanel = ChatController::World;
  int64_t chattingPlayerId = 0;  // with whom the player talks
  int64_t stayWith = 0;          // who that was before the partners were asked for again
  // The partner to open on; used once, when the private panel has its reply, and then cleared.
  Rec<ChatInfo> privateChatInfo;
  // What the partner above has said; of no use without him.
  List<ChatInfo> outerChatInfos;
  std::string support;  // its page
  // Wraps the callbacks of queries whose reply fills a panel.
  Newest newest;
};
POPUP(ChatView, AppearEffect(MOVE, false));

namespace {
struct Cooldown {
  int panel;
  double seconds;
};
// Support is missing here, as nothing is sent from its panel.
constexpr Cooldown kCooldowns[] = {
    {ChatController::World, 10}, {ChatController::League, 3}, {ChatController::Private, 3}};
constexpr double kGrace = 1;  // seconds after the countdown in which one is still too fast
constexpr size_t kMostRows = 50;
constexpr int kSupport = 1, kSupportHead = 19, kLeagueFromLevel = 30;

PerLogin<std::map<int, double>> mayNotSpeakUntil;  // by panel, in Clock::Real()
// Negative once the pause is over. A panel without an entry starts from 0, which the clock has
// left behind.
double Left(int panel) { return (*mayNotSpeakUntil)[panel] - Clock::Real(); }

ChatMsgMgr& Chats() { return *ChatMsgMgr::chatMsgMgr; }
bool ByTime(const Rec<ChatInfo>& a, const Rec<ChatInfo>& b) { return a->time < b->time; }

// The window outlives its closing, so it must also be active to count as open.
ChatView* Open() {
  const Ref<ChatView>& view = ChatController::instance().goView;
  return view && view->Object().Active() ? view.get() : nullptr;
}
[[maybe_unused]] const bool registered = HubHooks::OpenChat.Set([] {
  HubHooks::ShowClubButton(false);
  ChatController::instance().ShowView(ChatController::World, [] { HubHooks::ShowClubButton(true); });
  return true;
});
}  // namespace

// --- The controller

ChatController& ChatController::instance() {
  // Made at the first call and kept in a PerLogin, like the pauses above.
  static PerLogin<Rec<ChatController>> only;
  if (!*only) *only = New<ChatController>();
  return **only;
}
void ChatController::ShowView(int panel, Callback<> AfterCloseHide) {
  // Else the partner of an earlier ShowPartner would come up again.
  partner_ = nullptr, lines_ = {};
  Open(panel, std::move(AfterCloseHide));
}
void ChatController::ShowPartner(const Rec<ChatInfo>& headChatInfo, const List<ChatInfo>& chatInfo) {
  partner_ = headChatInfo, lines_ = chatInfo;
  Open(Private, {});
}
void ChatController::Open(int panel, Callback<> AfterCloseHide) {
  // The partner and the lines are read when the window is there, not when it was asked for, so the
  // latest call decides them.
  auto show = [this, panel, AfterCloseHide](const Ref<ChatView>& view) {
    if (AfterCloseHide) view->AfterCloseHide = AfterCloseHide;
    ShowWindow();
    view->InitStart(panel, partner_, lines_);
  };
  if (goView) return show(goView);
  CreateViewAysc("GameView/Prefab_Chat", On(this, show));
}
void ChatController::Reload() {
  // The colons are needed: inside the class, Open means the method with two parameters.
  if (ChatView* view = ::Open()) view->AskAgain();
}
void ChatController::Heard(const Rec<ChatInfo>& line) {
  if (ChatView* view = ::Open()) view->pushAddNewChatMsg(line);
}
void ChatController::HeardPrivately(const Rec<ChatInfo>& line) {
  if (ChatView* view = ::Open()) view->HeardPrivately(line);
}

// --- Panels

void ChatView::InitStart(int panel, const Rec<ChatInfo>& partner, const List<ChatInfo>& lines) {
  privateChatInfo = partner, outerChatInfos = lines;
  UserInstance::instance->RedPoint.hasNewGlobalTalk = false;
  const Player& me = *UserInstance::UserData()->player;
  // The league's tab needs level 30 and a league. It is hidden before the tabs are placed, so that
  // no gap remains.
  for (auto& tab : topButtons)
    if (Texts::ToInt(tab->param) == ChatController::League)
      tab->Object().Parent()->SetActive(me.level >= kLeagueFromLevel && me.leagueId != 0);
  tabs->Reposition();
  // Must come before the panel is filled, or the lines of a former league would be shown.
  Chats().EnterLeague(me.leagueId);
  sidePanel->sendEmote = On(this, [this](const std::string& name) { Send(ChatInfo::CHAT_CONTENT_TYPE_MOTION, name); });
  selectedPanel = panel;
  initPanelViewInfo();
}

void ChatView::OnTab(const UiEvent& e) {
  const int panel = Texts::ToInt(e.text);
  // The tab that goes off reports too, and the selected one needs no second loading.
  if (!e.on || panel == selectedPanel) return;
  selectedPanel = panel;
  initPanelViewInfo();
}

void ChatView::AskAgain() {
  // Filling the private panel resets chattingPlayerId, so the partner is remembered here to be
  // chosen again.
  stayWith = chattingPlayerId;
  initPanelViewInfo();
  sidePanel->ShieldedChanged();
}

void ChatView::initPanelViewInfo() {
  for (auto& tab : topButtons) tab->SetQuietly(Texts::ToInt(tab->param) == selectedPanel);
  const bool isPublic = selectedPanel == ChatController::World || selectedPanel == ChatController::League;
  publics->SetActive(isPublic), privates->SetActive(!isPublic);
  ShowEmpty(nullptr), concatBtn->SetActive(false);
  speaking->SetActive(selectedPanel != ChatController::Support);
  ShowCountdown(), ShowDots();
  // A late reply must not fill the panel that is shown now, since Show draws into whichever table
  // is active.
  newest.Forget();
  switch (selectedPanel) {
    case ChatController::World:
      // With 11 kept lines nothing is asked; with 10 the server is, as these may be just what was
      // pushed.
      if (Chats().worldChatInfos.size() > ChatMsgMgr::MIN_RECORDS)
        return TakePublic(Chats().worldChatInfos, Chats().worldChatInfos);
      return ReqZubChat().QueryChatWordRecords(
          newest(On(this, [this](const List<ChatInfo>& lines) { TakePublic(Chats().worldChatInfos, lines); })));
    case ChatController::League:
      if (Chats().leagueChatInfos.size() > ChatMsgMgr::MIN_RECORDS)
        return TakePublic(Chats().leagueChatInfos, Chats().leagueChatInfos);
      return ReqZubChat().QueryChatLeagueIdRecords(
          newest(On(this, [this](const List<ChatInfo>& lines) { TakePublic(Chats().leagueChatInfos, lines); })));
    case ChatController::Private:
      // Partners are asked for at every visit, because the kept conversations hold neither their
      // pictures nor those who wrote before the login.
      return ReqZubChat().QueryChatPrivateRecords(newest(On(this, &ChatView::initPrivateChatRecordInfos)));
    default: return initSupport();
  }
}

void ChatView::TakePublic(List<ChatInfo>& kept, const List<ChatInfo>& lines) {
  // Both may be the same list, when the kept lines are enough.
  kept = lines;
  std::ranges::sort(kept, ByTime);
  Show(kept);
}

// --- Lines

void ChatView::Show(const List<ChatInfo>& lines) {
  Table& to = publics->ActiveSelf() ? *grid : *privateGrid;
  to.Object().DestroyChildren();
  for (const Rec<ChatInfo>& line : lines)
    if (PanelOf(*line) == selectedPanel) AddRow(to, line);
  // In the private area the notice speaks of missing partners, so an empty conversation leaves it
  // alone.
  if (publics->ActiveSelf()) ShowEmpty(to.Object().Children().empty() ? "还没有人说话，来打个招呼吧" : nullptr);
  ToEnd();
}
void ChatView::ShowEmpty(const char* text) {
  noChatPanel->Object().SetActive(text != nullptr);
  if (text) noChatPanel->SetText(text);
}
void ChatView::AddRow(Table& to, const Rec<ChatInfo>& line) {
  auto row = otherChatItemSmall->Clone(&to.Object())->Get<ChatInfoItem>();
  row->Object().SetActive(true);
  row->onReport = On(this, &ChatView::ClickReport);
  row->initChatInfo(line);
}
void ChatView::ToEnd() {
  const bool isPublic = publics->ActiveSelf();
  (isPublic ? *grid : *privateGrid).Reposition();
  (isPublic ? scrollView : privateScrollView)->SetValue(1);
}

void ChatView::pushAddNewChatMsg(const Rec<ChatInfo>& line) {
  // The line is kept in ChatMsgMgr and appears when its panel is opened.
  if (PanelOf(*line) != selectedPanel) return;
  const bool isPublic = publics->ActiveSelf();
  // A private line also counts only for the partner on the screen, whether he or the player wrote
  // it.
  if (!isPublic && ChatMsgMgr::PartnerOf(*line) != chattingPlayerId) return;
  Table& to = isPublic ? *grid : *privateGrid;
  // With 51 rows the oldest goes before the new one comes, so pushes don't let the table grow
  // beyond that.
  if (auto rows = to.Object().Children(); rows.size() > kMostRows) rows.front()->Destroy();
  AddRow(to, line);
  ShowEmpty(nullptr);
  ToEnd();
}

void ChatView::ClickReport(const Rec<ChatInfo>& line) {
  auto told = [](bool done) { Toast(done ? "系统已收到您的举报信息，感谢您的反馈" : "举报失败"); };
  // The server is told the line by its speaker and time.
  auto report = [this, line, told] { ReqZubChat().ReportChat(On(this, told), line->playerId, line->time); };
  Dialog().Show("提示", "是否举报该聊天发言？", On(this, report), {});
}

// --- Partners

Ref<PrivateChatHeadItem> ChatView::AddHead(const ChatInfo& partner) {
  auto head = chatUserItem->Clone(&chatUserGrid->Object())->Get<PrivateChatHeadItem>();
  head->Object().SetActive(true);
  head->initChatHeadItem(partner);
  head->SetSelect(false);
  // Support's head has no conversation to choose.
  if (partner.playerId != kSupport)
    head->Object().Get<TapArea>()->onClick.Set(On(this, [this, id = partner.playerId] { ChooseChatPlayer(id); }));
  return head;
}
Ref<PrivateChatHeadItem> ChatView::HeadOf(int64_t playerId) const {
  // Gives none if the player has no head, which callers use as a test.
  for (auto& object : chatUserGrid->Shown())
    if (auto head = object->Get<PrivateChatHeadItem>(); head && head->playerId == playerId) return head;
  return {};
}

// Fills the private panel from the server's reply: the partners, and the lines of the one who
// comes first. A partner handed in by ShowPartner goes before them all and brings his own lines.
// After a reload the partner from before is chosen again if he still has a head.
void ChatView::initPrivateChatRecordInfos(const List<ChatInfo>& partners, const List<ChatInfo>& lines) {
  chatUserGrid->Object().DestroyChildren(), privateGrid->Object().DestroyChildren();
  List<ChatInfo> heads = partners, shown = lines;
  std::ranges::sort(heads, std::greater(), [](auto& head) { return head->time; });
  if (Rec<ChatInfo> first = std::exchange(privateChatInfo, nullptr)) {
    // He may be among the server's partners already and would have two heads.
    heads.RemoveIf([&](auto& head) { return head->playerId == first->playerId; });
    heads.insert(heads.begin(), first);
    shown = outerChatInfos;
  }
  // Set before the early return, as sending is refused while nobody is chosen, and
  // ChooseChatPlayer would ignore the partner who is already set.
  chattingPlayerId = 0;
  const int64_t before = std::exchange(stayWith, 0);
  if (heads.empty()) return ShowEmpty("还没有私聊对象，去认识新朋友吧");
  for (const Rec<ChatInfo>& head : heads) AddHead(*head);
  chatUserGrid->Reposition();
  const int64_t latest = heads[0]->playerId;
  Chats().SetPrivateChats(latest, shown);
  // If 9 comes first and the player talked with 4, the lines are stored for 9 and 4 is opened.
  if (before != latest && HeadOf(before)) return ChooseChatPlayer(before);
  Look(latest);
  Show(Chats().GetPrivateChats(chattingPlayerId));
}

void ChatView::Look(int64_t partner) {
  chattingPlayerId = partner;
  // The partner must have a head by now. The former one is deselected by the caller.
  HeadOf(partner)->SetSelect(true);
  Chats().unread.erase(partner);
  ShowDots();
}
void ChatView::ShowDots() {
  const std::set<int64_t>& unread = Chats().unread;
  privateDot->SetActive(!unread.empty());
  for (auto& object : chatUserGrid->Shown())
    if (auto head = object->Get<PrivateChatHeadItem>()) head->SetRedPoint(unread.contains(head->playerId));
}

void ChatView::ChooseChatPlayer(int64_t playerId) {
  // Another tap on the same head would only load the lines again.
  if (playerId == chattingPlayerId) return;
  if (auto old = HeadOf(chattingPlayerId)) old->SetSelect(false);
  Look(playerId);
  const List<ChatInfo> known = Chats().GetPrivateChats(playerId);
  // What is known is shown at once, and again when the history has been merged into it.
  Show(known);
  if (known.size() > ChatMsgMgr::MIN_RECORDS) return;  // else they may be no more than what was just pushed
  auto take = [playerId](const List<ChatInfo>& lines) { Chats().SetPrivateChats(playerId, lines); };
  auto show = [this, playerId] { Show(Chats().GetPrivateChats(playerId)); };
  // If the player has gone on to another partner, this reply must not be drawn over his lines.
  ReqZubChat().QueryChatPrivateRecord(newest(On(this, take, show)), playerId);
}

void ChatView::HeardPrivately(const Rec<ChatInfo>& line) {
  if (selectedPanel == ChatController::Private) {
    Ref<PrivateChatHeadItem> head = HeadOf(line->playerId);
    // Somebody new has written; with him the notice that there are no partners goes.
    if (!head) head = AddHead(*line), ShowEmpty(nullptr);
    // The latest speaker moves to the top, in the order in which the reply is sorted.
    head->Object().SetSiblingIndex(0);
    chatUserGrid->Reposition();
    // What is said by the partner on the screen counts as read.
    if (line->playerId == chattingPlayerId) Chats().unread.erase(chattingPlayerId);
  }
  // Also while another panel is shown, for the dot on the private tab.
  ShowDots();
}

// --- Support

void ChatView::initSupport() {
  chatUserGrid->Object().DestroyChildren(), privateGrid->Object().DestroyChildren();
  ChatInfo quenna;
  quenna.name = "Quenna姐姐", quenna.headId = kSupportHead, quenna.playerId = kSupport;
  AddHead(quenna);
  chatUserGrid->Reposition();
  auto show = [this](const Rec<MoudleSwitch>& contact) {
    // Without a contact the button stays hidden and the page is empty.
    concatBtn->SetActive(contact && contact->display == 1);
    support = contact ? contact->url : "";
  };
  ReqMoudleSwitch().QueryMoudleSwitch(newest(On(this, show)), MoudleSwitch::SWITCH_联系客服_ID);
}
void ChatView::ClickSupport() {
  const WeChat& there = WeChat::Current();
  // The exact type is compared, since a derived one is a WeChat as well.
  if (typeid(there) == typeid(WeChat)) return Browser::Open(support);  // outside the mini-game nobody talks
  WxCustomerService::WeChatCustomerServiceForHelp();
}

// --- Speaking

void ChatView::DoSendMessage() { Send(ChatInfo::CHAT_CONTENT_TYPE_CONTENT, textInput->Text()); }

void ChatView::Send(int chatType, const std::string& said) {
  if (!isSendMessageTips(said)) return;
  const std::string text = GameTool::getSpecialText(said);
  // The line stays in the field until the server has taken it, and without that one may speak again at once.
  auto taken = [this, said](bool) {
    // Compared with the text as it was typed. If the player has written something else meanwhile,
    // or has sent a feeling, the field is left alone.
    if (textInput->Text() == said) textInput->SetText("");
  };
  // A refusal ends the pause early. The panel is remembered, as the player may have changed it.
  // Minus 2 is needed because Left has to be at most -1: with 0 the next line would still be too
  // fast for a second.
  ReqZubChat request(WhenRefused(On(this, [this, panel = selectedPanel] { WaitFor(panel, -2 * kGrace); })));
  if (selectedPanel == ChatController::League) request.SendChatForLeagueId(On(this, taken), chatType, text);
  else if (selectedPanel == ChatController::World) request.SendChatForWorld(On(this, taken), chatType, text);
  else if (DoLocalCmd(text)) taken(true);
  else request.SendChatForPrivate(On(this, taken), chattingPlayerId, chatType, text);
  // The pause starts with the sending, not with the reply, so a second line can't slip out in
  // between.
  for (const Cooldown& cooldown : kCooldowns)
    if (cooldown.panel == selectedPanel) WaitFor(selectedPanel, cooldown.seconds);
}
void ChatView::WaitFor(int panel, double seconds) {
  (*mayNotSpeakUntil)[panel] = Clock::Real() + seconds;
  // Shows the pause of the selected panel, which needn't be the one that was just changed.
  ShowCountdown();
}

bool ChatView::isSendMessageTips(const std::string& text) {
  auto no = [](const std::string& why) { return Toast(why), false; };
  if (Texts::Trim(text).empty()) return no("发送内容为空，请确认后再试");
  // Comes before the level, the partner and the pause are checked, so that support can help a
  // player who may not talk yet.
  if (selectedPanel == ChatController::Private && text.starts_with("$$$")) return true;
  if (selectedPanel == ChatController::Support) return false;
  const int needed = GameTool::GetFuncMallDataByKey("CANTALK");
  if (UserInstance::UserData()->level < needed) return no(std::to_string(needed) + "级才能发送聊天信息哦");
  if (selectedPanel == ChatController::Private && chattingPlayerId < 1) return no("您还没有私聊对象哦！");
  // After a line at 100 in the world the countdown ends at 110, and the next one is accepted from
  // 111.
  if (Left(selectedPanel) > -kGrace) return no("说话速度太快了哟");
  return true;
}

// What support may have a player say in a private line, to help him with his device.
bool ChatView::DoLocalCmd(const std::string& text) {
  // True means that the text was a command and is not sent on, even if its values are missing or
  // unreadable.
  const std::vector<std::string> parts = Texts::Split(text, ",");
  if (text.starts_with("$$$graphic")) {
    if (parts.size() > 1)
      if (auto level = Texts::Parse<int>(parts[1]))
        Preferences::SetInt("graphicSetting", *level), GameTool::LoadGraphicSetting(-1);
    return true;
  }
  if (!text.starts_with("$$$bg")) return false;
  if (parts.size() < 3) return true;
  auto scale = [&](size_t part) {
    const float value = Texts::ParseOr<float>(parts[part], 0);
    // "$$$bg,1.2,5" gives 1.2 and 0: what lies outside 0 to 3 or is no number becomes 0.
    return value < 0 || value > 3 ? 0 : value;
  };
  GameTool::SetMainBgScaleData(scale(1), scale(2));
  // The hub's stage may not be there; the values are set in any case.
  if (auto stage = UIMainGameTeam::Instance()) stage->ReloadScale();
  return true;
}

void ChatView::ShowCountdown() {
  const double left = Left(selectedPanel);
  // The label is shared by the panels, so the countdown of the former one has to stop before this
  // one writes to it.
  Countdown::Stop(wait);
  LetSpeak(left <= 0);
  if (left <= 0) return;
  // Rounded up: 2001 ms show 3, and the last millisecond still shows 1 and not 0.
  auto text = [](TimeSpan rest) { return fmt::format("{}s后可继续发言", (rest.ms + 999) / 1000); };
  Countdown::For(wait, left, On(this, [this] { LetSpeak(true); }), text);
}
// The field and the notice share one place, so exactly one of them is on.
void ChatView::LetSpeak(bool may) { textInput->Object().SetActive(may), waiting->SetActive(!may); }

void ChatView::Out() {
  CloseWindow();
  UserInstance::instance->RedPoint.hasNewGlobalTalk = !Chats().unread.empty();  // the rest was seen
  // Taken out before it runs, so it runs once, and an action that it sets itself by opening the
  // chat again is kept.
  std::exchange(AfterCloseHide, {})();
}
