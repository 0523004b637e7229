/*
 * Serves a figure's model from the stored files while the sums of the shape files still match, and
 * otherwise makes it on the spot with the same Make that Write fills those files from.
 */
#include "figures/ReadyModels.h"

#include "engine/Content.h"
#include "engine/PerRun.h"
#include "engine/Texts.h"
#include "figures/Figures.h"

namespace {
const std::string kFolder = "figures/models/", kShapes = kFolder + "shapes";

std::string NameOf(const FigureLook& look) {
  return fmt::format("{}M{}S{}{}", kFolder, look.id, look.suit, look.transformed ? "R" : "");
}
Rec<Model> Make(const FigureLook& look) {
  return Shapes::Build(look.Shape(), look.Values(), look.IsBeast() ? Figures::kHeight * 0.85f : Figures::kHeight);
}

std::string SumOf(const std::string& file) { return Texts::Md5(Content::Read(file).value_or("")); }

struct Known {
  // One differing sum rejects all the stored models, as does a missing or empty list.
  bool fit = [] {  // each line: a file of shapes and its sum
    const std::vector<std::string> words = Texts::Words(Content::Read(kShapes).value_or(""), " \n");
    for (size_t i = 0; i + 1 < words.size(); i += 2)
      if (SumOf(words[i]) != words[i + 1]) return false;
    return !words.empty();
  }();
};
PerRun<Known> known;
}  // namespace

Rec<Model> ReadyModels::Of(const FigureLook& look) {
  // Each step that fails, be it the sums, a missing file or one that Restore refuses, falls
  // through to Make.
  if (known->fit)
    if (auto file = Content::Read(NameOf(look)))
      if (Rec<Model> model = Model::Restore(*file)) return model;
  return Make(look);
}

bool ReadyModels::Write(const Files& content, const std::vector<FigureLook>& looks) {
  for (const FigureLook& look : looks)
    if (!content.Write(NameOf(look), Make(look)->Store())) return false;
  // The list comes after the models: where there was none before, a run that stops early leaves
  // none, and Of then makes the figures itself.
  std::string shapes;
  for (const std::string& file : Shapes::Files()) shapes += file + ' ' + SumOf(file) + '\n';
  return content.Write(kShapes, shapes);
}
