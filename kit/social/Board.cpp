#include "kit/social/Board.h"

#include "kit/shared/Period.h"
#include "kit/shared/Placing.h"
#include "kit/social/Clubs.h"
#include "kit/social/Teams.h"

#include <algorithm>
#include <numeric>

namespace kit {
namespace {

struct Row {
    std::string teamId;
    std::vector<int64_t> scores;

    int64_t Total() const { return std::reduce(scores.begin(), scores.end()); }
};

Row RivalRow(const std::string& teamId, int64_t topPerDay, const Round& round, int64_t time)
{
    Row row{teamId};
    int64_t dayStart = round.start;
    for (const int64_t dayEnd : round.dayEnds) {
        if (time >= dayStart)
            row.scores.push_back(MadeUpScore(teamId, topPerDay, dayStart, dayEnd, time));
        dayStart = dayEnd;
    }
    return row;
}

// The best first. A tie goes to the player, once the player has scored.
std::vector<Row> Standings(const Game& game, const Node& rules, const Round& round, int64_t time)
{
    const int64_t top = rules["TopScoreByDivision"].AtOrLast(round.division).Int() * round.scoreFactor;
    std::vector<Row> rows;
    for (const std::string& rival : DrawTeams(game, round.division, rules["Size"].Int() - 1, round.id))
        rows.push_back(RivalRow(rival, top, round, time));
    rows.insert(round.OwnScore() > 0 ? rows.begin() : rows.end(), {game.TeamId(), round.ownScores});
    std::ranges::stable_sort(rows, std::greater(), &Row::Total);
    return rows;
}

json::object DescribeTeam(const Team& team, const Row& row, const Node& club)
{
    return {{"Name", team.name},
            {"Social_facebook", team.facebookId},
            {"ProfilePicture", team.picture},
            {"ProfilePortrait", team.portrait},
            {"HasSeasonPass", team.hasSeasonPass},
            {"Scores", ToJson(row.scores)},
            {"club_metadata", club.Exists() ? ClubBadge(club) : json::value()}};
}

} // namespace

Node LeagueRules(const Game& game, Text kind)
{
    return game.Tuning("kitrules")["Leagues"][kind];
}

// All leagues keep the lowest one's calendar, so that a promotion never lands in the middle of a week.
Week WeekAt(const Game& game, int64_t time)
{
    const Node tuning = game.Tuning("tournaments");
    const Node lowest = tuning["Tournaments"][tuning["TournamentsByLeague"][0]["Key"].Text()];
    const int64_t first = lowest["StartTime"].Date();
    const auto [start, end] = PeriodAround(std::max(time, first), first, lowest["Duration"]);
    return {start, end, (end - first) / (end - start)};
}

int64_t DivisionAfter(const Node& rules, int64_t division, int64_t rank)
{
    const LeagueLadder ladder{rules["PromoteRank"].Int(), rules["DemoteRank"].Int(), rules["MaxDivision"].Int()};
    return ladder.LeagueAfter(division, rank);
}

json::object BoardFrame(const Node& rules, int64_t start, int64_t end)
{
    return {{"StartTime", start},
            {"EndTime", end},
            {"BucketPromote", rules["PromoteRank"]},
            {"BucketDemote", rules["DemoteRank"]},
            {"Tuning",
             {{"bucket_size", rules["Size"]},
              {"promote_rank", rules["PromoteRank"]},
              {"demote_rank", rules["DemoteRank"]},
              {"max_division", rules["MaxDivision"]}}}};
}

Round Round::FromJson(const Node& stored)
{
    return {stored["Id"].Text(),      stored["Start"].Int(),   stored["DayEnds"].Ints(),
            stored["Division"].Int(), stored["Scores"].Ints(), stored["ScoreFactor"].Int(1)};
}

Round::operator json::value() const
{
    return {{"Id", id},
            {"Start", start},
            {"DayEnds", ToJson(dayEnds)},
            {"Division", division},
            {"Scores", ToJson(ownScores)},
            {"ScoreFactor", scoreFactor}};
}

int64_t Round::OwnScore() const
{
    return std::reduce(ownScores.begin(), ownScores.end());
}

int64_t FinalRank(const Game& game, const Node& rules, const Round& round)
{
    const std::vector<Row> rows = Standings(game, rules, round, round.End());
    return std::ranges::find(rows, game.TeamId(), &Row::teamId) - rows.begin() + 1;
}

json::object DescribeBoard(const Game& game, const Node& rules, const Round& round, int64_t time)
{
    const std::vector<Node> clubs = ClubsOfLeague(game, round.division);
    json::object board = BoardFrame(rules, round.start, round.End());
    json::array entries;
    for (const Row& row : Standings(game, rules, round, time)) {
        entries.push_back(
            {{"user_id", row.teamId},
             {"rank", std::ssize(entries) + 1},
             {"division", round.division},
             {"score", row.Total()},
             {"team_metadata", DescribeTeam(TeamWithId(game, row.teamId), row, FindClub(clubs, row.teamId))}});
        if (row.teamId == game.TeamId())
            board["MyTeam"] = entries.back();
    }
    board["Leaderboard"] = std::move(entries);
    board["eventId"] = round.id;
    return board;
}

} // namespace kit
