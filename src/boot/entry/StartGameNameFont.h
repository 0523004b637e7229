#pragma once
#include <string>
#include <vector>

// Random names for players: a family name and a given name.
class StartGameNameFont {
 public:
  static std::string getNameByRandom() { return getRandomWord(getAdj()) + getRandomWord(getName()); }
  static std::string getRandomWord(const std::vector<std::string>& words);
  static const std::vector<std::string>& getAdj();   // family names, each as often as it is to come up
  static const std::vector<std::string>& getName();  // given names
};
