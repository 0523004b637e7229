/*
 * Keeps account of processor time, allocations and memory, and puts its own versions of some
 * driver functions in front of the real ones. Time that should not count is added up in leftOut,
 * which Frame subtracts from the thread's clock. It comes from LeftOut objects and from two
 * callbacks around the server's work. Drawing calls are dropped unless drawing is on; costly
 * uploads and shader calls are carried out, but timed by a LeftOut.
 */
#include "bench/speed/Cost.h"

#include <dlfcn.h>
#include <GLES3/gl32.h>
#include <time.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <new>
#include <thread>

#include "engine/Loop.h"

namespace {
// Seconds and nanoseconds become milliseconds: 2 s and 500,000 ns give 2000.5.
double Clock(clockid_t id) {
  timespec t;
  clock_gettime(id, &t);
  return static_cast<double>(t.tv_sec) * 1e3 + static_cast<double>(t.tv_nsec) / 1e6;
}

// The thread that initialises the globals; LeftOut ignores work on other threads, whose time is
// not in this thread's clock.
const std::thread::id client = std::this_thread::get_id();
double leftOut = 0;  // of this thread's time
size_t allocations = 0;

// The server in this program works at order 5 of each frame's first part.
double serverFrom = 0;
// The initialiser exists for its side effect: it registers callbacks at orders 4 and 6, which
// enclose the server's order 5. The comma expression then yields true.
const bool watching =
    (Loop::AddToPhase(
         Loop::Network, [] { serverFrom = Clock(CLOCK_THREAD_CPUTIME_ID); }, 4),
     Loop::AddToPhase(Loop::Network, [] { leftOut += Clock(CLOCK_THREAD_CPUTIME_ID) - serverFrom; }, 6), true);
}  // namespace

namespace cost {
bool drawing = false;
// A start of -1 marks an object that must not count, because drawing is on or another thread made
// it; the destructor then adds nothing.
LeftOut::LeftOut() : from(!drawing && std::this_thread::get_id() == client ? Clock(CLOCK_THREAD_CPUTIME_ID) : -1) {}
LeftOut::~LeftOut() {
  if (from >= 0) leftOut += Clock(CLOCK_THREAD_CPUTIME_ID) - from;
}

// Only differences between two calls are meaningful.
double Frame() { return Clock(CLOCK_THREAD_CPUTIME_ID) - leftOut; }
double Program() { return Clock(CLOCK_PROCESS_CPUTIME_ID); }
size_t Allocations() { return allocations; }
double Megabytes() {
  long pages = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> pages >> resident;
  return static_cast<double>(resident * getpagesize()) / (1 << 20);
}
}  // namespace cost

// An empty request still asks for one byte, because malloc(0) may return null, which would look
// like a failure here.
void* operator new(size_t size) {
  ++allocations;
  if (void* p = std::malloc(size ? size : 1)) return p;
  throw std::bad_alloc();
}
void operator delete(void* p) noexcept { std::free(p); }
void operator delete(void* p, size_t) noexcept { std::free(p); }

// These stand in front of the driver's functions of the same names.
#define DRIVER(name, params, call)                                                       \
  extern "C" __attribute__((visibility("default"))) void name params {                   \
    static auto* const real = reinterpret_cast<void(*) params>(dlsym(RTLD_NEXT, #name)); \
    call;                                                                                \
  }
// When drawing is off, the call returns without reaching the driver.
#define DRAWS(name, params, args) DRIVER(name, params, if (cost::drawing) real args)
// The LeftOut lives until the wrapper returns, so it spans the real call, and on the first call
// the following statement only, not the lookup before it.
#define TAKES(name, params, args) DRIVER(name, params, const cost::LeftOut time; real args)
DRAWS(glDrawElements, (GLenum a, GLsizei b, GLenum c, const void* d), (a, b, c, d))
DRAWS(glDrawArrays, (GLenum a, GLint b, GLsizei c), (a, b, c))
DRAWS(glClear, (GLbitfield a), (a))
DRAWS(glGenerateMipmap, (GLenum a), (a))
DRAWS(glBlitFramebuffer,
      (GLint a, GLint b, GLint c, GLint d, GLint e, GLint f, GLint g, GLint h, GLbitfield i, GLenum j),
      (a, b, c, d, e, f, g, h, i, j))
TAKES(glRenderbufferStorageMultisample, (GLenum a, GLsizei b, GLenum c, GLsizei d, GLsizei e), (a, b, c, d, e))
TAKES(glTexImage2D, (GLenum a, GLint b, GLint c, GLsizei d, GLsizei e, GLint f, GLenum g, GLenum h, const void* i),
      (a, b, c, d, e, f, g, h, i))
TAKES(glTexSubImage2D, (GLenum a, GLint b, GLint c, GLint d, GLsizei e, GLsizei f, GLenum g, GLenum h, const void* i),
      (a, b, c, d, e, f, g, h, i))
TAKES(glLinkProgram, (GLuint a), (a))
TAKES(glCompileShader, (GLuint a), (a))
