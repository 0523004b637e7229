/*
 * Reads shapes from XML and builds models from them. The library fills itself: the first request
 * for an unknown name loads the file that the name belongs to. Builder then walks the elements
 * below the shape and hands each a Place of matrix, bone and detail, which groups, uses and bones
 * change for what they hold. Solids gather in solids_ until Finish makes the mesh, while soft
 * sheets go straight into the model, both tied to the bone they stand in. Attributes pass through
 * Text, which puts in the values that the user of the shape gave.
 */
#include "engine/draw3d/Shapes.h"

#include <pugixml.hpp>

#include "engine/Content.h"
#include "engine/draw3d/Solids.h"
#include "engine/PerRun.h"
#include "engine/Report.h"

namespace {
struct Library {
  // The nodes in shapes point into these documents, so a text has to stay even when its shapes
  // were replaced.
  std::vector<std::unique_ptr<pugi::xml_document>> texts;
  std::map<std::string, pugi::xml_node, std::less<>> shapes;
  std::set<std::string, std::less<>> files;  // looked for, found or not
};
PerRun<Library> library;

// "hair.bob" stands in shapes/hair.xml, with all other hair.
pugi::xml_node FindShape(std::string_view name) {
  const std::string file(name.substr(0, name.find('.')));
  // The file, "hair" for "hair.bob", is noted before it is read and tried once only, so asking
  // again for a missing shape doesn't search the content again.
  if (!library->shapes.contains(name) && library->files.insert(file).second)
    if (auto text = Content::Read("shapes/" + file + ".xml")) Shapes::Read(*text);
  auto shape = library->shapes.find(name);
  return shape == library->shapes.end() ? pugi::xml_node() : shape->second;
}

// Every attribute that an element of a shape can have; a misspelt one is reported when the text is read.
constexpr std::string_view kAttributes[] = {"at",  "turn",  "size",   "scale", "on",    "color",  "top",   "thick",
                                            "arc", "flat",  "rim",    "shade", "ink",   "fog",    "to",    "alpha",
                                            "add", "floor", "both",   "name",  "reach", "colors", "stops", "near",
                                            "far", "tint",  "detail", "count", "step",  "spin",   "round"};

class Builder {
 public:
  using Values = Shapes::Values;
  struct Place {  // what an element stands in
    glm::mat4 matrix{1};
    int bone = 0;
    float detail = 1;
  };

  explicit Builder(float scale) : model_(New<Model>()) {
    model_->soft = New<SoftMesh>();
    solids_.SetDetail(1);
    scale_ = scale;
  }

  Rec<Model> Build(pugi::xml_node shape, const Values& values) {
    // The scale must be above zero. Detail starts lower for a large model: 0.5 at scale 4, but 2
    // at scale 0.25.
    All(shape, values, {glm::scale(glm::mat4(1), glm::vec3(scale_)), 0, 1 / std::sqrt(scale_)});
    model_->solids = solids_.Finish();
    return model_;
  }

