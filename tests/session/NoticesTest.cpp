/*
 * Lets the server push changes or the client meet failures, and checks what the session then shows
 * or merges without being asked. In these tests me() is the server's account and own() the
 * client's copy of it. A test changes or queues something on the first, runs the loop with Push
 * and looks at the second. Hooks for the screens are replaced by lambdas that write down their
 * calls, so order and number can be compared as text.
 */
#include <fmt/format.h>

#include "engine/Clock.h"
#include "entities/AllRecords.h"
#include "net/Log.h"
#include "net/RemoteContext.h"
#include "net/session/ExceptionHandler.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqGuide.h"
#include "session/Session.h"
#include "SetTables.h"
#include "state/DataHelper.h"
#include "state/EventController.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "ui/ScreenHooks.h"

// What the session shows and merges by itself.
namespace {
struct NoticesTest : Session {
  PlayerExtra& own() { return *UserInstance::instance->playerExtra; }
  void Push() { Loop::Steps(4); }  // what me().pushes holds arrives
};

TEST_F(NoticesTest, AFailureShowsItsTextOrItsOffer) {
  Play("new");
  // Only item 96 has a name now. That separates the cases of code 20003 below: 96 is named in the
  // text, 95 is a number without a name, and x is no number at all.
  SetTables(R"({"ItemBase": [{"id": 96, "name": "晶尘"}]})");
  // Static, so the hooks can use it without a capture and it outlives the test. It keeps its text
  // between runs and is therefore cleared.
  static std::string did;
  did.clear();
  ScreenHooks::buyEnergy.Set([] { did += "energy "; });
  ScreenHooks::buyGold.Set([] { did += "gold "; });
  SessionHooks::OpenCharge.Set([](int panel) { did += fmt::format("charge{} ", panel); });
  // An empty text in shown means that nothing at all may appear, and an empty button that there is
  // nothing to tap and no hook may be called.
  struct {
    int code;
    const char *info, *shown, *button, *then;
  } cases[] = {
      {402, "", "服务器维护中", "", ""},
      {103, "自己的", "自己的", "", ""},
      {20003, "96,1", "晶尘数量不足", "", ""},
      {20003, "95", "数量不足", "", ""},
      {20003, "x", "道具数量不足", "", ""},
      {31007, "5", "精英副本通关次数已用完", "", ""},
      {201956, "", "", "", ""},
      {10035, "5", "VIP等级达到5级开放", "查看VIP", "charge0 "},
      {10019, "", "体力不足，是否前往购买体力？", "前往", "energy "},
      {10007, "", "您的金币不足，快去购买吧！", "购买", "gold "},
      {10009, "", "您的钻石不足，去充点小钱吧！", "充值", "charge0 "},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} {}", c.code, c.info));
    did.clear();
    auto failure = New<BizException>();
    failure->code = c.code, failure->info = c.info;
    RemoteContext().OnManagedFailed(failure);
    Loop::StepFor(0.3);
    std::string texts = Texts();
    if (*c.shown) EXPECT_NE(texts.find(c.shown), texts.npos) << texts;
    else EXPECT_EQ(texts, "");
    if (*c.button) Tap(c.button);
    // Long enough for the notice to go away, or its text would still be there in the next case.
    Loop::StepFor(5);
    EXPECT_EQ(did, c.then);
  }
}

