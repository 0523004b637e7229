#pragma once
#include <functional>
#include <string>

// The engine's log: faults that were caught and survived. It writes to the error stream; a test may look at them.
void Report(const std::string& fault);
int ReportCount();                // since the last reset
const std::string& LastReport();  // the newest one
void ResetReports();
void SetReportSink(std::function<void(const std::string&)> sink);  // in place of the error stream; none restores it

// Runs game code: an exception ends that piece of code only, and is reported with the place that ran it.
void Guarded(const char* place, const std::function<void()>& code);
