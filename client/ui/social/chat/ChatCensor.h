#pragma once

#include <mutex>
#include <string>
#include <vector>

// Puts "****" in the place of listed words. A word is compared in lower case and with look-alikes folded, "h3ll0" as
// "heiio", so an entry matches only if it is written that way. For any thread.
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
