#pragma once

#include "engine/math/Rect.h"

#include <cstddef>
#include <vector>

namespace engine {

// Finds where a picture differs from the one before it. So a menu that stands still is not drawn again, and a small
// thing that moves costs only its own place.
class Changes {
public:
    // Back to front, each thing that the new picture shows: a hash of all that decides its pixels, and where they are.
    void Add(size_t content, const Rect& bounds) { m_next.push_back({content, bounds}); }
    // Ends the new picture. The areas do not overlap.
    std::vector<Rect> TakeAreas();
    // Somebody has drawn over the picture, so the next one differs everywhere.
    void Forget() { m_shown.clear(); }

private:
    struct Thing {
        size_t content;
        Rect bounds;

        bool operator==(const Thing&) const = default;
    };

    std::vector<Thing> m_shown;
    std::vector<Thing> m_next;
};

} // namespace engine
