/*
 * Builds trees of prototype objects from template XML. Load gets the text from source and hands it
 * to Parse, whose Reader walks the elements, fills in parameters, makes objects and components and
 * sets their attributes. An include starts another Reader, which points back to the outer one for
 * slots and shares its Extent, so the limits hold for the whole tree. A fault is reported and
 * reading mostly goes on, but a single one makes Parse return nothing. Component types have to be
 * registered before a template names them.
 */
#include "engine/Template.h"

#include <fmt/format.h>

#include <pugixml.hpp>
#include <utility>

#include "engine/Bind.h"
#include "engine/Content.h"
#include "engine/Layers.h"
#include "engine/PerRun.h"
#include "engine/Report.h"
#include "engine/Texts.h"

namespace {
// Kept inside a function because components register while statics are being initialised, when a
// map at namespace level might not have been built yet.
std::unordered_map<std::string, ComponentType>& Types() {
  static std::unordered_map<std::string, ComponentType> types;
  return types;
}

std::optional<std::string> FromContent(const std::string& path) { return Content::Read("templates/" + path + ".xml"); }
std::function<std::optional<std::string>(const std::string&)> source = FromContent;

struct Loaded {
  std::unordered_map<std::string, Rec<SceneObject>> prototypes;
};
PerRun<Loaded> loaded;

using Parameters = std::unordered_map<std::string, std::string>;

// What a template has come to, with all that it includes. A small file may unfold to any size: by parts within parts, by
// including others again and again, by texts that repeat their parameters.
struct Extent {
  static constexpr int kDeepest = 100, kMostParts = 20'000;
  static constexpr size_t kLongest = 16 << 20;
  int depth = 0, parts = 0;
  size_t letters = 0;
  bool tooLarge = false;
  // Once exceeded, a limit stays exceeded: depth falls again on the way out, but tooLarge
  // remembers, so the loops that are still open stop too.
  bool Fits() { return !(tooLarge |= depth > kDeepest || parts > kMostParts || letters > kLongest); }
};

class Reader {
 public:
  Reader(std::string name, Extent& extent, Reader* outer = nullptr)
      : name_(std::move(name)), extent_(extent), outer_(outer) {}
  // The slot's content is the includer's own text, so it comes with the includer's parameters and
  // not with those of this template. Both pointers are null for a template that nobody includes,
  // and its slot then stays empty. They point into the caller's variables and are good only during
  // this call.
  Rec<SceneObject> Read(const std::string& xml, const Parameters& parameters, const pugi::xml_node* slotted,
                        const Parameters* slotParameters) {
    extent_.letters += xml.size();  // which is read each time
    pugi::xml_document document;
    // XML turns a real line end within an attribute into a space; a character reference survives.
    auto result = document.load_string(Texts::Replace(xml, "\\n", "&#10;").c_str());  // a new line in a text
    if (!result) {
      Fault(fmt::format("{} at character {}", result.description(), result.offset));
      return {};
    }
    slotted_ = slotted, slotParameters_ = slotParameters;
    // A throw-away holder lets the root element be made like any child. Its child count then tells
    // whether there was exactly one root, also when that came from an include.
    Rec<SceneObject> root = SceneObject::CreatePrototype("");
    Children(document, *root, parameters);
    if (root->ChildCount() != 1) {
      Fault("a template has one root element");
      return {};
    }
    return root->Child(0)->TakeOut();
  }
  bool faulty = false;

 private:
  void Fault(const std::string& text) {
    faulty = true;
    Report("template " + name_ + ": " + text);
  }

  // Replaces {title} and {title=default} by the includer's attributes.
  std::string Fill(const std::string& text, const Parameters& parameters) {
    std::string out;
    extent_.letters += text.size();
    for (size_t i = 0; i < text.size() && extent_.Fits();) {
      size_t open = text.find('{', i), close = open == text.npos ? text.npos : text.find('}', open);
      // A brace that is never closed is plain text, as is all that follows it.
      if (close == text.npos) return out + text.substr(i);
      std::string name = text.substr(open + 1, close - open - 1), value;
      size_t equals = name.find('=');
      if (equals != name.npos) value = name.substr(equals + 1), name.resize(equals);
      auto it = parameters.find(name);
      // With title "Shop", "{title=Bag}!" becomes "Shop!"; without a title it becomes "Bag!". A
      // name with neither value nor default stays as written, braces included.
      bool known = it != parameters.end() || equals != std::string::npos;
      out += text.substr(i, open - i);
      if (it != parameters.end()) value = it->second;
      out += known ? value : text.substr(open, close + 1 - open);
      extent_.letters += value.size();
      // Goes on behind the placeholder in the original text, so braces within an inserted value
      // are not filled in again.
      i = close + 1;
    }
    return out;
  }

