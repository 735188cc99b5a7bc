/*
 * Builds the leaderboard of one round by playing out simulated teams from the entry's seed and
 * ranking the player among them. For each team, Round turns a drawn archetype into a plan, the
 * plan into game times and results, and those into a row that counts the games up to the elapsed
 * time. One random generator runs through all of this, so an added or dropped draw shifts those
 * after it. The player's row comes from the stored score instead, and SimState sorts the table.
 */
#include "client/rules/competition/SeasonTournamentSim.h"

#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/GameStateApi.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/random/RandomExtensions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"

#include <numeric>

namespace GameServer::SeasonTournamentSim {

namespace {

using namespace RandomExtensions;
using namespace SimUtil;

// A round is cut into this many moments, and a team plays at most one game in each.
constexpr int kMoments = 1000;
// Up to this world the player also meets teams that have not chosen a name yet.
constexpr int kLastWorldWithDefaultNames = 1;

// What a team's archetype has decided about its round.
struct TeamPlan {
    std::string name;
    int games = 0;
    // Games with an index below this are won outright, so 0 or less means no sure win.
    int targetWin = 0;
    // Applies only to the games that are not won outright.
    double chanceForDraw = 0;
    // Trophies at the start as a share of the player's. Stays 0 where the record counts.
    double trophyPct = 0;
    double divPct = 1;
};

struct Fixtures {
    // In seconds from the start, rising.
    std::vector<float> times;
    // Each game takes one of them by lot.
    std::vector<MatchResult> results;
};

struct Score {
    int scored = 0;
    int conceded = 0;
};

// The first `targetWin` games are wins and take no random number. With 5 games and a target of 3,
// only games 3 and 4 draw one each, which decides between a draw and a loss.
MatchResult CalculateMatchResult(vtRandom& random, int index, int targetWin, double chanceForDraw)
{
    if (index < targetWin)
        return MatchResult::Win;
    return double{random.NextFloat()} < chanceForDraw ? MatchResult::Draw : MatchResult::Loss;
}

// Half of the draw chance comes off the win share before it is scaled and cut to whole games. A
// share of 0.5, a draw chance of 0.25 and 16 games give (0.5 - 0.125) * 16 = 6 wins. The draw
// chance is drawn first, and that order is part of the result.
void GetRecordProbabilities(vtRandom& random, const TeamArchetype& archetype, TeamPlan& plan)
{
    plan.chanceForDraw = Gaussian(random, archetype.ChanceForDraw);
    const double winPct = Gaussian(random, archetype.WinPct);
    plan.targetWin = RoundTowardZero((winPct + plan.chanceForDraw * -0.5) * plan.games);
}

// Keeps references to the tuning, the entry and the points function, so it must not outlive them.
// The seeding, the elapsed time and the names are each initialised from a member declared above
// them, so the order of declaration matters.
class Round {
public:
    Round(const GameStateApi& api, const SeasonTournamentTuningData& tuning, const SeasonTournamentEntry& entry,
          const PointsForMatchResultFunctionDelegate& pointsForResult, double timeSinceStart)
        : m_match(api.Match())
        , m_trophies(api.Trophies())
        , m_tuning(tuning)
        , m_entry(entry)
        , m_schedule(tuning.Tournaments.At(entry.tuningId))
        , m_seeding(tuning.Difficulty.At(m_schedule.Difficulty).Seeding)
        , m_pointsForResult(pointsForResult)
        , m_duration(static_cast<float>(entry.Duration.TotalSeconds()))
        , m_elapsed(std::min(timeSinceStart, double{m_duration}))
        , m_random(entry.randomSeedLong)
        , m_names(m_match.GetBotNames())
    {}

