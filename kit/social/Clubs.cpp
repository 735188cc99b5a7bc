#include "kit/social/Clubs.h"

#include "kit/core/Rule.h"
#include "kit/social/CatchUp.h"
#include "kit/social/Teams.h"

#include <algorithm>
#include <cctype>
#include <span>

namespace kit {
namespace {

int64_t RankBySeniority(int64_t seniority)
{
    constexpr int64_t kOfficers[] = {ClubRank::kOwner, ClubRank::kManager, ClubRank::kCoach, ClubRank::kCoach};
    return seniority < std::ssize(kOfficers) ? kOfficers[seniority] : ClubRank::kPlayer;
}

// The player's own first, and then those that he has left.
std::vector<Node> SavedClubs(const Game& game)
{
    std::vector<Node> clubs = game.Kit("FormerClubs").Children();
    if (OwnClub(game).Exists())
        clubs.insert(clubs.begin(), OwnClub(game));
    return clubs;
}

// Without those who have gone over to one of the saved clubs.
Node MadeUpClub(const Node& tuning, std::span<const std::string> teams, const std::vector<Node>& savedClubs)
{
    json::object members;
    for (int64_t seniority = 0; seniority < std::ssize(teams); ++seniority)
        if (!FindClub(savedClubs, teams[seniority]).Exists())
            members[teams[seniority]] = {{"Rank", RankBySeniority(seniority)}, {"Joined", 0}};

    json::object attributes = tuning.Json().as_object();
    attributes.erase("ClanId");
    attributes.erase("MemberCount");
    attributes["Banned"] = json::object();
    attributes["Pennants"] = json::array();
    return Node(tuning.Path(), {{"ClanId", tuning["ClanId"]}, {"Attributes", attributes}, {"Members", members}});
}

// Each takes its members from the teams of its league that have no club yet.
void AddMadeUpClubs(const Game& game, int64_t league, std::vector<Node>& clubs)
{
    const std::vector<Node> savedClubs = SavedClubs(game);
    const Ids teams = TeamsOfLeague(game, league);
    std::span<const std::string> free = teams;
    for (const Node& tuning : ClubRules(game)["MadeUp"].Children()) {
        if (tuning["Division"].Int() != league)
            continue;
        const size_t count = std::min<size_t>(tuning["MemberCount"].Int(), free.size());
        if (!FindClub(savedClubs, tuning["ClanId"].Text()).Exists())
            clubs.push_back(MadeUpClub(tuning, free.first(count), savedClubs));
        free = free.subspan(count);
    }
}

MedalCount CountInOwnDivision(const Game& game, const Node& club)
{
    return CountNow(game, club["Attributes"]["Division"].Int());
}

json::value DescribeMember(const Game& game, const Node& member, const MedalCount& count)
{
    const Team team = TeamWithId(game, member.Key());
    return {{"Name", team.name},
            {"ProfilePicture", team.picture},
            {"PortraitFrame", team.portrait},
            {"fbid", team.facebookId},
            {"PurchasedSeasonPass", team.hasSeasonPass},
            {"Level", team.level},
            {"Rank", member["Rank"]},
            {"Medals", MemberMedals(game, member, count)}};
}

json::value GetClub(Game& game, std::optional<Text> clubOrTeamId)
{
    OpenClubs(game);
    const Node club = clubOrTeamId.value_or("").empty() ? OwnClub(game) : FindClub(AllClubs(game), *clubOrTeamId);
    if (!club.Exists())
        return nullptr;

    const MedalCount count = CountInOwnDivision(game, club);
    json::object document = SummariseClub(game, club, count);
    for (const Node& member : club["Members"].Children())
        document["Members"].get_object()[member.Key()] = DescribeMember(game, member, count);
    return document;
}

bool ContainsIgnoringCase(Text text, Text part)
{
    const auto lower = [](unsigned char letter) { return std::tolower(letter); };
    return part.empty() || !std::ranges::search(text, part, {}, lower, lower).empty();
}

bool Qualifies(const Game& game, const Node& club)
{
    return game.Data("WeeklyLeagueIndex").Int() >= club["Attributes"]["MinLevel"].Int();
}

// A region finds the clubs of its countries, too.
bool IsAt(const Game& game, Text location, Text wanted)
{
    return wanted == "ANY" || wanted == "international" || wanted == location ||
           ClubRules(game)["Regions"][wanted].Contains(location);
}

bool PassesFilter(const Game& game, const Node& club, const Node& filter)
{
    const Node attributes = club["Attributes"];
    return attributes["Division"].Int() >= filter["MinLeague"].Int(0) &&
           IsAt(game, attributes["Location"].Text(), filter["Location"].Text("ANY")) &&
           (filter["IncludeFullClubs"].Bool(true) || !IsFull(game, club)) &&
           (filter["IncludeInviteOnly"].Bool(true) || attributes["Privacy"].Int() != ClubPrivacy::kInviteOnly) &&
           (filter["IncludeDontQualify"].Bool(true) || Qualifies(game, club));
}

// The client lists low search ranks first: those are the clubs that are easiest to get into.
json::object SearchClubs(Game& game, Text name, const Node& filter)
{
    OpenClubs(game);
    json::object found;
    for (const Node& club : AllClubs(game)) {
        const Node attributes = club["Attributes"];
        if (std::ssize(found) == filter["MaxResults"].Int(-1))
            break;
        if (!ContainsIgnoringCase(attributes["ClanName"].Text(), name) || !PassesFilter(game, club, filter))
            continue;
        json::object summary = SummariseClub(game, club, CountInOwnDivision(game, club));
        summary["SearchRank"] = Qualifies(game, club) ? attributes["Privacy"].Int() : ClubPrivacy::kInviteOnly + 1;
        found[club["ClanId"].Text()] = std::move(summary);
    }
    return found;
}

const PolledDocuments kDocuments{
    {"GetClanState", GetClub},
    {"SearchClans", SearchClubs},
};

} // namespace

Node ClubRules(const Game& game)
{
    return game.Tuning("kitrules")["Clubs"];
}

bool AreClubsEnabled(const Game& game)
{
    return game.Tuning("kitrules")["Status"]["ClansEnabled"].Bool();
}

void OpenClubs(Game& game)
{
    Require(AreClubsEnabled(game), "Disabled");
    CatchUp(game);
}

Node OwnClub(const Game& game)
{
    return game.Kit("Club");
}

Edit OwnClub(Game& game)
{
    return game.Kit("Club");
}

Ids ClubMates(const Game& game)
{
    Ids mates = OwnClub(game)["Members"].Keys();
    std::erase(mates, game.TeamId());
    return mates;
}

Edit FormerClubs(Game& game)
{
    return game.Kit("FormerClubs");
}

std::vector<Node> AllClubs(const Game& game)
{
    std::vector<Node> clubs = SavedClubs(game);
    for (int64_t league = 0; league <= LeagueRules(game, "Clubs")["MaxDivision"].Int(); ++league)
        AddMadeUpClubs(game, league, clubs);
    return clubs;
}

std::vector<Node> ClubsOfLeague(const Game& game, int64_t league)
{
    std::vector<Node> clubs = SavedClubs(game);
    AddMadeUpClubs(game, league, clubs);
    return clubs;
}

Node FindClub(const std::vector<Node>& clubs, Text id)
{
    for (const Node& club : clubs)
        if (club["ClanId"].Text() == id || club["Members"].Has(id))
            return club;
    return Node("no club", nullptr);
}

bool IsFull(const Game& game, const Node& club)
{
    return club["Members"].Size() >= ClubRules(game)["MaxMembers"].Int();
}

MedalCount CountNow(const Game& game, int64_t division)
{
    return {WeekAt(game, game.RealNow()), game.RealNow(), division};
}

int64_t MemberMedals(const Game& game, const Node& member, const MedalCount& count)
{
    if (member.Key() == game.TeamId())
        return game.Kit("ClubMedals").Int();

    const Node rules = LeagueRules(game, "Clubs");
    const int64_t top = rules["TopScoreByDivision"].AtOrLast(count.division).Int() / rules["KeenMembersForTop"].Int();
    const auto by = [&](int64_t time) {
        return MadeUpScore(member.Key(), top, count.week.start, count.week.end, time);
    };
    return by(count.time) - by(std::min(member["Joined"].Int(), count.time));
}

int64_t ClubMedals(const Game& game, const Node& club, const MedalCount& count)
{
    int64_t medals = 0;
    for (const Node& member : club["Members"].Children())
        medals += MemberMedals(game, member, count);
    return medals;
}

json::object ClubBadge(const Node& club)
{
    return {{"ClanId", club["ClanId"].Text("")},
            {"ClanName", club["Attributes"]["ClanName"].Text("")},
            {"ClanEmblem", club["Attributes"]["Emblem"]}};
}

json::object SummariseClub(const Game& game, const Node& club, const MedalCount& count)
{
    json::object attributes = club["Attributes"].Json().as_object();
    attributes["Division"] = count.division;
    attributes["MemberCount"] = club["Members"].Size();
    attributes["Medals"] = ClubMedals(game, club, count);
    return {{"ClanId", club["ClanId"]},
            {"SnapshotTime", static_cast<double>(game.RealNow())},
            {"SearchRank", 0},
            {"Members", json::object()},
            {"Attributes", attributes}};
}

} // namespace kit
