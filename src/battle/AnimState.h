#pragma once

// The movements of a unit. Their names are those of the animator's states.
enum class AnimState {
  none,
  f_TinyIdle,
  f_Idle,
  f_Run,
  f_Hit,
  f_BigHit,
  f_Die,
  f_Dodge,
  f_Block,
  f_Skill,
  f_Freeze,
  f_HurtNormal,
  f_HurtOutFall,
  f_HurtAir,
  f_StandUp,
  windHurt,
  shuiHurt,
  diHurt,
  huoHurt,
  miss,  // a dodge: no movement of its own
  f_Buff,
  f_Shift01,
  f_Shift02
};
const char* NameOf(AnimState state);
