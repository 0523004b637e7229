/*
 * Brings the game's content up to date while the player is at the choice of servers. SetAddress
 * picks the content address, DoUpdateAddressadble compares catalogs and measures what is missing,
 * and DownLoad fetches it after the player has agreed; EnterGame marks the end. m_HotState
 * remembers the step reached, so that TryAgin can repeat it after a failure or when the network
 * returns. One updater exists at a time, and it may outlive the screen it reports to, hence the
 * tests of selectServiceView.
 */
#include "boot/entry/GameStartUpdater.h"

#include "assets/AddressablesExt.h"
#include "assets/ContentUpdate.h"
#include "boot/account/LoginHelper.h"
#include "engine/Clock.h"
#include "engine/Random.h"
#include "net/Log.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/PersistInstance.h"
#include "ui/LoadingManager.h"

COMPONENT(GameStartUpdater);

namespace {
constexpr float kTryAgain = 3;  // seconds after a download that failed: it may fail at once
constexpr int kTries = 3;       // then the player is asked
PerRun<bool> done;

[[maybe_unused]] const bool registered = Hooks::StartContentUpdate.Set(&GameStartUpdater::Begin) &&
                                         Hooks::ContentUpdateDone.Set(&GameStartUpdater::UpdateDone);

// What is shown of an operation: its own progress, or a slow creep towards 90 percent while it tells none.
float IteratorProgress(const ContentTask& task, float current) {
  if (task.progress > current) return task.progress;
  // With a frame of 0.1 seconds and a draw of 6 the step is 0.1 / 30 * 6 = 0.02, so 50 percent
  // becomes 52.
  return std::clamp(current + Clock::Delta() / 30 * static_cast<float>(Random::Int(0, 10)), 0.f, 0.9f);
}
}  // namespace

bool GameStartUpdater::UpdateDone() { return *done; }
// Also true while a question waits for its answer or the network is away, which keeps the start
// button from connecting too early.
bool GameStartUpdater::Running() { return !*done && PersistInstance::Instance().Get<GameStartUpdater>(); }

void GameStartUpdater::End() {
  if (auto updater = PersistInstance::Instance().Get<GameStartUpdater>()) updater->Destroy();
}

Ref<Component> GameStartUpdater::Begin(const Ref<LoadingInfo>& screen) {
  // Ends an earlier updater first, so that two do not work on the same content.
  End();
  *done = false;
  auto updater = PersistInstance::Instance().Object().Add<GameStartUpdater>();
  updater->selectServiceView = screen;
  return updater.get();
}

void GameStartUpdater::Run(Routine step) {
  // Keeps hold of the old step, which can then still be stopped after running has been
  // overwritten.
  Rec<RoutineRun> before = running;
  running = StartRoutine(std::move(step));
  if (before) before->Stop();
}
bool GameStartUpdater::Reachable() const { return Network::Current().Reachability() != Network::None; }

// --- The catalog

Routine GameStartUpdater::SetAddress() {
  // Set before the network is tested: if the routine ends there, TryAgin knows from it where to
  // begin again. The other steps do the same.
  m_HotState = HotState::Version;
  if (!Reachable()) co_return;
  const auto& all = Global->serverConfigData;
  // Without a configuration the address is empty, and an empty hash means that the game goes on
  // without an update.
  const auto address =
      all ? (LoginHelper->accountType == "3" ? all->tester : all->normal) : ServerConfigData::CDNAddress();
  if (address.hash.empty()) {
    Log::i("服务器跳过更新 - 无需下载");
    EnterGame(false);
    co_return;
  }
  AddressablesExt::SetCustomAddress(address.url, address.hash);
  co_await DoUpdateAddressadble();
}

Routine GameStartUpdater::Wait(Rec<ContentTask> task, const char* doing) {
  // Reports once a frame until the task is done, whether it succeeded or not; the caller has to
  // ask which. A progress of 0.42 is shown as 42%.
  for (float p = 0; !task->done; co_await EndOfFrame()) {
    p = IteratorProgress(*task, p);
    if (selectServiceView) selectServiceView->ShowLoadingInfo(doing + std::to_string(static_cast<int>(p * 100)) + "%");
  }
}

Routine GameStartUpdater::DoUpdateAddressadble() {
  co_await EndOfFrame();
  co_await EndOfFrame();
  m_HotState = HotState::Hash;
  if (!Reachable()) co_return;
  auto check = ContentUpdate::CheckForUpdates();
  co_await Wait(check, "正在获取更新信息 ");
  if (!check->Succeeded()) {
    Failed("版本检测失败:" + check->error);
    co_return;
  }
  _updateKeys = ContentUpdate::Keys();  // also what an older catalog knows may be missing
  if (!check->names.empty()) {
    m_HotState = HotState::Json;
    auto update = ContentUpdate::UpdateCatalogs(check->names);
    co_await Wait(update, "正在比对更新文件 ");
    if (!update->Succeeded()) {
      Failed("版本更新失败:" + update->error);
      co_return;
    }
    // After a catalog update only the keys it names are measured and downloaded, in place of the
    // full set taken above.
    _updateKeys = update->names;
  }
  if (selectServiceView) selectServiceView->ShowLoadingInfo("正在获取更新信息");
  co_await EndOfFrame();
  const int64_t size = ContentUpdate::MissingBytes(_updateKeys);
  Log::i("热更资源总大小:" + GameTool::GetDisplaySize(size));
  // Nothing is missing, so the player is let in without a question.
  if (size < 1) {
    Log::i("没有检测到更新 - 无需下载");
    EnterGame(false);
    co_return;
  }
  Ask("需要下载" + GameTool::GetDisplaySize(size) + "的资源更新才能进入游戏", &GameStartUpdater::StartDownLoad);
}

