#pragma once
#include "server/game/World.h"

// Mails with things in them, from any feature:
//   Mails::Send(me, {.title = "竞技场排名奖励", .text = "…", .awards = "2,0,50;0,13,5"});
// Who takes out what lies in one is the mail screen's matter.
namespace server::Mails {
struct Letter {
  std::string title, text;
  std::string awards = {};  // "kind,id,count;…"
  int type = 0;             // a Mail::TYPE_
  std::string sender = "Ivralan";
  std::string extra = {};  // what the client needs for this type
};
Rec<Mail> Send(Account& to, const Letter& letter);
List<Mail>& Of(Account& me);            // the newest last
List<PvpRecord>& Reports(Account& me);  // of robberies, which the mail screen shows too; the newest last
}  // namespace server::Mails
