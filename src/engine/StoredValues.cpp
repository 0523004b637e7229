/*
 * Keeps typed values in a map and writes them as lines of text. Values() is the way in: when the
 * private folder is another than the remembered one, it saves to the old, switches and loads.
 * Whoever alters the map calls Touch, without which Save writes nothing.
 */
#include "engine/StoredValues.h"

#include "engine/Texts.h"

namespace {
// A line is: kind, tab, key, tab, value. Tabs, line ends and backslashes inside them are written as \t, \n and \\.
std::string Escaped(std::string_view text) {
  std::string out;
  for (char c : text)
    if (c == '\t') out += "\\t";
    else if (c == '\n') out += "\\n";
    else if (c == '\\') out += "\\\\";
    else out += c;
  return out;
}

std::string Unescaped(std::string_view text) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i)
    if (text[i] == '\\' && i + 1 < text.size()) {
      char c = text[++i];
      // Any letter but t and n stands for itself, which also turns a doubled backslash into one.
      out += c == 't' ? '\t' : c == 'n' ? '\n' : c;
    } else out += text[i];
  return out;
}

std::optional<StoredValues::Value> Parsed(std::string_view kind, std::string_view value) {
  if (kind == "text") return Unescaped(value);
  if (kind == "int")
    if (auto n = Texts::Parse<int>(value)) return *n;
  if (kind == "float")
    if (auto n = Texts::Parse<float>(value)) return *n;
  return {};
}

std::string Line(const std::string& key, const StoredValues::Value& value) {
  // In the order of the alternatives in Value, since index() picks the word.
  static constexpr const char* kinds[] = {"int", "float", "text"};
  std::string text = std::visit([](const auto& v) { return Texts::Value(v).text; }, value);
  return std::string(kinds[value.index()]) + "\t" + Escaped(key) + "\t" + Escaped(text) + "\n";
}
}  // namespace

std::map<std::string, StoredValues::Value, std::less<>>& StoredValues::Values() {
  if (folder_.Root() != Files::Private().Root()) {
    Save();
    folder_ = Files::Private();
    Load();
  }
  return values_;
}

void StoredValues::Load() {
  values_.clear();
  changed_ = false;
  std::string text = folder_.Read(file_).value_or("");
  // Without any line end rfind gives npos, and npos + 1 is 0, so nothing is left.
  text.resize(text.rfind('\n') + 1);  // a last line without its end was cut short
  for (const std::string& line : Texts::Split(text, "\n")) {
    auto parts = Texts::Split(line, "\t");
    // Tabs within key and text are escaped, so a whole line has exactly two real ones.
    if (parts.size() != 3) continue;
    if (auto value = Parsed(parts[0], parts[2])) values_[Unescaped(parts[1])] = std::move(*value);
  }
}

bool StoredValues::Save() {
  if (!changed_) return true;
  std::string text;
  for (const auto& [key, value] : values_) text += Line(key, value);
  changed_ = !folder_.Write(file_, text, care_);
  return !changed_;
}
