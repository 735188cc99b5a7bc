#include "engine/physics/World.h"

#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Listeners.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// Two that touch are apart only beyond this gap, so rounding never ends a contact and begins it again.
constexpr float kSkin = 0.01f;
// A ball that is wedged in, or that an action keeps throwing back at a solid, loses the rest of its step.
constexpr int kMostMeetingsInAStep = 128;

struct Notice {
    void (ContactListener::*hook)(const Contact&);
    Event<const Contact&> Collider::* event;
};

// By phase.
constexpr Notice kTriggerNotices[] = {
    {&ContactListener::OnTriggerEnter, &Collider::onTriggerEnter},
    {&ContactListener::OnTriggerStay, &Collider::onTriggerStay},
    {&ContactListener::OnTriggerExit, &Collider::onTriggerExit},
};
constexpr Notice kCollisionNotices[] = {
    {&ContactListener::OnCollisionEnter, &Collider::onCollisionEnter},
    {&ContactListener::OnCollisionStay, &Collider::onCollisionStay},
    {&ContactListener::OnCollisionExit, &Collider::onCollisionExit},
};

void Deliver(const Notice& notice, const Contact& contact, const Ref<Body>& ownBody)
{
    const auto bothExist = [&] { return contact.own && contact.other; };
    const auto tell = [&](ContactListener& listener) { (listener.*notice.hook)(contact); };
    if (bothExist())
        TellListeners<ContactListener>(contact.own->Owner(), tell);
    if (bothExist() && ownBody && ownBody->Owner() != contact.own->Owner())
        TellListeners<ContactListener>(ownBody->Owner(), tell);
    if (bothExist())
        ((*contact.own).*notice.event).CallGuarded(contact);
}

// How fast the one moves against the other.
Vector3 Approach(const Ref<Collider>& mover, const Ref<Collider>& other)
{
    const auto velocityOf = [](const Ref<Body>& body) { return body ? body->Velocity() : Vector3(); };
    return velocityOf(mover->GetBody()) - velocityOf(other->GetBody());
}

} // namespace

World::World()
{
    Engine::Current().Join(FrameStep::Physics, [this] { Step(); });
}

void World::Add(Body& body)
{
    m_bodies.push_back(&body);
}

void World::Remove(Body& body)
{
    std::erase(m_bodies, &body);
}

void World::Add(Collider& collider)
{
    m_colliders.push_back(&collider);
}

void World::Remove(Collider& collider)
{
    std::erase(m_colliders, &collider);
    std::erase_if(m_pairs, [&](const Pair& pair) { return pair.mover == &collider || pair.other == &collider; });
    if (Piece* piece = FindPiece(&collider))
        piece->collider = {};
}

Ref<Body> World::BodyOf(const Collider& collider) const
{
    for (Ref<SceneObject> object = collider.Owner(); object; object = object->Parent())
        for (const Ref<Body>& body : m_bodies)
            if (body->Owner() == object && body->IsFlat() == collider.IsFlat())
                return body;
    return {};
}

void World::Step()
{
    TakePicture();
    ReviewPairs();
    for (const Ref<Body>& body : std::vector(m_bodies))
        Fly(body);

    for (Piece& piece : m_pieces)
        if (piece.collider && piece.body)
            piece.shape = piece.collider->WorldShape();
    for (const Piece& piece : m_pieces)
        if (piece.body && !IsSwept(piece))
            TestOverlaps(piece);

    TellStays();
    DropUnsupportedBodies();
}

void World::TakePicture()
{
    m_pieces.clear();
    if (m_bodies.empty())
        return;
    for (const Ref<Collider>& collider : m_colliders)
        m_pieces.push_back({collider, BodyOf(*collider), collider->WorldShape(), collider->Owner()->layer,
                            collider->IsFlat(), collider->isTrigger});
}

void World::ReviewPairs()
{
    std::erase_if(m_pairs, [this](const Pair& pair) {
        const Piece* mover = FindPiece(pair.mover);
        const Piece* other = FindPiece(pair.other);
        return !mover || !other || !MayMeet(*mover, *other);
    });
    for (Pair& pair : m_pairs) {
        pair.isNew = false;
        pair.isSilent |= pair.isTrigger != (pair.mover->isTrigger || pair.other->isTrigger);
    }
}

// From meeting to meeting. After each the body is asked anew, since the notices may have stopped, moved or turned it.
void World::Fly(const Ref<Body>& body)
{
    const auto ball =
        std::ranges::find_if(m_pieces, [&](const Piece& piece) { return body && IsBallOf(piece, *body); });
    PathTick left = std::llround(static_cast<double>(Clock::RunningPhysicsStep()) * kPathTicksPerSecond);

    for (int meetings = 0; body && meetings < kMostMeetingsInAStep; ++meetings) {
        body->NoticeJump();
        if (!body->IsFlying())
            return;
        const PathTick end = body->m_tick + left;
        const std::optional<Meeting> next = ball != m_pieces.end() ? NextMeeting(*ball, end) : std::nullopt;
        body->FlyTo(next ? next->tick : end);
        if (!next)
            return;
        left = end - next->tick;
        Meet(*ball, *next->other);
    }
}

