#pragma once

#include "client/Prelude.h"
#include "engine/base/Error.h"
#include "engine/base/OrderedMap.h"

std::string MissingKeyMessage(const std::string& key);
std::string DoubleKeyMessage(const std::string& key);

template<class TKey>
struct vtKeyNotFoundException : LookupError {
    explicit vtKeyNotFoundException(TKey key)
        : LookupError(MissingKeyMessage(engine::detail::KeyText(key)))
        , Key(std::move(key))
    {}

    TKey Key;
};

template<class TKey>
struct vtArgumentException : ArgumentError {
    explicit vtArgumentException(TKey key)
        : ArgumentError(DoubleKeyMessage(engine::detail::KeyText(key)))
        , Key(std::move(key))
    {}

    TKey Key;
};

// An OrderedMap whose errors carry the key. Read with At, Find or ValueOr; write with Set, Add or FindOrAdd. There is
// no operator[], because it could not tell a read, which must fail for a missing key, from a write, which must not.
template<class TKey, class TVal>
class vtDictionary : public OrderedMap<TKey, TVal> {
public:
    using KeyView = typename OrderedMap<TKey, TVal>::KeyView;
    using OrderedMap<TKey, TVal>::OrderedMap;

    TVal& At(const KeyView& key) { return const_cast<TVal&>(std::as_const(*this).At(key)); }
    const TVal& At(const KeyView& key) const
    {
        if (const TVal* value = this->Find(key))
            return *value;
        throw vtKeyNotFoundException<TKey>(TKey(key));
    }

    TVal& Add(const KeyView& key, TVal value)
    {
        if (this->Contains(key))
            throw vtArgumentException<TKey>(TKey(key));
        return this->Append(TKey(key), std::move(value)).second;
    }
};
