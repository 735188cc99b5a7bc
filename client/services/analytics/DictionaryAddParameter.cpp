#include "client/services/analytics/DictionaryAddParameter.h"

#include "client/common/vtDictionary.h"
#include "client/services/analytics/Firebase.h"
#include "engine/base/Log.h"
#include "platform/journal/Journal.h"

#include <cctype>

using platform::EventLog;

namespace {

constexpr std::pair<std::string_view, std::string_view> kCurrencyKeyMap[] = {{"Event1", "event_one"},
                                                                             {"Event2", "event_two"}};

std::string_view TransactionKey(std::string_view key)
{
    for (const auto& [from, to] : kCurrencyKeyMap)
        if (key == from)
            return to;
    return key;
}

// None for a key with a digit.
std::optional<std::string> RewriteKey(std::string_view key)
{
    std::string rewritten;
    bool followsLowerCase = false;
    for (const unsigned char letter : key) {
        if (std::isdigit(letter)) {
            Log::Warning("[DictionaryAddParameter] invalid key write: " + std::string(key));
            return std::nullopt;
        }
        if (std::isupper(letter) && followsLowerCase)
            rewritten += '_';
        rewritten += std::isalpha(letter) ? static_cast<char>(std::tolower(letter)) : '_';
        followsLowerCase = std::islower(letter);
    }
    return rewritten;
}

Json RewriteDictionary(const Json& dictionary)
{
    Json rewritten = Json::Object();
    for (const auto& [key, value] : dictionary.Members())
        if (const std::optional<std::string> newKey = RewriteKey(key))
            rewritten.Set(*newKey, value.IsObject() ? RewriteDictionary(value) : value);
    return rewritten;
}

} // namespace

DictionaryAddParameter::DictionaryAddParameter(Text name, Text instance, Parameters parameters, uint32_t repeatCount)
    : Name(name)
    , Instance(instance)
    , Data(std::move(parameters))
    , RepeatCount(repeatCount)
{}

DictionaryAddParameter DictionaryAddParameter::Progression(Text progressionName, Text targetName, int current, int max,
                                                           int delta, uint32_t repeatCount)
{
    // The first two are the same for every kind of progress.
    return {progressionName,
            targetName,
            {{"ProgressionName", "season_pass"},
             {"ProgressionType", "skip_tier"},
             {"currentProgress", current},
             {"maxProgress", max},
             {"delta", delta},
             {"repeatCount", repeatCount}}};
}

DictionaryAddParameter DictionaryAddParameter::UIView(Text viewName, uint32_t repeatCount)
{
    return {"UIView", viewName, {}, repeatCount};
}

DictionaryAddParameter DictionaryAddParameter::UIClick(Text viewId, Text clickId, uint32_t repeatCount)
{
    return {"UIClick", viewId, {{"ViewID", viewId}, {"clickID", clickId}, {"repeatCount", repeatCount}}};
}

DictionaryAddParameter DictionaryAddParameter::MatchStart(Text matchId, uint32_t repeatCount)
{
    return {"MatchStart", matchId, {}, repeatCount};
}

DictionaryAddParameter DictionaryAddParameter::MatchEnd(Text matchId, uint32_t repeatCount)
{
    return {"MatchEnd", matchId, {}, repeatCount};
}

DictionaryAddParameter DictionaryAddParameter::CollectEarnings(Text gameTrigger, uint32_t repeatCount)
{
    return {"CollectEarnings", gameTrigger, {}, repeatCount};
}

DictionaryAddParameter& DictionaryAddParameter::AddParameter(Text key, Json value)
{
    if (Data.Find(key))
        Log::Exception(std::make_exception_ptr(vtArgumentException(std::string(key))));
    else
        Data.Set(key, std::move(value));
    return *this;
}

DictionaryAddParameter& DictionaryAddParameter::AddParameters(const Parameters& parameters)
{
    for (const auto& [key, value] : parameters)
        AddParameter(key, value);
    return *this;
}

DictionaryAddParameter& DictionaryAddParameter::AddTransaction(Text type, Text key, int64_t delta, int64_t)
{
    key = TransactionKey(key);
    Guard([&] {
        const Json* sum = Data.Find(key);
        Data.Set(key, (sum ? sum->AsInteger() : 0) + delta);

        Parameters change{{EventLog::ParameterVirtualCurrencyName, key}, {EventLog::ParameterValue, delta}};
        if (delta < 0)
            change.emplace(change.begin(), EventLog::ParameterItemName, type);
        Firebase::LogEvent(delta < 0 ? EventLog::EventSpendVirtualCurrency : EventLog::EventEarnVirtualCurrency,
                           std::move(change));
    });
    return *this;
}

std::optional<Json> DictionaryAddParameter::FormattedData() const
{
    if (Data.Members().empty())
        return std::nullopt;
    Json formatted = RewriteDictionary(Data);
    formatted.Set("instance", Instance);
    return formatted;
}

void DictionaryAddParameter::Record() const
{
    Json line = Parameters{{"Instance", Instance}};
    if (RepeatCount > 0)
        line.Set("RepeatCount", RepeatCount);
    line.Merge(Data);
    platform::Journal::Write(kService, Name, std::move(line.Members()));
}
