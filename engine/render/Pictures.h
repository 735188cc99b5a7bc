#pragma once

#include "engine/base/Bytes.h"
#include "engine/render/Texture.h"

namespace engine::Pictures {

// From PNG or JPEG; none for anything else, and for a picture that is broken or has a longer side.
Ref<Texture> Decode(ByteView, int longestSide = Texture::kLongestSide);
Bytes EncodePng(const Texture&);

} // namespace engine::Pictures
