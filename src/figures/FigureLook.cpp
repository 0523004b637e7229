/*
 * Turns the number in a model's name into a full set of looks by arithmetic alone, so the same id,
 * suit and form give the same figure each time. Named reads the name into a FigureLook; Values
 * then picks shapes and colours from the tables by remainder, and Holds finds the weapon. BeastOf
 * decides between beast and doll, which settles the set of keys that Values returns. The tables
 * are constant and nothing is kept between calls.
 */
#include "figures/FigureLook.h"

#include <algorithm>
#include <array>
#include <charconv>

namespace {
// Order and length both matter in these tables: an added entry changes the remainder, and with it
// the looks of nearly everybody.
constexpr std::array kHairShapes{"bob", "tails", "long", "buns", "braids", "pony", "curls", "short"};
constexpr std::array kHairColours{"#f7c75a", "#8c5a3c", "#f08fa8", "#5b4a8f", "#7fc8d8",
                                  "#e8703f", "#f3ead9", "#3d3350", "#9bcf86", "#c78be0"};
constexpr std::array kDressShapes{"bell", "tiers", "coat", "tunic"};
constexpr std::array kDressColours{"#e8607f", "#4f9fd6", "#f2a33c", "#58b797", "#8a6fd0",
                                   "#f4f0e6", "#d9534a", "#3f5f9e", "#f59ab5", "#6d4a7e"};
constexpr std::array kThings{"bow", "crown", "hat", "ears", "flower", "beret", "horns", "star"};

// Boys have short hair, and suits with trousers.
constexpr int kBoys[] = {3, 13, 15, 17, 21, 26, 29, 33, 35};
constexpr std::array kBoysHair{"short", "crop", "spikes", "mop"};
constexpr std::pair<const char*, const char*> kSuits[] = {{"jacket", "dark"}, {"overall", "bright"}, {"vest", "short"}};
constexpr std::array kBoysThings{"cap", "beret", "", "straw", "crown"};

// Each character's weapon, as it is called.
constexpr FigureLook::Weapon kWeapons[] = {
    {},
    {"wand", "wave"},          // 小桃
    {"snowbell", "play"},      // 雪绒
    {"shield", "punch"},       // 栗子
    {"bow", "shoot"},          // 铃兰
    {"thorn"},                 // 黑莓
    {"fan", "wave"},           // 蜜橘
    {"bottle", "lob"},         // 蓝莓
    {"hammer", "smash"},       // 芋圆
    {"bell", "play", true},    // 葡萄
    {"lemon", "lob"},          // 柠檬
    {"lid", "punch"},          // 布丁
    {"strawberry", "thrust"},  // 草莓
    {"fork", "thrust"},        // 海盐
    {"milk", "wave"},          // 奶糖
    {"pumpkin", "lob"},        // 南瓜
    {"whistle", "play"},       // 青柠
    {"glove", "punch", true},  // 可可
    {"blade", "", true},       // 薄荷
    {"book", "wave"},          // 紫苏
    {"key", "thrust"},         // 芝麻
    {"wheat", "thrust"},       // 麦芽
    {"whisk", "wave"},         // 抹茶
    {"cloud", "lob"},          // 棉花
    {"crossbow", "shoot"},     // 香芋
    {"cherry", "lob"},         // 樱桃
    {"kit", "lob"},            // 杏仁
    {"lychee"},                // 荔枝
    {"haws", "thrust"},        // 山楂
    {"great", "smash"},        // 姜饼
    {"ice", "lob"},            // 冰粉
    {"roundFan", "wave"},      // 桂花
    {"flail", "smash"},        // 石榴
    {"flute", "play"},         // 乌梅
    {"umbrella", "thrust"},    // 甜瓜
    {"coconut", "smash"},      // 椰果
    {"galaxy", "wave"},        // 星河
};
constexpr FigureLook::Weapon kOtherWeapons[] = {{"wand", "wave"}, {"staff", "wave"}, {"spoon"}, {"sword"}};

constexpr std::array kFoeThings{"horns", "hat", "cat", "hood"};
constexpr FigureLook::Weapon kFoeWeapons[] = {{"axe", "smash"}, {"staff", "wave"}, {"spoon"}, {"sword"}};
// Taken by the remainder of five: 1002 gives 2, a plush. An empty entry makes the monster a doll.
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

// Wraps round at the table's end, so a number of any size finds an entry. It returns a reference
// into the table, which must therefore outlive the call.
const auto& Pick(const auto& from, int number) { return from[static_cast<size_t>(std::abs(number)) % std::size(from)]; }
}  // namespace

