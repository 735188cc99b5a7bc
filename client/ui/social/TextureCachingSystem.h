#pragma once

#include "client/Prelude.h"
#include "client/common/NotYetBuilt.h"
#include "engine/render/Texture.h"

// The cache of other players' pictures. So far only what the social login asks.
class TextureCachingSystem {
public:
    // Stands for a picture that is known not to load. Empty while there is no cache.
    static Ref<Texture> KnownToFailTexture()
    {
        NotYetBuilt("TextureCachingSystem.KnownToFailTexture");
        return nullptr;
    }
};
