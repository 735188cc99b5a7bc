#include "engine/base/Error.h"
#include "engine/base/Strings.h"
#include "engine/data/Json.h"

#include <boost/json/basic_parser_impl.hpp>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <map>
#include <optional>

namespace engine {

namespace {

constexpr size_t kMaxDepth = 128;

// Builds the tree from the parser's events, whose names are the library's.
class TreeBuilder {
public:
    using Code = boost::json::error_code;
    using Chars = boost::json::string_view;

    static constexpr size_t max_array_size = std::numeric_limits<size_t>::max();
    static constexpr size_t max_object_size = max_array_size;
    static constexpr size_t max_string_size = max_array_size;
    static constexpr size_t max_key_size = max_array_size;

    explicit TreeBuilder(bool refusesRepeatedKeys)
        : m_refusesRepeatedKeys(refusesRepeatedKeys)
    {}

    Json TakeTree() { return std::move(m_values.back()); }
    // Why it stopped the parser, if it did.
    const std::optional<std::string>& Fault() const { return m_fault; }

    bool on_document_begin(Code&) { return true; }
    bool on_document_end(Code&) { return true; }
    bool on_array_begin(Code&) { return true; }
    bool on_object_begin(Code&) { return true; }
    bool on_comment_part(Chars, Code&) { return true; }
    bool on_comment(Chars, Code&) { return true; }
    bool on_key_part(Chars part, size_t, Code&) { return Collect(part); }
    bool on_string_part(Chars part, size_t, Code&) { return Collect(part); }
    bool on_number_part(Chars part, Code&) { return Collect(part); }

    bool on_null(Code&) { return Push(nullptr); }
    bool on_bool(bool value, Code&) { return Push(value); }
    bool on_string(Chars end, size_t, Code&) { return Push(TakeText(end)); }

    bool on_int64(int64_t value, Chars, Code&)
    {
        m_text.clear();
        return Push(value);
    }

    bool on_uint64(uint64_t value, Chars end, Code& code) { return on_double(static_cast<double>(value), end, code); }

    // The library's own result can be off in the last digit, and a saved number must read back as it was.
    bool on_double(double value, Chars end, Code&)
    {
        Collect(end);
        std::from_chars(m_text.data(), m_text.data() + m_text.size(), value);
        m_text.clear();
        return Push(value);
    }

    bool on_key(Chars end, size_t, Code&)
    {
        m_keys.push_back(TakeText(end));
        return true;
    }

    bool on_array_end(size_t count, Code&)
    {
        Json::Array items(std::move_iterator(m_values.end() - count), std::move_iterator(m_values.end()));
        m_values.resize(m_values.size() - count);
        return Push(std::move(items));
    }

    bool on_object_end(size_t count, Code& code)
    {
        const bool keysDiffer = LastKeysDiffer(count);
        if (!keysDiffer && m_refusesRepeatedKeys && FindRepeatedKey(count)) {
            code = boost::json::error::syntax;
            return false;
        }
        Json object = Json::Object();
        object.Members().reserve(count);
        std::map<std::string_view, size_t> places;
        for (size_t left = count; left > 0; --left) {
            std::string& key = *(m_keys.end() - left);
            Json& value = *(m_values.end() - left);
            if (keysDiffer)
                object.Members().emplace_back(std::move(key), std::move(value));
            else if (const auto [place, isNew] = places.try_emplace(key, places.size()); isNew)
                object.Members().emplace_back(key, std::move(value));
            else
                object.Members()[place->second].second = std::move(value);
        }
        m_keys.resize(m_keys.size() - count);
        m_values.resize(m_values.size() - count);
        return Push(std::move(object));
    }

private:
    bool Collect(Chars part)
    {
        m_text.append(part.data(), part.size());
        return true;
    }

    std::string TakeText(Chars end)
    {
        if (m_text.empty())
            return {end.data(), end.size()};
        Collect(end);
        return std::exchange(m_text, {});
    }

    template<class Value>
    bool Push(Value&& value)
    {
        m_values.emplace_back(std::forward<Value>(value));
        return true;
    }

    // Spares nearly every object the search for each of its keys.
    bool LastKeysDiffer(size_t count)
    {
        m_hashes.resize(count);
        std::transform(m_keys.end() - count, m_keys.end(), m_hashes.begin(), std::hash<std::string>());
        std::sort(m_hashes.begin(), m_hashes.end());
        return std::adjacent_find(m_hashes.begin(), m_hashes.end()) == m_hashes.end();
    }

    bool FindRepeatedKey(size_t count)
    {
        for (auto key = m_keys.end() - count; key != m_keys.end() && !m_fault; ++key)
            if (std::find(key + 1, m_keys.end(), *key) != m_keys.end())
                m_fault = "the key \"" + *key + "\" stands twice in the object that ends here";
        return m_fault.has_value();
    }

