/*
 * Plays a player's purchase against a server in the same process while the connection is
 * disturbed, then compares what client and server hold. A case joins a row of kPurchases, a row of
 * kMoments and whether the player leaves or retries. Begin logs in and opens the screen, the
 * moment arranges the disturbance, Shop taps and answers questions until the result can be read,
 * and ExpectPaidOnce counts the answers the server has kept. Frames that pass while the player
 * waits also run Happen, so the server can die or come back in the middle of a wait.
 */
#include <fmt/format.h>

#include <filesystem>
#include <span>

#include "entities/AllRecords.h"
#include "features/house/SweepManager.h"
#include "hub/Road.h"
#include "net/RemoteContext.h"
#include "server/game/Leagues.h"
#include "state/Hooks.h"
#include "ui/ScreenNamed.h"

// Whatever happens to the connection while a player pays: in the end he has paid once for what he wanted once, and has it.
// Each purchase meets some of the moments; with WHOLE=1 all of them, for some minutes.
namespace {
namespace fs = std::filesystem;
using server::Instead;

struct Paying;
// `function` both picks the call to disturb and tells its answers apart from others when they are
// counted, so it must match the server's name exactly. `open` gets the test as an argument because
// a plain function pointer cannot capture it; it may run again after a new login.
struct Purchase {
  const char *name, *as;
  void (*open)(Paying&);             // what stands before the button
  std::vector<const char*> buttons;  // the last one pays
  const char* function;              // the server's
  const char* got;                   // what can be read then, or after a minus what no longer can
};
struct Moment {
  const char* name;
  void (*happen)(Paying&);  // just before the tap
};
// Holds references, so the purchase and the moment must outlive the tests; both lie in static
// storage.
struct Case {
  const Purchase& wanted;
  const Moment& moment;
  bool leaves;  // he answers questions with 退出, and logs in again
};
// Gives names such as DrawClosedBefore or MallClosedUnheardLeaving. They must differ for each case
// and hold only letters, digits and underscores, or gtest does not accept them.
std::string NameOf(const Case& c) { return std::string(c.wanted.name) + c.moment.name + (c.leaves ? "Leaving" : ""); }
// gtest finds this by its signature and uses it in messages; without it the raw bytes of the case
// would be printed.
void PrintTo(const Case& c, std::ostream* out) { *out << NameOf(c); }

struct Paying : Journey, testing::WithParamInterface<Case> {
  Paying() : Journey(Whole) {}
  const Purchase& wanted = GetParam().wanted;
  const bool leaves = GetParam().leaves;
  std::string story;
  double began = 0;

  void Begin() {
    // Set before the journey begins, so that its waits can use it too. Happen comes after the
    // step, so the server is taken away between frames and not within one.
    person.frame = [this] { Loop::Step(1 / 30.), Happen(); };
    Journey::Begin(wanted.as);
    wanted.open(*this);
    began = Clock::Real();
    // Needs at least one answer by now. Its number shows later whether the server has dropped old
    // ones.
    firstAnswer_ = me().answers.begin()->first;
  }
  void Note(const std::string& what) { story += fmt::format("{:.1f} {}; ", Clock::Real() - began, what); }

