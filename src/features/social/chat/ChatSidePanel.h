/*
 * Declares the panel beside the chat. Its owner sets sendEmote and calls ShieldedChanged when the
 * shielded players may have changed; the rest follows from the player's taps.
 */
#pragma once
#include "engine/Field.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"

// Beside the chat: feelings to send, the loudspeaker, and the players whose lines one doesn't want.
class EmotionUserSpeakerView : public Component {
 public:
  FIELD(Label, title);
  FIELD(SceneObject, emotionObj);
  FIELD(SceneObject, emotionGrid);
  FIELD(SceneObject, emotionItem);
  FIELD(SceneObject, userSpeakObj);
  FIELD(InputField, ContentInput);
  FIELDS(Toggle, ToggleColorList);
  FIELD(SceneObject, shieldListPanel);
  FIELD(SceneObject, shieldGrid);
  FIELD(SceneObject, shieldItem);
  FIELD(SceneObject, noShield);

  Callback<const std::string&> sendEmote;
  // While the list is hidden nothing needs to be done, as opening it fills it anew.
  void ShieldedChanged() {
    if (shieldListPanel->ActiveSelf()) initBlockList();
  }

  void Awake() override;
  HANDLER(OnClickSendEmotion);
  HANDLER(OnClickSendUserSpeak);
  HANDLER(onClickShieldList);
  HANDLER(OnClickSendBtn);

 private:
  void Show(SceneObject* panel);
  void BuyHorn();
  void initBlockList();
  void Lift(int64_t playerId);
};
