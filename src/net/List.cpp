/*
 * Manages pool memory in which the first size_ of room_ places hold living objects and the rest is
 * raw. Entries are built and destroyed at the end, and rotation brings them to or from their
 * place.
 */
#include "net/List.h"

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "net/Pool.h"

template <class E>
Array<E>::~Array() {
  std::destroy_n(data_, size_);
  Give();
}

template <class E>
void Array<E>::Give() {
  if (data_) Pool::Give(data_, sizeof(E) * static_cast<size_t>(room_));
}

template <class E>
void Array<E>::Move(int room) {
  E* fresh = static_cast<E*>(Pool::Take(sizeof(E) * static_cast<size_t>(room)));
  std::uninitialized_move_n(data_, size_, fresh);
  std::destroy_n(data_, size_);
  // Must come before the new values are set, as Give returns the block by its old address and
  // room_.
  Give();
  data_ = fresh;
  room_ = room;
}

template <class E>
void Array<E>::reserve(int size) {
  if (size > room_) Move(size);
}

template <class E>
void Array<E>::resize(int size) {
  // A negative size ends here too: -1 with 3 entries calls Close(-1, 4), which throws.
  if (size <= size_) return Close(size, size_ - size);
  reserve(size);
  std::uninitialized_value_construct(data_ + size_, data_ + size);
  size_ = size;
}

template <class E>
void Array<E>::Append(const E* from, int count) {
  if (count == 0) return;
  if (size_ + count > room_) {
    Array whole;  // from may be this list's own entries
    whole.Move(std::max(size_ + count, size_ ? 2 * room_ : 0));
    // Copied before the own entries are moved, or from might point at emptied ones.
    std::uninitialized_copy_n(from, count, whole.data_ + size_);
    std::uninitialized_move_n(data_, size_, whole.data_);
    whole.size_ = size_ + count;
    *this = std::move(whole);
  } else {
    std::uninitialized_copy_n(from, count, data_ + size_);
    size_ += count;
  }
}

template <class E>
E* Array<E>::Open(int at) {
  if (at < 0 || at > size_) ThrowOutside(at, size_);
  // Room grows 4, 8, 16, so repeated adding seldom moves the entries.
  if (size_ == room_) Move(std::max(4, 2 * room_));
  std::construct_at(data_ + size_);
  // Open(1) on a b c builds a blank at the end and turns a b c _ into a _ b c.
  std::rotate(data_ + at, data_ + size_, data_ + size_ + 1);
  ++size_;
  return data_ + at;
}

template <class E>
void Array<E>::Close(int at, int count) {
  if (at < 0 || count < 0 || at + count > size_) ThrowOutside(at, size_);
  // What goes is taken out first: its end may run code that looks at this list.
  std::rotate(data_ + at, data_ + at + count, data_ + size_);
  for (; count > 0; --count) std::destroy_at(data_ + --size_);
}

template <class E>
void Array<E>::ThrowOutside(int i, int size) {
  throw std::out_of_range("entry " + std::to_string(i) + " of a list of " + std::to_string(size));
}

template class Array<RecBase>;
template class Array<std::string>;
template class Array<int32_t>;
template class Array<int64_t>;
template class Array<uint8_t>;
template class Array<bool>;
template class Array<float>;
template class Array<double>;
