/*
 * Cuts a format once into pieces, each a stretch of text with the placeholder behind it, so that
 * Fill only has to walk them and append the tail.
 */
#include "client/spare/StringFormatCache.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"

namespace {

// Takes what stands between the braces.
bool HasOneDigitIndex(std::string_view placeholder)
{
    // For "1,5" this is "1". Without a comma or colon it is the whole text.
    const std::string_view index = placeholder.substr(0, placeholder.find_first_of(",:"));
    return index.size() == 1 && index[0] >= '0' && index[0] <= '9';
}

} // namespace

ParsedFormat::ParsedFormat(std::string_view format)
{
    std::string_view rest = format;
    for (size_t open = rest.find('{'); open != rest.npos; open = rest.find('{')) {
        const size_t close = rest.find('}', open);
        // When no brace closes, substr cuts the oversized length to what is left, and the next
        // test throws.
        const std::string_view inside = rest.substr(open + 1, close - open - 1);
        if (close == rest.npos || !HasOneDigitIndex(inside))
            throw FormatError(
                Format("The format '{0}' has a placeholder that is open or has no one-digit index", format));
        // "{2:F1}" is kept as index 2 with the format "{0:F1}", because Fill passes its argument
        // alone, as a list of one.
        m_placeholders.push_back({std::string(rest.substr(0, open)), static_cast<size_t>(inside[0] - '0'),
                                  "{0" + std::string(inside.substr(1)) + "}"});
        rest.remove_prefix(close + 1);
    }
    // A closing brace with no opening one before it stays as plain text.
    m_tail = rest;
}

std::string ParsedFormat::Fill(std::span<const FormatArgument> arguments) const
{
    std::string text;
    for (const Placeholder& placeholder : m_placeholders) {
        text += placeholder.textBefore;
        if (placeholder.index < arguments.size())
            text += FormatList(placeholder.format, arguments.subspan(placeholder.index, 1));
        else
            Log::Error("Index out of Range: Get Formatted String");
    }
    return text + m_tail;
}
