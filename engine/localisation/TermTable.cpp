#include "engine/localisation/TermTable.h"

#include "engine/base/Error.h"
#include "engine/base/Strings.h"

#include <algorithm>

namespace engine {

namespace {

using Row = std::vector<std::string>;

bool Skip(std::string_view& text, std::string_view start)
{
    if (!text.starts_with(start))
        return false;
    text.remove_prefix(start.size());
    return true;
}

// A quoted cell may hold commas, line breaks and doubled quotes.
std::string TakeCell(std::string_view& csv)
{
    std::string cell;
    for (bool quoted = Skip(csv, "\""); quoted;) {
        const size_t quote = csv.find('"');
        if (quote == csv.npos)
            throw FormatError("The term table has a quote that is never closed: \"" + std::string(csv.substr(0, 40)));
        cell += csv.substr(0, quote);
        csv.remove_prefix(quote + 1);
        quoted = Skip(csv, "\"");
        if (quoted)
            cell += '"';
    }
    const std::string_view bare = csv.substr(0, csv.find_first_of(",\r\n"));
    csv.remove_prefix(bare.size());
    return cell.append(bare);
}

Row TakeRow(std::string_view& csv)
{
    Row row{TakeCell(csv)};
    while (Skip(csv, ","))
        row.push_back(TakeCell(csv));
    Skip(csv, "\r");
    Skip(csv, "\n");
    return row;
}

TermTable::Language ParseHeading(const std::string& heading)
{
    const size_t bracket = heading.rfind(" [");
    if (bracket == heading.npos || !heading.ends_with(']'))
        throw FormatError("The term table's heading \"" + heading + "\" is not of the form \"English [en]\"");
    return {heading.substr(0, bracket), ToLower(heading.substr(bracket + 2, heading.size() - bracket - 3))};
}

} // namespace

TermTable TermTable::Parse(std::string_view csv)
{
    const Row headings = TakeRow(csv);
    if (headings.size() < 2)
        throw FormatError("The term table has no language");

    TermTable table;
    table.m_languages.clear();
    std::transform(headings.begin() + 1, headings.end(), std::back_inserter(table.m_languages), ParseHeading);

    while (!csv.empty()) {
        const Row row = TakeRow(csv);
        if (row.size() > headings.size())
            throw FormatError("The term \"" + row.front() + "\" has more texts than there are languages");
        if (!row.front().empty())
            table.m_texts.Set(row.front(), Row(row.begin() + 1, row.end()));
    }
    return table;
}

void TermTable::Add(const TermTable& other)
{
    for (const auto& [term, texts] : other.m_texts)
        if (m_texts.Find(term))
            throw FormatError("The term \"" + term + "\" stands in another table too");

    for (const Language& language : other.m_languages)
        if (!ColumnOf(language.name))
            m_languages.push_back(language);
    for (const auto& [term, texts] : other.m_texts) {
        Row& row = m_texts.Add(term, Row(m_languages.size()));
        for (size_t column = 0; column < texts.size(); ++column)
            row[*ColumnOf(other.m_languages[column].name)] = texts[column];
    }
}

std::optional<size_t> TermTable::ColumnOf(std::string_view language) const
{
    const auto found = std::ranges::find(m_languages, language, &Language::name);
    if (found == m_languages.end())
        return std::nullopt;
    return found - m_languages.begin();
}

std::optional<std::string> TermTable::Find(std::string_view term, size_t column) const
{
    const Row* texts = m_texts.Find(term);
    if (!texts || column >= texts->size() || (*texts)[column].empty())
        return std::nullopt;
    return (*texts)[column];
}

} // namespace engine
