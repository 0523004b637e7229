/*
 * Sorts the configured recipes by category and reckons how often the player can make one.
 */
#include "features/collection/Recipes.h"

#include "config/XmlSysConfig.h"
#include "entities/Award.h"
#include "state/UserInstance.h"

std::map<int, List<Combine>> Recipes::All() {
  // Recipes of other categories are left out.
  std::map<int, List<Combine>> all{{people, {}}, {faery, {}}, {furniture, {}}};
  for (const Rec<Combine>& recipe : XmlSysConfig::CombineList())
    if (auto list = all.find(recipe->category); list != all.end()) list->second.push_back(recipe);
  for (auto& [category, list] : all)
    std::ranges::sort(list, {}, [](const Rec<Combine>& r) { return std::pair(r->repeatable, r->id); });
  return all;
}

bool Recipes::CanBeMade(const Combine& recipe) { return MostTimes(recipe) > 0; }

int Recipes::MostTimes(const Combine& recipe) {
  // A price of 0 is divided as 1, so 500 gold limits a free recipe to 500 times.
  int times = UserInstance::UserData()->gold / std::max(recipe.gold, 1);
  for (const Rec<Award>& piece : recipe.baseInfo)
    times = std::min(times, UserInstance::GetCountInPack(piece->itemId) / std::max(piece->num, 1));
  return times;
}
