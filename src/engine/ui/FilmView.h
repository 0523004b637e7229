#pragma once
#include "engine/ui/UITexture.h"
#include "engine/Video.h"

// Shows a film with its sound, as large as fits into its box. It ends with its last picture or with a tap.
class FilmView : public UITexture {
 public:
  void Play(const std::string& path);                     // of the content; what cannot be played has ended at once
  void SetFilm(std::string_view path) { start_ = path; }  // plays when it is first shown
  void End();
  bool Playing() const { return static_cast<bool>(film_); }
  Event<> onEnded;

  void Start() override;
  void Update() override;
  void OnDisable() override;
  void Paint(Painter& painter) override;

 private:
  std::string start_;
  Rec<Video> film_;
};
