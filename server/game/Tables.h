#pragma once
#include "config/XmlSysConfig.h"

namespace server {
// The server reads the client's own tables: XmlSysConfig. In a program of its own it loads the shipped archive; inside a
// test it takes what the client or the test has loaded.
void NeedTables();
}  // namespace server
