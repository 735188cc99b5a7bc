/*
 * Moves specks through the air and turns them into quads that face the viewer. Each late update
 * first moves and ages the specks in flight, then emits new ones, so a new speck keeps its start
 * place until the next update. Beginning only sets the round's clock and what is owed. m_owed
 * carries bursts and fractions of specks from frame to frame. GetSurface rebuilds the quads for
 * the viewer it is given.
 */
#include "engine/render/Particles.h"

#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(Particles);

namespace {

struct Seeds {
    int32_t next = 1;
};

// A spark is as long as its way in this time.
constexpr float kSparkSeconds = 0.09f;
constexpr float kPaperWidth = 0.6f;

// White, and solid out to that share of its radius.
Ref<Texture> MakeDot(float solid)
{
    constexpr int kSide = 64;
    const Ref<Texture> texture = CreateAsset<Texture>(kSide, kSide);
    const Vector2 center = texture->Size() / 2;
    for (int y = 0; y < kSide; ++y) {
        for (int x = 0; x < kSide; ++x) {
            const float distance = Distance(Vector2{x + 0.5f, y + 0.5f}, center);
            // Distance counts from the middle of each pixel. With solid at 0.5 the alpha is 1 up
            // to 16 pixels from the center, 0.5 at 24 and 0 at 32.
            texture->SetPixel(x, y, Colors::kWhite.WithAlpha(InverseLerp(center.x, center.x * solid, distance)));
        }
    }
    return texture;
}

struct Dots {
    Ref<Texture> soft = MakeDot(0.5f);
    Ref<Texture> crisp = MakeDot(0.9f);
};

Ref<Texture> PictureOf(Particles::Shape shape)
{
    if (shape == Particles::Shape::Paper)
        return {};
    return shape == Particles::Shape::Glow ? Service<Dots>().soft : Service<Dots>().crisp;
}

} // namespace

void Particles::Play(Reach reach)
{
    for (const Ref<Particles>& particles : Within(reach))
        if (particles->IsActiveAndEnabled() && !particles->m_emitting)
            particles->Begin();
}

void Particles::Stop(Reach reach)
{
    // Only the emitting ends; MoveSpecks still runs in each late update, until the last speck has
    // aged out.
    for (const Ref<Particles>& particles : Within(reach))
        particles->m_emitting = false;
}

void Particles::Clear(Reach reach)
{
    for (const Ref<Particles>& particles : Within(reach))
        particles->m_specks.clear();
}

Surface Particles::GetSurface(const Matrix& viewer)
{
    if (m_specks.empty())
        return {};

    m_quads.Clear();
    for (const Speck& speck : m_specks)
        AddQuad(speck, viewer);
    const bool hasPicture = SharedMaterial() && SharedMaterial()->MainTexture();
    return {.geometry = &m_quads, .texture = hasPicture ? Ref<Texture>() : PictureOf(shape)};
}

void Particles::AddQuad(const Speck& speck, const Matrix& viewer)
{
    // Halfway through its life, a speck of size 0.1 with a growth of 3 is twice as large, so its
    // radius is 0.1.
    const float radius = speck.size * Lerp(1, growth, speck.age / speck.lifetime) / 2;
    // The cosine squeezes the height to nothing at 90 degrees and turns it over beyond that, which
    // looks like a sheet tumbling.
    Vector2 half{radius * (shape == Shape::Paper ? kPaperWidth : 1),
                 radius * std::cos(ToRadians(speck.tumble.AngleAt(speck.age)))};
    float angle = speck.spin.AngleAt(speck.age);
    if (shape == Shape::Spark) {
        const Vector2 flight{Dot(speck.velocity, viewer.xAxis), Dot(speck.velocity, viewer.yAxis)};
        // Only motion across the view counts. At 10 units a second each half grows by 0.45, and
        // the whole spark by 0.9.
        half.x += flight.Length() * kSparkSeconds / 2;
        angle = SignedAngle(Vector2{1, 0}, flight);
    }

    const Vector3 right = viewer.Direction(WithZ(Rotated({half.x, 0}, angle)));
    const Vector3 up = viewer.Direction(WithZ(Rotated({0, half.y}, angle)));
    const Vector3 at = speck.position;
    // Full opacity lasts for half the lifetime. With a lifetime of 2, a speck is at half its
    // opacity at age 1.5.
    const float opacity = speck.color.a * InverseLerp(speck.lifetime, speck.lifetime / 2, speck.age);
    m_quads.AddQuad({at - right - up, at - right + up, at + right + up, at + right - up},
                    speck.color.WithAlpha(opacity));
}

void Particles::OnWake()
{
    // Seeds go out in the order of waking, so the same order gives the same effects in each run.
    m_random = RandomGenerator(Service<Seeds>().next++);
}

