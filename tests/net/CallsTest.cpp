/*
 * Takes calls and pushes through their whole way in bytes, with no network between. A request
 * object hands its call to Loopback, which encodes it, lets the typed service answer, handles the
 * pushes that come along and then runs the reply, all before the request returns. So a test can
 * check what its callbacks heard on the very next line. The last test goes through all known
 * functions and decodes their default answers.
 */
#include <gtest/gtest.h>

#include "engine/Report.h"
#include "entities/AllRecords.h"
#include "net/ManagedException.h"
#include "net/RemoteService.h"
#include "requests/PushDefault.h"
#include "requests/ReqBattleArena.h"
#include "requests/ReqDollHouse.h"
#include "requests/ReqLogin.h"
#include "requests/ReqPlayerFriend.h"
#include "requests/ReqRank.h"
#include "requests/ReqRole.h"
#include "requests/ServerPushes.h"

namespace {
// A client and a server in one: every call is answered at once.
struct Loopback : Sender {
  struct Player {
    int64_t lastEnemy = 0;
  } player;
  RemoteService<Player> service;
  ServerPushes pushes;
  std::string request;  // the last one's body
  int32_t failure = 0;  // the last answer's code

  // Takes the place of the current sender as soon as it is made, and the destructor puts the
  // former one back. Several at a time must therefore end in the reverse order of their making.
  Sender* before = std::exchange(AbsRequest::sender, this);

  ~Loopback() override { AbsRequest::sender = before; }

  // Writes the header, the name and the arguments, and keeps the bytes in request for the tests.
  // The 7 has to come back in the answer.
  void Send(PendingCall call) override {
    Message m;
    m.Send(int32_t{kRequest});
    m.Send(int32_t{7});
    m.Send(call.name);
    call.write(m);
    request = m.FormatLocal();
    ReceiveMsg body(request);
    Receive(ReceiveMsg::OfFrame(service.Answer(player, body, pushes)), call);
  }