  // --- What happens to the connection
  server::GameServer& game() { return local->game; }
  // The time counts from this call, not from the first tap; the action runs in the first frame
  // after it is due.
  void Later(double seconds, std::function<void()> what) {
    later_.emplace_back(Clock::Real() + seconds, std::move(what));
  }
  void WhenPaid(std::function<void()> what) { whenPaid_ = std::move(what); }
  void Next(Instead what, int value = 0) { game().Next(wanted.function, what, value); }
  void NextLogin(Instead what, int value = 0) { game().Next("StartHandler.fastEnterGame", what, value); }
  // Can come due while the server is down, so it looks for one first.
  void Wake() {
    if (local) game().slow = 0, game().silent = false;
  }
  // What is on the disk now is all that remains.
  void Kill(double away) {
    // The copy is taken before the server is destroyed and takes the folder's place afterwards, so
    // whatever the server still writes while closing is lost, as in a crash. A copy left from
    // before has to go first, and the old folder before the rename. `local` stays null until
    // `away` seconds have passed.
    const fs::path disk = OwnFolder("disk");
    fs::remove_all(disk), fs::copy(folder, disk, fs::copy_options::recursive);
    local = nullptr;
    fs::remove_all(folder), fs::rename(disk, folder);
    Later(away, [this] { local = std::make_unique<server::LocalServer>(folder); });
  }
  // The server carries out the purchase but does not answer; it is killed in the first frame in
  // which Paid sees the purchase.
  void KillWhenPaid(double away) {
    Next(Instead::Never);
    WhenPaid([this, away] { Kill(away); });
  }

  // --- What he does
  void Tap(std::initializer_list<const char*> texts) {
    for (const char* text : texts) person.Tap(text), person.Wait(1);
  }
  void OpenScreen(ScreenNamed screen) { screen.Open(), person.Wait(2); }
  void OpenRole(const char* tab, int role = 1) {
    OpenScreen(ScreenNamed("RoleController").With("goToDetailRole", true).With("RoleId", role));
    Tap({tab});
  }
  static bool Reads(const std::string& text) { return Texts().find(text) != std::string::npos; }
  // The text must be on the screen, since the label is used without a test.
  static glm::vec2 Place(const char* text) {
    const auto label = Person::Find(text);
    return Person::Middle(label->Object(), label->GetBox());
  }
  // A button that cannot be tapped within 2 seconds is passed over, so a purchase in two steps,
  // such as 购买 and then 确定, can still go on with the second.
  void Press() {
    Note("taps");
    for (const char* button : wanted.buttons)
      if (person.WaitFor([&] { return Person::CanTap(button); }, 2)) person.TapAt(Place(button));
  }
  // Goes on until he has it, and taps again whenever he can and sees nothing of it.
  void Shop() {
    Press();
    // 400 seconds outlast the longest absence of the server, the 200 of KilledForMinutes.
    for (const double end = Clock::Real() + 400; Clock::Real() < end;) {
      // A leading minus turns the question round. For "-刷新一下" `gone` is 1, adding it to the
      // pointer skips the minus, and he waits until 刷新一下 can no longer be read. For "26级" it is 0,
      // and he waits until it can.
      const bool gone = *wanted.got == '-';
      if (person.WaitFor([&] { return Reads(wanted.got + gone) != gone; }, 0.8)) return Note("has it");
      // A demand to log in again is obeyed even by a player who would retry. This has to come
      // before the next branch, which would answer 是否重试 with a retry for the one who leaves.
      if (Reads("重新登录") || (leaves && Reads("是否重试"))) {
        LogInAgain();
        // The new login has replaced the screen that would have shown the result, so the server's
        // record decides; he buys again only if it holds nothing.
        if (Paid()) return Note("finds it");
        wanted.open(*this), Press();
      } else if (Reads("是否重试")) {
        Note("goes on"), person.Tap("确定");
      } else if (Person::CanTap(wanted.buttons[0])) {
        Press();
      }
    }
    ADD_FAILURE() << "he gives up: " << story;
  }
  void LogInAgain() {
    Note("leaves");
    person.Tap(Reads("退出") ? "退出" : "确定");
    // A login needs a server that is there and speaks; 300 seconds cover an absence of 200.
    ASSERT_TRUE(person.WaitFor([this] { return !ServerObjectView::isExit() && local && !game().silent; }, 300));
    person.Wait(2);
    Enter("Main");
    ServerObjectView::Start(server::LocalServer::kInner);
    person.Wait(0.5);
    Login();
    Loop::Steps(20);
    UserInstance& own = *UserInstance::instance;
    ASSERT_TRUE(own.playerExtra);
    own.isShowActivity = own.isShowActivityCenter = own.isShowPromotion = own.isShowReturnReward = true;
    UIManager::NextMoudle(New<MainGameController>());
    ASSERT_TRUE(person.WaitFor(Open("MainGameController"), 10)) << Texts();
    person.Wait(1);
  }

