/*
 * Builds a tween from the component's fields at the first Restart, and plays that same tween again
 * as long as it exists. Later changes to the fields show only once a new one is made.
 */
#include "engine/tween/StoredTween.h"

#include "engine/base/Error.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

namespace engine {

REGISTER_CLASS(StoredTween);

namespace {

Axes ToAxes(const std::vector<float>& numbers)
{
    switch (numbers.size()) {
    case 1:
        return numbers[0];
    case 2:
        return {numbers[0], numbers[1]};
    case 3:
        // The mask leaves w free, which Axes(x, y, z) would set to 0: {1, 0, 0} turns a colour red
        // and keeps its alpha.
        return {{numbers[0], numbers[1], numbers[2], 0}, Axes::kX | Axes::kY | Axes::kZ};
    case 4:
        return {{numbers[0], numbers[1], numbers[2], numbers[3]}, Axes::kAll};
    }
    throw ArgumentError("The value of a stored tween has 1 to 4 numbers, not " + std::to_string(numbers.size()));
}

} // namespace

Tween StoredTween::Restart()
{
    if (m_tween.Exists()) {
        m_tween.Restart();
        return m_tween;
    }
    m_tween = MakeMotion().Delay(delay).Loop(rounds, looping).Keep().BoundTo(this);
    if (ease)
        m_tween.With(*ease);
    if (unscaled)
        m_tween.Unscaled();
    return m_tween;
}

void StoredTween::Rewind()
{
    m_tween.Rewind();
}

void StoredTween::OnEnable()
{
    if (playOnEnable)
        Restart();
}

Tween StoredTween::MakeMotion() const
{
    // Only a target that was never set falls back to the owner. One that is gone gives an empty
    // tween.
    const Ref<Object> moved = target.GetHandle() == Handle{} ? Ref<Object>(Owner()) : target;
    if (!moved)
        return {};
    const Axes axes = ToAxes(value);
    if (motion == Motion::Punch)
        return Tweens::Punch(moved, property, axes, seconds);
    if (motion == Motion::Shake)
        return Tweens::Shake(moved, property, axes, seconds);
    const Tween tween = Tweens::To(moved, property, axes, seconds);
    return motion == Motion::By ? tween.By() : motion == Motion::From ? tween.From() : tween;
}

} // namespace engine
