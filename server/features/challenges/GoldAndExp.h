#pragma once
#include "server/game/Account.h"

namespace server::Challenges {
// What one victory in the battles for gold or experience is worth to him, at the easiest difficulty.
List<Award> OneRun(const Account& me, const ChallengeDefine& gate);
}  // namespace server::Challenges