  void Children(const pugi::xml_node& node, SceneObject& parent, const Parameters& parameters) {
    // Nested elements, slots and includes all come through here, so this count is also what ends a
    // template that includes itself.
    ++extent_.depth;
    for (pugi::xml_node child : node.children())
      if (child.type() == pugi::node_element && ++extent_.parts && extent_.Fits()) Element(child, parent, parameters);
    --extent_.depth;
    // The exchange marks the reader as faulty and reports only if it was not so before; otherwise
    // each level would repeat the message on the way out.
    if (!extent_.Fits() && !std::exchange(faulty, true)) Report("template " + name_ + " is too large");
  }

  void Element(const pugi::xml_node& node, SceneObject& parent, const Parameters& parameters) {
    std::string tag = node.name();
    if (tag == "slot") {
      // The outer reader builds these elements, but below this template's parent. outer_ is set
      // whenever slotted_ is, since Include passes both.
      if (slotted_) outer_->Children(*slotted_, parent, *slotParameters_);  // which may hold its own template's slot
      return;
    }
    if (tag == "include") return Include(node, parent, parameters);
    if (std::isupper(static_cast<unsigned char>(tag[0]))) {
      const ComponentType* type = ComponentType::Find(tag);
      if (!type) return Fault("no component <" + tag + ">");
      Ref<Component> c = parent.Add(type->make());
      for (auto a : node.attributes()) SetComponent(parent, {{type, c.get()}}, a.name(), Fill(a.value(), parameters));
      return;
    }
    Ref<SceneObject> o = Make(parent);
    Parts parts;
    if (tag != "object") {
      const ComponentType* type = ComponentType::Find(tag);
      if (!type) return Fault("no component <" + tag + ">");
      parts.push_back({type, o->Add(type->make()).get()});
    }
    // All components have to be there before the first attribute is set, as an attribute may
    // belong to any of them. The tag's own component comes first in parts and so is asked first.
    AddClasses(*o, Fill(node.attribute("class").value(), parameters), parts);
    for (auto a : node.attributes()) Attribute(*o, parts, a.name(), Fill(a.value(), parameters));
    if (o->name.empty()) o->name = o->field.empty() ? tag : o->field;
    Children(node, *o, parameters);
  }

  void Include(const pugi::xml_node& node, SceneObject& parent, const Parameters& outer) {
    std::string path = Fill(node.attribute("template").value(), outer);
    auto xml = source(path);
    if (!xml) return Fault("cannot include " + path);
    Parameters parameters;
    // Filled in with the outer parameters here, so the included template sees finished values and
    // knows nothing of the outer names.
    for (auto a : node.attributes()) parameters[a.name()] = Fill(a.value(), outer);
    Reader reader(path, extent_, this);
    Rec<SceneObject> o = reader.Read(*xml, parameters, &node, &outer);
    // A fault inside an included template makes the including one fail as well.
    faulty = faulty || reader.faulty;
    if (!o) return;
    o->SetParent(&parent);
    // These are set last and so overrule what the included template wrote on its own root. Other
    // attributes of the include serve as parameters only.
    for (const char* own : {"name", "field", "at", "turn", "scale", "active", "layer", "tag"})
      if (auto a = node.attribute(own)) Attribute(*o, {}, own, Fill(a.value(), outer));
  }

  struct Part {
    const ComponentType* type;
    Component* component;
  };
  using Parts = std::vector<Part>;

  static Ref<SceneObject> Make(SceneObject& parent) {
    Rec<SceneObject> o = SceneObject::CreatePrototype("");
    o->SetParent(&parent);
    // Copies the parent's layer as it is now. Element sets attributes before it reads the
    // children, so a layer given to an object passes to those written inside it.
    o->SetLayer(parent.Layer());
    return o;
  }

  void AddClasses(SceneObject& o, const std::string& names, Parts& parts) {
    for (size_t i = 0; i < names.size();) {
      size_t end = std::min(names.find(' ', i), names.size());
      std::string name = names.substr(i, end - i);
      i = end + 1;
      if (name.empty()) continue;
      if (const ComponentType* type = ComponentType::Find(name)) parts.push_back({type, o.Add(type->make()).get()});
      else Fault("no component " + name);
    }
  }

