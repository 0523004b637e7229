#pragma once
#include <span>
#include <string_view>

#include "net/RecordType.h"

class Message;

// A function of the server as data: what it takes and what it answers, in the order of the wire.
struct RemoteFunction {
  const char* name;  // "G:BattleArenaHandler.search"
  std::span<const ValueType> arguments, results;
};
std::span<const RemoteFunction> AllFunctions();  // sorted by name
const RemoteFunction* FindFunction(std::string_view name);

// An answer of the right types that says nothing: zeros, empty texts and lists, and records with all records in them.
void SendDefaults(std::span<const ValueType> types, Message& msg);
// Makes the records that are missing in this one, and in those. A record does not get one of its own kind.
void FillRecords(Complex& record);
template <class T>
Rec<T> Filled() {
  Rec<T> record = New<T>();
  FillRecords(*record);
  return record;
}
