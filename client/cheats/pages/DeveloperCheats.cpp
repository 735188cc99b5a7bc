/*
 * Holds tools for developers: copying ids, social logins, recovering a team, joining a clan and
 * trying out ads. Most entries are Shared or call a service directly, while the helpers above the
 * page handle those that need a check or a popup. Entries() also settles which entries are
 * enabled, as InMenus looks for the menu manager at the moment the list is built.
 */
#include "client/backend_kit/Plugin.h"
#include "client/cheats/pages/CheatBase.h"
#include "client/common/ClipboardExtension.h"
#include "client/common/CoroutineManager.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/services/ads/AdManager.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/social/clubs/ClubRequest.h"
#include "platform/ads/AdNetwork.h"

namespace Vantor::ScorcherCheats {

namespace {

// Stops with a popup if the player has a clan already. A missing club state counts as having none,
// so the request is still sent.
void JoinClan(const std::string& clubId)
{
    if (const auto club = GameServer::ClubStateData::Instance; club && !club->ClanId.empty())
        return GenericPopupScreen::Show("Join Error", "Already in a clan.", false, false);
    const ClubRequest request{
        .title = "CLUB_JOIN_TITLE", .message = "CLUB_CLUB_INVITE_HANDLE_ACCEPT_SUCCESS", .clubId = clubId};
    GameNimbusRequests::JoinClan(clubId, request.AwaitAnswer());
}

// Runs the ad network's own integration check first, then shows our manager's answer as text.
void IsAdAvailable()
{
    platform::AdNetwork::Current().validateIntegration();
    GenericPopupScreen::Show("Is Ad Available", ToText(AdManager::Instance()->IsAdAvailable()), false, false);
}

// ShowAd is a coroutine, so it has to be handed to the manager to run.
void RewardVideo()
{
    CoroutineManager::StartCoroutine(AdManager::Instance()->ShowAd({}, "DefaultRewardedVideo", {}));
}

} // namespace

// Keeps the last typed team and clan ids, which the typed entries refer to.
class DeveloperCheats : public CheatBase {
    std::vector<CheatEntry> Entries() override;

    std::string m_teamToRecover;
    std::string m_clanToJoin;

    BOOST_DESCRIBE_CLASS(DeveloperCheats, (CheatBase), (), (), ())
};

REGISTER_CLASS(DeveloperCheats);

std::vector<CheatEntry> DeveloperCheats::Entries()
{
    // InMenus takes its attributes by value, so InMenus(red) keeps the colour and leaves red
    // itself enabled for entries such as Reboot, which also work during a match.
    const CommonAttributes red{.Color = "red"}, social{.Color = "#66cc00"}, ads{.Color = "#0000ff"};
    return {
        {"CopyTeamIdToClipboard", [] { ClipboardExtension::CopyToClipboard(Plugin::GetTeamId()); }, red},
        // Nothing here collects reports for these two.
        {"CopyLastExceptionToClipboard", [] {}, {.Color = "purple"}},
        {"PostLogToSlack", [] {}, red},
        Shared("TestOpenCardPack", InMenus()),
        Shared("SimulateCardOpening", InMenus()),
        Shared("PostBulkCommands"),
        Shared("FB_Login", InMenus(social)),
        Shared("FB_Logout", social),
        Shared("FB_ShowFriends", social),
        Shared("FB_Invite", social),
        Shared("FB_Gift", social),
        Shared("FB_Share", social),
        {"RecoverTeam", Typed(m_teamToRecover, &RecoverTeam), InMenus(red)},
        {"JoinClan", Typed(m_clanToJoin, &JoinClan), InMenus(red)},
        Shared("DebugMatchTeamID", InMenus({.Color = "#33cc33"})),
        Shared("Reboot", red),
        {"IsAdAvailable", IsAdAvailable, InMenus(ads)},
        {"RewardVideo", RewardVideo, ads},
        {"PreloadInterstitialAd", [] { AdManager::Instance()->PreloadInterstitialAd(); }, ads},
        {"ShowInterstitialAd", [] { AdManager::Instance()->ShowInterstitialAd("DefaultInterstitial"); }, ads},
    };
}

} // namespace Vantor::ScorcherCheats
