/*
 * Answers the client's mail requests: listing, reading, taking awards and deleting, for one mail
 * or for all, together with the reports of arena fights. The mails live in the box that Mails
 * keeps. Taking always runs through MayTake and then TakeOut, so single and bulk requests follow
 * the same rules.
 */
#include "requests/ReqMail.h"
#include "server/features/shop/Shop.h"
#include "server/game/Feature.h"
#include "server/game/Mails.h"
#include "server/game/RedPoints.h"

// The mail box. What was taken from a mail is gone from it, so nothing can be taken twice.
namespace server {
namespace {
constexpr int kNoSuchMail = 60001;

Rec<Mail> Need(Account& me, int64_t id) {
  Rec<Mail> mail = Mails::Of(me).Find([&](auto& m) { return m->id == id; });
  if (!mail) throw Refused{kNoSuchMail, ""};
  return mail;
}
bool AsksToPay(const Mail& mail) { return mail.mailType == Mail::TYPE_REQUEST_PAY; }
// A mail that asks for payment never hands out its awards here, even when it carries some.
bool MayTake(const Mail& mail) { return !mail.awardlist.empty() && !AsksToPay(mail); }
List<Award> TakeOut(Account& me, Mail& mail) {
  // The awards leave the mail before any is given. What is returned is what the giving reported,
  // which need not be the mail's own list.
  const List<Award> things = std::exchange(mail.awardlist, {});
  mail.awards.clear(), mail.isRead = mail.isReceive = 1;
  List<Award> given;
  for (const Rec<Award>& thing : things) {
    if (thing->type == Award::TYPE_ITEM) given.Add(Shop::GiveThing(me, thing->itemId, thing->num));
    else given.push_back(me.Give(thing->type, thing->itemId, thing->num));
  }
  return given;
}

const RedPoints reports([](Account& me, RedPointInfo& shows) {
  // The dot shows only for defences that were lost and not yet read; won ones and own attacks do
  // not light it.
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
        // A mail with awards still to take is kept and answered with false, while an unknown id is
        // refused by Need.
        if (MayTake(*Need(me, id))) return false;
        return Mails::Of(me).RemoveIf([&](auto& m) { return m->id == id; }) > 0;
      });
      f.On(&ReqMail::OneKeyReceiveAllAward, [](Account& me) {
        List<Award> all;
        // Goes over a copy of the list, so the loop holds even if the box should change while
        // things are given.
        for (const Rec<Mail>& each : List<Mail>(Mails::Of(me)))
          if (MayTake(*each)) all.Add(TakeOut(me, *each));
        return all;
      });
      f.On(&ReqMail::OneKeyDeleteAllEmail, [](Account& me) {
        // Looks at the awards alone: a payment request that still carries some stays, although
        // Delete would remove it.
        Mails::Of(me).RemoveIf([](auto& m) { return m->awardlist.empty(); });
        return Mails::Of(me);
      });
    },
    Prepare, 60);
}  // namespace
}  // namespace server
