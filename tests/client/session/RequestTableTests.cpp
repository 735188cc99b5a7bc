// Every request and every wait of the session, against each thing that a backend may do.

#include "client/common/CoroutineManager.h"
#include "client/rules/core/commands/LoginRewardsCommands.h"
#include "client/services/Analytics.h"
#include "client/session/AutocheckRefresher.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKCallbacks.h"
#include "client/session/QSDKManager.h"
#include "client/ui/framework/LoadingScreen.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "platform/purchasing/Product.h"
#include "tests/support/BackendSpy.h"
#include "tests/support/RulesStage.h"
#include "tests/support/SessionStage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using namespace GameNimbusRequests;

// What a callback got, as text.
std::string Show(const auto& value)
{
    return ToText(value);
}

std::string Show(const Json& json)
{
    return json.ToText();
}

std::string Show(const JSONNode& node)
{
    return node ? node.WriteJson() : "none";
}

std::string Show(const GameServer::GrantedRewards& rewards)
{
    return Format("{0} coins", rewards.currency.ValueOr("Regular", 0));
}

std::string Show(const LinkedTeam& team)
{
    return Format("{0}/{1}/{2}/{3}/{4}/{5}/{6}", team.id, team.lastUsed, team.created, team.code, team.vip, team.level,
                  team.name);
}

std::string Show(const TopClanInfo& club)
{
    return Format("{0}/{1}/{2}/{3}/{4}/{5}", club.ClanName, club.ClubEmblem.BackgroundId, club.Score, club.ClanId,
                  club.LeagueIndex, club.EventId);
}

std::string Show(const ClanBossHuntState& state)
{
    return Format("{0}/{1}", state.EventKey, Join(state.Contributors.Keys(), "+"));
}

template<class T>
std::string Show(const std::optional<T>& value)
{
    return value ? Show(*value) : "none";
}

template<class T>
std::string Show(const std::vector<T>& values)
{
    std::vector<std::string> texts;
    for (const T& value : values)
        texts.push_back(Show(value));
    return "[" + Join(texts, ", ") + "]";
}

// Serves as any callback, and notes each call.
struct Ear {
    void operator()(const auto&... values) const
    {
        heard->push_back(Join(std::vector<std::string>{Show(values)...}, " "));
    }

    std::shared_ptr<std::vector<std::string>> heard = std::make_shared<std::vector<std::string>>();
};

Purchasing::Product Bought(std::string receipt)
{
    return {{"gems_1"}, {"EUR", "0,99 €"}, std::move(receipt)};
}

GameServer::ClubBasicAttribute Club()
{
    return {"Owls", 2, 3, "US", "Hi", 4, GameServer::ClubEmblem{"f", "b", "#1", "#2", "#3"}};
}

const std::string kClub =
    R"({"ClanName":"Owls","Privacy":2,"MinLevel":3,"Location":"US","Description":"Hi","Division":4,"Emblem":)"
    R"({"ForegroundId":"f","BackgroundId":"b","ForegroundColor":"#1","BackgroundColor":"#2","OutlineColor":"#3"}})";
const std::string kChampion =
    R"({"ClanName": "Owls", "Emblem": {"BackgroundId": "b"}, "Score": 7.9, "ClanId": "c", "LeagueIndex": 2,
        "EventId": "e"})";
const std::string kCoins = R"({"currency": {"Regular": 5}})";
const std::string kPayload = R"({"Payload": {"a": 1}, "Timestamp": 9})";

struct Row {
    void (*send)(Ear);
    // A star stands for the player's analytics id.
    std::string request;
    // What the caller hears after the failure "Lost", and after that good answer.
    std::string afterFailure = "False none Lost";
    std::string answer = R"({"a":1})";
    std::string afterAnswer = R"(True {"a":1} 0)";
};

