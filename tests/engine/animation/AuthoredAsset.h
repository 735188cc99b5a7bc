/*
 * Builds an asset from JSON text in memory, so that a test needs no content file.
 */
#pragma once

#include "engine/core/Object.h"
#include "engine/data/JsonMapping.h"

namespace engine {

template<class T>
Ref<T> AuthoredAsset(std::string name, std::string_view json)
{
    const Ref<T> asset = CreateAsset<T>();
    asset->SetName(std::move(name));
    ReadAuthored(Json::Parse(json), TypeOf<T>(), asset.Get(), {});
    // Comes last, since a hook may derive data from the fields just read.
    asset->OnLoaded();
    return asset;
}

} // namespace engine
