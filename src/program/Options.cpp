/*
 * Turns the command line into Options, word by word from left to right. Words that take a value
 * consume the next one as well. A word that isn't known, a missing value or a bad size ends the
 * program through Usage, so a caller of Read gets only a complete result.
 */
#include "program/Options.h"

#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "engine/Texts.h"

namespace {
// Written by hand beside the chain of words in Read, so a new option needs a line in both.
constexpr const char* kUsage = R"(ivralan                        starts the client
  --size 1280x720              size of the window or picture
  --shot picture.png           without a display: writes a picture and ends
  --after 1.5                  seconds of the game before the picture
  --strip 0.1                  sixteen moments in that picture, so many seconds apart
  --template frames/window     shows one template alone
  --screen ArenaController     opens one screen
  --as level60                 as one of the prepared players (new, level60, league), on a server in the program
  --picture message            shows one of the named pictures (src/program/pictures)
  --of 20,12,15                of these characters, if the picture shows one; with --strip each has a row of eight moments
  --missing                    lists screens that the source names and nobody has built
)";

[[noreturn]] void Usage(int code) {
  // Help that was asked for goes to the normal output with code 0; after a mistake it goes to the
  // error output with code 2.
  std::fputs(kUsage, code ? stderr : stdout);
  std::exit(code);
}
}  // namespace

Options Options::Read(int argc, char** argv) {
  // Options that aren't given keep the defaults of the struct. A number that can't be parsed after
  // --after becomes 1, and after --strip 0.1.
  Options o;
  for (int i = 1; i < argc; ++i) {
    std::string_view word = argv[i];
    // Moves i on, so the loop doesn't take the value for an option. The empty string is never
    // returned, as Usage ends the program; it only gives both branches a type that fits.
    auto value = [&]() -> std::string { return ++i < argc ? argv[i] : (Usage(2), ""); };
    if (word == "--help") Usage(0);
    else if (word == "--size") {
      auto parts = Texts::Ints(value(), "x");
      // "1280x720" gives two parts and passes; "1280" or "0x720" ends with the usage.
      if (parts.size() != 2 || parts[0] < 1 || parts[1] < 1) Usage(2);
      o.width = parts[0], o.height = parts[1];
    } else if (word == "--shot") o.shot = value();
    else if (word == "--after") o.after = Texts::ParseOr<double>(value(), 1);
    else if (word == "--strip") o.strip = Texts::ParseOr<double>(value(), 0.1);
    else if (word == "--template") o.templatePath = value();
    else if (word == "--screen") o.screen = value();
    else if (word == "--picture") o.picture = value();
    else if (word == "--of") o.of = Texts::Ints(value(), ",");
    else if (word == "--as") o.as = value();
    else if (word == "--missing") o.missing = true;
    else Usage(2);
  }
  return o;
}
