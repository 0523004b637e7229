/*
 * Runs a local server on a folder of its own, takes it down, changes the JSON files it left there
 * and starts it again. The first test compares counts seen by one surviving player before and
 * after three others lose their files, then puts two files back and compares again. The second
 * does the same to world.json and then blocks a player's file while the server runs. The last one
 * touches no files and only moves the clock. Accounts belong to the running server, so after a
 * restart they are looked up again by id.
 */
#include <filesystem>

#include "engine/Clock.h"
#include "engine/Texts.h"
#include "requests/ReqBattleArena.h"
#include "requests/ReqLeagueCopy.h"
#include "requests/ReqLeagueInviteMgr.h"
#include "requests/ReqLeagueMemberMgr.h"
#include "requests/ReqLeagueMine.h"
#include "requests/ReqPlayerFriend.h"
#include "requests/ReqRank.h"
#include "requests/ReqZubChat.h"
#include "server/Calls.h"
#include "server/game/Days.h"
#include "server/game/EverySecond.h"
#include "server/game/Leagues.h"
#include "server/game/LocalServer.h"
#include "server/game/Others.h"
#include "server/game/RedPoints.h"
#include "server/game/Secrets.h"
#include "SetTables.h"
#include "Stepped.h"

// Players' files, and what becomes of everybody else when one of them is gone.
namespace server {
namespace {
struct PlayerFiles : Stepped, Calls {
  const Files files{OwnFolder("server")};
  std::unique_ptr<LocalServer> local;
  int64_t me = 0;

