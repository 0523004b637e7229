#pragma once
#include "server/game/Account.h"

namespace server::Furniture {
constexpr int kGuidesSofa = 11030;  // that the lessons are about
void GiveForLesson(Account& me);    // what the first upgrade spends
}  // namespace server::Furniture
