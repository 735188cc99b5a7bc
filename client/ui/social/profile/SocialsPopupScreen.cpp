/*
 * Runs the popup with the news, friends and community tabs. The chosen tab lives in a static, so
 * it outlasts the popup, and OnTabPressed is where a change of tab stores it, updates the callout
 * and fills the panel. The friends panel depends on the Facebook sign-in: setting it up may start
 * one, and the end of a successful one claims the reward and sets the panel up again. Offers of
 * gems are worked out from the tuning and from what the player has already received, and come out
 * as empty text when there is nothing to gain.
 */
#include "client/ui/social/profile/SocialsPopupScreen.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/Localization.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/core/commands/SocialCommands.h"
#include "client/rules/core/commands/UserCommands.h"
#include "client/rules/economy/AchievementFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/logins/FacebookManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/hub/HubRewards.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/social/inbox/NewsPanel.h"
#include "client/ui/social/profile/FriendLeaderboardEntry.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Application.h"
#include "engine/text/Text.h"

using namespace GameServer;
using RewardType = SocialTuningData::RewardType;

REGISTER_CLASS(SocialsPopupScreen);

namespace {

// The tab outlives the popup, so a reset has to put it back to News by this hook.
const StartupHook kReload{StartupHook::Reset, &SocialsPopupScreen::Reload};

// The header line tells of the first one that has a step left.
constexpr struct {
    const char* id;
    const char* term;
} kFriendAchievements[] = {
    {"friendinvitessent", "FACEBOOK_INVITE_MORE_FRIENDS_ACHIEVEMENT_TEXT"},
    {"friendgiftssent", "FACEBOOK_SEND_MORE_GIFTS_ACHIEVEMENT_TEXT"},
};

// A reward that is missing, or that has no "Premium" amount, gives 0, which GemOffer turns into no
// text at all.
int64_t GemsFor(RewardType type)
{
    const auto* reward = gamestate()->Social().GetSocialRewardData(type);
    return reward ? reward->Currency.ValueOr("Premium", 0) : 0;
}

// Empty when nothing is on offer.
std::string GemOffer(std::string_view term, int64_t gems)
{
    return gems > 0 ? Format(Localization::Get(term), gems) : "";
}

// A reward that was already received counts as 0 gems, so it takes the same way to an empty text
// as one that the tuning lacks.
std::string ConnectOffer(std::string_view term)
{
    return GemOffer(term, gamestate()->Social().HasReceivedFacebookConnectReward() ? 0 : GemsFor(RewardType::Connect));
}

// Picks one line by priority: the offer to connect for a player who is signed out, then the first
// listed achievement that is active and has progress to make, and last the reward for inviting a
// friend.
std::string FriendsHeaderLine()
{
    if (!FacebookManager::IsLoggedIn())
        return ConnectOffer("FACEBOOK_CONNECT_HEADER_TEXT");
    const AchievementFunctions achievements = gamestate()->Achievements();
    for (const auto& [id, term] : kFriendAchievements) {
        // One that the list leaves out could not be claimed.
        if (std::ranges::count(achievements.GetActiveAchievements(), id) == 0 || !achievements.HasProgress(id))
            continue;
        // The "[s]" is settled before Format fills in the numbers. A count of 1 turns "gift[s]"
        // into "gift", a count of 5 turns it into "gifts".
        const int step = achievements.GetProgressIndex(id);
        const int count = achievements.GetProgressRequirement(id, step);
        return Format(Replace(Localization::Get(term), "[s]", count == 1 ? "" : "s"), count,
                      achievements.GetPremiumReward(id, step));
    }
    return GemOffer("FACEBOOK_NEW_FRIEND_REWARD_TEXT", GemsFor(RewardType::Invite));
}

} // namespace

void SocialsPopupScreen::Show(TabScreen tabScreen)
{
    // Stored before Open, because OnOpen reads it to choose the tab.
    s_currentTab = tabScreen;
    Open();
}

void SocialsPopupScreen::OnEnable()
{
    QSDKLocalCache::Listen<InboxStateData>({this, &SocialsPopupScreen::OnInboxUpdate});
}

