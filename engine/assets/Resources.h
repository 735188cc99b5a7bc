#pragma once

#include "engine/assets/AssetKind.h"
#include "engine/assets/AssetRequest.h"
#include "engine/base/Event.h"

#include <string>
#include <string_view>
#include <vector>

// The assets and templates below content/resources. Each is loaded once and then shared. The folder is listed once, at
// the first look-up, so a miss is cheap and no path leads out of it.
namespace engine::Resources {

// By path without extension, "Tuning/UIVisualTuning". Empty, and no log entry, when it is absent or of another class.
Ref<Object> Load(std::string_view path, const AssetKind&);

template<class T>
Ref<T> Load(std::string_view path)
{
    return Load(path, AssetKind::Of<T>()).template As<T>();
}

// By its name alone, in any folder of the resources or of a loaded bundle. Empty when there is none.
Ref<Object> Find(std::string_view name, const AssetKind&);

template<class T>
Ref<T> Find(std::string_view name)
{
    return Find(name, AssetKind::Of<T>()).template As<T>();
}

// Everything of that class in the first such file.
std::vector<Ref<Object>> FindAll(std::string_view name, const AssetKind&);

template<class T>
AssetRequest LoadAsync(std::string path)
{
    return AssetRequest([path] { return Load(path, AssetKind::Of<T>()); });
}

// Hands over the text of every file of that name, in any folder. What `read` throws is logged with the file's place.
void ReadEach(std::string_view name, const std::function<void(std::string_view text)>& read);

// Undoes one look-up of the asset, and answers whether code still holds it from another. It stays loaded.
bool GiveBack(Ref<Object>);
// Gives back an asset of the resources or of a bundle: references to it become empty, and the next load reads it anew.
// One that a scene, template or other asset refers to is left to UnloadUnused.
void Unload(Ref<Object>);
// Destroys the loaded assets that no code has asked for, or that it gave back, unless described fields lead to them
// from a scene or from an asset that stays.
void UnloadUnused();

} // namespace engine::Resources
