#include "figures/FigureLook.h"

#include <array>
#include <charconv>

namespace {
constexpr std::array kHairShapes{"bob", "tails", "long", "buns", "braids", "pony", "curls", "short"};
constexpr std::array kHairColours{"#f7c75a", "#8c5a3c", "#f08fa8", "#5b4a8f", "#7fc8d8",
                                  "#e8703f", "#f3ead9", "#3d3350", "#9bcf86", "#c78be0"};
constexpr std::array kDressShapes{"bell", "tiers", "coat", "tunic"};
constexpr std::array kDressColours{"#e8607f", "#4f9fd6", "#f2a33c", "#58b797", "#8a6fd0",
                                   "#f4f0e6", "#d9534a", "#3f5f9e", "#f59ab5", "#6d4a7e"};
constexpr std::array kThings{"bow", "crown", "hat", "ears", "flower", "beret", "horns", "star"};
constexpr std::array kHeld{"wand", "staff", "spoon", "sword", "", "balloon"};

constexpr std::array kFoeThings{"horns", "hat", "cat", "hood"};
constexpr std::array kFoeHeld{"axe", "staff", "spoon", "sword"};
constexpr std::array kBeasts{"shroom", "", "plush", "jelly", ""};  // by monster id; none is a doll
constexpr std::pair<int, const char*> kOtherBeasts[] = {           // whose names say otherwise
    {1001, "jelly"},
    {1017, ""},
    {1030, ""},
    {1031, "donut"}};
constexpr std::array kBeastColours{"#b79be6", "#8fd8c4", "#f2a0b8", "#f2b25c", "#8fb8ea", "#e8705f", "#a6cf7a"};
constexpr std::array kEars{"cat", "long", "round"};
constexpr std::array kWith{"", "mane", "horns", "wings"};

// The heroine of the story and the archer have each other's looks, and some monsters of its chapters have their own.
int NumberOf(int id) { return id == 1 ? 4 : id == 4 ? 1 : id; }
constexpr int kRedWitch = 1021, kRedCap = 1010;

template <size_t N>
const char* Pick(const std::array<const char*, N>& from, int number) {
  return from[static_cast<size_t>(std::abs(number)) % N];
}
}  // namespace

std::optional<FigureLook> FigureLook::Named(std::string_view model) {
  model.remove_prefix(model.rfind('/') + 1);  // npos + 1 is 0
  auto number = [&](char before) {
    int n = -1;
    if (model.empty() || model[0] != before) return n;
    auto [end, error] = std::from_chars(model.data() + 1, model.data() + model.size(), n);
    if (error == std::errc()) model.remove_prefix(static_cast<size_t>(end - model.data()));
    return n;
  };
  FigureLook look;
  look.id = number('M');
  if (look.id < 0) return {};
  look.suit = std::max(number('S'), 0);
  look.transformed = model.starts_with('R');
  if (look.transformed) model.remove_prefix(1);
  return model.empty() || model == ".prefab" ? std::optional(look) : std::nullopt;
}

namespace {
// Which kind of beast a monster is; empty for a doll. Some have a shape of their own.
std::string BeastOf(int id) {
  if (std::string own = std::to_string(id); Shapes::Has("beast." + own)) return own;
  for (auto [other, kind] : kOtherBeasts)
    if (other == id) return kind;
  return Pick(kBeasts, id);
}
}  // namespace

bool FigureLook::IsBeast() const { return IsMonster() && !BeastOf(id).empty(); }

Shapes::Values FigureLook::Values() const {
  const int id = NumberOf(this->id);
  if (IsBeast())
    return {{"kind", BeastOf(id)},
            {"color", id == kRedCap ? "#e0485a" : Pick(kBeastColours, id + id / 7 + suit)},
            {"ears", Pick(kEars, id / 5)},
            {"with", Pick(kWith, id / 5 + id / 15 + transformed)}};
  Shapes::Values v{{"hairShape", Pick(kHairShapes, id)},
                   {"hair", Pick(kHairColours, id * 3)},
                   {"dressShape", Pick(kDressShapes, id / 2 + suit)},
                   {"dress", Pick(kDressColours, id * 7 + 3 + id / 10 + suit * 3)},
                   {"thingShape", Pick(kThings, id * 5 + id / 8 + suit)},
                   {"holdR", Pick(kHeld, id + id / 6)}};
  if (IsMonster()) {
    v["skin"] = "#eadcf6", v["eye"] = "#c03a5a", v["brow"] = "12";
    v["thingShape"] = Pick(kFoeThings, id / 5), v["holdR"] = Pick(kFoeHeld, id / 5 + id / 20);
    if (id == kRedWitch) {
      v["hairShape"] = "tails", v["hair"] = "#e8574a", v["dressShape"] = "bell", v["dress"] = "#5b4a8f";
      v["thingShape"] = "hat", v["thing"] = "#d9344f", v["holdR"] = "staff";
    }
  }
  if (transformed) {  // she shines: gold trim, a cape, a crown or a star
    v["trim"] = "#ffe08a", v["ribbon"] = "#ffcf5a", v["cape"] = "long", v["eye"] = "#d9567a";
    v["thingShape"] = id % 2 ? "crown" : "star", v["holdR"] = "staff";
  }
  return v;
}
