#pragma once

#include "platform/messaging/Messaging.h"

#include <deque>

namespace platform {

// The recent messages of all channels, in the order of their publishing. The oldest give way.
class ChannelLog {
public:
    static constexpr int kMaxPerChannel = 200;
    static constexpr int kMaxInAll = 600;

    // One line for each message, so that a damaged line costs only itself.
    static ChannelLog FromText(std::string_view);
    std::string ToText() const;

    void Append(const std::string& channel, RealtimeMessage, engine::DateTime now);

    // A serial is a place in the log, which stays right while old messages go.
    int64_t NextSerial() const { return m_entries.empty() ? 1 : m_entries.back().serial + 1; }
    int64_t FirstSerialSince(engine::DateTime) const;
    // Oldest first.
    std::vector<RealtimeMessage> Read(const std::string& channel, int64_t firstSerial = 0) const;

private:
    struct Entry {
        int64_t serial = 0;
        std::string channel;
        engine::DateTime published;
        RealtimeMessage message;
    };

    std::deque<Entry> m_entries;
};

} // namespace platform
