/*
 * Answers questions about the player's club and its members' ranks, from one shared Instance that
 * may be null. Without a club, the static queries give false or -1. The rank methods look up a
 * team id in Members and only compute the neighbouring rank as a number; they change no member.
 */
#include "client/rules/core/state/ClubStateData.h"

#include "client/backend_kit/Plugin.h"
#include "engine/base/Lists.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"

namespace GameServer {

namespace {

const StartupHook kReload{StartupHook::Reset, &ClubStateData::Reload};

int StepRank(ClubMemberRank rank, int step, const std::string& direction)
{
    // The order of this array is the ladder, whatever the enum's values are. From COACH at index
    // 1, +1 leads to MANAGER and -1 to PLAYER.
    constexpr std::array kLadder{ClubMemberRank::PLAYER, ClubMemberRank::COACH, ClubMemberRank::MANAGER};
    const int from = IndexOf(kLadder, rank);
    const int to = from + step;
    // The start is tested as well as the target: a rank off the ladder has index -1, and -1 + 1 =
    // 0 would otherwise pass as PLAYER.
    if (from >= 0 && to >= 0 && to < std::ssize(kLadder))
        return static_cast<int>(kLadder[to]);

    Log::Error("There is no valid " + direction + " rank for " + EnumName(rank));
    return -1;
}

} // namespace

std::shared_ptr<ClubStateData> ClubStateData::Instance;
bool ClubStateData::Enabled = true;

void ClubStateData::Reload()
{
    Instance = nullptr;
    Enabled = true;
}

bool ClubStateData::IsCurrentPlayerInClub()
{
    return Instance && Instance->isInClub(QSDK::Plugin::GetTeamId());
}

int ClubStateData::GetCurrentDivision()
{
    return Instance ? static_cast<int>(Instance->Attributes.Division) : -1;
}

std::shared_ptr<ClubStateData>
ClubStateData::CreateDummyIncompleteClubStateData(const std::string& clanId, const std::string& clanName,
                                                  const std::optional<ClubEmblem>& emblem)
{
    // Callers have to expect null, both without an id and while clubs are switched off.
    if (!Enabled || clanId.empty())
        return nullptr;

    auto club = std::make_shared<ClubStateData>();
    club->ClanId = clanId;
    club->Attributes.ClanName = clanName;
    club->Attributes.Emblem = emblem;
    // Counts one member although Members is not filled here, so the count and the list differ.
    club->Attributes.MemberCount = 1;
    return club;
}

std::shared_ptr<ClubStateData>
ClubStateData::CreateDummyIncompleteClubStateData(const std::optional<ClubMetaData>& club)
{
    return club ? CreateDummyIncompleteClubStateData(club->ClanId, club->ClanName, club->ClanEmblem) : nullptr;
}

std::optional<std::string> ClubStateData::FindManager() const
{
    // With several managers, the first in the order of Members is returned.
    for (const auto& [teamId, member] : Members)
        if (member.isManager())
            return teamId;
    return std::nullopt;
}

ClubMemberRank ClubStateData::GetRank(std::string_view teamId) const
{
    const ClubMemberData* member = Members.Find(teamId);
    // An unknown team becomes NONMEMBER, for which StepRank logs an error and returns -1.
    return member ? member->GetRank() : ClubMemberRank::NONMEMBER;
}

int ClubStateData::GetHigherRank(std::string_view teamId) const
{
    return StepRank(GetRank(teamId), +1, "higher");
}

int ClubStateData::GetLowerRank(std::string_view teamId) const
{
    return StepRank(GetRank(teamId), -1, "lower");
}

bool ClubStateData::CanInvitePlayer(std::string_view teamId, int64_t playerLeague) const
{
    // There must be room for one more: 49 members pass and 50 do not. A league equal to MinLevel
    // is enough.
    return isValid() && Attributes.MemberCount < ClubAttribute::MaxMemberAllowed &&
           playerLeague >= Attributes.MinLevel && !IsPlayerBanned(teamId);
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::ClubStateData>();
