#pragma once
#include "engine/PerRun.h"
#include "net/Pool.h"
#include "net/RecordType.h"

class Message;
class ReceiveMsg;

// The data version of the server that the client talks to: 0 until it is known.
class DataVersion : Resettable {
 public:
  DataVersion& operator=(int v) { return value_ = v, *this; }
  operator int() const { return value_; }

 private:
  void EndRun() override { value_ = 0; }
  void EndLogin() override {}
  int value_ = 0;
};

// Base of every record: what travels in calls and pushes, fills the tables and goes into local saves. Records are
// plain fields, described in src/entities/*.records and shared as Rec<T>; what can be done with all of them goes
// by their class, a RecordType.
class Complex : public Counted {
 public:
  static DataVersion sysVersion;  // what new messages begin with

  virtual const RecordType& Type() const = 0;
  void Read(ReceiveMsg& rm);       // fills the fields
  void Write(Message& msg) const;  // the fields, without the presence byte

  // Fields by name: numbers and switches as a number, texts as text. An unknown name, or another kind, throws.
  int64_t Number(std::string_view field) const;
  const std::string& Text(std::string_view field) const;

  static void* operator new(size_t size) { return Pool::Take(size); }
  static void operator delete(void* memory, size_t size) { Pool::Give(memory, size); }
};

// A table: its version and its rows.
template <class T>
struct ConfigFile;