const Row kRows[] = {
    {[](Ear ear) { QSDKManager::ForcePostBulkCommands("Why", ear); }, "PostBulkCommands(Why)"},
    {[](Ear ear) { QSDKManager::WaitForPendingCrateOpenResult("Why", ear); }, "PostBulkCommands(Why)",
     "False none Lost", kCoins, "True 5 coins 0"},
    {[](Ear ear) { QSDKManager::WaitForPackagedRewards("Why", ear); }, "PostBulkCommands(Why)", "False [] Lost",
     R"({"packaged": [{}, )" + kCoins + "]}", "True [none, 5 coins] 0"},
    {[](Ear ear) { QSDKManager::WaitForClanDonationResult("Why", ear, ear); }, "PostBulkCommands(Why)", "Lost", kCoins,
     "5 coins"},
    {[](Ear ear) { GameServerManager::Save("Why", ear); }, "PostBulkCommands(Why)"},
    {[](Ear ear) {
         const auto gamestate = GameServerManager::GetGameStateApi();
         gamestate->CreateBotOpponent(std::nullopt, 1);
         gamestate->StartMatch("match", "BOT", GameServer::OpsTuningType::Invalid, 1, "", "", "", true);
         gamestate->EndMatch({.score = 1}, {.score = 4}, ear);
     },
     "PostBulkCommands(EndMatch)"},

    {[](Ear ear) { GenericNimbusRequest("a/b", Json::Object{{"x", 1}}, ear); }, R"(GenericNimbusRequest(a/b, {"x":1}))",
     "False {}", "[1]", "True {}"},
    {[](Ear ear) { RetrieveGameStateDocFromServer(ear); }, "RetrieveGameStateDocFromServer()", "False  ",
     R"({"TeamDoc": {"gamestate0": "state"}, "Hash": "seal"})", "True state seal"},
    {[](Ear ear) { GetStatus(ear); }, "GetStatus()", "False 0 none", R"({"ServerTime":7})",
     R"(True 7 {"ServerTime":7})"},
    {[](Ear ear) { CheckForSupportItems(ear); }, "CheckForSupportItems()", "False False False",
     R"({"HasRewards": false, "HasUpdates": true})", "True False True"},
    {[](Ear ear) { SetActiveInstall(ear); }, "SetActiveInstall()", "False", "{}", "True"},
    {[](Ear ear) { DeleteUser(ear); }, "DeleteUser(test-team)", "False", "{}", "True"},
    {[](Ear ear) { RecoverTeamByPrivateCode("CODE", ear); }, "RecoverTeamByPrivateCode(CODE)", "False",
     R"({"TeamID": "test-team"})", "True"},
    {[](Ear ear) { GetLinkedTeams("g", "f", "c", ear); }, "GetLinkedTeams(g, f, c)", "False []",
     R"({"LinkedTeams": [{"id": "t", "lastUsed": 2.5, "created": 1, "code": "C", "vip": "v", "level": 4, "name": "N"}]})",
     "True [t/2.5/1/C/v/4/N]"},
    {[](Ear ear) { ApproveName("Ace", 3, false, true, false, ear); }, "ApproveName(Ace, 3, 0, 1, 0)", "False null",
     R"({"a":1})", R"(True {"a":1})"},

    {[](Ear ear) { RegisterIAP(Bought(R"({"Store": "Other", "TransactionID": "t1", "Payload": "paid"})"), ear); },
     "RegisterIAP(*, gems_1, paid, t1, {}, EUR, 0,99 €, 1)", "none", "{}", "True"},
    {[](Ear ear) {
         const Json purchase = Json::Object{{"productId", "p"}, {"purchaseToken", "t"}, {"developerPayload", "d"}};
         const Json payload = Json::Object{{"json", purchase.ToText()}, {"signature", "x"}};
         RegisterIAP(Bought(Json(Json::Object{{"Store", "GooglePlay"}, {"Payload", payload.ToText()}}).ToText()), ear);
     },
     "RegisterIAP(*, p, eyJwcm9kdWN0SWQiOiJwIiwicHVyY2hhc2VUb2tlbiI6InQiLCJkZXZlbG9wZXJQYXlsb2FkIjoiZCJ9AHgA, "
     "t, d, EUR, 0,99 €, 1)",
     "none", R"({"Error": 3})", "False"},

    {[](Ear ear) { CreateClan(Club(), ear); }, "UpdateClan(Create, , " + kClub + ")"},
    {[](Ear ear) { EditClan("c", Club(), ear); }, "UpdateClan(Edit, c, " + kClub + ")"},
    {[](Ear ear) { DisbandClan(ear); }, "UpdateClan(Disband)"},
    {[](Ear ear) { LeaveClan(ear); }, "UpdateClan(Leave)"},
    {[](Ear ear) { RelinquishClanCommander(ear); }, "UpdateClan(RelinquishCommand)"},
    {[](Ear ear) { RequestJoinClan("c", ear); }, R"(UpdateClan(RequestInvite, c, {"ClanId":"c"}))"},
    {[](Ear ear) { JoinClan("c", ear); }, R"(UpdateClan(Join, c, {"ClanId":"c"}))"},
    {[](Ear ear) { AcceptClanInvite("c", ear); }, R"(UpdateClan(AcceptInvite, c, {"ClanId":"c"}))"},
    {[](Ear ear) { InviteToJoinClan("c", "a\"b", ear); }, R"(UpdateClan(JoinInvite, c, {"TeamId":"a\"b"}))"},
    {[](Ear ear) { KickClanMember("c", "t", ear); }, R"(UpdateClan(Kick, c, {"TeamId":"t"}))"},
    {[](Ear ear) { BanClanMember("c", "t", ear); }, R"(UpdateClan(Ban, c, {"TeamId":"t"}))"},
    {[](Ear ear) { UnbanClanMember("c", "t", ear); }, R"(UpdateClan(Unban, c, {"TeamId":"t"}))"},
    {[](Ear ear) { PromoteClanMember("c", "t", 30, ear); }, R"(UpdateClan(Promote, c, {"TeamId":"t","Rank":30}))"},
    {[](Ear ear) { DemoteClanMember("c", "t", 0, ear); }, R"(UpdateClan(Demote, c, {"TeamId":"t","Rank":0}))"},
    {[](Ear ear) { HandleClanRequest("c", "t", false, ear); },
     R"(UpdateClan(HandleRequest, c, {"TeamId":"t","Response":0}))"},
    {[](Ear ear) { ClanDonationRequest("Pitcher1", ear, ear); }, "ClanDonationRequest(Pitcher1)", "Lost", "{}", ""},
    {[](Ear ear) { FetchTopClanLeaderboardRecord(ear); }, "FetchTopClanLeaderboardRecord()", "False none",
     R"({"ClanInfo": )" + kChampion + "}", "True Owls/b/7/c/2/e"},
    {[](Ear ear) { FetchTopClanLeaderboardRecords(10, ear); }, "FetchTopClanLeaderboardRecords(10)", "False []",
     R"({"ClansInfo": [null, )" + kChampion + "]}", "True [none, Owls/b/7/c/2/e]"},
    {[](Ear ear) { GetClanBossHuntState(ear); }, "GetClanBossHuntState()", "none",
     R"({"ClanBossHuntState": {"EventKey": "e", "Contributors": {"t": {"PointContributions": [1, 8]}}}})", "e/t"},
    {[](Ear ear) { ChatAuth(ear); }, "ChatAuth()"},
    {[](Ear ear) { GetChatProfanityList(ear); }, "GetChatProfanityList()"},
    {[](Ear ear) { GetClubsLeagueLeaderboard(ear); }, "GetClubsLeagueLeaderboard()"},

    {[](Ear ear) { QueryPVPActive(2, ear); }, "QueryPVPActive(2)", "False False",
     R"({"UsePVP": true, "UseVireo": false})", "True False"},
    {[](Ear ear) { Matchmake(ear); }, "Matchmake()", "False null", kPayload, R"(True {"a":1})"},
    {[](Ear ear) { GetWeeklyTournamentTeams("w", 5, ear); }, "GetWeeklyTournamentTeams(w, 5)", "False null", kPayload,
     R"(True {"a":1})"},
    {[](Ear ear) { GetTeamProfile("t", ear); }, "GetTeamProfile(t)", "False null", "{}", "False null"},
    {[](Ear ear) { FetchLeaderboard("y", "e", ear); }, "FetchLeaderboard(y, e)", "False none -1", kPayload,
     R"(True {"a":1} 9)"},
    {[](Ear ear) { FetchFriends("token", ear); }, "FetchFriends(token)", "False null",
     R"({"FriendDoc": {"Timestamp": 1, "a": 1}, "Timestamp": 9})", R"(True {"Timestamp":9,"a":1})"},
    {[](Ear ear) { Debug_PopulateMatchmaker(3, ear); }, "Debug_PopulateMatchmaker(3)", "False null", "{}", "True null"},
    {[](Ear ear) { Debug_PopulateWeeklyTournament(3, ear); }, "Debug_PopulateWeeklyTournament(3)", "False null", "{}",
     "True null"},
};

