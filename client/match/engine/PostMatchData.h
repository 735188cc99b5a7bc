#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/render/Texture.h"

// What a match hands back. So far only what the session reads and writes.
class PostMatchData {
public:
    // What the match counted for the quests, by the names that the backend knows.
    vtDictionary<std::string, int64_t> PostMatchStats() const;

    Ref<Texture> screenshot;
};
