#pragma once

#include "client/Prelude.h"
#include "client/rules/core/state/ClubAttribute.h"
#include "client/session/QSDKNimbusRequest.h"
#include "engine/data/Json.h"

namespace Purchasing {
struct Product;
}

// The catalogue of the game's requests to the backend. Each calls back exactly once, in a later frame, whatever the
// backend answers; an answer that cannot be read is a failure. A screen gives its callback with itself as the owner:
//
//     GameNimbusRequests::GetTeamProfile(teamId, {this, &ProfileScreen::OnProfile});
namespace GameNimbusRequests {

using AnswerCallback = QSDKNimbusRequest::Callback;
// The object is a JSON null after a failure.
using ObjectCallback = Callback<bool /*success*/, const Json&>;

struct LinkedTeam {
    std::string id;
    double lastUsed = 0;
    double created = 0;
    std::string code;
    std::string vip;
    int64_t level = 0;
    std::string name;
};

struct TopClanInfo {
    std::string ClanName;
    GameServer::ClubEmblem ClubEmblem;
    int64_t Score = 0;
    std::string ClanId;
    int64_t LeagueIndex = 0;
    std::string EventId;
};

struct ClanBossHuntState {
    struct ClanBossHuntContributor {
        std::vector<int64_t> PointContributions;
        std::vector<int64_t> ContributionCount;

        BOOST_DESCRIBE_CLASS(ClanBossHuntContributor, (), (PointContributions, ContributionCount), (), ())
    };

    struct ClanBossHuntContribution {
        std::string UserId;
        int64_t Contribution = 0;

        BOOST_DESCRIBE_CLASS(ClanBossHuntContribution, (), (UserId, Contribution), (), ())
    };

    // By team id.
    vtDictionary<std::string, ClanBossHuntContributor> Contributors;
    // The club's points against each boss, in their order.
    std::vector<int64_t> TotalContributions;
    std::vector<ClanBossHuntContribution> ContributionRecord;
    int64_t LeagueDivision = 0;
    std::string EventKey;
};
BOOST_DESCRIBE_STRUCT(ClanBossHuntState, (),
                      (Contributors, TotalContributions, ContributionRecord, LeagueDivision, EventKey))

// The waits of QSDKManager build on this one.
void PostBulkCommands(const std::string& reason, AnswerCallback);
// Its object is empty unless the answer is one.
void GenericNimbusRequest(const std::string& apiPath, const Json& request, ObjectCallback);

// The account

void RetrieveGameStateDocFromServer(
    Callback<bool /*success*/, const std::string& /*gameState*/, const std::string& /*hash*/>);
void GetStatus(Callback<bool /*success*/, int64_t /*serverTime*/, const JSONNode&>);
void CheckForSupportItems(Callback<bool /*success*/, bool /*hasRewards*/, bool /*hasUpdates*/>);
void SetActiveInstall(Callback<bool /*success*/>);
void DeleteUser(Callback<bool /*success*/>);
// After a success the next boot opens that team.
void RecoverTeamByPrivateCode(const std::string& privatecode, Callback<bool /*success*/>);
// The answer holds recovery codes, so whoever gives it has to check the logins behind these ids.
void GetLinkedTeams(const std::string& GoogleGameServicesId, const std::string& FacebookId,
                    const std::string& GameCenterId, Callback<bool /*success*/, const std::vector<LinkedTeam>&>);
void ApproveName(const std::string& Name, int SuggestedNameCount, bool IsDescription, bool AllowDuplicates, bool IsClan,
                 ObjectCallback);

// After a success the game state is loaded anew. Throws a FormatError, and sends nothing, for a receipt that is no
// JSON. There is no verdict when the backend was not reached or its answer cannot be used.
void RegisterIAP(const Purchasing::Product&, Callback<std::optional<bool> /*isValid*/> onRegisterIAPComplete);
// For the purchase wrapper: the backend grants at once. The answer has "Error", and "Receipts" when that is 0.
void RegisterAndGrantIAP(const Purchasing::Product&, const std::string& shortId, bool isDevBuild, AnswerCallback);

// Clubs. The error text is "0" when the action was done, "Disabled" while clubs are off, and else the reason.

void CreateClan(const GameServer::ClubBasicAttribute& clanData, AnswerCallback);
void EditClan(const std::string& clanID, const GameServer::ClubBasicAttribute& clanData, AnswerCallback);
void DisbandClan(AnswerCallback);
void LeaveClan(AnswerCallback);
void RelinquishClanCommander(AnswerCallback);
void RequestJoinClan(const std::string& clanID, AnswerCallback);
void JoinClan(const std::string& clanID, AnswerCallback);
void AcceptClanInvite(const std::string& clanID, AnswerCallback);
void InviteToJoinClan(const std::string& clanID, const std::string& teamID, AnswerCallback);
void KickClanMember(const std::string& clanID, const std::string& memberTeamID, AnswerCallback);
void BanClanMember(const std::string& clanID, const std::string& memberTeamID, AnswerCallback);
void UnbanClanMember(const std::string& clanID, const std::string& memberTeamID, AnswerCallback);
void PromoteClanMember(const std::string& clanID, const std::string& memberTeamID, int rank, AnswerCallback);
void DemoteClanMember(const std::string& clanID, const std::string& memberTeamID, int rank, AnswerCallback);
void HandleClanRequest(const std::string& clanID, const std::string& senderTeamID, bool accept, AnswerCallback);

void ClanDonationRequest(const std::string& cardId, Callback<> onSuccessCallback,
                         Callback<const std::string& /*error*/> onErrorCallback);
// A success may bring none: no club has won yet.
void FetchTopClanLeaderboardRecord(Callback<bool /*success*/, const std::optional<TopClanInfo>&>);
void FetchTopClanLeaderboardRecords(int recordNum,
                                    Callback<bool /*success*/, const std::vector<std::optional<TopClanInfo>>&>);
void GetClanBossHuntState(Callback<const std::optional<ClanBossHuntState>&>);
// These three answer what the kit answers at once.
Param ChatAuth(AnswerCallback);
Param GetChatProfanityList(AnswerCallback);
Param GetClubsLeagueLeaderboard(AnswerCallback);

// Opponents, profiles and boards

void QueryPVPActive(int levelIndex, Callback<bool /*usePVP*/, bool /*useVireo*/>);
void Matchmake(ObjectCallback);
void GetWeeklyTournamentTeams(const std::string& WeeklyTournamentId, int leaderboardSize, ObjectCallback);
void GetTeamProfile(const std::string& teamId, ObjectCallback);
// Without a page the node is none and the time -1.
void FetchLeaderboard(const std::string& type, const std::string& event_id,
                      Callback<bool /*success*/, const JSONNode& /*page*/, int64_t /*timestamp*/>);
void FetchFriends(const std::string& facebookAuthToken, ObjectCallback);
void Debug_PopulateMatchmaker(int matchmakerSize, ObjectCallback);
void Debug_PopulateWeeklyTournament(int matchmakerSize, ObjectCallback);

} // namespace GameNimbusRequests
