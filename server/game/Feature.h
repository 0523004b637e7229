#pragma once
#include "server/game/World.h"

namespace server {
using Functions = RemoteService<Account>;

// What one feature brings to the server: its functions, and what the prepared players have of it. It registers itself:
//   static const Feature mail(
//       [](Functions& f) {
//         f.On(&ReqMail::Read, [](Account& me, int64_t mailId) { … });
//       },
//       [](Account& me, Prepared as) {
//         if (as >= Prepared::Level60) me.kept.Get<List<Mail>>("mails") = SomeMails();
//       });
class Feature {
 public:
  using Add = void (*)(Functions& functions);
  using Prepare = void (*)(Account& me, Prepared as);
  explicit Feature(Add add, Prepare prepare = nullptr, int order = 0);  // low order prepares first

  static void AddAll(Functions& functions);
  static void PrepareAll(Account& me, Prepared as);

 private:
  static std::multimap<int, const Feature*>& All();
  Add add_;
  Prepare prepare_;
};
}  // namespace server
