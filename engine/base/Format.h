#pragma once

#include "engine/base/Enum.h"
#include "engine/base/NumberText.h"

#include <concepts>

namespace engine {

template<class T>
concept HasText = std::is_arithmetic_v<T> || std::is_enum_v<T> || std::convertible_to<const T&, std::string_view> ||
                  requires(const T& value) { value.ToString(); };

// The text of a number, a bool ("True"), an enumeration (its name), a text, or anything with a ToString member.
template<HasText T>
std::string ToText(const T& value, std::string_view pattern = {})
{
    if constexpr (std::same_as<T, bool>)
        return value ? "True" : "False";
    else if constexpr (std::same_as<T, char>)
        return std::string(1, value);
    else if constexpr (std::floating_point<T>)
        return NumberText(value, pattern);
    else if constexpr (std::unsigned_integral<T>)
        return NumberText(static_cast<uint64_t>(value), pattern);
    else if constexpr (DescribedEnum<T>)
        return EnumName(value);
    else if constexpr (std::integral<T> || std::is_enum_v<T>)
        return NumberText(static_cast<int64_t>(value), pattern);
    else if constexpr (std::is_pointer_v<T>)
        return value ? value : "";
    else if constexpr (std::convertible_to<const T&, std::string_view>)
        return std::string(std::string_view(value));
    else if constexpr (requires { value.ToString(pattern); })
        return value.ToString(pattern);
    else
        return value.ToString();
}

// None is the empty text.
template<HasText T>
std::string ToText(const std::optional<T>& value, std::string_view pattern = {})
{
    return value ? ToText(*value, pattern) : std::string();
}

// Refers to a value that ToText takes, and must not outlive it.
class FormatArgument {
public:
    template<class T>
        requires requires(const T& value) { ToText(value); }
    FormatArgument(const T& value)
        : m_value(&value)
        , m_text([](const void* erased, std::string_view pattern) {
            return ToText(*static_cast<const T*>(erased), pattern);
        })
    {}

    std::string Text(std::string_view pattern) const { return m_text(m_value, pattern); }

private:
    const void* m_value;
    std::string (*m_text)(const void*, std::string_view);
};

// Fills "{index}", "{index,width}" and "{index,width:pattern}" in one pass; a negative width pads on the right. "{{"
// and "}}" give one brace. A placeholder without an argument, and any other brace, stays as it is.
std::string FormatList(std::string_view text, std::span<const FormatArgument>);

template<class... Arguments>
std::string Format(std::string_view text, const Arguments&... arguments)
{
    return FormatList(text, std::array<FormatArgument, sizeof...(arguments)>{FormatArgument(arguments)...});
}

} // namespace engine
