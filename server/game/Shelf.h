#pragma once
#include <map>
#include <memory>
#include <typeindex>

#include "net/Json.h"

namespace server {
constexpr int kVersion = 2610;  // the data version that this server speaks

// Named things that outlive the server: records, lists, numbers, texts, or free JSON. Each begins empty.
//   List<Mail>& mails = me.kept.Get<List<Mail>>("mails");
class Shelf {
 public:
  template <class T>
  T& Get(const std::string& name) {
    Thing& thing = things_[name];
    if (!thing.value) {
      auto value = std::make_shared<T>(thing.stored.is_null() ? T() : Read<T>(thing.stored));
      thing = {value, typeid(T), [value] { return Write(*value); }, {}};
    }
    if (thing.type != typeid(T)) throw std::logic_error(name + " is kept as another type");
    return *static_cast<T*>(thing.value.get());
  }
  // What is there under that name, of somebody who is only looked at.
  template <class T>
  T Copy(const std::string& name) const {
    auto thing = things_.find(name);
    if (thing == things_.end()) return T();
    if (thing->second.value) return *static_cast<const T*>(thing->second.value.get());
    return thing->second.stored.is_null() ? T() : Read<T>(thing->second.stored);
  }
  void Drop(const std::string& name) { things_.erase(name); }

  Json Save() const {
    Json all = Json::object();
    for (auto& [name, thing] : things_) all[name] = thing.value ? thing.write() : thing.stored;
    return all;
  }
  void Load(const Json& all) {
    things_.clear();
    for (auto& [name, stored] : all.items()) things_[name].stored = stored;
  }

 private:
  struct Thing {
    std::shared_ptr<void> value;  // none: not used since it was loaded
    std::type_index type = typeid(void);
    std::function<Json()> write;
    Json stored;
  };
  template <class T>
  static T Read(const Json& json) {
    if constexpr (std::is_same_v<T, Json>) return json;
    else return FromJson<T>(json);
  }
  template <class T>
  static Json Write(const T& value) {
    if constexpr (std::is_same_v<T, Json>) return value;
    else return ToJson(value, kVersion);
  }
  std::map<std::string, Thing> things_;
};
}  // namespace server
