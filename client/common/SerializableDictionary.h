#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/data/Marks.h"

#include <boost/describe/class.hpp>

#include <algorithm>
#include <optional>
#include <vector>

template<class TKey, class TValue>
struct SerializableKeyValuePair {
    // A null key is no key, and the empty text is one.
    std::conditional_t<std::same_as<TKey, std::string>, std::optional<TKey>, TKey> Key{};
    TValue Value{};

    BOOST_DESCRIBE_CLASS(SerializableKeyValuePair, (), (Key, Value), (), ())
};

// A read-only map that designers author as a list, in which the first pair with a key wins:
//
//     "lookupTable": {"KeyValues": [{"Key": "coin", "Value": ...}]}
template<class TKey, class TValue>
class SerializableDictionary {
public:
    using Pair = SerializableKeyValuePair<TKey, TValue>;
    using KeyView = typename vtDictionary<TKey, TValue>::KeyView;

    SerializableDictionary() = default;
    SerializableDictionary(std::initializer_list<Pair> pairs)
        : m_KeyValues(pairs)
    {
        BuildDictionary();
    }

    const TValue& At(const KeyView& key) const { return m_dictionary.At(key); }
    // Null when the key is missing.
    const TValue* Find(const KeyView& key) const { return m_dictionary.Find(key); }
    TValue ValueOr(const KeyView& key, TValue fallback) const { return m_dictionary.ValueOr(key, std::move(fallback)); }
    bool Contains(const KeyView& key) const { return m_dictionary.Contains(key); }
    std::vector<TKey> Keys() const { return m_dictionary.Keys(); }
    std::vector<TValue> Values() const { return m_dictionary.Values(); }

    size_t size() const { return m_dictionary.size(); }
    auto begin() const { return m_dictionary.begin(); }
    auto end() const { return m_dictionary.end(); }

    // Code that is written for any dictionary may try to change this one. Removing does nothing, and the rest throw.
    static constexpr bool IsReadOnly() { return true; }
    bool Remove(const KeyView&) const { return false; }
    void Add(const KeyView&, const TValue&) const { RefuseChange(); }
    void Set(const KeyView&, const TValue&) const { RefuseChange(); }
    void Clear() const { RefuseChange(); }

    static void MarkFields(Marks<SerializableDictionary>& marks)
    {
        marks.AfterReading(&SerializableDictionary::BuildDictionary);
    }

private:
    [[noreturn]] static void RefuseChange() { throw Error("Changing an authored dictionary is not implemented"); }

    void BuildDictionary()
    {
        m_dictionary.Clear();
        for (const auto& [key, value] : m_KeyValues) {
            if constexpr (!requires { key.has_value(); })
                AddIfNew(key, value);
            else if (key)
                AddIfNew(*key, value);
        }
    }

    void AddIfNew(const TKey& key, const TValue& value)
    {
        if (!m_dictionary.Contains(key))
            m_dictionary.Add(key, value);
    }

    std::vector<Pair> m_KeyValues;
    vtDictionary<TKey, TValue> m_dictionary;

    BOOST_DESCRIBE_CLASS(SerializableDictionary, (), (), (), (m_KeyValues))
};

// How a design tool should draw a dictionary.
struct SerializableDictionaryInspector {
    bool Collapsable = true;
    bool WhitespaceWarning = true;
};

// How a design tool should draw a pair.
struct SerializableKeyValue {
    explicit SerializableKeyValue(float split)
        : Split(std::clamp(split, 0.0f, 1.0f))
    {}

    // The key's share of the row.
    float Split;
};
