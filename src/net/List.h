#pragma once
#include <cstdint>
#include <initializer_list>
#include <string>
#include <type_traits>

#include "engine/Rec.h"

// The storage under List<T>. It exists once for each kind of value and once for all records together, compiled in
// List.cpp: so hundreds of record types cost the compiler nothing.
template <class E>
class Array {
 public:
  Array() = default;
  Array(const Array& o) { Append(o.data_, o.size_); }
  Array(Array&& o) noexcept
      : data_(std::exchange(o.data_, nullptr)), size_(std::exchange(o.size_, 0)), room_(std::exchange(o.room_, 0)) {}
  Array& operator=(Array o) noexcept {
    std::swap(data_, o.data_), std::swap(size_, o.size_), std::swap(room_, o.room_);
    return *this;
  }
  ~Array();

  int size() const { return size_; }
  bool empty() const { return size_ == 0; }
  void clear() { resize(0); }
  void resize(int size);   // new entries are zero, empty or none
  void reserve(int size);  // makes room for exactly so many
  E* Data() const { return data_; }

 protected:
  void Append(const E* from, int count);
  E* Open(int at);                // makes room for one entry there
  void Close(int at, int count);  // takes entries out
  E& At(int i) const {
    if (static_cast<uint32_t>(i) >= static_cast<uint32_t>(size_)) ThrowOutside(i, size_);
    return data_[i];
  }

 private:
  [[noreturn]] static void ThrowOutside(int i, int size);
  void Move(int room);
  void Give();
  E* data_ = nullptr;
  int size_ = 0, room_ = 0;
};
extern template class Array<RecBase>;
extern template class Array<std::string>;
extern template class Array<int32_t>;
extern template class Array<int64_t>;
extern template class Array<uint8_t>;
extern template class Array<bool>;
extern template class Array<float>;
extern template class Array<double>;

// An ordered list as the protocol knows it: List<int> holds numbers, List<Pack> holds Rec<Pack>. Copying a list copies
// the handles: both lists then show the same records. A missing list and an empty one are the same. An index outside
// throws std::out_of_range.
template <class T>
class List : public Array<std::conditional_t<std::is_class_v<T> && !std::is_same_v<T, std::string>, RecBase, T>> {
  using Stored = std::conditional_t<std::is_class_v<T> && !std::is_same_v<T, std::string>, RecBase, T>;
  using Base = Array<Stored>;

 public:
  using value_type = std::conditional_t<std::is_same_v<Stored, RecBase>, Rec<T>, T>;
  using iterator = value_type*;
  using const_iterator = const value_type*;

  List() = default;
  List(std::initializer_list<value_type> all) { assign(all.begin(), all.end()); }
  template <class It>
  List(It from, It to) {
    assign(from, to);
  }

  value_type* begin() { return static_cast<value_type*>(Base::Data()); }
  value_type* end() { return begin() + Base::size(); }
  const value_type* begin() const { return static_cast<const value_type*>(Base::Data()); }
  const value_type* end() const { return begin() + Base::size(); }
  value_type& operator[](int i) { return static_cast<value_type&>(Base::At(i)); }
  const value_type& operator[](int i) const { return static_cast<const value_type&>(Base::At(i)); }
  value_type& front() { return (*this)[0]; }
  value_type& back() { return (*this)[Base::size() - 1]; }
  const value_type& front() const { return (*this)[0]; }
  const value_type& back() const { return (*this)[Base::size() - 1]; }

  void push_back(value_type v) { *Base::Open(Base::size()) = std::move(v); }
  void pop_back() { Base::Close(Base::size() - 1, 1); }
  void insert(const value_type* at, value_type v) { *Base::Open(static_cast<int>(at - begin())) = std::move(v); }
  value_type* erase(const value_type* at) { return erase(at, at + 1); }
  value_type* erase(const value_type* from, const value_type* to) {
    int at = static_cast<int>(from - begin());
    Base::Close(at, static_cast<int>(to - from));
    return begin() + at;
  }
  template <class It>
  void assign(It from, It to) {
    List fresh;
    for (; from != to; ++from) fresh.push_back(*from);
    *this = std::move(fresh);
  }
  void Add(const List& more) { Base::Append(more.Data(), more.size()); }

  int IndexOf(const value_type& v) const {  // -1: not in the list
    for (int i = 0; i < Base::size(); ++i)
      if (begin()[i] == v) return i;
    return -1;
  }
  bool Contains(const value_type& v) const { return IndexOf(v) >= 0; }
  bool Remove(const value_type& v) {  // the first entry that equals it
    int i = IndexOf(v);
    if (i >= 0) Base::Close(i, 1);
    return i >= 0;
  }
  template <class F>
  int RemoveIf(F f) {  // answers how many went
    int kept = 0, all = Base::size();
    for (int i = 0; i < all; ++i)
      if (!f(std::as_const(begin()[i]))) {
        if (kept != i) begin()[kept] = std::move(begin()[i]);
        ++kept;
      }
    Base::Close(kept, all - kept);
    return all - kept;
  }
  // The first entry for which f is true, or none (an empty value).
  template <class F>
  value_type Find(F f) const {
    for (const value_type& v : *this)
      if (f(v)) return v;
    return {};
  }
};

template <class T>
bool operator==(const List<T>& a, const List<T>& b) {  // records are equal when they are the same
  if (a.size() != b.size()) return false;
  for (int i = 0; i < a.size(); ++i)
    if (!(a[i] == b[i])) return false;
  return true;
}