  // --- What has come of it
  int Paid() {  // how often the server has done it
    int times = 0;
    for (auto& [number, answer] : me().answers) {
      ReceiveMsg m = ReceiveMsg::OfFrame(answer, server::kVersion);
      m.ReceiveInt(), m.ReceiveInt();
      times += m.ReceiveBool() && m.ReceiveString() == wanted.function;
    }
    return times;
  }
  void ExpectPaidOnce() {
    // `local` is tested first because a killed server may not be back yet.
    ASSERT_TRUE(person.WaitFor([this] { return local && me().connected; }, 60)) << story;
    person.Wait(2);
    EXPECT_EQ(Paid(), 1) << story;
    // If the oldest answer were gone, the purchase could be missing from the count as well. From
    // 32 answers on this is not checked.
    if (me().answers.size() < 32)
      EXPECT_EQ(me().answers.begin()->first, firstAnswer_) << "the server has forgotten what it has done: " << story;
    // The client keeps its own figures, so a price taken twice or not at all on its side shows
    // here even when the server counted once.
    EXPECT_EQ(UserInstance::UserData()->diamond, me().player->diamond) << story;
    EXPECT_EQ(UserInstance::UserData()->gold, me().player->gold) << story;
    EXPECT_FALSE(Reads("是否重试")) << story;
    EXPECT_FALSE(UILoading::Showing()) << story;
    // `name` is a char pointer; as a string its text is compared and not its address.
    if (wanted.name == std::string("Gate")) ResetReports();  // a battle tells when its waves are late
  }

