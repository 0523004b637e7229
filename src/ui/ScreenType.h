#pragma once
#include <any>
#include <optional>
#include <string>
#include <typeindex>

#include "engine/Template.h"
#include "ui/AppearEffect.h"

class BaseController;
class BaseView;

// What is known of each kind of screen: its name, its view, its template and the marks that its line of registration
// carries. Screens are registered where their view is written, so that others need the controller's header only:
//
//   SCREEN(ArenaController, ArenaView);                               template UIPrefab/Arena/Prefab_Arena
//   SCREEN(MailController, MailView, PrefabAttr("Mail/Box", REMOTE, NEW), NoStaticTop, AppearEffect(SHRINK));
//   POPUP(MessagerView, AppearEffect(SHRINK, true));                  the view of a pop-up, which is on no stack
//
// Marks: Window                             stands over the screen under it, which stays visible
//        Repeats                            each opening shows something else: none is taken for a second tap
//        PrefabAttr(path[, REMOTE[, NEW]])  template below UIPrefab/; from the content catalog; the new top bar
//        NoStaticTop                        no top bar while it shows
//        NoLoadingShow                      opening raises no wait mask and showing closes none
//        AppleIOSLimit                      not opened where charging is hidden
//        AppearEffect(type, …)              how the view comes in and goes out
//        OverAll                            of a pop-up: it belongs to no screen, and stays when they come and go
//        PARAM(goToShop)                    a field of the controller that ScreenNamed can set
//        BeforeGame                         stands before the login: leaving it is no logout
//        NoBackAppearEffect                 comes back from under another screen without an effect

enum class LoadingFrom { LOCAL, REMOTE };
enum class StaticTopType { OLD, NEW };

struct PrefabAttr {
  PrefabAttr(std::string path, LoadingFrom loading = LoadingFrom::LOCAL, StaticTopType top = StaticTopType::OLD)
      : path(std::move(path)), loading(loading), staticTopType(top) {}
  std::string path;  // empty: a screen without a view
  LoadingFrom loading;
  StaticTopType staticTopType;
};

namespace ScreenMarks {  // the names that a line of registration may use
using enum LoadingFrom;
using enum StaticTopType;
using enum AppearType;
struct WindowMark {};
struct RepeatsMark {};
struct NoStaticTopMark {};
struct NoLoadingShowMark {};
struct AppleIOSLimitMark {};
struct NoBackAppearEffectMark {};
struct BeforeGameMark {};
struct OverAllMark {};
constexpr WindowMark Window;
constexpr RepeatsMark Repeats;
constexpr NoStaticTopMark NoStaticTop;
constexpr NoLoadingShowMark NoLoadingShow;
constexpr AppleIOSLimitMark AppleIOSLimit;
constexpr NoBackAppearEffectMark NoBackAppearEffect;
constexpr BeforeGameMark BeforeGame;
constexpr OverAllMark OverAll;
}  // namespace ScreenMarks

struct ScreenParam {
  std::string name;
  std::function<bool(BaseController&, const std::any&)> set;  // false: a value of another type
};

struct ViewType {
  std::string name;
  Rec<Component> (*make)() = nullptr;
  std::optional<AppearEffect> appear;
  bool noBackAppearEffect = false, overAll = false;

  static const ViewType& Of(const Component& view);
  static const ViewType& Of(std::type_index view);
};

struct ScreenType {
  std::string name;  // the controller's class
  Rec<BaseController> (*make)() = nullptr;
  std::optional<std::type_index> view;
  std::optional<PrefabAttr> prefab;
  std::vector<ScreenParam> params;
  bool window = false, repeats = false;
  bool noStaticTop = false, noLoadingShow = false, appleIOSLimit = false, beforeGame = false;

  static const ScreenType& Of(const BaseController& controller);
  static const ScreenType& Of(std::type_index controller);
  static const ScreenType* Find(const std::string& name);  // none: no such screen
  static Rec<BaseController> Make(const std::string& name);
  static std::vector<const ScreenType*> All();
};

