/*
 * Models a club with its members and their ranks, and describes these types to Boost.Describe so
 * that code can walk their fields by name. A club answers questions about a team by looking up its
 * rank with GetRank and comparing the result, while a member answers them from its own stored
 * number. The static members hold the player's own club, apart from the data of any one instance.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/state/ClubAttribute.h"

namespace GameServer {

// The values are the very numbers that a member's Rank holds, so a higher rank has a larger
// number. COUNT is the number of real ranks and not a rank itself, although its 5 lies between
// PLAYER and COACH.
enum class ClubMemberRank { OWNER = 100, MANAGER = 90, COACH = 30, PLAYER = 0, NONMEMBER = -1, COUNT = 5 };
BOOST_DESCRIBE_ENUM(ClubMemberRank, OWNER, MANAGER, COACH, PLAYER, NONMEMBER, COUNT)

struct ClubMemberData {
    std::string Name;
    std::string ProfilePicture;
    std::string PortraitFrame;
    bool PurchasedSeasonPass = false;
    int64_t Level = 0;
    int64_t MemberCount = 0;
    // The default of 0 equals PLAYER, so a member without a stored rank counts as a plain player.
    int64_t Rank = 0;
    int64_t Medals = 0;
    std::string fbid;

    // The cast checks nothing: a number that no rank has, such as 50, passes through and makes all
    // four tests below false.
    ClubMemberRank GetRank() const { return static_cast<ClubMemberRank>(Rank); }
    bool isOwner() const { return GetRank() == ClubMemberRank::OWNER; }
    bool isManager() const { return GetRank() == ClubMemberRank::MANAGER; }
    bool isCoach() const { return GetRank() == ClubMemberRank::COACH; }
    bool isPlayer() const { return GetRank() == ClubMemberRank::PLAYER; }
};
BOOST_DESCRIBE_STRUCT(ClubMemberData, (),
                      (Name, ProfilePicture, PortraitFrame, PurchasedSeasonPass, Level, MemberCount, Rank, Medals,
                       fbid))

struct ClubStateData {
    // The player's own club as last fetched, or null.
    static std::shared_ptr<ClubStateData> Instance;
    static bool Enabled;

    std::string ClanId;
    double SnapshotTime = 0;
    // By team id.
    vtDictionary<std::string, ClubMemberData> Members;
    ClubAttribute Attributes;
    int SearchRank = 0;

    static void Reload();
    static bool IsCurrentPlayerInClub();
    // -1 without a club.
    static int GetCurrentDivision();

    // Just enough of a club to show it. Null while clubs are off, and without a club id.
    static std::shared_ptr<ClubStateData> CreateDummyIncompleteClubStateData(const std::string& clanId,
                                                                             const std::string& clanName,
                                                                             const std::optional<ClubEmblem>&);
    static std::shared_ptr<ClubStateData> CreateDummyIncompleteClubStateData(const std::optional<ClubMetaData>&);

    std::string ClanChatChannelName() const { return "clan:" + ClanId; }
    // Goes by the count in Attributes, not by the size of Members, so a club can be valid while
    // its member list is still empty.
    bool isValid() const { return !ClanId.empty() && Attributes.MemberCount > 0; }

    bool isInClub(std::string_view teamId) const { return !ClanId.empty() && Members.Contains(teamId); }
    bool isOwner(std::string_view teamId) const { return GetRank(teamId) == ClubMemberRank::OWNER; }
    bool isManager(std::string_view teamId) const { return GetRank(teamId) == ClubMemberRank::MANAGER; }
    bool isCoach(std::string_view teamId) const { return GetRank(teamId) == ClubMemberRank::COACH; }
    bool isPlayer(std::string_view teamId) const { return GetRank(teamId) == ClubMemberRank::PLAYER; }
    bool HasManager() const { return FindManager().has_value(); }
    std::optional<std::string> FindManager() const;

    ClubMemberRank GetRank(std::string_view teamId) const;
    // Gives the enum's own number, such as 90 for a manager or -1 for NONMEMBER.
    int GetRankAsInt(std::string_view teamId) const { return static_cast<int>(GetRank(teamId)); }
    // One step on the ladder of player, coach and manager. Where there is none, these log an error and give -1.
    int GetHigherRank(std::string_view teamId) const;
    int GetLowerRank(std::string_view teamId) const;

    // Looks only at the ban list, whether or not the team is a member.
    bool IsPlayerBanned(std::string_view teamId) const { return Attributes.Banned.Contains(teamId); }
    bool CanInvitePlayer(std::string_view teamId, int64_t playerLeague) const;
};
BOOST_DESCRIBE_STRUCT(ClubStateData, (), (ClanId, SnapshotTime, Members, Attributes, SearchRank))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::ClubStateData>();
