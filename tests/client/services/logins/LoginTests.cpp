#include "client/common/events/BootEvents.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/services/logins/FacebookManager.h"
#include "client/services/logins/GooglePlayManager.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameStateApi.h"
#include "engine/render/Sprite.h"
#include "platform/game_service/LocalGameService.h"
#include "platform/social_network/LocalSocialNetwork.h"
#include "tests/client/services/ServiceStage.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

#include <thread>

using namespace platform;
using namespace testing;

namespace {

struct Logins : Test {
    // Only a team that has been set up is found again.
    Logins() { RulesStage::Do("PrivacyPolicyAccepted"); }

    void LogIn()
    {
        FacebookManager::AttemptLogin(&FacebookManager::AuthCallback);
        stage.Run(0.2);
    }

    // What the two logins tell a boot.
    std::vector<std::string> AskAsBootDoes()
    {
        const auto heard = std::make_shared<std::vector<std::string>>();
        const auto as = [=](const char* name) {
            return [=](bool success, bool isIn) { heard->push_back(Format("{0} {1} {2}", name, success, isIn)); };
        };
        GameEvents::PlatformLoginReadyEvent event;
        event.FacebookAuthCallback = as("social");
        event.GooglePlayAuthCallback = as("games");
        EventManager::Raise(event);
        if (heard->size() < 2) {
            heard->push_back("later");
            stage.Run(0.2);
        }
        return *heard;
    }

    std::vector<std::string> LinkedTeams(const std::string& code, const std::string& token)
    {
        std::vector<std::string> ids;
        GameNimbusRequests::GetLinkedTeams(code, token, "", [&](bool, const auto& teams) {
            for (const auto& team : teams)
                ids.push_back(team.id);
        });
        stage.Run(0.2);
        return ids;
    }

    ServiceStage<FacebookManager, GooglePlayManager> stage;
};

TEST_F(Logins, TheyBeginSignedOutAndAreRememberedOnceSignedIn)
{
    EXPECT_THAT(AskAsBootDoes(), ElementsAre("social False False", "games False False"));
    LogIn();
    GooglePlayManager::Instance()->SignIn({});
    stage.Run(0.2);

    stage.Restart();
    stage.Add<FacebookManager>()->Initialize();
    stage.Add<GooglePlayManager>();
    stage.Frame(2);
    EXPECT_THAT(AskAsBootDoes(), ElementsAre("social True True", "later", "games True True"));
}

TEST_F(Logins, TheSocialLoginLinksTheTeamUntilALoginIsCancelled)
{
    const auto picture = Local<LocalSocialNetwork>().picture = CreateAsset<Texture>();
    LogIn();
    const std::string token = FacebookManager::GetCurrentAccessToken();
    EXPECT_THAT(LinkedTeams("", token), ElementsAre("test-team"));
    EXPECT_EQ(FacebookManager::GetProfilePic()->texture, picture);
    EXPECT_FALSE(stage.HasLogged(token));

    FacebookManager::AttemptLogout();
    Local<LocalSocialNetwork>().SetNextReply("LogIn", {.outcome = Outcome::Refused});
    LogIn();
    EXPECT_THAT(LinkedTeams("", token), IsEmpty());
}

TEST_F(Logins, AMissingPermissionCountsOnlyWhenAskedFor)
{
    LogIn();
    EXPECT_TRUE(FacebookManager::IsLoggedIn(true));
    Local<LocalSocialNetwork>().grantedPermissions = {"public_profile"};
    EXPECT_TRUE(FacebookManager::IsLoggedIn(false));
    EXPECT_FALSE(FacebookManager::IsLoggedIn(true));
}

TEST_F(Logins, TheUseOfDataIsOpenedOnlyAfterConsent)
{
    LogIn();
    ServiceCalls calls;
    stage.Reboot();
    EXPECT_THAT(calls.Take("social network"), ElementsAre("ActivateApp"));
    EventManager::Raise(GameEvents::GDPRAcceptedEvent());
    stage.Reboot();
    EXPECT_THAT(calls.Take("social network"), ElementsAre("ActivateApp", "SetDataProcessingOptions options="));
}

TEST_F(Logins, ALoginWhoseNetworkCannotStartStillEnds)
{
    SocialNetwork::Install(std::make_unique<LocalSocialNetwork>());
    Local<LocalSocialNetwork>().SetNextReply("Init", {.outcome = Outcome::Refused});
    int ends = 0;
    FacebookManager::AttemptLogin([&] { ++ends; });
    stage.Run(0.2);
    EXPECT_EQ(ends, 1);
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("FacebookManager: Login before initialized."));

