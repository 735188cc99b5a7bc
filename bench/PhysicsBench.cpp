/*
 * Times the physics of a ball that flies through a field of boxes and capsules, by the single
 * frame and by the minute. BuildField puts the field together from single volumes and from pieces
 * made of four, and then adds a ball with a Body and a Batter. The Batter sends the ball off again
 * and again, so the load does not die down. The Engine has to exist before the field is built.
 */
#include "bench/BenchEngine.h"
#include "engine/core/Transform.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

// The size is given by the object's scale, not by the volume. An empty parent puts the object at
// the top of the scene, as with the ball.
template<class Volume>
Ref<Volume> AddVolume(Ref<SceneObject> parent, Vector3 position, Vector3 scale, bool isTrigger)
{
    const Ref<SceneObject> object = SceneObject::Create("Volume", parent);
    object->GetTransform()->SetLocalPosition(position);
    object->GetTransform()->SetLocalScale(scale);
    const Ref<Volume> volume = object->AddComponent<Volume>();
    volume->isTrigger = isTrigger;
    return volume;
}

// A door or a ramp, with its three moment volumes.
Ref<Transform> AddFieldPiece(Ref<SceneObject> field, Vector3 position, bool isTrigger)
{
    const Ref<SceneObject> piece = SceneObject::Create("Piece", field);
    piece->GetTransform()->SetLocalPosition(position);
    AddVolume<BoxVolume>(piece, {}, {2, 3, 0.2f}, isTrigger);
    // Together they are as wide as the piece, without a gap: 0.2 at each side and 1.6 in the
    // middle, from -1 to 1. They are triggers even where the piece itself is solid.
    for (const float x : {-0.9f, 0.f, 0.9f})
        AddVolume<BoxVolume>(piece, {x, 0, -1}, {x == 0 ? 1.6f : 0.2f, 3, 2}, true);
    return piece->GetTransform();
}

// Hits the ball at another door every second, so that it is always in flight.
struct Batter : Component {
    void OnStart() override
    {
        CallRepeatedly(0, 1, [this] {
            GetComponent<Body>()->SetPosition({0, 1, 0});
            // The sideways speed runs through -7, -5 and so on up to 7 and then starts over: hit 9
            // leaves a remainder of 1 and gives -5.
            GetComponent<Body>()->SetVelocity({static_cast<float>(hits++ % 8 * 2 - 7), 4, 25});
        });
    }

    int hits = 0;
};

void BuildField()
{
    const Ref<SceneObject> field = SceneObject::Create("Field");
    // One unit thick and centred at -0.5, so that its top lies at height 0.
    AddVolume<BoxVolume>(field, {0, -0.5f, 0}, {200, 1, 200}, false);
    // Centres from -7 to 7, two apart and each two wide, make an unbroken row from -8 to 8.
    for (float door = 0; door < 8; ++door)
        AddFieldPiece(field, {door * 2 - 7, 1.5f, 20}, true);
    for (float fielder = 0; fielder < 7; ++fielder)
        AddVolume<CapsuleVolume>(field, {fielder * 2 - 6, 1, 14}, {1, 1, 1}, true);
    for (float ramp = 0; ramp < 3; ++ramp)
        AddFieldPiece(field, {ramp * 3 - 3, 0.5f, 10}, false)->SetLocalEulerAngles({60, 0, 0});

    const Ref<SceneObject> ball = AddVolume<SphereVolume>({}, {0, 1, 0}, {0.2f, 0.2f, 0.2f}, false)->Owner();
    ball->AddComponent<Body>();
    // Batter looks up the Body at every hit, so the ball must have one before the first.
    ball->AddComponent<Batter>();
}

void FrameOfABallInFlight(benchmark::State& state)
{
    Engine engine(BenchSettings());
    BuildField();
    for (auto _ : state)
        engine.Frame();
    state.SetLabel("goal 50 us");
}
BENCHMARK(FrameOfABallInFlight)->Unit(benchmark::kMicrosecond);

void MinuteOfABallInFlight(benchmark::State& state)
{
    Engine engine(BenchSettings());
    BuildField();
    // 3600 frames are a minute at 60 frames a second. Each iteration covers many flights, so it
    // evens out cheap and costly moments.
    for (auto _ : state)
        for (int frame = 0; frame < 60 * 60; ++frame)
            engine.Frame();
    state.SetLabel("goal 100 ms");
}
BENCHMARK(MinuteOfABallInFlight)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace engine
