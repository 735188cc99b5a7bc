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

// The look of a speck whose material brings no picture.
struct SoftDot {
    static constexpr int kSide = 32;

    SoftDot()
    {
        const Vector2 center = texture->Size() / 2;
        for (int y = 0; y < kSide; ++y) {
            for (int x = 0; x < kSide; ++x) {
                const float distance = Distance(Vector2{x + 0.5f, y + 0.5f}, center);
                texture->SetPixel(x, y, Colors::kWhite.WithAlpha(InverseLerp(center.x, center.x / 2, distance)));
            }
        }
    }

    Ref<Texture> texture = CreateAsset<Texture>(kSide, kSide);
};

} // namespace

void Particles::Play(Reach reach)
{
    for (const Ref<Particles>& particles : Within(reach))
        if (particles->IsActiveAndEnabled() && !particles->m_emitting)
            particles->Begin();
}

void Particles::Stop(Reach reach)
{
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
    for (const Speck& speck : m_specks) {
        const Vector3 right = viewer.xAxis * (speck.size / 2);
        const Vector3 up = viewer.yAxis * (speck.size / 2);
        const Vector3 at = speck.position;
        const float opacity = speck.color.a * InverseLerp(speck.lifetime, speck.lifetime / 2, speck.age);
        m_quads.AddQuad({at - right - up, at - right + up, at + right + up, at + right - up},
                        speck.color.WithAlpha(opacity));
    }
    const bool hasPicture = SharedMaterial() && SharedMaterial()->MainTexture();
    return {.geometry = &m_quads, .texture = hasPicture ? Ref<Texture>() : Service<SoftDot>().texture};
}

void Particles::OnWake()
{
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
    m_roundTime = 0;
    m_owed = static_cast<float>(burst);
}

void Particles::MoveSpecks(float seconds)
{
    if (m_specks.empty())
        return;
    const float fall = gravity * GetTransform()->WorldScale().y * seconds;
    for (Speck& speck : m_specks) {
        speck.velocity.y -= fall;
        speck.position += speck.velocity * seconds;
        speck.age += seconds;
    }
    std::erase_if(m_specks, [](const Speck& speck) { return speck.age >= speck.lifetime; });
}

// The burst comes here and not in Play, because callers place and colour an effect in the lines after they start it.
void Particles::EmitFor(float seconds)
{
    m_owed += rate * seconds;
    const float whole = std::floor(m_owed);
    m_owed -= whole;
    Emit(static_cast<int>(Clamp(whole, 0.f, static_cast<float>(limit - Count()))));

    m_roundTime += seconds;
    if (!Stopwatch::Reaches(m_roundTime, duration))
        return;
    m_emitting = looping;
    m_roundTime = 0;
    m_owed += static_cast<float>(burst);
}

void Particles::Emit(int count)
{
    const Ref<Transform> transform = GetTransform();
    for (int i = 0; i < count; ++i) {
        const Vector3 position = transform->PointToWorld(StartPlace());
        const Vector3 velocity =
            transform->LocalToWorld().Direction(StartDirection()) * (speed * m_random.Between(0.5f, 1));
        m_specks.push_back({position, velocity, startColor, size * transform->WorldScale().y, lifetime});
    }
}

Vector3 Particles::StartPlace()
{
    const Vector3 fraction{m_random.Value(), m_random.Value(), m_random.Value()};
    const Vector3 inArea = area * fraction - area / 2;
    const Ref<RectTransform> rectangle = Owner()->GetRectTransform();
    return rectangle ? inArea + WithZ(rectangle->GetRect().PointAt(fraction.XY())) : inArea;
}

Vector3 Particles::StartDirection()
{
    const float forward = m_random.Between(std::cos(ToRadians(spread)), 1);
    const float aside = std::sqrt(std::max(0.f, 1 - forward * forward));
    return WithZ(Rotated({aside, 0}, m_random.Between(0, 360)), forward);
}

} // namespace engine