 private:
  // --- values
  static std::string Text(pugi::xml_node node, const char* name, const Values& values) {
    std::string text = node.attribute(name).value();
    // The search begins anew after each replacement, so a fallback may itself hold a $name. In
    // "$leaf|#5d8f8a" a given leaf takes the place of the whole, otherwise what stands behind the
    // bar does. "$dress*.62" with dress "#804020" becomes "#804020*.62". An empty value counts as
    // not given.
    for (size_t at; (at = text.find('$')) != std::string::npos;) {
      size_t end = at + 1;
      while (end < text.size() && std::isalnum(static_cast<unsigned char>(text[end]))) ++end;
      auto value = values.find(std::string_view(text).substr(at + 1, end - at - 1));
      size_t bar = text.find('|', end);
      if (value != values.end() && !value->second.empty())
        text = text.substr(0, at) + value->second + text.substr(end, bar == std::string::npos ? bar : bar - end);
      else text = text.substr(0, at) + (bar == std::string::npos ? text.substr(end) : text.substr(bar + 1));
    }
    return text;
  }
  static std::vector<float> Numbers(const std::string& text) {
    std::vector<float> all;
    for (const char* p = text.c_str(); *p;) {
      char* end = nullptr;
      all.push_back(std::strtof(p, &end));
      // One piece that is no number voids the whole list, and the callers then use what they start
      // from. ".07,.4" gives two numbers.
      if (end == p) return {};
      p = *end == ',' ? end + 1 : end;
    }
    return all;
  }
  static glm::vec3 Vector(pugi::xml_node node, const char* name, const Values& values) {
    std::vector<float> n = Numbers(Text(node, name, values));
    n.resize(3);
    return {n[0], n[1], n[2]};
  }
  static float Number(pugi::xml_node node, const char* name, float start, const Values& values) {
    const std::vector<float> n = Numbers(Text(node, name, values));
    return n.empty() ? start : n[0];
  }
  static bool Yes(pugi::xml_node node, const char* name, bool start, const Values& values) {
    const std::string text = Text(node, name, values);
    return text.empty() ? start : text != "no";
  }
  static glm::vec3 Colour(std::string_view text) {  // "#rrggbb", may be followed by "*factor"
    if (text.size() < 7 || text[0] != '#') return glm::vec3(1, 0, 1);
    const unsigned long rgb = std::strtoul(std::string(text.substr(1, 6)).c_str(), nullptr, 16);
    glm::vec3 colour(float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255);
    // There may be several factors, since a darkened value can be darkened again: "#ff8000*.5*.5"
    // ends at about (.25, .125, 0).
    for (size_t star = text.find('*'); star != std::string_view::npos; star = text.find('*', star + 1))
      colour *= std::strtof(std::string(text.substr(star + 1)).c_str(), nullptr);
    return colour;
  }
  static glm::vec3 Colour(pugi::xml_node node, const char* name, const Values& values, std::string_view start) {
    const std::string text = Text(node, name, values);
    return Colour(text.empty() ? start : text);
  }

  // --- places
  static glm::mat4 Turn(const glm::vec3& degrees) {
    const glm::vec3 r = glm::radians(degrees);
    glm::mat4 m = glm::rotate(glm::mat4(1), r.y, glm::vec3(0, 1, 0));
    m = glm::rotate(m, r.x, glm::vec3(1, 0, 0));
    return glm::rotate(m, r.z, glm::vec3(0, 0, 1));
  }
  static glm::mat4 Local(pugi::xml_node node, const Values& values) {
    // The turn from `on` goes around the parent's origin and is applied last, so `at` counts
    // outwards from there: on="90,0" with at="0,0,1" ends at (1, 0, 0).
    const glm::vec3 on = Vector(node, "on", values);
    return Turn({-on.y, on.x, 0}) * glm::translate(glm::mat4(1), Vector(node, "at", values)) *
           Turn(Vector(node, "turn", values));
  }

  // --- elements
  void All(pugi::xml_node parent, const Values& values, const Place& place) {
    for (pugi::xml_node node : parent.children()) {
      if (node.type() != pugi::node_element) continue;
      const glm::mat4 local = Local(node, values);
      One(node, values, place, place.matrix * local);
      // The mirror is applied after the element's own placing, thus across the parent's x = 0:
      // what stands at x = 0.3 appears at -0.3 too.
      if (Yes(node, "both", false, values))
        One(node, values, place, place.matrix * glm::scale(glm::mat4(1), glm::vec3(-1, 1, 1)) * local);
    }
  }

  void One(pugi::xml_node node, const Values& values, const Place& in, const glm::mat4& matrix) {
    const std::string_view kind = node.name();
    if (kind == "group" || kind == "use" || kind == "bone") {
      Place place = in;
      place.matrix = glm::scale(matrix, glm::vec3(Number(node, "scale", 1, values)));
      place.detail *= Number(node, "detail", 1, values);
      if (kind == "use") return Use(node, values, place);
      if (kind == "group") return Repeat(node, values, place);
      // What the bone holds is tied to the new bone, while the bone itself hangs from in.bone.
      if (kind == "bone") place.bone = AddBone(node, values, in, place.matrix);
      return All(node, values, place);
    }
    // The length of a column is the scale reached so far, and the fog's distances grow with it.
    if (kind == "light") return ReadLight(node, values, glm::length(glm::vec3(in.matrix[0])));
    if (kind == "shadow" || kind == "glow") return Soft(node, values, in, matrix);
    if (kind == "beam") return Beam(node, values, in);
    if (kind == "stars") return Stars(node, values, in, matrix);
    solids_.SetDetail(in.detail);
    Solid(kind, node, values, in, matrix);
  }

