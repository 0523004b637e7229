/*
 * Searches the program's own .cpp files with regular expressions and compares the names found with
 * the registered screens. A first pass over each file looks for names that no screen has, a second
 * for fields that the opened screen doesn't declare. Findings are printed with path and line.
 */
#include "program/Missing.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <regex>

#include "ui/ScreenType.h"

namespace {
struct Source {
  std::string path, text;
  std::string At(size_t place) const {
    const auto line = 1 + std::count(text.begin(), text.begin() + static_cast<long>(place), '\n');
    return path + ":" + std::to_string(line);
  }
};

std::vector<Source> AllSources() {
  std::vector<Source> all;
  // The path is relative, so this depends on the folder in which the program was started.
  for (const auto& entry : std::filesystem::recursive_directory_iterator("src"))
    if (entry.path().extension() == ".cpp") {
      std::ifstream file(entry.path());
      all.push_back({entry.path(), {std::istreambuf_iterator<char>(file), {}}});
    }
  // The order in which a folder is walked isn't specified; sorting keeps the printed list the same
  // between runs.
  std::ranges::sort(all, {}, &Source::path);
  return all;
}

// Each match of the pattern, with its first group.
template <class F>
void Each(const std::string& text, size_t from, size_t to, const std::regex& pattern, F f) {
  for (std::sregex_iterator it(text.begin() + static_cast<long>(from), text.begin() + static_cast<long>(to), pattern),
       end;
       it != end; ++it)
    f(from + static_cast<size_t>(it->position()), (*it)[1].str());
}
}  // namespace

// The answer counts both kinds of finding, unknown screens and unknown fields.
int PrintMissing() {
  // Whatever ScreenNamed takes, and what looks like a controller's name in a table.
  static const std::regex name(R"re((?:ScreenNamed\("|"(?=[A-Z]\w*Con\w*er"))(\w+)")re"),
      opened(R"re(ScreenNamed\("(\w+)"\))re"), field(R"re(\.With\("(\w+)")re");
  int mistakes = 0;
  for (const Source& source : AllSources()) {
    Each(source.text, 0, source.text.size(), name, [&](size_t at, const std::string& screen) {
      if (ScreenType::Find(screen)) return;
      std::printf("%s: no screen %s\n", source.At(at).c_str(), screen.c_str());
      ++mistakes;
    });
    Each(source.text, 0, source.text.size(), opened, [&](size_t at, const std::string& screen) {
      const ScreenType* type = ScreenType::Find(screen);
      // The first pass has already reported this name.
      if (!type) return;
      // The fields of one call end at the next semicolon or the next ScreenNamed, whichever comes
      // first. When neither is found, npos is the largest number, and the size of the text takes
      // its place below.
      const size_t end = std::min(source.text.find(';', at), source.text.find("ScreenNamed(", at + 1));
      Each(source.text, at, std::min(end, source.text.size()), field, [&](size_t, const std::string& param) {
        if (std::ranges::count(type->params, param, &ScreenParam::name)) return;
        std::printf("%s: %s names no PARAM(%s)\n", source.At(at).c_str(), screen.c_str(), param.c_str());
        ++mistakes;
      });
    });
  }
  return mistakes;
}