void SocialsPopupScreen::OnDisable()
{
    QSDKLocalCache::Release<InboxStateData>({this, &SocialsPopupScreen::OnInboxUpdate});
}

void SocialsPopupScreen::OnFirstOpen()
{
    GamePopup::OnFirstOpen();
    // Added at the first opening and not in OnOpen, which would add another handler at every
    // opening.
    m_tabSystem->onTabSwitched.Add(this, &SocialsPopupScreen::OnTabPressed);
}

void SocialsPopupScreen::OnOpen()
{
    GamePopup::OnOpen();
    SetupCommunityPanel();
    m_newsPanel->Refresh();
    m_newFriendsPip->Setup(gamestate()->Social().GetAppRequestRewardCount());
    // The remembered tab may be one that SetupCommunityPanel has just disabled, so News takes its
    // place.
    const bool isHidden = s_currentTab == TabScreen::Community && !gamestate()->Social().CanViewCommunityPage();
    SelectTab(isHidden ? TabScreen::News : s_currentTab);
}

void SocialsPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    m_newFriendsPip->Setup(gamestate()->Social().GetAppRequestRewardCount());
    // The friends panel is not set up again here: SetupFriendsPanel can start a sign-in, which a
    // refresh would then set off.
    if (s_currentTab == TabScreen::News)
        m_newsPanel->Refresh();
}

void SocialsPopupScreen::OnClose()
{
    GamePopup::OnClose();
    CalloutScreen::Hide();
    // The hub's badge counts friends' rewards too, but only when the inbox comes.
    QSDKLocalCache::UpdateData<InboxStateData>(true);
}

void SocialsPopupScreen::OnInboxUpdate(const std::shared_ptr<InboxStateData>& data)
{
    m_newsPanel->RefreshPanel(data);
}

// Calls OnTabPressed itself, so the panel is filled even where the tab system has no switch to
// report, as when the tab is already the current one.
void SocialsPopupScreen::SelectTab(TabScreen tab)
{
    m_tabSystem->SetTab(static_cast<int>(tab));
    OnTabPressed(static_cast<int>(tab), static_cast<int>(s_currentTab));
}

void SocialsPopupScreen::OnTabPressed(int tab, int)
{
    s_currentTab = static_cast<TabScreen>(tab);
    CheckCallout();
    switch (s_currentTab) {
    case TabScreen::News:
        return m_newsPanel->Refresh();
    case TabScreen::Friends:
        return SetupFriendsPanel();
    case TabScreen::Community:
        return SetupCommunityPanel();
    }
}

void SocialsPopupScreen::CheckCallout()
{
    // The callout points at the Friends tab, so it has no use once the player is there.
    if (s_currentTab == TabScreen::Friends || !CalloutManager::FriendsLeaderboardCheck())
        return CalloutScreen::Hide();
    const Ref<Tab> tab = m_tabSystem->GetTab(static_cast<int>(TabScreen::Friends));
    CalloutScreen::Show(CalloutItemOrientation::TOP_RIGHT, CalloutLocation::Of(tab), "FriendsLeaderboard", 3);
}

void SocialsPopupScreen::SetupCommunityPanel()
{
    const SocialFunctions social = gamestate()->Social();
    if (!social.CanViewCommunityPage())
        return m_tabSystem->DisableTab(static_cast<int>(TabScreen::Community));
    // The offer disappears once the follow reward has been received, while the tab itself stays.
    m_joinCommunityOfferText->Owner()->SetActive(!social.HasReceivedSocialFollowReward());
    m_joinCommunityOfferText->SetText(
        Format(Localization::Get("COMMUNITY_FOLLOW_TITLE"), GemsFor(RewardType::FirstTimeFollow)));
}

void SocialsPopupScreen::OnURLClicked(std::string_view urlKey)
{
    const std::string link = Translations::Find(urlKey).value_or("");
    // A term without an address ends here, before the claim, so no reward is given for a link that
    // cannot open.
    if (link.empty())
        return;
    if (!gamestate()->Social().HasReceivedSocialFollowReward()) {
        gamestate()->ExecuteCommand(CommandApi::ClaimSocialFollowReward{});
        // The hub would hold it back until a newcomer's first matches are over.
        ClaimFirstPendingReward(PendingRewardType::SocialReward);
    }
    // Comes after the claim, so that the offer of gems is hidden as soon as it has been taken.
    SetupCommunityPanel();
    Application::OpenAddress(link);
}

