#include "engine/text/Markup.h"

#include "engine/base/Strings.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float kLargestSize = 10000;

struct Attribute {
    std::string name;
    std::string_view value;
};

// The first one is the tag itself.
using Attributes = std::vector<Attribute>;

std::string_view TakeUpTo(std::string_view& text, std::string_view stops)
{
    const std::string_view taken = text.substr(0, text.find_first_of(stops));
    text.remove_prefix(taken.size());
    return taken;
}

bool Skip(std::string_view& text, char character)
{
    if (!text.starts_with(character))
        return false;
    text.remove_prefix(1);
    return true;
}

// Empty when a quote is left open.
Attributes ReadAttributes(std::string_view tag)
{
    Attributes attributes;
    do {
        Attribute& attribute = attributes.emplace_back(Attribute{ToLower(TakeUpTo(tag, "= "))});
        if (Skip(tag, '=')) {
            const bool quoted = Skip(tag, '"');
            attribute.value = TakeUpTo(tag, quoted ? "\"" : " ");
            if (quoted && !Skip(tag, '"'))
                return {};
        }
        while (Skip(tag, ' ')) {
        }
    } while (!tag.empty());
    return attributes;
}

std::optional<float> ReadSize(std::string_view value, float fullSize)
{
    const bool isPercentage = value.ends_with('%');
    const std::optional<float> number = TryParseNumber<float>(value.substr(0, value.size() - isPercentage));
    if (!number || !std::isfinite(*number) || *number < 0)
        return std::nullopt;
    return std::min(isPercentage ? fullSize * *number / 100 : *number, kLargestSize);
}

// The values of the open tags of one kind, above the value that holds without any.
template<class T>
class OpenTags {
public:
    explicit OpenTags(T outside)
        : m_outside(outside)
    {}

    T Current() const { return m_values.empty() ? m_outside : m_values.back(); }

    template<class Value>
    bool Open(const std::optional<Value>& value)
    {
        if (value)
            m_values.push_back(*value);
        return value.has_value();
    }

    bool Close()
    {
        if (!m_values.empty())
            m_values.pop_back();
        return true;
    }

private:
    T m_outside;
    std::vector<T> m_values;
};

// The functions that answer a bool tell whether they knew the tag. One that they did not know has changed nothing.
class Reader {
public:
    explicit Reader(float size)
        : m_fullSize(size > 0 ? std::min(size, kLargestSize) : 0)
    {}

    MarkedText Read(std::string_view source, bool readTags) &&
    {
        m_text.characters.reserve(source.size());
        for (std::string_view rest = source; !rest.empty();) {
            m_sourceIndex = static_cast<int>(source.size() - rest.size());
            if (readTags && TakeTag(rest))
                continue;
            if (rest.starts_with("\r\n"))
                rest.remove_prefix(1);
            Add(TakeCodePoint(rest));
        }
        return std::move(m_text);
    }

private:
    bool TakeTag(std::string_view& rest)
    {
        if (!rest.starts_with('<'))
            return false;
        const size_t end = rest.find_first_of("<>", 1);
        if (end == rest.npos || rest[end] != '>' || !Apply(ReadAttributes(rest.substr(1, end - 1))))
            return false;
        rest.remove_prefix(end + 1);
        return true;
    }

    bool Apply(const Attributes& attributes)
    {
        if (attributes.empty())
            return false;
        const auto& [name, value] = attributes.front();
        if (name == "sprite")
            return AddSprite(attributes);
        if (attributes.size() > 1)
            return false;
        return value.empty() ? ApplyBare(name) : Open(name, value);
    }

    bool Open(std::string_view name, std::string_view value)
    {
        if (name == "color")
            return m_colors.Open(Color::TryParse(value));
        if (name == "size")
            return m_sizes.Open(ReadSize(value, m_fullSize));
        if (name == "link")
            return m_links.Open(std::optional(Append(m_text.linkIds, value)));
        return false;
    }

    bool ApplyBare(std::string_view name)
    {
        if (name.starts_with('#'))
            return m_colors.Open(Color::TryParse(name));
        if (name == "/color")
            return m_colors.Close();
        if (name == "/size")
            return m_sizes.Close();
        if (name == "/link")
            return m_links.Close();
        if (name != "br" && name != "lt")
            return false;
        Add(name == "br" ? '\n' : '<');
        return true;
    }

    bool AddSprite(const Attributes& attributes)
    {
        std::string_view key;
        std::optional<Color> tint = Colors::kWhite;
        for (const auto& [name, value] : attributes) {
            if (name == "sprite" || name == "name")
                key = value;
            else if (name == "color")
                tint = Color::TryParse(value);
        }
        if (key.empty() || !tint)
            return false;
        MarkedCharacter& character = Add(kSpriteCharacter);
        character.color = tint;
        character.sprite = Append(m_text.spriteKeys, key);
        return true;
    }

    MarkedCharacter& Add(char32_t codePoint)
    {
        return m_text.characters.emplace_back(
            MarkedCharacter{codePoint, m_sourceIndex, m_sizes.Current(), m_colors.Current(), m_links.Current()});
    }

    static int Append(std::vector<std::string>& list, std::string_view item)
    {
        list.emplace_back(item);
        return static_cast<int>(list.size()) - 1;
    }

    MarkedText m_text;
    int m_sourceIndex = 0;
    float m_fullSize;
    OpenTags<float> m_sizes{m_fullSize};
    OpenTags<std::optional<Color>> m_colors{std::nullopt};
    OpenTags<int> m_links{-1};
};

} // namespace

MarkedText MarkedText::Read(std::string_view source, float size, bool readTags)
{
    return Reader(size).Read(source, readTags);
}

std::string WithoutMarkup(std::string_view source)
{
    std::string plain;
    for (const MarkedCharacter& character : MarkedText::Read(source, 1).characters)
        AppendCodePoint(plain, character.codePoint);
    return plain;
}

std::string EscapeMarkup(std::string_view text)
{
    return Replace(text, "<", "<lt>");
}

} // namespace engine
