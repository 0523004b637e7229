/*
 * Finds server functions by name and produces default answers for them. SendDefaults writes one
 * value per result type, in wire order, and has FillRecords complete each record before it is
 * sent.
 */
#include "net/RemoteFunction.h"

#include <algorithm>

#include "net/Message.h"

const RemoteFunction* FindFunction(std::string_view name) {
  auto all = AllFunctions();
  auto found =
      std::ranges::lower_bound(all, name, {}, [](const RemoteFunction& f) { return std::string_view(f.name); });
  return found != all.end() && found->name == name ? &*found : nullptr;
}

// `within`: the kinds of record around this one.
static void Fill(Complex& record, std::vector<const RecordType*>& within) {
  // The path from the outermost record down to this one. If A holds B and B holds an A, that inner
  // A stays none, which ends the recursion.
  within.push_back(&record.Type());
  for (const RecordField& f : record.Type().fields) {
    if (f.kind != Kind::Record || std::ranges::count(within, f.record)) continue;
    RecBase& part = *reinterpret_cast<RecBase*>(reinterpret_cast<char*>(&record) + f.offset);
    // A record that is already there is kept, and only its own gaps are filled.
    if (!part) part = RecBase(f.record->make());
    Fill(static_cast<Complex&>(*part.Base()), within);
  }
  // Taken off again so that two neighbouring fields of the same kind both get a record.
  within.pop_back();
}

void FillRecords(Complex& record) {
  std::vector<const RecordType*> within;
  Fill(record, within);
}

void SendDefaults(std::span<const ValueType> types, Message& msg) {
  for (const ValueType& type : types) switch (type.kind) {
      case Kind::Bool: msg.Send(false); break;
      case Kind::Int: msg.Send(int32_t{0}); break;
      case Kind::Long: msg.Send(int64_t{0}); break;
      case Kind::Record: {
        Rec<Complex> record(type.record->make());
        FillRecords(*record);
        msg.Send(record.get());
        break;
      }
      default: msg.SendLength(0);  // a text or a list
    }
}
