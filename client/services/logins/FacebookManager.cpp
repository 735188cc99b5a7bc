#include "client/services/logins/FacebookManager.h"

#include "client/common/AppInfo.h"
#include "client/common/BuildConfig.h"
#include "client/common/Localization.h"
#include "client/common/events/BootEvents.h"
#include "client/rules/core/commands/SocialCommands.h"
#include "client/rules/economy/FriendList.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/TimeLimit.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/social/profile/TextureCachingSystem.h"
#include "engine/base/Finally.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Sprite.h"
#include "platform/social_network/SocialNetwork.h"

using namespace GameEvents;
using namespace GameServer;
using platform::SocialNetwork;

REGISTER_CLASS(FacebookManager);

namespace {

using GraphResult = SocialNetwork::GraphResult;
using AppRequestResult = SocialNetwork::AppRequestResult;

const SocialNetwork::Texts kPermissions{"public_profile", "user_friends"};
constexpr const char* kNetwork = "facebook";
constexpr const char* kPictureRequest = "me/picture?type=square&height=128&width=128";

SocialNetwork& Network()
{
    return SocialNetwork::Current();
}

void Say(const std::string& text, Log::Where where = Log::Where::current())
{
    Log::Info("facebook: " + text, nullptr, where);
}

// None for somebody who is not among the friends that the backend has told of.
std::optional<std::string> HashedIdOf(const std::string& facebookId)
{
    const auto list = SocialFunctions::GetFriendList();
    if (!list)
        return std::nullopt;
    for (const auto& team : list->Friends.ValueOr(kNetwork, {}))
        if (team->playerInfo && team->playerInfo->FacebookId == facebookId)
            return team->playerInfo->FacebookIdHashed;
    return std::nullopt;
}

void AppRequestCallback(const std::string& kind, const AppRequestResult& result)
{
    if (result.requestId.empty() || result.recipients.empty())
        return Say("Facebook - AppRequestCallback CANCELLED");

    Say("AppRequestCallback requestId=" + result.requestId);
    const auto gamestate = GameServerManager::GetGameStateApi();
    const std::string userId = Network().CurrentAccessToken().value_or(SocialNetwork::AccessToken()).userId;
    for (const std::string& recipient : result.recipients) {
        const std::optional<std::string> hashedId = HashedIdOf(recipient);
        if (!hashedId)
            continue;
        gamestate->ExecuteCommand(CommandApi::SendAppRequest{
            .networkType = kNetwork, .requestType = kind, .targetId = *hashedId, .requestId = result.requestId});
        Analytics::AppRequest(kind + ".Sent", userId, kind, result.requestId, *hashedId);
        Say(Format("AppRequest sent to: {0} - doc id facebook_{1}_{2}", recipient, result.requestId, *hashedId));
    }
    QSDKManager::ForcePostBulkCommands("FacebookAppRequest", {});
}

void AppRequest(const std::string& kind, SocialNetwork::AppRequest request, const Callback<>& onComplete)
{
    request.title = AppInfoBase::Instance().LONG_GAME_NAME();
    Say("sending AppRequest message=" + request.message + " title=" + request.title +
        (request.filters.empty() ? " to=" + Join(request.recipients, ",") : " filters=" + Join(request.filters, ",")));

    // Only the caller's wait has a limit: a request that went out is booked however late that is told.
    const Callback<> complete = WithTimeLimit(TimeLimit::kForPlayer, onComplete);
    Network().SendAppRequest(request, [=](const AppRequestResult& result) {
        const Finally completion(complete);
        AppRequestCallback(kind, result);
    });
}

std::string GiftMessage()
{
    return Localization::Get("FACEBOOK_GIFT_REGULAR_MESSAGE");
}

} // namespace

void FacebookManager::Initialize(Callback<> onComplete)
{
    if (Network().IsInitialized()) {
        Activate();
        return onComplete();
    }

    const Callback<> complete = WithTimeLimit(TimeLimit::kForService, onComplete);
    const auto onInit = [this, complete] {
        InitCallback();
        complete();
    };
    Network().Init({this, onInit}, [](bool isGameShown) { Say(Format("OnHide isGameShown={0}", isGameShown)); });
}

bool FacebookManager::IsLoggedIn(bool checkPermissions)
{
    if (!Network().IsLoggedIn())
        return false;
    const auto token = Network().CurrentAccessToken();
    return !checkPermissions || !token || std::ranges::all_of(kPermissions, [&](const std::string& permission) {
        const bool isGranted = std::ranges::count(token->permissions, permission) > 0;
        Say(Format("Checking permission {0}={1}", permission, isGranted));
        return isGranted;
    });
}

void FacebookManager::AttemptLogin(Callback<> onComplete)
{
    Say("AttemptLogin");
    if (Network().IsInitialized())
        Login(onComplete);
    else
        Instance()->Initialize([onComplete] { Login(onComplete); });
}

void FacebookManager::LoginBehindLoadingScreen(const Callback<>& onEnded)
{
    const std::string text = Localization::Get("FACEBOOK_CONNECTING_LOADING_TEXT");
    LoadingScreen::Show(text, false);
    AttemptLogin([=] { LoadingScreen::Show(text, 0.5f, onEnded, false); });
}