 private:
  void Happen() {
    // Once the action has been taken out, Paid is no longer asked here, which matters because the
    // action may have destroyed the server. Taking it out before the call also lets it set a new
    // one.
    if (whenPaid_ && Paid()) std::exchange(whenPaid_, nullptr)();
    // Goes by index and moves the function out before calling it, because an action may call Later
    // and make the vector grow. Entries that are done stay, with an empty function.
    for (size_t i = 0; i < later_.size(); ++i)
      if (later_[i].second && Clock::Real() >= later_[i].first) std::exchange(later_[i].second, nullptr)();
  }
  std::vector<std::pair<double, std::function<void()>>> later_;
  std::function<void()> whenPaid_;
  int firstAnswer_ = 0;
};

// The order counts: Cases pairs rows with moments by index, and WithoutAFault takes just the first
// row unless WHOLE is set. The last text must not be readable before the purchase, or after a
// minus must be, else Shop would think it done at once.
const Purchase kPurchases[] = {
    {"Draw",
     "level60",
     [](Paying& t) { t.Tap({"契约", "查看"}); },
     {"契约10次"},
     "G:MagicShopHandler.buyNew",
     "恭喜获得"},
    {"Mall",
     "level60",
     [](Paying& t) { t.Tap({"商城", "初级经验瓶"}); },
     {"购买"},
     "G:MallHandler.buyMallGood",
     "恭喜获得"},
    {"Energy",
     "level60",
     [](Paying& t) { ScreenHooks::buyEnergy(), t.person.Wait(1); },
     {"购买"},
     "G:MallHandler.buyEnergy",
     "8/9"},
    {"Strengthening",
     "level120",
     [](Paying& t) { t.OpenRole("强化"); },
     {"强化"},
     "G:RoleStrengthenHandle.StrengthenRole",
     "26级"},
    {"Ring", "level60", [](Paying& t) { t.OpenRole("洗练"); }, {"刷新"}, "G:RoleRingHandler.randomFresh", "-刷新一下"},
    {"Garment",
     "level60",
     [](Paying& t) { t.OpenRole("时装", 2); },
     {"购买", "确定"},
     "G:PlayerRoleHandle.buyRoleGarment",
     "换上"},
    {"Gold",
     "level60",
     [](Paying& t) { ScreenHooks::buyGold(), t.person.Wait(1); },
     {"摇一摇"},
     "G:MallHandler.buyGold",
     "16/17"},
    {"Donation",
     "league",
     [](Paying& t) {
       server::Leagues::Kept<List<int64_t>>(t.local->world, t.me().player->leagueId, "readers")
           .push_back(t.id);  // of the notice
       t.Tap({"家族", "大厅", "捐献", "+1000"});
     },
     {"捐献"},
     "G:LeagueHandler.upgradeLeagueLevel",
     "感谢您提升家族等级经验"},
    {"Gate",
     "level60",
     [](Paying& t) {
       t.Tap({"副本"}), t.person.Wait(1);
       t.person.TapAt(UIRoot::Current()->ToPixel({-384, -108})), t.person.Wait(1);
     },
     {"挑战"},
     "G:BattleCareerHandler.startFight",
     "获得奖励"},
    {"Pets",
     "level60",
     [](Paying& t) {
       UserInstance::instance->playerExtra->petPlace->petInfoList.clear();  // no boss to ask about
       t.OpenScreen(ScreenNamed("PetRadarController"));
     },
     {"探索"},
     "G:PetHandler.search",
     "2/3"},
    {"Tree",
     "level60",
     [](Paying& t) {
       Hooks::VisitDollHouse(UserInstance::instance->playerExtra->dollHouseList, {}, nullptr, true);
       t.person.Wait(8);
       SweepManager::Ins()->GoToTreeView(), t.person.Wait(2);
     },
     {"施肥"},
     "G:DollHouseEventHandler.useMuck",
     "|0|肥料"},
    {"Task",
     "level60",
     [](Paying& t) { t.person.TapThing("TASK"), t.person.Wait(1); },
     {"全部领取"},
     "G:QuestHandler.receiveAllDailyQuestAward",
     "恭喜获得"},
};

// These run once, with the screen open and before the first tap of Shop. What is to strike later
// is left behind with Next, Later or WhenPaid.
const Moment kMoments[] = {
    {"ClosedBefore", [](Paying& t) { t.game().CloseAll(), t.person.Wait(0.3); }},
    {"ClosedUnheard", [](Paying& t) { t.Next(Instead::CloseFirst); }},
    {"ClosedUnanswered", [](Paying& t) { t.Next(Instead::Close); }},
    {"ClosedAtTheLoginToo", [](Paying& t) { t.Next(Instead::Close), t.NextLogin(Instead::Close); }},
    {"LateByFive", [](Paying& t) { t.Next(Instead::Late, 5); }},
    {"LateByTwenty", [](Paying& t) { t.Next(Instead::Late, 20); }},
    {"Frozen", [](Paying& t) { t.game().slow = 8, t.Later(8, [&t] { t.Wake(); }); }},
    {"Unheard", [](Paying& t) { t.game().silent = true, t.Later(20, [&t] { t.Wake(); }); }},
    {"Killed", [](Paying& t) { t.KillWhenPaid(1); }},
    {"KilledForLong", [](Paying& t) { t.KillWhenPaid(25); }},
    {"KilledForMinutes", [](Paying& t) { t.KillWhenPaid(200); }},
    {"LoginUnanswered", [](Paying& t) { t.Next(Instead::Close), t.NextLogin(Instead::Never); }},
    {"LostAgainAfterMinutes",  // the answer to the retry, too
     [](Paying& t) {
       // The 170 seconds pass before he taps at all, and the 16 count from then, so the server
       // wakes while he is already waiting.
       t.game().silent = true, t.person.Wait(170);
       t.Next(Instead::Never), t.Later(16, [&t] { t.Wake(); });
     }},
    {"LoginRefused", [](Paying& t) { t.Next(Instead::Close), t.NextLogin(Instead::Refuse, 99999); }},  // maintenance
    {"LoginSlow",
     [](Paying& t) {
       // The login is slowed before the connections close; the other way round, the new login
       // could slip through undelayed.
       t.NextLogin(Instead::Late, 3), t.game().CloseAll();
       t.person.WaitFor([] { return Route::GetDefault()->IsInited(); }, 10);
     }},
    {"LoginLost",  // with a newer call behind it
     [](Paying& t) {
       // The reconnect is left unanswered first, then the push brings it on. The purchase behind
       // it is carried out but not answered either, and the connection closes once the server has
       // recorded it.
       t.game().Next("StartHandler.reconnect", Instead::Never), t.me().pushes.PushSessionNotLogin(0),
           t.person.Wait(0.3);
       t.Next(Instead::Never), t.WhenPaid([&t] { t.game().CloseAll(); });
     }},
};

// Only the presence of the variable is tested, so WHOLE=0 also asks for everything.
const bool whole = getenv("WHOLE");

// Without WHOLE each moment gets one case: the twelve purchases are dealt out in turn, and at odd
// moments he leaves. Moment 1, ClosedUnheard, meets Mall and he leaves; moment 12 starts again
// with Draw and he stays. That makes 16 cases against 16 × 12 × 2 = 384.
std::vector<Case> Cases() {
  std::vector<Case> cases;
  for (size_t m = 0; m < std::size(kMoments); ++m)
    for (size_t p = 0; p < std::size(kPurchases); ++p)
      for (const bool leaves : {false, true})
        if (whole || (p == m % std::size(kPurchases) && leaves == (m % 2 == 1)))
          cases.push_back({kPurchases[p], kMoments[m], leaves});
  return cases;
}
// `nothing` is static because the cases refer to it after this has returned. Its `happen` is null,
// so a test over these cases must not call it.
std::vector<Case> WithoutAFault() {
  static const Moment nothing{"", nullptr};
  std::vector<Case> cases;
  for (const Purchase& purchase : std::span(kPurchases).first(whole ? std::size(kPurchases) : 1))
    cases.push_back({purchase, nothing, false});
  return cases;
}
const auto name = [](const testing::TestParamInfo<Case>& info) { return NameOf(info.param); };
}  // namespace