  void Attribute(SceneObject& o, const Parts& parts, const std::string& name, const std::string& value) {
    glm::vec3 v;
    bool ok = true;
    if (name == "name") o.name = value;
    else if (name == "field") o.field = value;
    else if (name == "tag") o.tag = value;
    else if (name == "class") return;
    else if (name == "at") (ok = FromText(value, v)) ? o.SetLocalPosition(v) : void();
    else if (name == "turn")
      (ok = value.find(',') == value.npos ? FromText("0,0," + value, v) : FromText(value, v)) ? o.SetLocalAngles(v)
                                                                                              : void();
    else if (name == "scale") {
      ok = FromText(value, v);
      // One comma means two numbers, and z becomes 1: "2,3" scales by 2, 3 and 1.
      if (ok) o.SetLocalScale(std::count(value.begin(), value.end(), ',') == 1 ? glm::vec3(v.x, v.y, 1) : v);
    } else if (name == "active") {
      bool on = true;
      ok = FromText(value, on);
      o.SetActive(on);
    } else if (name == "layer") {
      const int layer = Layers::Number(value);
      ok = layer >= 0;
      if (ok) o.SetLayer(layer);
    } else return SetComponent(o, parts, name, value);
    if (!ok) Fault(fmt::format("{}=\"{}\" on {} is no such value", name, value, o.name));
  }

  // The first part that knows the name takes the value, and later parts are not asked, even if the
  // value was bad. Within a part, registered attributes go before "enabled", and that before the
  // fields.
  void SetComponent(SceneObject& o, const Parts& parts, const std::string& name, const std::string& value) {
    for (auto& [type, component] : parts) {
      bool known = true, ok = false;
      if (auto it = type->attributes.find(name); it != type->attributes.end()) ok = it->second(*component, value);
      else if (name == "enabled") {
        bool on = true;
        ok = FromText(value, on);
        component->SetEnabled(on);
      } else if (FieldEntry* field = FieldNamed(*component, name)) {
        // A value field reads the text at once; other kinds only keep it in from, so a wrong one
        // is not noticed here.
        ok = field->GetKind() == FieldEntry::Value ? field->Read(value) : (field->from = value, true);
      } else known = false;
      if (known && !ok) Fault(fmt::format("{}=\"{}\" on {} is no such value", name, value, o.name));
      if (known) return;
    }
    Fault(fmt::format("no attribute {} on {} ({})", name, o.name, parts.empty() ? "object" : parts[0].type->name));
  }

  static FieldEntry* FieldNamed(Component& c, const std::string& name) {
    for (BoundEntry* f = c.Fields(); f; f = f->next)
      if (name == f->name) return static_cast<FieldEntry*>(f);
    return nullptr;
  }

  std::string name_;
  Extent& extent_;
  Reader* outer_;  // of the template that includes this one
  const pugi::xml_node* slotted_ = nullptr;
  const Parameters* slotParameters_ = nullptr;
};
}  // namespace

const ComponentType* ComponentType::Find(std::string_view name) {
  std::string n(name);
  // The first letter is always raised, so "label" and "Label" find the same type, and one
  // registered with a small letter would not be found. The pointer returned stays good, as an
  // unordered_map does not move its elements.
  if (!n.empty()) n[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(n[0])));
  auto it = Types().find(n);
  return it == Types().end() ? nullptr : &it->second;
}
void ComponentType::Register(ComponentType type) {
  using Make = Rec<Component> (*)();
  auto [it, isNew] = Types().try_emplace(type.name, type);
  // The same component may register more than once; equal make functions show that, and the first
  // entry stays. make has to hold a plain function pointer, as RegisterComponent gives it, or
  // target returns null.
  if (isNew || *it->second.make.target<Make>() == *type.make.target<Make>()) return;  // a view of two screens
  std::fprintf(stderr, "Two components are named %s: templates would get either. Rename one.\n", type.name.c_str());
  std::abort();  // at start-up: nobody has begun anything yet
}

void Template::SetSource(std::function<std::optional<std::string>(const std::string&)> s) {
  source = s ? std::move(s) : FromContent;
  Forget();
}
void Template::Forget() { loaded->prototypes.clear(); }
// Drops this prototype alone: others that include the template were built from its earlier text
// and stay as they are until forgotten too.
void Template::Forget(const std::string& path) { loaded->prototypes.erase(path); }
bool Template::Exists(const std::string& path) { return loaded->prototypes.count(path) || source(path); }

Rec<SceneObject> Template::Parse(const std::string& xml, const std::string& name) {
  Extent extent;
  Reader reader(name, extent);
  Rec<SceneObject> o = reader.Read(xml, {}, nullptr, nullptr);
  return reader.faulty ? Rec<SceneObject>() : o;
}

Rec<SceneObject> Template::Load(const std::string& path) {
  auto& prototypes = loaded->prototypes;
  if (auto it = prototypes.find(path); it != prototypes.end()) return it->second;
  auto xml = source(path);
  if (!xml) {
    Report("no template " + path);
    return {};
  }
  Rec<SceneObject> o = Parse(*xml, path);
  // Only success is kept, so after a failure the next Load reads the template again and reports
  // again.
  if (o) prototypes[path] = o;
  return o;
}
