// A team's public profile, from which the client can also build an opponent.

#include "kit/social/Profiles.h"

#include "kit/core/Rule.h"
#include "kit/session/Session.h"
#include "kit/shared/Player.h"
#include "kit/social/Clubs.h"
#include "kit/social/Teams.h"

#include <algorithm>
#include <map>

namespace kit {
namespace {

json::array ValuesOf(const Node& object)
{
    return ToJson(object.Children()).get_array();
}

json::object OwnBelongings(const Game& game)
{
    const Node cards = game.Data("Cards");
    return {{"MatchResult", game.Data("MatchResult")},
            {"MaxTrophyCount", game.Data("Trophies")["Max"]},
            {"Currencies", game.Data("Currency")["balance"]},
            {"Decks", cards["Decks"]},
            {"ActiveDeck", cards["ActiveDeck"]},
            {"OwnedCards", cards["Owned"]},
            {"ActiveEmotes", game.Data("Emotes")["Active"]},
            {"ActiveEquipment", ValuesOf(game.Data("Equipment")["ActiveEquipment"])},
            {"ActiveEquipmentLevels", ValuesOf(game.Data("Equipment")["ActiveEquipmentLevels"])},
            {"ActiveHomeRun", game.Data("Cosmetics")["ActiveHomeRun"]},
            {"ActiveBallTrail", game.Data("Cosmetics")["ActiveBallTrail"]}};
}

// One card for each field position, from the worlds that the team has reached.
Ids MadeUpDeck(const Game& game, const Team& team, Random& random)
{
    const int64_t world = WorldOpenedBy(game, team.trophies);
    std::vector<Ids> byPosition(game.Tuning("cards")["StarterCards"].Size());
    for (const Node& card : Definitions(game, Collection::Cards).Children())
        if (card["Enabled"].Bool() && card["Division"].Int() <= world)
            byPosition.at(card["Position"].Int()).push_back(card.Key());

    Ids deck;
    for (const Ids& cards : byPosition)
        deck.push_back(random.Pick(cards));
    return deck;
}

// The columns that are not named are 0.
json::object MadeUpCareer(const Node& like, const std::map<std::string, int64_t>& sums)
{
    json::array row;
    for (const Node& key : like["statKeys"].Children())
        row.push_back(sums.contains(key.Text()) ? sums.at(key.Text()) : 0);
    return {{"statKeys", like["statKeys"]}, {"playerStatsSum", row}, {"playerStats", json::object()}};
}

std::map<std::string, int64_t> MadeUpBatting(int64_t runs, Random& random)
{
    const auto perHundredRuns = [&](int64_t least, int64_t most) { return runs * random.Between(least, most) / 100; };
    return {{"RunsScored", runs},
            {"AtBatCount", perHundredRuns(330, 400)},
            {"SinglesCount", perHundredRuns(80, 110)},
            {"DoublesCount", perHundredRuns(30, 50)},
            {"TriplesCount", perHundredRuns(8, 18)},
            {"HomerunsCount", perHundredRuns(12, 25)},
            {"GrandSlams", perHundredRuns(1, 3)},
            {"StrikeOuts", perHundredRuns(20, 50)}};
}

json::object MadeUpBests(int64_t wins, int64_t coins, int64_t mostUsualRuns, Random& random)
{
    const int64_t scored = mostUsualRuns + random.Between(2, 8);
    const int64_t conceded = mostUsualRuns + random.Between(2, 8);
    return {{"CoinsWon", coins},
            {"WinStreak", std::min(wins, random.Between(3, 12))},
            {"PointsForInATurn", scored * 2 / 3},
            {"PointsAgainstInATurn", conceded * 2 / 3},
            {"PointsForInAMatch", scored},
            {"PointsAgainstInAMatch", conceded},
            {"TotalPointsInAMatchPlayer", scored},
            {"TotalPointsInAMatchOpponent", std::min(scored, conceded) - 1},
            {"BestMatchScoreDifferentialPlayer", scored - 1},
            {"BestMatchScoreDifferentialOpponent", random.Between(0, 1)},
            {"WorstMatchScoreDifferentialPlayer", random.Between(0, 2)},
            {"WorstMatchScoreDifferentialOpponent", conceded}};
}

json::object MadeUpRecord(const Game& game, const Team& team, Random& random)
{
    const Node rules = game.Tuning("kitrules")["Teams"];
    const auto matches = [&] { return (team.level + 1) * random.Between(rules["WinsOrLossesPerLevel"]); };
    const int64_t wins = matches();
    const int64_t losses = matches();
    const auto runs = [&] { return (wins + losses) * random.Between(rules["RunsPerMatch"]); };
    const int64_t coinsPerWin = game.Tuning("rank")["EntryFee"][WorldOpenedBy(game, team.trophies)].Int();
    const int64_t scored = runs();
    const int64_t conceded = runs();
    const Node like = game.Data("MatchResult");

    const json::object result{
        {"Wins", wins}, {"Losses", losses}, {"Draws", 0}, {"GoalsScored", scored}, {"GoalsConceded", conceded}};
    return {{"AllMatchesPlayed", wins + losses},
            {"WinStreak", 0},
            {"MatchHistory", json::array()},
            {"result", result},
            {"allTimeRecords", MadeUpBests(wins, wins * coinsPerWin, rules["RunsPerMatch"][1].Int(), random)},
            {"batterCareerStats", MadeUpCareer(like["batterCareerStats"], MadeUpBatting(scored, random))},
            {"pitcherCareerStats", MadeUpCareer(like["pitcherCareerStats"], {{"RunsAllowed", conceded}})}};
}

json::object MadeUpBelongings(const Game& game, const Team& team)
{
    Random random(SeedFromText(team.id + " belongings"));
    const Ids deck = MadeUpDeck(game, team, random);
    const Node levels = game.Tuning("bots")["TrophyCountToManagerLevelMapping"].AtOrLast(team.league)["card_level"];
    json::object cards;
    for (const std::string& card : deck) {
        const int64_t level = levels[Definitions(game, Collection::Cards)[card]["Rarity"].Int()].Int();
        cards[card] = {{"CardId", card}, {"Duplicates", 0}, {"Level", level}, {"PlayCount", 0}, {"Viewed", 0}};
    }

    const size_t slots = game.Data("Equipment")["ActiveEquipment"].Size();
    return {{"MatchResult", MadeUpRecord(game, team, random)},
            {"MaxTrophyCount", team.trophies},
            {"Currencies", json::object{{"Trophy", team.trophies}}},
            {"Decks", json::array(1, ToJson(deck))},
            {"ActiveDeck", 0},
            {"OwnedCards", cards},
            {"ActiveEmotes", game.Tuning("kitrules")["Cosmetics"]["StarterEmotes"]},
            {"ActiveEquipment", json::array(slots, "")},
            {"ActiveEquipmentLevels", json::array(slots, 0)},
            {"ActiveHomeRun", ""},
            {"ActiveBallTrail", ""}};
}

json::object InfoOn(const Game& game, const Team& team, const Node& club)
{
    json::object info = team.id == game.TeamId() ? OwnBelongings(game) : MadeUpBelongings(game, team);
    info.insert({{"Name", team.name},
                 {"Modified", game.RealNow()},
                 {"WeeklyTournamentLevel", team.league},
                 {"TeamLevel", team.level},
                 {"SeasonPassPurchased", team.hasSeasonPass},
                 {"FacebookId", team.facebookId},
                 {"FacebookName", ""},
                 {"ProfilePicture", team.picture},
                 {"ProfilePortrait", team.portrait}});
    const json::object badge = ClubBadge(club);
    info.insert(badge.begin(), badge.end());
    return info;
}

json::object Profile(const Game& game, Text id, const json::value& info)
{
    return {{"timestamp", game.RealNow()}, {"id", id}, {"playerInfo", info}};
}

json::object Answer(const json::array& profiles)
{
    return {{"Payload", {{"Matches", profiles}, {"MatchPoolSize", std::ssize(profiles)}, {"FullResults", true}}}};
}

json::object Profiles(const Game& game, const Ids& teamIds)
{
    const std::vector<Node> clubs = AllClubs(game);
    json::array profiles;
    for (const std::string& id : teamIds)
        profiles.push_back(Profile(game, id, InfoOn(game, TeamWithId(game, id), FindClub(clubs, id))));
    return Answer(profiles);
}

json::object TeamProfile(Session& session, const Game& game, Text id)
{
    if (const json::object* info = session.live.OpponentInfo(id))
        return Answer({Profile(game, id, *info)});
    return Profiles(game, {std::string(id)});
}

json::object TournamentTeams(const Game& game, Text leaderboardId, int64_t count)
{
    return Profiles(game, DrawTeams(game, game.Data("WeeklyLeagueIndex").Int(), count, leaderboardId));
}

// The next match's opponent. A search that is called off and begun again meets the same team.
json::object FindOpponent(const Game& game)
{
    const int64_t matches = game.Data("MatchResult")["AllMatchesPlayed"].Int();
    return Profiles(game, DrawTeams(game, game.Data("WeeklyLeagueIndex").Int(), 1, "match " + std::to_string(matches)));
}

const Requests kRequests{
    {"Matchmake", FindOpponent},
    {"GetTeamProfile", TeamProfile},
    {"GetWeeklyTournamentTeams", TournamentTeams},
};

} // namespace

json::object OwnProfile(const Game& game)
{
    json::object info = InfoOn(game, TeamWithId(game, game.TeamId()), FindClub(AllClubs(game), game.TeamId()));
    // The longest part, and only its owner sees it.
    for (const Text career : {"batterCareerStats", "pitcherCareerStats"})
        info.at("MatchResult").at(career).as_object()["playerStats"] = json::object();
    return info;
}

} // namespace kit
