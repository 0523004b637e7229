#pragma once
#include "config/Table.h"
#include "config/XmlSysConfig.h"

namespace server {
// The server reads the client's own tables: XmlSysConfig. In a program of its own it loads the shipped archive; inside a
// test it takes what the client or the test has loaded.
void NeedTables();

// The rows of a table that only the server reads: Rows<Mall>(). They are shared, so whoever changes one copies it first.
template <class Row>
const List<Row>& Rows() {
  NeedTables();
  return XmlSysConfig::Rows<Row>();
}
}  // namespace server
