#pragma once
#include <cstddef>

// What the program costs, in milliseconds of processor time. What a graphics card would do is left out: drawing calls do
// nothing.
namespace cost {
double Frame();        // of this thread, without what is left out below
double Program();      // of all threads
size_t Allocations();  // so far
double Megabytes();    // that the program holds in memory
extern bool drawing;   // on: everything is drawn, and counts, as on a machine without a graphics card

struct LeftOut {  // the driver's work on pictures and shaders, and that of the server in this program
  const double from;
  LeftOut();
  ~LeftOut();
};
}  // namespace cost
