#pragma once
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <map>
#include <string>
#include <vector>

#include "engine/Ease.h"
#include "engine/Rec.h"

// A movement of a figure: where its bones are at a few moments, and what happens on the way.
struct Clip : Counted {
  struct Event {
    float at;          // seconds
    std::string call;  // the handler of this name, on every component of the figure
  };
  struct Bone {
    std::string name;
    bool moves = false, turns = false, sizes = false;
  };
  struct Place {
    glm::vec3 at{0}, size{1};
    glm::quat turn{1, 0, 0, 0};
  };
  struct Moment {
    float at;
    Ease ease;                  // of the way to this moment
    std::vector<Place> places;  // of all bones
  };
  std::string name;
  float length = 1;
  bool loops = false;
  std::vector<Event> events;  // in order of time
  std::vector<Bone> bones;
  std::vector<Moment> moments;

  void Sample(float seconds, std::vector<Place>& places) const;
};

// Clips as text. Poses name the bones that they place, turn or size; what a pose does not name is as in the first one.
//
//   <clips>
//     <pose name="rest" handR.at=".17,.33,.03" head.turn="0,0,0"/>
//     <pose name="wave" handR.at=".2,.62,.05" head.turn="0,0,5"/>
//     <clip name="f_Hello" length="1.2" loops="yes">
//       <key at="0" pose="rest"/> <key at=".3" pose="wave" ease="QuadOut" head.turn="0,0,9"/>
//       <event at="1.2" call="OnOver"/>
//     </clip>
//   </clips>
//
// Some do a thing in a style of their own: with a pose "wave.shy" there is also a clip "f_Hello.shy", in which it stands
// for "wave".
std::map<std::string, Rec<Clip>> ReadClips(const std::string& xml);

// The states that an animator can be in: each plays a clip, and may lead on to another when that ends.
struct AnimatorController : Counted {
  struct State {
    Rec<Clip> clip;
    std::string next;  // none: it stays at its end
  };
  std::string name, start;
  std::map<std::string, State, std::less<>> states;
};
