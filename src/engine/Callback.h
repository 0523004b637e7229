#pragma once
#include <algorithm>
#include <array>
#include <cstring>
#include <functional>
#include <tuple>
#include <typeindex>
#include <vector>

#include "engine/Rec.h"

class Component;

// Who a callback belongs to. A callback is dropped quietly once its owner is gone.
struct Owner {
  enum Kind {
    None,       // there is no callback
    Free,       // a free function or a lambda without owner
    Plain,      // an object that is not a component: a controller, a service
    Component,  // a component: also reached while it is hidden. A class may ask to count as one: kOwnerKind
  };
  Kind kind = None;
  Ref<Living> who;
  Rec<Living> kept;  // set by OnKept: keeps the owner whole and reaches it beyond its removal

  bool Lives() const { return kind == Free || kept || who; }
};

namespace detail {
// Calls f with as many of the arguments as it takes, from the front: a handler may leave out what it does not need.
template <size_t N, class F, class... A>
decltype(auto) CallWithFirst(F& f, std::tuple<A&...> args) {
  if constexpr ([]<size_t... I>(std::index_sequence<I...>) {
                  return std::is_invocable_v<F&, std::tuple_element_t<I, std::tuple<A&...>>...>;
                }(std::make_index_sequence<N>()))
    return [&]<size_t... I>(std::index_sequence<I...>) -> decltype(auto) {
      return std::invoke(f, std::get<I>(args)...);
    }(std::make_index_sequence<N>());
  else {
    static_assert(N > 0, "the handler's parameters do not fit the callback's");
    return CallWithFirst<N - 1>(f, args);
  }
}

// Tells handlers apart, so that the same method of the same owner can be found and removed again.
struct HandlerKey {
  const void* owner = nullptr;
  std::array<char, 16> method{};
  bool operator==(const HandlerKey&) const = default;
};
template <class M>
HandlerKey KeyOf(const void* owner, const M& method) {
  HandlerKey k{owner, {}};
  if constexpr (std::is_member_function_pointer_v<M> || std::is_pointer_v<M>)
    std::memcpy(k.method.data(), &method, std::min(sizeof method, k.method.size()));
  else k.owner = nullptr;  // a lambda equals nothing
  return k;
}
}  // namespace detail

template <class... A>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}
  Callback(Owner owner, std::function<void(A...)> run, detail::HandlerKey key = {})
      : owner_(std::move(owner)), run_(std::move(run)), key_(key) {}
  template <class F>  // a free function or a lambda without owner
    requires(!std::derived_from<std::decay_t<F>, Callback> && !requires { typename std::decay_t<F>::IsBound; } &&
             !std::is_same_v<std::decay_t<F>, std::nullptr_t>)
  Callback(F f) : owner_{Owner::Free, {}, {}}, key_(detail::KeyOf(nullptr, f)) {
    run_ = [f = std::move(f)](A... a) mutable { detail::CallWithFirst<sizeof...(A)>(f, std::tie(a...)); };
  }

  explicit operator bool() const { return owner_.kind != Owner::None; }
  const Owner& GetOwner() const { return owner_; }
  const detail::HandlerKey& Key() const { return key_; }

  // Runs the handler if its owner still exists; the owner stays whole while its code runs.
  void operator()(A... a) const {
    if (!owner_.Lives() || !run_) return;
    Rec<Living> hold(owner_.kept ? owner_.kept.get() : owner_.who.get());
    auto run = run_;  // the handler may replace or empty this very callback
    run(std::forward<A>(a)...);
  }

  // The half that changes the player's state: it runs in any case, before the other (see On with two handlers).
  std::function<void(A...)> state;

 private:
  Owner owner_;
  std::function<void(A...)> run_;
  detail::HandlerKey key_;
};

namespace detail {
template <class T>
constexpr Owner::Kind KindOf() {
  if constexpr (requires { T::kOwnerKind; }) return T::kOwnerKind;
  else return std::derived_from<T, ::Component> ? Owner::Component : Owner::Plain;
}

template <class T, class F, class S = std::nullptr_t>
struct Bound {
  using IsBound = void;
  T* self;
  F method;
  bool keep;
  S state;