struct RequestTable : Test, SessionStage {
    RequestTable() { backend.TakeRequests(); }

    // Sends the row, ends it that way, and answers what its caller heard.
    std::vector<std::string> Heard(const Row& row, const std::function<void()>& end)
    {
        backend.holds = true;
        const Ear ear;
        row.send(ear);
        EXPECT_THAT(*ear.heard, IsEmpty()) << row.request;
        end();
        backend.PassOn();
        Frame(2);
        return *ear.heard;
    }

    // A blocked queue fails the post, and a paused one delivers nothing.
    void ExpectIdleAndPosting()
    {
        EXPECT_TRUE(AutocheckRefresher::Instance()->shouldCheck());
        RulesStage::Do("Debug_GrantCrate", "free_1", false);
        bool isDelivered = false;
        PostBulkCommands("Debug_GrantCrate", [&](bool success, const JSONNode& answer, auto&) {
            isDelivered = success && GameServer::GrantedRewards::FromJSONNode(answer);
        });
        Frame(2);
        EXPECT_TRUE(isDelivered);
    }
};

TEST_F(RequestTable, EachSendsItsValuesInOrderAndReadsAGoodAnswer)
{
    const std::string userId = Analytics::GetUserId();
    ASSERT_THAT(userId, Not(IsEmpty()));
    for (const Row& row : kRows) {
        EXPECT_THAT(Heard(row, [&] { backend.Answer(true, row.answer, "0"); }), ElementsAre(row.afterAnswer))
            << row.request;
        EXPECT_THAT(backend.TakeRequests(), ElementsAre(Replace(row.request, "*", userId)));
    }
    EXPECT_THAT(backend.calls, Contains("OnRecoverTeamByPrivateCode(test-team)"));
    ExpectIdleAndPosting();
}

