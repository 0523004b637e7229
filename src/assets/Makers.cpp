/*
 * Turns catalog entries into objects in two steps. Decoder finds the file of a picture or sound
 * and returns a function that reads and decodes it, so the slow part can run on another thread.
 * MakeAsset then builds the object by its kind, using that result for pictures and sounds and only
 * the key for the others. Figures and controllers take their look from the name and, where needed,
 * their skill timing from the config tables.
 */
#include "assets/Makers.h"

#include "assets/ContentUpdate.h"
#include "config/DbUtil.h"
#include "config/XmlSysConfig.h"
#include "engine/Content.h"
#include "engine/draw/Texture.h"
#include "engine/draw3d/Animator.h"
#include "engine/Report.h"
#include "engine/Sound.h"
#include "engine/StandIns.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "entities/NpcRole.h"
#include "entities/RoleConfig.h"
#include "entities/SkillConst.h"
#include "figures/Effects.h"
#include "figures/Figures.h"

namespace {
// Looks for a role with this id first, then for the first NPC that uses it as a model. Null while
// the tables are not loaded or when neither has a skill; callers then fall back to a default
// timing.
Rec<SkillConst> SkillOf(int figure) {
  if (!DbUtil::xmlLoadFinish()) return nullptr;
  int id = 0;
  if (auto role = XmlSysConfig::GetRoleConfig(figure)) id = role->skill1;
  else
    for (auto& npc : XmlSysConfig::NcpRoleList())
      if (npc->modelId == figure) {
        id = npc->skillId;
        break;
      }
  return id ? XmlSysConfig::SkillList().Find([id](auto& s) { return s->id == id; }) : nullptr;
}

// A clip tells the battle its moments by the row of her skill.
SkillTiming TimingOf(int figure) {
  Rec<SkillConst> skill = SkillOf(figure);
  return skill ? SkillTiming::Of(*skill) : SkillTiming();
}

RecBase MakeFigure(const std::string& name) {
  const auto look = FigureLook::Named(name);
  if (!look) return {};
  Rec<SceneObject> figure = Figures::Make(*look);
  // Only monsters get their controller here, timed by their skill; other figures leave without one
  // being set.
  if (look->IsMonster()) figure->Get<Animator>()->SetController(Figures::Controller(*look, TimingOf(look->id)));
  return figure;
}

RecBase MakeController(const std::string& name) {  // "M12base", "M12idle"
  // Cuts behind the last digit: "M12base" becomes "M12", and the rest of the name tells below
  // whether the skill's timing is wanted.
  const auto look = FigureLook::Named(name.substr(0, name.find_last_of("0123456789") + 1));
  if (!look) return {};
  return Figures::Controller(*look, name.ends_with("base") ? TimingOf(look->id) : SkillTiming());
}

RecBase MakePicture(const std::string& key, const Picture& picture) {
  if (!picture) return {};
  const auto lies = [&](const char* folder) { return key.starts_with(std::string("Res/bundle/") + folder); };
  if (lies("DollHouse/")) return Texture::From(picture, Texture::Tiled);              // wallpapers
  return Texture::From(picture, lies("Icos/") ? Texture::Minified : Texture::Plain);  // icons show in all sizes
}

RecBase MakeClip(const std::string& name, const SoundClip::Samples& samples) {
  Rec<SoundClip> clip = SoundClip::Make(samples);
  if (clip) clip->name = name;
  return clip;
}

// Drops only the first folder. A key without a slash stays whole, because npos + 1 is 0.
std::string BehindFolder(const std::string& key) { return key.substr(key.find('/') + 1); }  // Res/…, Audio/…

std::string PictureFile(const std::string& name) {  // bundle/….png
  const std::string found = Content::Find(name);
  return found.empty() ? Content::Find(StandIns::For(name.substr(0, name.rfind('.')))) : found;
}
}  // namespace

std::function<Decoded()> Decoder(Catalog::Kind kind, const std::string& key) {
  const std::string name = BehindFolder(key);
  // The path is looked up now, on the calling thread; only the loading waits until the returned
  // function runs.
  if (kind == Catalog::Picture) return [path = PictureFile(name)] { return Decoded{path, Picture::Load(path), {}}; };
  return [path = Content::Find(Sound::FileOf(name))] {
    return Decoded{path, {}, SoundClip::Decode(Content::ReadFile(path).value_or(""))};
  };
}

std::string NameOfKey(std::string_view key) {
  key = key.substr(key.rfind('/') + 1);
  return std::string(key.substr(0, key.rfind('.')));
}

RecBase MakeAsset(Catalog::Kind kind, const std::string& key, const Decoded& file) {
  const std::string name = NameOfKey(key);
  RecBase made;
  switch (kind) {
    // Scenes and animators return directly, so they skip the report and the renaming below.
    case Catalog::Scene: return Template::Parse(Content::Read("templates/scenes/" + name + ".xml").value_or(""), name);
    case Catalog::Animator: return MakeController(name);
    case Catalog::Picture: made = MakePicture(key, file.picture); break;
    case Catalog::Sound: made = MakeClip(BehindFolder(key), file.sound); break;
    case Catalog::Model: made = MakeFigure(name); break;
    case Catalog::Effect: made = Effects::Make(name); break;
    case Catalog::Template: made = Template::Load(TemplateOfKey(key)); break;
  }
  // An empty path means there was no file, which passes silently; only a file that was found but
  // gave nothing is reported.
  if (!made && !file.path.empty()) Report("damaged: " + file.path);
  // What the catalog knows is found by the name of its key; other built-in templates keep their own.
  if (auto object = As<SceneObject>(made); object && ContentUpdate::Current()->Find(key)) object->name = name;
  return made;
}