namespace detail {
struct ScreenMarker {
  ScreenType* screen;
  ViewType* view;
  void Mark(const PrefabAttr& p) { screen->prefab = p; }
  void Mark(ScreenMarks::WindowMark) { screen->window = true; }
  void Mark(ScreenMarks::RepeatsMark) { screen->repeats = true; }
  void Mark(ScreenMarks::NoStaticTopMark) { screen->noStaticTop = true; }
  void Mark(ScreenMarks::NoLoadingShowMark) { screen->noLoadingShow = true; }
  void Mark(ScreenMarks::AppleIOSLimitMark) { screen->appleIOSLimit = true; }
  void Mark(ScreenMarks::BeforeGameMark) { screen->beforeGame = true; }
  void Mark(ScreenParam p) { screen->params.push_back(std::move(p)); }
  void Mark(const AppearEffect& e) { view->appear = e; }
  void Mark(ScreenMarks::NoBackAppearEffectMark) { view->noBackAppearEffect = true; }
  void Mark(ScreenMarks::OverAllMark) { view->overAll = true; }
  template <class... M>
  void Marks(const M&... marks) {
    (Mark(marks), ...);
  }
};
ScreenType* NewScreenType(std::type_index controller);
ViewType* NewViewType(std::type_index view);

// Whole numbers and enums fit each other, as do numbers of both kinds; all else must be of the field's own type.
template <class T>
bool Assign(T& field, const std::any& value) {
  if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
    if (auto* whole = std::any_cast<int64_t>(&value)) return field = static_cast<T>(*whole), true;
    if (auto* number = std::any_cast<double>(&value)) return field = static_cast<T>(*number), true;
    return false;
  } else {
    auto* v = std::any_cast<T>(&value);
    if (v) field = *v;
    return v;
  }
}
template <class Controller, class T, class Base>
ScreenParam Param(const char* name, T Base::* field) {
  return {name,
          [field](BaseController& c, const std::any& v) { return Assign(static_cast<Controller&>(c).*field, v); }};
}

template <class View>
ViewType* RegisterView(const char* name) {
  static_assert(std::is_base_of_v<BaseView, View>, "a screen's view derives from BaseView");
  RegisterComponent<View>(name, [](Attributes<View>&) {});
  ViewType* type = NewViewType(typeid(View));
  type->name = name, type->make = &Component::Make<View>;
  return type;
}
template <class Controller, class View>
bool RegisterScreen(const char* controller, const char* view, void (*mark)(ScreenMarker)) {
  ScreenType* type = NewScreenType(typeid(Controller));
  type->name = controller, type->view = typeid(View);
  if constexpr (std::is_default_constructible_v<Controller>)
    type->make = [] { return Rec<BaseController>(new Controller); };
  mark({type, RegisterView<View>(view)});
  return true;
}
template <class View>
bool RegisterPopup(const char* view, void (*mark)(ScreenMarker)) {
  mark({nullptr, RegisterView<View>(view)});
  return true;
}
}  // namespace detail

#define SCREEN(controller, view, ...)                                                              \
  [[maybe_unused]] static const bool registered_##controller =                                     \
      detail::RegisterScreen<controller, view>(#controller, #view, [](detail::ScreenMarker mark) { \
        using namespace ScreenMarks;                                                               \
        using ScreenMarks::Window; /* not the program's own */                                     \
        using This [[maybe_unused]] = controller;                                                  \
        mark.Marks(__VA_ARGS__);                                                                   \
      })
#define PARAM(field) detail::Param<This>(#field, &This::field)
#define POPUP(view, ...)                                                 \
  [[maybe_unused]] static const bool registered_##view =                 \
      detail::RegisterPopup<view>(#view, [](detail::ScreenMarker mark) { \
        using namespace ScreenMarks;                                     \
        mark.Marks(__VA_ARGS__);                                         \
      })
