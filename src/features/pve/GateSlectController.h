#pragma once
#include "entities/GateDefine.h"
#include "entities/PlaceInfo.h"
#include "net/List.h"
#include "ui/BaseController.h"

// The map of a chapter with its gates, where most battles begin. Others open it at a gate:
//   Open<GateSlectController>([](auto& map) { map.curSeason = 1, map.ChapterId = 3; });
struct GateSlectController : EasyBaseController<class GateSlectView> {
  int curSeason = -1, ChapterId = 1;
  bool isElite = false;
  int gatteId = 0;           // chosen, or fought last
  bool isGoto = false;       // opens the panel of that gate at once
  bool canTurnBack = false;  // back leads to the screen before, not to the list of chapters

  // For a wild pet. Which one is fought for follows from the gate whose panel is open.
  bool isGetPetMode = false;
  int petId = 0, petGateId = 0;
  Rec<PlaceInfo> placeInfo;  // the guide's own, which no server knows

  // What a battle leaves behind
  bool isBack = false;
  int maxGateId = 0;  // how far the player had come before it

  List<GateDefine> gateDefineData;  // the gates that show

  void DoinitBack(Rec<BaseModel> back) override;
};
