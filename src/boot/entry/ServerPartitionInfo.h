#pragma once
#include <string>

#include "engine/PerRun.h"
#include "engine/Rec.h"

// One game server to choose. A partition of the account service stands for several, numbered in a row.
struct ServerPartitionInfo : Counted {
  enum Status { STATUS_SMOOTH = 10, STATUS_HOT = 20, STATUS_NEW = 30, STATUS_MAINTAIN = 40, STATUS_TESTING = 60 };
  int id = 0;  // of the partition
  int status = STATUS_SMOOTH;
  int serverLogicId = 0;    // its own number, from 1
  std::string serverGroup;  // how the game server calls itself
  std::string address;      // "host:port"
  std::string name;
};

// The server that was entered last.
struct ServerEntered {
  int id = 0;
  std::string name;
};
inline PerRun<ServerEntered> EnteredServer;
