/*
 * Stores secrets through the secret-tool program and falls back on a file of its own when that
 * gives no result. One run of the tool goes through Start, Feed and Finish in this order, with
 * pipes for its input and output. Get looks in the file first, so Set and Delete must keep the
 * file from holding an outdated secret.
 */
#include "engine/Credentials.h"

#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <utility>
#include <vector>

#include "engine/PerRun.h"
#include "engine/StoredValues.h"

namespace {
struct CredentialsFile : StoredValues {
  CredentialsFile() : StoredValues("credentials.txt", Files::Care::Secret) {}
};
PerRun<CredentialsFile> store;

// Runs the desktop's secret-tool with a text as its input. None when it is missing, fails or takes too long, as it does
// when the user has to unlock his key ring first.
class SecretTool {
 public:
  static std::optional<std::string> Run(std::vector<std::string> arguments, std::string_view input = "") {
    // None here sends the callers to the file, without starting a process.
    if (Files::IsPrivateChosen() || !std::getenv("DBUS_SESSION_BUS_ADDRESS")) return {};
    SecretTool tool;
    return tool.Start(std::move(arguments)) && tool.Feed(input) ? tool.Finish() : std::nullopt;
  }

 private:
  static constexpr auto kPatience = std::chrono::seconds(3);

  SecretTool() {
    if (pipe2(in_, O_CLOEXEC) != 0 || pipe2(out_, O_CLOEXEC) != 0) in_[1] = -1;
  }
  ~SecretTool() {
    // An end that was closed earlier has been set to -1 and is skipped, so no descriptor is closed
    // twice.
    for (int file : {in_[0], in_[1], out_[0], out_[1]})
      if (file >= 0) close(file);
  }

  bool Start(std::vector<std::string> arguments) {
    arguments.insert(arguments.begin(), "secret-tool");
    std::vector<char*> pointers;
    for (std::string& argument : arguments) pointers.push_back(argument.data());
    // posix_spawnp finds the end of the arguments by this null. The pointers lead into the strings
    // of `arguments`, which must not change before the call.
    pointers.push_back(nullptr);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    // The copies made as 0 and 1 stay open in the child, while O_CLOEXEC closes the pipe ends
    // themselves. Otherwise the child would hold the writing end of its own input and never see it
    // end.
    posix_spawn_file_actions_adddup2(&actions, in_[0], 0);
    posix_spawn_file_actions_adddup2(&actions, out_[1], 1);
    posix_spawn_file_actions_addopen(&actions, 2, "/dev/null", O_WRONLY, 0);
    bool started =
        in_[1] >= 0 && posix_spawnp(&process_, "secret-tool", &actions, nullptr, pointers.data(), environ) == 0;
    posix_spawn_file_actions_destroy(&actions);
    // The child has its own copies. If this process kept the writing end of the output, the read
    // in Finish would never come to an end.
    close(std::exchange(in_[0], -1)), close(std::exchange(out_[1], -1));
    return started;
  }

  bool Feed(std::string_view input) {  // a secret is far smaller than the pipe, so this never waits
    // Writing to a child that has already quit raises SIGPIPE, which by default ends the whole
    // program. Ignored, it becomes a failed write.
    auto former = signal(SIGPIPE, SIG_IGN);
    bool fed = write(in_[1], input.data(), input.size()) == static_cast<ssize_t>(input.size());
    signal(SIGPIPE, former);
    // Tells the child that its input is complete.
    close(std::exchange(in_[1], -1));
    return fed || input.empty();
  }

  std::optional<std::string> Finish() {
    std::string output;
    auto end = std::chrono::steady_clock::now() + kPatience;
    for (pollfd wait{out_[0], POLLIN, 0};;) {
      // Counted anew in each round, so the patience covers the whole run and not each single read.
      auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - std::chrono::steady_clock::now()).count();
      char buffer[4096];
      // The kill closes the child's end of the pipe, so the read below comes to its end. A process
      // ended this way has a status other than 0, which makes the result none.
      if (left <= 0 || poll(&wait, 1, static_cast<int>(left)) == 0) kill(process_, SIGKILL);
      ssize_t n = read(out_[0], buffer, sizeof buffer);
      if (n <= 0) break;
      output.append(buffer, static_cast<size_t>(n));
    }
    int status = -1;
    waitpid(process_, &status, 0);
    return status == 0 ? std::optional(output) : std::nullopt;
  }

  int in_[2] = {-1, -1}, out_[2] = {-1, -1};
  pid_t process_ = -1;
};

// The same attributes end every command, so lookup and clear find what store has put there. The
// secret itself is not among the arguments but goes through the input.
std::vector<std::string> Command(std::vector<std::string> words, std::string_view key) {
  words.insert(words.end(), {"application", "ivralan", "key", std::string(key)});
  return words;
}

void DeleteFromFile(std::string_view key) {
  auto& values = store->Values();
  if (auto found = values.find(key); found != values.end()) values.erase(found), store->Touch(), store->Save();
}
}  // namespace

std::optional<std::string> Credentials::Get(std::string_view key) {
  auto& values = store->Values();  // what is here was stored while no secret service answered, so it is the newest
  if (auto found = values.find(key); found != values.end())
    if (auto* secret = std::get_if<std::string>(&found->second)) return *secret;
  return SecretTool::Run(Command({"lookup"}, key));
}

bool Credentials::Set(std::string_view key, std::string_view secret) {
  if (SecretTool::Run(Command({"store", "--label=Ivralan"}, key), secret)) {
    // A copy left in the file would hide the new secret, as Get looks there first.
    DeleteFromFile(key);
    return true;
  }
  // Any older secret in the service may stay, since this entry now comes before it.
  store->Values()[std::string(key)] = std::string(secret);
  store->Touch();
  return store->Save();
}

void Credentials::Delete(std::string_view key) {
  // Both places are cleared: a secret left in either would still be found by Get.
  DeleteFromFile(key);
  SecretTool::Run(Command({"clear"}, key));
}