    std::vector<std::shared_ptr<SimState::Entry>> Play()
    {
        // One shuffle serves all teams. Each then takes the name at its own index, so no place in
        // the list is used twice.
        Shuffle(m_random, m_names);
        std::vector<std::shared_ptr<SimState::Entry>> rows;
        // One place is left for the player: a schedule of 100 teams yields 99 rows.
        for (int index = 0; index + 1 < m_schedule.NumTeams; ++index)
            rows.push_back(std::make_shared<SimState::Entry>(PlayTeam(index)));
        return rows;
    }

private:
    SimState::Entry PlayTeam(int index)
    {
        const bool countsCoins = m_entry.scoringMode == SeasonTournamentEntry::ScoringMode::CoinsWon;
        const TeamPlan plan = countsCoins ? PlanForCoins(index) : PlanForRecord(index);
        Fixtures fixtures = DrawFixtures(plan);

        const int trophyCount = RoundTowardZero(plan.trophyPct * static_cast<double>(m_entry.trophyCount));
        SimState::Entry row{.team = {.name = plan.name, .trophyCount = trophyCount}, .teamInfoIndex = index};
        for (const float time : fixtures.times) {
            // The world follows from the trophies gained in earlier games, which is why the times
            // must be sorted. It also sets this game's trophies and points.
            const int world = DrawWorld(row.team, plan);
            row.team.trophyCount += m_match.GetTrophyWinAmount(world) - m_match.GetTrophyDrawAmount(world);
            const MatchResult result = TakeItem(m_random, fixtures.results);
            const auto [scored, conceded] = DrawScore(result);
            // A game that is still to come has made its draws too, so that time changes no other team's.
            if (m_elapsed < double{time})
                continue;
            row.record.Add(result, scored, conceded);
            row.points += m_pointsForResult(result, scored - conceded, world);
        }
        return row;
    }

    TeamPlan PlanForRecord(int index)
    {
        const TeamArchetype& archetype = GetTeamArchetype(m_tuning.TeamArchetypes);
        const float games = Gaussian(m_random, archetype.GP) * static_cast<float>(m_schedule.MaxGames);
        // The minimum is applied last and so wins over the maximum. With at most 16 games, a share
        // of 1.25 gives 20 and is cut to 16, while 0.125 gives 2 and is raised to a minimum of 4.
        TeamPlan plan{.name = At(m_names, index),
                      .games = std::max(std::min(RoundTowardZero(games), m_schedule.MaxGames), archetype.MinGP)};
        GetRecordProbabilities(m_random, archetype, plan);
        return plan;
    }

    // Only won games are planned here: the target equals the number of games, so drawing the
    // results uses no random number. The wins are drawn before the name.
    TeamPlan PlanForCoins(int index)
    {
        const TeamArchetype2& archetype = GetTeamArchetype(m_tuning.TeamArchetypes2);
        const int wins = std::max(0, RoundTowardZero(Gaussian(m_random, archetype.Wins)));
        return {.name = DrawName(index, archetype.ChangeName),
                .games = wins,
                .targetWin = wins,
                .trophyPct = archetype.TrophyPct,
                .divPct = archetype.MaxDivPct};
    }

    template<class Archetype>
    const Archetype& GetTeamArchetype(const vtDictionary<std::string, Archetype>& archetypes)
    {
        const std::vector<std::string> drawn = DiscretePDF(m_random, m_seeding, 1);
        return archetypes.At(First(drawn));
    }

    std::string DrawName(int index, double changeName)
    {
        // In a higher world the test stops at its first half and draws nothing. Otherwise a
        // `changeName` of 0.25 gives a bot's name for draws below 0.25, and a default name costs a
        // second draw.
        if (m_entry.divisionIndex > kLastWorldWithDefaultNames || changeName > double{m_random.NextFloat()})
            return At(m_names, index);
        return Format("Player_{0:D10}", m_random.Next(INT32_MAX / 2, INT32_MAX));
    }

    // Results come out with the wins first, and times are sorted apart from them. PlayTeam pairs
    // the two by lot, which spreads the wins over the round.
    Fixtures DrawFixtures(const TeamPlan& plan)
    {
        std::vector<int> moments(kMoments);
        std::iota(moments.begin(), moments.end(), 0);

        Fixtures fixtures;
        for (int game = 0; game < plan.games; ++game) {
            fixtures.results.push_back(CalculateMatchResult(m_random, game, plan.targetWin, plan.chanceForDraw));
            const float share = static_cast<float>(TakeItem(m_random, moments)) / kMoments;
            // Moment 250 of a round of 10000 seconds falls at 2500. With a first delay of 3000 it
            // moves to 3000, so several early games can share that time.
            fixtures.times.push_back(std::max(m_schedule.MinFirstGamePlayDelay, share * m_duration));
        }
        std::ranges::sort(fixtures.times);
        return fixtures;
    }

