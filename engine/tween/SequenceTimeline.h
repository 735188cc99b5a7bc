#pragma once

#include "engine/tween/Timeline.h"

#include <vector>

namespace engine {

class SequenceTimeline final : public Timeline {
public:
    SequenceTimeline();

    // These throw for a timeline that is in a sequence already, or that holds this one.
    void Append(Timeline&);
    void Join(Timeline& member) { Insert(m_lastAppendedAt, member); }
    void Insert(double start, Timeline&);

    bool HasTarget() const override;
    bool HasLostTarget() const override;

private:
    struct Member {
        // Empty once it is killed.
        Ref<Timeline> timeline;
        double start;
        double startAfterDelay;
    };

    bool IsEmpty() const override { return m_members.empty(); }
    double RoundLength() const override;
    double PlannedRoundLength() const override { return m_plannedLength; }
    void Show(double time, double length, const Pass&) override;
    void Repeat() override { ShowStart(); }
    void ShowStart() override;
    void KillMembers() override;
    void EndWithCurrentRound() override;

    void MoveMembers(double time, const Pass&);

    // In the order in which they begin, so that each reads its start value after the earlier ones have written.
    std::vector<Member> m_members;
    double m_plannedLength = 0;
    double m_lastAppendedAt = 0;
    double m_shownTime = 0;
    double m_furthestTime = 0;
};

} // namespace engine
