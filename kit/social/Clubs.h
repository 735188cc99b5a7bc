#pragma once

#include "kit/core/Game.h"
#include "kit/social/Board.h"

// A club is {"ClanId", "Attributes", "Members": {team id: {"Rank", "Joined"}}}. The made-up ones come from the tuning;
// only the player's own and those that he has left stand in the save.
namespace kit {

namespace ClubRank {
constexpr int64_t kOwner = 100;
constexpr int64_t kManager = 90;
constexpr int64_t kCoach = 30;
constexpr int64_t kPlayer = 0;
constexpr int64_t kOutsider = -1;
} // namespace ClubRank

namespace ClubPrivacy {
constexpr int64_t kPublic = 0;
constexpr int64_t kPrivate = 1;
constexpr int64_t kInviteOnly = 2;
} // namespace ClubPrivacy

Node ClubRules(const Game&);
bool AreClubsEnabled(const Game&);
// Refuses with "Disabled", and otherwise catches up.
void OpenClubs(Game&);

// Missing while the player is in none.
Node OwnClub(const Game&);
Edit OwnClub(Game&);
// The members of the player's club, without the player.
Ids ClubMates(const Game&);

// Those that the player has left, by their ids, as he left them.
Edit FormerClubs(Game&);

// The player's own first and then those that he has left, in place of the made-up ones that they began as.
std::vector<Node> AllClubs(const Game&);
// The same without the made-up ones of other leagues, whose teams are all in clubs of their own league.
std::vector<Node> ClubsOfLeague(const Game&, int64_t league);
// By its own id or by a member's. Missing if there is none.
Node FindClub(const std::vector<Node>& clubs, Text id);
bool IsFull(const Game&, const Node& club);

// Which week, how far into it and against how strong a field a club's medals are counted.
struct MedalCount {
    Week week;
    int64_t time;
    int64_t division;
};

MedalCount CountNow(const Game&, int64_t division);
int64_t MemberMedals(const Game&, const Node& member, const MedalCount&);
int64_t ClubMedals(const Game&, const Node& club, const MedalCount&);

// {"ClanId", "ClanName", "ClanEmblem"}, as shown beside a team. All empty for a missing club.
json::object ClubBadge(const Node& club);
// The club's document without its members, which the client asks for when it needs them.
json::object SummariseClub(const Game&, const Node& club, const MedalCount&);

} // namespace kit
