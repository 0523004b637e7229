#pragma once
#include <memory>

#include "net/RemoteContext.h"

// Answers that come late, or not at all.

// Of several requests for the same place of a screen, only the newest one's answer is shown; the halves that change the
// player's state run for all of them.
//   Newest detail;                                                    a member of the view
//   ReqFriend().Look(detail(On(this, &FriendsView::ShowDetail)), playerId);
class Newest {
 public:
  Newest() = default;
  Newest(const Newest&) {}

  template <class B>
  auto operator()(B callback) {
    return Of<B>{{}, callback, asked_, ++*asked_};
  }
  void Forget() { ++*asked_; }  // whatever is still on its way is not shown: the place shows another thing now

 private:
  template <class B>
  struct Of {
    struct IsBound {
    } isBound;
    B callback;
    std::shared_ptr<int> asked;
    int number;

    template <class... A>
    operator Callback<A...>() const {
      const Callback<A...> inner = callback;
      Callback<A...> c(inner.GetOwner(), [inner, asked = asked, number = number](A... a) {
        if (*asked == number) inner(std::forward<A>(a)...);
      });
      c.state = inner.state;
      return c;
    }
  };
  std::shared_ptr<int> asked_ = std::make_shared<int>(0);
};

// A refused call never reaches its callback. What it left closed or masked is put back here; the player is told as usual.
//   ReqShop(WhenRefused(On(this, &ShopView::Unlock))).Buy(On(this, &ShopView::Bought), id);
struct RefusedContext : DefaultContext {
  explicit RefusedContext(Callback<> refused) : refused_(std::move(refused)) {}
  void OnManagedFailed(const Rec<BizException>& failure) override {
    DefaultContext::OnManagedFailed(failure);
    refused_();
  }
  void OnReadResponseFailed(const Rec<BizException>& failure) override {
    DefaultContext::OnReadResponseFailed(failure);
    refused_();
  }

 private:
  Callback<> refused_;
};
inline Rec<RemoteContext> WhenRefused(Callback<> refused) { return New<RefusedContext>(std::move(refused)); }
