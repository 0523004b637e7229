/*
 * Turns the text-styles content into a map of named styles, one to a line: a name, a size, then
 * words such as bold or shadow, each followed by its own values. The map is built at the first
 * lookup and kept from then on, so both lookups read the same styles.
 */
#include "engine/draw/TextStyle.h"

#include <map>
#include <sstream>
#include <string>

#include "engine/Content.h"
#include "engine/FromText.h"
#include "engine/Report.h"

namespace {
using Styles = std::map<std::string, TextStyle, std::less<>>;

glm::vec4 ReadColour(std::istream& in) {
  std::string word;
  glm::vec4 colour{1, 0, 1, 1};
  in >> word;
  if (!FromText(word, colour)) Report("text-styles: no colour: " + word);
  return colour;
}

void ReadWord(const std::string& word, std::istream& in, TextStyle& s) {
  if (word == "bold") s.bold = true;
  else if (word == "colour") {
    s.colour = s.bottom = ReadColour(in);
    // The second colour is optional: only a word that begins with # is taken as one, and anything
    // else is left for the loop in Read.
    if ((in >> std::ws).peek() == '#') s.bottom = ReadColour(in);
  } else if (word == "outline") {
    TextStyle::Outline& o = s.outline.width ? s.outer : s.outline;
    in >> o.width;
    o.colour = ReadColour(in);
  } else if (word == "shadow") {
    in >> s.shadow.offset.x >> s.shadow.offset.y >> s.shadow.blur;
    s.shadow.colour = ReadColour(in);
  } else Report("text-styles: unknown word " + word);
}

Styles Read() {
  // Find falls back on body without a check, so it must exist even when the content is empty; a
  // line named body replaces it.
  Styles styles{{"body", {}}};
  std::istringstream lines(Content::Read("text-styles").value_or(""));
  for (std::string line; std::getline(lines, line);) {
    std::istringstream in(line);
    std::string name, word;
    if (!(in >> name) || name[0] == '#') continue;
    TextStyle style;
    in >> style.size;
    while (in >> word) ReadWord(word, in, style);
    styles[name] = style;
  }
  return styles;
}

const Styles& All() {
  static const Styles styles = Read();
  return styles;
}
}  // namespace

const TextStyle& TextStyle::Find(std::string_view name) {
  auto it = All().find(name);
  return it == All().end() ? All().find("body")->second : it->second;
}

bool TextStyle::Exists(std::string_view name) { return All().contains(name); }
