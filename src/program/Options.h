#pragma once
#include <string>
#include <vector>

// What the program's command line asks for.
struct Options {
  int width = 1280, height = 720;
  std::string shot;          // write one picture to this file and end
  double after = -1;         // seconds of the game before the picture is taken; otherwise the picture knows
  double strip = 0;          // 16 pictures in one instead, so many seconds apart
  std::string templatePath;  // show this template alone
  std::string screen;        // open this screen, by its controller's name
  std::string picture;       // show this one of the named pictures
  std::vector<int> of;       // of these, by id, each in a row of its own
  std::string as;            // play as this prepared player
  bool missing = false;      // only list the screens that are not there

  // Ends the program with its usage when the words are off.
  static Options Read(int argc, char** argv);
};
