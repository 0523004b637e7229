/*
 * Turns a movement into its animator state's name, with the enum value as index.
 */
#include "battle/AnimState.h"

const char* NameOf(AnimState state) {
  // The order must be the enum's: f_Run is 3, so its name stands fourth.
  constexpr const char* kNames[] = {"none",          "f_TinyIdle", "f_Idle",    "f_Run",     "f_Hit",    "f_BigHit",
                                    "f_Die",         "f_Dodge",    "f_Block",   "f_Skill",   "f_Freeze", "f_HurtNormal",
                                    "f_HurtOutFall", "f_HurtAir",  "f_StandUp", "windHurt",  "shuiHurt", "diHurt",
                                    "huoHurt",       "miss",       "f_Buff",    "f_Shift01", "f_Shift02"};
  return kNames[static_cast<int>(state)];
}
