#include "engine/animation/Animated.h"

#include "engine/animation/AnimationClip.h"
#include "engine/base/Log.h"
#include "engine/core/ControlEvent.h"
#include "engine/core/Engine.h"

#include <algorithm>
#include <utility>

namespace engine {

// The service that advances what is enabled, in the order of enabling.
class Animations {
public:
    Animations()
    {
        Engine::Current().Join(FrameStep::Animation, [this] { Step(); });
    }

    std::vector<Ref<Animated>> enabled;

private:
    void Step() const
    {
        for (const Ref<Animated>& animated : std::vector(enabled))
            if (animated && animated->IsActiveAndEnabled())
                Guard([&] { animated->Advance(); }, animated.Get());
    }
};

namespace {

struct DueEvent {
    double time;
    KeyframeEvent event;
};

// Those after `from`, up to and with `to`. With a period they come again in each round.
void CollectDue(std::span<const KeyframeEvent> events, double from, double to, double period,
                std::vector<DueEvent>& due)
{
    const int firstRound = period > 0 ? std::max(static_cast<int>(from / period) - 1, 0) : 0;
    const int lastRound = period > 0 ? static_cast<int>(to / period) + 1 : 0;
    for (int round = firstRound; round <= lastRound; ++round)
        for (const KeyframeEvent& event : events)
            if (const double time = round * period + event.time;
                Stopwatch::Reaches(to, time) && !Stopwatch::Reaches(from, time))
                due.push_back({time, event});
}

} // namespace

void Animated::OnEnable()
{
    Service<Animations>().enabled.emplace_back(this);
}

void Animated::OnDisable()
{
    std::erase(Service<Animations>().enabled, this);
    StartOver();
}

void Animated::StartOver()
{
    m_shownTime = kBeforeStart;
    ++m_run;
}

bool Animated::Show(Ref<AnimationClip> clip, double time, std::span<const KeyframeEvent> moreEvents)
{
    const int run = m_run;
    const double from = std::exchange(m_shownTime, time);
    const double period = clip && clip->loops ? clip->length : 0;
    std::vector<DueEvent> due;
    CollectDue(moreEvents, from, time, period, due);
    if (clip) {
        CollectDue(clip->events, from, time, period, due);
        clip->Pose(Owner(), time);
    }

    std::ranges::stable_sort(due, {}, &DueEvent::time);
    for (const DueEvent& entry : due)
        if (m_run == run)
            Binding{Owner(), entry.event.op, Json(entry.event.text)}.Call();
    return m_run == run;
}

} // namespace engine
