#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/SeasonTournamentSim.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/economy/GrantedRewards.h"

namespace GameServer {

struct MatchmakeResultData;
struct OpEventInfo;

// The player's season of qualifiers, a season round and a final. Unless a comment says otherwise, a round that the
// season lacks and a key that the tuning lacks raise a LookupError.
class SeasonTournamentFunctions : public TuningFacade<SeasonTournamentFunctions> {
public:
    class SeasonTournament;
    class Preview;

    using RoundFormat = SeasonTournamentTuningData::RoundFormat;
    using RoundState = SeasonTournamentStateData::RoundState;
    using DifficultyData = SeasonTournamentTuningData::SeasonTournamentDifficulty;

    struct CreatedSeason {
        struct Leaderboards {
            std::string tournamentId;
            // Of the round's schedule.
            std::string tournamentKey;
        };

        // One for each round, in order.
        std::vector<Leaderboards> leaderboards;
        DateTime StartTime;
        CurrencyDict cost;
    };

    static constexpr int kActiveRound = -1;

    using TuningFacade::TuningFacade;

    // Drops the unregistered season and the cached teams.
    static void Reload();
    // Views that were made before keep the teams.
    static void ClearTeams();

    SeasonTournament Season() const;

    // The unregistered season while there is one, and else the kit's, read anew.
    SeasonTournamentStateData season() const;
    bool IsUserEntered(std::string_view modeId) const;
    std::vector<RoundState> GetRounds() const { return season().Rounds; }
    std::string GetDifficulty() const { return season().Difficulty; }
    std::string GetTuningKey() const { return season().ActiveTuningId; }
    std::string GetActiveSeasonId() const { return season().ActiveSeasonId; }
    bool IsUserQualified() const { return season().HasQualified(); }
    int GetUserQualifiedRound() const { return season().QualifiedRound; }
    bool HasFailedQualificationRound() const;

    // A season that the player has not entered. Until it is cleared, ALL facades answer from it, so hold a Preview
    // rather than call these. Starting does nothing while there is one, and leaves none when it fails.
    SeasonTournamentFunctions StartUnregisteredTournament(DateTime now, std::string_view tournamentTuningKey,
                                                          std::string_view difficultyKey) const;
    static void ClearUnregisteredTournament();
    static bool HasUnregisteredTournament();

    // Lays the rounds back to back from the event's start. To `validate` is to refuse a player who takes part already
    // or cannot pay, and to skip the qualifiers that do not run now. A failure leaves `seasonTournament` as it was.
    CreatedSeason CreateSeasonTournament(DateTime now, std::string_view tournamentTuningKey,
                                         std::string_view difficultyKey, bool includeUpcoming, bool validate,
                                         SeasonTournamentStateData& seasonTournament) const;
    // Takes an upcoming event too, and does not validate.
    CreatedSeason CreateSeasonTournament(DateTime now, std::string_view tournamentTuningKey,
                                         std::string_view difficultyKey,
                                         SeasonTournamentStateData& seasonTournament) const
    {
        return CreateSeasonTournament(now, tournamentTuningKey, difficultyKey, true, false, seasonTournament);
    }
    // Takes only a running event, and validates. The seed comes from `now` whatever the flag says.
    CreatedSeason CreateSeasonTournament(DateTime now, std::string_view tournamentTuningKey,
                                         std::string_view difficultyKey, bool /*useDeterministicRandom*/,
                                         SeasonTournamentStateData& seasonTournament) const
    {
        return CreateSeasonTournament(now, tournamentTuningKey, difficultyKey, false, true, seasonTournament);
    }

    // While no round runs, these answer 0, Qualifier and the first round's id.
    int GetActiveRound(DateTime now) const;
    RoundFormat GetActiveRoundType(DateTime now) const;
    std::string GetActiveTournamentLeaderboardId(DateTime now) const;
    std::string GetTournamentLeaderboardIdForRound(int round, DateTime now) const;
    // Of the last round that the player has passed, or may play and has reached. Empty for none.
    std::string GetLastQualifiedTournamentLeaderboardId(DateTime now) const;
    static std::string CreateLeaderboardId(std::string_view modeId, std::string_view tournamentId, int roundIndex);
    static int GetRoundIndexFromLeaderboarId(std::string_view leaderboardId);

