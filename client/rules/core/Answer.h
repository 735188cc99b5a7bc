#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/ParamExtensions.h"

namespace GameServer {

// What a rule module has answered, with the readings that the facades share. An answer of the wrong kind, or none, is
// no error: it reads as 0, false, empty or none.
class Answer : public Param {
public:
    explicit Answer(Param value)
        : Param(std::move(value))
    {}

    // Unlike GetBool, false for a negative number.
    bool IsPositive() const { return GetLong() > 0; }
    // With the fraction.
    TimeSpan GetSeconds() const { return TimeSpan::FromSeconds(GetDouble()); }
    // Both take the answer for unix seconds. The time that is left until then is never negative.
    DateTime GetDate() const { return DateTime::FromUnixSeconds(GetDouble()); }
    TimeSpan GetTimeLeft() const;

    std::vector<std::string> GetTexts() const;
    CurrencyDict GetCurrency() const;
    vtDictionary<std::string, int64_t> GetIntegers() const;

    template<class Item>
    std::vector<Item> GetList() const
    {
        std::vector<Item> list;
        ParamExtensions::AsList(*this, list);
        return list;
    }

    template<class Value>
    vtDictionary<std::string, Value> GetDictionary() const
    {
        vtDictionary<std::string, Value> dictionary;
        ParamExtensions::AsDictionary(*this, dictionary);
        return dictionary;
    }

    // None unless the answer is an object. Members that it lacks keep their defaults.
    template<class Record>
    std::optional<Record> GetRecord() const
    {
        return GetJSONNode().IsObject() ? ParamExtensions::To<Record>(*this) : std::nullopt;
    }
};

} // namespace GameServer
