/*
 * Reads figure movements from XML and works out where the bones stand at a given second. ReadClips
 * walks the nodes in their order in the text and hands them to one Reader, which gathers bones and
 * poses and builds clips from them. A clip can therefore use just the poses that stand before it.
 * Places are matched to bones by index alone, so both lists must keep the same order and length.
 */
#include "engine/draw3d/Clip.h"

#include <pugixml.hpp>

#include "engine/FromText.h"
#include "engine/Report.h"
#include "engine/SceneObject.h"

void Clip::Sample(float seconds, std::vector<Place>& places) const {
  // Without moments the list still gets its full length, and the places already in it stay as they
  // were.
  places.resize(bones.size());
  if (moments.empty()) return;
  // The search needs the moments in ascending time; Read keeps the order of the text and does not
  // sort. Of two moments at the same second the later one becomes `a`, which makes a jump.
  auto after = std::ranges::upper_bound(moments, seconds, {}, &Moment::at);
  if (after == moments.begin()) ++after;
  const Moment& a = *(after - 1);
  // Past the last moment both ends are the same one, so the figure holds that place.
  const Moment& b = after == moments.end() ? a : *after;
  // The ease belongs to the moment ahead: between keys at 0 and 0.3, second 0.15 gives Eased a
  // half. The comparison keeps equal times from dividing by zero.
  const float way = b.at > a.at ? Eased(b.ease, (seconds - a.at) / (b.at - a.at)) : 0;
  for (size_t i = 0; i < bones.size(); ++i) {
    const Place &p = a.places[i], &q = b.places[i];
    places[i] = {glm::mix(p.at, q.at, way), glm::mix(p.size, q.size, way), glm::slerp(p.turn, q.turn, way)};
  }
}

namespace {
struct Reader {
  std::vector<Clip::Bone> bones;
  std::map<std::string, std::vector<Clip::Place>> poses;

  // "head.turn" of a pose or a key; other attributes are not its business.
  void Set(std::vector<Clip::Place>& places, pugi::xml_node node, bool first) {
    for (pugi::xml_attribute a : node.attributes()) {
      const std::string_view name = a.name();
      const size_t dot = name.find('.');
      if (dot == name.npos) continue;
      const std::string_view bone = name.substr(0, dot), what = name.substr(dot + 1);
      auto at = std::ranges::find(bones, bone, &Clip::Bone::name);
      // Only the first pose may add bones. Bone and place are appended together, so that their
      // indices stay equal.
      if (at == bones.end() && first) at = bones.insert(at, {std::string(bone)}), places.emplace_back();
      glm::vec3 value(0);
      if (at == bones.end() || !FromText(a.value(), value)) {
        Report(fmt::format("clips: {}=\"{}\": the first pose names all bones, with three numbers", name, a.value()));
        continue;
      }
      Clip::Place& place = places[static_cast<size_t>(at - bones.begin())];
      bool& used = what == "at" ? at->moves : what == "turn" ? at->turns : at->sizes;
      used = used || first;
      if (what == "at") place.at = value;
      else if (what == "turn") place.turn = QuatOfAngles(value);
      else if (what == "size") place.size = value;
      else Report("clips: a bone has no " + std::string(what));
    }
  }

  // Tries "wave.shy" before "wave". A key without a pose quietly stands at rest, while an unknown
  // name is reported and then rests too.
  std::vector<Clip::Place> Pose(pugi::xml_node key, const std::string& style) {
    if (poses.empty()) return {};
    const std::string name = key.attribute("pose").value();
    auto pose = poses.find(name + "." + style);
    if (pose == poses.end()) pose = poses.find(name);
    if (pose == poses.end() && !name.empty()) Report("clips: no pose " + name);
    return pose == poses.end() ? rest : pose->second;
  }
  bool HasStyle(pugi::xml_node clip, const std::string& style) const {
    return std::ranges::any_of(clip.children("key"), [&](pugi::xml_node key) {
      return poses.contains(key.attribute("pose").value() + ("." + style));
    });
  }

  Rec<Clip> Read(pugi::xml_node node, const std::string& style = "") {
    Rec<Clip> clip = New<Clip>();
    clip->name = node.attribute("name").value();
    clip->length = node.attribute("length").as_float(1);
    clip->loops = std::string_view(node.attribute("loops").value()) == "yes";
    // Copied before the keys are read, which is possible because keys cannot add bones.
    clip->bones = bones;
    for (pugi::xml_node key : node.children("key")) {
      Clip::Moment m{key.attribute("at").as_float(), Ease::InOutSine, Pose(key, style)};
      if (key.attribute("ease") && !FromText(key.attribute("ease").value(), m.ease))
        Report(fmt::format("clips: no ease {}", key.attribute("ease").value()));
      // The key's own attributes go on top of its pose, in a copy that belongs to this moment.
      Set(m.places, key, false);
      clip->moments.push_back(std::move(m));
    }
    for (pugi::xml_node event : node.children("event"))
      clip->events.push_back({event.attribute("at").as_float(), event.attribute("call").value()});
    return clip;
  }

  std::vector<Clip::Place> rest;
};
}  // namespace

std::map<std::string, Rec<Clip>> ReadClips(const std::string& xml) {
  std::map<std::string, Rec<Clip>> clips;
  pugi::xml_document text;
  if (auto result = text.load_string(xml.c_str()); !result)
    Report(fmt::format("clips: {} at character {}", result.description(), result.offset));
  Reader reader;
  std::set<std::string> styles;
  for (pugi::xml_node node : text.child("clips").children()) {
    if (std::string_view(node.name()) == "pose") {
      const bool first = reader.poses.empty();
      // Each later pose starts from the first one, so it need name only what differs.
      std::vector<Clip::Place> places = reader.rest;
      reader.Set(places, node, first);
      if (first) reader.rest = places;
      const std::string pose = node.attribute("name").value();
      reader.poses[pose] = places;
      if (const size_t dot = pose.find('.'); dot != pose.npos) styles.insert(pose.substr(dot + 1));
    } else if (std::string_view(node.name()) == "clip") {
      const std::string name = node.attribute("name").value();
      clips[name] = reader.Read(node);
      // A styled copy is made only if at least one key has a pose in that style; its other keys
      // fall back to the plain poses.
      for (const std::string& style : styles)
        if (reader.HasStyle(node, style)) clips[name + "." + style] = reader.Read(node, style);
    }
  }
  return clips;
}
