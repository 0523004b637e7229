#pragma once
#include <cstdint>

#include "boot/platform/Network.h"
#include "engine/Component.h"
#include "state/DbArchive.h"
#include "ui/LandLoadingController.h"

struct ContentTask;

// Brings pictures, models and sounds up to date while the player chooses his server: looks for a newer catalog, counts
// what is missing, and downloads it when he agrees. The configuration archive's routine makes it and removes it again.
class GameStartUpdater : public Component {
 public:
  // The step reached: where it goes on after a failure or without a network.
  enum class HotState : int32_t { None, Version, Hash, Json, Download, StopDownload };

  static bool UpdateDone();
  static bool Running();  // the game must not be entered yet
  static Ref<Component> Begin(const Ref<LoadingInfo>& screen);
  static void ShowOn(const Ref<LoadingInfo>& screen);  // the choice of servers shows again
  static void End();                                   // gives up an update that is under way
  void StartDownLoad();                                // the player agreed
  void TryAgin();
  void StopDownLoad();

  void Start() override { Run(SetAddress()); }
  void Update() override;  // watches the network

 private:
  void Run(Routine step);  // in place of the one under way
  Routine SetAddress();
  Routine DoUpdateAddressadble();
  Routine Wait(Rec<ContentTask> task, const char* doing);
  Routine DownLoad();
  void Ask(const std::string& text, void (GameStartUpdater::*then)());
  void ShowQuestion();
  void Failed(const std::string& what);
  void EnterGame(bool updated);
  bool Reachable() const;

  Ref<LoadingInfo> selectServiceView;
  Rec<LandLoadingController> llc;  // the loading screen of the download
  Rec<RoutineRun> running;
  std::vector<std::string> _updateKeys;
  struct {
    std::string text;
    void (GameStartUpdater::*then)() = nullptr;
  } question;  // that the player has to answer
  HotState m_HotState = HotState::None;
  Network::Reach LastNet = Network::Current().Reachability();
};
