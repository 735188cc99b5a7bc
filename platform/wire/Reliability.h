#pragma once

#include "engine/base/TimeSpan.h"
#include "platform/wire/Datagram.h"

#include <deque>
#include <map>
#include <unordered_set>

// What both ends of a stream keep, so that each reliable message is handed over once.
namespace platform {

constexpr auto kResendInterval = engine::TimeSpan::FromTicks(engine::TimeSpan::kTicksPerSecond);

// The datagrams that are sent again until they are acknowledged, by sequence id.
using PendingTable = std::map<int32_t, engine::Bytes>;

class ReceivedSet {
public:
    // Far more than a match sends. Only a flood makes it forget the oldest.
    static constexpr size_t kCapacity = 16 * 1024;

    // False for a duplicate.
    bool Accept(const Packet&);

private:
    std::unordered_set<int32_t> m_ids;
    std::deque<int32_t> m_oldestFirst;
};

} // namespace platform