  // What a group holds may stand there several times, each moved and turned further than the one before.
  void Repeat(pugi::xml_node node, const Values& values, Place place) {
    const glm::mat4 next =
        glm::translate(glm::mat4(1), Vector(node, "step", values)) * Turn(Vector(node, "spin", values));
    for (int left = static_cast<int>(Number(node, "count", 1, values)); left > 0; --left) {
      All(node, values, place);
      // Multiplied on the right, so each step goes on from the copy before: step="1,0,0" with
      // spin="0,90,0" puts the first three at (0, 0, 0), (1, 0, 0) and (1, 0, -1) within the
      // group.
      place.matrix = place.matrix * next;
    }
  }

  // Points of light strewn over a sheet, always in the same places.
  void Stars(pugi::xml_node node, const Values& values, const Place& in, const glm::mat4& matrix) {
    const glm::vec3 size = Vector(node, "size", values);
    uint32_t seed = 7;
    auto random = [&](float from, float to) {
      // The sequence relies on unsigned overflow wrapping around. The upper 24 bits give a share
      // from 0 to just under 1. One more call in the loop below would move the later stars.
      seed = seed * 1664525 + 1013904223;
      return from + (to - from) * float(seed >> 8) / float(1 << 24);
    };
    for (int left = static_cast<int>(Number(node, "count", 1, values)); left > 0; --left) {
      const glm::vec3 at(random(-size.x / 2, size.x / 2), random(-size.y / 2, size.y / 2), 0);
      // Squared below, so sizes run from a quarter of size.z up to the whole of it.
      const float bright = random(0.5f, 1);
      Glow(glm::translate(matrix, at), glm::vec2(size.z * bright * bright), in.bone,
           {Colour(node, "color", values, "#fff4d6"), random(0.5f, 1)}, true, SoftMesh::Glow);
    }
  }

  void Use(pugi::xml_node node, const Values& values, const Place& place) {
    const std::string name = Text(node, "shape", values);
    const pugi::xml_node shape = FindShape(name);
    if (!shape) {
      // A name like "hair." is left when "hair.$style" gets no style; that means nothing is wanted
      // here, so it isn't reported.
      if (!name.empty() && name.back() != '.') Report("no shape " + name);
      return;
    }
    if (++depth_ > 20) return Report("shape " + name + " uses itself");
    // The used shape sees what its user sees, with the attributes on top. These are resolved
    // against the outer values, so leaf="$leaf*.8" darkens the outer leaf instead of referring to
    // itself.
    Values inner = values;
    for (pugi::xml_attribute a : node.attributes()) inner[a.name()] = Text(node, a.name(), values);
    All(shape, inner, place);
    --depth_;
  }

  int AddBone(pugi::xml_node node, const Values& values, const Place& in, const glm::mat4& rest) {
    Model::Bone bone;
    bone.name = Text(node, "name", values);
    bone.parent = in.bone;
    bone.reach = Text(node, "reach", values);
    bone.rest = rest;
    // Groups between two bones vanish: what they do to the place goes into the bone.
    const glm::mat4 inParent = glm::inverse(model_->bones[static_cast<size_t>(in.bone)].rest) * rest;
    bone.at = glm::vec3(inParent[3]);
    // Read from one column, so the scale must be the same along all axes. Bone 0 rests at scale 1:
    // in a model built at scale 2, a bone right below it gets 2, and the ones further down get 1
    // unless something between adds a scale.
    bone.scale = glm::length(glm::vec3(inParent[0]));
    bone.turn = glm::quat_cast(glm::mat3(inParent) / bone.scale);
    model_->bones.push_back(bone);
    return static_cast<int>(model_->bones.size()) - 1;
  }

