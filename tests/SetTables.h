#pragma once
#include "config/DbUtil.h"
#include "net/Json.h"

// An archive with these tables: {"RoleConfig": [rows]}.
inline void SetTables(const char* json) {
  DbUtil::Entries entries;
  auto tables = Json::parse(json);
  for (auto& [name, rows] : tables.items()) {
    auto table = FromJson(*FindRecord("ConfigFile<" + name + ">"), {{"version", "1"}, {"list", rows}});
    entries[name + ".xml"] = DbUtil::Encode(table);
  }
  DbUtil::SetArchive(entries);
}
