/*
 * Fills the panels for a letter, a robbery report and a request to pay, and sends what their
 * buttons ask for. Each panel keeps the record that it was last filled with, and its buttons act
 * on that record, so filling must come before any tap. Letters and payments share Receive and
 * report back to EmailView, which closes the panel and reloads the lists. The report panel and the
 * report row share Replay and TakeRevenge, which enter a battle from the server's reply.
 */
#include "features/social/mail/MailPanels.h"

#include "battle_screens/BattleStart.h"
#include "battle_screens/ChooseRoleController.h"
#include "boot/platform/Browser.h"
#include "engine/draw/TextLayout.h"
#include "engine/Texts.h"
#include "entities/BattleField.h"
#include "entities/BattlePosInfo.h"
#include "entities/FuncMall.h"
#include "entities/MoudleSwitch.h"
#include "entities/OtherPlayer.h"
#include "features/social/mail/EmailView.h"
#include "features/social/OtherPlayerInfoController.h"
#include "requests/ReqBattleRob.h"
#include "requests/ReqMail.h"
#include "requests/ReqMall.h"
#include "requests/ReqMoudleSwitch.h"
#include "requests/ReqPvpRecord.h"
#include "requests/ReqRank.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"

namespace {
COMPONENT(EmailDisplayMessage);
COMPONENT(RobDisplayMessage);
COMPONENT(EmailPay);
COMPONENT(EmailPublicItem);

constexpr int kOurHead = 1;

// Currencies and the like show as what they are, not as things.
bool IsAmount(const Rec<Award>& award) {
  // Any type not listed counts as an amount, so a new kind of thing must be added here or it shows
  // as an icon with a number.
  constexpr int kThings[] = {Award::TYPE_ITEM, Award::TYPE_ROLE, Award::TYPE_DOLLHOUSEITEM, Award::TYPE_PET};
  return std::ranges::count(kThings, award->type) == 0;
}
struct Amount : Component {
  FIELD(Sprite, icon);
  FIELD(Label, num);
};

// Takes what lies in a mail, and then the mail itself away.
void Receive(Component* host, const Rec<Mail>& mail, const Ref<EmailView>& view) {
  auto gone = [view] {
    if (view) view->CloseDetail(), view->InitData();
  };
  // The mail is deleted only once the server has confirmed the taking, so a failure leaves it in
  // the box. The view is tested because the screen may be gone by the time the reply comes; gone
  // runs after the deletion, or directly if there is none.
  auto received = [host = Ref<Component>(host), mail, view, gone](bool done) {
    if (!done) Dialog().Show("领取失败！");
    else ShowAwards(mail->awardlist);
    if (done && view) return ReqMail().Delete(On(view.get(), gone), mail->id);
    gone();
  };
  ReqMail().Receive(On(host, received), mail->id);
}

template <class Host>
void Replay(Host* host, int report) {
  auto replay = [](const Rec<BattleField>& recorded) {
    BattleStart::Enter({.type = RoleExecuteType::PVP_REPLAY, .wave = recorded});
  };
  ReqPvpRecord().Playback(On(host, replay), report);
}
template <class Host>
void TakeRevenge(Host* host, int report, int buff) {
  auto begin = [](bool may, const Rec<BattlePosInfo>& lineUps) {
    // A refusal and missing line-ups end alike: a message, and no battle is entered.
    if (!may || !lineUps) return Dialog().Show("该物品已经被玩家使用！");
    BattleStart::Enter({.type = RoleExecuteType::PVP_REV, .lineUps = lineUps});
  };
  ReqBattleRob().PvpRevenge(On(host, begin), report, buff);
}
}  // namespace

// --- A letter

