#pragma once
#include <map>
#include <string>
#include <string_view>

#include "engine/draw3d/Model.h"

// Shapes written as text: trees of solids, of which dolls, trees and whole stages are put together. They stand in
// content/shapes/, in the file named after the first part of their name: "hair.bob" in hair.xml.
//
//   <shape name="tree">
//     <pill color="#7a4f52" at="0,.22,0" size=".07,.4"/>                 radius, length
//     <cone color="$leaf|#5d8f8a" at="0,.62,0" size=".42,.62" top="0"/>  radius, height
//   </shape>
//   <shape name="wood"><use shape="tree" leaf="#4d7b8c" at="1,0,2" turn="0,30,0" scale="2"/></shape>
//
// Solids: ball, cone, pill, ring, box, block (its edges are round), disc; soft things: shadow, glow, beam, stars; besides sky, light, use, group,
// which may repeat what it holds (count, step, spin), and bone, which becomes an object of its own that clips move. $name is a value that the user of the shape gives, with what
// stands behind | when he doesn't. Colours may be darkened: "$dress*.62". `on="25,-10"` lays a solid on the ball around
// its group, so many degrees aside and up. `both="yes"` adds the same on the other side.
class Shapes {
 public:
  using Values = std::map<std::string, std::string, std::less<>>;

  static void Read(std::string_view xml);  // adds its shapes; one of the same name is replaced
  static bool Has(std::string_view name);
  static std::vector<std::string> Files();                                                     // that were read so far
  static Rec<Model> Build(std::string_view name, const Values& values = {}, float scale = 1);  // none when unknown
};
