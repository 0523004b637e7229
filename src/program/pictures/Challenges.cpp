#include "config/XmlSysConfig.h"
#include "entities/ChallengeDefine.h"
#include "program/Pictures.h"
#include "ui/ScreenNamed.h"

namespace {
void Open(const char* module) {
  const auto row = XmlSysConfig::ChallengeDefineList().Find([&](auto& c) { return c->module == module; });
  ScreenNamed("GoldBattleController").With("challengeDefine", row).Open();
}
}  // namespace

PICTURE(challenges, "level60") { ScreenNamed("ChallengeController").Open(); }
PICTURE(star_board, "level60") { ScreenNamed("StarpveController").Open(); }
PICTURE(challenge_gold, "level60") { Open("Gold"); }
PICTURE(challenge_exp, "level60") { Open("Exp"); }
