#pragma once

#include "engine/base/Ref.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Scene;

enum class SceneMode { InPlaceOfAll, Beside };

// A load or an unload that goes on among the frames' arrivals. Copies name the same one, a routine can await it, and it
// does not depend on anyone keeping it.
class SceneChange {
public:
    struct State;

    // Done.
    SceneChange() = default;
    explicit SceneChange(std::shared_ptr<State>);

    bool KeepWaiting() const;
    // 0, then 0.9 when all but the switch is done, then 1.
    float Progress() const;
    // It changed nothing: the file could not be read, and the log says why, or it was called off.
    bool Failed() const;

    // It stays at 0.9 until it is released.
    void HoldBack();
    void Release();

private:
    std::shared_ptr<State> m_state;
};

// The ".scene" files below content/scenes. A scene is named after its file and asked for by that name or by its path in
// the folder, without extension. "order.json" there lists names and so gives them numbers. Asking for a scene that does
// not exist throws LookupError.
namespace SceneLoader {

// Old scenes are disabled and destroyed, then the new one wakes, all inside the call. A file that cannot be read
// throws, and the old scenes stay. A scene in place of all calls off the changes that are under way.
Ref<Scene> Load(std::string_view nameOrPath, SceneMode = SceneMode::InPlaceOfAll);
Ref<Scene> Load(int number, SceneMode = SceneMode::InPlaceOfAll);
// Reads the file in the next frame and switches in the one after.
SceneChange LoadAsync(std::string_view nameOrPath, SceneMode = SceneMode::InPlaceOfAll);

// Does nothing when the scene is not loaded.
SceneChange UnloadAsync(std::string_view nameOrPath);
bool IsLoaded(std::string_view nameOrPath);

} // namespace SceneLoader

} // namespace engine
