#pragma once
#include <functional>
#include <unordered_map>

#include "config/DbUtil.h"
#include "engine/PerRun.h"

// Any table of the configuration archive by the record of its rows, and its rows by a key. A feature reads a table of its
// own by these alone; those that many read have names in XmlSysConfig.h.
//   for (auto& conf : XmlSysConfig::Rows<AskConf>()) …        // include entities/AskConf.h
//   if (auto conf = XmlSysConfig::Find<&AskConf::id>(5)) …
// Each is made at its first use and kept for the run. What is missing is not kept but looked for again.
namespace XmlSysConfig {
template <class Row>
const List<Row>& Rows() {
  static PerRun<List<Row>> rows;
  if (rows->empty())
    if (auto table = DbUtil::LoadConfig<Row>()) {
      *rows = table->list;
      rows->RemoveIf([](const Rec<Row>& row) { return !row; });
    }
  return *rows;
}

// How a table is looked up: by a field, &RoleConfig::id, or by a function of the row.
template <class Row, class Key>
Row RowOf(Key Row::*);
template <class Row, class Key>
Row RowOf(Key (*)(const Row&));
template <auto key>
using RowBy = decltype(RowOf(key));
template <auto key>
using KeyBy = std::decay_t<std::invoke_result_t<decltype(key), const RowBy<key>&>>;

// The row of each key; the later one counts.
template <auto key>
const std::unordered_map<KeyBy<key>, Rec<RowBy<key>>>& Index() {
  static PerRun<std::unordered_map<KeyBy<key>, Rec<RowBy<key>>>> index;
  if (index->empty())
    for (auto& row : Rows<RowBy<key>>()) (*index)[std::invoke(key, *row)] = row;
  return *index;
}
template <auto key>
Rec<RowBy<key>> Find(const KeyBy<key>& wanted) {
  auto& index = Index<key>();
  auto found = index.find(wanted);
  return found == index.end() ? nullptr : found->second;
}

// All rows of each key, in the table's order.
template <auto key>
const List<RowBy<key>>& Group(const KeyBy<key>& wanted) {
  static PerRun<std::unordered_map<KeyBy<key>, List<RowBy<key>>>> groups;
  if (groups->empty())
    for (auto& row : Rows<RowBy<key>>()) (*groups)[std::invoke(key, *row)].push_back(row);
  static const List<RowBy<key>> none;
  auto found = groups->find(wanted);
  return found == groups->end() ? none : found->second;
}
}  // namespace XmlSysConfig
