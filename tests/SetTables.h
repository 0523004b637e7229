#pragma once
#include "config/DbUtil.h"
#include "engine/Content.h"
#include "engine/Zip.h"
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

// The tables that the game ships with, for a test that needs real rows.
inline void UseShippedTables() {
  Zip zip(Content::Read("config.zip").value_or(""));
  DbUtil::Entries entries;
  for (int i = 0; i < zip.Count(); ++i) entries[zip.Name(i)] = zip.Read(i).value();
  if (entries.empty()) throw std::runtime_error("the tables are not packed: tools/build checked tables");
  DbUtil::SetArchive(std::move(entries));
}
