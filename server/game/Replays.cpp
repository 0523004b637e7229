#include "server/game/Replays.h"

#include "engine/Texts.h"
#include "net/Message.h"
#include "net/ReceiveMsg.h"

namespace server {
namespace {
constexpr int kKept = 60, kGone = 30026;

List<int64_t>& Ids(Account& me) { return me.kept.Get<List<int64_t>>("replays.ids"); }
// As the protocol writes them: ten times shorter than everything else that is kept.
List<std::string>& Fields(Account& me) { return me.kept.Get<List<std::string>>("replays"); }
}  // namespace

int64_t Replays::Keep(Account& me, const BattleField& field) {
  List<int64_t>& ids = Ids(me);
  List<std::string>& fields = Fields(me);
  Message bytes(kVersion);
  bytes.Send(&field);
  ids.push_back(field.progressId), fields.push_back(Texts::ToBase64(bytes.FormatLocal()));
  if (ids.size() > kKept) ids.erase(ids.begin()), fields.erase(fields.begin());
  return field.progressId;
}

Rec<BattleField> Replays::Of(Account& me, int64_t id) {
  const List<int64_t>& ids = Ids(me);
  const auto at = std::ranges::find(ids, id);
  if (at == ids.end()) throw Refused{kGone, ""};
  ReceiveMsg bytes(Texts::FromBase64(Fields(me)[static_cast<int>(at - ids.begin())]).value_or(""), kVersion);
  return bytes.ReceiveObj<Rec<BattleField>>();
}
int64_t Replays::After(Account& me, int64_t id) {
  const List<int64_t>& ids = Ids(me);
  const int at = ids.IndexOf(id) + 1;
  return at > 0 && at < ids.size() ? ids[at] : 0;
}
}  // namespace server
