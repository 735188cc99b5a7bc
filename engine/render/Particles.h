#pragma once

#include "engine/math/RandomGenerator.h"
#include "engine/render/Renderer.h"

namespace engine {

// Specks that fly off and fade, in game time. Their size and speed follow the object's scale, so under a canvas they
// are in its units. Switching it off ends them all.
class Particles : public Renderer {
public:
    enum class Reach { WithChildren, Self };
    // Unless the material brings a picture. A spark is drawn out along its flight.
    enum class Shape { Glow, Puff, Paper, Spark };
    BOOST_DESCRIBE_NESTED_ENUM(Shape, Glow, Puff, Paper, Spark)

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
    // From Play to the first round, in seconds.
    float delay = 0;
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
    // Each speck multiplies those four by one of these colours, and by factors from these ranges.
    std::vector<Color> colors;
    Vector2 lifetimeRange{1, 1};
    Vector2 sizeRange{1, 1};
    Vector2 speedRange{0.5f, 1};
    // Ranges of degrees in a second: about the line of sight, and over its own edge. What turns starts at any angle.
    Vector2 spin;
    Vector2 tumble;
    // The greatest angle to the forward axis at which they leave; 180 is every direction.
    float spread = 180;
    // The box in which they start. An object with a rectangle adds that rectangle.
    Vector3 area;
    // Downward acceleration.
    float gravity = 0;
    // How often in a second the air halves a speck's speed.
    float drag = 0;
    // The multiple of its size at which a speck ends.
    float growth = 1;
    Shape shape = Shape::Glow;

private:
    struct Turning {
        float AngleAt(float age) const { return start + rate * age; }

        float start = 0;
        float rate = 0;
    };

    struct Speck {
        Vector3 position;
        Vector3 velocity;
        Color color;
        float size;
        float lifetime;
        Turning spin;
        Turning tumble;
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
    void AddQuad(const Speck&, const Matrix& viewer);
    float AnyIn(Vector2 range) { return m_random.Between(range.x, range.y); }
    Turning StartTurning(Vector2 rates);
    Color StartColor();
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
                         (playOnEnable, looping, delay, duration, burst, rate, limit, startColor, lifetime, size, speed,
                          colors, lifetimeRange, sizeRange, speedRange, spin, tumble, spread, area, gravity, drag,
                          growth, shape),
                         (), ())
};

} // namespace engine
