/*
 * Keeps, in the account, the ids of advertisements that were watched but not yet spent. Record
 * takes the next number of a kept counter and lists it, and a ticket buys such a record too. A
 * claim must first remove an id from the list, which refuses a second claim on it.
 */
#include "server/features/activities/Ads.h"

#include "requests/ReqAd.h"
#include "requests/ReqPack.h"
#include "server/game/Feature.h"
#include "server/game/Tables.h"

namespace server {
namespace {
constexpr int kUnknown = 99050, kTicket = 88;

List<int64_t>& Open(Account& me) { return me.kept.Get<List<int64_t>>("ads.open"); }  // records that were not used yet

const Feature ads([](Functions& f) {
  f.On(&ReqAd::RecordPlayerAdRecord, &Ads::Record);
  f.On(&ReqPack::UseAdTicket, [](Account& me) {
    me.Take(Award::TYPE_ITEM, kTicket, 1);
    return Ads::Record(me);
  });
  f.On(&ReqAd::GetSeeAdSuccessAward, [](Account& me, int32_t recordId, int32_t type) {
    Ads::Use(me, recordId);
    const Rec<AdAwardConf> row = XmlSysConfig::AdAwardConfs().Find([&](auto& r) { return r->type == type; });
    // A type without a row pays this fixed text instead of being refused.
    return me.GiveText(row ? row->awards : "2,0,10")[0];
  });
});
}  // namespace

int64_t Ads::Record(Account& me) {
  const int64_t id = ++me.kept.Get<int64_t>("ads.last");
  Open(me).push_back(id);
  return id;
}
void Ads::Use(Account& me, int64_t recordId) {
  if (!Open(me).RemoveIf([&](auto id) { return id == recordId; })) throw Refused{kUnknown, ""};
}
void Ads::UseNewest(Account& me) {
  if (Open(me).empty()) throw Refused{kUnknown, ""};
  Open(me).pop_back();
}
int64_t Ads::Watched(const Account& who) { return who.kept.Copy<int64_t>("ads.last"); }
}  // namespace server
