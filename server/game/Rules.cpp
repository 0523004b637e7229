#include "server/game/Rules.h"

namespace server {
int32_t Rules::ExpOfLevel(int level) { return 50 * level * (level + 1); }
}  // namespace server