TEST_F(RequestTable, WithoutAConnectionEachCallerHearsOfTheFailureOnce)
{
    for (const Row& row : kRows) {
        const bool isPost = row.request.starts_with("PostBulkCommands");
        const auto loseConnection = [&] {
            QSDKCallbacks::HandleNimbusError(0, "BadConnection", isPost ? "bulkcommand" : "other", "", "", {});
            backend.Answer(false, "", "Lost");
        };
        EXPECT_THAT(Heard(row, loseConnection), ElementsAre(row.afterFailure)) << row.request;
        EXPECT_THAT(TakeErrors(), Contains(AllOf(StartsWith("QSDKNimbusRequest Error:"), EndsWith(" Lost"))));

        // A lost post blocks the queue until the reboot that its dialog leads to.
        ASSERT_EQ(TakeDialog().has_value(), isPost) << row.request;
        if (isPost)
            Reboot();
    }
    ExpectIdleAndPosting();
}

TEST_F(RequestTable, NoRefusalAndNoOddAnswerLeavesACallerWaiting)
{
    const std::pair<const char*, const char*> answers[] = {
        {"{}", "NotAllowed"},
        {"", "0"},
        {"null", "0"},
        {"[7]", "0"},
        {R"({"currency": {"Regular": "much"}, "cards": 7, "packaged": [{"currency": [[]]}], "Payload": 7,
             "FriendDoc": [], "LinkedTeams": [7], "ClanInfo": "x", "ClansInfo": {"a": {"Score": 1e300}},
             "ClanBossHuntState": {"Contributors": 7}, "TeamDoc": 7, "TeamID": 7})",
         "0"},
    };
    for (const auto& answer : answers) {
        for (const Row& row : kRows)
            EXPECT_THAT(Heard(row, [&] { backend.Answer(true, answer.first, answer.second); }), SizeIs(1))
                << row.request << " after " << answer.first;
        TakeErrors();
        EXPECT_FALSE(TakeDialog());
        ExpectIdleAndPosting();
    }
}

TEST_F(RequestTable, AnAnswerWithoutJsonGrantsNothingAndVouchesForNoReceipt)
{
    const auto answerNothing = [] { backend.Answer(true, "", "success"); };
    EXPECT_THAT(Heard(kRows[1], answerNothing), ElementsAre("False none UnreadableAnswer"));
    EXPECT_THAT(Heard({[](Ear ear) { RegisterIAP(Bought("{}"), ear); }}, answerNothing), ElementsAre("none"));
}

TEST_F(RequestTable, TheKitAnswersEachOnceHoweverLongItTakes)
{
    backend.holds = true;
    std::vector<Ear> ears(std::size(kRows));
    for (size_t index = 0; index < ears.size(); ++index)
        kRows[index].send(ears[index]);
    Stage::Run(120);
    EXPECT_THAT(ears, Each(testing::Field(&Ear::heard, Pointee(IsEmpty()))));
    EXPECT_TRUE(AutocheckRefresher::Instance()->IsSet(GameStatus::NIMBUS_POSTING));

    backend.PassOn();
    Frame(3);
    for (size_t index = 0; index < ears.size(); ++index)
        EXPECT_THAT(*ears[index].heard, SizeIs(1)) << kRows[index].request;
    // The kit knows every request, and takes its values.
    EXPECT_THAT(TakeErrors(), Each(AnyOf(HasSubstr("Only a server can answer this"), "NotAMember")));
    ExpectIdleAndPosting();
}