  void ReadLight(pugi::xml_node node, const Values& values, float scale) {
    Light light;
    light.shade = Colour(node, "shade", values, "#a58bc6");
    light.rim = Colour(node, "rim", values, "#ffdca6");
    light.tint = Colour(node, "tint", values, "#ffffff");
    light.fog = Colour(node, "fog", values, "#000000");
    light.fogNear = Number(node, "near", light.fogNear, values) * scale;
    light.fogFar = Number(node, "far", light.fogFar, values) * scale;
    model_->light = light;
  }

  static Paint ReadPaint(pugi::xml_node node, const Values& values) {
    Paint p;
    p.colour = Colour(node, "color", values, "#ffffff");
    // Kept as a factor of the default light's shade: "#a58bc6", which is that very shade, gives
    // about 1 in each channel. Without the attribute Paint's own start stays.
    if (node.attribute("shade")) p.shade = Colour(node, "shade", values, "") / Light().shade;
    p.flat = Number(node, "flat", p.flat, values);
    p.rim = Number(node, "rim", p.rim, values);
    p.fog = Yes(node, "fog", true, values);
    p.ink = Yes(node, "ink", true, values);
    return p;
  }

  void Solid(std::string_view kind, pugi::xml_node node, const Values& values, const Place& in,
             const glm::mat4& matrix) {
    std::vector<float> size = Numbers(Text(node, "size", values));
    if (size.empty()) size = {1};
    if (kind == "sky") {
      std::vector<glm::vec3> colours;
      const std::string text = Text(node, "colors", values);
      // Each colour takes seven characters and one more for the separator, so a factor such as
      // "*.5" can't stand here.
      for (size_t at = 0; at < text.size(); at += 8) colours.push_back(Colour(std::string_view(text).substr(at, 7)));
      size.resize(2, size[0]);
      if (!colours.empty())
        solids_.Sky(glm::scale(matrix, {size[0], size[1], 1}), colours, Numbers(Text(node, "stops", values)), in.bone);
      return;
    }
    const Paint paint = ReadPaint(node, values);
    const bool tall = kind == "pill" || kind == "cone";  // radius, height, and the other radius if it differs
    if (size.size() == 1) size = {size[0], size[0], size[0]};
    // A pill of ".07,.4" becomes (.07, .4, .07) and so is round; a ball of two numbers gets 1 as
    // its third.
    if (size.size() == 2) size.push_back(tall ? size[0] : 1);
    auto sized = [&](float x, float y, float z) { return glm::scale(matrix, {x, y, z}); };
    // The matrix scales a pill by its radii alone. Its length goes along as a multiple of the
    // radius, here .4 / .07 = 5.7, so the ends aren't drawn out with it.
    if (kind == "pill") solids_.Pill(sized(size[0], size[0], size[2]), paint, in.bone, size[1] / size[0]);
    else if (kind == "ball") solids_.Ball(sized(size[0], size[1], size[2]), paint, in.bone);
    else if (kind == "cone")
      solids_.Cone(sized(size[0], size[1], size[2]), paint, in.bone, Number(node, "top", 0, values));
    else if (kind == "ring")
      solids_.Ring(sized(size[0], size[1], size[2]), paint, in.bone, Number(node, "thick", 0.2f, values),
                   Number(node, "arc", 360, values));
    else if (kind == "box") solids_.Box(sized(size[0], size[1], size[2]), paint, in.bone);
    else if (kind == "block")
      solids_.Block(matrix, paint, in.bone, {size[0], size[1], size[2]}, Number(node, "round", 0.04f, values));
    else if (kind == "disc") solids_.Disc(sized(size[0], size[1], 1), paint, in.bone);
    else Report("no such solid: " + std::string(kind));
  }