void SocialsPopupScreen::SetupFriendsPanel()
{
    const std::string offer = ConnectOffer("FACEBOOK_CONNECT_REWARD_TEXT");
    m_connectAndGetGemsText->SetText(offer);
    m_getFacebookSignInRewardBackground->SetActive(!offer.empty());

    const bool isSignedIn = FacebookManager::IsLoggedIn();
    // Someone signed out who never had the reward gets the dialog and decides there. Someone
    // signed out who already had it skips the dialog and goes straight to SignIn below.
    const bool isInvitationDue = !isSignedIn && !gamestate()->Social().HasReceivedFacebookConnectReward();
    if (!isInvitationDue && !FacebookManager::IsLoggedIn(true))
        SignIn();
    // Sent while no visit is recorded, so coming back to the tab does not repeat the command.
    if (const auto seen = gamestate()->User().GetCalloutState(); !seen || !seen->VisitedFriendsLeaderboard)
        gamestate()->ExecuteCommand(CommandApi::CalloutState::VisitFriendsLeaderboardScreen{});

    // Uses the state from before any SignIn above; OnSignInEnded runs this method again after a
    // success. The animation starts before UpdateFriendsList, so that a callback arriving at once
    // still finds it to switch off.
    m_fbLeaderboardLoadingAnimation->SetActive(isSignedIn);
    m_inviteFriendsFromFB->SetActive(isSignedIn);
    // The rows of three strangers would hide its heads.
    m_friendsPicture->SetActive(isSignedIn);
    UpdateFriendsList();
    m_friendsRewardsText->SetText(FriendsHeaderLine());
    m_connectToFacebookDialog->SetActive(isInvitationDue);
}

void SocialsPopupScreen::UpdateFriendsList()
{
    m_noFriendsText->SetActive(false);
    // The callback ignores whether the refresh succeeded. After a failure too, the loading
    // animation ends and the text for an empty list can appear.
    FriendLeaderboardEntry::Refresh(*m_dynamicFriendsList, {this, [this](bool) { PopulateFriendsList(); }});
}

void SocialsPopupScreen::PopulateFriendsList()
{
    m_fbLeaderboardLoadingAnimation->SetActive(false);
    m_noFriendsText->SetActive(!FriendLeaderboardEntry::ListFriends(*m_dynamicFriendsList));
}

void SocialsPopupScreen::OnInviteFBFriends()
{
    // The invitation is not resumed after a sign-in: the player has to press again.
    if (FacebookManager::IsLoggedIn(true))
        FacebookManager::FacebookInvite();
    else
        SignIn();
}

void SocialsPopupScreen::OnClickConnectToFacebookButton()
{
    if (!FacebookManager::IsLoggedIn(true))
        SignIn();
}

void SocialsPopupScreen::SignIn()
{
    FacebookManager::LoginBehindLoadingScreen({this, &SocialsPopupScreen::OnSignInEnded});
}

void SocialsPopupScreen::OnSignInEnded()
{
    if (!FacebookManager::IsLoggedIn(true)) {
        // Leaves the Friends tab on a failure, since setting that panel up could ask for the
        // sign-in again.
        SelectTab(TabScreen::News);
        return GenericPopupScreen::Show("FACEBOOK_LOGIN_ERROR_TITLE", "FACEBOOK_LOGIN_ERROR_MESSAGE", false, false);
    }
    // The link is what earns the reward.
    FacebookManager::AuthCallback();
    gamestate()->ExecuteCommand(CommandApi::UserCommands::SetProfilePicture{.profilePicture = "Facebook"});
    ClaimFirstPendingReward(PendingRewardType::FacebookConnect);
    // Last, because the offers and the dialog depend on the sign-in and on the reward claimed just
    // above.
    SetupFriendsPanel();
}
