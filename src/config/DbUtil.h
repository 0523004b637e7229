#pragma once
#include <map>
#include <string>

#include "net/ConfigFile.h"
#include "net/Message.h"

// The configuration archive that the client has loaded, and records as files: in the archive, and as local saves below
// the private folder. A file is named after its record, an optional key and ".xml", and holds the record's bytes.
//   if (auto posInfo = DbUtil::Load<BattlePosInfo>("GuideFirst")) …      // include entities/BattlePosInfo.h
// DbArchive.h fetches the archive, DbImages.h keeps pictures from the web.
namespace DbUtil {
inline const std::string path = "ResNew/";  // the local saves' folder, in the private one

// Everything the archive holds, by name.
using Entries = std::map<std::string, std::string>;
const Entries& xmlBytes();
bool xmlLoadFinish();  // the archive is complete
// Takes these as the whole archive; empty ones as none. Tables that were read before are kept.
void SetArchive(Entries entries);

// A text of the archive, whole; empty when it is missing or no UTF-8.
std::string LoadText(const std::string& fileName);

// --- Records as bytes. Damaged bytes throw CodecError.
int DataVersion();  // by which they are read and written: the game server's, until it is known that of the tables
Rec<Complex> DecodeRecord(const RecordType& type, const std::string& bytes);
template <class T>
Rec<T> Decode(const std::string& bytes) {
  return As<T>(DecodeRecord(T::Class, bytes));
}
template <class T>  // a Rec or a List
std::string Encode(const T& value) {
  Message message(DataVersion());
  message.Send(value);
  return message.FormatLocal();
}

// --- Loads. What is missing or damaged is none, and reported.
enum class From { Archive, Saves };
Rec<Complex> LoadRecord(const RecordType& type, From from, const std::string& name);

template <class T>
Rec<ConfigFile<T>> LoadConfig() {
  return As<ConfigFile<T>>(LoadRecord(ConfigFile<T>::Class, From::Archive, T::Class.name));
}
template <class T>
Rec<T> Load(const std::string& key = "") {
  return As<T>(LoadRecord(T::Class, From::Archive, T::Class.name + key));
}
template <class T>
Rec<ConfigFile<T>> LoadConfigInData() {
  return As<ConfigFile<T>>(LoadRecord(ConfigFile<T>::Class, From::Saves, T::Class.name));
}
template <class T>
Rec<T> LoadData(const std::string& key = "") {
  return As<T>(LoadRecord(T::Class, From::Saves, T::Class.name + key));
}
std::string LoadBytes(const std::string& name);  // of the archive; throws when it is missing
template <class T>
Rec<T> LoadFromAssets(const std::string& key) {  // as Load, but what is wrong is thrown
  return Decode<T>(LoadBytes(T::Class.name + key));
}

// --- Saves. They answer the bytes, and throw when they cannot be written.
std::string SaveBytes(std::string name, std::string bytes);
template <class T>
std::string Save(const Rec<T>& record, const std::string& key = "", const std::string& saveName = "") {
  return SaveBytes(saveName.empty() ? record->Type().name + key : saveName, Encode(record));
}
template <class T>
std::string SaveConfig(const Rec<ConfigFile<T>>& table) {
  return SaveBytes(T::Class.name, Encode(table));
}
}  // namespace DbUtil