std::optional<FigureLook> FigureLook::Named(std::string_view model) {
  model.remove_prefix(model.rfind('/') + 1);  // npos + 1 is 0
  // Takes a letter and its number off the front. Without the letter or readable digits it gives -1
  // and leaves the text alone, so a bare "S" is still there for the last check to refuse.
  auto number = [&](char before) {
    int n = -1;
    if (model.empty() || model[0] != before) return n;
    auto [end, error] = std::from_chars(model.data() + 1, model.data() + model.size(), n);
    if (error == std::errc()) model.remove_prefix(static_cast<size_t>(end - model.data()));
    return n;
  };
  FigureLook look;
  // The order is fixed: M, then S, then R. "M12S3R.prefab" gives id 12, suit 3 and transformed,
  // and leaves ".prefab".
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
  // A shape named after the id goes before both tables, so adding one to the shapes turns even a
  // doll monster into a beast.
  if (std::string own = std::to_string(id); Shapes::Has("beast." + own)) return own;
  for (auto [other, kind] : kOtherBeasts)
    if (other == id) return kind;
  return Pick(kBeasts, id);
}
}  // namespace

const FigureLook::Weapon& FigureLook::Holds() const {
  // The quotients keep the weapon from following the kind: 1012 gives 202 + 50 = 252, remainder 0,
  // an axe.
  if (IsMonster()) return Pick(kFoeWeapons, id == kRedWitch ? 1 : id / 5 + id / 20);
  // The empty first row of kWeapons lets the id be the index. Ids past its end share four weapons:
  // 40 gives 40 + 6 = 46, remainder 2, a spoon.
  return static_cast<size_t>(id) < std::size(kWeapons) ? kWeapons[id] : Pick(kOtherWeapons, id + id / 6);
}

bool FigureLook::IsBoy() const { return std::ranges::count(kBoys, id) > 0; }
bool FigureLook::IsBeast() const { return IsMonster() && !BeastOf(id).empty(); }

Shapes::Values FigureLook::Values() const {
  // Only the looks are exchanged. Holds and IsBoy read the member, so 1 and 4 keep their own
  // weapons.
  const int id = NumberOf(this->id);
  if (IsBeast())
    return {{"kind", BeastOf(id)},
            {"color", id == kRedCap ? "#e0485a" : Pick(kBeastColours, id + id / 7 + suit)},
            {"ears", Pick(kEars, id / 5)},
            {"with", Pick(kWith, id / 5 + id / 15 + transformed)}};
  // The factors 3 and 7 share no divisor with ten, so neighbouring ids get different hair and
  // dress colours. Id 12 has dress 84 + 3 + 1 = 88, entry 8; its suit 1 has 91, entry 1.
  Shapes::Values v{{"hairShape", Pick(kHairShapes, id)},
                   {"hair", Pick(kHairColours, id * 3)},
                   {"dressShape", Pick(kDressShapes, id / 2 + suit)},
                   {"dress", Pick(kDressColours, id * 7 + 3 + id / 10 + suit * 3)},
                   {"thingShape", Pick(kThings, id * 5 + id / 8 + suit)},
                   {"holdR", Holds().thing},
                   {"holdL", Holds().both ? Holds().thing : ""}};
  if (IsBoy()) {
    // The underscore keeps the member suit visible in the initializer.
    const auto [suit_, trousers] = Pick(kSuits, id + suit);
    v["hairShape"] = Pick(kBoysHair, id / 2), v["thingShape"] = Pick(kBoysThings, id + suit);
    v["dressShape"] = suit_, v["trousers"] = trousers;
    if (v["dressShape"] == "jacket") v["sleeve"] = v["dress"];
  }
  if (IsMonster()) {
    v["skin"] = "#eadcf6", v["eye"] = "#c03a5a", v["brow"] = "12";
    v["thingShape"] = Pick(kFoeThings, id / 5);
    if (id == kRedWitch) {
      v["hairShape"] = "tails", v["hair"] = "#e8574a", v["dressShape"] = "bell", v["dress"] = "#5b4a8f";
      v["thingShape"] = "hat", v["thing"] = "#d9344f";
    }
  }
  // Comes last, so that it replaces the eyes and headwear set above, even the red witch's hat;
  // 1021 is odd and gets a crown.
  if (transformed) {  // she shines: gold trim, wings, a crown or a star
    v["trim"] = "#ffe08a", v["ribbon"] = "#ffcf5a", v["cape"] = "wings", v["eye"] = "#d9567a";
    v["thingShape"] = id % 2 ? "crown" : "star";
  }
  return v;
}
