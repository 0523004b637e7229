/*
 * Keeps each account's mails and robbery reports with the account, sends mails, and works out
 * whether the mail button shows a red point.
 */
#include "server/game/Mails.h"

#include "server/game/RedPoints.h"

namespace server {
List<Mail>& Mails::Of(Account& me) { return me.kept.Get<List<Mail>>("mails"); }

List<PvpRecord>& Mails::Reports(Account& me) { return me.kept.Get<List<PvpRecord>>("reports"); }

Rec<Mail> Mails::Send(Account& to, const Letter& letter) {
  auto mail = New<Mail>();
  // One counter for the whole world, so mails of different players differ in id too.
  mail->id = ++to.world.kept.Get<int64_t>("mails.last");
  mail->title = letter.title, mail->content = letter.text, mail->senderName = letter.sender;
  mail->awards = letter.awards, mail->awardlist = ReadAwards(letter.awards);
  mail->mailType = letter.type, mail->extraInfo = letter.extra, mail->sendTime = World::Now();
  Of(to).push_back(mail);
  to.pushes.PushNewMail(1);
  to.world.Changed(to);
  return mail;
}

// A read mail still calls while things lie in it, except one of TYPE_REQUEST_PAY, which stops once
// read.
static const RedPoints unread([](Account& me, RedPointInfo& shows) {
  auto calls = [](auto& mail) {
    return !mail->isRead || (!mail->awardlist.empty() && mail->mailType != Mail::TYPE_REQUEST_PAY);
  };
  shows.hasNewMail = Mails::Of(me).Find(calls) ? 1 : 0;
});
}  // namespace server
