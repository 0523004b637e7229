#pragma once
#include "server/game/Account.h"

// What a player has reached in the story, for all server functions about gates.
namespace server::Gates {
constexpr int kNoGate = 30001, kClosed = 30003, kWinTheOneBefore = 30004, kNoTries = 31007;

Rec<SectionInfo> Won(const Account& me, int gateId);  // none: never
int Stars(const Account& me, int gateId, bool elite);
int32_t SectionInfo::* StarOf(bool elite);
Rec<GateDefine> Need(const Account& me, int gateId, bool elite);  // refuses a gate that he cannot enter yet
bool IsOpen(const Account& me, int gateId, bool elite);
int Energy(const Account& me, bool elite);  // for one try

// Elite gates have a few tries each day; what was used up counts with each victory.
GateTry& Today(Account& me, int gateId);
void NeedTries(Account& me, int gateId, int count);
}  // namespace server::Gates
