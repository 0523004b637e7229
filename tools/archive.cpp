// tools/archive OUT.zip FOLDER...: packs what the game is played with: tables, recorded battles, texts.
//
// Files without an ending are tables, named after their record; several files of one name make one table, in the order
// of the folders and paths. They read like this:
//
//   # comment
//   | id  name    attr.attack  levelLimits  awards
//   : display=1  sex=2
//   1     露露    120          5,10,20      0,1001,5;3,0,2000
//
// A line that begins with | names the fields of the rows below it, and forgets what was said before; one with : gives
// fields the same value in all rows from there on. Two or more blanks stand between the cells; - is an empty cell; \n breaks a text's line. A list's numbers
// stand between commas; records are their fields between commas, several of them between semicolons.
//
// A .json file is one record, named after it and a key: BattlePosInfoGuideFirst.json. Other files are packed as they are.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>

#include "engine/Texts.h"
#include "engine/Zip.h"
#include "net/ConfigFile.h"
#include "net/Json.h"
#include "net/Message.h"

namespace fs = std::filesystem;
namespace {
constexpr int kDataVersion = 2610;

struct Fault : std::runtime_error {
  using std::runtime_error::runtime_error;
};

std::string ReadAll(const fs::path& file) {
  std::ifstream in(file, std::ios::binary);
  return {std::istreambuf_iterator<char>(in), {}};
}

template <class T>
T NumberOf(const std::string& text) {
  if (auto value = Texts::Parse<T>(text)) return *value;
  throw Fault("'" + text + "' is no number");
}

Json ValueOf(const ValueType& type, const std::string& text);

Json RecordOf(const RecordType& type, const std::string& text) {
  auto parts = Texts::Split(text, ",");
  if (parts.size() > type.fields.size()) throw Fault("'" + text + "' has more fields than " + type.name);
  Json record = Json::object();
  for (size_t i = 0; i < parts.size(); ++i) record[type.fields[i].name] = ValueOf(type.fields[i], parts[i]);
  return record;
}

Json ListOf(const ValueType& type, const std::string& text) {
  Json list = Json::array();
  for (auto& part : Texts::Words(text, type.element == Kind::Record ? ";" : ","))
    list.push_back(ValueOf({type.element, Kind::None, type.record}, part));
  return list;
}

Json ValueOf(const ValueType& type, const std::string& text) {
  switch (type.kind) {
    case Kind::Text: return Texts::Replace(text, "\\n", "\n");
    case Kind::Bool: return NumberOf<int>(text) != 0;
    case Kind::Float:
    case Kind::Double: return NumberOf<double>(text);
    case Kind::Record: return RecordOf(*type.record, text);
    case Kind::List: return ListOf(type, text);
    default: return NumberOf<int64_t>(text);
  }
}

// Sets a field, also one of a nested record: "attr.attack".
void Set(const RecordType& type, Json& record, const std::string& name, const std::string& text) {
  size_t dot = name.find('.');
  const RecordField* field = type.Find(name.substr(0, dot));
  if (!field) throw Fault(std::string(type.name) + " has no field " + name);
  if (dot != std::string::npos) return Set(*field->record, record[field->name], name.substr(dot + 1), text);
  record[field->name] = ValueOf(*field, text);
}

std::vector<std::string> Cells(std::string line) {
  std::vector<std::string> cells;
  for (auto& cell : Texts::Words(Texts::Replace(Texts::Replace(line, "\t", "\n"), "  ", "\n"), "\n"))
    if (auto trimmed = Texts::Trim(cell); !trimmed.empty()) cells.push_back(trimmed == "-" ? "" : trimmed);
  return cells;
}

// One file's rows, added to the table.
void ReadTable(const RecordType& type, const std::string& text, Json& rows) {
  std::vector<std::string> names;
  Json common = Json::object();
  int number = 0;
  for (auto& line : Texts::Split(text, "\n")) {
    ++number;
    if (Texts::Trim(line).empty() || line[0] == '#') continue;
    try {
      auto cells = Cells(line[0] == '|' || line[0] == ':' ? line.substr(1) : line);
      if (line[0] == '|') {
        names = cells, common = Json::object();
      } else if (line[0] == ':') {
        for (auto& cell : cells) {
          size_t sign = cell.find('=');
          if (sign == std::string::npos) throw Fault("'" + cell + "' gives no value");
          Set(type, common, cell.substr(0, sign), cell.substr(sign + 1));
        }
      } else {
        if (cells.size() > names.size()) throw Fault("more cells than names");
        Json row = common;
        for (size_t i = 0; i < cells.size(); ++i)
          if (!cells[i].empty()) Set(type, row, names[i], cells[i]);
        rows.push_back(std::move(row));
      }
    } catch (const std::exception& fault) { throw Fault("line " + std::to_string(number) + ": " + fault.what()); }
  }
}

std::string Encode(const RecordType& type, const Json& json) {
  Message message(kDataVersion);
  message.Send(FromJson(type, json));
  return message.FormatLocal();
}

// The record that a name begins with: BattleFieldGuideFirst is a BattleField.
const RecordType& RecordIn(std::string name) {
  for (std::string part = name; !part.empty(); part.pop_back())
    if (auto* type = FindRecord(part)) return *type;
  throw Fault("no record of this name");
}

class Archive {
 public:
  void Add(const fs::path& file) {
    std::string name = file.stem();
    if (!file.has_extension()) {
      const RecordType* row = FindRecord(name);
      if (!row) throw Fault("no record of this name");
      ReadTable(*row, ReadAll(file), tables_.try_emplace(name, Json::array()).first->second);
    } else if (file.extension() == ".json") {
      entries_[name + ".xml"] = Encode(RecordIn(name), Json::parse(ReadAll(file)));
    } else {
      entries_[file.filename()] = ReadAll(file);
    }
  }

  void Write(const std::string& to) {
    for (auto& [name, rows] : tables_) {
      Json table{{"version", std::to_string(kDataVersion)}, {"list", std::move(rows)}};
      try {
        entries_[name + ".xml"] = Encode(*FindRecord("ConfigFile<" + name + ">"), table);
      } catch (const std::exception& fault) { throw Fault(name + ": " + fault.what()); }
    }
    std::ofstream(to, std::ios::binary) << Zip::Pack(entries_);
    std::printf("%zu entries, %zu tables\n", entries_.size(), tables_.size());
  }

 private:
  std::map<std::string, Json> tables_;
  std::map<std::string, std::string> entries_;
};
}  // namespace

int main(int count, char** arguments) {
  fs::path file;
  try {
    Archive archive;
    for (int i = 2; i < count; ++i) {
      std::vector<fs::path> files;
      for (auto& entry : fs::recursive_directory_iterator(arguments[i]))
        if (entry.is_regular_file()) files.push_back(entry.path());
      std::ranges::sort(files);
      for (auto& each : files) archive.Add(file = each);
    }
    file.clear();
    archive.Write(arguments[1]);
  } catch (const std::exception& fault) {
    std::fprintf(stderr, "%s: %s\n", file.c_str(), fault.what());
    return 1;
  }
}
