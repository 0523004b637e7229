// models OUT: makes the models of the figures that the game shows most, so that it need not (see ReadyModels.h).
#include "figures/ReadyModels.h"

int main(int argc, char** argv) {
  if (argc != 2) return 2;
  std::vector<FigureLook> looks;
  for (auto [first, last] : {std::pair(1, 36), {1001, 1060}, {1144, 1144}})
    for (int id = first; id <= last; ++id) looks.push_back({id});
  return ReadyModels::Write(Files(argv[1]), looks) ? 0 : 1;
}
