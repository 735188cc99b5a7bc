#pragma once

#include "client/Prelude.h"
#include "engine/base/Format.h"
#include "engine/core/Engine.h"

#include <compare>
#include <map>
#include <tuple>

// A format cut at its placeholders. An index is one digit, and doubled braces are no escape.
class ParsedFormat {
public:
    // Throws FormatError.
    explicit ParsedFormat(std::string_view format);

    // A placeholder without an argument is logged as an error and stays empty.
    std::string Fill(std::span<const FormatArgument>) const;

private:
    struct Placeholder {
        std::string textBefore;
        size_t index;
        // The placeholder alone, with the index 0.
        std::string format;
    };

    std::vector<Placeholder> m_placeholders;
    std::string m_tail;
};

// For texts that are formatted again and again with the same values. Nothing is ever evicted.
template<class... Ts>
class StringFormatCache {
public:
    // The text lasts until Reload.
    static const std::string& Get(std::string_view format, const Ts&... values)
    {
        // A template's static member exists only if something names it.
        static_cast<void>(&kReload);
        auto known = s_formats.find(format);
        if (known == s_formats.end())
            known = s_formats.emplace(format, Entry{ParsedFormat(format)}).first;

        auto& [parsed, texts] = known->second;
        if (const auto text = texts.find(std::tie(values...)); text != texts.end())
            return text->second;
        const FormatArgument arguments[] = {values...};
        return texts.emplace(Key(values...), parsed.Fill(arguments)).first->second;
    }

    static void Reload() { s_formats.clear(); }

private:
    // A view or a pointer may show another text by the next request, so texts are copied and compared by content.
    template<class T>
    static constexpr bool kIsText = std::convertible_to<const T&, std::string_view>;
    using Key = std::tuple<std::conditional_t<kIsText<Ts>, std::string, Ts>...>;
    template<class T>
    using Compared = std::conditional_t<kIsText<T>, std::string_view, const T&>;

    // Unlike <, it gives NaN a place of its own.
    struct TotalOrder {
        using is_transparent = void;

        bool operator()(const auto& a, const auto& b) const { return IsBefore(a, b, std::index_sequence_for<Ts...>()); }

        template<size_t... Index>
        static bool IsBefore(const auto& a, const auto& b, std::index_sequence<Index...>)
        {
            std::weak_ordering order = std::weak_ordering::equivalent;
            ((order = order != 0 ? order
                                 : std::weak_order(Compared<Ts>(std::get<Index>(a)), Compared<Ts>(std::get<Index>(b)))),
             ...);
            return order < 0;
        }
    };

    struct Entry {
        ParsedFormat parsed;
        std::map<Key, std::string, TotalOrder> texts;
    };

    static inline std::map<std::string, Entry, std::less<>> s_formats;
    static inline const StartupHook kReload{StartupHook::Reset, &StringFormatCache::Reload};
};

template<class T>
struct SingleFormatTable : StringFormatCache<T> {
    static const std::string& GetFormattedString(std::string_view singleFormat, const T& value)
    {
        return StringFormatCache<T>::Get(singleFormat, value);
    }
};
