#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"
#include "entities/ChatInfo.h"

// A doll's head that shows how one feels. Lines name it: "emote_3".
class Emote : public Component {
 public:
  static constexpr int kCount = 12;
  FIELD(UITexture, head);
  FIELD(Sprite, feeling);
  void Show(const std::string& name);
};

// One line of the chat.
class ChatInfoItem : public Component {
 public:
  FIELD(Label, Label_Name);
  FIELD(Label, sendTimeLabel);
  FIELD(Sprite, vip);
  FIELD(SceneObject, userSpeak);  // it came by loudspeaker
  FIELD(Sprite, bubble);
  FIELD(Label, content);
  FIELD(Emote, emotionSp);
  FIELD(SceneObject, joinBtn);  // a league invites
  FIELD(SceneObject, reportGo);

  Callback<const Rec<ChatInfo>&> onReport;
  void initChatInfo(const Rec<ChatInfo>& line);
  static std::string getChatRecordTime(int64_t time);

  HANDLER(ClickReport);
  HANDLER(showUserInfo);
  HANDLER(clickShowLeagueInfo);
  HANDLER(CopyDelay, const UiEvent& e);  // a long press copies the text

 private:
  void ShowContent(const ChatInfo& line);
  void Copy();
  Rec<ChatInfo> chatInfo;
};

// Somebody with whom the player talks.
class PrivateChatHeadItem : public Component {
 public:
  FIELD(UITexture, headIcon);
  FIELD(Label, nameLabel);
  FIELD(SceneObject, redPoint);
  FIELD(SceneObject, select);

  int64_t playerId = 0;
  void initChatHeadItem(const ChatInfo& partner);
  void SetSelect(bool on) { select->SetActive(on); }
  void SetRedPoint(bool on) { redPoint->SetActive(on); }
};
