/*
 * Keeps what was said and sorts it by channel and partner. A pushed line passes the shield, is
 * filed by its type, marks the hub and then goes to the chat window if that is open. Histories
 * that the window asks for are merged into the same lists. The shielded players decide both what
 * is let in and what is thrown out again later.
 */
#include "features/social/chat/ChatMsgMgr.h"

#include "engine/Texts.h"
#include "entities/PlayerTalkInfo.h"
#include "features/social/chat/ChatController.h"
#include "features/social/chat/UserSpeakController.h"
#include "net/session/PushedData.h"
#include "net/session/SessionHooks.h"
#include "state/Hooks.h"
#include "state/TimeConfig.h"
#include "state/UserInstance.h"

PerLogin<ChatMsgMgr> ChatMsgMgr::chatMsgMgr;

namespace {
constexpr int kMostPublic = 51, kMostPrivate = 50;
constexpr int kLoudspeaker = 3;  // the kind of its lines

// The oldest goes before the new one comes, so a list at its limit keeps its length: 51 public
// lines stay 51.
void Append(List<ChatInfo>& lines, const Rec<ChatInfo>& line, int most) {
  if (lines.size() >= most) lines.erase(lines.begin());
  lines.push_back(line);
}
int64_t IdOf(const std::string& text) { return Texts::ParseOr<int64_t>(text, 0); }

// A line that was pushed: kept, marked on the hub, and shown where the window is open.
void Hear(const Rec<ChatInfo>& line) {
  // For a private line this also tells the window of the partner, so his head is there before the
  // row is added below.
  ChatMsgMgr::chatMsgMgr->SychronizedPushChat(line);
  UserInstance::instance->RedPoint.hasNewGlobalTalk = 1;
  ChatController::Heard(line);
}

const PushedData chat([](PushDefault& pushes) {
  pushes.PushWorldChatMessage([](const Rec<ChatInfo>& line) {
    if (line && !ChatMsgMgr::chatMsgMgr->isOtherShield(line->playerId)) Hear(line);
  });
  pushes.PushUserSpeak([](const Rec<TalkMessage>& spoken) {
    if (!spoken) return;
    UserSpeakController::InitUserSpeakData(*spoken);
    Hear(ChatMsgMgr::getUserSpeakInfo(*spoken));  // also from shielded players
  });
});
[[maybe_unused]] const bool registered = Hooks::SetShieldPlayers.Set(
    [](const List<SuperPlayerInfo>& players) { ChatMsgMgr::chatMsgMgr->SetShieldPlayers(players); });
[[maybe_unused]] const bool asksAgain = (SessionHooks::LoggedInAgain.Add([] {
  // The lines must go first: Reload shows a public channel with more than MIN_RECORDS lines as it
  // is, and the gap would stay.
  ChatMsgMgr::chatMsgMgr->ForgetLines();
  ChatController::Reload();
}),
                                         true);
}  // namespace

// The unread partners, the league and the shielded players are kept.
void ChatMsgMgr::ForgetLines() { worldChatInfos = {}, leagueChatInfos = {}, chatMsgs = {}; }
void ChatMsgMgr::EnterLeague(int64_t league) {
  // The same league again changes nothing, so the window may call this at each opening.
  if (std::exchange(league_, league) != league) leagueChatInfos = {};
}

void ChatMsgMgr::SychronizedPushChat(const Rec<ChatInfo>& line) {
  switch (line->type) {
    case ChatInfo::CHAT_TYPE_PRIVATE: return RefreshPrivateChatMsg(line);
    case ChatInfo::CHAT_TYPE_WORLD:
    case ChatInfo::CHAT_TYPE_LEAGUE_INVITE: return Append(worldChatInfos, line, kMostPublic);
    case ChatInfo::CHAT_TYPE_LEAGUE: return Append(leagueChatInfos, line, kMostPublic);
    default: return;
  }
}

// The pointer leads into the vector and is good only until a conversation is added or removed.
ChatMsgMgr::ChatMsg* ChatMsgMgr::Find(int64_t a, int64_t b) {
  auto found = std::ranges::find_if(chatMsgs, [&](const ChatMsg& with) { return with.Is(a, b); });
  return found == chatMsgs.end() ? nullptr : &*found;
}