  template <class... A>
  operator Callback<A...>() const {
    Owner owner{KindOf<T>(), Ref<Living>(self), {}};
    if (keep) owner.kept = Rec<Living>(self);
    Callback<A...> c(std::move(owner), Runner<A...>(self, method), KeyOf(static_cast<const Living*>(self), method));
    if constexpr (!std::is_same_v<S, std::nullptr_t>) c.state = Runner<A...>(self, state);
    return c;
  }

 private:
  template <class... A, class M>
  static std::function<void(A...)> Runner(T* self, M m) {
    if constexpr (std::is_member_function_pointer_v<M>) {
      auto call = [self, m]<class... B>(B&&... b)
        requires std::is_invocable_v<M, T*, B...>
      { std::invoke(m, self, std::forward<B>(b)...); };
      return [call](A... a) mutable { CallWithFirst<sizeof...(A)>(call, std::tie(a...)); };
    } else {
      return [m](A... a) mutable { CallWithFirst<sizeof...(A)>(m, std::tie(a...)); };
    }
  }
};
}  // namespace detail

// A handler that ends with its owner: a method of it, or a lambda. It still arrives while the owner is only hidden.
template <class T, class F>
auto On(T* self, F method) {
  return detail::Bound<T, F>{self, method, false, nullptr};
}
// A reply in two halves: `state` runs at once and in any case and must not touch `self`; `view` like On(self, view).
template <class T, class S, class F>
auto On(T* self, S state, F view) {
  return detail::Bound<T, F, S>{self, view, false, state};
}
// Keeps a removed component whole and goes on reaching it.
template <class T, class F>
auto OnKept(T* self, F method) {
  return detail::Bound<T, F>{self, method, true, nullptr};
}

// A list of handlers that may change while it is called: one taken out is skipped, one added waits for the next call.
template <class... A>
class Event {
 public:
  Event() = default;
  Event(const Event&) {}  // the copy of a widget has handlers of its own
  Event(Event&&) = default;
  Event& operator=(const Event&) = default;
  Event& operator=(Event&&) = default;

  void Add(Callback<A...> c) {
    if (entries_.size() == entries_.capacity())  // an event that is hardly ever called would keep all who are gone
      std::erase_if(entries_, [](const Entry& e) { return !e.call.GetOwner().Lives(); });
    entries_.push_back({std::move(c), ++last_});
  }
  void Set(Callback<A...> c) { Clear(), Add(std::move(c)); }
  void SetIfEmpty(Callback<A...> c) {
    if (Empty()) Add(std::move(c));
  }
  void Remove(const Callback<A...>& c) {
    std::erase_if(entries_, [&](const Entry& e) { return e.Is(c); });
  }
  bool Has(const Callback<A...>& c) const {
    return std::ranges::any_of(entries_, [&](const Entry& e) { return e.Is(c); });
  }
  void Clear() { entries_.clear(); }
  bool Empty() const { return entries_.empty(); }
  size_t Size() const { return entries_.size(); }

  void operator()(A... a) {
    uint64_t last = last_;
    for (uint64_t done = 0;;) {  // entries stay in order of their numbers, so the next one is found after any change
      size_t i = 0;
      while (i < entries_.size() && entries_[i].number <= done) ++i;
      if (i == entries_.size() || entries_[i].number > last) break;
      done = entries_[i].number;
      if (!entries_[i].call.GetOwner().Lives()) {
        entries_.erase(entries_.begin() + static_cast<long>(i));
        continue;
      }
      Callback<A...> call = entries_[i].call;
      call(a...);
    }
  }

 private:
  struct Entry {
    Callback<A...> call;
    uint64_t number;
    bool Is(const Callback<A...>& c) const { return call.Key().owner && call.Key() == c.Key(); }
  };
  std::vector<Entry> entries_;
  uint64_t last_ = 0;
};
