#pragma once

#include "client/Prelude.h"
#include "engine/assets/AssetKind.h"

#include <string_view>

// The asset that a designers' table names: "BatShape", or "BatColors#maple_bat" for one of a file's several. An empty
// name gives nothing. An unknown one gives nothing too, and is logged.
Ref<Object> LoadNamed(std::string_view name, const AssetKind&);

template<class T>
Ref<T> LoadNamed(std::string_view name)
{
    return LoadNamed(name, AssetKind::Of<T>()).template As<T>();
}
