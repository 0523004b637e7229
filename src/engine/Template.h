#pragma once
#include <functional>
#include <string>
#include <unordered_map>

#include "engine/Field.h"
#include "engine/FromText.h"

// Templates are XML trees of objects with components, for screens, rows, figures, effects and scenes alike.
//
//   <panel name="currPanel" active="false">              an object with a Panel on it
//     <label field="label_MyName" at="-380,212" style="title"/>
//     <button at="0,-190" size="160,52" click="OnClickBuy"><TweenScale from="0.9" to="1"/></button>
//     <include template="frames/window" title="背包"> … </include>
//   </panel>
//
// A small first letter makes a child object with that component, a capital one adds the component to the object around
// it; <object> has none. Every object takes: name, field (`field=""` or the bare name `field="x"`; a view's field is
// found by it), at, turn, scale, active, layer, tag, and class="ArenaRow": more components by name, whose VALUE fields
// are attributes too. An included template's {title} is replaced by the attribute `title` (its default: {title=背包});
// children of <include> go to its <slot/>. Unknown elements and attributes are errors, which Load reports.
class Template {
 public:
  // The prototype, read once: clone it. None (reported) when it is missing or faulty.
  static Rec<SceneObject> Load(const std::string& path);
  static Rec<SceneObject> Parse(const std::string& xml, const std::string& nameForErrors);
  static bool Exists(const std::string& path);
  static void Forget();  // reads all anew: for tests and for whoever edits templates while the program runs
  static void Forget(const std::string& path);

  // Where templates come from: "path" to XML text; the default reads content/templates/<path>.xml.
  static void SetSource(std::function<std::optional<std::string>(const std::string&)> source);
};

// The components that templates can name, with their attributes:
//   COMPONENT(Label, a("text", &Label::SetText), a("size", &Label::size));
// An attribute is a setter with one parameter or a data member; its type needs FromText.
class ComponentType {
 public:
  using Setter = std::function<bool(Component&, std::string_view)>;
  std::string name;
  std::function<Rec<Component>()> make;
  std::unordered_map<std::string, Setter> attributes;

  static const ComponentType* Find(std::string_view name);  // also with a small first letter
  static void Register(ComponentType type);
};

template <class T>
class Attributes {
 public:
  explicit Attributes(ComponentType& type) : type_(type) {}
  template <class C, class V>
  void operator()(const char* name, V C::* member) {
    if constexpr (std::is_member_function_pointer_v<V C::*>) Setter(name, member);
    else
      type_.attributes[name] = [member](Component& c, std::string_view text) {
        return FromText(text, static_cast<T&>(c).*member);
      };
  }
  // The attributes that a base class describes in `static void Describe(Attributes<T>&)`-like functions:
  // call that function with this object.

 private:
  template <class C, class R, class V>
  void Setter(const char* name, R (C::*set)(V)) {
    type_.attributes[name] = [set](Component& c, std::string_view text) {
      std::remove_cvref_t<V> value{};
      if constexpr (std::is_same_v<std::remove_cvref_t<V>, std::string_view>) value = text;
      else if (!FromText(text, value)) return false;
      (static_cast<T&>(c).*set)(value);
      return true;
    };
  }
  ComponentType& type_;
};

namespace detail {
template <class T>
bool RegisterComponent(const char* name, void (*describe)(Attributes<T>&)) {
  ComponentType type{name, &Component::Make<T>, {}};
  Attributes<T> attributes(type);
  describe(attributes);
  ComponentType::Register(std::move(type));
  return true;
}
}  // namespace detail

#define COMPONENT(type, ...)                                           \
  [[maybe_unused]] static const bool registered_##type =               \
      detail::RegisterComponent<type>(#type, [](Attributes<type>& a) { \
        (void)a;                                                       \
        __VA_ARGS__;                                                   \
      })
