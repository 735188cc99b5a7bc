#include "engine/physics/Contact.h"

#include "engine/physics/Collider.h"

namespace engine {

// An earlier listener may have destroyed one of the two.
bool Contact::IsFlat() const
{
    return own ? own->IsFlat() : other && other->IsFlat();
}

} // namespace engine
