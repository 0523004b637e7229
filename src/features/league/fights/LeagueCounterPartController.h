#pragma once
#include "ui/BaseController.h"

// The league's dungeons: its boss, the weekly trial, and what is still to come.
struct LeagueCounterPartController : EasyBaseController<class LeagueCounterPartView> {
  void OnShow() override;
};
