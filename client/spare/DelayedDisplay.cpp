/*
 * Records finished frames into a ring of textures and draws an older one over the screen. A single
 * routine, started on waking, does both in turn, so the ring needs its size before that.
 */
#include "client/spare/DelayedDisplay.h"

#include "engine/base/Rounding.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Quality.h"
#include "engine/device/Screen.h"
#include "engine/render/Capture.h"

REGISTER_CLASS(DelayedDisplay);

void DelayedDisplay::OnWake()
{
    const int framesOfDelay = RoundUp(delayMax * Quality::Current().targetFrameRate.value_or(0));
    // At a target of 60 frames a second, 0.099 seconds make 6 frames and so 12 slots. Without a
    // target rate the one slot shows each frame undelayed.
    m_frames.resize(framesOfDelay > 0 ? 2 * framesOfDelay : 1);
    StartRoutine(Render());
}

Routine DelayedDisplay::Render()
{
    const float delay = Random().Between(delayMin, delayMax);
    int shown = 0;
    for (int captured = 0;; captured = (captured + 1) % BufferSize()) {
        co_await EndOfFrame{};
        // Captured before the older picture is drawn over the screen, so the ring receives the
        // current frame.
        Record(m_frames[captured]);
        shown = SlotToShow(captured, shown, Clock::GameTime() - delay);
        Capture::ShowOverScreen(m_frames[shown].texture);
    }
}

void DelayedDisplay::Record(Frame& frame)
{
    if (!frame.texture)
        frame.texture = CreateAsset<Texture>(Screen::Width(), Screen::Height());
    Capture::WholeScreen(*frame.texture);
    frame.recordedTime = Clock::GameTime();
}

int DelayedDisplay::SlotToShow(int captured, int shownLast, double before) const
{
    int slot = captured;
    // Walks back in time, wrapping from slot 0 to the last one. Stopping at the slot shown last
    // keeps the picture from jumping back and, in the first round, keeps out slots that hold no
    // texture yet.
    while (slot != shownLast && m_frames[slot].recordedTime >= before)
        slot = (slot == 0 ? BufferSize() : slot) - 1;
    return slot;
}

void DelayedDisplay::OnDestroy()
{
    for (const Frame& frame : m_frames)
        if (frame.texture)
            frame.texture->Destroy();
}