    bool IsEligibleForRound(RoundFormat) const;
    bool IsEligibleForRound(DateTime now) const;
    bool IsEligibleForRound(int roundIndex) const;
    // Whether nothing is left for the player to play.
    bool IsTournamentComplete(DateTime utcNow) const;
    bool ShouldFinalizeRound(DateTime now, int round) const;
    // The first round that is due.
    std::optional<int> ShouldFinalizeRound(DateTime now) const;

    // These four also take kActiveRound.
    RoundFormat GetRoundFormat(int roundIndex) const;
    int GetMatchesPlayedForRound(int roundIndex) const;
    int GetMaxMatchesForRound(int roundIndex) const;
    int GetMatchesRemainingForRound(int roundIndex) const;

    // Of the first such round that does not run now, or else of the first.
    DateTime GetStartTimeForRound(RoundFormat) const;
    DateTime GetEndTimeForActiveRound() const;
    // Needs no season, for it goes by the rounds of the difficulty "Rookie". `now` while no round runs.
    DateTime GetEndTimeForActiveRound(DateTime now, const OpEventInfo& currentEvent) const;
    // How many qualifiers ended before `now`. 0 unless the event runs.
    int GetCurrentQualifyingRoundIndex(DateTime now, std::string_view eventKey, std::string_view difficultyKey) const;
    int GetNumberOfQualifyingRounds(std::string_view eventKey, std::string_view difficultyKey) const;

    // Nothing for who has paid, and may enter again for a later qualifier.
    CurrencyDict GetTournamentEntryCost(std::string_view modeKey, std::string_view difficultyKey) const;
    // Without keys, those of the season count.
    CurrencyDict GetTournamentMatchEntryCost(std::string_view modeKey, std::string_view difficultyKey) const;
    CurrencyDict GetTournamentMatchEntryCost() const;
    int GetMatchDivision(std::string_view modeKey, std::string_view difficultyKey) const;
    int GetMatchDivision() const;

    // For unknown keys these answer null, empty or 0.
    std::vector<std::string> GetAllDifficulties(std::string_view modeKey) const;
    const DifficultyData* GetDifficultyData(std::string_view modeKey, std::string_view difficultyKey) const;
    std::string GetVisualKey(std::string_view modeKey) const;
    int GetRequiredTeamLevelForDifficulty(std::string_view modeKey, std::string_view difficultyKey) const;
    // -1 for an event without difficulties.
    int GetRequiredTeamLevelToUnlockEvent(std::string_view eventKey) const;
    std::string GetTopPrizeCrate(std::string_view modeKey, std::string_view difficultyKey) const;
    // One for each place of the last round.
    std::vector<std::string> GetFinalPrizeCrates(std::string_view modeKey, std::string_view difficultyKey) const;

private:
    struct TimedRound;

    const DifficultyData& Difficulty(std::string_view modeKey, std::string_view difficultyKey) const;
    const SeasonTournamentTuningData::Schedule* FindFinalSchedule(std::string_view modeKey,
                                                                  std::string_view difficultyKey) const;
    bool HasPaidEntry(std::string_view modeKey, std::string_view difficultyKey) const;
    OpEventInfo FindEvent(std::string_view modeKey, bool includeUpcoming) const;
    std::vector<TimedRound> Timetable(const OpEventInfo&, std::string_view difficultyKey) const;
    void ValidateEntry(DateTime now, const OpEventInfo&, const CurrencyDict& cost) const;
    SeasonTournamentEntry CreateEntry(DateTime now, const TimedRound&) const;
};

BOOST_DESCRIBE_STRUCT(SeasonTournamentFunctions::CreatedSeason::Leaderboards, (), (tournamentId, tournamentKey))
BOOST_DESCRIBE_STRUCT(SeasonTournamentFunctions::CreatedSeason, (), (leaderboards, StartTime, cost))

// An unregistered season for as long as this lives, so that no error leaves it behind. Within another it does nothing.
class SeasonTournamentFunctions::Preview {
public:
    Preview(const SeasonTournamentFunctions&, DateTime now, std::string_view tournamentTuningKey,
            std::string_view difficultyKey);
    Preview(const Preview&) = delete;
    ~Preview();

private:
    const bool m_isOutermost = !HasUnregisteredTournament();
};

// The leaderboards of the rounds as the kit has them, whatever is previewed. The empty id stands for the active
// tournament, and a `now` of tick 0 for the server's time.
class SeasonTournamentFunctions::SeasonTournament {
public:
    using PointsForMatchResultFunctionDelegate = SeasonTournamentSim::PointsForMatchResultFunctionDelegate;
    using Schedule = SeasonTournamentTuningData::Schedule;
    using Team = std::shared_ptr<MatchmakeTeamData>;
    using TeamsByLeaderboard = vtDictionary<std::string, std::vector<Team>>;

