#include "platform/wire/Reliability.h"

namespace platform {

bool ReceivedSet::Accept(const Packet& packet)
{
    // The checksum does not cover the reliable flag. A move that lost the flag on its way is sent again all the same,
    // so moves count whatever they say. Control messages do no harm twice.
    if (!packet.Reliable && packet.IsControlMessage())
        return true;
    if (!m_ids.insert(packet.Header.SeqID).second)
        return false;

    m_oldestFirst.push_back(packet.Header.SeqID);
    if (m_oldestFirst.size() > kCapacity) {
        m_ids.erase(m_oldestFirst.front());
        m_oldestFirst.pop_front();
    }
    return true;
}

} // namespace platform
