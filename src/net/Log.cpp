/*
 * Writes lines to std::clog and bytes as unsigned decimals: 0xFF 0x0A becomes "255,10,".
 */
#include "net/Log.h"

#include <iostream>
#include <string>

void Log::Line(std::string_view text) { std::clog << text << '\n'; }

void Log::dl(std::string_view bytes, bool ex) {
  if (!(ex || exdebug || (debug && bytes.size() < 300))) return;
  std::string line;
  for (char c : bytes) line += std::to_string(static_cast<unsigned char>(c)) + ',';
  Line(line);
}
