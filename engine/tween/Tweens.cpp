/*
 * Makes the timelines behind the public tween calls and returns names for them. Three small
 * classes give ValueTimeline its Read and Store for an object's property, a material's colour and
 * a number passed to a setter. The Timelines service owns what is made here and steps it later,
 * but Start lets a tween of no length write its value at once. Punches, shakes and jumps are
 * property tweens with a detour added to the straight way. Orders for a whole target go through
 * TellAll.
 */
#include "engine/tween/Tweens.h"

#include "engine/base/Enum.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/core/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/tween/SequenceTimeline.h"
#include "engine/tween/Timelines.h"
#include "engine/tween/ValueTimeline.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutElement.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

Axes AxesOf(Color color)
{
    return {{color.r, color.g, color.b, color.a}, Axes::kAll};
}

class PropertyTimeline final : public ValueTimeline {
public:
    // The property's name becomes the timeline's name, by which a later From finds earlier work on
    // the same property. Rotations begin with the shortest turn, which By and FullTurns switch
    // off.
    PropertyTimeline(PropertyAccess access, Property property, Axes given, float seconds)
        : ValueTimeline(access.Target(), EnumName(property), given, seconds)
        , m_access(access)
    {
        SetShortestTurn(IsRotation(property));
    }

private:
    Vector4 Read() const override { return m_access.Read(); }
    void Store(const Axes& axes) override { m_access.Write(axes); }

    PropertyAccess m_access;
};

class MaterialTimeline final : public ValueTimeline {
public:
    // The base is built first and gets a copy of the name, so the parameter can then be moved into
    // the member.
    MaterialTimeline(Ref<Material> material, std::string colorName, Color given, float seconds)
        : ValueTimeline(material->GetHandle(), colorName, AxesOf(given), seconds)
        , m_material(material)
        , m_colorName(std::move(colorName))
    {}

private:
    Vector4 Read() const override
    {
        return AxesOf(m_colorName == Material::kMainColor ? m_material->MainColor() : m_material->GetColor(m_colorName))
            .values;
    }

    void Store(const Axes& axes) override
    {
        const auto [r, g, b, a] = axes.values;
        m_material->SetColor(m_colorName, {r, g, b, a});
    }

    Ref<Material> m_material;
    std::string m_colorName;
};

class NumberTimeline final : public ValueTimeline {
public:
    NumberTimeline(float from, float to, float seconds, const Callback<float>& setter)
        : ValueTimeline(setter.Id().owner, "", to, seconds)
        , m_from(from)
        , m_setter(setter)
    {}

private:
    // The start is fixed and not read from outside, so By counts from it, and From runs from the
    // given number back to it.
    Vector4 Read() const override { return {m_from}; }

    void Store(const Axes& axes) override
    {
        Guard([&] { m_setter(axes.values.x); });
    }

    float m_from;
    Callback<float> m_setter;
};

// The instant write needs Read and Store of the derived class, which a call from the base
// constructor would not reach. So it happens here, once the timeline is whole.
Tween Start(ValueTimeline& timeline)
{
    timeline.WriteIfInstant();
    return Tween(&timeline);
}

PropertyTimeline& AddProperty(Ref<Object> target, Property property, Axes value, float seconds)
{
    // The service holds pointers, so this reference stays good when its list grows, and a detour
    // can be set before the tween is named.
    return Service<Timelines>().Add<PropertyTimeline>(PropertyAccess::Of(target, property), property, value, seconds);
}

// The given value is zero and By makes it relative, so start and end are the same and the detour
// is the whole movement. By also does the instant write, which is why Start is not called.
Tween Wobble(Ref<Object> target, Property property, uint8_t mask, float seconds, ValueTimeline::Detour detour)
{
    PropertyTimeline& timeline = AddProperty(target, property, {Vector4{}, mask}, seconds);
    timeline.SetDetour(std::move(detour));
    return Tween(&timeline).By();
}

Tween Hop(PropertyTimeline& timeline, float height, int jumps)
{
    timeline.SetDetour([height, jumps](float t) {
        // u is the place within the current jump, and 4u(1 - u) is a parabola with 0 at both ends
        // and 1 in the middle. With two jumps, t = 0.25 gives u = 0.5 and so the full height.
        // Fewer than one jump counts as one.
        const float u = Wrap(t * static_cast<float>(std::max(jumps, 1)), 1);
        return Vector4{0, 4 * height * u * (1 - u)};
    });
    return Start(timeline);
}