  void SetUp() override {
    Stepped::SetUp();
    UseShippedTables();
    std::filesystem::remove_all(files.Root());
    Clock::SetDevice(Days::At(20'000, 12, 5), 0);
    Restart();
  }
  void TearDown() override {
    local = nullptr;
    std::filesystem::remove_all(files.Root());
    Stepped::TearDown();
  }
  void Restart() {
    // The old server must be gone before the next one opens the same folder. With the assignment
    // below alone, the new one would be built while the old one still lived.
    local = nullptr;
    local = std::make_unique<LocalServer>(files.Root());
  }
  Account& Join(const std::string& username, const std::string& name) {
    Account& who = local->world.Add(username);
    World::Enter(who, name, Prepared::Level60);
    Secrets::SetPassword(who, "secret");
    return who;
  }
  Account& Me() { return *local->world.Find(me); }
  static std::string FileOf(int64_t id) { return "players/" + std::to_string(id) + ".json"; }
  // The password is the one that Join sets, so an error in the answer comes from the state of the
  // name and not from a wrong password.
  Json Post(const std::string& method, const std::string& name) {
    return Json::parse(
        local->accounts.Answer({.body = "method=" + method + "&username=" + name + "&password=secret"}).body);
  }

  // Every function, as somebody who asks for that player, and what happens by itself.
  void DoEverything(Account& me, int64_t with) {
    // Long and int arguments all get the player's id, whatever they mean to the function, and the
    // rest get defaults. Most such calls make no sense, so Refused is a fair answer. Another
    // exception is recorded as a failure with the function's name, and the loop goes on.
    for (const RemoteFunction& function : AllFunctions()) {
      SCOPED_TRACE(function.name);
      Message bytes(kVersion);
      for (const ValueType& type : function.arguments)
        if (type.kind == Kind::Long) bytes.Send(with);
        else if (type.kind == Kind::Int) bytes.Send(static_cast<int32_t>(with));
        else SendDefaults({&type, 1}, bytes);
      ReceiveMsg arguments(bytes.FormatLocal(), kVersion);
      try {
        functions.Run(me, function.name, arguments);
      } catch (const Refused&) {
      } catch (const std::exception& fault) { ADD_FAILURE() << fault.what(); }
    }
    // This stands outside the try: an exception here ends the test.
    EverySecond::LookAfter(me), RedPoints::LookAt(me);
  }
};

TEST_F(PlayerFiles, WhoIsGoneTakesNobodyWithHim) {
  Account& chief = *local->world.Prepare("league");
  const int64_t league = chief.player->leagueId;
  me = chief.id;
  // The order decides what happens to each: the first file is deleted, the second gets a member
  // added, the third is cut in half. The third also joins last and so has the highest id, which
  // the check on the newcomer relies on.
  struct {
    const char *username, *name;
    int64_t id = 0;
    std::string file = "";
  } gone[] = {{"deleted", "走丢的人"}, {"newer01", "未来的人"}, {"cutoff1", "半个人"}};
  for (auto& one : gone) {
    Account& who = Join(one.username, one.name);
    one.id = who.id;
    EXPECT_EQ(Call(who, &ReqPlayerFriend::Accost, me), Done);
    EXPECT_EQ(Call(chief, &ReqPlayerFriend::Agree, static_cast<int>(who.id)), Done);
    EXPECT_EQ(Call(who, &ReqLeagueInviteMgr::JoinLeague, league, who.id, -1), Done);
    EXPECT_EQ(Call(chief, &ReqLeagueMemberMgr::AgreeJoinLeague, who.id), Done);
    EXPECT_EQ(Call(who, &ReqLeagueCopy::StartFight, league), Done);
    // The world keeps the id of the latest battle under battle.last, so it has to be read before
    // anybody starts another.
    EXPECT_EQ(Call(who, &ReqLeagueCopy::NextFight, who.world.kept.Get<int64_t>("battle.last"), 0), Done);
    EXPECT_EQ(Call(who, &ReqZubChat::SendChatForPrivate, me, 1, "在吗"), Done);
    EXPECT_EQ(Call(chief, &ReqZubChat::ShieldPlayer, who.id), Done);
  }
  // One of them has gone over to a league whose mine is being attacked, and one is being fought.
  Leagues::Leave(*local->world.Find(gone[0].id));
  const List<LeagueMine> mines = std::get<0>(Ask(chief, &ReqLeagueMine::QueryLeagueMines));
  // The mine must have an owner, and not the chief's own league, or he could not rob it and the
  // first player could not be counted in its army.
  const Rec<LeagueMine> mine = mines.Find([&](auto& m) { return m->leagueId > 0 && m->leagueId != league; });
  Leagues::Join(*local->world.Find(gone[0].id), *Leagues::Find(local->world, mine->leagueId));
  EXPECT_EQ(Call(chief, &ReqLeagueMine::RobMine, mine->mineId), Done);
  EXPECT_EQ(Call(chief, &ReqBattleArena::StartFight, gone[1].id), Done);
  const int64_t battle = local->world.kept.Get<int64_t>("battle.last");

  // These four go through Me() at each call instead of holding chief, whose account ends with the
  // server below. So the same lambdas serve before and after a restart.
  const auto friends = [&] { return std::get<0>(Ask(Me(), &ReqPlayerFriend::QueryFriendList)).size(); };
  const auto members = [&] { return std::get<0>(Ask(Me(), &ReqLeagueMemberMgr::QueryLeagueMembers, league)).size(); };
  const auto army = [&] {
    return std::get<0>(Ask(Me(), &ReqLeagueMine::QueryLeagueMineArmy, mine->leagueId, mine->mineId)).size();
  };
  const auto rank = [&] { return std::get<1>(Ask(Me(), &ReqRank::ArenaRank))->rank; };
  const int before[] = {friends(), members(), army(), rank()};
  // No server may run while the files are changed, or a later save of it could write over the
  // changes.
  local = nullptr;

  // The whole text is kept, since two of the files are put back from it further down.
  for (auto& one : gone) one.file = *files.Read(FileOf(one.id));
  files.Delete(FileOf(gone[0].id));
  Json newer = Json::parse(gone[1].file);
  newer["player"]["horse"] = 1;
  ASSERT_TRUE(files.Write(FileOf(gone[1].id), newer.dump()));
  ASSERT_TRUE(files.Write(FileOf(gone[2].id), gone[2].file.substr(0, gone[2].file.size() / 2)));
  const std::string damaged[] = {*files.Read(FileOf(gone[1].id)), *files.Read(FileOf(gone[2].id))};

  Restart();
  EXPECT_EQ(ReportCount(), 2) << "one line for each that cannot be read";
  ResetReports();
  // All three were the chief's friends. Only two were still in his league, because the first had
  // left it for the mine's league, and so the army there loses one. His rank number falls by 3, as
  // all three stood ahead of him.
  EXPECT_EQ(friends(), before[0] - 3);
  EXPECT_EQ(members(), before[1] - 2);
  EXPECT_EQ(army(), before[2] - 1);
  EXPECT_EQ(rank(), before[3] - 3);
  EXPECT_EQ(std::get<0>(Ask(Me(), &ReqRank::ArenaRank)).size(), 50);
  EXPECT_EQ(std::get<0>(Ask(Me(), &ReqRank::SuperArenaRank)).size(), 50);
  // This fight was begun before the restart against the second player, whose file can no longer be
  // read, and it must still go on.
  EXPECT_EQ(Call(Me(), &ReqBattleArena::NextFight, battle, 0), Done);

  // Nobody gets his name or his id, and he is told the truth.
  EXPECT_EQ(Post("fullLogin", "newer01")["errorInfo"], 416);
  // A deleted player is unknown (403), while one whose file is there but unreadable gets an answer
  // of his own (416). The names of the unreadable ones stay taken, so registering them gives 415.
  EXPECT_EQ(Post("fullLogin", "deleted")["errorInfo"], 403);
  for (int i : {1, 2}) EXPECT_EQ(Post("register", gone[i].username)["errorInfo"], 415);
  EXPECT_EQ(Post("register", "newcomer")["status"], "1");
  EXPECT_GT(local->world.Named("newcomer")->id, gone[2].id);

  // A save must leave the unreadable files byte for byte as they are, or nothing would be left to
  // mend.
  EXPECT_TRUE(local->world.Save());
  EXPECT_EQ(*files.Read(FileOf(gone[1].id)), damaged[0]);
  EXPECT_EQ(*files.Read(FileOf(gone[2].id)), damaged[1]);

  // Once his file can be read he is back in his places.
  ASSERT_TRUE(files.Write(FileOf(gone[1].id), gone[1].file) && files.Write(FileOf(gone[2].id), gone[2].file));
  Restart();
  // Two of the three friends are back and the deleted one stays away. The league is complete
  // again, since he was no longer a member when the count was taken.
  EXPECT_EQ(friends(), before[0] - 1);
  EXPECT_EQ(members(), before[1]);
  EXPECT_EQ(Post("fullLogin", "newer01")["status"], "1");
  for (auto& one : gone) DoEverything(Me(), one.id);
}

TEST_F(PlayerFiles, WhatCannotBeReadOrWrittenIsNotLost) {
  me = local->world.Prepare("level60")->id;
  const std::string file = FileOf(me), broken = "{\"leagues\": [";
  local = nullptr;
  ASSERT_TRUE(files.Write("world.json", broken));
  Restart();
  EXPECT_EQ(ReportCount(), 1);
  // Reading alone does not touch the broken file. It is moved aside by the save below, under a
  // name that begins with world.json. and with its text unchanged.
  EXPECT_EQ(*files.Read("world.json"), broken);
  ResetReports();
  Me().player->gold = 4711;
  local->world.Changed(Me());
  EXPECT_TRUE(local->world.Save());
  int aside = 0;
  for (auto& name : files.List()) aside += name.starts_with("world.json.") && *files.Read(name) == broken;
  EXPECT_EQ(aside, 1);
  Restart();
  EXPECT_EQ(ReportCount(), 0);

  // Nothing can be written there for a while.
  files.Delete(file);
  // A directory with something in it takes the file's name, so the save of this player must fail
  // and be reported.
  std::filesystem::create_directories(*files.Path(file + "/full"));
  Me().player->gold = 4712;
  local->world.Changed(Me());
  Loop::StepFor(1);
  EXPECT_GT(ReportCount(), 0);
  ResetReports();
  files.Delete(file);
  // Changed is not called again: the failed save has to be repeated by itself once the place is
  // free.
  Loop::StepFor(2);
  // A missing file becomes an empty object here, so the comparison fails instead of an empty
  // optional being read.
  EXPECT_EQ(Json::parse(files.Read(file).value_or("{}"))["player"]["gold"], 4712);
}

TEST_F(PlayerFiles, EnergyComesBackAfterAClockThatRanAhead) {
  me = local->world.Prepare("level60")->id;
  Clock::SetDevice(Days::At(20'400, 12), 0);
  Me().RecoverEnergy();
  // Set after RecoverEnergy, which brings the account up to day 20'400, so that nothing is added
  // to the 10.
  Me().player->energy = 10;
  Clock::SetDevice(Days::At(20'000, 12), 0);
  Me().RecoverEnergy();
  EXPECT_EQ(Me().player->energy, 10);
  // engeryRecover is in seconds and the clock in milliseconds, so this is the time for three
  // points: 10 becomes 13. Had the account kept waiting for day 20'400, nothing would come back
  // for 400 days.
  Clock::SetDevice(Days::At(20'000, 12) + 3'000LL * Me().player->engeryRecover, 0);
  Me().RecoverEnergy();
  EXPECT_EQ(Me().player->energy, 13);
}
}  // namespace
}  // namespace server
