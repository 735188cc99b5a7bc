#include "client/ui/collection/lineup/BatterDragHandler.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/BattingOrderScreen.h"
#include "engine/controls/EventSystem.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/ui/CanvasGroup.h"

REGISTER_CLASS(BatterDragHandler);

void BatterDragHandler::OnUpdate()
{
    const PointerState pointer = Input::PrimaryPointer();
    if (pointer.pressed && m_state == State::Idle && IsPressedOnRow()) {
        m_state = State::Held;
        m_timer = m_holdTime;
    }

    if (m_state == State::Idle)
        return;
    if (!pointer.held)
        Drop();
    else if (m_state == State::Held)
        Hold(pointer.position);
    else
        Follow(pointer.position);
}

bool BatterDragHandler::IsPressedOnRow() const
{
    return EventSystem::Current() && EventSystem::Current()->Selected() == Owner();
}

void BatterDragHandler::OnPointerExit(const PointerEvent&)
{
    if (m_state == State::Held)
        m_state = State::Idle;
}

void BatterDragHandler::Hold(Vector2 pointer)
{
    if (m_timer <= 0)
        return Lift(pointer);
    if (ScrollRect->velocity.x >= m_maxScrollVelocityInDrag)
        m_state = State::Idle;
    m_timer -= Clock::FrameTime();
}

void BatterDragHandler::Lift(Vector2 pointer)
{
    m_state = State::Lifted;
    m_offsetX = pointer.x - GetTransform()->Position().x;
    ScrollRect->vertical = false;
    GetComponent<CanvasGroup>()->SetTakesTouches(false);
    Owner()->SetParent(DragParent);
    GetTransform()->SetLocalScale(GetTransform()->LocalScale() * m_holdingScale);
}

void BatterDragHandler::Follow(Vector2 pointer)
{
    GetTransform()->SetPosition({pointer.x - m_offsetX, pointer.y, 0});

    const float height = pointer.y / Screen::Size().y;
    const int direction = (height > m_dragUpScreenPercent) - (height < m_dragDownScreenPercent);
    if (direction == 0)
        return;
    const float step = static_cast<float>(direction) * Clock::FrameTime() * m_dragSpeed;
    ScrollRect->SetNormalizedPosition(Axis::Vertical,
                                      std::clamp(ScrollRect->NormalizedPosition().y + step, 0.0f, 1.0f));
}

void BatterDragHandler::Drop()
{
    const Ref<Slot> slot = IsDragged() ? FindNearestSlot() : CurrentSlot;
    Release();
    if (slot != CurrentSlot)
        SwapSlots(slot);
}

Ref<Slot> BatterDragHandler::FindNearestSlot() const
{
    return std::ranges::min(Slots, {}, [&](const Ref<Slot>& slot) {
        return Distance(slot->GetTransform()->Position(), GetTransform()->Position());
    });
}

void BatterDragHandler::SwapSlots(Ref<Slot> newSlot)
{
    UpdateBattingOrderList(newSlot->Position, CurrentSlot->Position);
    CurrentSlot->Take(newSlot->containedObject);
    newSlot->Take(this);
    Tuning::menuAudio()->rosterScreen.swapCards.Play();
}

void BatterDragHandler::Release()
{
    if (std::exchange(m_state, State::Idle) != State::Lifted)
        return;
    GetComponent<CanvasGroup>()->SetTakesTouches(true);
    CurrentSlot->Take(this);
    ScrollRect->vertical = true;
}
