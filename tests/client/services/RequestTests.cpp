#include "client/common/events/BootEvents.h"
#include "client/services/ads/TapJoyManager.h"
#include "client/services/logins/FacebookManager.h"
#include "client/services/logins/GooglePlayManager.h"
#include "client/services/notifications/NotificationManager.h"
#include "platform/game_service/LocalGameService.h"
#include "platform/notifications/LocalNotificationCenter.h"
#include "platform/offerwall/LocalOfferwall.h"
#include "platform/social_network/LocalSocialNetwork.h"
#include "tests/client/services/ServiceStage.h"

#include <gmock/gmock.h>

using namespace platform;
using namespace testing;

namespace {

// What the caller can tell of how its request went.
using Report = Callback<bool>;

template<class Service>
StandIn& StandInOf()
{
    return Local<Service>();
}

// The name becomes the name of the test. Since ask is a plain function pointer, the lambdas in the
// table cannot capture anything.
struct Request {
    const char* name;
    StandIn& (*service)();
    const char* operation;
    void (*ask)(Report);
};

void AskForOfferwall(Report report)
{
    TapJoyManager::Instance()->ShowOfferwall(report);
}

void AskToSignIn(Report report)
{
    GooglePlayManager::Instance()->SignIn([=](bool success, bool) { report(success); });
}

// The awaited request hands back no result here, so the answer is read from the permission
// afterwards. Report is taken by value to stay alive in the coroutine while it is suspended.
Routine AskForPermission(Report report)
{
    co_await NotificationManager::Instance()->RequestAndroidNotificationPermission();
    report(NotificationCenter::Current().Permission() == NotificationCenter::PermissionStatus::Allowed);
}

// Offerwall and sign-in stand here twice with the same question, because each passes through two
// operations and either can fail.
const Request kRequests[] = {
    {"OfferwallConnection", StandInOf<LocalOfferwall>, "Connect", AskForOfferwall},
    {"OfferwallContent", StandInOf<LocalOfferwall>, "RequestContent", AskForOfferwall},
    {"SocialStart", StandInOf<LocalSocialNetwork>, "Init",
     [](Report report) {
         FacebookManager::Instance()->Initialize([=] { report(SocialNetwork::Current().IsInitialized()); });
     }},
    {"SocialLogin", StandInOf<LocalSocialNetwork>, "LogIn",
     [](Report report) { FacebookManager::AttemptLogin([=] { report(FacebookManager::IsLoggedIn()); }); }},
    {"Invitation", StandInOf<LocalSocialNetwork>, "SendAppRequest",
     [](Report report) {
         Local<LocalSocialNetwork>().friends = {"pal"};
         // Shared, because the log handler and the callback both use it after this lambda has
         // returned.
         const auto isSent = std::make_shared<bool>();
         // The callback of the invitation carries no result. Success is read from the log instead,
         // and once seen it stays true.
         const CallbackId watch =
             Log::OnEntry().Add([=](const LogEntry& entry) { *isSent |= entry.text.ends_with("requestId=request1"); });
         FacebookManager::FacebookInvite([=] {
             Log::OnEntry().Remove(watch);
             report(*isSent);
         });
     }},
    {"Friends", StandInOf<LocalSocialNetwork>, "Get",
     [](Report report) { FacebookManager::GetFriendsList([=](const std::string& list) { report(!list.empty()); }); }},
    {"SignIn", StandInOf<LocalGameService>, "Authenticate", AskToSignIn},
    {"ServerCode", StandInOf<LocalGameService>, "GetAnotherServerAuthCode", AskToSignIn},
    {"Permission", StandInOf<LocalNotificationCenter>, "RequestPermission",
     [](Report report) { NotificationManager::Instance()->StartRoutine(AskForPermission(report)); }},
};

// The answers in heard must match exactly, so a missing answer fails as surely as a second one.
struct Ending {
    const char* name;
    StandIn::Reply reply;
    bool isCallerGone;
    std::vector<bool> heard;
};

// An answer after 600 frames still counts, while one after 7230 comes past the limit and the
// caller hears false. With the caller gone, nothing may be heard at all.
const Ending kEndings[] = {
    {"succeeded", {}, false, {true}},
    {"refused", {.outcome = Outcome::Refused}, false, {false}},
    {"late", {.frames = 600}, false, {true}},
    {"too late", {.frames = 7230}, false, {false}},
    {"never answered", {.outcome = Outcome::Never}, false, {false}},
    {"the caller is gone", {.frames = 10}, true, {}},
};

struct OutsideRequest : TestWithParam<Request> {};

TEST_P(OutsideRequest, EndsExactlyOnce)
{
    ServiceStage<NotificationManager> stage;
    for (const Ending& ending : kEndings) {
        SCOPED_TRACE(ending.name);
        // No service is connected, started or signed in to yet.
        FacebookManager::AttemptLogout();
        SocialNetwork::Install(std::make_unique<LocalSocialNetwork>());
        GameService::Install(std::make_unique<LocalGameService>());
        // The offerwall manager connects by itself once it has a team and a boot. Leaving that
        // attempt unanswered makes the request under test connect on its own.
        Local<LocalOfferwall>().SetNextReply("Connect", {.outcome = Outcome::Never});
        const auto managers = stage.Add<TapJoyManager>()->Owner();
        EventManager::Raise(GameEvents::NimbusTeamIdSetEvent("team"));
        EventManager::Raise(GameEvents::BootCompleteEvent());
        // Added after the events, so these two managers do not react to them.
        managers->AddComponent<FacebookManager>();
        managers->AddComponent<GooglePlayManager>();

        std::vector<bool> heard;
        auto caller = std::make_unique<Tracked>();
        // Set only after the managers are up, so that their own start cannot use up the reply.
        GetParam().service().SetNextReply(GetParam().operation, ending.reply);
        GetParam().ask({caller.get(), [&](bool success) { heard.push_back(success); }});
        // No request may answer within the call itself, even when the service will refuse.
        EXPECT_THAT(heard, IsEmpty());
        if (ending.isCallerGone)
            caller.reset();
        stage.RunPastEveryLimit();

        EXPECT_EQ(heard, ending.heard);
        managers->DestroyNow();
    }
}

INSTANTIATE_TEST_SUITE_P(, OutsideRequest, ValuesIn(kRequests), [](const auto& info) { return info.param.name; });

} // namespace