void EmailDisplayMessage::InitView(const Rec<Mail>& mail, EmailView& view) {
  _mail = mail, ev = Ref<EmailView>(&view);
  Object().SetActive(true);
  title->SetText(mail->title);
  content->SetText("　" + mail->content);
  const bool fromSupport = mail->mailType == Mail::TYPE_QUENNA;
  stamp->mainTextureLater(GameTool::GetBigHeadIconByItemId(fromSupport ? kQuennasHead : kOurHead));
  awardPanel->SetActive(!mail->awardlist.empty());
  GiveTextRoom(mail->awardlist.empty() ? -114 : 52);
  // Two copies with opposite filters, so each award lands in exactly one of them. The mail's own
  // list stays whole, as Receive shows it later.
  List<Award> things = mail->awardlist, amounts = things;
  things.RemoveIf(&IsAmount), amounts.RemoveIf(std::not_fn(&IsAmount));
  awards->Show(things);
  FillGrid<Amount>(money, moneyItem, amounts, [](Amount& slot, const Rec<Award>& award) {
    slot.icon->SetName("award/" + std::to_string(award->type));
    slot.num->SetText(GameTool::DisplayValueResource(award->num));
  });
  contactQuennaBtn->SetActive(false);
  // The panel is used again for the next letter. Without this, a late reply for a support letter
  // could switch the contact button on in an ordinary one, so it must stand before the return.
  newest.Forget();
  if (!fromSupport) return;
  auto show = [this](const Rec<MoudleSwitch>& contact) {
    support = contact ? contact->url : "";
    const bool isAddress = support.starts_with("http://") || support.starts_with("https://");
    contactQuennaBtn->SetActive(isAddress && contact->display == 1);
    if (!contactQuennaBtn->ActiveSelf()) return;
    const bool has = !_mail->awardlist.empty();
    // Lifts the text's lower edge by 60 to make room for the button, from 52 to 112 with awards
    // and from -114 to -54 without. The button then sits 30 or 34 below that edge.
    GiveTextRoom(has ? 112 : -54);
    contactQuennaBtn->SetLocalPosition(awardPanel->LocalPosition() + glm::vec3(0, has ? 82 : -88, 0));
  };
  ReqMoudleSwitch().QueryMoudleSwitch(newest(On(this, show)), MoudleSwitch::SWITCH_联系客服_ID);
}
// From below the title down to so far over the awards' middle. A longer text is scrolled.
void EmailDisplayMessage::GiveTextRoom(float overAwards) {
  // With the title at 300, the awards at -200 and 52 over them, top is 254 and bottom -148: the
  // text becomes 402 high and is centred at 53.
  constexpr float kBelowTitle = 46;
  const float top = title->Object().LocalPosition().y - kBelowTitle;
  const float bottom = awardPanel->LocalPosition().y + overAwards;
  text->SetSize({496, top - bottom});
  text->Object().Parent()->SetLocalPosition({0, (top + bottom) / 2, 0});
  text->ResetPosition();
}
void EmailDisplayMessage::OnReceiveClick() { Receive(this, _mail, ev); }
void EmailDisplayMessage::onClickContactQuenna() { Browser::Open(support); }

// --- A report

std::string TitleOf(const PvpRecord& report) {
  // The result is read from the player's own side, so a won defence is a victory too. Whatever is
  // neither guard nor win counts as a defeat.
  if (report.result == PvpRecord::RESULT_GUARD) return "";
  const bool won = report.result == PvpRecord::RESULT_WIN;
  return std::string(report.type == PvpRecord::TYPE_ATTACK ? "挑战" : "战斗") + (won ? "胜利" : "失败");
}

int64_t RobDisplayMessage::Other() const {
  return _pvpRecord->type == PvpRecord::TYPE_ATTACK ? _pvpRecord->defendId : _pvpRecord->attackId;
}

void RobDisplayMessage::UpdatePanel(const Rec<PvpRecord>& report) {
  _pvpRecord = report;
  Object().SetActive(true);
  Revenge->SetActive(report->revenge == PvpRecord::CAN_REVENGE);
  percent10Cost->SetText(GameTool::GetFuncMallDataByKey("REVENGE-1"));
  percent20Cost->SetText(GameTool::GetFuncMallDataByKey("REVENGE-2"));
  lbName->SetMarkup(false), lbName->SetText(report->name);
  textureIcon->mainTextureLater(GameTool::GetBigHeadIconByItemId(report->head));
  ShowMailContent();
  // Blanked first, or the power from the last report would stand beside the new name until the
  // reply comes, and for good if it brings no player.
  lbPower->SetText("");
  auto power = [this](const Rec<OtherPlayer>& other) {
    if (other) lbPower->SetText("战力 " + GameTool::DisplayValue(other->fighting));
  };
  ReqRank().QueryInfo(newest(On(this, power)), Other());
}

void RobDisplayMessage::ShowMailContent() {
  const PvpRecord& r = *_pvpRecord;
  lbTitle->SetText(TitleOf(r)), lbContent->SetText(""), lbLockInfo->SetText("");
  int item = Texts::ToInt(r.extra);
  // The item in extra goes first; only when that gives 0 does the first award name the thing.
  if (!item && !r.awardlist.empty()) item = r.awardlist[0]->itemId;
  const std::string thing = item ? "[bc5864]" + GameTool::GetNameByItemId(item) + "[-]" : "";
  // These labels use markup for the colour, so markup inside a player's name is taken out. lbName
  // has markup switched off and can show the name as it is.
  const std::string name = "[bc5864]" + WithoutMarkup(r.name) + "[-]";
  const bool attack = r.type == PvpRecord::TYPE_ATTACK, has = !r.awardlist.empty();
  if (r.result == PvpRecord::RESULT_GUARD) return;
  const bool won = r.result == PvpRecord::RESULT_WIN;
  // Awards tell whether the thing changed hands. An attack won with awards brought it in, one won
  // without them met a lock; a defence lost with awards cost the thing, one lost without them cost
  // a lock.
  if (attack && won && has) {
    lbContent->SetText("您成功对玩家 " + name + " 进行抢夺，获得：" + thing);
  } else if (attack && won) {
    lbContent->SetText("您对玩家 " + name + " 的抢夺失败了，对方用锁守护住 " + thing);
    lbLockInfo->SetText("提醒：消耗1个锁保护碎片");
  } else if (attack) {
    lbContent->SetText("您对玩家 " + name + " 的抢夺失败了");
  } else if (won) {
    lbContent->SetText("您成功防御住了 " + name + " 玩家的进攻， 守护住了 " + thing);
  } else if (has) {
    lbContent->SetText("您的 " + thing + " 已被玩家 " + name + " 掠夺， 赶紧夺回属于自己的物品吧");
  } else {
    lbContent->SetText("您受到 " + name + " 玩家的进攻， 消耗1个锁守护住了自己的 " + thing);
    lbLockInfo->SetText("提醒：你消耗了1个保护锁顽强守住物品");
  }
}

