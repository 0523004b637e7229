/*
 * Keeps the archive's entries in memory and turns them, or local saves, into records. SetArchive
 * has to come before any load from the archive; the bytes then pass through DecodeRecord, which
 * reads them by DataVersion. LoadRecord turns exceptions into a report and an empty result, while
 * LoadBytes and SaveBytes let them out.
 */
#include "config/DbUtil.h"

#include <set>
#include <stdexcept>

#include "engine/Files.h"
#include "engine/PerRun.h"
#include "engine/Report.h"
#include "engine/Texts.h"
#include "net/Log.h"
#include "net/ReceiveMsg.h"

namespace DbUtil {
namespace {
constexpr int kDataVersion = 2610;  // of the published tables

struct Archive {
  Entries entries;
  std::set<std::string> reported;
};
PerRun<Archive> archive;

// A fault in the archive's content stays there: tell it once.
void ReportOnce(const std::string& fault) {
  if (archive->reported.insert(fault).second) Report(fault);
}

std::string FileOf(std::string name) { return name.ends_with(".xml") ? name : name + ".xml"; }

// A text passes if the way to UTF-16 and back leaves it unchanged.
bool IsUtf8(const std::string& text) { return Texts::ToUtf8(Texts::ToUtf16(text)) == text; }
}  // namespace

const Entries& xmlBytes() { return archive->entries; }
bool xmlLoadFinish() { return !archive->entries.empty(); }
// Replaces the entries only: faults told before stay told for the run.
void SetArchive(Entries entries) { archive->entries = std::move(entries); }

std::string LoadText(const std::string& fileName) {
  auto entry = xmlBytes().find(fileName);
  if (entry == xmlBytes().end() || !IsUtf8(entry->second)) return {};
  Log::i(entry->second);
  return entry->second;
}

int DataVersion() { return Complex::sysVersion ? int{Complex::sysVersion} : kDataVersion; }
Rec<Complex> DecodeRecord(const RecordType& type, const std::string& bytes) {
  return ReceiveMsg(bytes, DataVersion()).ReceiveRecord(type);
}

Rec<Complex> LoadRecord(const RecordType& type, From from, const std::string& name) {
  std::string file = name + ".xml";
  try {
    if (from == From::Archive) return DecodeRecord(type, LoadBytes(name));
    auto bytes = Files::Private().Read(path + file);
    // A save that does not exist is not reported, whereas a missing archive entry throws in
    // LoadBytes and is.
    if (!bytes) return {};
    Log::w("Load from " + file);
    return DecodeRecord(type, *bytes);
  } catch (const std::exception& fault) {
    ReportOnce(file + ": " + fault.what());
    return {};
  }
}

std::string LoadBytes(const std::string& name) {
  auto entry = xmlBytes().find(name + ".xml");
  if (entry == xmlBytes().end()) throw std::runtime_error("not in the configuration archive");
  return entry->second;
}

std::string SaveBytes(std::string name, std::string bytes) {
  // FileOf adds the ending only where it lacks, so "Foo" and "Foo.xml" write the same file.
  std::string file = path + FileOf(std::move(name));
  if (!Files::Private().Write(file, bytes)) throw std::runtime_error("cannot write " + file);
  Log::i("Write to " + file);
  return bytes;
}
}  // namespace DbUtil
