#pragma once
#include "features/shows/TestServerObject.h"
#include "net/List.h"

struct DollHouse;
class DollHouseInfo;

// Builds the second house with the rooms that the server has of the account, and opens it for furnishing.
class TestDollHouse : public TestServerObject {
  void TestStart() override;
  Routine BulidHouse(List<DollHouse> rooms);
};