int64_t ChatMsgMgr::PartnerOf(const ChatInfo& line) {
  // The receiver of a private line stands as text in extral. If the player is 7, a line from 7
  // with "9" and a line from 9 with "7" both give 9.
  return line.playerId == UserInstance::UserData()->playerId ? IdOf(line.extral) : line.playerId;
}

void ChatMsgMgr::RefreshPrivateChatMsg(const Rec<ChatInfo>& line) {
  // Without a receiver the line belongs to no conversation.
  if (line->extral.empty()) return;
  const int64_t from = line->playerId, to = IdOf(line->extral);
  ChatMsg* with = Find(from, to);
  if (!with) with = &chatMsgs.emplace_back(ChatMsg{from, to, {}});
  Append(with->chatInfos, line, kMostPrivate);
  if (from == UserInstance::UserData()->playerId) return;
  // Marked before the window hears of it, because the window takes the mark away again if it shows
  // this partner.
  unread.insert(from);
  ChatController::HeardPrivately(line);
}

List<ChatInfo> ChatMsgMgr::GetPrivateChats(int64_t partner) const {
  const int64_t me = UserInstance::UserData()->playerId;
  for (const ChatMsg& with : chatMsgs)
    if (with.Is(me, partner)) return with.chatInfos;
  return {};
}

void ChatMsgMgr::SetPrivateChats(int64_t partner, const List<ChatInfo>& lines) {
  const int64_t me = UserInstance::UserData()->playerId;
  ChatMsg* with = Find(me, partner);
  if (!with) with = &chatMsgs.emplace_back(ChatMsg{me, partner, {}});
  for (const Rec<ChatInfo>& line : lines) {
    // Sender and time together identify a line, as a pushed one may come again with the history.
    // With 100 and 300 known, a history of 100 and 200 from the same sender adds 200, and sorting
    // puts it between them.
    auto same = [&](auto& known) { return known->time == line->time && known->playerId == line->playerId; };
    if (!with->chatInfos.Find(same)) with->chatInfos.push_back(line);
  }
  std::ranges::sort(with->chatInfos, {}, [](auto& line) { return line->time; });
}

// --- Shielded players

bool ChatMsgMgr::isOtherShield(int64_t playerId) const {
  return !!shielded_.Find([&](auto& player) { return IdOf(player->extral) == playerId; });
}
void ChatMsgMgr::SetShieldPlayers(const List<SuperPlayerInfo>& players) {
  shielded_ = players;
  RemoveAllShieldChatRecords();
}
void ChatMsgMgr::AddShieldPlayer(const Rec<SuperPlayerInfo>& player) {
  shielded_.push_back(player);
  RemoveAllShieldChatRecords();
}
void ChatMsgMgr::RemoveShieldPlayer(int64_t playerId) {
  for (int i = shielded_.size() - 1; i >= 0; --i)
    if (IdOf(shielded_[i]->extral) == playerId) return void(shielded_.erase(shielded_.begin() + i));
}
// Cleans the kept lists but not the rows on the screen; those change when the window is filled
// again.
void ChatMsgMgr::RemoveAllShieldChatRecords() {
  auto isShielded = [&](auto& line) { return isOtherShield(line->playerId); };
  worldChatInfos.RemoveIf(isShielded), leagueChatInfos.RemoveIf(isShielded);
  std::erase_if(chatMsgs,
                [&](const ChatMsg& with) { return isOtherShield(with.playerId) || isOtherShield(with.playerIdB); });
  // Else the dot would stay lit for a partner whose lines are gone.
  std::erase_if(unread, [&](int64_t partner) { return isOtherShield(partner); });
}

Rec<ChatInfo> ChatMsgMgr::getUserSpeakInfo(const TalkMessage& spoken) {
  auto line = New<ChatInfo>();
  if (const Rec<PlayerTalkInfo>& who = spoken.playerTalkInfo)
    line->playerId = who->playerId, line->name = who->name, line->headId = who->headIco, line->vip = who->vipLevel;
  line->content = spoken.msg, line->chatType = kLoudspeaker, line->type = ChatInfo::CHAT_TYPE_WORLD;
  // The line gets the time of its arrival, by the server's clock.
  line->time = UserInstance::GetServerTime();
  return line;
}
