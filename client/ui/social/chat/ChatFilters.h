#pragma once

#include "platform/messaging/Messaging.h"

#include <deque>
#include <mutex>

// What a received message passes through. Both are for any thread.

// The last messages of a channel, each of them once.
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

// Puts "****" in the place of listed words. A word is compared in lower case and with look-alikes folded, "h3ll0" as
// "heiio", so an entry matches only if it is written that way.
class ChatCensor {
public:
    struct WordLists {
        std::vector<std::string> whiteList;
        std::vector<std::string> blackList;
        // Parts of words.
        std::vector<std::string> subBlackList;
    };

    void SetWordLists(WordLists);
    std::string CensorMessage(std::string_view content) const;

private:
    std::string CensorWord(const std::string& word) const;

    mutable std::mutex m_lock;
    WordLists m_lists;
};
