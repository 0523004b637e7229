#include <semaphore.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <set>

#include "boot/platform/LoginStrategy.h"
#include "hub/Road.h"

// Somebody taps everything: at each new screen the program forks, client and server together, once for each thing to tap.
// After each tap nothing may be reported, the client holds what the server holds, and something leads back to the hub.
// That takes minutes, so only who asks for it gets it, as .ci/run does. CRAWL=7 goes that many taps deep.
//   build/checked/test_features --gtest_also_run_disabled_tests --gtest_filter='*Crawl*'
namespace {
struct Shared {  // by all copies of the program
  sem_t places;  // so many of them work at once
  std::atomic<int> taps, faults;
  std::atomic<uint64_t> seen[1 << 16];
  bool IsNew(const std::string& screen) {
    const uint64_t key = std::hash<std::string>()(screen) | 1;
    for (size_t i = key % std::size(seen);; i = (i + 1) % std::size(seen)) {
      uint64_t was = 0;
      if (seen[i].compare_exchange_strong(was, key)) return true;
      if (was == key) return false;
    }
  }
};
using Way = std::pair<std::string, Ref<TapArea>>;  // what it is called, and what to tap

struct Corner {
  const char* player;
  const char* button;  // of the hub, behind which it lies
};

struct Crawl : Journey, testing::WithParamInterface<Corner> {
  Shared& all =
      *static_cast<Shared*>(mmap(nullptr, sizeof(Shared), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  const size_t deepest = getenv("CRAWL") ? static_cast<size_t>(atoi(getenv("CRAWL"))) : 5;
  std::vector<std::string> path;

  void Fault(const std::string& what) {
    std::string taps;
    for (auto& tap : path) taps += " / " + tap;
    ++all.faults;
    fprintf(stderr, "%s: %s%s\n", GetParam().player, what.c_str(), taps.c_str());
  }
  static std::string Top() { return UIManager::getCurrUIController()->Name(); }

  static bool TakesTaps(const TapArea& tap) {
    const glm::vec2 at = Eyes::OnCanvas(tap.Object(), tap.Area().Center()), edge = UIRoot::Canvas() / 2.f;
    return tap.CanBePicked() && std::abs(at.x) < edge.x && std::abs(at.y) < edge.y &&
           UIRoot::Current()->Pick(at) == &tap && Eyes::WhyNoTap(tap.Object(), tap.Area().Center()).empty();
  }
  static std::vector<Way> Ways(int ofAKind) {  // of long lists the first ones
    std::vector<Way> found;
    std::map<std::string, int> kinds;
    for (auto& tap : UIRoot::Current()->Object().GetAllInChildren<TapArea>()) {
      if (!TakesTaps(*tap)) continue;
      const std::string name = tap->click.empty() ? tap->Object().name : tap->click;
      const auto label = tap->Object().GetInChildren<Label>();
      if (++kinds[name + tap->param] <= ofAKind) found.emplace_back(name + (label ? " " + label->Text() : ""), tap);
    }
    return found;
  }
  static std::string Screen() {  // with its tab, and what can be done there
    std::set<std::string> things;
    for (auto& [name, tap] : Ways(1)) {
      const auto* button = dynamic_cast<Button*>(&*tap);
      things.insert(tap->click + (button && button->NormalSprite().ends_with("_on") ? tap->Object().name : ""));
    }
    std::string text = Top() + " " + Shown();
    for (auto& thing : things) text += " " + thing;
    return text;
  }
  void Tap(const TapArea& tap) {
    person.TapAt(Person::Middle(tap.Object(), tap.Area()));
    person.Wait(2);
    person.WaitFor([] { return !UILoading::Showing() && Top().find("Loading") == std::string::npos; }, 20);
    person.Wait(0.3);
  }

  void CompareWithTheServer() {
    const Player& his = *me().player;
    const UserData& shown = *UserInstance::UserData();
    if (shown.gold != his.gold || shown.diamond != his.diamond || shown.energy != his.energy) Fault("another purse");
    const auto things = [](const PlayerExtra& of) {
      std::map<std::string, int> count;
      for (auto& pack : of.packList)
        if (pack->goodsCount) count["item " + std::to_string(pack->goodsId)] = pack->goodsCount;
      for (auto& role : of.fighters) count["role " + std::to_string(role->roleId)] = role->level * 1000 + role->rebirth;
      for (auto& item : of.houseItemList)
        if (item->num) count["house " + std::to_string(item->itemId)] = item->num;
      return count;
    };
    if (things(*me().extra) != things(*UserInstance::instance->playerExtra)) Fault("other goods");
  }
  void GoHome() {
    for (int i = 0; i < 12; ++i) {
      const std::vector<Way> ways = Ways(99);
      const auto leads = [&](std::string_view word) {
        return std::ranges::find_if(ways, [&](auto& way) { return way.first.find(word) != std::string::npos; });
      };
      if (leads("OnTranscriptClick") != ways.end()) return;  // the hub's
      auto way = ways.end();
      for (const char* word : {"Home", "TurnBack", "Back", "lose", "DoHide", "Out", "OK", "Cancel", "Leave", "Mask"})
        if (way == ways.end()) way = leads(word);
      if (way != ways.end()) Tap(*way->second);
      else TapAt(i % 2 ? 480 : 20, 480), person.Wait(1);  // beside a window
    }
    Fault("no way home from " + Top());
  }

  void GoOn() {
    std::vector<Way> ways;
    if (path.size() < deepest) ways = Ways(path.empty() ? 99 : path.size() < 3 ? 6 : 2);
    std::erase_if(ways, [this](auto& way) {
      return way.first.find("ogout") != std::string::npos ||
             (path.empty() && way.first.find(GetParam().button) == std::string::npos);
    });
    if (!path.empty()) ways.emplace_back("home", nullptr);
    std::vector<pid_t> copies;
    for (auto& [name, tap] : ways) {
      sem_wait(&all.places);
      copies.push_back(fork());
      if (copies.back()) continue;
      setenv("PATH", "", 1);  // no browser opens
      ResetReports();
      const bool goesOn = !!tap;  // what was tapped may be gone afterwards
      if (goesOn) path.push_back(name), ++all.taps, Tap(*tap), CompareWithTheServer();
      else GoHome();
      if (ReportCount()) Fault(LastReport());
      const bool isNew = goesOn && !Top().starts_with("Battle") && all.IsNew(Screen());
      sem_post(&all.places);
      if (isNew) GoOn();
      _exit(0);
    }
    for (const pid_t copy : copies)
      if (int status; waitpid(copy, &status, 0) == copy && status) Fault("a crash after this"), sem_post(&all.places);
  }
};
}  // namespace

TEST_P(Crawl, DISABLED_EverythingLeadsBackToTheHub) {
  folder.clear();  // copies share no files
  Begin(GetParam().player);
  LoginStrategy::Current().Init();
  for (auto& extra : {me().extra, UserInstance::instance->playerExtra})  // he never paid, and has no fights left
    extra->vip->firstCharge = 0, extra->dailyInfo->robCount = 99;
  sem_init(&all.places, 1, std::max(2u, std::thread::hardware_concurrency() / 2));
  GoOn();
  EXPECT_GT(all.taps, 100);
  EXPECT_EQ(all.faults, 0);
}
INSTANTIATE_TEST_SUITE_P(As, Crawl,
                         testing::Values(Corner{"level60", "挑战"}, Corner{"level60", "合成"},
                                         Corner{"level60", "契约"}, Corner{"level120", "角色"},
                                         Corner{"league", "家族"}));
