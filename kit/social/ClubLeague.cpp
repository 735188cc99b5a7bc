#include "kit/social/ClubLeague.h"

#include "kit/core/Rule.h"
#include "kit/shared/Notices.h"
#include "kit/social/Clubs.h"
#include "kit/social/Inbox.h"
#include "kit/social/Teams.h"

#include <algorithm>

namespace kit {
namespace {

struct Standing {
    Node club;
    int64_t medals;
};

Node Rules(const Game& game)
{
    return LeagueRules(game, "Clubs");
}

int64_t TopDivision(const Game& game)
{
    return Rules(game)["MaxDivision"].Int();
}

bool IsEnabled(const Game& game)
{
    return AreClubsEnabled(game) && game.Tuning("clubleagues_versioned")["Enabled"].Bool();
}

bool IsOwn(const Game& game, const Node& club)
{
    return club["Members"].Has(game.TeamId());
}

// -1 without a club.
int64_t OwnDivision(const Game& game)
{
    return OwnClub(game)["Attributes"]["Division"].Int(-1);
}

std::string EventId(const Week& week)
{
    return "clubs_" + std::to_string(week.start);
}

// None for a club that did not play in that division in that week. Of the player's, only the last two are known.
std::optional<int64_t> MedalsOf(const Game& game, const Node& club, const MedalCount& count)
{
    const bool isInDivision = club["Attributes"]["Division"].Int() == count.division;
    if (isInDivision && (!IsOwn(game, club) || count.week.end > club["Week"].Int()))
        return ClubMedals(game, club, count);
    const Node last = club["LastWeek"];
    if (last["Start"].Int(-1) == count.week.start && last["Division"].Int() == count.division)
        return last["Medals"].Int();
    return std::nullopt;
}

// The best first.
std::vector<Standing> Standings(const Game& game, const MedalCount& count)
{
    std::vector<Standing> standings;
    for (const Node& club : ClubsOfLeague(game, count.division))
        if (const auto medals = MedalsOf(game, club, count);
            medals && std::ssize(standings) < Rules(game)["Size"].Int())
            standings.push_back({club, *medals});
    std::ranges::stable_sort(standings, std::greater(), &Standing::medals);
    return standings;
}

json::array DescribeStandings(const Game& game, const MedalCount& count)
{
    json::array rows;
    for (const auto& [club, medals] : Standings(game, count)) {
        json::object summary = SummariseClub(game, club, count);
        summary["Attributes"].at("Medals") = medals;
        rows.push_back({{"user_id", club["ClanId"]},
                        {"rank", std::ssize(rows) + 1},
                        {"division", count.division},
                        {"score", medals},
                        {"club_metadata", summary}});
    }
    return rows;
}

MedalCount TopDivisionBefore(const Game& game, const Week& week)
{
    return {WeekAt(game, week.start - 1), week.start, TopDivision(game)};
}

// The player and the members of the top league's clubs, by trophies.
json::array BestTeams(const Game& game)
{
    const std::vector<Node> clubs = ClubsOfLeague(game, TopDivision(game));
    std::vector<Team> teams{TeamWithId(game, game.TeamId())};
    for (const Node& club : clubs)
        for (const std::string& id : club["Members"].Keys())
            if (std::ranges::find(teams, id, &Team::id) == teams.end())
                teams.push_back(TeamWithId(game, id));
    std::ranges::stable_sort(teams, std::greater(), &Team::trophies);
    teams.resize(std::min(std::ssize(teams), LeagueRules(game, "Weekly")["Size"].Int()));

    json::object attributesByClub;
    for (const Node& club : clubs)
        attributesByClub[club["ClanId"].Text()] =
            SummariseClub(game, club, CountNow(game, club["Attributes"]["Division"].Int())).at("Attributes");

    json::array rows;
    for (const Team& team : teams) {
        const std::string clubId = FindClub(clubs, team.id)["ClanId"].Text("");
        rows.push_back({{"id", team.id},
                        {"rank", std::ssize(rows)},
                        {"score", static_cast<double>(team.trophies)},
                        {"club_metadata", attributesByClub[clubId]},
                        {"user_data",
                         {{"fbid", team.facebookId},
                          {"name", team.name},
                          {"leagueIndex", team.league},
                          {"club_id", clubId},
                          {"ProfilePortrait", team.portrait},
                          {"ProfilePicture", team.picture},
                          {"SeasonPassPurchased", team.hasSeasonPass}}}});
    }
    return rows;
}

json::object DescribeLeague(Game& game)
{
    Require(IsEnabled(game), "Disabled");
    OpenClubs(game);
    const MedalCount count = CountNow(game, OwnDivision(game));
    json::object contributions;
    for (const Node& member : OwnClub(game)["Members"].Children())
        contributions[member.Key()] = MemberMedals(game, member, count);

    json::object league = BoardFrame(Rules(game), count.week.start, count.week.end);
    // The standings draw their line above the club of this rank, and one row higher where a promotion line takes a row.
    league["BucketDemote"] = Rules(game)["DemoteRank"].Int() + (OwnDivision(game) < TopDivision(game) ? 2 : 1);
    league["Leaderboard"] = OwnClub(game).Exists() ? DescribeStandings(game, count) : json::array();
    league["CapstoneLeaderboard"] = DescribeStandings(game, CountNow(game, TopDivision(game)));
    league["PrevCapstone"] = DescribeStandings(game, TopDivisionBefore(game, count.week));
    league["GlobalTeamLeaderboard"] = BestTeams(game);
    league["Contributions"] = std::move(contributions);
    return league;
}

json::value DescribeChampion(const Standing& winner, const Week& week)
{
    return {{"ClanName", winner.club["Attributes"]["ClanName"]},
            {"ClanId", winner.club["ClanId"]},
            {"Emblem", winner.club["Attributes"]["Emblem"]},
            {"Score", static_cast<double>(winner.medals)},
            {"LeagueIndex", week.number},
            {"EventId", EventId(week)}};
}

// The winners of the top division in the last weeks, the latest last.
json::array Champions(Game& game, int64_t count)
{
    OpenClubs(game);
    json::array champions;
    for (Week week = WeekAt(game, game.RealNow()); week.number > 1 && std::ssize(champions) < count;) {
        const MedalCount last = TopDivisionBefore(game, week);
        week = last.week;
        const Node ownTitle = game.Kit("ClubTitles")[EventId(week)];
        const std::vector<Standing> standings = Standings(game, last);
        if (ownTitle.Exists() || !standings.empty())
            champions.insert(champions.begin(),
                             ownTitle.Exists() ? ownTitle.Json() : DescribeChampion(standings.front(), week));
    }
    return champions;
}

json::object LatestChampion(Game& game)
{
    const json::array champions = Champions(game, 1);
    return {{"ClanInfo", champions.empty() ? json::value() : champions.back()}};
}

void AwardMedals(Game& game, const MatchEnded& match)
{
    if (match.result != MatchEnded::Win || !match.input["shouldTrackMedals"].Bool() || !OwnClub(game).Exists() ||
        !IsEnabled(game))
        return;
    CloseFinishedClubWeek(game);
    const int64_t medals = game.Tuning("clubleagues_versioned")["Scoring"][std::to_string(match.world)].Int();
    game.Kit("ClubMedals").Add(medals);
    match.answer["medals"] = medals;
}

void MarkLeagueViewed(Game& game, int64_t league)
{
    game.Data("ClubLeaderboard").Set({{"LastViewedTime", game.RealNow()}, {"LastViewedLeague", league}});
}

void MarkContributionsViewed(Game& game, int64_t league)
{
    game.Kit("ClubContributions").Set({{"LastViewedTime", game.Now()}, {"LastViewedLeague", league}});
}

bool CanViewContributions(const Game& game, int64_t now)
{
    const int64_t quietTime = ClubRules(game)["ContributionQuietTime"].Int();
    return OwnClub(game).Exists() && now >= game.Kit("ClubContributions")["LastViewedTime"].Int(0) + quietTime;
}

void SetDivision(Game& game, int64_t division)
{
    Require(OwnClub(game).Exists(), "The player is in no club");
    OwnClub(game)["Attributes"]["Division"].Set(std::clamp<int64_t>(division, 0, TopDivision(game)));
}

const Listener<MatchEnded> kAwardMedals{AwardMedals};

const Module<"clan_manager"> kClubs{{"can_view_contribution", CanViewContributions}};

const Module<"team_manager"> kTeams{
    {"get_club_leaderboard_last_viewed_time",
     [](const Game& game) { return game.Data("ClubLeaderboard")["LastViewedTime"].Int(); }},
    {"get_club_leaderboard_last_viewed_league",
     [](const Game& game) { return game.Data("ClubLeaderboard")["LastViewedLeague"].Int(); }},
};

const Commands kCommands{
    {"UpdateClubLeaderboardLastViewed", MarkLeagueViewed},
    {"UpdateClubContributionLastViewed", MarkContributionsViewed},
    {"Debug_SetClanDivision", SetDivision},
};

const Requests kRequests{
    {"FetchTopClanLeaderboardRecord", LatestChampion},
    {"FetchTopClanLeaderboardRecords",
     [](Game& game, int64_t count) { return json::object{{"ClansInfo", Champions(game, count)}}; }},
};

const PolledDocuments kDocuments{{"GetClubsLeagueLeaderboard", DescribeLeague}};

} // namespace

void CloseFinishedClubWeek(Game& game)
{
    const Edit club = OwnClub(game);
    const Week week = WeekAt(game, club["Week"].Int(game.RealNow()));
    if (game.RealNow() < week.end || !IsEnabled(game))
        return;

    const int64_t division = OwnDivision(game);
    const std::vector<Standing> standings = Standings(game, {week, week.end, division});
    const auto own = std::ranges::find_if(standings, [&](const Standing& row) { return IsOwn(game, row.club); });
    const int64_t rank = own - standings.begin() + 1;
    if (rank <= Rules(game)["PromoteRank"].Int())
        club["Attributes"]["Pennants"].Append({{"Timestamp", week.end},
                                               {"EventStartTime", week.start},
                                               {"EventId", EventId(week)},
                                               {"Division", division},
                                               {"Rank", rank}});
    if (rank == 1 && division == TopDivision(game))
        game.Kit("ClubTitles")[EventId(week)].Set(DescribeChampion(*own, week));
    PostClubNotice(game, {.term = "CLUB_NOTICE_WEEK_RESULT",
                          .arguments = {std::to_string(rank)},
                          .prize = ClubRules(game)["WeekPrize"].Json()});

    club["LastWeek"].Set({{"Start", week.start}, {"Division", division}, {"Medals", own->medals}});
    club["Attributes"]["Division"].Set(DivisionAfter(Rules(game), division, rank));
    club["Week"].Set(WeekAt(game, game.RealNow()).start);
    game.Kit("ClubMedals").Set(0);
}

} // namespace kit