TEST_F(RequestTable, EachIsAnsweredWhenAnErrorCancelsThemAll)
{
    std::vector<Ear> ears(std::size(kRows));
    for (size_t index = 0; index < ears.size(); ++index)
        kRows[index].send(ears[index]);
    QSDKCallbacks::HandleNimbusError(500, "Backtrace", "other", "", "", {});
    Frame(2);

    for (size_t index = 0; index < ears.size(); ++index)
        EXPECT_THAT(*ears[index].heard, ElementsAre(Not(StartsWith("True")))) << kRows[index].request;
    TakeErrors();
    Reboot();
    ExpectIdleAndPosting();
}

TEST_F(RequestTable, AWaitEndsThePauseOfAMatchButASaveDoesNot)
{
    for (const Row& wait : std::span(kRows).first(4)) {
        GameServerManager::SetInMatchState(true);
        Heard(wait, [] {});
        ExpectIdleAndPosting();
    }

    GameServerManager::SetInMatchState(true);
    QSDKManager::ForcePostBulkCommands("Why", {}, false);
    EXPECT_TRUE(GameServerManager::IsInMatch());
}

TEST(RequestTableOfAClaim, ItsLoadingScreenEndsWithEveryAnswer)
{
    const struct {
        bool success;
        std::string json;
        bool endsInDialog;
    } answers[] = {{true, kCoins, false}, {true, "{}", false}, {true, "", true}, {false, "", true}};

    using namespace GameServer::CommandApi::LoginRewardsCommands;
    for (const auto& answer : answers) {
        SCOPED_TRACE(Format("{0} {1}", answer.success, answer.json));
        SessionStage stage;
        const auto gamestate = GameServerManager::GetGameStateApi();
        gamestate->ExecuteCommand(AttemptUpdateRewards{});
        const std::string id = gamestate->ExecuteCommand(GrantFirstTimeActiveDailyReward{});
        backend.holds = true;
        const RoutineHandle claim =
            CoroutineManager::StartCoroutine(GameServerManager::ClaimReward(id, gamestate, "login", "1"));
        stage.Run(5);
        EXPECT_TRUE(LoadingScreen::IsShowing());

        backend.Answer(answer.success, answer.json, "success");
        stage.Frame(2);
        EXPECT_FALSE(claim.IsRunning() || LoadingScreen::IsShowing());
        EXPECT_EQ(stage.TakeDialog().has_value(), answer.endsInDialog);
        stage.TakeErrors();
    }
}

TEST_F(RequestTable, ARefusedDonationReachesTheErrorAction)
{
    const auto refuse = [](const char* json, const char* error) { return [=] { backend.Answer(true, json, error); }; };
    EXPECT_THAT(Heard({[](Ear ear) { ClanDonationRequest("c", {}, ear); }}, refuse("{}", "AlreadyFilled")),
                ElementsAre("AlreadyFilled"));
    EXPECT_THAT(TakeErrors(), ElementsAre("AlreadyFilled"));
    EXPECT_THAT(Heard({[](Ear ear) { QSDKManager::WaitForClanDonationResult("Why", {}, ear); }},
                      refuse(R"({"_reward_error": "NoRequest"})", "success")),
                ElementsAre("NoRequest"));
}

TEST_F(RequestTable, AReceiptThatIsNoJsonIsNotSent)
{
    EXPECT_THROW(RegisterIAP(Bought("paid"), {}), FormatError);
    EXPECT_THAT(backend.requests, IsEmpty());
}

TEST_F(RequestTable, TheGameIsPostingUntilTheLastOpenRequestEndsHoweverItEnds)
{
    const engine::Ref<AutocheckRefresher> status = AutocheckRefresher::Instance();
    backend.holds = true;
    ChatAuth([](bool, auto&, auto&) { throw Error("Broken screen"); });
    ChatAuth({});
    const engine::Ref<Object> first = backend.held.front()[1].GetEngineObject();

    backend.Answer(true, "{}", "0");
    first.As<QSDKNimbusRequest>()->OnCallComplete(true, {}, "0");
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Broken screen")));
    EXPECT_TRUE(status->IsSet(GameStatus::NIMBUS_POSTING));
    backend.Answer(true, "{}", "0");
    EXPECT_TRUE(status->shouldCheck());
}

} // namespace
