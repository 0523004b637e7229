#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Rec.h"

// A short film with its sound. It gives pictures, whoever shows it draws them. A film that cannot be played is none, so
// it is skipped; whoever lets go of it ends it.
class Video : public Counted {
 public:
  // Reads a film file (MP4, WebM …) and is ready to start.
  static Rec<Video> Open(const std::string& path);
  ~Video() override;

  int Width() const;
  int Height() const;
  // Plays on for so many seconds of real time, beginning with the first call. True when there is a new picture.
  bool Advance(double seconds);
  // The picture: four bytes a point (red, green, blue, opaque), rows from the top.
  const std::vector<uint8_t>& Pixels() const;
  // Whether the last picture has had its time.
  bool Ended() const;

 private:
  Video();
  std::unique_ptr<struct Film> film_;
};
