#pragma once
#include "battle/BattleTypes.h"
#include "engine/Field.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UITexture.h"
#include "entities/Mail.h"
#include "entities/PvpRecord.h"
#include "ui/AwardStrip.h"
#include "ui/PropItem.h"
#include "ui/Replies.h"

class EmailView;

constexpr int kQuennasHead = 19;               // who writes for the support
std::string TitleOf(const PvpRecord& report);  // how the fight went; none when a guard was set

// An open letter with what lies in it.
class EmailDisplayMessage : public Component {
 public:
  FIELD(Label, title);
  FIELD(ScrollView, text);
  FIELD(Label, content);
  FIELD(UITexture, stamp);
  FIELD(SceneObject, awardPanel);
  FIELD(AwardStrip, awards);
  FIELD(SceneObject, money);
  FIELD(SceneObject, moneyItem);
  FIELD(Button, btnGet);
  FIELD(SceneObject, contactQuennaBtn);

  void InitView(const Rec<Mail>& mail, EmailView& view);
  HANDLER(OnReceiveClick);
  HANDLER(onClickContactQuenna);

 private:
  Rec<Mail> _mail;
  Ref<EmailView> ev;
  void GiveTextRoom(float overAwards);
  std::string support;  // its address
  Newest newest;
};

// A report: who has robbed whom of what, with the fight to see again, and revenge.
class RobDisplayMessage : public Component {
 public:
  FIELD(Label, lbTitle);
  FIELD(Label, lbContent);
  FIELD(Label, lbName);
  FIELD(Label, lbPower);
  FIELD(UITexture, textureIcon);
  FIELD(SceneObject, Revenge);
  FIELD(Label, lbLockInfo);
  FIELD(Label, percent10Cost);
  FIELD(Label, percent20Cost);

  void UpdatePanel(const Rec<PvpRecord>& report);
  HANDLER(OnClickReplay);
  HANDLER(OnClickHeadIcon);
  HANDLER(NormalRevenge);
  HANDLER(P1Revenge);
  HANDLER(P2Revenge);

 private:
  void ShowMailContent();
  void ReqRevenge(int buff);
  int64_t Other() const;
  Rec<PvpRecord> _pvpRecord;
  Newest newest;
};

// A report as a row that has its buttons on it, for lists outside the mail box: UIPrefab/Email/EmailPublicItem. Both lead to
// the screen before battles.
class EmailPublicItem : public Component {
 public:
  FIELD(Label, label_name);
  FIELD(Sprite, sprite_result_state);
  FIELD(Label, label_result_state);
  FIELD(AwardStrip, panel_prop);
  FIELD(SceneObject, button_revenge);
  int64_t battleRecordId = 0;

  void Show(const PvpRecord& report);
  HANDLER(OnClickRevenge);
  HANDLER(OnClickReplay);

 private:
  void Choose(RoleExecuteType type);
};

// Somebody asks the player to pay for him, has refused, or has paid.
class EmailPay : public Component {
 public:
  FIELD(Label, title);
  FIELD(Label, content);
  FIELD(SceneObject, AwardPanel);
  FIELD(Label, awardTitle);
  FIELD(Label, awardCost);
  FIELD(PropItem, propItem);
  FIELD(SceneObject, btnReceive);
  FIELD(SceneObject, btnPay);
  FIELD(SceneObject, btnRefuse);
  FIELD(SceneObject, btnCancel);

  void Init(const Rec<Mail>& mail, EmailView& view);
  HANDLER(OnClickReceive);
  HANDLER(OnClickPay);
  HANDLER(OnClickRefuse);
  HANDLER(OnClickCancel);

 private:
  Rec<Mail> mMail;
  Ref<EmailView> ev;
};
