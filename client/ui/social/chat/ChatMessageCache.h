#pragma once

#include "platform/messaging/Messaging.h"

#include <deque>
#include <mutex>

// The last messages of a channel, each of them once. For any thread.
class ChatMessageCache {
public:
    void SetMaxSize(int64_t);
    // False for an id that it holds already.
    bool AddToMessageCache(const platform::RealtimeMessage&, int64_t nowEpoch);
    // Oldest first.
    std::vector<platform::RealtimeMessage> GetCachedMessages() const;
    // None until a message has been added.
    std::optional<int64_t> LastMessageReceivedEpoch() const;
    bool MessageCacheExists() const { return LastMessageReceivedEpoch().has_value(); }
    // Keeps the time of the last message.
    void ClearMessageCache();
    void Reset();

private:
    mutable std::mutex m_lock;
    std::deque<platform::RealtimeMessage> m_messages;
    int64_t m_maxSize = 0;
    std::optional<int64_t> m_lastMessageReceivedEpoch;
};