void RobDisplayMessage::OnClickHeadIcon() {
  GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(Other());
}
void RobDisplayMessage::OnClickReplay() { Replay(this, _pvpRecord->id); }

void RobDisplayMessage::NormalRevenge() { ReqRevenge(PvpRecord::BUFF_NIL); }
void RobDisplayMessage::P1Revenge() { ReqRevenge(PvpRecord::BUFF_1); }
void RobDisplayMessage::P2Revenge() { ReqRevenge(PvpRecord::BUFF_2); }
void RobDisplayMessage::ReqRevenge(int buff) { TakeRevenge(this, _pvpRecord->id, buff); }

// --- A report as a row with its buttons on it

void EmailPublicItem::Show(const PvpRecord& report) {
  const bool defends = report.type == PvpRecord::TYPE_DEFEND;
  battleRecordId = report.id;
  label_name->SetMarkup(false), label_name->SetText(report.name);
  sprite_result_state->SetName(defends ? "icon_taken" : "icon_seize");
  label_result_state->SetText(TitleOf(report));
  panel_prop->Show(report.awardlist);
  button_revenge->SetActive(defends && report.revenge == PvpRecord::CAN_REVENGE);
}
void EmailPublicItem::OnClickRevenge() { Choose(RoleExecuteType::PVP_REV); }
void EmailPublicItem::OnClickReplay() { Choose(RoleExecuteType::PVP_REPLAY); }
void EmailPublicItem::Choose(RoleExecuteType type) {
  const int id = static_cast<int>(battleRecordId);
  Open<ChooseRoleController>([type, id](auto& before) {
    before.executeType = type, before.pvpRecordId = id;
    // Runs later, when the screen starts the fight. The reply is bound to that screen and not to
    // this row, and the captured reference holds because the function is stored in the very object
    // it refers to.
    before.start = [&before, type, id] {
      type == RoleExecuteType::PVP_REV ? TakeRevenge(&before, id, PvpRecord::BUFF_NIL) : Replay(&before, id);
    };
  });
}

// --- Paying for others

void EmailPay::Init(const Rec<Mail>& mail, EmailView& view) {
  mMail = mail, ev = Ref<EmailView>(&view);
  Object().SetActive(true);
  title->SetText(mail->title), content->SetText(mail->content);
  const bool refused = mail->mailType == Mail::TYPE_REQUEST_PAY_REFUSE,
             asked = mail->mailType == Mail::TYPE_REQUEST_PAY;
  // A refusal can only be closed and a request paid or refused. What remains is a paid one, which
  // can be received if it holds awards.
  btnCancel->SetActive(refused), btnPay->SetActive(asked), btnRefuse->SetActive(asked);
  btnReceive->SetActive(!refused && !asked && !mail->awardlist.empty());
  AwardPanel->SetActive(!refused && !mail->awardlist.empty());
  // Guards the reads of the first award below.
  if (refused || mail->awardlist.empty()) return;
  propItem->Show(mail->awardlist[0]);
  awardTitle->SetText(GameTool::GetNameByItemId(mail->awardlist[0]->itemId));
  // The first entry is the thing and the second its cost: with a second entry of 60 the label
  // reads 60, and with a single entry it is hidden.
  awardCost->Object().SetActive(mail->awardlist.size() > 1);
  if (mail->awardlist.size() > 1) awardCost->SetText(mail->awardlist[1]->num);
}
void EmailPay::OnClickReceive() { Receive(this, mMail, ev); }
// Also ends a payment and a refusal once the server has answered, so all three close the panel and
// reload the lists.
void EmailPay::OnClickCancel() { ev->CloseDetail(), ev->InitData(); }
void EmailPay::OnClickPay() {
  auto paid = [this] {
    Toast("代付成功， 您的好友将通过邮件接收代付后的道具");
    OnClickCancel();
  };
  ReqMall().HelpPay(On(this, paid), mMail->id, true);
}
void EmailPay::OnClickRefuse() { ReqMall().HelpPay(On(this, &EmailPay::OnClickCancel), mMail->id, false); }
