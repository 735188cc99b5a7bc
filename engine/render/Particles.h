#pragma once

#include "engine/math/RandomGenerator.h"
#include "engine/render/Renderer.h"

namespace engine {

// Specks that fly off and fade, in game time. Their size and speed follow the object's scale, so under a canvas they
// are in its units. Switching it off ends them all.
class Particles : public Renderer {
public:
    enum class Reach { WithChildren, Self };

    // What is already emitting goes on undisturbed, and what is switched off does not start.
    void Play(Reach = Reach::WithChildren);
    // Those in the air fade out.
    void Stop(Reach = Reach::WithChildren);
    void Clear(Reach = Reach::WithChildren);

    bool IsEmitting() const { return m_emitting; }
    // Until the last one has faded.
    bool IsPlaying() const { return m_emitting || !m_specks.empty(); }
    int Count() const { return static_cast<int>(m_specks.size()); }

    Surface GetSurface(const Matrix& viewer) override;

    bool playOnEnable = false;
    bool looping = false;
    // Of one round of emitting, in seconds.
    float duration = 1;
    // How many come at the start of each round, and how many in each second.
    int burst = 0;
    float rate = 10;
    int limit = 300;

    // A speck keeps the values with which it started.
    Color startColor = Colors::kWhite;
    float lifetime = 1;
    float size = 0.1f;
    float speed = 1;
    // The greatest angle to the forward axis at which they leave; 180 is every direction.
    float spread = 180;
    // The box in which they start. An object with a rectangle adds that rectangle.
    Vector3 area;
    // Downward acceleration.
    float gravity = 0;

private:
    struct Speck {
        Vector3 position;
        Vector3 velocity;
        Color color;
        float size;
        float lifetime;
        float age = 0;
    };

    void OnWake() override;
    void OnEnable() override;
    void OnLateUpdate() override;
    void OnDisable() override;

    std::vector<Ref<Particles>> Within(Reach);
    void Begin();
    void MoveSpecks(float seconds);
    void EmitFor(float seconds);
    void Emit(int count);
    Vector3 StartPlace();
    Vector3 StartDirection();

    std::vector<Speck> m_specks;
    // Its own, so that an effect that is added or missing changes no other draw.
    RandomGenerator m_random;
    Geometry m_quads;
    float m_roundTime = 0;
    // The fraction of a speck that the rate has earned so far.
    float m_owed = 0;
    bool m_emitting = false;

    BOOST_DESCRIBE_CLASS(Particles, (Renderer),
                         (playOnEnable, looping, duration, burst, rate, limit, startColor, lifetime, size, speed,
                          spread, area, gravity),
                         (), ())
};

} // namespace engine
