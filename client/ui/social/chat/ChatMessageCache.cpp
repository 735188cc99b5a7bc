#include "client/ui/social/chat/ChatMessageCache.h"

#include <algorithm>

using platform::RealtimeMessage;

void ChatMessageCache::SetMaxSize(int64_t size)
{
    const std::scoped_lock lock(m_lock);
    m_maxSize = size;
}

bool ChatMessageCache::AddToMessageCache(const RealtimeMessage& message, int64_t nowEpoch)
{
    const std::scoped_lock lock(m_lock);
    if (std::ranges::count(m_messages, message.id, &RealtimeMessage::id) > 0)
        return false;
    m_messages.push_back(message);
    m_lastMessageReceivedEpoch = nowEpoch;
    if (std::ssize(m_messages) > m_maxSize)
        m_messages.pop_front();
    return true;
}

std::vector<RealtimeMessage> ChatMessageCache::GetCachedMessages() const
{
    const std::scoped_lock lock(m_lock);
    return {m_messages.begin(), m_messages.end()};
}

std::optional<int64_t> ChatMessageCache::LastMessageReceivedEpoch() const
{
    const std::scoped_lock lock(m_lock);
    return m_lastMessageReceivedEpoch;
}

void ChatMessageCache::ClearMessageCache()
{
    const std::scoped_lock lock(m_lock);
    m_messages.clear();
}

void ChatMessageCache::Reset()
{
    const std::scoped_lock lock(m_lock);
    m_messages.clear();
    m_lastMessageReceivedEpoch.reset();
}
