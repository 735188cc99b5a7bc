/*
 * Cuts a message at spaces, looks up a normalised copy of each word in the lists and joins the
 * words again, either as typed or as stars.
 */
#include "client/ui/social/chat/ChatCensor.h"

#include "client/Prelude.h"
#include "engine/base/Strings.h"

#include <algorithm>

namespace {

constexpr std::pair<std::string_view, char> kLookAlikes[] = {{"1!l|", 'i'}, {"z$5", 's'}, {"(", 'c'}, {"^@4", 'a'},
                                                             {"3", 'e'},    {"7+", 't'},  {"#", 'h'}, {"0", 'o'}};

// Lowers first, as the table holds only a small l. "C@T5" becomes "c@t5" and then "cats".
std::string Normalised(std::string_view word)
{
    std::string plain = ToLower(word);
    for (char& character : plain)
        for (const auto& [lookAlikes, letter] : kLookAlikes)
            if (lookAlikes.find(character) != std::string_view::npos)
                character = letter;
    return plain;
}

} // namespace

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
    // Locked for each word, so lists set during a message apply to its remaining words.
    const std::scoped_lock lock(m_lock);
    // The white list wins over both others: with "cat" among the parts, "concatenate" is starred
    // unless it stands here.
    if (std::ranges::count(m_lists.whiteList, plain) > 0)
        return word;
    const bool isListed =
        std::ranges::count(m_lists.blackList, plain) > 0 || std::ranges::any_of(m_lists.subBlackList, isPart);
    return isListed ? "****" : word;
}
