/*
 * Loads overlays from templates and keeps a list of the open ones, newest last, so that the back
 * key closes the topmost. Open adds to the list, and entries that no longer refer to an overlay
 * are dropped when the key is next handled.
 */
#include "platform/stand_in/Overlay.h"

#include "engine/assets/Instantiate.h"
#include "engine/assets/Resources.h"
#include "engine/base/Error.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Input.h"

namespace platform {

using namespace engine;

REGISTER_CLASS(Overlay);

namespace {

struct OpenOverlays {
    // Ahead of the updates, in which the screens below ask for the key.
    OpenOverlays()
    {
        Engine::Current().Join(FrameStep::Pointer, [this] { HandleBackKey(); });
    }

    void HandleBackKey()
    {
        std::erase_if(all, [](Ref<Overlay> overlay) { return !overlay; });
        // With no overlay open the press is not taken, and is left for the screens.
        if (!all.empty() && Input::TakePress(Key::Escape))
            all.back()->Close();
    }

    std::vector<Ref<Overlay>> all;
};

} // namespace

Ref<Overlay> Overlay::Open(std::string_view name)
{
    const std::string path = "services/" + std::string(name);
    const Ref<SceneObject> model = Resources::Load<SceneObject>(path);
    if (!model)
        throw LookupError("There is no template '" + path + "'");

    const Ref<Overlay> overlay = Instantiate(model)->GetComponent<Overlay>();
    overlay->Owner()->KeepAcrossScenes();
    Service<OpenOverlays>().all.push_back(overlay);
    return overlay;
}

void Overlay::Close()
{
    Owner()->Destroy();
    // The callback is taken out before it runs, so a second Close cannot run it again.
    std::exchange(onClosed, {})();
}

} // namespace platform
