#include "app/Showcase.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Templates.h"
#include "engine/base/Error.h"
#include "engine/base/Rounding.h"
#include "engine/core/RectTransform.h"
#include "engine/device/Screen.h"
#include "engine/ui/CanvasScaler.h"

namespace app {

using namespace engine;

void ShowTemplate(const std::string& name)
{
    const Ref<SceneObject> model = Resources::Find<SceneObject>(name);
    if (!model)
        throw LookupError("There is no template \"" + name + "\".");
    if (const Ref<RectTransform> rect = model->GetRectTransform()) {
        const Vector2 size = Max(Screen::Size(), rect->SizeDelta());
        Screen::SetResolution(RoundUp(size.x), RoundUp(size.y));
    }

    const Ref<SceneObject> showcase =
        Instantiate(Templates::Parse(R"({"name": "Showcase", "look": "Canvas Backdrop", "EventSystem": {}})"));
    showcase->GetComponent<CanvasScaler>()->referenceResolution = Screen::Size();
    Instantiate(model, showcase);
}

} // namespace app