// From rest to rest, each jolt against the one before it.
std::vector<Vector4> DrawJolts(Vector4 strength, int count, Fading fading)
{
    std::vector<Vector4> jolts(count + 1);
    for (int i = 1; i < count; ++i) {
        const Vector3 direction = Random().PointOnSphere();
        // With a count of 5 the fading shares are 1, 0.8, 0.6 and 0.4. The first and last entries
        // of the list are left at zero.
        const float share = fading == Fading::Out ? 1 - static_cast<float>(i - 1) / static_cast<float>(count) : 1;
        const Vector4 jolt = strength * Vector4{direction.x, direction.y, direction.z} * share;
        // A jolt that leans the same way as the last one is turned round, so that the movement
        // swings across the middle.
        jolts[i] = Dot(jolt, jolts[i - 1]) > 0 ? -jolt : jolt;
    }
    return jolts;
}

void TellAll(Ref<const Tracked> target, void (Timeline::*order)())
{
    // Of returns a list of its own, so an action may add or end timelines during the loop. It may
    // also end one that is still to come, hence the test before each order.
    for (const Ref<Timeline>& timeline : Service<Timelines>().Of(target.GetHandle()))
        if (timeline)
            (*timeline.*order)();
}

} // namespace

Tween Tweens::To(Ref<Object> target, Property property, Axes value, float seconds)
{
    return Start(AddProperty(target, property, value, seconds));
}

Tween Tweens::Move(Ref<Transform> transform, Axes worldPosition, float seconds)
{
    return To(transform, Property::Position, worldPosition, seconds);
}

Tween Tweens::MoveLocal(Ref<Transform> transform, Axes position, float seconds)
{
    return To(transform, Property::LocalPosition, position, seconds);
}

Tween Tweens::Scale(Ref<Transform> transform, Axes scale, float seconds)
{
    return To(transform, Property::Scale, scale, seconds);
}

Tween Tweens::Rotate(Ref<Transform> transform, Vector3 worldAngles, float seconds)
{
    return To(transform, Property::Rotation, worldAngles, seconds);
}

Tween Tweens::RotateLocal(Ref<Transform> transform, Vector3 angles, float seconds)
{
    return To(transform, Property::LocalRotation, angles, seconds);
}

Tween Tweens::LookAt(Ref<Transform> transform, Vector3 worldPoint, float seconds)
{
    const Vector3 direction = worldPoint - transform->Position();
    // A point on the very spot gives no direction, so the transform keeps its rotation and the
    // tween still takes its time.
    const Quaternion rotation = direction == Vector3{} ? transform->Rotation() : Quaternion::LookAlong(direction);
    return Rotate(transform, rotation.ToEuler(), seconds);
}

Tween Tweens::MoveAnchored(Ref<RectTransform> rect, Axes position, float seconds)
{
    return To(rect, Property::AnchoredPosition, position, seconds);
}

Tween Tweens::AnchorMin(Ref<RectTransform> rect, Axes anchor, float seconds)
{
    return To(rect, Property::AnchorMin, anchor, seconds);
}

Tween Tweens::AnchorMax(Ref<RectTransform> rect, Axes anchor, float seconds)
{
    return To(rect, Property::AnchorMax, anchor, seconds);
}

Tween Tweens::Pivot(Ref<RectTransform> rect, Axes pivot, float seconds)
{
    return To(rect, Property::Pivot, pivot, seconds);
}

Tween Tweens::SizeDelta(Ref<RectTransform> rect, Axes size, float seconds)
{
    return To(rect, Property::SizeDelta, size, seconds);
}

Tween Tweens::PreferredSize(Ref<LayoutElement> element, Axes size, float seconds)
{
    return To(element, Property::PreferredSize, size, seconds);
}

Tween Tweens::Fade(Ref<Component> target, float alpha, float seconds)
{
    return To(target, Property::Alpha, alpha, seconds);
}

Tween Tweens::Recolor(Ref<Component> target, Color color, float seconds)
{
    return To(target, Property::Color, AxesOf(color), seconds);
}

Tween Tweens::Recolor(Ref<Material> material, std::string_view colorName, Color color, float seconds)
{
    // The timeline gets its own string, for the text behind the view may be gone after this call.
    return Start(Service<Timelines>().Add<MaterialTimeline>(material, std::string(colorName), color, seconds));
}

Tween Tweens::Fill(Ref<Image> image, float amount, float seconds)
{
    return To(image, Property::Fill, amount, seconds);
}

Tween Tweens::FieldOfView(Ref<Camera> camera, float degrees, float seconds)
{
    return To(camera, Property::FieldOfView, degrees, seconds);
}

Tween Tweens::Number(float from, float to, float seconds, Callback<float> setter)
{
    return Start(Service<Timelines>().Add<NumberTimeline>(from, to, seconds, setter));
}

