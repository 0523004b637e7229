#pragma once
#include "engine/FromText.h"
#include "engine/SceneObject.h"

// Fields that templates fill and handlers that they bind, declared inside a component:
//   FIELD(Label, label_Name);          one widget; a template without it is an error
//   OPTIONAL(Label, adLabel);          may be missing: calls on it do nothing
//   FIELDS(Transform, poss);           an ordered list
//   VALUE(float, cooldown, 10);        a number or text that a template may override
//   HANDLER(OnClickBuy);               bound in the template: click="OnClickBuy"; may take (const UiEvent& e)

namespace detail {
template <class T>
T* Offered(SceneObject& o) {
  if constexpr (std::is_same_v<T, SceneObject>) return &o;
  else return o.Get<T>().get();
}
}  // namespace detail

template <class T>
class Field : public Ref<T>, public FieldEntry {
 public:
  explicit Field(const char* n) : FieldEntry(n) {}
  Field(const Field& o) : Ref<T>(), FieldEntry(o) {}
  using Ref<T>::operator=;
  void operator=(const Ref<T>& r) { static_cast<Ref<T>&>(*this) = r; }
  Kind GetKind() const override { return Required; }
  void Clear() override { *this = Ref<T>(); }
  bool Filled() const override { return this->get(); }
  bool Offer(SceneObject& o) override {
    T* t = detail::Offered<T>(o);
    if (t) *this = Ref<T>(t);
    return t;
  }
};

// A widget that may be missing. The stand-in belongs to no scene: whatever is called on it shows nowhere.
template <class T>
class OptionalField : public Field<T> {
 public:
  using Field<T>::Field;
  using Field<T>::operator=;
  FieldEntry::Kind GetKind() const override { return FieldEntry::Optional; }
  T* operator->() const { return this->get() ? this->get() : StandIn(); }
  T& operator*() const { return *operator->(); }

 private:
  static T* StandIn() {
    static const Rec<SceneObject> object = SceneObject::CreatePrototype("missing");
    if constexpr (std::is_same_v<T, SceneObject>) return object.get();
    else {
      static const Ref<T> t = object->Add<T>();
      return t.get();
    }
  }
};

template <class T>
class FieldList : public std::vector<Ref<T>>, public FieldEntry {
 public:
  explicit FieldList(const char* n) : FieldEntry(n) {}
  FieldList(const FieldList& o) : std::vector<Ref<T>>(), FieldEntry(o) {}
  Kind GetKind() const override { return Many; }
  void Clear() override { this->clear(); }
  bool Offer(SceneObject& o) override {
    T* t = detail::Offered<T>(o);
    if (t) this->emplace_back(t);
    return t;
  }
};

template <class T>
class ValueField : public FieldEntry {
 public:
  ValueField(const char* n, T v) : FieldEntry(n), value(std::move(v)) {}
  ValueField(const ValueField& o) : FieldEntry(o), value(o.value) {}
  ValueField& operator=(T v) {
    value = std::move(v);
    return *this;
  }
  operator const T&() const { return value; }
  Kind GetKind() const override { return Value; }
  bool Read(std::string_view text) override { return FromText(text, value); }
  T value;
};

namespace detail {
template <class T, class F>
HandlerEntry::Call HandlerCall(T*, F) {
  return [](Component* c, const UiEvent& e) { F{}(static_cast<T*>(c), e); };
}
}  // namespace detail

#define FIELD(type, member) \
  Field<type> member { #member }
#define OPTIONAL(type, member) \
  OptionalField<type> member { #member }
#define FIELDS(type, member) \
  FieldList<type> member { #member }
#define VALUE(type, member, start) \
  ValueField<type> member { #member, start }
#define HANDLER(method, ...)                                              \
  void method(__VA_ARGS__);                                               \
  HandlerEntry handler_##method {                                         \
    #method, detail::HandlerCall(this, [](auto* self, const UiEvent& e) { \
      if constexpr (requires { self->method(e); }) self->method(e);       \
      else self->method();                                                \
    })                                                                    \
  }