    // The number is drawn even when `divPct` is 1, so the count of draws does not depend on the
    // plan. A team in world 4 may play in 3, but one in world 1 stays there.
    int DrawWorld(const SimTeam& team, const TeamPlan& plan)
    {
        const int world = m_trophies.GetWorldIndex(team.trophyCount);
        return plan.divPct > double{m_random.NextFloat()} ? world : std::max(1, world - 1);
    }

    // A draw is scored like a loss.
    Score DrawScore(MatchResult result)
    {
        const int first = DrawRuns(m_tuning.TournamentSimFirstScoreAvg, m_tuning.TournamentSimFirstScoreDev);
        const int second = DrawRuns(m_tuning.TournamentSimSecondScoreAvg, m_tuning.TournamentSimSecondScoreDev);
        // The pair refers to the two variables, so they must stay named: with temporaries in their
        // place the references would dangle.
        const auto [low, high] = std::minmax(first, second);
        // The shift by one keeps a win ahead even when both numbers are equal. 4 and 4 become 4:3
        // for a win and 4:5 otherwise; 0 and 0 become 1:0 and 0:1.
        if (result == MatchResult::Win)
            return {.scored = std::max(1, high), .conceded = std::max(0, low - 1)};
        return {.scored = low, .conceded = high + 1};
    }

    int DrawRuns(int average, int deviation)
    {
        const float runs = m_random.NextGauss(static_cast<float>(average), static_cast<float>(deviation));
        // Negative draws count as 0, and the fraction is dropped, so 3.9 gives 3 runs.
        return RoundTowardZero(std::max(0.0f, runs));
    }

    const MatchFunctions m_match;
    const TrophyFunctions m_trophies;
    const SeasonTournamentTuningData& m_tuning;
    const SeasonTournamentEntry& m_entry;
    const SeasonTournamentTuningData::Schedule& m_schedule;
    const Distribution<std::string>& m_seeding;
    const PointsForMatchResultFunctionDelegate& m_pointsForResult;
    const float m_duration;
    // Never beyond the round's end, so a game moved past the end by the first delay is not
    // counted.
    const double m_elapsed;
    vtRandom m_random;
    std::vector<std::string> m_names;
};

SimState::Entry UserRow(const GameStateApi& api, const SeasonTournamentEntry& entry)
{
    const UserFunctions user = api.User();
    return {.team = {.name = user.GetName(),
                     .profilePicture = user.GetProfilePicture().second,
                     .profilePortrait = user.GetProfilePortrait(),
                     .hasSeasonPass = api.SeasonPass().HasPurchasedSeasonPass()},
            .points = entry.userScore,
            .record = entry.userRecord};
}

} // namespace

std::shared_ptr<SimState> UpdateTournamentLeaderboard(const GameStateApi& api, const SeasonTournamentTuningData& tuning,
                                                      const SeasonTournamentEntry& entry,
                                                      const std::string& leaderboardId,
                                                      const PointsForMatchResultFunctionDelegate& pointsForResult,
                                                      std::optional<double> timeSinceStart, bool addUserScore)
{
    // A given time of 0 is used as it is and does not fall back to the clock.
    if (!timeSinceStart)
        timeSinceStart = (ServerTime::UtcNow() - entry.StartTime).TotalSeconds();

    const auto state = std::make_shared<SimState>();
    state->leaderboardId = leaderboardId;
    state->sortedTable = Round(api, tuning, entry, pointsForResult, *timeSinceStart).Play();
    // Must be set before the sort, which places this row and compares by its address.
    state->userEntry = std::make_shared<SimState::Entry>(UserRow(api, entry));
    state->UpdateSortedTable(addUserScore);
    return state;
}

} // namespace GameServer::SeasonTournamentSim