// As long as he has not answered, nothing goes on by itself. The question belongs to the choice of servers: who leaves that
// finds it there again.
void GameStartUpdater::Ask(const std::string& text, void (GameStartUpdater::*then)()) {
  // Kept until it is answered, so that ShowOn can put it on another screen.
  question = {text, then};
  ShowQuestion();
}
void GameStartUpdater::ShowQuestion() {
  if (!question.then || !selectServiceView) return;
  Hooks::AskOk(question.text, On(selectServiceView.get(), [updater = Ref<GameStartUpdater>(this)] {
                 // The question is emptied before its step runs, because that step may ask a new
                 // one, which must not be wiped out. If the updater has ended in the meantime, the
                 // answer does nothing.
                 if (updater) (updater.get()->*std::exchange(updater->question, {}).then)();
               }));
}
void GameStartUpdater::ShowOn(const Ref<LoadingInfo>& screen) {
  const Ref<GameStartUpdater> updater = PersistInstance::Instance().Get<GameStartUpdater>();
  // The same screen already shows the question, so it is not put there twice.
  if (!updater || updater->selectServiceView == screen) return;
  updater->selectServiceView = screen;
  updater->ShowQuestion();
}

void GameStartUpdater::Failed(const std::string& what) {
  Log::e(what);
  // m_HotState is left as it is, so that the retry repeats the step that failed.
  Ask("版本更新失败，请确认网络连接是否正常后重试。如果多次失败请尝试点击左下的修复资源", &GameStartUpdater::TryAgin);
}

// --- The download

void GameStartUpdater::StartDownLoad() {
  // After a lost connection the loading screen may still be open, and is then used again.
  if (!llc || !UIManager::Has(llc.get())) {
    llc = New<LandLoadingController>();
    UIManager::NextMoudle(llc);
  }
  Run(DownLoad());
}

Routine GameStartUpdater::DownLoad() {
  for (int tries = 1;; ++tries) {
    m_HotState = HotState::Download;
    // Ends without a message; Update starts the download again once the network is back, with the
    // count of tries at 1.
    if (!Reachable()) co_return;
    auto download = ContentUpdate::Download(_updateKeys);
    while (!download->done) {
      LoadingManager::SetValue(download->progress);
      co_await Seconds(0.5);
    }
    if (download->Succeeded()) break;
    // The first two failures each wait three seconds and try again; the third closes the loading
    // screen and asks the player. llc is emptied with it, so that a later attempt opens a new one.
    if (tries == kTries) {
      UIManager::BackMoudle(std::exchange(llc, nullptr));
      Failed("下载失败:" + download->error);
      co_return;
    }
    Log::e("下载失败 - 重新尝试下载");
    co_await Seconds(kTryAgain);
  }
  EnterGame(true);
}

void GameStartUpdater::EnterGame(bool updated) {
  Log::i("进入游戏");
  *done = true;
  m_HotState = HotState::None;
  // Without a download there is no loading screen to close and nothing to confirm.
  if (!updated) return;
  if (selectServiceView) selectServiceView->ShowLoadingInfo("");
  // The button outlives this component.
  Hooks::AskOk("下载完成", [llc = llc] { UIManager::BackMoudle(llc); });
}

// --- Going on

void GameStartUpdater::TryAgin() {
  switch (m_HotState) {
    case HotState::None: return;
    case HotState::Version: return Run(SetAddress());
    case HotState::Hash:
    // A failed catalog update goes back to the check, because the list of changed catalogs was
    // local to that routine.
    case HotState::Json: return Run(DoUpdateAddressadble());
    case HotState::Download:
    case HotState::StopDownload: return StartDownLoad();
  }
}
void GameStartUpdater::StopDownLoad() {
  if (running) running->Stop();
  // Differs from Download so that Update does not stop it twice, while TryAgin still takes it up
  // again.
  m_HotState = HotState::StopDownload;
}

void GameStartUpdater::Update() {
  const Network::Reach now = Network::Current().Reachability();
  if (now == LastNet) return;
  // Only losing or regaining the network matters; a change between two kinds of connection leaves
  // the work alone. After a return the step is repeated, unless a question is open: then the
  // player's answer decides.
  const bool wasAway = std::exchange(LastNet, now) == Network::None;
  if (now == Network::None && m_HotState == HotState::Download) StopDownLoad();
  else if (now != Network::None && wasAway && !question.then) TryAgin();
}
