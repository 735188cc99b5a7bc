#include "client/ui/framework/widgets/TouchTargets.h"

#include "client/ui/collection/Draggable.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Material.h"

REGISTER_CLASS(NonDrawingGraphic);
REGISTER_CLASS(DropZone);

void DropZone::OnPointerEnter(const PointerEvent& event)
{
    if (!event.dragged)
        return;
    Log::Info("OnPointerEnter");
    if (const Ref<Draggable> item = event.dragged->GetComponent<Draggable>())
        item->EnteringDropZone(*this);
}

void DropZone::OnPointerExit(const PointerEvent& event)
{
    if (!event.dragged)
        return;
    Log::Info("OnPointerExit");
    if (const Ref<Draggable> item = event.dragged->GetComponent<Draggable>())
        item->LeavingDropZone(*this);
}

void DropZone::OnDrop(const PointerEvent& event)
{
    if (event.dragged)
        Log::Info(event.dragged->Name() + " was dropped on " + Name());
}