TEST_P(Paying, OnceWhateverHappensToTheConnection) {
  Begin();
  GetParam().moment.happen(*this);
  Shop();
  // Leaves time for late answers and retries to arrive, which a count taken at once would miss.
  person.Wait(20);  // no question follows
  ExpectPaidOnce();
}
INSTANTIATE_TEST_SUITE_P(, Paying, testing::ValuesIn(Cases()), name);

// An impatient player on a slow line: the answer to something else does not lift the mask between his taps.
using PayingTwice = Paying;
TEST_P(PayingTwice, QuicklyCostsOnce) {
  Begin();
  game().slow = 0.5;
  for (size_t i = 0; i + 1 < wanted.buttons.size(); ++i) person.TapAt(Place(wanted.buttons[i])), person.Wait(0.5);
  // The place is found while the button is still in sight, so that the second tap hits the same
  // pixel whatever covers it by then.
  const glm::vec2 pay = Place(wanted.buttons.back());
  // Goes out 0.3 seconds before the first tap, and the second tap follows 0.2 later: with a delay
  // of 0.5 its answer comes in about when he taps again.
  ReqLogin(SimpleContext::GetDefault()).EnegryRecover([](bool) {});
  person.Wait(0.3);
  person.TapAt(pay), person.Wait(0.2), person.TapAt(pay);
  person.Wait(2);
  Wake(), person.Wait(30);
  ExpectPaidOnce();
}
INSTANTIATE_TEST_SUITE_P(, PayingTwice, testing::ValuesIn(WithoutAFault()), name);
