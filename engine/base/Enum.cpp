/*
 * Translates enum values to names and back by means of a table of entries. NameOf tries an exact
 * entry, then for flag sets a list of names, then the bare number. TryParse reads names and
 * numbers alike, and for flag sets also lists with commas, so it accepts the forms that NameOf
 * writes.
 */
#include "engine/base/Enum.h"

#include "engine/base/Error.h"
#include "engine/base/Lists.h"
#include "engine/base/Strings.h"
#include "engine/base/TypeName.h"

#include <algorithm>

namespace engine {

namespace {

using Entry = EnumTable::Entry;

// Lowest first; a name for several bits wins over their single names. Empty unless every bit has a name.
std::string FlagNames(std::span<const Entry> entries, int64_t value)
{
    std::vector<Entry> flags(entries.begin(), entries.end());
    // Compared as unsigned, so a flag in the sign bit counts as the highest and not the lowest.
    SortBy(flags, Descending{[](const Entry& flag) { return static_cast<uint64_t>(flag.value); }});

    std::vector<std::string_view> names;
    for (const Entry& flag : flags) {
        // Zero is skipped, as it has no bits to take away. With A = 1, AB = 3 and C = 4, the value
        // 7 gives up C, then AB, and A no longer fits: "AB, C".
        if (flag.value != 0 && HasFlags(value, flag.value)) {
            names.insert(names.begin(), flag.name);
            value &= ~flag.value;
        }
    }
    return value == 0 ? Join(names, ", ") : "";
}

std::optional<int64_t> SingleValue(const EnumTable& table, std::string_view text)
{
    if (const auto entry = std::ranges::find(table.entries, text, &Entry::name); entry != table.entries.end())
        return entry->value;
    const std::optional<int64_t> number = TryParseNumber<int64_t>(text);
    // A number needs no name, but must lie within the table's limits.
    return number && *number >= table.min && *number <= table.max ? number : std::nullopt;
}

} // namespace

std::string EnumTable::NameOf(int64_t value) const
{
    if (const auto entry = std::ranges::find(entries, value, &Entry::value); entry != entries.end())
        return std::string(entry->name);
    // Empty also for bits without a name and for an unnamed 0, which are then written as numbers.
    const std::string flags = isFlagSet ? FlagNames(entries, value) : "";
    return flags.empty() ? std::to_string(value) : flags;
}

bool EnumTable::IsNamed(int64_t value) const
{
    return std::ranges::find(entries, value, &Entry::value) != entries.end();
}

std::optional<int64_t> EnumTable::TryParse(std::string_view text) const
{
    if (!isFlagSet)
        return SingleValue(*this, text);
    int64_t value = 0;
    for (const std::string& part : Split(text, ",")) {
        // Trimmed because NameOf puts a blank after the comma. One unknown part fails the whole
        // text.
        const std::optional<int64_t> flag = SingleValue(*this, Trim(part));
        if (!flag)
            return std::nullopt;
        value |= *flag;
    }
    return value;
}

int64_t EnumTable::Parse(std::string_view text) const
{
    if (const std::optional<int64_t> value = TryParse(text))
        return *value;
    throw FormatError("'" + std::string(text) + "' is not a value of " + TypeName(type));
}

} // namespace engine