void Particles::OnEnable()
{
    if (playOnEnable)
        Begin();
}

void Particles::OnLateUpdate()
{
    MoveSpecks(Clock::FrameTime());
    if (m_emitting)
        EmitFor(Clock::FrameTime());
}

void Particles::OnDisable()
{
    m_emitting = false;
    m_specks.clear();
}

std::vector<Ref<Particles>> Particles::Within(Reach reach)
{
    if (reach == Reach::Self)
        return {this};
    return Owner()->GetComponentsInChildren<Particles>(Inactive::Include);
}

void Particles::Begin()
{
    m_emitting = true;
    // The delay is time below zero, during which EmitFor returns early. Setting m_owed also drops
    // what an earlier run left over.
    m_roundTime = -delay;
    m_owed = static_cast<float>(burst);
}

void Particles::MoveSpecks(float seconds)
{
    if (m_specks.empty())
        return;
    const float fall = gravity * GetTransform()->WorldScale().y * seconds;
    // The exponent makes the loss independent of the frame rate: with a drag of 2, half a second
    // halves the speed however many frames it takes.
    const float kept = std::exp2(-drag * seconds);
    for (Speck& speck : m_specks) {
        speck.velocity *= kept;
        speck.velocity.y -= fall;
        speck.position += speck.velocity * seconds;
        speck.age += seconds;
    }
    std::erase_if(m_specks, [](const Speck& speck) { return speck.age >= speck.lifetime; });
}

// The burst comes here and not in Play, because callers place and colour an effect in the lines after they start it.
void Particles::EmitFor(float seconds)
{
    m_roundTime += seconds;
    if (m_roundTime < 0)
        return;

    m_owed += rate * seconds;
    const float whole = std::floor(m_owed);
    // Only the fraction stays owed. At 10 a second and frames of 0.016 seconds, the seventh frame
    // reaches 1.12, emits one and keeps 0.12. Specks that the limit holds back are lost, not
    // postponed.
    m_owed -= whole;
    Emit(static_cast<int>(Clamp(whole, 0.f, static_cast<float>(limit - Count()))));

    if (!Stopwatch::Reaches(m_roundTime, duration))
        return;
    m_emitting = looping;
    // The next round starts at zero and not at -delay, so the delay comes once. Its burst waits
    // for the next update; if nothing loops, Begin overwrites it.
    m_roundTime = 0;
    m_owed += static_cast<float>(burst);
}

void Particles::Emit(int count)
{
    const Ref<Transform> transform = GetTransform();
    for (int i = 0; i < count; ++i) {
        // Braced values are evaluated in order, so the random draws follow the order of these
        // fields, and moving one changes the look of every effect.
        m_specks.push_back({
            .position = transform->PointToWorld(StartPlace()),
            .velocity = transform->LocalToWorld().Direction(StartDirection()),
            .color = StartColor(),
            .size = size * AnyIn(sizeRange) * transform->WorldScale().y,
            .lifetime = lifetime * AnyIn(lifetimeRange),
            .spin = StartTurning(spin),
            .tumble = StartTurning(tumble),
        });
        m_specks.back().velocity *= speed * AnyIn(speedRange);
    }
}

Particles::Turning Particles::StartTurning(Vector2 rates)
{
    // Without rates it stays upright and draws no random number.
    return rates == Vector2{} ? Turning{} : Turning{m_random.Between(0, 360), AnyIn(rates)};
}

Color Particles::StartColor()
{
    return colors.empty() ? startColor : startColor * colors[m_random.Integer(0, static_cast<int>(colors.size()))];
}

Vector3 Particles::StartPlace()
{
    const Vector3 fraction{m_random.Value(), m_random.Value(), m_random.Value()};
    const Vector3 inArea = area * fraction - area / 2;
    const Ref<RectTransform> rectangle = Owner()->GetRectTransform();
    // The same fraction picks the point in the area and in the rectangle, so a speck at an edge of
    // one is at that edge of the other.
    return rectangle ? inArea + WithZ(rectangle->GetRect().PointAt(fraction.XY())) : inArea;
}

Vector3 Particles::StartDirection()
{
    // Drawing the cosine instead of the angle spreads directions evenly over the sphere; even
    // angles would crowd around the axis. A spread of 90 draws from 0 to 1, the front half.
    const float forward = m_random.Between(std::cos(ToRadians(spread)), 1);
    // Rounding could push the difference just below zero, and its root would not be a number.
    const float aside = std::sqrt(std::max(0.f, 1 - forward * forward));
    return WithZ(Rotated({aside, 0}, m_random.Between(0, 360)), forward);
}

} // namespace engine
