#pragma once
#include <string>

#include "engine/Callback.h"
#include "engine/draw/Texture.h"

// Pictures from web addresses, kept on the device under the address's hash.
namespace DbUtil {
Rec<Texture> GreyTexture();  // what stands where a picture is still to come
// Answers the grey one at once; the callback gets the picture later, or none.
Rec<Texture> LoadWebTexture(const std::string& address, Callback<const Rec<Texture>&> callback);
}  // namespace DbUtil
