/*
 * Answers the client's requests about mails and battle reports, and lets one player pay for
 * another by mail. A handler looks the mail up by id in the player's own box, changes that record
 * in place and sends back the outcome. Gifts leave a mail through TakeOut, whether one mail is
 * opened or all at once. A request for payment carries its thing and its price in the same list
 * that gifts use, so MayTake holds it back from those paths and HelpPay settles it. Prepare fills
 * the box of an account at its start.
 */
#include "engine/Texts.h"
#include "requests/ReqMail.h"
#include "requests/ReqMall.h"
#include "server/game/Feature.h"
#include "server/game/Mails.h"
#include "server/game/Others.h"
#include "server/game/RedPoints.h"

// The mail box. What was taken from a mail is gone from it, so nothing can be taken twice.
namespace server {
namespace {
constexpr int kNoSuchMail = 60001;
constexpr int64_t kAsksToPay = Others::kFirst + 8;

// The result is the record in the box itself, so what callers set on it stays. An unknown id ends
// the request here, and callers need no check for null.
Rec<Mail> Need(Account& me, int64_t id) {
  Rec<Mail> mail = Mails::Of(me).Find([&](auto& m) { return m->id == id; });
  if (!mail) throw Refused{kNoSuchMail, ""};
  return mail;
}
bool AsksToPay(const Mail& mail) { return mail.mailType == Mail::TYPE_REQUEST_PAY; }
bool MayTake(const Mail& mail) { return !mail.awardlist.empty() && !AsksToPay(mail); }
List<Award> TakeOut(Account& me, Mail& mail) {
  // Empties the list before Give runs, so the mail holds nothing any more while the account is
  // being credited.
  const List<Award> things = std::exchange(mail.awardlist, {});
  mail.awards.clear(), mail.isRead = mail.isReceive = 1;
  return me.Give(things);
}

// --- Somebody asks the player to pay for him: the mail names him, what he wants, and what it costs.

Rec<Mail> AskToPay(Account& payer, Account& who, int itemId, int diamonds) {
  // HelpPay reads these two entries back by position: the thing first, the price second. For item
  // 13 at 50 diamonds the text is "TYPE_ITEM,13,1;TYPE_DIAMOND,0,50", with the numbers of both
  // types in it. The asker's id travels in extra.
  return Mails::Send(payer,
                     {.title = "代付请求",
                      .text = who.player->name + "看中了一件宝贝，想请你帮忙付款，可以吗？",
                      .awards = fmt::format("{},{},1;{},0,{}", Award::TYPE_ITEM, itemId, Award::TYPE_DIAMOND, diamonds),
                      .type = Mail::TYPE_REQUEST_PAY,
                      .sender = who.player->name,
                      .extra = std::to_string(who.id)});
}
List<Award> HelpPay(Account& me, int64_t id, bool approve) {
  const Rec<Mail> mail = Need(me, id);
  // An extraInfo that is no number becomes id 0. If no account is found, the request is refused
  // before anything is paid.
  Account* who = me.world.Find(Texts::Parse<int64_t>(mail->extraInfo).value_or(0));
  if (!AsksToPay(*mail) || mail->awardlist.size() < 2 || !who) throw Refused{kNoSuchMail, ""};
  const Award &thing = *mail->awardlist[0], &price = *mail->awardlist[1];
  // Take throws when the payer has too little. As it stands before the answer and the removal, the
  // request then stays in his box and the asker hears nothing.
  if (approve) me.Take(price.type, price.itemId, price.num);
  // The thing reaches the asker as a gift in this mail, for him to take out. A refusal carries no
  // gift.
  Mails::Send(*who, {.title = approve ? "代付成功" : "代付被拒绝",
                     .text = me.player->name + (approve ? "已经帮你付款，请收下宝贝吧！" : "这次不能帮你付款。"),
                     .awards = approve ? fmt::format("{},{},{}", thing.type, thing.itemId, thing.num) : "",
                     .type = approve ? Mail::TYPE_REQUEST_PAY_APPROVE : Mail::TYPE_REQUEST_PAY_REFUSE,
                     .sender = me.player->name});
  const List<Award> paid{mail->awardlist[0]};
  Mails::Of(me).RemoveIf([&](auto& m) { return m->id == id; });
  return paid;
}

const RedPoints reports([](Account& me, RedPointInfo& shows) {
  // Lights up for a lost defence that was not looked at yet; ReadPvpRecord sets the flag that puts
  // it out.
  shows.hasNewRobRecord = !!Mails::Reports(me).Find([](auto& r) {
    return r->type == PvpRecord::TYPE_DEFEND && r->result == PvpRecord::RESULT_LOSE && !r->isDefenderRead;
  });
});

void Prepare(Account& me, Prepared as) {
  Mails::Send(me, {.title = "欢迎来到糖果镇",
                   .text = "亲爱的小主人，娃娃们等你很久了！这是大家为你准备的见面礼，快带着小伙伴们出发冒险吧。",
                   .awards = "2,0,100;3,0,20000;0,12,5"});
  if (as == Prepared::New) return;
  Mails::Send(me, {.title = "竞技场排名奖励",
                   .text = "恭喜你在昨天的竞技场中获得第128名！再往前几名，就能多得一倍的钻石。",
                   .awards = "2,0,200;5,0,300;0,17,2;0,13,10"});
  Mails::Send(me, {.title = "Quenna的问候",
                   .text = "小主人最近过得好吗？有什么不明白的，随时来找我。",
                   .type = Mail::TYPE_QUENNA,
                   .sender = "Quenna姐姐"});
  // Needs the account kAsksToPay to be in the world already, as what Find returns is dereferenced
  // at once.
  AskToPay(me, *me.world.Find(kAsksToPay), 13, 50);
  Mails::Send(me, {.title = "娃娃屋上新啦", .text = "新的沙发和地毯已经摆上货架，来看看适不适合你的小屋吧。"});
}

const Feature mail(
    [](Functions& f) {
      f.On(&ReqMail::QueryList, [](Account& me) { return std::tuple(Mails::Of(me), Mails::Reports(me)); });
      f.On(&ReqMail::Read, [](Account& me, int64_t id) {
        Rec<Mail> mail = Need(me, id);
        mail->isRead = 1;
        return mail;
      });
      // A report has a flag for either side, and its type tells which of them this player was.
      f.On(&ReqMail::ReadPvpRecord, [](Account& me, int id) {
        Rec<PvpRecord> report = Mails::Reports(me).Find([&](auto& r) { return r->id == id; });
        if (!report) throw Refused{kNoSuchMail, ""};
        (report->type == PvpRecord::TYPE_DEFEND ? report->isDefenderRead : report->isAttackerRead) = true;
        return report;
      });
      f.On(&ReqMail::Receive, [](Account& me, int64_t id) {
        Rec<Mail> mail = Need(me, id);
        if (!MayTake(*mail)) return false;
        TakeOut(me, *mail);
        return true;
      });
      f.On(&ReqMail::Delete, [](Account& me, int64_t id) {
        // Gifts must be taken out first. A request for payment may go though its list is full,
        // because MayTake is false for it.
        if (MayTake(*Need(me, id))) return false;
        return Mails::Of(me).RemoveIf([&](auto& m) { return m->id == id; }) > 0;
      });
      f.On(&ReqMail::OneKeyReceiveAllAward, [](Account& me) {
        List<Award> all;
        // Walks over a copy of the list, so the box itself may change while gifts are given. The
        // copy's entries are still the same mails, which TakeOut empties.
        for (const Rec<Mail>& each : List<Mail>(Mails::Of(me)))
          if (MayTake(*each)) all.Add(TakeOut(me, *each));
        return all;
      });
      f.On(&ReqMail::OneKeyDeleteAllEmail, [](Account& me) {
        // Looks at the list and not at MayTake, so open requests for payment survive this, unlike
        // a single Delete. Mails without gifts go, read or not.
        Mails::Of(me).RemoveIf([](auto& m) { return m->awardlist.empty(); });
        return Mails::Of(me);
      });
      f.On(&ReqMall::HelpPay, &HelpPay);
    },
    Prepare, 60);
}  // namespace
}  // namespace server
