#pragma once
#include "engine/Component.h"
#include "net/Route.h"

// What the developers' scene stands on: a connection to the server that the setting `testServer` names, without the way
// through accounts and login. While this object lives, until a logout, all calls go out as the account `testAccount`.
class TestServerObject : public Component {
 public:
  void Start() override;
  void OnDestroy() override;

 protected:
  virtual void TestStart() {}  // the connection stands

 private:
  void InitServer();
  Rec<Route> route_;
  std::function<GameLogin()> login_;  // the game's own, given back in the end
};

// Writes down the later waves of a battle, as ReqBattleLocal reads them.
class TestBattleField : public TestServerObject {
  void TestStart() override { Record(2); }
  void Record(int wave);
};

// Asks for what a login hands out.
class TestBeforeBattle : public TestServerObject {
  void TestStart() override;
};
