#pragma once

#include "engine/base/OrderedMap.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Terms by languages. It always has a language: a new one has English and no terms.
class TermTable {
public:
    struct Language {
        std::string name;
        std::string code;
    };

    // Of two rows with one term the later counts. Throws FormatError.
    static TermTable Parse(std::string_view csv);

    // Takes in the other's languages and terms. Throws FormatError for a term that both have, and then takes in
    // nothing.
    void Add(const TermTable&);

    const std::vector<Language>& Languages() const { return m_languages; }
    std::optional<size_t> ColumnOf(std::string_view language) const;
    std::optional<std::string> Find(std::string_view term, size_t column) const;

private:
    std::vector<Language> m_languages{{"English", "en"}};
    OrderedMap<std::string, std::vector<std::string>> m_texts;
};

} // namespace engine