    const bool m_refusesRepeatedKeys;
    std::optional<std::string> m_fault;
    std::vector<Json> m_values;
    std::vector<std::string> m_keys;
    std::vector<size_t> m_hashes;
    std::string m_text;
};

[[noreturn]] void ThrowSyntaxError(std::string_view textBefore, const std::string& fault)
{
    const auto line = std::ranges::count(textBefore, '\n') + 1;
    const size_t column = textBefore.size() - (textBefore.rfind('\n') + 1) + 1;
    throw FormatError("Bad JSON at line " + std::to_string(line) + ", column " + std::to_string(column) + ": " + fault +
                      ".");
}

class TextWriter {
public:
    explicit TextWriter(Json::Layout layout)
        : m_isIndented(layout == Json::Layout::Indented)
    {}

    std::string TakeText() { return std::move(m_text); }

    void Write(const Json& json)
    {
        switch (json.GetKind()) {
        case Json::Kind::Null:
            return Append("null");
        case Json::Kind::Bool:
            return Append(json.AsBool() ? "true" : "false");
        case Json::Kind::Integer:
            return Append(std::to_string(json.AsInteger()));
        case Json::Kind::Double:
            return WriteDouble(json.AsNumber());
        case Json::Kind::Text:
            return WriteQuoted(json.AsText());
        case Json::Kind::Array:
            if (m_isIndented && std::ranges::all_of(json.Items(), &Json::IsNumber))
                return WriteInOneLine(json.Items());
            return WriteAll('[', json.Items(), ']');
        case Json::Kind::Object:
            return WriteAll('{', json.Members(), '}');
        }
    }

private:
    void Write(const Json::Member& member)
    {
        WriteQuoted(member.first);
        Append(m_isIndented ? ": " : ":");
        Write(member.second);
    }

    template<class Child>
    void WriteAll(char open, const std::vector<Child>& children, char close)
    {
        m_text += open;
        ++m_depth;
        for (const Child& child : children) {
            if (&child != children.data())
                m_text += ',';
            BreakLine();
            Write(child);
        }
        --m_depth;
        if (!children.empty())
            BreakLine();
        m_text += close;
    }

    // Templates are edited by hand, and most of their values are vectors.
    void WriteInOneLine(const Json::Array& numbers)
    {
        m_text += '[';
        for (const Json& number : numbers) {
            if (&number != numbers.data())
                Append(", ");
            Write(number);
        }
        m_text += ']';
    }

    void WriteDouble(double value)
    {
        if (!std::isfinite(value))
            return WriteQuoted(std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity");

        const bool needsExponent = value != 0 && (std::abs(value) < 1e-5 || std::abs(value) >= 1e15);
        const auto format = needsExponent ? std::chars_format::scientific : std::chars_format::fixed;
        char buffer[32];
        const std::string_view digits(buffer, std::to_chars(buffer, std::end(buffer), value, format).ptr);
        Append(digits);
        if (digits.find_first_of(".e") == digits.npos)
            Append(".0");
    }

    void WriteQuoted(std::string_view text)
    {
        m_text += '"';
        while (!text.empty()) {
            const auto plain = static_cast<size_t>(std::ranges::find_if_not(text, IsPlain) - text.begin());
            Append(text.substr(0, plain));
            text.remove_prefix(plain);
            if (text.empty())
                break;
            // Going by code points mends broken UTF-8, which would make the whole document unreadable.
            const char32_t c = TakeCodePoint(text);
            if (c == '"' || c == '\\' || c < ' ')
                WriteEscaped(static_cast<char>(c));
            else
                AppendCodePoint(m_text, c);
        }
        m_text += '"';
    }

    static bool IsPlain(char c) { return c >= ' ' && c <= '~' && c != '"' && c != '\\'; }

    void WriteEscaped(char c)
    {
        constexpr std::string_view kWithLetter = "\"\\\b\f\n\r\t";
        constexpr std::string_view kLetters = "\"\\bfnrt";
        constexpr std::string_view kHex = "0123456789abcdef";

        if (const size_t index = kWithLetter.find(c); index != kWithLetter.npos)
            m_text += {'\\', kLetters[index]};
        else
            m_text += {'\\', 'u', '0', '0', kHex[c / 16], kHex[c % 16]};
    }

    void BreakLine()
    {
        if (m_isIndented)
            m_text.append("\n").append(2 * m_depth, ' ');
    }

    void Append(std::string_view text) { m_text += text; }

    const bool m_isIndented;
    size_t m_depth = 0;
    std::string m_text;
};

Json ParseText(std::string_view text, bool isAuthored)
{
    text = WithoutByteOrderMark(text);

    boost::json::parse_options options;
    options.max_depth = kMaxDepth;
    options.allow_comments = isAuthored;
    boost::json::basic_parser<TreeBuilder> parser(options, isAuthored);
    boost::json::error_code code;
    const size_t used = parser.write_some(false, text.data(), text.size(), code);
    if (code)
        ThrowSyntaxError(text.substr(0, used), parser.handler().Fault().value_or(code.message()));
    if (used < text.size())
        ThrowSyntaxError(text.substr(0, used), "text after the end");
    return parser.handler().TakeTree();
}

} // namespace

Json Json::Parse(std::string_view text)
{
    return ParseText(text, false);
}

Json Json::ParseAuthored(std::string_view text)
{
    return ParseText(text, true);
}

std::string Json::ToText(Layout layout) const
{
    TextWriter writer(layout);
    writer.Write(*this);
    return writer.TakeText();
}

} // namespace engine
