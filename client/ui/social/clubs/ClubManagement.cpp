#include "client/ui/social/clubs/ClubManagement.h"

#include "client/rules/economy/SocialFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/social/chat/ChatInterface.h"
#include "client/ui/social/clubs/ClubRequest.h"

using namespace GameServer;

namespace ClubManagement {
namespace {

using enum Option;
using enum ClubMemberRank;
using Notice = ChatInterface::ClanMessageType;

struct Powers {
    ClubMemberRank viewer;
    ClubMemberRank member;
    std::vector<Option> options;
};

const Powers kPowers[] = {
    {OWNER, MANAGER, {Demote, Kick, Relinquish}}, {OWNER, COACH, {Promote, Demote, Kick, Ban}},
    {OWNER, PLAYER, {Promote, Kick, Ban}},        {MANAGER, COACH, {Demote, Kick, Ban}},
    {MANAGER, PLAYER, {Promote, Kick, Ban}},      {COACH, PLAYER, {Kick}},
};

// By option: what its terms begin with, and what the chat is told.
constexpr struct {
    const char* terms;
    Notice notice;
} kActions[] = {
    {"CLUB_PROMOTE", Notice::PROMOTED},
    {"CLUB_DEMOTE", Notice::DEMOTED},
    {"CLUB_BAN", Notice::BANNED},
    {"CLUB_KICK", Notice::KICKED},
    {"CLUB_RELINQUISH", Notice::COMMANDER_SWAP},
};

std::string TermsOf(Option option)
{
    return kActions[static_cast<int>(option)].terms;
}

ClubRequest RequestFor(const std::string& terms, const std::string& teamId, const Callback<>& onAnswer)
{
    return {.title = terms + "_TITLE",
            .message = terms + "_SUCCESS",
            .disabledTitle = "ERROR",
            .clubId = ClubStateData::Instance->ClanId,
            .playerId = teamId,
            .onAnswer = onAnswer};
}

void Confirm(const std::string& terms, const Callback<>& action)
{
    GenericPopupScreen::DoubleConfirmationDialog(terms + "_TITLE", terms + "_CONFIRM", action, false);
}

void Send(Option option, const ClubRequest& request, int rank)
{
    switch (option) {
    case Promote:
        return GameNimbusRequests::PromoteClanMember(request.clubId, request.playerId, rank, request.AwaitAnswer());
    case Demote:
        return GameNimbusRequests::DemoteClanMember(request.clubId, request.playerId, rank, request.AwaitAnswer());
    case Ban:
        return GameNimbusRequests::BanClanMember(request.clubId, request.playerId, request.AwaitAnswer());
    case Kick:
        return GameNimbusRequests::KickClanMember(request.clubId, request.playerId, request.AwaitAnswer());
    case Relinquish:
        return GameNimbusRequests::RelinquishClanCommander(request.AwaitAnswer());
    }
}

auto ReportOf(Option option, ClubMemberRank rank)
{
    if (option == Promote)
        return rank == MANAGER ? &Analytics::ClanPromoteToManager : &Analytics::ClanPromoteToCoach;
    if (option == Demote)
        return rank == COACH ? &Analytics::ClanDemoteToCoach : &Analytics::ClanDemoteToPlayer;
    return option == Ban ? &Analytics::ClanBan : option == Kick ? &Analytics::ClanKick : &Analytics::ClanRelinquish;
}

// The club may have changed while the question was up.
void CarryOut(Option option, const std::string& memberId, const std::string& memberName, const Callback<>& onAnswer)
{
    const auto club = ClubStateData::Instance;
    if (!club)
        return;
    ClubMemberRank rank = club->GetRank(memberId);
    if (rank != NONMEMBER && option == Promote)
        rank = static_cast<ClubMemberRank>(club->GetHigherRank(memberId));
    if (rank != NONMEMBER && option == Demote)
        rank = static_cast<ClubMemberRank>(club->GetLowerRank(memberId));
    if (rank == NONMEMBER && (option == Promote || option == Demote)) {
        const char* error = option == Promote ? "Promote to Invalid Rank" : "Demote to Invalid Rank";
        GenericPopupScreen::Show("ERROR_TITLE_GENERIC", error, false, false);
        return Analytics::ClanErrorOccured(error, club->ClanId, memberId);
    }

    ClubRequest request = RequestFor(TermsOf(option), memberId, onAnswer);
    request.onSuccess = [=, clubId = club->ClanId] {
        ReportOf(option, rank)(clubId, memberId);
        const auto player = gamestate();
        ChatInterface::Instance()->UISendClanMessage(kActions[static_cast<int>(option)].notice, rank,
                                                     player->Social().GetFacebookId(), player->User().GetName(),
                                                     player->User().GetProfilePictureData(), memberName, memberId);
    };
    Send(option, request, static_cast<int>(rank));
}

} // namespace

std::vector<Option> OptionsFor(const ClubStateData& club, std::string_view viewerId, std::string_view memberId)
{
    for (auto [viewer, member, options] : kPowers) {
        if (viewer != club.GetRank(viewerId) || member != club.GetRank(memberId))
            continue;
        // A club has one manager.
        if (member == COACH && club.HasManager())
            std::erase(options, Promote);
        return options;
    }
    return {};
}

std::string TitleOf(Option option)
{
    return TermsOf(option) + "_TITLE";
}

void Ask(Option option, const std::string& memberId, const std::string& memberName, const Callback<>& onAnswer)
{
    Confirm(TermsOf(option), [=] { CarryOut(option, memberId, memberName, onAnswer); });
}

void AskToInvite(const std::string& teamId, int weeklyLeagueIndex, const Callback<>& onAnswer)
{
    const auto club = ClubStateData::Instance;
    if (!club)
        return;
    const bool isBanned = club->IsPlayerBanned(teamId);
    if (!isBanned && weeklyLeagueIndex < club->Attributes.MinLevel)
        return GenericPopupScreen::Show("CLUBS_CANNOTINVITE_TITLE", "CLUB_CANNOTINVITE_REQUIREMENTS", false, false);

    const std::string terms = isBanned ? "CLUB_UNBAN" : "CLUB_INVITE";
    const auto send = isBanned ? &GameNimbusRequests::UnbanClanMember : &GameNimbusRequests::InviteToJoinClan;
    const auto report = isBanned ? &Analytics::ClanUnban : &Analytics::ClanInvite;
    ClubRequest request = RequestFor(terms, teamId, onAnswer);
    request.onSuccess = [=, clubId = club->ClanId] { report(clubId, teamId); };
    Confirm(terms, [=] { send(request.clubId, teamId, request.AwaitAnswer()); });
}

} // namespace ClubManagement
