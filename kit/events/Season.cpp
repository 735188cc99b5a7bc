// The season tournament: rounds back to back, each a leaderboard that the client simulates around the player's score.

#include "kit/core/Rule.h"
#include "kit/events/Prizes.h"
#include "kit/events/Schedule.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"
#include "kit/shared/Placing.h"
#include "kit/shared/Player.h"
#include "kit/shared/Wallet.h"

#include <algorithm>

namespace kit {
namespace {

// The client scores the simulated teams the same way: this for a win, plus the difference in runs.
constexpr int64_t kPointsForWin = 1000;
// The entry screen promises this multiple of a match's cost, whatever the world.
constexpr int64_t kWinPayoutFactor = 2;

Node Rules(const Game& game)
{
    return game.Tuning("seasontournaments");
}

auto Season(auto& game)
{
    return game.Data("SeasonTournament");
}

auto Boards(auto& game)
{
    return Season(game)["tournamentState"];
}

// The empty id stands for the active round's.
auto Entry(auto& game, Text id)
{
    return Boards(game)["tournaments"][id.empty() ? Boards(game)["ActiveTournamentId"].Text() : std::string(id)];
}

Node EntryOfRound(const Game& game, const Node& round)
{
    return Entry(game, round["leaderboardKey"].Text());
}

Node OwnDifficulty(const Game& game)
{
    const Node event = Rules(game)["Seasons"][Season(game)["ActiveTuningId"].Text()];
    return event["Difficulty"][Season(game)["Difficulty"].Text()];
}

// What the player has paid for the event, as long as it is not given back.
Edit PaidFee(Game& game)
{
    return game.Kit("SeasonTournament")["Paid"];
}

json::value EmptyRecord()
{
    return {{"Wins", 0}, {"Losses", 0}, {"Draws", 0}, {"GoalsScored", 0}, {"GoalsConceded", 0}};
}

int64_t GamesIn(const Node& entry)
{
    const Node record = entry["userRecord"];
    return record["Wins"].Int() + record["Losses"].Int() + record["Draws"].Int();
}

bool IsActive(const Game& game, Text id, int64_t now)
{
    const Node entry = Entry(game, id);
    return entry.Exists() && entry["StartTime"].Int() <= now && now < entry["EndTime"].Int();
}

int64_t TimeRemaining(const Game& game, int64_t now, Text id)
{
    return std::max<int64_t>(Entry(game, id)["EndTime"].Int(0) - now, 0);
}

bool ShouldFinalize(const Game& game, int64_t now, int64_t index)
{
    const Node round = Season(game)["Rounds"][index];
    if (!round.Exists() || round["finalized"].Bool())
        return false;
    const Node entry = EntryOfRound(game, round);
    return now >= entry["EndTime"].Int() && GamesIn(entry) > 0;
}

bool HasRoundToFinalize(const Game& game, int64_t now)
{
    return std::ranges::any_of(Season(game)["Rounds"].Children(),
                               [&](const Node& round) { return ShouldFinalize(game, now, round.Index()); });
}

Node PromotionAndDemotionRank(const Game& game, Text scheduleKey)
{
    const Node rules = Rules(game);
    return rules["LeagueChangeThreshold"][rules["Tournaments"][scheduleKey]["LeagueChangeThreshold"].Text()];
}

std::string PrizeForRank(const Game& game, Text scheduleKey, int64_t rank)
{
    return PrizeForPlace(Rules(game)["Tournaments"][scheduleKey]["PlaceRewards"], rank);
}

// The client reads the start as a text, and keeps its own where that is empty. Rounds start with their event anyway.
json::object ScheduleForClient(const Game& game, Text key)
{
    const Node stored = Rules(game)["Tournaments"][key];
    json::object schedule = stored.Json().as_object();
    if (!schedule["StartTime"].is_string())
        schedule["StartTime"] = "";
    return schedule;
}

// Answers the id of the round's leaderboard.
std::string AddRound(Game& game, const Node& round, int64_t start, int64_t end)
{
    const std::string seasonId = Season(game)["ActiveSeasonId"].Text();
    const std::string key = round["TournamentId"].Text();
    const std::string id = seasonId + '_' + key + '_' + std::to_string(Season(game)["Rounds"].Size());
    Season(game)["Rounds"].Append({{"tournamentStateKey", seasonId},
                                   {"leaderboardKey", id},
                                   {"format", round["Format"]},
                                   {"qualified", false},
                                   {"finalized", false}});
    Entry(game, id).Set({{"tuningId", key},
                         {"randomSeedLong", game.Pool("SeasonTournament").Below(INT32_MAX)},
                         {"divisionIndex", CurrentWorld(game)},
                         {"trophyCount", game.Data("Trophies")["Max"]},
                         {"StartTime", start},
                         {"Duration", end - start},
                         {"EndTime", end},
                         {"MaxGames", Rules(game)["Tournaments"][key]["MaxGames"]},
                         {"userScore", 0.0},
                         {"userRecord", EmptyRecord()},
                         {"scoringMode", "MatchRecord"}});
    return id;
}

// Of the qualifiers the player gets only the one that runs, and may enter again for a later one.
json::array AddRounds(Game& game, const Node& rounds, int64_t eventStart)
{
    json::array leaderboards;
    int64_t end = eventStart;
    for (const Node& round : rounds.Children()) {
        const int64_t start = end;
        end += Rules(game)["Tournaments"][round["TournamentId"].Text()]["Duration"].Int();
        if (round["Format"].Text() == "Qualifier" && (game.Now() < start || game.Now() >= end))
            continue;
        leaderboards.push_back(
            {{"tournamentId", AddRound(game, round, start, end)}, {"tournamentKey", round["TournamentId"]}});
    }
    return leaderboards;
}

json::object Enter(Game& game, Text key, Text difficultyKey)
{
    const Event event = EnterEvent(game, EventKind::kSeason);
    Require(event.key == key, "The event does not run");
    const Node difficulty = Rules(game)["Seasons"][key]["Difficulty"][difficultyKey];
    RequireDifficulty(game, difficulty);
    const Edit season = Season(game);
    Require(season["ActiveSeasonId"].Text() != event.id || TimeRemaining(game, game.Now(), "") == 0,
            "The player takes part already");
    Require(!HasRoundToFinalize(game, game.Now()), "A prize of the last season still waits");
    // The fee is for the event, with all its qualifiers.
    const bool hasPaid = season["ActiveSeasonId"].Text() == event.id && season["Difficulty"].Text() == difficultyKey;
    const Bag fee = hasPaid ? Bag() : Bag(difficulty["EntryCost"]);
    if (!hasPaid)
        PaidFee(game).Set(fee);

    season["ActiveSeasonId"].Set(event.id);
    season["ActiveTuningId"].Set(key);
    season["Difficulty"].Set(difficultyKey);
    season["QualifiedRound"].Set(-1);
    season["FailedQualificationRound"].Set(-1);
    season["Rounds"].Set(json::array());
    Boards(game)["tournaments"].Set(json::object());
    const json::array leaderboards = AddRounds(game, difficulty["Rounds"], event.start);
    Require(season["Rounds"][0]["format"].Text("") == "Qualifier", "It is too late to qualify");

    Boards(game)["ActiveTournamentId"].Set(season["Rounds"][0]["leaderboardKey"]);
    Boards(game)["FirstStartTime"].Set(Entry(game, "")["StartTime"]);
    return {{"leaderboards", leaderboards}, {"StartTime", event.start}, {"cost", Pay(game, fee)}};
}

// An update may have dropped or renamed them.
bool HasRulesOfRounds(const Game& game)
{
    return std::ranges::all_of(Boards(game)["tournaments"].Children(), [&](const Node& entry) {
        return OwnDifficulty(game).Exists() && Rules(game)["Tournaments"].Has(entry["tuningId"].Text());
    });
}

void ForgetRounds(Game& game)
{
    Season(game)["ActiveSeasonId"].Set("");
    Season(game)["Rounds"].Set(json::array());
    Boards(game)["ActiveTournamentId"].Set("");
    Boards(game)["tournaments"].Set(json::object());
}

// An update may lack the season that the player is in. It ends there: what he has played is paid at once, and the fee
// comes back. The rounds to come begin there, too, or a screen would count down to them.
void EndWithItsCalendar(Game& game, const SessionStarted&)
{
    const Edit season = Season(game);
    // Older saves do not tell it.
    if (!PaidFee(game).Exists())
        PaidFee(game).Set(Bag(OwnDifficulty(game)["EntryCost"]));
    const bool hasRules = HasRulesOfRounds(game);
    if (hasRules && IsRunning(game, EventKind::kSeason, season["ActiveSeasonId"].Text()))
        return;
    // Without its rules nobody can rank the player, and the fee stands in for the prize.
    bool isFeeDue = !hasRules && HasRoundToFinalize(game, game.Now());
    for (const Edit& entry : Boards(game)["tournaments"].Children()) {
        isFeeDue |= entry["EndTime"].Int() > game.Now();
        for (const Text time : {"StartTime", "EndTime"})
            entry[time].Set(std::min(entry[time].Int(), game.Now()));
    }
    if (isFeeDue) {
        LeaveForHub(game, {.currency = Bag(PaidFee(game))});
        PaidFee(game).Set(Bag());
        // A later update may have the season again. Whoever enters it then pays again.
        season["ActiveSeasonId"].Set("");
    }
    // The hub would try to rank him at each visit, and show nothing of what waits.
    if (!hasRules)
        ForgetRounds(game);
}

// The round may have ended while the client looked for an opponent. That match is played, but counts for nothing.
void PrepareMatch(Game& game, const MatchStarting& match)
{
    if (!IsMatchOf(game, match.input, EventKind::kSeason))
        return;
    const Node season = Season(game);
    Require(season["ActiveTuningId"].Text() == match.input["opKey"].Text(), "The player takes no part");

    const Node entry = Entry(game, "");
    if (!IsActive(game, "", game.Now()) || GamesIn(entry) >= entry["MaxGames"].Int())
        return;
    match.fee = Bag(OwnDifficulty(game)["MatchCost"]);
    match.input["wager"].Set(match.fee * kWinPayoutFactor);
    match.input["opLeaderboardId"].Set(entry.Key());
    match.input["shouldTrackTrophies"].Set(false);
}

void CountMatch(Game& game, const MatchEnded& match)
{
    if (!IsMatchOf(game, match.input, EventKind::kSeason))
        return;
    const Edit entry = Entry(game, "");
    // An update has dropped the round's rules since the match began.
    if (!entry.Exists())
        return;
    json::value change = EmptyRecord();
    double points = 0;
    if (match.input["opLeaderboardId"].Text("") == entry.Key()) {
        const int64_t scored = match.own["score"].Int();
        const int64_t conceded = match.opponent["score"].Int();
        change.at(MatchEnded::kCounters[match.result]) = 1;
        change.at("GoalsScored") = scored;
        change.at("GoalsConceded") = conceded;
        points = scored - conceded + (match.result == MatchEnded::Win ? kPointsForWin : 0);
    }

    for (const auto& [counter, amount] : change.get_object())
        entry["userRecord"][counter].Add(amount.as_int64());
    entry["userScore"].Set(entry["userScore"].Number() + points);
    match.answer["opTournamentData"] = {{"tournamentId", entry.Key()},
                                        {"tournamentScore", entry["userScore"]},
                                        {"tournamentScoreChange", points},
                                        {"tournamentRecord", entry["userRecord"]},
                                        {"tournamentRecordChange", change}};
}

Edit RoundToFinalize(Game& game, Text id)
{
    for (const Edit& round : Season(game)["Rounds"].Children())
        if (round["leaderboardKey"].Text() == id && ShouldFinalize(game, game.Now(), round.Index()))
            return round;
    Refuse("The round is not due");
}

void Advance(Game& game, const Edit& round, bool isQualified)
{
    round["finalized"].Set(true);
    round["qualified"].Set(isQualified);
    if (round["format"].Text() == "Qualifier")
        Season(game)[isQualified ? "QualifiedRound" : "FailedQualificationRound"].Set(round.Index());
    if (const Node next = Season(game)["Rounds"][round.Index() + 1]; isQualified && next.Exists())
        Boards(game)["ActiveTournamentId"].Set(next["leaderboardKey"]);
}

int64_t ChangeLeague(Game& game, const Node& ranks, int64_t rank)
{
    const Edit league = Boards(game)["LeagueIndex"];
    const LeagueLadder ladder{ranks[0].Int(), ranks[1].Int(), Rules(game)["TournamentsByLeague"].Size() - 1};
    const int64_t change = ladder.LeagueAfter(league.Int(), rank) - league.Int();
    league.Add(change);
    return change;
}

json::object FinalizeRound(Game& game, Text id, int64_t reportedRank)
{
    const Edit round = RoundToFinalize(game, id);
    const Node entry = Entry(game, id);
    const std::string key = entry["tuningId"].Text();
    // The client reports -1 for a player whom it cannot find in the standings.
    const int64_t rank = reportedRank >= 1 ? reportedRank : Rules(game)["Tournaments"][key]["NumTeams"].Int();
    const Node ranks = PromotionAndDemotionRank(game, key);

    Advance(game, round, rank <= ranks[0].Int());
    EnqueueCrate(game, PrizeForRank(game, key, rank));
    return {{"tournamentId", id},
            {"tournamentTuningKey", key},
            {"tournamentStart", entry["StartTime"]},
            {"tournamentEnd", entry["EndTime"]},
            {"finalRank", rank},
            {"leagueChange", round["format"].Text() == "Final" ? ChangeLeague(game, ranks, rank) : 0},
            {"eventKey", Season(game)["ActiveTuningId"]},
            {"eventDifficulty", Season(game)["Difficulty"]}};
}

json::object Finalize(Game& game, const Node& standings)
{
    json::array results;
    for (const Node& standing : standings.Children())
        results.push_back(FinalizeRound(game, standing["tournamentId"].Text(), standing["finalRank"].Int()));
    return {{"finalizationResults", results}};
}

void MarkViewed(Game& game)
{
    const Node entry = Entry(game, "");
    Require(entry.Exists(), "The player takes no part");
    const Edit boards = Boards(game);
    boards["LastViewedTournamentId"].Set(entry.Key());
    boards["LastViewedTournamentTime"].Set(game.Now());
    boards["LastViewedTournamentPoints"].Set(entry["userScore"]);
    boards["LastViewedTournamentRecord"].Set(entry["userRecord"]);
}

Node League(const Game& game, int64_t index)
{
    return Rules(game)["TournamentsByLeague"][index];
}

const Module<"season_tournament_core"> kCore{
    {"get", [](const Game& game, Text name) { return Plain(Season(game)[name]); }},
    {"get_dict", Season<const Game>},
    {"get_all_difficulties",
     [](const Game& game, Text key) { return Rules(game)["Seasons"][key]["Difficulty"].Keys(); }},
    {"has_failed_qualification_round",
     [](const Game& game) { return Season(game)["FailedQualificationRound"].Int() != -1; }},
    {"get_start_time", [](const Game& game, Text id) { return Entry(game, id)["StartTime"].Int(0); }},
    {"get_end_time", [](const Game& game, Text id) { return Entry(game, id)["EndTime"].Int(0); }},
    {"get_time_remaining", TimeRemaining},
    {"get_max_games", [](const Game& game, Text id) { return Entry(game, id)["MaxGames"].Int(0); }},
    {"get_tournament_tuning_id", [](const Game& game, Text id) { return Entry(game, id)["tuningId"].Text(""); }},
    {"get_tournament_data", [](const Game& game, Text id) { return Plain(Entry(game, id)); }},
    {"get_active_tournament_id", [](const Game& game) { return Boards(game)["ActiveTournamentId"].Text(); }},
    {"get_last_viewed_tournament_id", [](const Game& game) { return Boards(game)["LastViewedTournamentId"].Text(); }},
    {"get_last_viewed_tournament_time",
     [](const Game& game) { return Boards(game)["LastViewedTournamentTime"].Int(); }},
    {"get_last_viewed_tournament_points",
     [](const Game& game) { return Boards(game)["LastViewedTournamentPoints"].Number(); }},
    {"get_last_viewed_tournament_record", [](const Game& game) { return Boards(game)["LastViewedTournamentRecord"]; }},
};

const Module<"season_tournament_manager"> kManager{
    {"should_finalize_round", ShouldFinalize},
    {"has_completed_tournaments", HasRoundToFinalize},
    {"is_tournament_active", IsActive},
    {"is_complete", [](const Game& game, int64_t now, Text id) { return TimeRemaining(game, now, id) == 0; }},
    {"get_current_tournament_ids", [](const Game& game) { return Boards(game)["tournaments"].Keys(); }},
    // There are no other players' results to wait for.
    {"get_finalization_buffer_time", [] { return 0.0; }},
    {"get_tournament_schedule", ScheduleForClient},
    {"get_reward_for_rank", PrizeForRank},
    {"get_league_index", [](const Game& game) { return Boards(game)["LeagueIndex"].Int(); }},
    {"get_league_count", [](const Game& game) { return Rules(game)["TournamentsByLeague"].Size(); }},
    {"get_league_change_threshold", PromotionAndDemotionRank},
    {"get_league_client_asset_id",
     [](const Game& game, int64_t index) { return League(game, index)["clientId"].Text(); }},
    {"get_league_key_by_index", [](const Game& game, int64_t index) { return League(game, index)["Key"].Text(); }},
};

const Commands kCommands{
    {"CreateSeasonTournament", Enter},
    {"FinalizeLeaderboards", Finalize, R"({"finalizationResults": []})"},
    {"UpdateLeaderboardLastViewed", MarkViewed},
};

const Listener<SessionStarted> kEndWithItsCalendar{EndWithItsCalendar};
const Listener<MatchStarting> kPrepareMatch{PrepareMatch};
const Listener<MatchEnded> kCountMatch{CountMatch};

} // namespace
} // namespace kit
