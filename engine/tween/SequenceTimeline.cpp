/*
 * Plays timelines inside a timeline. The base class finds the round and calls Show, which eases
 * the time and lets MoveMembers bring each member to that time less its start. The last shown time
 * tells the direction of a move, and the furthest time how far the round has come, so that actions
 * are not repeated.
 */
#include "engine/tween/SequenceTimeline.h"

#include "engine/base/Error.h"
#include "engine/math/Scalar.h"

#include <algorithm>
#include <cmath>

namespace engine {

SequenceTimeline::SequenceTimeline()
    : Timeline(0)
{}

void SequenceTimeline::Append(Timeline& member)
{
    m_lastAppendedAt = m_plannedLength;
    Join(member);
}

void SequenceTimeline::Insert(double start, Timeline& member)
{
    if (member.m_sequence)
        throw ArgumentError("The tween is in a sequence already");
    // Going outwards from this sequence finds the member at any depth, this sequence itself
    // included. Both checks come before the first change, so a throw leaves everything as it was.
    for (const Timeline* outer = this; outer; outer = outer->m_sequence.Get())
        if (outer == &member)
            throw ArgumentError("A sequence cannot hold itself");

    member.m_sequence = this;
    member.OnPutOff();
    const Member entry{&member, start, start + member.m_delay};
    // upper_bound puts a member behind those with an equal start, so ties keep the order of
    // insertion.
    m_members.insert(std::ranges::upper_bound(m_members, entry.startAfterDelay, {}, &Member::startAfterDelay), entry);
    m_plannedLength = std::max(m_plannedLength, start + member.PlannedLength());
}

bool SequenceTimeline::HasTarget() const
{
    return Timeline::HasTarget() || std::ranges::any_of(m_members, [](const Member& member) {
               return member.timeline && member.timeline->HasTarget();
           });
}

// Targets that go after their members have completed do not count: a sequence may destroy what it has moved, and go on.
bool SequenceTimeline::HasLostTarget() const
{
    if (Timeline::HasLostTarget())
        return true;
    // One member that still has its target is enough to go on. With none left, the sequence is
    // lost only if one of them had not completed.
    bool isCutShort = false;
    for (const Member& member : m_members) {
        if (!member.timeline || !member.timeline->HasTarget())
            continue;
        if (!member.timeline->HasLostTarget())
            return false;
        isCutShort |= !member.timeline->IsComplete();
    }
    return isCutShort;
}

double SequenceTimeline::RoundLength() const
{
    double length = m_plannedLength;
    for (const Member& member : m_members)
        if (member.timeline && !member.timeline->HasLostTarget())
            length = std::max(length, member.start + member.timeline->TotalLength());
    return length;
}

void SequenceTimeline::Show(double time, double length, const Pass& pass)
{
    if (!IsLinear() && time < length && std::isfinite(length))
        time = Clamp01(Progress(static_cast<float>(time / length))) * length;

    // An ease that swings back must not run the actions of that stretch again on its way forward.
    if (m_shownTime < time && m_shownTime < m_furthestTime)
        MoveMembers(std::min(time, m_furthestTime), {pass.outermost, pass.controlCount, false});
    // After a swing back from 4 to 3, a move to 5 first goes to 4 without actions and then to 5
    // with them.
    MoveMembers(time, pass);
}

void SequenceTimeline::MoveMembers(double time, const Pass& pass)
{
    if (!MayGoOn(pass))
        return;
    const bool backward = time < std::exchange(m_shownTime, time);
    m_furthestTime = std::max(m_furthestTime, time);
    const Pass inner{pass.outermost, pass.controlCount, pass.runsActions && !backward};
    // By index, because an action may add members.
    for (size_t i = 0; i < m_members.size() && MayGoOn(pass); ++i) {
        // Copied, since an action that adds members may move the vector's entries. Backward, the
        // earliest member comes last, so its value stands where several move one property.
        const Member member = m_members[backward ? m_members.size() - 1 - i : i];
        if (member.timeline)
            member.timeline->MoveTo(time - member.start, inner);
    }
}

void SequenceTimeline::ShowStart()
{
    m_shownTime = m_furthestTime = 0;
    for (size_t i = m_members.size(); i-- > 0;)
        if (Timeline* member = m_members[i].timeline.Get())
            member->Reset();
}

void SequenceTimeline::KillMembers()
{
    for (const Member& member : m_members)
        if (member.timeline)
            member.timeline->Kill();
}

void SequenceTimeline::EndWithCurrentRound()
{
    // Must come before the members, while an endless one still makes the length infinite. Asked
    // afterwards, a sequence of 3 rounds would no longer be cut and would play them all.
    Timeline::EndWithCurrentRound();
    for (const Member& member : m_members)
        if (member.timeline)
            member.timeline->EndWithCurrentRound();
}

} // namespace engine
