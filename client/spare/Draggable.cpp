/*
 * Moves an item between places in a list by means of a placeholder. Pressing lifts the item onto
 * the top canvas and puts the placeholder where it was; dragging and drop zones then move only the
 * placeholder through the lists. Letting go puts the item wherever the placeholder stands, so the
 * placeholder's parent and index are the one record of the target.
 */
#include "client/spare/Draggable.h"

#include "client/ui/framework/MenuManager.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"

REGISTER_CLASS(Draggable);
REGISTER_CLASS(DropZone);

namespace {

void PutInto(Ref<SceneObject> object, Ref<SceneObject> list, int index)
{
    object->SetParent(list);
    object->SetSiblingIndex(index);
}

} // namespace

void Draggable::OnPointerDown(const PointerEvent&)
{
    // Read before the item changes its parent, since these describe the place that the placeholder
    // takes over.
    m_originalParent = Owner()->Parent();
    m_originalIndex = Owner()->SiblingIndex();
    m_dragStartObjectPosition = GetTransform()->Position();
    m_returnToOriginal = false;

    Owner()->SetParent(MenuManager::GetTopCanvas()->Owner());
    // The item lies under the pointer while dragged, and would otherwise catch the touches meant
    // for the drop zones below.
    Owner()->GetOrAddComponent<CanvasGroup>()->SetTakesTouches(false);
    PutInto(placeholder, m_originalParent, m_originalIndex);
    placeholder->SetActive(true);
}

void Draggable::OnDrag(const PointerEvent& event)
{
    // Only the height follows the pointer; the item stays in its column.
    GetTransform()->SetPosition({m_dragStartObjectPosition.x, event.position.y, 0});
    // Outside the zones the placeholder waits at the original place, whatever the item's height.
    if (m_returnToOriginal)
        return;
    const int index = IndexUnderItem();
    if (index == placeholder->SiblingIndex())
        return;
    placeholder->SetSiblingIndex(index);
    OnDragPositionUpdate(*this, placeholder->Parent());
}

int Draggable::IndexUnderItem() const
{
    const Ref<SceneObject> list = placeholder->Parent();
    const int last = list->ChildCount() - 1;
    for (int index = 0; index < last; ++index) {
        const Ref<SceneObject> child = list->Child(index);
        // The first active child that lies lower than the item marks the place. If the placeholder
        // stands before that child, taking it out moves the child up by one: with the placeholder
        // at 1 and the child at 3, the new index is 2.
        if (child->IsActiveSelf() && child->GetTransform()->Position().y < GetTransform()->Position().y)
            return placeholder->SiblingIndex() < index ? index - 1 : index;
    }
    return last;
}

void Draggable::OnPointerUp(const PointerEvent& event)
{
    // A press that never became a drag has still lifted the item, so it is put back here.
    // OnDragComplete therefore fires after a plain click too.
    if (!m_dragStarted)
        OnEndDrag(event);
}

void Draggable::OnEndDrag(const PointerEvent&)
{
    m_dragStarted = false;
    Owner()->GetOrAddComponent<CanvasGroup>()->SetTakesTouches(true);
    // Must come before the placeholder leaves the list, as its parent and index are read here.
    PutInto(Owner(), placeholder->Parent(), placeholder->SiblingIndex());
    placeholder->SetActive(false);
    placeholder->SetParent(MenuManager::GetTopCanvas()->Owner());
    OnDragComplete(*this, Owner()->Parent());
}

void Draggable::EnteringDropZone(DropZone& dropZone)
{
    m_returnToOriginal = false;
    // Index 1 puts it behind the zone's first child; the next OnDrag then moves it to fit the
    // item's height.
    PutInto(placeholder, dropZone.Owner(), 1);
}

void Draggable::LeavingDropZone(DropZone&)
{
    m_returnToOriginal = true;
    PutInto(placeholder, m_originalParent, m_originalIndex);
}

void DropZone::OnPointerEnter(const PointerEvent& event)
{
    // Nothing is being dragged when the pointer merely hovers.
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
    // Only logs; the item is placed by its own OnEndDrag.
    if (event.dragged)
        Log::Info(event.dragged->Name() + " was dropped on " + Name());
}
