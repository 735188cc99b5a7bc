/*
 * Moves a value from a start to an end through the derived class's Read and Store. The ends are
 * fixed once, at the first Show, or earlier by From or an instant write. A tween of no length
 * writes its end while it is still being set up, so From and By first take that write back, then
 * work out the ends and write anew.
 */
#include "engine/tween/ValueTimeline.h"

#include "engine/core/Engine.h"
#include "engine/tween/Timelines.h"

#include <cmath>
#include <utility>

namespace engine {

namespace {

// Half a turn is as short one way as the other, so it goes the way that was given. The margin is for the start angle,
// which was read back from a rotation.
float ShortestTurn(float way)
{
    constexpr float kMargin = 0.01f;
    const float turn = AngleDifference(0, way);
    const bool isHalfTurn = std::abs(turn) > 180 - kMargin;
    // A way of 270 becomes -90. One of 180.005 is first turned into -179.995, which lies within
    // the margin, and so goes back to 180.005.
    return isHalfTurn && turn * way < 0 ? turn + std::copysign(360.0f, way) : turn;
}

} // namespace

ValueTimeline::ValueTimeline(Handle target, std::string name, Axes given, float seconds)
    : Timeline(seconds, target)
    , m_holder(target)
    , m_given(given)
    , m_name(std::move(name))
{
    SetEase(Ease::OutQuad);
}

void ValueTimeline::SetFrom()
{
    if (m_from)
        return;
    TakeBackInstantWrite();
    // m_from is set only after this, so RestingValue does not take this timeline for an earlier
    // From.
    m_end = RestingValue();
    m_from = m_endsAreFixed = true;
    WriteFromValue();
    WriteIfInstant();
}

void ValueTimeline::SetRelative()
{
    TakeBackInstantWrite();
    m_relative = true;
    m_shortestTurn = false;
    if (m_from)
        WriteFromValue();
    WriteIfInstant();
}

void ValueTimeline::SetDetour(Detour detour)
{
    m_detour = std::move(detour);
    SetEase(Ease::Linear);
}

void ValueTimeline::WriteIfInstant()
{
    if (!WouldCompleteAtOnce())
        return;
    FixEnds();
    Write(m_end);
    m_wroteInstantly = true;
}

void ValueTimeline::TakeBackInstantWrite()
{
    if (!std::exchange(m_wroteInstantly, false))
        return;
    Write(m_start);
    // Without From, the start must be read afresh when the tween begins.
    m_endsAreFixed = m_from;
}

void ValueTimeline::Show(double time, double length, const Pass&)
{
    // The value was written during the setup; skipping it here spares what others have set since.
    if (std::exchange(m_wroteInstantly, false))
        return;
    FixEnds();
    // Testing for the end first gives the exact end value and avoids dividing by a length of zero.
    Write(time == length ? m_end : ValueAt(Progress(static_cast<float>(time / length))));
}

void ValueTimeline::ShowStart()
{
    if (m_endsAreFixed)
        Write(m_start);
}

// A screen that is set up twice must not take its half-grown panel for the full one.
Vector4 ValueTimeline::RestingValue() const
{
    const Vector4 held = Read();
    if (m_name.empty())
        return held;
    const Axes moved(held, m_given.mask);
    Vector4 resting = held;
    for (const Ref<Timeline>& timeline : Service<Timelines>().Of(m_holder)) {
        const ValueTimeline* earlier = timeline.As<ValueTimeline>().Get();
        // The property must still hold what the earlier tween wrote: a panel growing from 0 to 1
        // and caught at 0.4 yields 1.
        if (earlier && earlier->m_from && earlier->m_holder == m_holder && earlier->m_name == m_name &&
            earlier->m_given.mask == moved.mask && moved.Over(earlier->m_written) == earlier->m_written)
            resting = earlier->m_end;
    }
    return resting;
}

void ValueTimeline::WriteFromValue()
{
    // With 100 held and 20 given, From with By starts at 120 and ends at 100.
    m_start = m_relative ? m_end + m_given.values : m_given.values;
    Write(m_start);
}

void ValueTimeline::FixEnds()
{
    if (std::exchange(m_endsAreFixed, true))
        return;
    m_start = Read();
    m_end = m_relative ? m_start + m_given.values : m_given.values;
}

Vector4 ValueTimeline::ValueAt(float progress) const
{
    Vector4 way = m_end - m_start;
    if (m_shortestTurn)
        way = {ShortestTurn(way.x), ShortestTurn(way.y), ShortestTurn(way.z)};
    const Vector4 straight = m_start + way * progress;
    return m_detour ? straight + m_detour(progress) : straight;
}

void ValueTimeline::Write(Vector4 value)
{
    if (HasLostTarget())
        return;
    Store({value, m_given.mask});
    // Store may run a setter that destroys the target, so it is tested again. RestingValue
    // compares against what is read back, not what was sent.
    if (m_from && !HasLostTarget())
        m_written = Read();
}

} // namespace engine
