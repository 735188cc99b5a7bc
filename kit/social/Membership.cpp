#include "kit/social/Membership.h"

#include "kit/core/Rule.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Player.h"
#include "kit/shared/Wallet.h"
#include "kit/social/Clubs.h"
#include "kit/social/Inbox.h"
#include "kit/social/Teams.h"

#include <algorithm>

namespace kit {
namespace {

using namespace ClubRank;

// What outlasts a membership: {"HasJoined", "InvitedBy"}.
Edit History(Game& game)
{
    return game.Kit("ClubHistory");
}

Bag CreationCost(const Game& game)
{
    return Bag(game.Tuning("clans")["CreateCost"]);
}

int64_t RankOf(const Game& game, Text teamId)
{
    return OwnClub(game)["Members"][teamId]["Rank"].Int(kOutsider);
}

int64_t OwnRank(const Game& game)
{
    return RankOf(game, game.TeamId());
}

// Or "".
std::string Manager(const Game& game)
{
    for (const std::string& mate : ClubMates(game))
        if (RankOf(game, mate) == kManager)
            return mate;
    return "";
}

bool AreClubsUnlocked(const Game& game)
{
    return TeamLevel(game) >= game.Tuning("clans")["ClubFeatureUnlockRequiredXPLevel"].Int();
}

// A plain player of a made-up club follows an invitation to the player's. Its officers stay.
bool IsTaken(const Game& game, const std::vector<Node>& clubs, Text teamId)
{
    return RankOf(game, teamId) != kOutsider || FindClub(clubs, teamId)["Members"][teamId]["Rank"].Int(0) > kPlayer;
}

// The error code, or "" if the club can take the team.
Text Obstacle(const Game& game, const std::vector<Node>& clubs, const Node& club, const Team& team)
{
    if (IsTaken(game, clubs, team.id))
        return "AlreadyInClan";
    if (IsFull(game, club))
        return "Full";
    if (club["Attributes"]["Banned"].Has(team.id))
        return "Banned";
    return team.league < club["Attributes"]["MinLevel"].Int() ? "Requirements" : "";
}

void RequireNoObstacle(const Game& game, const Node& club, const Team& team)
{
    const Text obstacle = Obstacle(game, AllClubs(game), club, team);
    Require(obstacle.empty(), obstacle);
}

void AddMember(Game& game, Text teamId, int64_t rank)
{
    const Team team = TeamWithId(game, teamId);
    RequireNoObstacle(game, OwnClub(game), team);
    // A club that stands in the save does not miss him by itself.
    for (const Edit& former : FormerClubs(game).Children())
        former["Members"][teamId].Erase();
    OwnClub(game)["Members"][teamId].Set({{"Rank", rank}, {"Joined", game.RealNow()}});
    RemoveMessages(game, "ClanJoinReq", teamId);
    // The player's own arrival is told in the chat.
    if (teamId != game.TeamId())
        PostClubNotice(game, {.term = "CLUB_NOTICE_JOINED", .arguments = {team.name}});
}

void RewardFirstJoin(Game& game)
{
    const Node incentive = game.Tuning("clans")["IncentivizeFirst"];
    if (incentive["Enabled"].Bool(false) && !History(game)["HasJoined"].Bool(false))
        AddMessage(game, {"ServerRewards", {{"Rewards", incentive["Rewards"]}}, "INBOX_FIRST_CLUB"});
    History(game)["HasJoined"].Set(true);
}

void Enter(Game& game, const json::value& club, int64_t rank)
{
    Require(AreClubsUnlocked(game), "Locked");
    Require(!OwnClub(game).Exists(), "AlreadyInClan");
    const Edit own = OwnClub(game);
    own.Set(club);
    FormerClubs(game)[own["ClanId"].Text()].Erase();
    own["Week"].Set(WeekAt(game, game.RealNow()).start);
    own["LastApplicant"].Set(game.RealNow());
    AddMember(game, game.TeamId(), rank);
    game.Data("User")["ClubId"].Set(own["ClanId"].Text());
    game.Kit("ClubMedals").Set(0);
    // Or the client would greet the newcomer with the result of a week that was not the player's.
    game.Data("ClubLeaderboard")
        .Set({{"LastViewedTime", game.RealNow()}, {"LastViewedLeague", own["Attributes"]["Division"]}});
    RewardFirstJoin(game);
}

void Exit(Game& game)
{
    Announce(game, ClubLeaving{});
    OwnClub(game).Erase();
    game.Data("User")["ClubId"].Set("");
    RemoveMessages(game, "ClanChat");
    RemoveMessages(game, "ClanDonation");
    RemoveMessages(game, "ClanJoinReq");
}

// Never the division: that is earned.
json::object EditableAttributes(const Node& record)
{
    const int64_t privacy = record["Privacy"].Int(ClubPrivacy::kPublic);
    Require(!Split(record["ClanName"].Text("")).empty(), "InvalidName");
    Require(privacy >= ClubPrivacy::kPublic && privacy <= ClubPrivacy::kInviteOnly, "InvalidPrivacy");
    return {{"ClanName", record["ClanName"]},
            {"Privacy", privacy},
            {"MinLevel", record["MinLevel"].Int(0)},
            {"Location", record["Location"].Text("")},
            {"Description", record["Description"].Text("")},
            {"Emblem", record["Emblem"]}};
}

void EditClub(Game& game, Text, const Node& record)
{
    for (const auto& [key, value] : EditableAttributes(record))
        OwnClub(game)["Attributes"][key].Set(value);
}

// The client pays with a command of its own, once it has the answer. The founder need not meet the club's minimum.
void Create(Game& game, Text, const Node& record)
{
    Require(CanAfford(game, CreationCost(game)), "NotEnoughCurrency");
    const json::object attributes{
        {"MinLevel", 0}, {"Division", 0}, {"Banned", json::object()}, {"Pennants", json::array()}};
    Enter(game, {{"ClanId", game.NewId("club")}, {"Attributes", attributes}, {"Members", json::object()}}, kOwner);
    EditClub(game, "", record);
}

// Made-up owners grant a request at once. An invitation opens any club.
template<int64_t strictestPrivacy>
void Join(Game& game, Text clubId, const Node&)
{
    const Node club = FindClub(AllClubs(game), clubId);
    Require(club.Exists(), "UnknownClan");
    const bool isInvited = RemoveMessages(game, "ClanInvite", clubId);
    Require(isInvited || club["Attributes"]["Privacy"].Int() <= strictestPrivacy, "NotInvited");
    Enter(game, club, kPlayer);
}

// It keeps its league, and whoever returns finds the pennants that he helped to win.
void LeaveClubToOthers(Game& game)
{
    const std::string clubId = OwnClub(game)["ClanId"].Text();
    const Edit club = FormerClubs(game)[clubId];
    club.Set(OwnClub(game).Json());
    club["Members"][game.TeamId()].Erase();
    // One that takes only invited players asks him back each time.
    History(game)["InvitedBy"].Remove(clubId);
}

void Leave(Game& game, Text, const Node&)
{
    Require(OwnRank(game) != kOwner, "OwnerCannotLeave");
    LeaveClubToOthers(game);
    Exit(game);
}

void HandOver(Game& game, Text, const Node&)
{
    const std::string manager = Manager(game);
    Require(!manager.empty(), "NoManager");
    OwnClub(game)["Members"][manager]["Rank"].Set(kOwner);
    OwnClub(game)["Members"][game.TeamId()]["Rank"].Set(kManager);
}

// Made-up teams accept at once.
void Invite(Game& game, Text, const Node& details)
{
    AddMember(game, details["TeamId"].Text(), kPlayer);
}

void AnswerApplicant(Game& game, Text, const Node& details)
{
    const std::string applicant = details["TeamId"].Text();
    Require(RemoveMessages(game, "ClanJoinReq", applicant), "NoRequest");
    if (details["Response"].Bool())
        AddMember(game, applicant, kPlayer);
}

Edit Subordinate(Game& game, const Node& details)
{
    const Edit member = OwnClub(game)["Members"][details["TeamId"].Text()];
    Require(member.Exists(), "NotAMember");
    Require(member["Rank"].Int() < OwnRank(game), "NotAllowed");
    return member;
}

void Ban(Game& game, Text, const Node& details)
{
    Subordinate(game, details).Erase();
    OwnClub(game)["Attributes"]["Banned"][details["TeamId"].Text()].Set(game.RealNow());
}

void Unban(Game& game, Text, const Node& details)
{
    const Edit ban = OwnClub(game)["Attributes"]["Banned"][details["TeamId"].Text()];
    Require(ban.Exists(), "NotBanned");
    ban.Erase();
}

void ChangeRank(Game& game, Text, const Node& details)
{
    const Edit member = Subordinate(game, details);
    const int64_t rank = details["Rank"].Int();
    const bool isOpen = rank == kPlayer || rank == kCoach || (rank == kManager && Manager(game).empty());
    Require(isOpen && rank < OwnRank(game), "NotAllowed");
    member["Rank"].Set(rank);
}

constexpr struct Action {
    Text name;
    int64_t leastRank;
    void (*perform)(Game&, Text clubId, const Node& details);
} kActions[] = {
    {"Create", kOutsider, Create},
    {"Join", kOutsider, Join<ClubPrivacy::kPublic>},
    {"RequestInvite", kOutsider, Join<ClubPrivacy::kPrivate>},
    {"AcceptInvite", kOutsider, Join<ClubPrivacy::kPublic>},
    {"Leave", kPlayer, Leave},
    {"JoinInvite", kPlayer, Invite},
    {"HandleRequest", kCoach, AnswerApplicant},
    {"Kick", kCoach, [](Game& game, Text, const Node& details) { Subordinate(game, details).Erase(); }},
    {"Ban", kManager, Ban},
    {"Unban", kManager, Unban},
    {"Promote", kManager, ChangeRank},
    {"Demote", kManager, ChangeRank},
    {"Edit", kOwner, EditClub},
    {"RelinquishCommand", kOwner, HandOver},
    {"Disband", kOwner, [](Game& game, Text, const Node&) { Exit(game); }},
};

void UpdateClub(Game& game, Text name, std::optional<Text> clubId, const std::optional<Node>& details)
{
    OpenClubs(game);
    const auto action = std::ranges::find(kActions, name, &Action::name);
    Require(action != std::end(kActions), "UnknownAction");
    if (action->leastRank != kOutsider) {
        Require(OwnClub(game).Exists() && (!clubId || *clubId == OwnClub(game)["ClanId"].Text()), "NotAMember");
        Require(OwnRank(game) >= action->leastRank, "NotAllowed");
    }
    action->perform(game, clubId.value_or(""), details.value_or(Node("the details", nullptr)));
}

void SendClubMessage(Game& game, Text category, Text terms, const Node& club, const Team& team, bool isFromTeam)
{
    const std::string clubId = club["ClanId"].Text();
    AddMessage(game, {.category = category,
                      .parameters = {{"ClanName", club["Attributes"]["ClanName"]}, {"TeamName", team.name}},
                      .terms = terms,
                      .sender = isFromTeam ? team.id : clubId,
                      .target = isFromTeam ? clubId : team.id});
}

void InvitePlayer(Game& game)
{
    const std::vector<Node> clubs = AllClubs(game);
    const Team team = TeamWithId(game, game.TeamId());
    for (const Node& club : clubs)
        if (club["Attributes"]["Privacy"].Int() == ClubPrivacy::kInviteOnly &&
            Obstacle(game, clubs, club, team).empty() && History(game)["InvitedBy"].Insert(club["ClanId"].Text()))
            SendClubMessage(game, "ClanInvite", "INBOX_CLUB_INVITE", club, team, false);
}

Ids TeamsWithoutClub(const Game& game, const std::vector<Node>& clubs, int64_t league)
{
    Ids teams = TeamsOfLeague(game, league);
    std::erase_if(teams, [&](const std::string& id) {
        return std::ranges::any_of(clubs, [&](const Node& club) { return club["Members"].Has(id); });
    });
    return teams;
}

// One that cannot join, or has asked already, just does not turn up.
void ReceiveApplicant(Game& game)
{
    const std::vector<Node> clubs = AllClubs(game);
    const Node club = OwnClub(game);
    const int64_t league = game.Data("WeeklyLeagueIndex").Int();
    const int64_t wanted = std::min(std::max(league, club["Attributes"]["MinLevel"].Int()),
                                    LeagueRules(game, "Weekly")["MaxDivision"].Int());
    const Ids applicants = TeamsWithoutClub(game, clubs, wanted);
    if (applicants.empty())
        return;
    const Team team = TeamWithId(game, game.Pool("Applicants").Pick(applicants));
    if (!Obstacle(game, clubs, club, team).empty() ||
        FindMessage(game, team.id, club["ClanId"].Text(), "ClanJoinReq").Exists())
        return;

    const int64_t privacy = club["Attributes"]["Privacy"].Int();
    if (privacy == ClubPrivacy::kPublic)
        AddMember(game, team.id, kPlayer);
    else if (privacy == ClubPrivacy::kPrivate)
        SendClubMessage(game, "ClanJoinReq", "INBOX_CLUB_REQUEST", club, team, true);
}

void ReceiveApplicants(Game& game)
{
    const Node rules = ClubRules(game)["Applicants"];
    const Edit last = OwnClub(game)["LastApplicant"];
    const int64_t due = (game.RealNow() - last.Int()) / rules["Interval"].Int();
    if (due <= 0)
        return;
    last.Add(due * rules["Interval"].Int());
    for (int64_t count = std::min(due, rules["MostAtOnce"].Int()); count > 0; --count)
        ReceiveApplicant(game);
}

const Requests kRequests{{"UpdateClan", UpdateClub}};
const Commands kCommands{{"DeductClubCreationCost", [](Game& game) { Pay(game, CreationCost(game)); }}};

} // namespace

void RecruitForClubs(Game& game)
{
    if (!AreClubsEnabled(game) || !AreClubsUnlocked(game))
        return;
    if (!OwnClub(game).Exists())
        InvitePlayer(game);
    else if (OwnRank(game) == kOwner)
        ReceiveApplicants(game);
}

} // namespace kit