  void Soft(pugi::xml_node node, const Values& values, const Place& in, const glm::mat4& matrix) {
    const bool shadow = node.name()[0] == 's', floor = shadow || Yes(node, "floor", false, values);
    std::vector<float> size = Numbers(Text(node, "size", values));
    if (size.empty()) size = {1};
    if (size.size() == 1) size.push_back(shadow ? size[0] * 0.8f : size[0]);
    // Lays the sheet flat with its +z upwards. A shadow floats 0.004 above the floor, as two
    // surfaces at the same depth would flicker.
    const glm::mat4 lying = floor ? glm::translate(matrix, {0, shadow ? 0.004f : 0, 0}) * Turn({-90, 0, 0}) : matrix;
    const glm::vec4 colour(Colour(node, "color", values, "#2a1238"),
                           Number(node, "alpha", shadow ? .42f : .6f, values));
    Glow(lying, {size[0], size[1]}, in.bone, colour, Yes(node, "add", !shadow, values),
         floor ? SoftMesh::Floor : SoftMesh::Glow);
  }
  void Glow(const glm::mat4& place, const glm::vec2& size, int bone, const glm::vec4& colour, bool addsLight,
            SoftMesh::Order order) {
    constexpr glm::vec2 kCorner[] = {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
    glm::vec3 corners[4];
    // Corners run from -1 to 1, so size is half the sheet's width and height.
    for (int i = 0; i < 4; ++i) corners[i] = glm::vec3(place * glm::vec4(kCorner[i] * size, 0, 1));
    model_->soft->Sheet(corners, colour, addsLight, order, bone);
  }

  void Beam(pugi::xml_node node, const Values& values, const Place& in) {
    // Both ends are points in the parent, hence in.matrix below: matrix already holds `at`. They
    // must differ in x or y, or aside has no direction. width.x is half the width at the start and
    // width.y at the end, so a single number gives a beam that ends in a point.
    const glm::vec3 from = Vector(node, "at", values), to = Vector(node, "to", values), d = to - from;
    const glm::vec3 aside = glm::normalize(glm::vec3(d.y, -d.x, 0)), width = Vector(node, "size", values);
    const glm::vec3 sheet[] = {from - aside * width.x, from + aside * width.x, to + aside * width.y,
                               to - aside * width.y};
    glm::vec3 corners[4];
    for (int i = 0; i < 4; ++i) corners[i] = glm::vec3(in.matrix * glm::vec4(sheet[i], 1));
    const glm::vec4 colour(Colour(node, "color", values, "#ffe2ae"), Number(node, "alpha", .3f, values));
    model_->soft->Sheet(corners, colour, true, SoftMesh::Beam, in.bone);
  }

  Rec<Model> model_;
  Solids solids_;
  float scale_ = 1;
  int depth_ = 0;
};

// Looks at everything below the node, however deep, but not at the attributes of the shape element
// itself.
void CheckAttributes(pugi::xml_node node, const std::string& shape) {
  for (pugi::xml_node child : node.children()) {
    if (std::string_view(child.name()) != "use")  // gives values of any name
      for (pugi::xml_attribute a : child.attributes())
        if (std::ranges::find(kAttributes, std::string_view(a.name())) == std::end(kAttributes))
          Report("shape " + shape + ": <" + child.name() + "> has no \"" + a.name() + "\"");
    CheckAttributes(child, shape);
  }
}
}  // namespace

void Shapes::Read(std::string_view xml) {
  auto text = std::make_unique<pugi::xml_document>();
  // The document keeps its own copy of the text, so xml may go afterwards. A text that can't be
  // parsed adds nothing, and the shapes read earlier stay.
  if (auto result = text->load_buffer(xml.data(), xml.size()); !result)
    return Report(std::string("shapes: ") + result.description() + " at byte " + std::to_string(result.offset));
  for (pugi::xml_node shape : text->child("shapes").children("shape")) {
    const std::string name = shape.attribute("name").value();
    CheckAttributes(shape, name);
    library->shapes[name] = shape;
  }
  library->texts.push_back(std::move(text));
}

std::vector<std::string> Shapes::Files() {
  std::vector<std::string> files;
  // Includes files that were looked for and not found, but no text that was handed to Read
  // directly.
  for (const std::string& name : library->files) files.push_back("shapes/" + name + ".xml");
  return files;
}

// May load the shape's file first, as Build does.
bool Shapes::Has(std::string_view name) { return static_cast<bool>(FindShape(name)); }

Rec<Model> Shapes::Build(std::string_view name, const Values& values, float scale) {
  const pugi::xml_node shape = FindShape(name);
  // An unknown name gives none without a report, which is left to the caller.
  return shape ? Builder(scale).Build(shape, values) : nullptr;
}