void FacebookManager::Login(Callback<> onComplete)
{
    if (!Network().IsInitialized()) {
        Log::Error("FacebookManager: Login before initialized.");
        return onComplete();
    }
    const Callback<> complete = WithTimeLimit(TimeLimit::kForPlayer, onComplete);
    Network().LogInWithReadPermissions(kPermissions, [complete] {
        Say("LogInWithReadPermissions callback");
        complete();
    });
}

void FacebookManager::AttemptLogout(const Callback<>& onComplete)
{
    Network().LogOut();
    onComplete();
}

void FacebookManager::AuthCallback()
{
    const bool isLoggedIn = Network().IsLoggedIn();
    Say(Format("AuthCallback FB.IsLoggedIn={0}", isLoggedIn));
    if (!isLoggedIn)
        Say("User cancelled login");

    const auto token = isLoggedIn ? Network().CurrentAccessToken().value() : SocialNetwork::AccessToken();
    GameServerManager::GetGameStateApi()->ExecuteCommand(
        CommandApi::ConnectFacebook{.id = token.userId, .token = token.text});
    QSDKManager::ForcePostBulkCommands("ConnectFacebook", {});
    if (!isLoggedIn)
        return;

    if (!token.userId.empty())
        Analytics::FacebookConnect(token.userId);
    if (BuildConfig::IsDevBuild())
        for (const std::string& permission : token.permissions)
            Say("logged in with permission: " + permission);
    Say(Format("FB.Api({0})", kPictureRequest));
    Network().Get(kPictureRequest, [](const GraphResult& result) { OnProfilePicture(result.texture); });
}

std::string FacebookManager::GetCurrentAccessToken()
{
    const auto token = Network().CurrentAccessToken();
    return token ? token->text : "";
}

void FacebookManager::SetOpponentSprite(Ref<Sprite> picture)
{
    if (Instance())
        Instance()->m_opponentPic = picture;
}

void FacebookManager::FacebookShare()
{
    Network().ShareLink(AppInfoBase::Instance().GetAppRatingURL(), "Diamond Dash",
                        "Batter up! Check out this awesome baseball game!");
}

void FacebookManager::FacebookInvite(Callback<> onComplete)
{
    const std::string message = Localization::Get("FACEBOOK_INVITE_FRIENDS_MESSAGE");
    AppRequest("Invite", {.message = message, .filters = {"app_non_users"}}, onComplete);
}

void FacebookManager::FacebookSendGift(Callback<> onComplete)
{
    AppRequest("Gift", {.message = GiftMessage(), .filters = {"app_users"}}, onComplete);
}

void FacebookManager::FacebookSendIndividualGift(std::vector<std::string> recipients, Callback<> onComplete)
{
    AppRequest("Gift", {.message = GiftMessage(), .recipients = std::move(recipients)}, onComplete);
}

void FacebookManager::GetFriendsPlayingThisGame()
{
    GetFriendsList([](const std::string& answer) {
        Say("GetFriendsPlayingThisGame: " + answer);
        if (answer.empty())
            return;
        const Json friends = Json::Parse(answer);
        for (const Json& each : friends.At("data").Items())
            Say(Format("Friend: {0}", each.At("name").AsText()));
    });
}

void FacebookManager::GetFriendsList(Callback<const std::string&> handler)
{
    const auto answer = WithTimeLimit(TimeLimit::kForService, handler);
    Network().Get("/me/friends", [answer](const GraphResult& result) { answer(result.rawResult); });
}

void FacebookManager::OnAwake()
{
    EventManager::AddListener<BootCompleteEvent>(this, &FacebookManager::OnBootComplete);
    EventManager::AddListener(this, &FacebookManager::OnPlatformLoginReady);
    EventManager::AddListener<GDPRAcceptedEvent>(this, [this] { m_gdprAccepted = true; });
}

void FacebookManager::OnBootComplete()
{
    Say(Format("OnBootComplete FB.IsInitialized={0}", Network().IsInitialized()));
    Initialize();
}

void FacebookManager::OnPlatformLoginReady(const PlatformLoginReadyEvent& event)
{
    const bool isInitialized = Network().IsInitialized();
    const bool isLoggedIn = Network().IsLoggedIn();
    Say(Format("OnBootComplete FB.IsInitialized={0} FB.IsLoggedIn={1}", isInitialized, isLoggedIn));
    Say(Format("OnBootComplete AppId='{0}' GraphApiVersion='{1}'", Network().AppId(), Network().GraphApiVersion()));
    event.FacebookAuthCallback(isInitialized && isLoggedIn, isLoggedIn);
}

void FacebookManager::InitCallback()
{
    Say(Format("InitCallback FB.IsInitialized={0}", Network().IsInitialized()));
    if (Network().IsInitialized())
        Activate();
    else
        Say("Failed to Initialize the Facebook SDK");
}

void FacebookManager::Activate()
{
    Network().ActivateApp();
    // No options means no limit on the use of data, which needs the player's consent.
    if (Network().IsLoggedIn() && m_gdprAccepted)
        Network().SetDataProcessingOptions({});
}

void FacebookManager::OnProfilePicture(Ref<Texture> picture)
{
    if (!picture || !Instance())
        return;
    Say("found user image.");
    Ref<Sprite>& own = Instance()->m_profilePic;
    if (picture == TextureCachingSystem::KnownToFailTexture())
        own = Tuning::uiVisual()->friendsList.defaultAvatarImage;
    else if (!own || own->texture != picture)
        own = CreateAsset<Sprite>(picture);
}
