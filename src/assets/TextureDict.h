#pragma once
#include "engine/Callback.h"
#include "engine/draw/Texture.h"
#include "state/SafeDict.h"

// Pictures that were loaded on demand, by key.
class TextureDict : public SafeDict<std::string, Rec<Texture>> {
 public:
  using Action = Callback<Rec<Texture>>;
  Rec<Texture> Get(const std::string& key);  // a built-in picture is loaded at once
  Rec<Texture> GetInCache(const std::string& key) const { return (*this)[key]; }
  void SaveTexture(const std::string& key, Rec<Texture> t2d) { Set(key, std::move(t2d)); }
  void LoadTexture(const std::string& key);
  // The picture, or a placeholder until the action gets it. A picture that was there is handed to the action at once.
  Rec<Texture> TryLoadOutside(const std::string& key, const Action& callback);
  Rec<Texture> TryLoadWebOutside(const std::string& key, const Action& callback);

 private:
  Rec<Texture> TryLoad(const std::string& key, const Action& callback,
                       Rec<Texture> (*load)(const std::string& key, Action then));
};