    struct FinalizationResult {
        std::string tournamentId;
        std::string tournamentTuningKey;
        DateTime tournamentStart;
        DateTime tournamentEnd;
        // The kit does not know it. Null for a round that the client did not simulate.
        std::shared_ptr<SimUtil::SimState> finalLeaderboard;
        int finalRank = 0;
        // For the caller to fill with what the next post brings.
        std::optional<GrantedRewards> rewards;
        int leagueChange = 0;
        std::string eventKey;
        std::string eventDifficulty;

        // None for a node without keys. Throws an InvalidCommandException when there is no node.
        static std::optional<FinalizationResult> FromJSONNode(const QSDK::JSONNode&);
    };

    struct LeagueChange {
        int change = 0;
        int newLeagueIndex = 0;
    };

    SeasonTournament(std::shared_ptr<const TuningData>, std::shared_ptr<TeamsByLeaderboard>);

    std::string GetActiveTournament() const;
    std::vector<std::string> GetCurrentTournamentIds() const;
    std::optional<SeasonTournamentEntry> GetTournamentEntry(std::string_view tournamentId) const;
    std::string GetTournamentTuningId(std::string_view id) const;
    int GetMaxGames(std::string_view tournamentId) const;
    // Each call on this view or a copy of it refills the same schedule.
    std::shared_ptr<const Schedule> GetTournament(std::string_view tuningKey) const;
    std::string GetRewardForRank(std::string_view tournamentKey, int rank) const;

    DateTime GetStartTime(std::string_view tournamentId) const;
    DateTime GetEndTime(std::string_view tournamentId) const;
    TimeSpan GetTimeRemaining(std::string_view tournamentId, DateTime now = {}) const;
    bool IsActive(std::string_view tournamentId, DateTime now = {}) const;
    bool IsComplete(std::string_view tournamentId, DateTime now = {}) const;
    double GetFinalizationBufferTime() const;
    bool HasCompletedTournaments() const;
    bool ShouldFinalize() const { return HasCompletedTournaments(); }

    std::string GetLastViewedTournamentId() const;
    DateTime GetLastViewedTournamentTime() const;
    double GetLastViewedLeaderboardPoints() const;
    MatchRecord GetLastViewedLeaderboardRecord() const;

    int GetLeagueIndex() const;
    int GetLeagueCount() const;
    std::string GetLeagueClientAssetId(int leagueIndex) const;
    std::string GetLeagueKeyByIndex(int leagueIndex) const;
    // The last rank that is promoted, and the last that is not demoted.
    std::pair<int, int> GetLeagueChangeThreshold(std::string_view tuningKey) const;
    LeagueChange ComputeLeagueChange(std::string_view tuningId, int rank) const;

    // The teams that lend the simulated rows their faces. All views share them.
    std::string GetLeaderboardInfoKey(std::string_view tournamentId) const;
    bool HasLeaderboardTeamInfo(std::string_view tournamentId) const;
    void SetLeaderboardTeamInfoList(const MatchmakeResultData& teamInfo, std::string_view tournamentId) const;
    std::optional<std::vector<Team>> GetLeaderboardTeamInfo(std::string_view tournamentId) const;
    // What TeamInfoFunctions knows of the team at that place of the list, or null.
    Team GetLeaderboardTeamInfoEntry(int teamInfoIndex, std::string_view tournamentId) const;

    // Null when the kit holds no entry for it.
    std::shared_ptr<SimUtil::SimState> ComputeTournamentStandings(DateTime time, std::string_view tournamentId,
                                                                  bool addUserScore) const;
    // Raises a LookupError when the kit holds no entry for it.
    PointsForMatchResultFunctionDelegate GetPointsForMatchResultFunction(std::string_view tournamentId) const;

private:
    std::shared_ptr<const TuningData> m_tuning;
    std::shared_ptr<TeamsByLeaderboard> m_teams;
    std::shared_ptr<Schedule> m_tournamentSchedule = std::make_shared<Schedule>();
};

} // namespace GameServer
