/*
 * Fills the rows of the chat window: a feeling, a line in its bubble, and the head of a partner.
 * Names and texts come from other players, so they are shown without markup, and a feeling's
 * picture is named anew from its number. A line first decides whether the button to join a league
 * is there and then measures its text, because the bubble has to hold both. The handlers work on
 * the line that was given last.
 */
#include "features/social/chat/ChatRows.h"

#include "boot/platform/LoginStrategy.h"
#include "engine/draw/TextLayout.h"
#include "engine/Texts.h"
#include "engine/ui/TapArea.h"
#include "entities/League.h"
#include "entities/LeagueDyamicInfo.h"
#include "entities/Player.h"
#include "features/league/JoinLeagueInfoController.h"
#include "features/social/chat/ChatController.h"
#include "features/social/OtherPlayerInfoController.h"
#include "requests/ReqLeague.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

namespace {
COMPONENT(Emote);
COMPONENT(ChatInfoItem);
COMPONENT(PrivateChatHeadItem);

constexpr int kLoudspeaker = 3;  // the kind of its lines
constexpr float kPublicWidth = 398, kPrivateWidth = 310, kButton = 74;
constexpr glm::vec2 kPadding{32, 22};  // of a bubble around its text
constexpr float kPressed = 1;          // seconds
constexpr int kJustNow = 31;           // minutes

bool IsMine(const ChatInfo& line) { return line.playerId == UserInstance::UserData()->playerId; }
}  // namespace

void Emote::Show(const std::string& name) {
  // "emote_3" gives 3. Without an underscore find gives npos, and npos + 1 is 0, so the whole name
  // is read.
  const int number = Texts::ToInt(name.substr(name.find('_') + 1));
  const bool known = number >= 1 && number <= kCount;
  // A number outside 1 to 12 hides the feeling, and no picture is asked for.
  Object().SetActive(known);
  if (!known) return;
  const std::string own = "emote_" + std::to_string(number);  // the name came from somebody else
  head->mainTextureLater("pictures/" + own);
  feeling->SetName(own);
}

std::string ChatInfoItem::getChatRecordTime(int64_t time) {
  const int64_t seconds = (UserInstance::GetServerTime() - time) / 1000;
  // The line is ahead of the server's clock, so no age is shown.
  if (seconds < 0) return "";
  if (seconds >= 86400) return "1天前";
  if (seconds >= 3600) return fmt::format("{}小时前", seconds / 3600);
  return seconds / 60 < kJustNow ? "刚刚" : fmt::format("{}分钟前", seconds / 60);
}

void ChatInfoItem::initChatInfo(const Rec<ChatInfo>& line) {
  chatInfo = line;
  Label_Name->SetMarkup(false);  // the name and the text are somebody else's
  Label_Name->SetColour(IsMine(*line) ? glm::vec4(1, 0.63f, 0.15f, 1) : glm::vec4(0.9f, 0.89f, 0.74f, 1));
  Label_Name->SetText(line->name);
  sendTimeLabel->SetText(getChatRecordTime(line->time));
  vip->Object().SetActive(line->vip > 0);
  vip->SetName(std::to_string(line->vip));
  userSpeak->SetActive(line->chatType == kLoudspeaker);
  reportGo->SetActive(!IsMine(*line));
  // Only an invitation carries a league in extral; 0 stands for none and hides the button.
  const int64_t league = line->inviate == 1 ? Texts::ParseOr<int64_t>(line->extral, 0) : 0;
  const Player& me = *UserInstance::UserData()->player;
  joinBtn->SetActive(league && league != me.leagueId && me.title == 0);
  // Comes last, as it reads from joinBtn whether the bubble needs room for the button.
  ShowContent(*line);
}

void ChatInfoItem::ShowContent(const ChatInfo& line) {
  const bool isEmote = line.chatType == ChatInfo::CHAT_CONTENT_TYPE_MOTION;
  const bool isPrivate = line.type == ChatInfo::CHAT_TYPE_PRIVATE, invites = joinBtn->ActiveSelf();
  content->Object().SetActive(!isEmote), emotionSp->Object().SetActive(isEmote);
  // The room for a feeling; a text is measured instead.
  glm::vec2 size(44, 40);
  if (isEmote) {
    emotionSp->Show(line.content);
  } else {
    content->SetMarkup(line.chatType == kLoudspeaker);  // the server has given it a colour
    content->SetText(line.content);
    // A public line has 398, or 324 beside the button.
    const float most = (isPrivate ? kPrivateWidth : kPublicWidth) - (invites ? kButton : 0);
    // Wrapped only when too wide, so that a short text keeps a narrow bubble; the size is then
    // measured again for the new height.
    if (content->TextSize().x > most) content->SetFit(Label::Fit::Wrap), content->SetSize({most, 0});
    size = content->TextSize();
  }
  // A text 200 wide gives 232, and with an invitation the bubble is 306 wide and the button's
  // centre lies at 265.
  const float right = size.x + kPadding.x;
  bubble->SetSize({right + (invites ? kButton : 0), size.y + kPadding.y});
  joinBtn->SetLocalPosition({right + kButton / 2 - 4, joinBtn->LocalPosition().y, 0});
  if (isPrivate) reportGo->SetLocalPosition({kPrivateWidth + 56, reportGo->LocalPosition().y, 0});
}

void ChatInfoItem::ClickReport() { onReport(chatInfo); }
void ChatInfoItem::showUserInfo() {
  if (chatInfo->playerId) GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(chatInfo->playerId);
}

void ChatInfoItem::clickShowLeagueInfo() {
  // Until the league's data is there the level needed is 0, which stops nobody here.
  const int needed =
      UserInstance::instance->leagueDyamicInfo ? UserInstance::instance->leagueDyamicInfo->joinLeagueLv : 0;
  if (UserInstance::UserData()->level < needed) return Toast(std::to_string(needed) + "级才能加入家族");
  auto invite = [](const Rec<League>& league) {
    if (league) Open<JoinLeagueInfoController>([&](auto& info) { info.league = league; });
  };
  ReqLeague().QueryLeague(On(this, invite), Texts::ParseOr<int64_t>(chatInfo->extral, 0));
}

void ChatInfoItem::CopyDelay(const UiEvent& e) {
  // Letting go within the second cancels the copy.
  if (e.on) Invoke(&ChatInfoItem::Copy, kPressed);
  else CancelInvoke(&ChatInfoItem::Copy);
}
void ChatInfoItem::Copy() {
  if (chatInfo->chatType == ChatInfo::CHAT_CONTENT_TYPE_MOTION) return Dialog().Show("表情不可以复制");
  // A loudspeaker's text holds the markup of its colour, which should not land in the clipboard.
  LoginStrategy::Current().copy(chatInfo->chatType == kLoudspeaker ? WithoutMarkup(chatInfo->content)
                                                                   : chatInfo->content);
  Dialog().Show("复制成功");
}

void PrivateChatHeadItem::initChatHeadItem(const ChatInfo& partner) {
  // The window finds a head again by this id.
  playerId = partner.playerId;
  SetRedPoint(false);
  headIcon->mainTextureLater(GameTool::GetShowUserHeadIcon(partner.headId, partner.headPlus));
  // The negative width mirrors the picture.
  if (partner.headPlus >= 1) headIcon->Object().SetLocalScale({-1.2f, 1.2f, 1.2f});
  nameLabel->SetMarkup(false);
  nameLabel->SetText(partner.name);
}
