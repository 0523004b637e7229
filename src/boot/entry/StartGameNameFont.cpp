/*
 * Picks random words from two lists, each read from its text file at the first use and kept for
 * the rest of the run.
 */
#include "boot/entry/StartGameNameFont.h"

#include "engine/Content.h"
#include "engine/Random.h"
#include "engine/Texts.h"

static std::vector<std::string> Read(const char* file) { return Texts::Words(Content::Read(file).value_or(""), " \n"); }
const std::vector<std::string>& StartGameNameFont::getAdj() {
  static const auto names = Read("texts/familyNames.txt");
  return names;
}
const std::vector<std::string>& StartGameNameFont::getName() {
  static const auto names = Read("texts/givenNames.txt");
  return names;
}
std::string StartGameNameFont::getRandomWord(const std::vector<std::string>& words) {
  // An empty list gives an empty word, so the name is then its other half alone.
  return words.empty() ? "" : words[static_cast<size_t>(Random::Int(0, static_cast<int>(words.size())))];
}
