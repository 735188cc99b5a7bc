#include "client/rules/competition/SeasonTournamentFunctions.h"

#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Strings.h"
#include "engine/core/Engine.h"

namespace GameServer {

using Registry::season_tournament_core;
using Registry::season_tournament_manager;

struct SeasonTournamentFunctions::TimedRound {
    std::string scheduleKey;
    RoundFormat format{};
    int maxGames = 0;
    DateTime start;
    DateTime end;

    bool Runs(DateTime now) const { return start <= now && now < end; }
};

namespace {

using RoundFormat = SeasonTournamentFunctions::RoundFormat;
using RoundState = SeasonTournamentFunctions::RoundState;
using TeamsByLeaderboard = SeasonTournamentFunctions::SeasonTournament::TeamsByLeaderboard;

std::optional<SeasonTournamentStateData> s_unregisteredSeason;
std::shared_ptr<TeamsByLeaderboard> s_seasonTeams = std::make_shared<TeamsByLeaderboard>();

const StartupHook kReload{StartupHook::Reset, &SeasonTournamentFunctions::Reload};

std::optional<SeasonTournamentStateData> ReadSeason()
{
    if (s_unregisteredSeason)
        return s_unregisteredSeason;
    return season_tournament_core.Call("get_dict").GetRecord<SeasonTournamentStateData>();
}

std::optional<int> FindActiveRound(const SeasonTournamentStateData& season, DateTime now)
{
    for (int index = 0; index < std::ssize(season.Rounds); ++index)
        if (season.tournamentState.IsActive(season.Rounds[index].leaderboardKey, now))
            return index;
    return std::nullopt;
}

RoundState RoundAt(const SeasonTournamentStateData& season, int index)
{
    if (index == SeasonTournamentFunctions::kActiveRound)
        index = FindActiveRound(season, ServerTime::UtcNow()).value_or(0);
    return At(season.Rounds, index);
}

SeasonTournamentEntry EntryAt(const SeasonTournamentStateData& season, int index)
{
    return season.tournamentState.tournaments.At(RoundAt(season, index).leaderboardKey);
}

bool IsEligible(const SeasonTournamentStateData& season, RoundFormat format)
{
    const auto hasPassed = [&](RoundFormat passed) {
        return std::ranges::any_of(season.Rounds,
                                   [&](const RoundState& round) { return round.qualified && round.format == passed; });
    };
    switch (format) {
    case RoundFormat::Qualifier:
        return !hasPassed(RoundFormat::Qualifier);
    case RoundFormat::Season:
        return std::ranges::any_of(season.Rounds, &RoundState::qualified);
    case RoundFormat::Final:
        return hasPassed(RoundFormat::Season);
    }
    return false;
}

} // namespace

void SeasonTournamentFunctions::Reload()
{
    ClearUnregisteredTournament();
    ClearTeams();
}

void SeasonTournamentFunctions::ClearTeams()
{
    s_seasonTeams = std::make_shared<TeamsByLeaderboard>();
}

SeasonTournamentFunctions::SeasonTournament SeasonTournamentFunctions::Season() const
{
    return {m_tuning, s_seasonTeams};
}

SeasonTournamentStateData SeasonTournamentFunctions::season() const
{
    return ReadSeason().value_or(SeasonTournamentStateData{.QualifiedRound = -1, .FailedQualificationRound = -1});
}

bool SeasonTournamentFunctions::IsUserEntered(std::string_view modeId) const
{
    return !HasUnregisteredTournament() && !modeId.empty() && modeId == GetActiveSeasonId();
}

bool SeasonTournamentFunctions::HasFailedQualificationRound() const
{
    return season_tournament_core.Call("has_failed_qualification_round").GetBool();
}

SeasonTournamentFunctions SeasonTournamentFunctions::StartUnregisteredTournament(DateTime now,
                                                                                 std::string_view tournamentTuningKey,
                                                                                 std::string_view difficultyKey) const
{
    if (!HasUnregisteredTournament()) {
        SeasonTournamentStateData created;
        CreateSeasonTournament(now, tournamentTuningKey, difficultyKey, created);
        s_unregisteredSeason = std::move(created);
    }
    return *this;
}

void SeasonTournamentFunctions::ClearUnregisteredTournament()
{
    s_unregisteredSeason.reset();
}

bool SeasonTournamentFunctions::HasUnregisteredTournament()
{
    return s_unregisteredSeason.has_value();
}

SeasonTournamentFunctions::Preview::Preview(const SeasonTournamentFunctions& seasons, DateTime now,
                                            std::string_view tournamentTuningKey, std::string_view difficultyKey)
{
    seasons.StartUnregisteredTournament(now, tournamentTuningKey, difficultyKey);
}

SeasonTournamentFunctions::Preview::~Preview()
{
    if (m_isOutermost)
        ClearUnregisteredTournament();
}

SeasonTournamentFunctions::CreatedSeason
SeasonTournamentFunctions::CreateSeasonTournament(DateTime now, std::string_view tournamentTuningKey,
                                                  std::string_view difficultyKey, bool includeUpcoming, bool validate,
                                                  SeasonTournamentStateData& seasonTournament) const
{
    const OpEventInfo event = FindEvent(tournamentTuningKey, includeUpcoming);
    if (!event.IsValid())
        throw InvalidCommandException(std::string(tournamentTuningKey) + " is not active ops game mode!");
    CreatedSeason result{.StartTime = event.startTime, .cost = GetTournamentEntryCost(event.modeKey, difficultyKey)};
    if (validate)
        ValidateEntry(now, event, result.cost);

    SeasonTournamentStateData created{.tournamentState = seasonTournament.tournamentState,
                                      .QualifiedRound = -1,
                                      .FailedQualificationRound = -1,
                                      .Difficulty = std::string(difficultyKey),
                                      .ActiveTuningId = event.modeKey,
                                      .ActiveSeasonId = event.modeId};
    created.tournamentState.tournaments.Clear();
    for (const TimedRound& round : Timetable(event, difficultyKey)) {
        if (validate && round.format == RoundFormat::Qualifier && !round.Runs(now))
            continue;
        const int index = static_cast<int>(created.Rounds.size());
        const std::string id = CreateLeaderboardId(event.modeId, round.scheduleKey, index);
        created.tournamentState.tournaments.Add(id, CreateEntry(now, round));
        created.Rounds.push_back({.tournamentStateKey = event.modeId, .leaderboardKey = id, .format = round.format});
        result.leaderboards.push_back({.tournamentId = id, .tournamentKey = round.scheduleKey});
    }
    created.tournamentState.ActiveTournamentId = First(result.leaderboards).tournamentId;
    seasonTournament = std::move(created);
    return result;
}

int SeasonTournamentFunctions::GetActiveRound(DateTime now) const
{
    return FindActiveRound(season(), now).value_or(0);
}

RoundFormat SeasonTournamentFunctions::GetActiveRoundType(DateTime now) const
{
    const SeasonTournamentStateData state = season();
    const std::optional<int> index = FindActiveRound(state, now);
    return index ? state.Rounds[*index].format : RoundFormat::Qualifier;
}

std::string SeasonTournamentFunctions::GetActiveTournamentLeaderboardId(DateTime now) const
{
    return GetTournamentLeaderboardIdForRound(GetActiveRound(now), now);
}

std::string SeasonTournamentFunctions::GetTournamentLeaderboardIdForRound(int round, DateTime) const
{
    const std::vector<RoundState> rounds = GetRounds();
    return At(rounds, round).leaderboardKey;
}

std::string SeasonTournamentFunctions::GetLastQualifiedTournamentLeaderboardId(DateTime now) const
{
    const SeasonTournamentStateData state = season();
    std::string id;
    for (const RoundState& round : state.Rounds) {
        const bool isReached = round.finalized || state.tournamentState.IsActive(round.leaderboardKey, now);
        if (round.qualified || (isReached && IsEligible(state, round.format)))
            id = round.leaderboardKey;
    }
    return id;
}

std::string SeasonTournamentFunctions::CreateLeaderboardId(std::string_view modeId, std::string_view tournamentId,
                                                           int roundIndex)
{
    return Format("{0}_{1}_{2}", modeId, tournamentId, roundIndex);
}

int SeasonTournamentFunctions::GetRoundIndexFromLeaderboarId(std::string_view leaderboardId)
{
    return ParseNumber<int>(leaderboardId.substr(leaderboardId.rfind('_') + 1));
}

bool SeasonTournamentFunctions::IsEligibleForRound(RoundFormat format) const
{
    return IsEligible(season(), format);
}

bool SeasonTournamentFunctions::IsEligibleForRound(DateTime now) const
{
    return IsEligibleForRound(GetActiveRound(now));
}

bool SeasonTournamentFunctions::IsEligibleForRound(int roundIndex) const
{
    const SeasonTournamentStateData state = season();
    return IsEligible(state, At(state.Rounds, roundIndex).format);
}

bool SeasonTournamentFunctions::IsTournamentComplete(DateTime utcNow) const
{
    const std::optional<SeasonTournamentStateData> state = ReadSeason();
    if (!state)
        return false;
    return state->HasFailedQualificationRound() || std::ranges::none_of(state->Rounds, [&](const RoundState& round) {
               return IsEligible(*state, round.format) &&
                      !state->tournamentState.IsComplete(round.leaderboardKey, utcNow);
           });
}

bool SeasonTournamentFunctions::ShouldFinalizeRound(DateTime now, int round) const
{
    return season_tournament_manager.Call("should_finalize_round", now.UnixSeconds(), round).GetBool();
}

std::optional<int> SeasonTournamentFunctions::ShouldFinalizeRound(DateTime now) const
{
    const auto count = std::ssize(GetRounds());
    for (int round = 0; round < count; ++round)
        if (ShouldFinalizeRound(now, round))
            return round;
    return std::nullopt;
}

RoundFormat SeasonTournamentFunctions::GetRoundFormat(int roundIndex) const
{
    return RoundAt(season(), roundIndex).format;
}

int SeasonTournamentFunctions::GetMatchesPlayedForRound(int roundIndex) const
{
    return EntryAt(season(), roundIndex).userRecord.GamesPlayed();
}

int SeasonTournamentFunctions::GetMaxMatchesForRound(int roundIndex) const
{
    return m_tuning->seasontournaments->Tournaments.At(EntryAt(season(), roundIndex).tuningId).MaxGames;
}

int SeasonTournamentFunctions::GetMatchesRemainingForRound(int roundIndex) const
{
    return GetMaxMatchesForRound(roundIndex) - GetMatchesPlayedForRound(roundIndex);
}

DateTime SeasonTournamentFunctions::GetStartTimeForRound(RoundFormat format) const
{
    SeasonTournamentStateData state = season();
    std::erase_if(state.Rounds, [&](const RoundState& round) { return round.format != format; });
    const DateTime now = ServerTime::UtcNow();
    const auto resting = std::ranges::find_if(state.Rounds, [&](const RoundState& round) {
        return !state.tournamentState.IsActive(round.leaderboardKey, now);
    });
    const RoundState& chosen = resting != state.Rounds.end() ? *resting : First(state.Rounds);
    return state.tournamentState.tournaments.At(chosen.leaderboardKey).StartTime;
}

DateTime SeasonTournamentFunctions::GetEndTimeForActiveRound() const
{
    return EntryAt(season(), kActiveRound).EndTime;
}

DateTime SeasonTournamentFunctions::GetEndTimeForActiveRound(DateTime now, const OpEventInfo& currentEvent) const
{
    if (!currentEvent.IsValid())
        return now;
    for (const TimedRound& round : Timetable(currentEvent, "Rookie"))
        if (round.Runs(now))
            return round.end;
    return now;
}

int SeasonTournamentFunctions::GetCurrentQualifyingRoundIndex(DateTime now, std::string_view eventKey,
                                                              std::string_view difficultyKey) const
{
    const OpEventInfo event = FindEvent(eventKey, false);
    if (!event.IsValid())
        return 0;
    int count = 0;
    for (const TimedRound& round : Timetable(event, difficultyKey)) {
        if (round.format != RoundFormat::Qualifier || now <= round.end)
            break;
        ++count;
    }
    return count;
}

int SeasonTournamentFunctions::GetNumberOfQualifyingRounds(std::string_view eventKey,
                                                           std::string_view difficultyKey) const
{
    return static_cast<int>(std::ranges::count(Difficulty(eventKey, difficultyKey).Rounds, RoundFormat::Qualifier,
                                               &SeasonTournamentTuningData::RoundData::Format));
}

CurrencyDict SeasonTournamentFunctions::GetTournamentEntryCost(std::string_view modeKey,
                                                               std::string_view difficultyKey) const
{
    return HasPaidEntry(modeKey, difficultyKey) ? CurrencyDict() : Difficulty(modeKey, difficultyKey).EntryCost;
}

CurrencyDict SeasonTournamentFunctions::GetTournamentMatchEntryCost(std::string_view modeKey,
                                                                    std::string_view difficultyKey) const
{
    return Difficulty(modeKey, difficultyKey).MatchCost;
}

CurrencyDict SeasonTournamentFunctions::GetTournamentMatchEntryCost() const
{
    const SeasonTournamentStateData state = season();
    return GetTournamentMatchEntryCost(state.ActiveTuningId, state.Difficulty);
}

int SeasonTournamentFunctions::GetMatchDivision(std::string_view modeKey, std::string_view difficultyKey) const
{
    return Difficulty(modeKey, difficultyKey).MatchDivision;
}

int SeasonTournamentFunctions::GetMatchDivision() const
{
    const SeasonTournamentStateData state = season();
    return GetMatchDivision(state.ActiveTuningId, state.Difficulty);
}

std::vector<std::string> SeasonTournamentFunctions::GetAllDifficulties(std::string_view modeKey) const
{
    return season_tournament_core.Call("get_all_difficulties", modeKey).GetTexts();
}

const SeasonTournamentFunctions::DifficultyData*
SeasonTournamentFunctions::GetDifficultyData(std::string_view modeKey, std::string_view difficultyKey) const
{
    const auto* event = m_tuning->seasontournaments->Seasons.Find(modeKey);
    return event ? event->Difficulty.Find(difficultyKey) : nullptr;
}

std::string SeasonTournamentFunctions::GetVisualKey(std::string_view modeKey) const
{
    const auto* event = m_tuning->seasontournaments->Seasons.Find(modeKey);
    return event ? event->VisualKey : "";
}

int SeasonTournamentFunctions::GetRequiredTeamLevelForDifficulty(std::string_view modeKey,
                                                                 std::string_view difficultyKey) const
{
    const DifficultyData* difficulty = GetDifficultyData(modeKey, difficultyKey);
    return difficulty ? difficulty->RequiredTeamLevel : 0;
}

int SeasonTournamentFunctions::GetRequiredTeamLevelToUnlockEvent(std::string_view eventKey) const
{
    std::vector<int> levels;
    for (const std::string& difficultyKey : GetAllDifficulties(eventKey))
        levels.push_back(GetRequiredTeamLevelForDifficulty(eventKey, difficultyKey));
    return levels.empty() ? -1 : std::ranges::min(levels);
}

std::string SeasonTournamentFunctions::GetTopPrizeCrate(std::string_view modeKey, std::string_view difficultyKey) const
{
    const auto* schedule = FindFinalSchedule(modeKey, difficultyKey);
    return schedule ? First(schedule->PlaceRewards).second : "";
}

std::vector<std::string> SeasonTournamentFunctions::GetFinalPrizeCrates(std::string_view modeKey,
                                                                        std::string_view difficultyKey) const
{
    const auto* schedule = FindFinalSchedule(modeKey, difficultyKey);
    if (!schedule)
        return {};
    std::vector<std::string> crates;
    for (const auto& [place, reward] : schedule->PlaceRewards)
        while (std::ssize(crates) < (place == -1 ? schedule->NumTeams : place))
            crates.push_back(reward);
    return crates;
}

const SeasonTournamentFunctions::DifficultyData&
SeasonTournamentFunctions::Difficulty(std::string_view modeKey, std::string_view difficultyKey) const
{
    return m_tuning->seasontournaments->Seasons.At(modeKey).Difficulty.At(difficultyKey);
}

const SeasonTournamentTuningData::Schedule*
SeasonTournamentFunctions::FindFinalSchedule(std::string_view modeKey, std::string_view difficultyKey) const
{
    const DifficultyData* difficulty = GetDifficultyData(modeKey, difficultyKey);
    return difficulty ? m_tuning->seasontournaments->Tournaments.Find(Last(difficulty->Rounds).TournamentId) : nullptr;
}

// Not for a season that is only previewed.
bool SeasonTournamentFunctions::HasPaidEntry(std::string_view modeKey, std::string_view difficultyKey) const
{
    const auto entered = [](std::string_view name) { return season_tournament_core.Call("get", name).GetString(); };
    return entered("ActiveTuningId") == modeKey && entered("Difficulty") == difficultyKey &&
           entered("ActiveSeasonId") == FindEvent(modeKey, false).modeId;
}

OpEventInfo SeasonTournamentFunctions::FindEvent(std::string_view modeKey, bool includeUpcoming) const
{
    const std::vector<OpEventInfo> events =
        OpScheduler().GetEventModeScheduleSorted(true, includeUpcoming, OpsTuningType::SeasonTournament);
    const auto event = std::ranges::find(events, modeKey, &OpEventInfo::modeKey);
    return event != events.end() ? *event : OpEventInfo();
}

std::vector<SeasonTournamentFunctions::TimedRound>
SeasonTournamentFunctions::Timetable(const OpEventInfo& event, std::string_view difficultyKey) const
{
    const SeasonTournament view = Season();
    std::vector<TimedRound> rounds;
    for (const auto& [scheduleKey, format] : Difficulty(event.modeKey, difficultyKey).Rounds) {
        const auto schedule = view.GetTournament(scheduleKey);
        const DateTime start = rounds.empty() ? event.startTime : rounds.back().end;
        rounds.push_back({scheduleKey, format, schedule->MaxGames, start, start + schedule->Duration});
    }
    return rounds;
}

void SeasonTournamentFunctions::ValidateEntry(DateTime now, const OpEventInfo& event, const CurrencyDict& cost) const
{
    const std::string entered = season_tournament_core.Call("get", "ActiveSeasonId").GetString();
    if (entered == event.modeId && !IsTournamentComplete(now))
        throw InvalidCommandException("User already participating " + entered);
    if (!CurrencyFunctions().CanAfford(cost))
        throw InvalidCommandException("Cannot afford " + event.modeKey + " Entry Fee!");
}

SeasonTournamentEntry SeasonTournamentFunctions::CreateEntry(DateTime now, const TimedRound& round) const
{
    const TrophyFunctions trophies(m_tuning);
    return {.tuningId = round.scheduleKey,
            .randomSeedLong = now.WholeUnixSeconds(),
            .divisionIndex = trophies.GetCurrentWorldIndex(),
            .trophyCount = trophies.GetMaxTrophyCount(),
            .StartTime = round.start,
            .Duration = round.end - round.start,
            .EndTime = round.end,
            .MaxGames = round.maxGames,
            .scoringMode = SeasonTournamentEntry::ScoringMode::MatchRecord};
}

} // namespace GameServer
