#include "client/ui/social/clubs/ClubMembership.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/backend_kit/Plugin.h"
#include "client/common/Localization.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCacheContainer.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/social/chat/ChatInterface.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "client/ui/social/clubs/ClubRequest.h"

using namespace GameServer;

namespace ClubMembership {
namespace {

// In seconds: how long a rejected request blocks the next one to the same club.
constexpr int64_t JOIN_REQUEST_DECLINE_TIMEOUT = 86400;

template<class... ReadStatus>
std::shared_ptr<InboxMessageData> GetSpecificInboxMessage(const std::string& senderId, const std::string& targetId,
                                                          const char* type, ReadStatus... isRead)
{
    return ReadPolledDocument<InboxMessageData>(
        Plugin::CallQSDKFunction("Inbox_FindMessage", senderId, targetId, type, isRead...));
}

void Confirm(const std::string& title, const std::string& question, const Callback<>& action)
{
    GenericPopupScreen::DoubleConfirmationDialog(title, question, action, false);
}

std::string Naming(const ClubStateData& club, std::string_view term)
{
    return Format(Localization::Get(term), ClubDisplay::Name(club.Attributes.ClanName));
}

void TellChat(ChatInterface::ClanMessageType notice)
{
    const UserFunctions user = gamestate()->User();
    ChatInterface::Instance()->UISendClanMessage(notice, ClubMemberRank::PLAYER, gamestate()->Social().GetFacebookId(),
                                                 user.GetName(), user.GetProfilePictureData());
}

void Join(const ClubStateData& club, const Callback<>& onAnswer)
{
    const auto onJoined = [club] {
        Analytics::ClanJoin(club.ClanId);
        ClubRequest::CountJoinForQuests();
        ChatInterface::Instance()->UIChangeClanStatus(true, club.ClanChatChannelName());
        TellChat(ChatInterface::ClanMessageType::JOINED);
    };
    const ClubRequest request{.title = "CLUB_JOIN_TITLE",
                              .message = Naming(club, "CLUB_JOIN_SUCCESS"),
                              .clubId = club.ClanId,
                              .onAnswer = onAnswer,
                              .onSuccess = onJoined};
    GameNimbusRequests::JoinClan(club.ClanId, request.AwaitAnswer());
}

void RequestToJoin(const std::string& clubId, const Callback<>& onAnswer)
{
    const ClubRequest request{.title = "CLUB_JOIN_TITLE",
                              .message = "CLUB_JOIN_REQUESTSENT",
                              .clubId = clubId,
                              .onAnswer = onAnswer,
                              .onSuccess = [clubId] { Analytics::ClanJoinRequest(clubId); }};
    GameNimbusRequests::RequestJoinClan(clubId, request.AwaitAnswer());
}

void OnLeft()
{
    gamestate()->ExecuteCommand(CommandApi::LeftClanDuringBossRush{});
    ChatInterface::Instance()->UIChangeClanStatus(false, "");
}

void ConfirmLeaving(const std::string& clubId, bool tellsChat, const Callback<>& onAnswer)
{
    const auto onLeft = [clubId, tellsChat] {
        Analytics::ClanLeave(clubId);
        if (tellsChat)
            TellChat(ChatInterface::ClanMessageType::LEFT);
        OnLeft();
    };
    const ClubRequest request{.title = "CLUB_LEAVE_TITLE",
                              .message = "CLUB_LEAVE_SUCCESS",
                              .clubId = clubId,
                              .refreshesSearch = true,
                              .onAnswer = onAnswer,
                              .onSuccess = onLeft};
    Confirm(request.title, "CLUB_LEAVE_CONFIRM", [request] { GameNimbusRequests::LeaveClan(request.AwaitAnswer()); });
}

void ConfirmHandingOver(const ClubStateData& club, const Callback<>& onAnswer)
{
    const std::string manager = club.FindManager().value_or("");
    const auto onHandedOver = [clubId = club.ClanId, manager] {
        Analytics::ClanRelinquish(clubId, manager);
        GenericPopupScreen::SetOnConfirmAction([clubId] { ConfirmLeaving(clubId, false, {}); });
    };
    const ClubRequest request{.title = "CLUB_RELINQUISH_TITLE",
                              .message = "CLUB_RELINQUISH_SUCCESS",
                              .disabledTitle = "ERROR",
                              .clubId = club.ClanId,
                              .playerId = manager,
                              .onAnswer = onAnswer,
                              .onSuccess = onHandedOver};
    Confirm(request.title, "CLUB_RELINQUISH_CONFIRM",
            [request] { GameNimbusRequests::RelinquishClanCommander(request.AwaitAnswer()); });
}

void ConfirmDisbanding(const std::string& clubId, const Callback<>& onAnswer)
{
    const auto onDisbanded = [clubId] {
        Analytics::ClanDisband(clubId);
        Tuning::menuAudio()->hubScreen.UpdateConfirmed.Play();
        OnLeft();
    };
    const ClubRequest request{.title = "CLUB_DISBAND_TITLE",
                              .message = "CLUB_DISBAND_SUCCESS",
                              .disabledTitle = "ERROR",
                              .clubId = clubId,
                              .refreshesSearch = true,
                              .onAnswer = onAnswer,
                              .onSuccess = onDisbanded};
    Confirm(request.title, "CLUB_DISBAND_CONFIRM",
            [request] { GameNimbusRequests::DisbandClan(request.AwaitAnswer()); });
}

void TriggerLeave(const ClubStateData& club, const Callback<>& onAnswer)
{
    const bool isAlone = club.Attributes.MemberCount < 2;
    if (club.isOwner(Plugin::GetTeamId()))
        return isAlone ? ConfirmDisbanding(club.ClanId, onAnswer) : ConfirmHandingOver(club, onAnswer);
    if (isAlone)
        return Log::Error("A club cannot have only one player and that player is not the owner!!!");
    ConfirmLeaving(club.ClanId, true, onAnswer);
}

bool HasClaimedInClubHunt()
{
    const OpEventInfo event = ActiveEvent::Any();
    const BossHuntFunctions hunts = gamestate()->BossHunt();
    return event.modeType == OpsTuningType::ClanBossHunt && !hunts.GetSelectedDifficulty(event.modeId, true).empty() &&
           hunts.GetClanClaimedRewards() > 0;
}

} // namespace

std::string JoinObstacle(const ClubStateData& club)
{
    const ClubAttribute& terms = club.Attributes;
    const std::string teamId = Plugin::GetTeamId();
    if (!terms.IsPublic() && !terms.IsPrivate() && !GetSpecificInboxMessage(club.ClanId, teamId, "ClanInvite", false))
        return "CLUBS_CANNOTJOIN_INVITEONLY";
    if (terms.MemberCount >= ClubAttribute::MaxMemberAllowed)
        return "CLUB_CANNOTJOIN_FULL";
    if (club.IsPlayerBanned(teamId))
        return "CLUB_CANNOTJOIN_BANNED";
    if (TeamLeaderboardStateData::GetCurrentLeagueIndex() < terms.MinLevel)
        return "CLUB_CANNOTJOIN_REQUIREMENTS";
    if (!terms.IsPrivate())
        return "";

    const auto rejection = GetSpecificInboxMessage(club.ClanId, teamId, "ClanJoinReject");
    if (rejection && rejection->Payload.Timestamp > ServerTime::ServerEpoch() - JOIN_REQUEST_DECLINE_TIMEOUT)
        return "CLUB_CANNOTJOIN_PREVIOUSLY_REJECTED";
    return GetSpecificInboxMessage(teamId, club.ClanId, "ClanJoinReq", false) ? "CLUB_CANNOTJOIN_PREVIOUSLY_SENT" : "";
}

void AskToJoin(const ClubStateData& club, const Callback<>& onAnswer)
{
    if (const std::string obstacle = JoinObstacle(club); !obstacle.empty())
        return GenericPopupScreen::Show("CLUBS_CANNOTJOIN_TITLE", obstacle, false, false);
    if (club.Attributes.IsPrivate())
        return Confirm("CLUB_JOIN_TITLE", "CLUB_SEND_JOIN_REQUEST_CONFIRM",
                       [=] { RequestToJoin(club.ClanId, onAnswer); });
    Confirm("CLUB_JOIN_TITLE", Naming(club, "CLUB_JOIN_CONFIRM"), [=] { Join(club, onAnswer); });
    GenericPopupScreen::SetOnConfirmButtonText("JOIN_TEXT");
}

void AskToLeave(const ClubStateData& club, const Callback<>& onAnswer)
{
    if (!HasClaimedInClubHunt())
        return TriggerLeave(club, onAnswer);
    GenericPopupScreen::DoubleConfirmationDialog(
        "CLAN_BOSS_HUNT_POPUP_LEAVE_CLUB_WITH_REWARDS_TITLE", "CLAN_BOSS_HUNT_POPUP_LEAVE_CLUB_WITH_REWARDS_MESSAGE",
        [=] { TriggerLeave(club, onAnswer); }, true);
    GenericPopupScreen::SetOnConfirmButtonText("LEAVE_ANYWAY_LABEL");
    GenericPopupScreen::SetOnCancelButtonText("STAY_IN_CLUB_LABEL");
}

} // namespace ClubMembership
