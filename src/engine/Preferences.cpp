/*
 * Keeps typed values by key in one store that is made at first use. Setting or deleting touches
 * the store when something really changes, and a hook in the Draw phase then writes it, while Save
 * writes without waiting for the hook.
 */
#include "engine/Preferences.h"

#include "engine/Clock.h"
#include "engine/Loop.h"
#include "engine/PerRun.h"
#include "engine/StoredValues.h"

namespace {
struct PreferencesFile : StoredValues {
  PreferencesFile() : StoredValues("preferences.txt", Files::Care::Durable) {}
  double nextSave = 0;
};
PerRun<PreferencesFile> store;

// Exists for its initialiser, which adds the hook at program start; the comma expression then
// yields true.
const bool saving = (Loop::AddToPhase(Loop::Draw,
                                      [] {
                                        if (!store->Changed() || Clock::Real() < store->nextSave) return;
                                        store->Save();
                                        // After a save at 10.0, a change at 10.2 is written in the
                                        // first frame from 11.0 on.
                                        store->nextSave = Clock::Real() + 1;
                                      }),
                     true);

template <class T>
T Get(std::string_view key, T otherwise) {
  auto& values = store->Values();
  auto found = values.find(key);
  // get_if gives null for another kind, so nothing is converted: after SetInt of 3, GetFloat with
  // a default of 1 gives 1.
  const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}

void Set(std::string_view key, StoredValues::Value value) {
  auto [place, isNew] = store->Values().try_emplace(std::string(key));
  // A new key holds an empty Value that could equal the given one, so isNew is asked first;
  // otherwise that first setting would not be marked for saving.
  if (!isNew && place->second == value) return;
  place->second = std::move(value);
  store->Touch();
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
bool Preferences::Has(std::string_view key) { return store->Values().contains(key); }

void Preferences::Delete(std::string_view key) {
  auto& values = store->Values();
  if (auto found = values.find(key); found != values.end()) values.erase(found), store->Touch();
}

void Preferences::DeleteAll() {
  if (!store->Values().empty()) store->Values().clear(), store->Touch();
}

bool Preferences::Save() { return store->Save(); }
