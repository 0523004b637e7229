/*
 * Fills component fields by walking down the tree with a scope, the components whose fields are
 * open to the objects met on the way. A scope is cleared before anything is offered to it, so
 * binding again starts afresh. BindFields stays out of children that open a scope of their own,
 * while BindAllFields goes on into them.
 */
#include "engine/Bind.h"

#include <cxxabi.h>

#include <typeinfo>

#include "engine/Field.h"

namespace {
using Scope = std::vector<Component*>;

void Clear(Component& c) {
  for (BoundEntry* f = c.Fields(); f; f = f->next) static_cast<FieldEntry*>(f)->Clear();
}

void Offer(SceneObject& o, const Scope& scope) {
  for (Component* c : scope)
    for (BoundEntry* b = c->Fields(); b; b = b->next) {
      auto* f = static_cast<FieldEntry*>(b);
      // A non-empty `from` replaces the name: field `title` with `from` set to `Header` matches
      // only `Header`.
      if (f->GetKind() != FieldEntry::Value && o.field == (f->from.empty() ? f->name : f->from)) f->Offer(o);
    }
}

void Walk(SceneObject& o, const Scope& scope, bool inside) {
  for (auto& child : o.Children()) {
    // Offered to the outer scope first, so an object with fields of its own can still fill one
    // above it.
    if (!child->field.empty()) Offer(*child, scope);
    Scope own;
    for (auto& c : child->Components())
      if (c->Fields()) own.push_back(c.get());
    if (own.empty()) Walk(*child, scope, inside);
    else if (inside) {
      for (Component* c : own) Clear(*c);
      Walk(*child, own, inside);
    }
  }
}

std::string ClassName(const Component& c) {
  int status;
  char* text = abi::__cxa_demangle(typeid(c).name(), nullptr, nullptr, &status);
  std::string name = text ? text : typeid(c).name();
  // __cxa_demangle allocates with malloc, so the text is freed here; after a failure it is null,
  // which free accepts.
  std::free(text);
  return name;
}
}  // namespace

void BindFields(SceneObject& root, Component& component) {
  Clear(component);
  Walk(root, {&component}, false);
}

void BindAllFields(SceneObject& root) {
  Scope own;
  for (auto& c : root.Components())
    if (c->Fields()) own.push_back(c.get()), Clear(*c);
  Walk(root, own, true);
}

std::vector<std::string> MissingFields(SceneObject& root) {
  std::vector<std::string> missing;
  for (auto& c : root.GetAllInChildren<Component>(Hidden::Include))
    for (BoundEntry* b = c->Fields(); b; b = b->next) {
      auto* f = static_cast<FieldEntry*>(b);
      if (f->GetKind() == FieldEntry::Required && !f->Filled()) missing.push_back(ClassName(*c) + "." + f->name);
    }
  return missing;
}
