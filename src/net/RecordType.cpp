/*
 * Looks up record descriptions by name: fields by a plain walk, classes by binary search, which
 * relies on AllRecords being sorted by name.
 */
#include "net/RecordType.h"

#include <algorithm>

const RecordField* RecordType::Find(std::string_view field) const {
  for (const RecordField& f : fields)
    if (f.name && f.name == field) return &f;
  return nullptr;
}

const RecordType* FindRecord(std::string_view name) {
  constexpr std::string_view kTable = "ConfigFile<";
  bool table = name.starts_with(kTable) && name.ends_with('>');
  // "ConfigFile<ItemBase>" becomes "ItemBase": 11 characters go in front, one behind.
  if (table) name = name.substr(kTable.size(), name.size() - kTable.size() - 1);
  auto all = AllRecords();
  auto it =
      std::ranges::lower_bound(all, name, {}, [](const KnownRecord& r) { return std::string_view(r.record->name); });
  if (it == all.end() || it->record->name != name) return nullptr;
  return table ? it->table : it->record;
}
