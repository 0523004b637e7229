#pragma once
#include <concepts>
#include <cstdint>
#include <type_traits>
#include <utility>

// Ownership and handles. The system runs on one thread, so counts are plain numbers.
//
//   Rec<T>  shares a thing and keeps it whole: records, controllers, lists. None is a normal value.
//   Keep<T> is the same handle under the name that scene things use: it holds one beyond its removal.
//   Ref<T>  points at a thing without keeping it: once the thing is removed it reads as none,
//           while == still tells which thing it was.

// Base of everything that is shared. The count lies in the object, so a record costs one allocation.
class Counted {
 public:
  Counted() = default;
  Counted(const Counted&) {}
  Counted& operator=(const Counted&) { return *this; }
  virtual ~Counted() = default;

 private:
  friend class RecBase;
  mutable uint32_t count_ = 0;
};

// The plain base of all Rec<T>: one set of functions for all records keeps compiling fast, and T may be incomplete.
class RecBase {
 public:
  RecBase() = default;
  RecBase(const Counted* p) : p_(const_cast<Counted*>(p)) { Hold(); }
  RecBase(const RecBase& o) : p_(o.p_) { Hold(); }
  RecBase(RecBase&& o) noexcept : p_(std::exchange(o.p_, nullptr)) {}
  RecBase& operator=(RecBase o) noexcept {
    std::swap(p_, o.p_);
    return *this;
  }
  ~RecBase() {
    if (p_ && --p_->count_ == 0) delete p_;
  }
  explicit operator bool() const { return p_; }
  Counted* Base() const { return p_; }

 private:
  void Hold() {
    if (p_) ++p_->count_;
  }
  Counted* p_ = nullptr;
};

[[noreturn]] void ThrowNone(const char* what);  // NoneError, caught and logged by whoever runs game code

template <class T>
class Rec : public RecBase {
 public:
  using element_type = T;
  Rec() = default;
  Rec(std::nullptr_t) {}
  Rec(T* p) : RecBase(p) {}
  template <class U>
    requires std::derived_from<U, T>
  Rec(const Rec<U>& o) : RecBase(o) {}

  T* get() const { return static_cast<T*>(Base()); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!Base()) ThrowNone(__PRETTY_FUNCTION__);
    return *get();
  }
  bool operator==(std::nullptr_t) const { return !Base(); }
  bool operator==(const T* p) const { return get() == p; }
};
template <class T, class U>
bool operator==(const Rec<T>& a, const Rec<U>& b) {
  return a.Base() == b.Base();
}
template <class T>
using Keep = Rec<T>;

template <class T, class... A>
Rec<T> New(A&&... a) {
  return Rec<T>(new T(std::forward<A>(a)...));
}

// The same object seen as a derived type, or none.
template <class T>
Rec<T> As(const RecBase& r) {
  return Rec<T>(dynamic_cast<T*>(r.Base()));
}

// A thing that can be removed while others still point at it: scene objects, components, controllers.
class Living : public Counted {
 public:
  Living() = default;
  Living(const Living& o) : Counted(o) {}
  Living& operator=(const Living&) { return *this; }
  ~Living() override;
  bool Gone() const { return gone_; }

 protected:
  void MarkGone();  // from here on every Ref reads as none

 private:
  friend class RefBase;
  struct Life {
    Living* thing;
    uint32_t refs;
  };
  Life* GetLife() const;
  mutable Life* life_ = nullptr;  // made with the first Ref
  bool gone_ = false;
};

class RefBase {
 public:
  RefBase() = default;
  RefBase(const Living* p) : life_(p ? p->GetLife() : nullptr) { Hold(); }
  RefBase(const RefBase& o) : life_(o.life_) { Hold(); }
  RefBase(RefBase&& o) noexcept : life_(std::exchange(o.life_, nullptr)) {}
  RefBase& operator=(RefBase o) noexcept {
    std::swap(life_, o.life_);
    return *this;
  }
  ~RefBase() {
    if (life_ && --life_->refs == 0) delete life_;
  }
  Living* Thing() const { return life_ ? life_->thing : nullptr; }
  explicit operator bool() const { return Thing(); }
  const void* Identity() const { return life_; }  // tells things apart, also gone ones
  bool WasSet() const { return life_; }           // pointed at something, which may be gone

 private:
  void Hold() {
    if (life_) ++life_->refs;
  }
  Living::Life* life_ = nullptr;
};

template <class T>
class Ref : public RefBase {
 public:
  using element_type = T;
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* p) : RefBase(p) {}
  template <class U>
    requires std::derived_from<U, T>
  Ref(const Ref<U>& o) : RefBase(o) {}
  template <class U>
    requires std::derived_from<U, T>
  Ref(const Rec<U>& o) : RefBase(o.get()) {}

  T* get() const { return static_cast<T*>(Thing()); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!Thing()) ThrowNone(__PRETTY_FUNCTION__);
    return *get();
  }
  bool operator==(std::nullptr_t) const { return !Thing(); }
  bool operator==(const T* p) const { return p ? RefBase(p).Identity() == Identity() : !Thing(); }
};
template <class T, class U>
bool operator==(const Ref<T>& a, const Ref<U>& b) {  // also tells which thing a gone one was
  return a.Identity() == b.Identity();
}
