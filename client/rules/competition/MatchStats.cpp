#include "client/rules/competition/MatchStats.h"

#include "engine/base/Lists.h"
#include "engine/core/Engine.h"

#include <numeric>

namespace GameServer {

namespace {

using KeyStrings = std::optional<std::vector<std::string>>;

KeyStrings s_batterStatKeyStrings;
KeyStrings s_pitcherStatKeyStrings;

const StartupHook kReload{StartupHook::Reset, &MatchStats::Reload};

template<class StatKey>
const std::vector<std::string>& BuildOnce(KeyStrings& names)
{
    if (!names) {
        names.emplace();
        for (int column = 0; column < static_cast<int>(StatKey::Count); ++column)
            names->push_back(EnumName(static_cast<StatKey>(column)));
    }
    return *names;
}

float Rate(int count, int chances)
{
    return chances < 1 ? 0 : static_cast<float>(count) / static_cast<float>(chances);
}

} // namespace

void MatchStats::BasePlayerStats::Init(int statsCount, std::string id)
{
    cardId = std::move(id);
    stats.assign(statsCount, 0);
}

void MatchStats::BasePlayerStats::IncrementStat(int statIndex, int value)
{
    At(stats, statIndex) += value;
}

int MatchStats::BasePlayerStats::GetStatValue(int statIndex) const
{
    return At(stats, statIndex);
}

MatchStats::BatterStats::BatterStats()
    : BatterStats(std::string())
{}

MatchStats::BatterStats::BatterStats(std::string id)
{
    Init(static_cast<int>(StatKey::Count), std::move(id));
}

MatchStats::BatterStats::BatterStats(std::string id, std::vector<int> serverStats)
    : BasePlayerStats{std::move(id), std::move(serverStats)}
{}

float MatchStats::BatterStats::BattingAverage() const
{
    return Rate(Hits(), AtBatCount());
}

MatchStats::PitcherStats::PitcherStats()
    : PitcherStats(std::string())
{}

MatchStats::PitcherStats::PitcherStats(std::string id)
{
    Init(static_cast<int>(StatKey::Count), std::move(id));
}

MatchStats::PitcherStats::PitcherStats(std::string id, std::vector<int> serverStats)
    : BasePlayerStats{std::move(id), std::move(serverStats)}
{}

float MatchStats::PitcherStats::RunsPerGame() const
{
    return Rate(RunsAllowed(), GamesPlayed());
}

float MatchStats::PitcherStats::WinPct() const
{
    return Rate(Wins(), GamesPlayed());
}

void MatchStats::Reset()
{
    score = 0;
    pointsPerTurn.clear();
    pitcherStats = {};
    battersStats.Clear();
}

void MatchStats::AddNewBatterStat(const std::string& batterCardId)
{
    if (!batterCardId.empty() && !battersStats.Contains(batterCardId))
        battersStats.Add(batterCardId, BatterStats(batterCardId));
}

MatchStats::BatterStats& MatchStats::GetBatterStats(const std::string& cardId)
{
    AddNewBatterStat(cardId);
    return battersStats.At(cardId);
}

void MatchStats::IncrementBatterStats(const std::string& cardId, BatterStats::StatKey key, int delta)
{
    GetBatterStats(cardId).IncrementStat(key, delta);
}

int MatchStats::GetBattersStatSum(BatterStats::StatKey key) const
{
    int sum = 0;
    for (const auto& [cardId, batter] : battersStats)
        sum += batter.GetStat(key);
    return sum;
}

int MatchStats::Hits() const
{
    int hits = 0;
    for (const auto& [cardId, batter] : battersStats)
        hits += batter.Hits();
    return hits;
}

int MatchStats::GetTurnTotalPoints() const
{
    return std::accumulate(pointsPerTurn.begin(), pointsPerTurn.end(), 0);
}

int MatchStats::GetHighestTurnScore() const
{
    return pointsPerTurn.empty() ? 0 : std::max(0, std::ranges::max(pointsPerTurn));
}

const std::vector<std::string>& MatchStats::BatterStats_GetStatKeyStrings()
{
    return BuildOnce<BatterStatKey>(s_batterStatKeyStrings);
}

const std::vector<std::string>& MatchStats::PitcherStats_GetStatKeyStrings()
{
    return BuildOnce<PitcherStatKey>(s_pitcherStatKeyStrings);
}

void MatchStats::Reload()
{
    s_batterStatKeyStrings.reset();
    s_pitcherStatKeyStrings.reset();
}

void MatchStats::MarkFields(Marks<MatchStats>& marks)
{
    marks.Computed("turnTotalPoints", &MatchStats::GetTurnTotalPoints);
    marks.Computed("highestTurnScore", &MatchStats::GetHighestTurnScore);
    marks.Computed("Hits", &MatchStats::Hits);
    marks.Computed("_batterStatKeyStrings", [](const MatchStats&) { return s_batterStatKeyStrings; });
    marks.Computed("_pitcherStatKeyStrings", [](const MatchStats&) { return s_pitcherStatKeyStrings; });
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::MatchStats>();