    LogIn();
    EXPECT_TRUE(FacebookManager::IsLoggedIn());
}

TEST_F(Logins, AnInvitationIsBookedForKnownFriendsOnly)
{
    LogIn();
    GameServer::SocialFunctions::SetFriendList(Json::Parse(R"({"Friends": {"facebook": [
        {"id": "t1", "playerInfo": {"FacebookId": "ann", "FacebookIdHashed": "a1"}},
        {"id": "t2", "playerInfo": {"FacebookId": "bob", "FacebookIdHashed": "b2"}}]}})"));
    Local<LocalSocialNetwork>().friends = {"stranger", "bob"};
    FacebookManager::FacebookInvite();
    stage.Run(0.2);

    const auto social = GameServerManager::GetGameStateApi()->Social();
    EXPECT_FALSE(social.CanSendInvite("b2"));
    EXPECT_TRUE(social.CanSendInvite("a1") && social.CanSendInvite("stranger"));
}

TEST_F(Logins, TheCodeThatLinkedIsNotHandedOutAgain)
{
    std::string code;
    GooglePlayManager::Instance()->SignIn([&](bool, bool) { code = GooglePlayManager::GetServerAuthCode(); });
    stage.Run(0.2);
    EXPECT_THAT(code, EndsWith(":code2"));
    EXPECT_THAT(LinkedTeams(code, ""), ElementsAre("test-team"));

    Local<LocalGameService>().SetNextReply("GetAnotherServerAuthCode", {.frames = 5});
    EXPECT_THAT(GooglePlayManager::GetServerAuthCode(), EndsWith(":code3"));
    Local<LocalGameService>().SetNextReply("GetAnotherServerAuthCode", {.frames = 5});
    EXPECT_EQ(GooglePlayManager::GetServerAuthCode(), "");
}

TEST_F(Logins, ASignInWhoseCodeStaysAwayEndsAfterHalfAMinute)
{
    bool isOver = false;
    Local<LocalGameService>().SetNextReply("GetAnotherServerAuthCode", {StandIn::Outcome::Never});
    GooglePlayManager::Instance()->SignIn([&](bool, bool) { isOver = true; });
    EXPECT_TRUE(stage.RunUntil([&] { return isOver; }, 31));
}

TEST_F(Logins, ACodeFromAnotherThreadCompletesTheSignInOnTheMainOne)
{
    struct Threaded : GameService {
        void Initialize(const Configuration&) override {}
        void Authenticate(Prompt, Callback<bool> answer) override { answer(isIn = true); }
        bool IsAuthenticated() const override { return isIn; }
        std::string UserId() const override { return "ann"; }
        std::string UserName() const override { return "Ann"; }
        void GetAnotherServerAuthCode(bool, std::function<void(const std::string&)> answer) override
        {
            std::jthread(answer, "ann:code").join();
        }

        bool isIn = false;
    };
    GameService::Install(std::make_unique<Threaded>());

    std::vector<std::thread::id> callers;
    GooglePlayManager::Instance()->SignIn([&](bool, bool) { callers.push_back(std::this_thread::get_id()); });
    EXPECT_THAT(callers, IsEmpty());
    stage.Frame();
    EXPECT_THAT(callers, ElementsAre(std::this_thread::get_id()));
}

} // namespace