TEST_F(NoticesTest, PushesKeepThePlayersStateUpToDate) {
  Play("new");
  auto pack = [](int id, int count) {
    auto p = New<Pack>();
    p->goodsId = id, p->goodsCount = count;
    return p;
  };
  int events = 0;
  GlobalManager::instance->eventController->PushPackUpdateEvent.Add([&](const List<Pack>&) { ++events; });
  // The null entry between the two must be skipped without losing the one after it.
  me().pushes.PushPackUpdate({pack(9001, 4), nullptr, pack(9002, 1)});
  Push();
  Rec<Pack> first = UserInstance::GetPack(9001);
  me().pushes.PushPackUpdate({pack(9001, 0)});
  Push();
  // The record fetched before the push shows the new count, so screens that hold it need not fetch
  // it again.
  EXPECT_EQ(first->goodsCount, 0) << "changed in place, and kept";
  EXPECT_EQ(UserInstance::GetCountInPack(9002), 1);
  // One event for each push, not one for each pack in it.
  EXPECT_EQ(events, 2);

  auto decoration = New<PlayerDecoration>();
  decoration->decorationId = 5, decoration->lv = 1;
  me().pushes.PushDecorationUpdate({decoration});
  Push();
  // The same decoration comes again with another level, and the client must keep the one it has.
  decoration->lv = 9;
  const int dresses = own().roleGarmentList.size();  // the characters' own
  auto old = New<RoleGarment>(), garment = New<RoleGarment>();
  old->garmentId = 999, garment->garmentId = 1000;
  me().pushes.PushDecorationUpdate({decoration});
  me().pushes.PushRoleGarmentUpdate({old, garment});
  Push();
  ASSERT_EQ(own().playerDecorationList.size(), 1);
  EXPECT_EQ(own().playerDecorationList[0]->lv, 1) << "the one owned stays";
  // Of the garments 999 and 1000 only one is added to the list.
  EXPECT_EQ(own().roleGarmentList.size(), dresses + 1);

  // A charge moves firstCharge from 0 to 1, and the red point is lit exactly when the result is 1.
  // A push without diamonds leaves 0 and 1 as they are, 2 stays 2 even with a charge, and 7
  // becomes 0.
  struct {
    int before, diamond, after, point;
  } charges[] = {{0, 0, 0, 0}, {0, 6, 1, 1}, {1, 0, 1, 1}, {2, 6, 2, 0}, {7, 6, 0, 0}};
  for (auto& c : charges) {
    own().vip->firstCharge = c.before;
    auto charge = New<ChargeInfo>();
    charge->diamond = c.diamond;
    me().pushes.PushChargeInfo(charge);
    Push();
    EXPECT_EQ(own().vip->firstCharge, c.after);
    EXPECT_EQ(UserInstance::instance->RedPoint.hasFirstChargeAward, c.point);
  }
}

TEST_F(NoticesTest, ANewLevelIsCelebratedOutsideTheGuide) {
  static std::string shown;
  shown.clear();
  SessionHooks::ShowVipLevelUp.Set([](int level) { shown += fmt::format("vip{} ", level); });
  SessionHooks::ShowLevelUp.Set([](const Rec<Player>& before, const Rec<Player>& now) {
    shown += fmt::format("{}to{} ", before->level, now->level);
  });
  Play("level60");
  // Both levels rise in one push: the VIP level is shown first, and the other hook still gets the
  // old player with level 60 beside the new one.
  me().player->level = 61, me().player->vipLevel = 7;
  me().PlayerChanged();
  Push();
  EXPECT_EQ(shown, "vip7 60to61 ");
  EXPECT_EQ(UserInstance::UserData()->level, 61);
  me().PlayerChanged();
  Push();
  EXPECT_EQ(shown, "vip7 60to61 ") << "once";
}

TEST_F(NoticesTest, NoLogHoldsTheToken) {
  // Every kind of log is switched on, so that whatever could print the token does so while the
  // output is captured.
  Log::exdebug = Log::debug = Log::info = Log::warn = Log::error = Log::business = true;
  testing::internal::CaptureStderr();
  testing::internal::CaptureStdout();
  Play("new");
  // With the connections closed, what the client does after losing them is in the log too.
  local->game.CloseAll();
  Loop::StepFor(8);
  std::string log = testing::internal::GetCapturedStderr() + testing::internal::GetCapturedStdout();
  // Switched off before the checks, because a failed one does not stop the test and later tests
  // would go on logging.
  Log::exdebug = Log::debug = Log::info = Log::warn = Log::error = Log::business = false;
  // Without this an empty log would pass the checks below.
  EXPECT_NE(log.find("StartHandler.fastEnterGame"), log.npos) << "the calls are logged";
  EXPECT_EQ(log.find(token), log.npos);
  // The token as a log of raw bytes would show it: "ab" becomes "97,98,".
  std::string bytes;  // nor as numbers
  for (char c : token) bytes += std::to_string(static_cast<int>(c)) + ",";
  EXPECT_EQ(log.find(bytes), log.npos);
}
}  // namespace
