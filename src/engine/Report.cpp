/*
 * Counts faults, keeps the last one and passes each to the sink, or to stderr without one. Guarded
 * turns exceptions into such reports, so its caller carries on.
 */
#include "engine/Report.h"

#include <cstdio>

namespace {
int count = 0;
std::string last;
std::function<void(const std::string&)> sink;
}  // namespace

void Report(const std::string& fault) {
  ++count;
  last = fault;
  if (sink) sink(fault);
  else std::fprintf(stderr, "! %s\n", fault.c_str());
}
int ReportCount() { return count; }
const std::string& LastReport() { return last; }
// The sink stays, so one that was set before Loop::Reset still gets later faults.
void ResetReports() { count = 0, last.clear(); }
void SetReportSink(std::function<void(const std::string&)> s) { sink = std::move(s); }

void Guarded(const char* place, const std::function<void()>& code) {
  try {
    code();
  } catch (const std::exception& e) { Report(std::string(place) + ": " + e.what()); } catch (...) {
    Report(std::string(place) + ": unknown exception");
  }
}