std::optional<World::Meeting> World::NextMeeting(const Piece& ball, PathTick until)
{
    if (!ball.collider)
        return std::nullopt;
    const FlightPath path = PathOf(ball);
    std::optional<Meeting> first;
    for (Piece& other : m_pieces) {
        const auto tick = MayMeet(ball, other) ? NextChange(ball, path, other, until) : std::nullopt;
        if (tick && (!first || *tick < first->tick))
            first = {*tick, &other};
    }
    return first;
}

// When the contact of the two begins or ends.
std::optional<PathTick> World::NextChange(const Piece& ball, const FlightPath& path, const Piece& other, PathTick until)
{
    const PathTick now = ball.body->m_tick;
    const RoundedBox shape = other.shape.Grown(ball.shape.radius);
    if (const Pair* pair = FindPair(ball.collider, other.collider))
        return pair->isTrigger || pair->isSilent ? path.FirstOutside(shape.Grown(kSkin), now, until) : now;

    const std::optional<PathTick> inside = path.FirstInside(shape, now, until);
    if (!inside || ball.isTrigger || other.isTrigger)
        return inside;
    if (*inside > now)
        return *inside - 1;
    return other.hasPushedBall ? std::nullopt : inside;
}

void World::Meet(const Piece& ball, Piece& other)
{
    if (const Pair* pair = FindPair(ball.collider, other.collider))
        return End(*pair);

    const Vector3 approach = Approach(ball.collider, other.collider);
    if (!ball.isTrigger && !other.isTrigger) {
        const RoundedBox::Gap gap =
            other.shape.Grown(ball.shape.radius).GapTo(PathOf(ball).PositionAt(ball.body->m_tick));
        other.hasPushedBall |= gap.distance <= 0;
        ball.body->BounceOff(gap, other.collider->bounciness);
    }
    Begin(ball, other, approach);
}

// That of the ball's centre.
FlightPath World::PathOf(const Piece& ball)
{
    FlightPath path = ball.body->m_path;
    path.origin = path.origin + PreciseVector::Of(ball.collider->CenterOffset());
    return path;
}

void World::TestOverlaps(const Piece& mover)
{
    for (const Piece& other : m_pieces) {
        if (!MayMeet(mover, other) || IsSwept(other))
            continue;
        const Pair* pair = FindPair(mover.collider, other.collider);
        const bool touches = mover.shape.Overlaps(other.shape.Grown(pair ? kSkin : 0));
        if (touches && !pair)
            Begin(mover, other, Approach(mover.collider, other.collider));
        else if (!touches && pair)
            End(*pair);
    }
}

void World::TellStays()
{
    for (const Pair& pair : std::vector(m_pairs))
        if (!pair.isNew && FindPair(pair.mover, pair.other))
            Tell(pair, Phase::Stay, Approach(pair.mover, pair.other));
}

void World::DropUnsupportedBodies()
{
    for (const Ref<Body>& body : m_bodies)
        body->m_atRest = body->m_atRest && std::ranges::any_of(m_pairs, [&](const Pair& pair) {
                             return !pair.isTrigger && !pair.isSilent &&
                                    (BodyOf(*pair.mover) == body || BodyOf(*pair.other) == body);
                         });
}

void World::Begin(const Piece& mover, const Piece& other, Vector3 approach)
{
    const Pair pair{mover.collider, other.collider, mover.isTrigger || other.isTrigger};
    m_pairs.push_back(pair);
    Tell(pair, Phase::Enter, approach);
}

void World::End(const Pair& listed)
{
    const Pair pair = listed;
    m_pairs.erase(m_pairs.begin() + (&listed - m_pairs.data()));
    Tell(pair, Phase::Exit, Approach(pair.mover, pair.other));
}

void World::Tell(const Pair& pair, Phase phase, Vector3 approach) const
{
    if (pair.isSilent)
        return;
    const Notice& notice = (pair.isTrigger ? kTriggerNotices : kCollisionNotices)[static_cast<size_t>(phase)];
    const Ref<Body> moverBody = BodyOf(*pair.mover);
    const Ref<Body> otherBody = BodyOf(*pair.other);
    Deliver(notice, {pair.other, pair.mover, moverBody, approach}, otherBody);
    Deliver(notice, {pair.mover, pair.other, otherBody, -approach}, moverBody);
}

// Bodies that differ also means that there is at least one.
bool World::MayMeet(const Piece& a, const Piece& b)
{
    return a.collider && b.collider && a.body != b.body && a.isFlat == b.isFlat &&
           Physics::LayersMeet(a.layer, b.layer);
}

bool World::IsBallOf(const Piece& piece, const Body& body)
{
    return piece.collider && piece.body == &body && piece.shape.IsBall() && piece.collider->Owner() == body.Owner();
}

bool World::IsSwept(const Piece& piece)
{
    return piece.body && piece.body->IsFlying() && IsBallOf(piece, *piece.body);
}

World::Piece* World::FindPiece(const Ref<Collider>& collider)
{
    const auto piece = std::ranges::find(m_pieces, collider, &Piece::collider);
    return piece != m_pieces.end() ? &*piece : nullptr;
}

World::Pair* World::FindPair(const Ref<Collider>& a, const Ref<Collider>& b)
{
    const auto pair = std::ranges::find_if(m_pairs, [&](const Pair& each) {
        return (each.mover == a && each.other == b) || (each.mover == b && each.other == a);
    });
    return pair != m_pairs.end() ? &*pair : nullptr;
}

} // namespace engine
