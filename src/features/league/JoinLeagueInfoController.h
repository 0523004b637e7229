#pragma once
#include "entities/League.h"
#include "ui/BaseController.h"

// An invitation into a league, out of a mail or the chat.
struct JoinLeagueInfoController : EasyBaseController<class JoinLeagueInfoView> {
  Rec<League> league;
  int64_t emailId = 0;  // 0: from the chat
};
