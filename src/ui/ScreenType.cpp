/*
 * Keeps two tables, of controllers and of views, by their C++ type. Registration and lookup by
 * type both go through Get, which adds a missing entry, so Of has something to refer to for
 * unregistered classes too. Find and All see only entries that can make a controller.
 */
#include "ui/ScreenType.h"

#include <cxxabi.h>

#include <memory>

#include "ui/BaseController.h"

namespace {
template <class T>
using Types = std::unordered_map<std::type_index, std::unique_ptr<T>>;
Types<ScreenType>& Screens() {
  // Built on the first call, because registrations run during static initialization, in no fixed
  // order between files.
  static Types<ScreenType> types;
  return types;
}
Types<ViewType>& Views() {
  static Types<ViewType> types;
  return types;
}

// Classes that nobody registered have no marks, and their own name.
template <class T>
T& Get(Types<T>& types, std::type_index type) {
  // The entry lives on the heap, so pointers handed out stay valid when the map grows.
  std::unique_ptr<T>& t = types[type];
  if (!t) {
    t = std::make_unique<T>();
    int status;
    std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    t->name = text ? text.get() : type.name();
    // "ui::MailView" becomes "MailView"; without a colon npos + 1 is 0 and nothing is cut.
    t->name.erase(0, t->name.rfind(':') + 1);
  }
  return *t;
}
}  // namespace

namespace detail {
ScreenType* NewScreenType(std::type_index controller) { return &Get(Screens(), controller); }
ViewType* NewViewType(std::type_index view) { return &Get(Views(), view); }
}  // namespace detail

const ViewType& ViewType::Of(const Component& view) { return Of(typeid(view)); }
const ViewType& ViewType::Of(std::type_index view) { return Get(Views(), view); }
const ScreenType& ScreenType::Of(const BaseController& controller) { return Of(typeid(controller)); }
const ScreenType& ScreenType::Of(std::type_index controller) { return Get(Screens(), controller); }

const ScreenType* ScreenType::Find(const std::string& name) {
  for (auto& [type, screen] : Screens())
    if (screen->make && screen->name == name) return screen.get();
  return nullptr;
}
Rec<BaseController> ScreenType::Make(const std::string& name) {
  const ScreenType* type = Find(name);
  return type ? type->make() : nullptr;
}
std::vector<const ScreenType*> ScreenType::All() {
  std::vector<const ScreenType*> all;
  for (auto& [type, screen] : Screens())
    if (screen->make) all.push_back(screen.get());
  // The map has no order of its own.
  std::ranges::sort(all, {}, &ScreenType::name);
  return all;
}
