#pragma once

#include "engine/tween/Property.h"
#include "engine/tween/Timeline.h"

#include <functional>
#include <string>

namespace engine {

// Moves up to four numbers from a start to an end. A subclass says where they are kept.
class ValueTimeline : public Timeline {
public:
    // What is added to the straight way at a given progress: the swing of a punch, the arc of a jump.
    using Detour = std::function<Vector4(float progress)>;

    // The name tells the values of one target apart. A value without one is shared with no other tween.
    ValueTimeline(Handle target, std::string name, Axes given, float seconds);

    void SetFrom();
    void SetRelative();
    void SetShortestTurn(bool shortest) { m_shortestTurn = shortest; }
    void SetDetour(Detour);
    // A tween of no duration does not wait for the tween step. Each later setting takes that back, and does it anew.
    void WriteIfInstant();

private:
    virtual Vector4 Read() const = 0;
    virtual void Store(const Axes&) = 0;

    void OnPutOff() override { TakeBackInstantWrite(); }
    void Show(double time, double length, const Pass&) override;
    void ShowStart() override;

    void TakeBackInstantWrite();
    Vector4 RestingValue() const;
    void WriteFromValue();
    void FixEnds();
    Vector4 ValueAt(float progress) const;
    void Write(Vector4);

    Handle m_holder;
    Axes m_given;
    Vector4 m_start;
    Vector4 m_end;
    // As read back after the last write of a from-tween.
    Vector4 m_written;
    bool m_from = false;
    bool m_relative = false;
    bool m_shortestTurn = false;
    bool m_endsAreFixed = false;
    bool m_wroteInstantly = false;
    Detour m_detour;
    std::string m_name;
};

} // namespace engine
