#pragma once

#include "client/Prelude.h"
#include "engine/data/Json.h"

#include <optional>

// One analytics record: what happened, to what, its parameters, and the sums of its transactions by their keys.
//
//     DictionaryAddParameter("ConsumeBat", batId).AddTransaction("bat", batId, -1, batsLeft).Record();
class DictionaryAddParameter {
public:
    using Text = std::string_view;
    using Parameters = Json::Object;

    // Under which the journal keeps the records, each with its name as the operation.
    static constexpr Text kService = "records";

    DictionaryAddParameter(Text name, Text instance, Parameters = {}, uint32_t repeatCount = 0);

    static DictionaryAddParameter Progression(Text progressionName, Text targetName, int current, int max, int delta,
                                              uint32_t repeatCount = 1);
    static DictionaryAddParameter UIView(Text viewName, uint32_t repeatCount = 1);
    static DictionaryAddParameter UIClick(Text viewId, Text clickId, uint32_t repeatCount = 1);
    static DictionaryAddParameter MatchStart(Text matchId, uint32_t repeatCount = 1);
    static DictionaryAddParameter MatchEnd(Text matchId, uint32_t repeatCount = 1);
    static DictionaryAddParameter CollectEarnings(Text gameTrigger, uint32_t repeatCount = 1);

    // A key that is there already keeps its value, and the error goes to the log.
    DictionaryAddParameter& AddParameter(Text key, Json value);
    DictionaryAddParameter& AddParameters(const Parameters&);
    // Sends its spend or earn event at once, whether or not the record is ever finished. The total is not used.
    DictionaryAddParameter& AddTransaction(Text type, Text key, int64_t delta, int64_t newTotal);

    // The keys in snake case, and the instance among them. None without parameters.
    std::optional<Json> FormattedData() const;

    // No service takes records: they only go to the journal. Never throws.
    void Record() const;

    std::string Name;
    std::string Instance;
    // An object.
    Json Data;
    uint32_t RepeatCount;
};
