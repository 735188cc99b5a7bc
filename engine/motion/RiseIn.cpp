#include "engine/motion/RiseIn.h"

#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Ease.h"

#include <algorithm>

namespace engine {

REGISTER_CLASS(RiseIn);

DrawnMotion::Pose RiseIn::PoseOfChild(const SceneObject& child) const
{
    const double* start = m_starts.Find(child.InstanceId());
    const float elapsed = start ? static_cast<float>(Clock::RealTime() - *start) : 0;
    const float risen = Eased(Ease::OutCubic, Clamp01(elapsed / seconds));
    return {{0, (risen - 1) * distance}, risen};
}

void RiseIn::OnEnable()
{
    m_starts = {};
    m_nextStart = 0;
    m_mayHaveNewcomers = true;
}

void RiseIn::OnLateUpdate()
{
    if (!std::exchange(m_mayHaveNewcomers, false))
        return;

    // Made anew, so that the children which have left are forgotten.
    OrderedMap<int32_t, double> starts;
    const double now = Clock::RealTime();
    for (const SceneObject* child : Owner()->ChildList()) {
        if (const double* start = m_starts.Find(child->InstanceId())) {
            starts.Add(child->InstanceId(), *start);
        } else if (child->IsActiveSelf()) {
            m_nextStart = std::clamp(m_nextStart, now, now + longestWait);
            starts.Add(child->InstanceId(), m_nextStart);
            m_nextStart += interval;
        }
    }
    m_starts = std::move(starts);
}

} // namespace engine
