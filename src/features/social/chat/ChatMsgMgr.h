#pragma once
#include <set>

#include "engine/PerRun.h"
#include "entities/ChatInfo.h"
#include "entities/SuperPlayerInfo.h"
#include "entities/TalkMessage.h"

// The lines that the player has heard since his login, by channel and partner, and the players whose lines he doesn't want.
//   ChatMsgMgr::chatMsgMgr->isOtherShield(playerId)
class ChatMsgMgr {
 public:
  static PerLogin<ChatMsgMgr> chatMsgMgr;
  static constexpr int MIN_RECORDS = 10;  // with so many lines or fewer, a channel's history is asked for again

  struct ChatMsg {  // with one partner; either of the two may have begun
    int64_t playerId, playerIdB;
    List<ChatInfo> chatInfos;
    bool Is(int64_t a, int64_t b) const {
      return (playerId == a && playerIdB == b) || (playerId == b && playerIdB == a);
    }
  };

  List<ChatInfo> worldChatInfos, leagueChatInfos;  // the oldest first
  std::vector<ChatMsg> chatMsgs;
  std::set<int64_t> unread;  // partners who have said something that the player has not looked at

  void ForgetLines();                // after a lost connection, as what was said meanwhile is missing in them
  void EnterLeague(int64_t league);  // forgets what was said in another one
  void SychronizedPushChat(const Rec<ChatInfo>& line);
  static int64_t PartnerOf(const ChatInfo& line);  // with whom the player talks in a private line
  List<ChatInfo> GetPrivateChats(int64_t partner) const;
  void SetPrivateChats(int64_t partner, const List<ChatInfo>& lines);  // those that aren't there yet

  // --- Shielded players
  const List<SuperPlayerInfo>& GetShieldPlayers() const { return shielded_; }
  bool isOtherShield(int64_t playerId) const;
  void SetShieldPlayers(const List<SuperPlayerInfo>& players);
  void AddShieldPlayer(const Rec<SuperPlayerInfo>& player);
  void RemoveShieldPlayer(int64_t playerId);

  static Rec<ChatInfo> getUserSpeakInfo(const TalkMessage& spoken);  // a loudspeaker's line in the world's channel

 private:
  int64_t league_ = 0;  // whose lines are kept
  void RefreshPrivateChatMsg(const Rec<ChatInfo>& line);
  ChatMsg* Find(int64_t a, int64_t b);
  void RemoveAllShieldChatRecords();
  List<SuperPlayerInfo> shielded_;
};
