#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Widget.h"

// Shows a picture of its own, not one of the atlas: icons and heads by path, what a camera draws.
//   textureIco->mainTextureLater(GameTool::GetTextureByItemId(item->id));
class UITexture : public Widget {
 public:
  const Rec<Texture>& MainTexture() const { return texture_; }
  void SetMainTexture(Rec<Texture> texture);
  void SetPath(std::string_view path);  // a file of the content, or the picture that stands in for its name
  void SetNaturalSize();

  // Pictures that may have to be loaded first. What is there shows at once, be it only a placeholder, and the picture
  // when it has arrived; one that was overtaken by a newer request, or by SetMainTexture, is not shown any more.
  using Arrived = Callback<Rec<Texture>>;
  void mainTextureLater(const std::string& path) { Later(Store, path); }
  void mainTextureLaterNoCache(const std::string& path) { Later(StoreOnce, path); }
  void mainTextureLateCache(const std::string& path) { Later(Kept, path); }
  void mainTextureWebLateCache(const std::string& path) { Later(Web, path); }
  void mainTextureLaterWithAction(const std::string& path, Arrived action);  // the action decides what to show
  // Goes on showing what it shows until the picture is there, or for good if there is none; the action gets what shows.
  void mainTextureLaterIfExists(const std::string& path) { mainTextureLaterIfExistsWithAction(path, {}); }
  void mainTextureLaterIfExistsWithAction(const std::string& path, Arrived action);
  void TurnGray(bool gray) { SetGrey(gray); }  // something locked or not owned
  void SetRemotePath(std::string_view path) { mainTextureLater("UI/" + std::string(path)); }  // named by a template

  // How the game loads them (assets/LatePictures.cpp). It returns what is there already, or a placeholder (for Existing:
  // none), and hands over the picture later, or none. Without a loader, pictures are read from the content at once.
  enum Source { Store, StoreOnce, Kept, Web, Existing };
  using Loader = Rec<Texture> (*)(Source source, const std::string& path, Arrived arrived);
  static Loader SetLoader(Loader l) { return std::exchange(loader_, l); }  // returns the one before

  void SetPart(const glm::vec4& part) { part_ = part, Changed(); }  // left, top, right, bottom, each 0 to 1
  void SetRound(bool round) { round_ = round, Changed(); }          // cut to a circle, to lie under a ring

  glm::vec2 Size() const override;
  void Paint(Painter& painter) override;
  Texture* PaintedWith() const override { return texture_.get(); }

 private:
  static Rec<Texture> Load(Source source, const std::string& path, Arrived arrived);
  void Later(Source source, const std::string& path);
  void Show(const Rec<Texture>& texture);
  inline static Loader loader_ = nullptr;
  Rec<Texture> texture_;
  int asked_ = 0;  // counts the requests: only the newest one's picture is shown
  glm::vec4 part_{0, 0, 1, 1};
  bool round_ = false;
};
