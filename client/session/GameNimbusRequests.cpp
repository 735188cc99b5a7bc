/*
 * Sends the game's named requests to the backend and turns the JSON answers into what the callers
 * work with. Requests that can do without the error text go through Ask or a helper built on it;
 * those that need it, or hand the raw answer on, use QSDKNimbusRequest::Call directly. The club
 * actions share the one request "UpdateClan", whose first argument names the action. Results
 * arrive through the callback, and what its flag means differs between requests.
 */
#include "client/session/GameNimbusRequests.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/BuildConfig.h"
#include "client/common/Logging.h"
#include "client/rules/core/ParamExtensions.h"
#include "client/services/Analytics.h"
#include "client/session/GameServerManager.h"
#include "engine/base/Crypto.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "platform/purchasing/Product.h"

using namespace GameServer;

namespace GameNimbusRequests {

namespace {

// For the requests that need no more than success and answer.
void Ask(const std::string& function, const std::vector<Param>& arguments,
         std::function<void(bool success, const JSONNode& answer)> handle)
{
    // The handler is captured by copy, since the answer may come after this function has returned.
    // The error text is dropped here.
    QSDKNimbusRequest::Call(
        function, [handle](bool success, const JSONNode& answer, const std::string&) { handle(success, answer); },
        arguments);
}

void AskForSuccess(const std::string& function, const std::vector<Param>& arguments, Callback<bool> callback)
{
    Ask(function, arguments, [callback](bool success, const JSONNode&) { callback(success); });
}

// A JSON null unless the node is an object.
Json ObjectOf(const JSONNode& node)
{
    return node.IsObject() ? node.ToJson() : Json();
}

// The flag tells whether a payload object came, not just whether the request succeeded. A
// successful answer without an object under "Payload" is therefore reported as false with a JSON
// null.
void AskForPayload(const std::string& function, const std::vector<Param>& arguments, ObjectCallback callback)
{
    Ask(function, arguments, [callback](bool success, const JSONNode& answer) {
        const Json payload = success ? ObjectOf(answer["Payload"]) : Json();
        callback(payload.IsObject(), payload);
    });
}

template<class Read>
auto ReadEach(const JSONNode& list, Read read)
{
    // The element type is whatever the reader returns, so one loop serves both teams and clubs.
    // Order and length of the list are kept, even where a reader returns an empty optional.
    std::vector<decltype(read(list))> items;
    for (int64_t index = 0; index < list.GetChildCount(); ++index)
        items.push_back(read(list[index]));
    return items;
}

LinkedTeam ReadLinkedTeam(const JSONNode& team)
{
    return {.id = team["id"].GetString(),
            .lastUsed = team["lastUsed"].GetDouble(),
            .created = team["created"].GetDouble(),
            .code = team["code"].GetString(),
            .vip = team["vip"].GetString(),
            .level = team["level"].GetLong(),
            .name = team["name"].GetString()};
}

std::optional<TopClanInfo> ReadTopClan(const JSONNode& club)
{
    if (club.IsNull())
        return std::nullopt;
    const JSONNode emblem = club["Emblem"];
    // The score is read as a floating-point number and loses its fraction: 1234.9 becomes 1234.
    return TopClanInfo{.ClanName = club["ClanName"].GetString(),
                       .ClubEmblem = {.ForegroundId = emblem["ForegroundId"].GetString(),
                                      .BackgroundId = emblem["BackgroundId"].GetString(),
                                      .ForegroundColor = emblem["ForegroundColor"].GetString(),
                                      .BackgroundColor = emblem["BackgroundColor"].GetString(),
                                      .OutlineColor = emblem["OutlineColor"].GetString()},
                       .Score = RoundTowardZero<int64_t>(club["Score"].GetDouble()),
                       .ClanId = club["ClanId"].GetString(),
                       .LeagueIndex = club["LeagueIndex"].GetLong(),
                       .EventId = club["EventId"].GetString()};
}

// What the backend needs to check a purchase with its store.
struct Proof {
    std::string productId;
    // For Google Play the signed purchase and its signature in Base64, for other stores the
    // payload text as it came.
    std::string receipt;
    // The purchase token of Google Play, or the transaction id of another store.
    std::string token;
    // "{}" for stores other than Google Play.
    std::string developerPayload;
};

// A missing member and one that is not text both read as empty, so a receipt with gaps gives empty
// fields rather than an error at this point.
std::string TextAt(const Json& object, std::string_view key)
{
    const Json* member = object.Find(key);
    return member && member->IsText() ? member->AsText() : "";
}

Proof GooglePlayProof(const Json& payload)
{
    const std::string purchaseData = TextAt(payload, "json");
    // A zero byte ends each of the two parts, so that they can be told apart again: "abc" with the
    // signature "xy" makes 7 bytes. The purchase data goes in exactly as received, because the
    // signature covers that very text and writing the parsed JSON out again could change it.
    const std::string blob = purchaseData + '\0' + TextAt(payload, "signature") + '\0';
    const Json purchase = Json::Parse(purchaseData);
    Logging::LogDebug("RegisterIAP " + TextAt(purchase, "productId"));
    return {TextAt(purchase, "productId"), Crypto::ToBase64(AsBytes(blob)), TextAt(purchase, "purchaseToken"),
            TextAt(purchase, "developerPayload")};
}

Proof ProofOf(const Purchasing::Product& product)
{
    // The receipt is JSON whose "Payload" is itself text. For Google Play that text is JSON once
    // more, with the purchase as yet another JSON text inside, so it takes three parses to reach
    // the purchase token.
    const Json receipt = Json::Parse(product.receipt);
    if (TextAt(receipt, "Store") == "GooglePlay")
        return GooglePlayProof(Json::Parse(TextAt(receipt, "Payload")));
    return {product.definition.id, TextAt(receipt, "Payload"), TextAt(receipt, "TransactionID"), "{}"};
}

// For actions that need no club id and no details; the request then has a single argument.
void UpdateClan(const char* action, AnswerCallback callback)
{
    QSDKNimbusRequest::Call("UpdateClan", std::move(callback), {action});
}

// The details travel as JSON text in the third argument, not as a nested object.
void UpdateClan(const char* action, const std::string& clanId, const Json& details, AnswerCallback callback)
{
    QSDKNimbusRequest::Call("UpdateClan", std::move(callback), {action, clanId, details.ToText()});
}

} // namespace

void PostBulkCommands(const std::string& reason, AnswerCallback callback)
{
    QSDKNimbusRequest::Call("PostBulkCommands", std::move(callback), {reason});
}

void GenericNimbusRequest(const std::string& apiPath, const Json& request, ObjectCallback callback)
{
    Ask("GenericNimbusRequest", {apiPath, request.ToText()}, [callback](bool success, const JSONNode& answer) {
        // The callback gets an object in every case, an empty one if the answer is none. The flag
        // stays that of the request, so true may come with an empty object.
        callback(success, answer.IsObject() ? answer.ToJson() : Json(Json::Object()));
    });
}

void RetrieveGameStateDocFromServer(Callback<bool, const std::string&, const std::string&> callback)
{
    Ask("RetrieveGameStateDocFromServer", {}, [callback](bool success, const JSONNode& answer) {
        if (!success)
            return callback(false, "", "");
        Log::Info(">>> responseNode: " + answer.GetString());
        // The game state is passed on as the text found in the document, unparsed, together with
        // the hash from the answer.
        callback(true, answer["TeamDoc"]["gamestate0"].GetString(), answer["Hash"].GetString());
    });
}

void GetStatus(Callback<bool, int64_t, const JSONNode&> callback)
{
    Ask("GetStatus", {}, [callback](bool success, const JSONNode& answer) {
        // A failed request reports time 0, but its answer is still handed on for the caller to
        // look into.
        callback(success, success ? answer["ServerTime"].GetLong() : 0, answer);
    });
}

void CheckForSupportItems(Callback<bool, bool, bool> callback)
{
    Ask("CheckForSupportItems", {}, [callback](bool success, const JSONNode& answer) {
        // After a failure both findings are false, so only the first flag separates "nothing
        // there" from "not known".
        callback(success, success && answer["HasRewards"].GetBool(), success && answer["HasUpdates"].GetBool());
    });
}

void SetActiveInstall(Callback<bool> callback)
{
    AskForSuccess("SetActiveInstall", {}, std::move(callback));
}

void DeleteUser(Callback<bool> callback)
{
    AskForSuccess("DeleteUser", {Plugin::GetTeamId()}, std::move(callback));
}

void RecoverTeamByPrivateCode(const std::string& privatecode, Callback<bool> callback)
{
    Ask("RecoverTeamByPrivateCode", {privatecode}, [callback](bool success, const JSONNode& answer) {
        const std::string teamId = answer["TeamID"].GetString();
        // Success without a team id counts as a failure, since there would be no team to recover.
        if (!success || teamId.empty())
            return callback(false);
        // The plugin is told of the team before the callback hears of the success, so the caller
        // can build on it.
        Plugin::CallQSDKFunction("OnRecoverTeamByPrivateCode", teamId);
        callback(true);
    });
}

void GetLinkedTeams(const std::string& GoogleGameServicesId, const std::string& FacebookId,
                    const std::string& GameCenterId, Callback<bool, const std::vector<LinkedTeam>&> callback)
{
    // The three ids are told apart by position alone, so this order must stay.
    Ask("GetLinkedTeams", {GoogleGameServicesId, FacebookId, GameCenterId},
        [callback](bool success, const JSONNode& answer) {
            if (!success)
                return callback(false, {});
            const std::vector<LinkedTeam> teams = ReadEach(answer["LinkedTeams"], ReadLinkedTeam);
            Logging::LogDebug(Format("Linked teams: {0}", teams.size()));
            callback(true, teams);
        });
}

void ApproveName(const std::string& Name, int SuggestedNameCount, bool IsDescription, bool AllowDuplicates, bool IsClan,
                 ObjectCallback callback)
{
    Ask("ApproveName", {Name, SuggestedNameCount, IsDescription, AllowDuplicates, IsClan},
        [callback](bool success, const JSONNode& answer) {
            const Json verdict = success ? ObjectOf(answer) : Json();
            // The flag says that a verdict has come, not that the name was approved. The caller
            // has to read that from the verdict itself.
            callback(verdict.IsObject(), verdict);
        });
}

// The callback gets one of three results: true when the purchase is registered and the game state
// reloaded, false when the backend answers with an error, and nothing when the outcome is unclear.
// A caller must not take the empty result for a refusal.
void RegisterIAP(const Purchasing::Product& product, Callback<std::optional<bool>> onRegisterIAPComplete)
{
    const Proof proof = ProofOf(product);
    Ask("RegisterIAP",
        {Analytics::GetUserId(), proof.productId, proof.receipt, proof.token, proof.developerPayload,
         product.metadata.isoCurrencyCode, product.metadata.localizedPriceString, BuildConfig::IsDevBuild()},
        [onRegisterIAPComplete](bool success, const JSONNode& answer) {
            // No answer at all vouches for no receipt, though its "Error" would read as 0.
            if (!success || !answer.IsObject())
                return onRegisterIAPComplete(std::nullopt);
            if (answer["Error"].GetLong() != 0)
                return onRegisterIAPComplete(false);
            // The reload comes before the callback, so that on true the caller already finds the
            // new state. A failed reload gives the empty result and not false, because the backend
            // has reported no error for this purchase.
            const bool isReloaded = TryRead([] { GameServerManager::LoadGameState(false, false); });
            onRegisterIAPComplete(isReloaded ? std::optional(true) : std::nullopt);
        });
}

void RegisterAndGrantIAP(const Purchasing::Product& product, const std::string& shortId, bool isDevBuild,
                         AnswerCallback callback)
{
    const Proof proof = ProofOf(product);
    // In contrast to RegisterIAP, the product id is the one from the definition for every store,
    // the caller decides about the dev build, and the answer is handed on raw with no reload of
    // the game state.
    QSDKNimbusRequest::Call("RegisterIAP", std::move(callback),
                            {Plugin::GetTeamId(), product.definition.id, shortId, proof.receipt, proof.token,
                             proof.developerPayload, product.metadata.isoCurrencyCode,
                             product.metadata.localizedPriceString, isDevBuild});
}

void CreateClan(const ClubBasicAttribute& clanData, AnswerCallback callback)
{
    // A club to be created has no id yet, so that argument stays empty.
    UpdateClan("Create", "", WriteJson(clanData, Dialect::Plain), std::move(callback));
}

void EditClan(const std::string& clanID, const ClubBasicAttribute& clanData, AnswerCallback callback)
{
    UpdateClan("Edit", clanID, WriteJson(clanData, Dialect::Plain), std::move(callback));
}

void DisbandClan(AnswerCallback callback)
{
    // Like leaving and giving up command, this sends the action alone, without naming a club.
    UpdateClan("Disband", std::move(callback));
}

void LeaveClan(AnswerCallback callback)
{
    UpdateClan("Leave", std::move(callback));
}

void RelinquishClanCommander(AnswerCallback callback)
{
    UpdateClan("RelinquishCommand", std::move(callback));
}

void RequestJoinClan(const std::string& clanID, AnswerCallback callback)
{
    // The club id is sent twice, as an argument and within the details. The requests about a
    // member put the team id in the details instead.
    UpdateClan("RequestInvite", clanID, Json::Object{{"ClanId", clanID}}, std::move(callback));
}

void JoinClan(const std::string& clanID, AnswerCallback callback)
{
    UpdateClan("Join", clanID, Json::Object{{"ClanId", clanID}}, std::move(callback));
}

void AcceptClanInvite(const std::string& clanID, AnswerCallback callback)
{
    UpdateClan("AcceptInvite", clanID, Json::Object{{"ClanId", clanID}}, std::move(callback));
}

void InviteToJoinClan(const std::string& clanID, const std::string& teamID, AnswerCallback callback)
{
    UpdateClan("JoinInvite", clanID, Json::Object{{"TeamId", teamID}}, std::move(callback));
}

void KickClanMember(const std::string& clanID, const std::string& memberTeamID, AnswerCallback callback)
{
    UpdateClan("Kick", clanID, Json::Object{{"TeamId", memberTeamID}}, std::move(callback));
}

void BanClanMember(const std::string& clanID, const std::string& memberTeamID, AnswerCallback callback)
{
    UpdateClan("Ban", clanID, Json::Object{{"TeamId", memberTeamID}}, std::move(callback));
}

void UnbanClanMember(const std::string& clanID, const std::string& memberTeamID, AnswerCallback callback)
{
    UpdateClan("Unban", clanID, Json::Object{{"TeamId", memberTeamID}}, std::move(callback));
}

void PromoteClanMember(const std::string& clanID, const std::string& memberTeamID, int rank, AnswerCallback callback)
{
    // The rank is sent as given, without a check here. Demoting differs only in the name of the
    // action.
    UpdateClan("Promote", clanID, Json::Object{{"TeamId", memberTeamID}, {"Rank", rank}}, std::move(callback));
}

void DemoteClanMember(const std::string& clanID, const std::string& memberTeamID, int rank, AnswerCallback callback)
{
    UpdateClan("Demote", clanID, Json::Object{{"TeamId", memberTeamID}, {"Rank", rank}}, std::move(callback));
}

void HandleClanRequest(const std::string& clanID, const std::string& senderTeamID, bool accept, AnswerCallback callback)
{
    // The response is written as the number 1 or 0, not as a JSON boolean.
    UpdateClan("HandleRequest", clanID, Json::Object{{"TeamId", senderTeamID}, {"Response", accept ? 1 : 0}},
               std::move(callback));
}

void ClanDonationRequest(const std::string& cardId, Callback<> onSuccessCallback,
                         Callback<const std::string&> onErrorCallback)
{
    // Each answer leads to exactly one of the two callbacks. Both are captured by copy, as they
    // may be needed after this function has returned.
    const auto handle = [=](bool success, const JSONNode&, const std::string& error) {
        if (!success)
            return onErrorCallback(error);
        // A request that succeeded can still carry an error text. Empty text and kNoError both
        // stand for none; anything else is logged and goes to the error callback.
        if (error.empty() || error == QSDKNimbusRequest::kNoError)
            return onSuccessCallback();
        Log::Error(error);
        onErrorCallback(error);
    };
    QSDKNimbusRequest::Call("ClanDonationRequest", handle, {cardId});
}

void FetchTopClanLeaderboardRecord(Callback<bool, const std::optional<TopClanInfo>&> callback)
{
    Ask("FetchTopClanLeaderboardRecord", {}, [callback](bool success, const JSONNode& answer) {
        // A missing "ClanInfo" is a failure, whereas one that is present but null is a success
        // without a club.
        if (!success || !answer.HasKey("ClanInfo"))
            return callback(false, std::nullopt);
        callback(true, ReadTopClan(answer["ClanInfo"]));
    });
}

void FetchTopClanLeaderboardRecords(int recordNum,
                                    Callback<bool, const std::vector<std::optional<TopClanInfo>>&> callback)
{
    Ask("FetchTopClanLeaderboardRecords", {recordNum}, [callback](bool success, const JSONNode& answer) {
        if (!success || !answer.HasKey("ClansInfo"))
            return callback(false, {});
        // A null entry stays in the list as an empty optional, so the clubs after it keep their
        // positions.
        callback(true, ReadEach(answer["ClansInfo"], ReadTopClan));
    });
}

void GetClanBossHuntState(Callback<const std::optional<ClanBossHuntState>&> callback)
{
    Ask("GetClanBossHuntState", {}, [callback](bool success, const JSONNode& answer) {
        std::optional<ClanBossHuntState> state;
        // The state is assigned only once it has been read completely, so a reading error leaves
        // it empty. The callback stands outside the Guard and is called in every case; it cannot
        // tell a failed request from a missing or unreadable state.
        if (success && answer.HasKey("ClanBossHuntState"))
            Guard([&] { state = ParamExtensions::As<ClanBossHuntState>(answer["ClanBossHuntState"]); });
        callback(state);
    });
}

Param ChatAuth(AnswerCallback callback)
{
    // What the call itself returns goes back to the caller, in addition to the answer that the
    // callback gets. The next two requests do the same.
    return QSDKNimbusRequest::Call("ChatAuth", std::move(callback));
}

Param GetChatProfanityList(AnswerCallback callback)
{
    return QSDKNimbusRequest::Call("GetChatProfanityList", std::move(callback));
}

Param GetClubsLeagueLeaderboard(AnswerCallback callback)
{
    return QSDKNimbusRequest::Call("GetClubsLeagueLeaderboard", std::move(callback));
}

void QueryPVPActive(int levelIndex, Callback<bool, bool> callback)
{
    // Neither flag of the callback reports success, unlike in most requests here: they are the two
    // settings from the answer. A failure gives false for both and shows only in the log.
    const auto handle = [callback](bool success, const JSONNode& answer, const std::string& error) {
        if (success)
            return callback(answer["UsePVP"].GetBool(), answer["UseVireo"].GetBool());
        Log::Error("PVP QUERY FAILED. Error:\n" + error);
        callback(false, false);
    };
    QSDKNimbusRequest::Call("QueryPVPActive", handle, {levelIndex});
}

void Matchmake(ObjectCallback callback)
{
    AskForPayload("Matchmake", {}, std::move(callback));
}

void GetWeeklyTournamentTeams(const std::string& WeeklyTournamentId, int leaderboardSize, ObjectCallback callback)
{
    AskForPayload("GetWeeklyTournamentTeams", {WeeklyTournamentId, leaderboardSize}, std::move(callback));
}

void GetTeamProfile(const std::string& teamId, ObjectCallback callback)
{
    AskForPayload("GetTeamProfile", {teamId}, std::move(callback));
}

void FetchLeaderboard(const std::string& type, const std::string& event_id,
                      Callback<bool, const JSONNode&, int64_t> callback)
{
    Ask("FetchLeaderboard", {type, event_id}, [callback](bool success, const JSONNode& answer) {
        // Without a payload the timestamp is -1 and the node empty, but the flag remains that of
        // the request. A caller that gets true must therefore still check for -1.
        if (!success || !answer.HasKey("Payload"))
            return callback(success, {}, -1);
        callback(true, answer["Payload"], answer["Timestamp"].GetLong());
    });
}

void FetchFriends(const std::string& facebookAuthToken, ObjectCallback callback)
{
    Ask("FetchFriends", {facebookAuthToken}, [callback](bool success, const JSONNode& answer) {
        Json friends = success ? ObjectOf(answer["FriendDoc"]) : Json();
        // The timestamp stands beside the friends document in the answer. It is copied into the
        // document so that the caller gets both in one object, and only if there is an object to
        // take it.
        if (friends.IsObject())
            friends.Set("Timestamp", answer["Timestamp"].GetLong());
        callback(friends.IsObject(), friends);
    });
}

void Debug_PopulateMatchmaker(int matchmakerSize, ObjectCallback callback)
{
    // Only the success is passed on; the second argument of the callback holds nothing from the
    // answer.
    AskForSuccess("Debug_PopulateMatchmaker", {matchmakerSize}, [callback](bool success) { callback(success, {}); });
}

void Debug_PopulateWeeklyTournament(int matchmakerSize, ObjectCallback callback)
{
    AskForSuccess("Debug_PopulateWeeklyTournament", {matchmakerSize},
                  [callback](bool success) { callback(success, {}); });
}

} // namespace GameNimbusRequests
