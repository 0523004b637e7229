#pragma once
#include <functional>

#include "engine/Rec.h"

struct BizException;
class OutMessage;

// Decides what the player sees while a call is under way, and what happens when it fails:
//   ReqLogin(SimpleContext::GetDefault()).EnegryRecover(On(this, &HubView::Recovered));
// It only reports; ServerListenerView shows the masks, texts and dialogs.
//                   mask   waiting mask   on timeout                          times out after
// DefaultContext    yes    after 1 s      offers a retry                      15 s
// LateContext       no     after 5 s      offers a retry                      15 s
// SimpleContext     no     no             offers a retry                      15 s
// StrictContext     no     no             asks to log in again                15 s
// EmptyContext      no     no             nothing                             1 s
// IgnoreStateContext, LiveRemoteContext: made for one call, with what to do then
class RemoteContext : public Counted {
 public:
  void OnRequestStart();
  virtual void OnShowWaiting();
  virtual void OnResponseReturn();
  virtual void OnTimeout(const Rec<OutMessage>& call);
  virtual void OnServeralTimeout(const Rec<OutMessage>& call);       // after so many retries
  virtual void OnLongTimeNoConnection(const Rec<OutMessage>& call);  // nothing at all came for minutes
  virtual void OnReadResponseFailed(const Rec<BizException>& failure);
  virtual void OnManagedFailed(const Rec<BizException>& failure);  // the server refused

  virtual bool IsWanted() const { return true; }  // the answer; what came in another way needs no retry
  virtual bool IsMasked() const { return true; }  // the wait mask shows from the start until the answer comes

  // In milliseconds
  virtual int GetWaitingTimeout() const { return 15000; }
  virtual int GetWaitingDialogDelay() const { return 1000; }
  virtual int GetCallbackLimit() const { return GetWaitingTimeout(); }  // an answer after this is too late for the view
  int GetServeralRetryTime() const { return 2; }

 protected:
  void TimeoutRetryStrategy(const Rec<OutMessage>& call);
};

// One shared instance of a context for the whole run.
template <class T>
struct SharedContext {
  static Rec<T> GetDefault() {
    static const Rec<T> ctx = New<T>();
    return ctx;
  }
};

struct DefaultContext : RemoteContext, SharedContext<DefaultContext> {};

struct LateContext : RemoteContext, SharedContext<LateContext> {
  bool IsMasked() const override { return false; }
  int GetWaitingDialogDelay() const override { return 5000; }
};

struct SimpleContext : RemoteContext, SharedContext<SimpleContext> {
  bool IsMasked() const override { return false; }
  void OnShowWaiting() override {}
  void OnReadResponseFailed(const Rec<BizException>& failure) override;
};

struct StrictContext : SimpleContext, SharedContext<StrictContext> {
  using SharedContext<StrictContext>::GetDefault;
  void OnTimeout(const Rec<OutMessage>& call) override { OnServeralTimeout(call); }
  void OnLongTimeNoConnection(const Rec<OutMessage>& call) override { OnServeralTimeout(call); }
};

struct EmptyContext : SimpleContext, SharedContext<EmptyContext> {
  using SharedContext<EmptyContext>::GetDefault;
  void OnTimeout(const Rec<OutMessage>&) override {}
  int GetWaitingTimeout() const override { return 1000; }
  int GetCallbackLimit() const override { return 10000; }  // nothing was done about the wait, so a late answer serves
};

// Runs something of its own when no answer came in three seconds.
struct IgnoreStateContext : SimpleContext {
  explicit IgnoreStateContext(std::function<void()> onTimeout) : onTimeout_(std::move(onTimeout)) {}
  void OnTimeout(const Rec<OutMessage>& call) override;
  int GetWaitingTimeout() const override { return 3000; }

 private:
  std::function<void()> onTimeout_;
};

// For a battle's next wave: a retry is offered only while the replay has not reached that wave by itself.
struct LiveRemoteContext : SimpleContext {
  LiveRemoteContext(std::function<int()> currBattleFieldWave, int reqWave)
      : wave_(std::move(currBattleFieldWave)), reqWave_(reqWave) {}
  bool IsWanted() const override { return wave_() < reqWave_; }

 private:
  std::function<int()> wave_;  // beyond every wave once the battle is gone
  int reqWave_;
};
