#pragma once

#include "engine/physics/Contact.h"
#include "engine/physics/FlightPath.h"

#include <optional>
#include <span>
#include <vector>

namespace engine {

// The module's own service: it knows the enabled bodies and colliders and runs the physics step.
// A notice may switch or destroy anything, so a step works on a picture of the colliders taken at its start.
class World {
public:
    World();

    void Add(Body&);
    void Remove(Body&);
    void Add(Collider&);
    void Remove(Collider&);

    Ref<Body> BodyOf(const Collider&) const;
    std::span<const Ref<Collider>> Colliders() const { return m_colliders; }

private:
    // A collider as this step sees it.
    struct Piece {
        // Emptied when the collider is switched off.
        Ref<Collider> collider;
        Ref<Body> body;
        RoundedBox shape;
        int layer;
        bool isFlat;
        bool isTrigger;
        // A ball caught between two solids is pushed out of each only once a step.
        bool hasPushedBall = false;
    };

    // Two colliders that touch.
    struct Pair {
        Ref<Collider> mover;
        Ref<Collider> other;
        bool isTrigger;
        bool isNew = true;
        // One of them was switched between solid and trigger: the pair only waits until they are apart.
        bool isSilent = false;
    };

    struct Meeting {
        PathTick tick;
        Piece* other;
    };

    enum class Phase { Enter, Stay, Exit };

    void Step();
    void TakePicture();
    void ReviewPairs();

    void Fly(const Ref<Body>&);
    std::optional<Meeting> NextMeeting(const Piece& ball, PathTick until);
    std::optional<PathTick> NextChange(const Piece& ball, const FlightPath&, const Piece& other, PathTick until);
    void Meet(const Piece& ball, Piece& other);
    static FlightPath PathOf(const Piece& ball);

    void TestOverlaps(const Piece& mover);
    void TellStays();
    void DropUnsupportedBodies();

    void Begin(const Piece& mover, const Piece& other, Vector3 approach);
    void End(const Pair&);
    void Tell(const Pair&, Phase, Vector3 approach) const;

    static bool MayMeet(const Piece&, const Piece&);
    static bool IsBallOf(const Piece&, const Body&);
    static bool IsSwept(const Piece&);
    Piece* FindPiece(const Ref<Collider>&);
    Pair* FindPair(const Ref<Collider>&, const Ref<Collider>&);

    // In the order of enabling, which settles ties.
    std::vector<Ref<Body>> m_bodies;
    std::vector<Ref<Collider>> m_colliders;
    std::vector<Piece> m_pieces;
    std::vector<Pair> m_pairs;
};

} // namespace engine
