#include "kit/social/Teams.h"

#include "kit/core/Errors.h"
#include "kit/shared/Player.h"
#include "kit/shared/Wallet.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace kit {
namespace {

Node PeopleNames(const Game& game)
{
    return game.Tuning("kitrules")["Clubs"]["MemberNames"];
}

Node BotNames(const Game& game)
{
    return game.Tuning("bots")["DynamicBotNames"];
}

// One for each name, so that no name comes twice on a board.
int64_t TeamsPerLeague(const Game& game)
{
    return PeopleNames(game).Size() + BotNames(game).Size();
}

std::string IdOf(int64_t league, int64_t number)
{
    return "team_" + std::to_string(league) + '_' + std::to_string(number);
}

std::string NameOf(const Game& game, int64_t league, int64_t number)
{
    const int64_t leagues = game.Tuning("tournaments")["TournamentsByLeague"].Size();
    const int64_t index = (number + league * TeamsPerLeague(game) / leagues) % TeamsPerLeague(game);
    const int64_t people = PeopleNames(game).Size();
    return index < people ? PeopleNames(game)[index].Text() : BotNames(game)[index - people].Text();
}

Team OwnTeam(const Game& game)
{
    const Node user = game.Data("User");
    return {.id = game.TeamId(),
            .name = user["Id"].Text(),
            .picture = user["ProfilePicture"].Text(),
            .portrait = user["ProfilePortrait"].Text(),
            .facebookId = game.Data("Social")["social_ids"]["facebook"].Text(""),
            .hasSeasonPass = game.Data("SeasonPass")["SeasonPassPurchased"].Bool(),
            .league = game.Data("WeeklyLeagueIndex").Int(),
            .level = TeamLevel(game),
            .trophies = Balance(game, "Trophy")};
}

Team MadeUpTeam(const Game& game, int64_t league, int64_t number)
{
    Team team{.id = IdOf(league, number), .name = NameOf(game, league, number), .league = league};
    const Node rules = game.Tuning("kitrules")["Teams"];
    const Node cards = game.Tuning("cards")["CardsInOrder"];
    Random random(SeedFromText(team.id));
    team.picture = cards[random.Below(cards.Size())].Text();
    team.level = random.Between(rules["LevelsByLeague"].AtOrLast(league));
    team.trophies = random.Between(rules["TrophiesByLeague"].AtOrLast(league));
    team.hasSeasonPass = random.Chance(rules["SeasonPassShare"].Number());
    return team;
}

} // namespace

Team TeamWithId(const Game& game, Text id)
{
    if (id == game.TeamId())
        return OwnTeam(game);

    unsigned league = 0;
    unsigned number = 0;
    const bool isMadeUp = std::sscanf(std::string(id).c_str(), "team_%4u_%4u", &league, &number) == 2 &&
                          id == IdOf(league, number) && number < TeamsPerLeague(game) &&
                          league < game.Tuning("tournaments")["TournamentsByLeague"].Size();
    Require(isMadeUp, "UnknownTeam");
    return MadeUpTeam(game, league, number);
}

Ids TeamsOfLeague(const Game& game, int64_t league)
{
    Ids ids(TeamsPerLeague(game));
    for (int64_t number = 0; number < std::ssize(ids); ++number)
        ids[number] = IdOf(league, number);
    return ids;
}

Ids DrawTeams(const Game& game, int64_t league, int64_t count, Text occasion)
{
    Random random(SeedFromText(game.TeamId() + std::string(occasion)));
    Ids rest = TeamsOfLeague(game, league);
    Ids drawn;
    while (std::ssize(drawn) < count && !rest.empty())
        drawn.push_back(random.Take(rest));
    return drawn;
}

int64_t MadeUpScore(Text teamId, int64_t top, int64_t start, int64_t end, int64_t time)
{
    Random random(SeedFromText(std::string(teamId) + '@' + std::to_string(start)));
    // Few teams are keen. Some start fast and some finish fast, so places change on the way.
    const double keenness = std::pow(random.Fraction(), 2);
    const double lateness = 0.5 + random.Fraction();
    const double elapsed = std::clamp(static_cast<double>(time - start) / static_cast<double>(end - start), 0.0, 1.0);
    return std::llround(static_cast<double>(top) * keenness * std::pow(elapsed, lateness));
}

} // namespace kit
