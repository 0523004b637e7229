#pragma once
#include <map>

#include "entities/Combine.h"
#include "net/List.h"

// What can be compounded, and how often.
namespace Recipes {
enum Category { None = -1, people = 5, faery = 4, furniture = 8, start = 3, rob = 20 };

// By category, in the order in which the screen lists them. Stars and things to rob have no recipes.
std::map<int, List<Combine>> All();
bool CanBeMade(const Combine& recipe);  // once, with what the player has
int MostTimes(const Combine& recipe);   // as gold and pieces last
}  // namespace Recipes
