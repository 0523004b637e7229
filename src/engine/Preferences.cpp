#include "engine/Preferences.h"

#include <chrono>

#include "engine/StoredValues.h"

namespace {
StoredValues& Store() {
  static StoredValues store("preferences.txt", Files::Care::Durable);
  return store;
}

template <class T>
T Get(std::string_view key, T otherwise) {
  auto& values = Store().Values();
  auto found = values.find(key);
  const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}

void Set(std::string_view key, StoredValues::Value value) {
  auto [place, isNew] = Store().Values().try_emplace(std::string(key));
  if (!isNew && place->second == value) return;
  place->second = std::move(value);
  Store().Touch();
}
}  // namespace

int Preferences::GetInt(std::string_view key, int otherwise) { return Get(key, otherwise); }
float Preferences::GetFloat(std::string_view key, float otherwise) { return Get(key, otherwise); }
std::string Preferences::GetString(std::string_view key, std::string_view otherwise) {
  return Get(key, std::string(otherwise));
}
void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::SetString(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
bool Preferences::Has(std::string_view key) { return Store().Values().contains(key); }

void Preferences::Delete(std::string_view key) {
  auto& values = Store().Values();
  if (auto found = values.find(key); found != values.end()) values.erase(found), Store().Touch();
}

void Preferences::DeleteAll() { Store().Values().clear(), Store().Touch(); }

bool Preferences::Save() { return Store().Save(); }

void Preferences::Poll() {
  using Clock = std::chrono::steady_clock;
  static Clock::time_point next;
  if (!Store().Changed() || Clock::now() < next) return;
  Store().Save();
  next = Clock::now() + std::chrono::seconds(1);
}
