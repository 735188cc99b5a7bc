/*
 * Answers for a social network without leaving the machine: calls are noted in the journal, and
 * those with an answer go through Request, which decides on success and delay. The sign-in is kept
 * by StandIn and outlives the run, while m_isInitialized starts out false, so a login counts only
 * after Init has succeeded in this run. Friends and pictures come from the public fields.
 */
#include "platform/social_network/LocalSocialNetwork.h"

#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "platform/Installed.h"
#include "platform/stand_in/Overlay.h"

namespace platform {

using namespace engine;

SocialNetwork& SocialNetwork::Current()
{
    return *Installed<SocialNetwork, LocalSocialNetwork>();
}

void SocialNetwork::Install(std::unique_ptr<SocialNetwork> service)
{
    Installed<SocialNetwork, LocalSocialNetwork>() = std::move(service);
}

void LocalSocialNetwork::Init(Callback<> onComplete, Callback<bool>)
{
    Request("Init", {}, {}, [=, this](bool succeeded) {
        // A later Init that fails does not undo an earlier success. The caller is told of
        // completion only, and has to ask IsInitialized for the outcome.
        m_isInitialized |= succeeded;
        onComplete();
    });
}

void LocalSocialNetwork::ActivateApp()
{
    Note("ActivateApp");
}

void LocalSocialNetwork::SetDataProcessingOptions(const Texts& options)
{
    Note("SetDataProcessingOptions", {{"options", Join(options, ",")}});
}

void LocalSocialNetwork::LogInWithReadPermissions(const Texts& permissions, Callback<> answer)
{
    Request("LogIn", {{"permissions", Join(permissions, ",")}}, {}, [=, this](bool succeeded) {
        // A refused login leaves an earlier sign-in as it was.
        if (succeeded)
            SetSignedIn(true);
        answer();
    });
}

void LocalSocialNetwork::LogOut()
{
    Note("LogOut");
    SetSignedIn(false);
}

std::optional<SocialNetwork::AccessToken> LocalSocialNetwork::CurrentAccessToken() const
{
    if (!IsLoggedIn())
        return std::nullopt;
    // The local backend knows the account by what stands before the colon.
    return AccessToken{.userId = MadeUpUserId(), .text = MadeUpUserId() + ":token", .permissions = grantedPermissions};
}

void LocalSocialNetwork::ShareLink(const std::string& address, const std::string& title, const std::string& description)
{
    Note("ShareLink", {{"address", address}, {"title", title}, {"description", description}});
    Overlay::Open("FriendsNotice");
}

void LocalSocialNetwork::SendAppRequest(const AppRequest& request, Callback<const AppRequestResult&> answer)
{
    const Arguments arguments{{"message", request.message},
                              {"title", request.title},
                              {"filters", Join(request.filters, ",")},
                              {"to", Join(request.recipients, ",")}};
    Request("SendAppRequest", arguments, {}, [=, this](bool succeeded) {
        // The answer names the account's friends as recipients, whatever the request asked for.
        // The first such request gets the id "request1".
        if (succeeded && !friends.empty())
            return answer({Format("request{0}", ++m_requestsSent), friends});
        // Without friends a success shows the notice and then gives the same empty result as a
        // refusal.
        if (succeeded)
            Overlay::Open("FriendsNotice");
        answer({});
    });
}

void LocalSocialNetwork::Get(const std::string& graphPath, Callback<const GraphResult&> answer)
{
    Request("Get", {{"path", graphPath}}, {}, [=, this](bool succeeded) {
        if (!succeeded)
            return answer({});
        // This test must precede the one for "/picture", since a path such as
        // "me/picture?redirect=0" passes both. Without an address it falls through to the texture.
        if (ContainsText(graphPath, "redirect=0") && !pictureAddress.empty())
            return answer({.rawResult = Json(Json::Object{{"data", Json::Object{{"url", pictureAddress}}}}).ToText()});
        if (ContainsText(graphPath, "/picture"))
            return answer({.texture = picture});

        // Any other path gets the list of friends, in which the id serves as the name too.
        Json::Array data;
        for (const std::string& id : friends)
            data.push_back(Json::Object{{"id", id}, {"name", id}});
        answer({.rawResult = Json(Json::Object{{"data", data}}).ToText()});
    });
}

} // namespace platform
