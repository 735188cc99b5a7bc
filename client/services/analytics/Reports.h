#pragma once

#include "client/Prelude.h"
#include "client/services/Analytics.h"
#include "client/services/analytics/DictionaryAddParameter.h"
#include "client/session/GameStateApi.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"

class MatchAnalytics;

// What the reports of Analytics are written with.
namespace Reports {

using Text = Analytics::Text;
using Rewards = Analytics::Rewards;
using Currency = Analytics::Currency;
using Entry = DictionaryAddParameter;
using Parameters = Entry::Parameters;

// The most that a progression without an end can reach.
constexpr int kEndless = -1;

// What outlasts a reboot. It is a Service.
struct Memory {
    std::optional<FtueStep> lastFtueStep;
    std::shared_ptr<MatchAnalytics> matchAnalytics;
};

// These finish a record, and never throw. Whatever else a report asks or sends belongs inside a Guard.
void Record(Text name, Text instance, Parameters = {});
void RecordCost(Entry, const Currency& cost);
// With the transactions of AddTransactionsForGrantedRewards.
void RecordGrant(Entry, const Rewards&);
void RecordEarnings(const Rewards&, Text attributionId = {}, const Parameters& = {}, const Currency& cost = {});

// These ask the rules, and throw while there is no game state.
const GameServerManager::GameStateApi& Gamestate();
Entry& AddCost(Entry&, const Currency&);
Entry& AddIncome(Entry&, const Currency&);
Entry& toParams(Entry&, const Rewards&);
Entry collectEarnings(const Rewards&, Text attributionId);

// A match's id and cost as a plain object.
Json convertCommonPreMatchDataTGA(const PreMatchData&);

inline Text TrueOrFalse(bool value)
{
    return value ? "true" : "false";
}

} // namespace Reports