  // Reads in the order of the format: header, success, name, pushes, then either the error or the
  // result. Pushes are handled first, so listeners know of a change before the caller gets the
  // answer.
  void Receive(ReceiveMsg response, PendingCall& call) {
    EXPECT_EQ(response.ReceiveInt(), kResponse);
    EXPECT_EQ(response.ReceiveInt(), 7);
    bool success = response.ReceiveBool();
    EXPECT_EQ(response.ReceiveString(), call.name);
    for (const Rec<PushContent>& push : response.ReceiveObj<List<PushContent>>()) {
      ReceiveMsg values(std::string(push->content.begin(), push->content.end()));
      AbsPusher::HandlePush(push->name, values);
    }
    failure = success ? 0 : response.ReceiveObj<Rec<BizException>>()->code;
    // After a failure the reply is not touched, so the caller's function never runs; only the code
    // is kept.
    if (!success || !call.reply) return;
    call.reply->Read(response);
    EXPECT_EQ(response.Left(), 0);
    // The state is changed before the view hears of it, so the view can already rely on it.
    call.reply->RunState();
    call.reply->Run();
  }
};

std::string Hex(const std::string& bytes) {
  std::string hex;
  for (unsigned char c : bytes) hex += fmt::format("{:02X}", c);
  return hex;
}

TEST(Calls, SendTheirArgumentsInTheirOwnWidths) {
  Loopback server;
  Rec<PageInfo> page = New<PageInfo>();
  page->pageIndex = 1, page->pageSize = 8;
  // The front is the same for all: the kind and the 7 as four bytes each, lowest byte first, then
  // the name's length in one byte and the name.
  auto expect = [&](const std::string& name, const std::string& arguments) {
    EXPECT_EQ(Hex(server.request), "0000030007000000" + fmt::format("{:02X}", name.size()) + Hex(name) + arguments);
  };
  // The first argument takes eight bytes and the second four, so 5 and 2 come out in different
  // widths.
  ReqBattleArena().NextFight(nullptr, 5, 2);
  expect("G:BattleArenaHandler.nextFight",
         "0500000000000000"
         "02000000");
  // A list begins with its length, here one entry, and -1 fills all eight bytes.
  ReqPlayerFriend().SendEnergy(nullptr, {-1});
  expect("G:PlayerFriendHandler.sendEnergy",
         "01"
         "FFFFFFFFFFFFFFFF");
  // The leading 01 says that there is a record. Fields that were not set are sent as zeros and not
  // left out.
  ReqPlayerFriend().QueryFriendListByIndex(nullptr, page);
  expect("G:PlayerFriendHandler.queryFriendListByIndex",
         "01"
         "01000000"
         "08000000"
         "00000000"
         "00000000");
  ReqLogin().HeartBeat(nullptr);
  expect("G:PlayerHandler.heartBeat", "");
}

TEST(Calls, AreAnsweredByTheServersTypedFunctions) {
  Loopback server;
  server.service.On(&ReqBattleArena::StartFight, [](Loopback::Player& player, int64_t enemyId) {
    player.lastEnemy = enemyId;
    // What is thrown here reaches the client as a failed answer with this code.
    if (enemyId < 0) throw Refused{30015, "nobody"};
    Rec<BattlePosInfo> start = New<BattlePosInfo>();
    start->progressId = enemyId + 1;
    return start;
  });
  server.service.On(&ReqRole::LevelUpBy, [](Loopback::Player&, int32_t roleId, int32_t upLevel) {
    // Several results travel as a tuple and arrive as separate arguments: one award, 3 + 4 = 7,
    // and an empty record that the callback sees as false.
    return std::tuple(List<Award>{New<Award>()}, roleId + upLevel, nullptr);
  });

  std::string heard;
  ReqBattleArena().StartFight([&](const Rec<BattlePosInfo>& start) { heard += std::to_string(start->progressId); }, 41);
  EXPECT_EQ(server.player.lastEnemy, 41);
  ReqRole().LevelUpBy(
      [&](const List<Award>& awards, int level, const Rec<PlayerRoleAttr>& attr) {
        heard += fmt::format(" {} {} {}", awards.size(), level, bool(attr));
      },
      3, 4);
  // Nobody has registered this function, so it answers with defaults: an empty list, but a record
  // that is there.
  ReqRank().ArenaRank([&](const List<ArenaRank>& all, const Rec<ArenaRank>& own) {  // a default answer
    heard += fmt::format(" {} {}", all.size(), bool(own));
  });
  EXPECT_EQ(heard, "42 1 7 false 0 true");

  ReqBattleArena().StartFight([&](const Rec<BattlePosInfo>&) { FAIL(); }, -1);
  EXPECT_EQ(server.failure, 30015);
  EXPECT_EQ(ManagedException::getInstance().get(server.failure), "对手不存在");
}

// A view that can be declared gone while the test still holds it and can look at what it heard.
struct Listener : Living {
  std::vector<Rec<Player>> heard;
  void Remove() { MarkGone(); }
  void Hear(const Rec<Player>& player) { heard.push_back(player); }
};

TEST(Calls, ChangeThePlayersStateThoughTheViewIsGone) {
  Loopback server;
  Rec<Listener> view = New<Listener>();
  Rec<Player> state;
  // The first function changes the state and runs in any case, while Hear is called only as long
  // as the view lives.
  Callback<Rec<Player>> done = On(view.get(), [&](const Rec<Player>& player) { state = player; }, &Listener::Hear);
  ReqLogin().QueryInfo(done);
  EXPECT_EQ(view->heard.at(0), state);
  state = nullptr;
  view->Remove();
  ReqLogin().QueryInfo(done);
  EXPECT_TRUE(state);
  EXPECT_EQ(view->heard.size(), 1u);
}

TEST(Pushes, AreDecodedOnceForAllWhoListen) {
  Loopback server;
  // Listeners are registered for the whole process, so the test starts with none and leaves none
  // behind.
  AbsPusher::UnregistAll();
  Rec<Listener> a = New<Listener>(), b = New<Listener>();
  PushDefault().PushPlayerInfo(On(a.get(), &Listener::Hear));
  PushDefault().PushPlayerInfo(On(a.get(), &Listener::Hear));  // the same again changes nothing
  // It is registered before b, so b hears something only if the fault of one handler doesn't stop
  // the others.
  PushDefault().PushPlayerInfo([](const Rec<Player>&) { throw std::runtime_error("a handler's fault"); });
  PushDefault().PushPlayerInfo(On(b.get(), &Listener::Hear));

  // Said while a call is answered, it arrives before the answer.
  server.service.On(&ReqLogin::ChangeName, [&](Loopback::Player&, const std::string& name) {
    Rec<Player> player = New<Player>();
    player->name = name;
    server.pushes.PushPlayerInfo(player);
    return true;
  });
  std::string before;
  // The fault is reported, and this keeps the expected report out of the output.
  SetReportSink([](const std::string&) {});
  // If the push came after the answer, at(0) would find nothing and throw.
  ReqLogin().ChangeName([&](bool) { before = a->heard.at(0)->name; }, "小明");
  EXPECT_EQ(before, "小明");
  ASSERT_EQ(a->heard.size(), 1u);
  ASSERT_EQ(b->heard.size(), 1u);
  // Both hold the same object and not equal copies, as the push is decoded once.
  EXPECT_EQ(a->heard[0], b->heard[0]);

  // The first byte promises a record and the rest breaks off. No listener may be called then, as
  // the counts below show.
  ReceiveMsg cutOff(std::string("\1\0", 2));
  EXPECT_THROW(AbsPusher::HandlePush("pushPlayerInfo", cutOff), CodecError);
  // The false takes a's registration back. The null record that follows is still news to b, who
  // now has two.
  PushDefault().PushPlayerInfo(On(a.get(), &Listener::Hear), false);
  ReceiveMsg none(std::string(1, '\0'));
  AbsPusher::HandlePush("pushPlayerInfo", none);
  EXPECT_EQ(a->heard.size(), 1u);
  EXPECT_EQ(b->heard.size(), 2u);
  AbsPusher::UnregistAll();
  SetReportSink(nullptr);
}

// Follows the records inside a record and requires each to be there. A type whose name already
// occurs in the path is skipped, or one that contains itself would never end.
void ExpectWhole(const Complex& record, const std::string& path) {
  for (const RecordField& f : record.Type().fields) {
    if (f.kind != Kind::Record || path.find(f.record->name) != path.npos) continue;
    // Fields are known only by their offset here, so the reference is read from the record's own
    // memory.
    const RecBase& part = *reinterpret_cast<const RecBase*>(reinterpret_cast<const char*>(&record) + f.offset);
    ASSERT_TRUE(part) << path << "." << f.name;
    ExpectWhole(static_cast<const Complex&>(*part.Base()), path + "." + f.record->name);
  }
}

TEST(Calls, HaveADefaultAnswerThatDecodesWhole) {
  EXPECT_EQ(AllFunctions().size(), 621u);
  for (const RemoteFunction& f : AllFunctions()) {
    // Finding the very same entry also proves that no earlier one has the same name.
    ASSERT_EQ(FindFunction(f.name), &f);
    Message m(2610);
    SendDefaults(f.results, m);
    ReceiveMsg rm(m.FormatLocal(), 2610);
    for (const ValueType& type : f.results) switch (type.kind) {
        case Kind::Bool: rm.ReceiveBool(); break;
        case Kind::Int: rm.ReceiveInt(); break;
        case Kind::Long: rm.ReceiveLong(); break;
        case Kind::Record: ExpectWhole(*rm.ReceiveRecord(*type.record), type.record->name); break;
        // The other kinds begin with a length, and by default they are empty.
        default: EXPECT_EQ(rm.ReceiveLength(), 0);
      }
    // Anything left over would mean that the defaults were written in another shape than the
    // results declare.
    EXPECT_EQ(rm.Left(), 0) << f.name;
  }
}
}  // namespace
