#include "engine/base/Ref.h"

#include "engine/base/Error.h"
#include "engine/base/LiveObjects.h"
#include "engine/base/TypeName.h"

#include <limits>
#include <vector>

namespace engine {

namespace {

struct Slots {
    std::vector<int32_t> ids;
    std::vector<uint32_t> free;
    int32_t lastId = 0;
};

// Never destroyed: static references and tracked statics may be used until the process is gone.
Slots& TheSlots()
{
    static Slots& slots = *new Slots;
    return slots;
}

} // namespace

Tracked::Tracked()
{
    Slots& slots = TheSlots();
    if (slots.lastId == std::numeric_limits<int32_t>::max())
        throw Error("All instance ids are used up");

    if (slots.free.empty()) {
        slots.free.push_back(static_cast<uint32_t>(slots.ids.size()));
        slots.ids.push_back(0);
        Handle::s_idBySlot = slots.ids.data();
    }
    m_handle = {slots.free.back(), ++slots.lastId};
    slots.free.pop_back();
    slots.ids[m_handle.slot] = m_handle.id;
}

void Tracked::Expire()
{
    if (!IsAlive())
        return;
    TheSlots().ids[m_handle.slot] = 0;
    TheSlots().free.push_back(m_handle.slot);
}

size_t CountLiveObjects()
{
    return TheSlots().ids.size() - TheSlots().free.size();
}

void ThrowMissingReference(const std::type_info& pointerType, bool wasDestroyed)
{
    std::string name = TypeName(pointerType);
    name.pop_back();
    throw MissingReferenceError(wasDestroyed ? "The " + name + " has been destroyed but is still used"
                                             : "A reference to " + name + " is used but not set");
}

} // namespace engine
