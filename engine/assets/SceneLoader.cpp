/*
 * Finds scene files below the packaged "scenes" folder, reads their objects and switches scenes,
 * at once or spread over frames. Both ways go through PathOf, ReadObjects and Open; the
 * asynchronous one looks the path up at the call, reads in one arrivals step and opens in a later
 * one. PendingChanges keeps the waiting changes and moves them from phase to phase. A SceneChange
 * handle shares its state with that list, so holding back through a handle reaches the step that
 * switches.
 */
#include "engine/assets/SceneLoader.h"

#include "engine/assets/FileIndex.h"
#include "engine/assets/FileReader.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/core/Scene.h"
#include "engine/device/Folders.h"

#include <algorithm>

namespace engine {

struct SceneChange::State {
    // The order counts: whatever is below Done is still under way, and Done and Failed are both
    // ends.
    enum class Phase { Preparing, Ready, Done, Failed };

    // Answers the switch.
    std::function<std::function<void()>()> prepare;
    std::function<void()> carryOut;
    Phase phase = Phase::Preparing;
    bool heldBack = false;
};

namespace {

using Phase = SceneChange::State::Phase;

std::filesystem::path SceneFolder()
{
    return Folders::Packaged() / "scenes";
}

std::string PathOf(std::string_view nameOrPath)
{
    const FileIndex index = FileIndex::OfFolder(SceneFolder());
    for (const std::string& path : index.Named(nameOrPath))
        if (path.ends_with(".scene"))
            return path;
    throw LookupError("There is no scene \"" + std::string(nameOrPath) + "\"");
}

std::string NameOf(std::string_view nameOrPath)
{
    return std::filesystem::path(nameOrPath).filename();
}

Json::Array ReadObjects(const std::string& path)
{
    try {
        const Json json = Json::ParseAuthored(Files::ReadText(SceneFolder() / path));
        return json.At("objects").Items();
    } catch (const Error& error) {
        throw FormatError("scenes/" + path + ": " + error.what());
    }
}

Ref<Scene> Open(const std::string& path, const Json::Array& objects, SceneMode mode)
{
    const std::string name = FileIndex::NameOf(path);
    const Ref<Scene> scene = mode == SceneMode::Beside ? Scenes::Add(name) : Scenes::Replace(name);

    FileReader reader("scenes/" + path);
    std::vector<Ref<SceneObject>> roots;
    for (const Json& object : objects) {
        // An object that fails is logged and left out, and the scene opens with the rest.
        try {
            roots.push_back(reader.AddTree(object));
        } catch (const Error& error) {
            Log::Error("scenes/" + path + ": " + error.what());
        }
    }
    reader.Finish();
    scene->Admit(roots);
    return scene;
}

class PendingChanges {
public:
    PendingChanges()
    {
        Engine::Current().Join(FrameStep::Arrivals, [this] { Advance(); });
    }

    SceneChange Add(SceneChange::State state)
    {
        return SceneChange(m_changes.emplace_back(std::make_shared<SceneChange::State>(std::move(state))));
    }

    void CallOff()
    {
        // Marked and not just erased: Advance may be walking its copy of the list, where the phase
        // is what makes it pass over a change.
        for (const auto& change : m_changes)
            if (change->phase < Phase::Done)
                change->phase = Phase::Failed;
    }

private:
    void Advance()
    {
        // A copy, because a scene that wakes may ask for the next one.
        for (const auto& change : std::vector(m_changes))
            Guard([&] { Advance(*change); });
        std::erase_if(m_changes, [](const auto& change) { return change->phase >= Phase::Done; });
    }

    static void Advance(SceneChange::State& change)
    {
        if (change.phase == Phase::Preparing) {
            // Set first, so that an exception from prepare leaves the change failed; success
            // overwrites it.
            change.phase = Phase::Failed;
            change.carryOut = change.prepare();
            change.phase = Phase::Ready;
        } else if (change.phase == Phase::Ready && !change.heldBack) {
            // Done before the call, so that a scene which wakes and loads another in place of all
            // does not mark this change failed.
            change.phase = Phase::Done;
            // The function is moved out first, so what it captured is freed after the call even
            // while handles keep the state.
            std::exchange(change.carryOut, {})();
        }
    }

    std::vector<std::shared_ptr<SceneChange::State>> m_changes;
};

} // namespace

SceneChange::SceneChange(std::shared_ptr<State> state)
    : m_state(std::move(state))
{}

bool SceneChange::KeepWaiting() const
{
    return m_state && m_state->phase < Phase::Done;
}

float SceneChange::Progress() const
{
    // A failed change and a default handle report 1 too, so a loop that waits for 1 comes to its
    // end.
    if (!KeepWaiting())
        return 1;
    return m_state->phase == Phase::Ready ? 0.9f : 0;
}

bool SceneChange::Failed() const
{
    return m_state && m_state->phase == Phase::Failed;
}

void SceneChange::HoldBack()
{
    if (m_state)
        m_state->heldBack = true;
}

void SceneChange::Release()
{
    if (m_state)
        m_state->heldBack = false;
}

Ref<Scene> SceneLoader::Load(std::string_view nameOrPath, SceneMode mode)
{
    const std::string path = PathOf(nameOrPath);
    const Json::Array objects = ReadObjects(path);
    // Comes after the lookup and the reading, which may throw: a load that fails there calls off
    // nothing.
    if (mode == SceneMode::InPlaceOfAll)
        Service<PendingChanges>().CallOff();
    return Open(path, objects, mode);
}

Ref<Scene> SceneLoader::Load(int number, SceneMode mode)
{
    const Json order = Json::Parse(Files::ReadText(SceneFolder() / "order.json"));
    if (number < 0 || number >= std::ssize(order.Items()))
        throw LookupError("There is no scene number " + std::to_string(number));
    return Load(order.At(number).AsText(), mode);
}

SceneChange SceneLoader::LoadAsync(std::string_view nameOrPath, SceneMode mode)
{
    // The path is looked up here, so an unknown scene throws at the call, while an unreadable file
    // fails later, in prepare. The inner function owns the objects until the switch.
    const auto prepare = [path = PathOf(nameOrPath), mode] {
        return [path, mode, objects = ReadObjects(path)] { Open(path, objects, mode); };
    };
    return Service<PendingChanges>().Add({.prepare = prepare});
}

SceneChange SceneLoader::UnloadAsync(std::string_view nameOrPath)
{
    const Ref<Scene> scene = Scenes::Find(NameOf(nameOrPath));
    if (!scene)
        return {};
    const auto unload = [scene] {
        if (scene)
            Scenes::Unload(scene);
    };
    // There is nothing to prepare, so it starts at Ready and runs in the next arrivals step unless
    // it is held back.
    return Service<PendingChanges>().Add({.carryOut = unload, .phase = Phase::Ready});
}

bool SceneLoader::IsLoaded(std::string_view nameOrPath)
{
    return static_cast<bool>(Scenes::Find(NameOf(nameOrPath)));
}

} // namespace engine
