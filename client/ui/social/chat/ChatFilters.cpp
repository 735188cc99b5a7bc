/*
 * Holds the recent chat messages and stars out listed words. The cache takes a message once, by
 * its id, drops the oldest when it is over its maximum and remembers when it last took one. The
 * censor looks up a normalised copy of each word. Both guard their state with a lock of their own,
 * so that different threads can use them.
 */
#include "client/ui/social/chat/ChatFilters.h"

#include "client/Prelude.h"
#include "engine/base/Strings.h"

#include <algorithm>

using platform::RealtimeMessage;

namespace {

constexpr std::pair<std::string_view, char> kLookAlikes[] = {{"1!l|", 'i'}, {"z$5", 's'}, {"(", 'c'}, {"^@4", 'a'},
                                                             {"3", 'e'},    {"7+", 't'},  {"#", 'h'}, {"0", 'o'}};

std::string Normalised(std::string_view word)
{
    std::string plain = ToLower(word);
    // No replacement letter is itself a look-alike, so the order of the table does not matter:
    // "7h3" becomes "the".
    for (char& character : plain)
        for (const auto& [lookAlikes, letter] : kLookAlikes)
            if (lookAlikes.find(character) != std::string_view::npos)
                character = letter;
    return plain;
}

} // namespace

void ChatMessageCache::SetMaxSize(int64_t size)
{
    const std::scoped_lock lock(m_lock);
    m_maxSize = size;
}

bool ChatMessageCache::AddToMessageCache(const RealtimeMessage& message, int64_t nowEpoch)
{
    const std::scoped_lock lock(m_lock);
    // A repeat changes neither the order nor the time of the last receipt.
    if (std::ranges::count(m_messages, message.id, &RealtimeMessage::id) > 0)
        return false;
    m_messages.push_back(message);
    m_lastMessageReceivedEpoch = nowEpoch;
    // With a maximum of 3, a fourth message pushes out the first. With 0 nothing stays, yet the
    // time above is kept.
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
    // The time of the last receipt stays, unlike in Reset, so a rewind can still be worked out
    // from it.
    m_messages.clear();
}

void ChatMessageCache::Reset()
{
    const std::scoped_lock lock(m_lock);
    m_messages.clear();
    m_lastMessageReceivedEpoch.reset();
}

void ChatCensor::SetWordLists(WordLists lists)
{
    const std::scoped_lock lock(m_lock);
    m_lists = std::move(lists);
}

std::string ChatCensor::CensorMessage(std::string_view content) const
{
    std::vector<std::string> words = Split(content, " ");
    for (std::string& word : words)
        word = CensorWord(word);
    return Join(words, " ");
}

std::string ChatCensor::CensorWord(const std::string& word) const
{
    const std::string plain = Normalised(word);
    const auto isPart = [&](const std::string& part) { return ContainsText(plain, part); };
    const std::scoped_lock lock(m_lock);
    // Checked first, so an entry here overrules both the black list and the parts.
    if (std::ranges::count(m_lists.whiteList, plain) > 0)
        return word;
    const bool isListed =
        std::ranges::count(m_lists.blackList, plain) > 0 || std::ranges::any_of(m_lists.subBlackList, isPart);
    return isListed ? "****" : word;
}