Tween Tweens::Punch(Ref<Object> target, Property property, Axes amount, float seconds, int swings)
{
    return Wobble(target, property, amount.mask, seconds, [amount, swings](float t) {
        // The sine makes a half wave for each swing, on alternate sides, and 1 - t lets them die
        // away. With 10 swings the first peak is near t = 0.05 at about 0.95 of the amount, the
        // second near 0.15 at about -0.85.
        return amount.values * ((1 - t) * std::sin(kPi * static_cast<float>(swings) * t));
    });
}

Tween Tweens::PunchScale(Ref<Transform> transform, Axes amount, float seconds, int swings)
{
    return Punch(transform, Property::Scale, amount, seconds, swings);
}

Tween Tweens::PunchRotation(Ref<Transform> transform, Vector3 angles, float seconds, int swings)
{
    return Punch(transform, Property::LocalRotation, angles, seconds, swings);
}

Tween Tweens::Shake(Ref<Object> target, Property property, Axes strength, float seconds, int joltsPerSecond,
                    Fading fading)
{
    // Two steps are the least that hold a jolt between the rests at both ends. Half a second at 10
    // jolts per second gives 5 steps, with 4 jolts between them.
    const int count = std::max(2, static_cast<int>(seconds * static_cast<float>(joltsPerSecond)));
    // The jolts are drawn once and kept in the detour, so the rounds of a loop shake alike.
    auto detour = [jolts = DrawJolts(strength.values, count, fading), count](float t) {
        const float place = Clamp01(t) * static_cast<float>(count);
        // At t = 1 the place equals count, and the cap keeps index + 1 on the last entry. The
        // clamp above does the same for an ease that overshoots.
        const int index = std::min(static_cast<int>(place), count - 1);
        return Lerp(jolts[index], jolts[index + 1], place - static_cast<float>(index));
    };
    return Wobble(target, property, strength.mask, seconds, std::move(detour));
}

Tween Tweens::ShakePosition(Ref<Transform> transform, Axes strength, float seconds, int joltsPerSecond, Fading fading)
{
    return Shake(transform, Property::LocalPosition, strength, seconds, joltsPerSecond, fading);
}

Tween Tweens::ShakeRotation(Ref<Transform> transform, Axes strength, float seconds, int joltsPerSecond, Fading fading)
{
    return Shake(transform, Property::LocalRotation, strength, seconds, joltsPerSecond, fading);
}

Tween Tweens::Jump(Ref<Transform> transform, Vector3 worldPosition, float height, int jumps, float seconds)
{
    return Hop(AddProperty(transform, Property::Position, worldPosition, seconds), height, jumps);
}

Tween Tweens::JumpLocal(Ref<Transform> transform, Vector3 position, float height, int jumps, float seconds)
{
    return Hop(AddProperty(transform, Property::LocalPosition, position, seconds), height, jumps);
}

Sequence Tweens::NewSequence()
{
    return Sequence(&Service<Timelines>().Add<SequenceTimeline>());
}

Tween Tweens::Wait(float seconds)
{
    return Tween(&Service<Timelines>().Add<Timeline>(seconds));
}

void Tweens::KillAll(Ref<const Tracked> target)
{
    TellAll(target, &Timeline::Kill);
}

void Tweens::CompleteAll(Ref<const Tracked> target)
{
    TellAll(target, &Timeline::Complete);
}

void Tweens::PauseAll(Ref<const Tracked> target)
{
    TellAll(target, &Timeline::Pause);
}

void Tweens::PlayAll(Ref<const Tracked> target)
{
    TellAll(target, &Timeline::Play);
}

void Tweens::RewindAll(Ref<const Tracked> target)
{
    TellAll(target, &Timeline::Rewind);
}

void Tweens::RestartAll(Ref<const Tracked> target)
{
    TellAll(target, &Timeline::Restart);
}

bool Tweens::AnyPlaying(Ref<const Tracked> target)
{
    return std::ranges::any_of(Service<Timelines>().Of(target.GetHandle()),
                               [](const Ref<Timeline>& timeline) { return timeline->IsPlaying(); });
}

void Tweens::KillAllOnObject(Ref<SceneObject> object)
{
    if (!object)
        return;
    // Tweens of a component do not have the object as their target, so both kinds are killed, the
    // object's own last.
    for (const Ref<Component>& component : object->GetComponents<Component>())
        KillAll(component);
    KillAll(object);
}

void Tweens::Reserve(int tweens, int sequences)
{
    // Sequences lie in the same list as other tweens, so the two counts are added.
    Service<Timelines>().Reserve(tweens + sequences);
}

} // namespace engine
