#include "client/ui/social/clubs/ClubMemberScreenWidget.h"

#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/core/state/ClanLeaderboardStateData.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/QSDKManager.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/social/chat/ChatInterface.h"
#include "client/ui/social/chat/ClubMessageBoardWidget.h"
#include "client/ui/social/clubs/ClubContributionUpdatePopupScreen.h"
#include "client/ui/social/clubs/ClubEntries.h"
#include "client/ui/social/clubs/ClubJoinRequestPopupScreen.h"
#include "client/ui/social/clubs/ClubLeaderboardWidgets.h"
#include "client/ui/social/clubs/ClubLeagueScreens.h"
#include "client/ui/social/clubs/ClubLogoWidget.h"
#include "client/ui/social/clubs/ClubPennants.h"
#include "client/ui/social/clubs/ClubsScreen.h"
#include "client/ui/social/inbox/InboxPopupScreen.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

using namespace GameServer;

REGISTER_CLASS(ClubMemberScreenWidget);

namespace {

const StartupHook kReload{StartupHook::Reset, &ClubMemberScreenWidget::Reload};

// A young club leaves most of the page for a call to invite others.
constexpr int kFewMembers = 3;
constexpr float kRowHeight = 130;
constexpr float kGapBelowRows = 20;

void PointAt(Ref<Transform> control, const std::string& textKey)
{
    CalloutScreen::Show(CalloutItemOrientation::TOP_RIGHT, CalloutLocation::Of(control), textKey, 0.5f);
}

} // namespace

void ClubMemberScreenWidget::Reload()
{
    s_clubMemberContribution.Clear();
    s_clubMemberNewContribution.Clear();
}

void ClubMemberScreenWidget::OnEnable()
{
    // A player who left from another page has not been removed, and is about to see the search.
    m_errorDisplayed = !ClubStateData::Instance;
    QSDKLocalCache::Listen<InboxStateData>({this, &ClubMemberScreenWidget::OnInboxUpdate});
    QSDKLocalCache::ForceUpdate<ClanLeaderboardStateData>(false);
    QSDKLocalCache::Listen<ClubStateData>({this, &ClubMemberScreenWidget::OnClubStateData});
    QSDKLocalCache::ForceUpdate<ClubStateData>(false);
}

void ClubMemberScreenWidget::OnUpdate()
{
    m_newMessagesPip->Setup(ChatInterface::Instance()->GetUnreadMessagesCount() + m_waitingPrizes);
}

void ClubMemberScreenWidget::OnDisable()
{
    QSDKLocalCache::Release<InboxStateData>({this, &ClubMemberScreenWidget::OnInboxUpdate});
    QSDKLocalCache::Release<ClubStateData>({this, &ClubMemberScreenWidget::OnClubStateData});
}

void ClubMemberScreenWidget::OnOpen()
{
    if (!IsActiveAndEnabled())
        return;
    UpdateHeaderInformation();
    SetDisplayState(DisplayState::ClubMembers);
}

void ClubMemberScreenWidget::OnClose()
{
    CalloutScreen::Hide();
}

void ClubMemberScreenWidget::OnClubStateData(const std::shared_ptr<ClubStateData>&)
{
    if (!IsActiveAndEnabled())
        return;
    if (const auto club = ClubDisplay::OwnClub()) {
        UpdateHeaderInformation();
        m_membersList->PreservePosition();
        ShowMembers(club);
        m_membersList->RecoverPosition();
    } else if (!ClubStateData::Instance && ClubsScreen::IsOnTop() && !std::exchange(m_errorDisplayed, true)) {
        StopAllRoutines();
        GenericPopupScreen::Show("REMOVED_FROM_CLUB_TITLE", "REMOVED_FROM_CLUB_BODY", false, false);
    }
}

void ClubMemberScreenWidget::OnInboxUpdate(const std::shared_ptr<InboxStateData>& inbox)
{
    ClubDisplay::ShowInboxCount(*m_newInboxMessagesPip, inbox);
    m_waitingPrizes = QSDKManager::Instance()->CountUnreadClanChatMessages();
}

void ClubMemberScreenWidget::UpdateHeaderInformation()
{
    const auto club = ClubDisplay::OwnClub();
    if (!club)
        return m_pennantClubBadge->Owner()->SetActive(false);
    m_clubIcon->Setup(*club);
    m_clubNameText->SetText(ClubDisplay::Name(club->Attributes.ClanName));
    m_memberCount->SetText(ClubDisplay::MembersText(club->Attributes));
    ClubDisplay::ShowFlag(*m_flagIcon, club->Attributes.Location);
    m_pennantClubBadge->ShowLatest(club->Attributes);
}

void ClubMemberScreenWidget::ShowMembers(const std::shared_ptr<ClubStateData>& club)
{
    ClubMemberEntry::Populate(*m_membersList, club);
    const int members = static_cast<int>(club->Members.size());
    m_roomForMore->Owner()->SetActive(members <= kFewMembers);
    m_roomForMore->SetOffsetMax({0, -kRowHeight * static_cast<float>(members) - kGapBelowRows});
}

void ClubMemberScreenWidget::SetDisplayState(DisplayState state)
{
    const bool isNew = std::exchange(m_currentDisplayState, state) != state;
    m_clubMembersDisplayData.Show(state == DisplayState::ClubMembers);
    m_messageBoardDisplayData.Show(state == DisplayState::MessageBoard);
    m_clubsLeaderboardStateData.Show(state == DisplayState::ClubsLeaderboard);

    if (const auto club = ClubDisplay::OwnClub(); club && state == DisplayState::ClubMembers)
        ShowMembers(club);
    else if (state == DisplayState::ClubsLeaderboard)
        m_clubLeaderboardResults->Populate();
    else if (state == DisplayState::MessageBoard && isNew)
        m_messageBoardWidget->SetupScreen(gamestate());

    CheckForCallouts();
    StopAllRoutines();
    if (IsActiveAndEnabled())
        StartRoutine(CheckContributions());
}

void ClubMemberScreenWidget::CheckForCallouts()
{
    if (!ClubsScreen::IsOnTop() || ClubDisplay::AreCalloutsSkipped())
        return;
    if (CalloutManager::ClubsMessageBoardCheck()) {
        PointAt(m_messagesTabTransform, "ClubsMessageBoard");
        gamestate()->ExecuteCommand(CommandApi::CalloutState::VisitClubsMessageBoardScreen{});
    } else if (!CalloutManager::ClubsLeaderboardCheck()) {
        CalloutScreen::Hide();
    } else if (m_currentDisplayState != DisplayState::ClubsLeaderboard) {
        PointAt(m_leaderboardTabTransform, "ClubsLeaderboard-ClubLeaderboardTab");
    } else {
        PointAt(m_viewDivisionButtonTransform, "ClubsLeaderboard-LeaguesButton");
        gamestate()->ExecuteCommand(CommandApi::CalloutState::VisitClubsLeaderboardScreen{});
    }
}

Routine ClubMemberScreenWidget::CheckContributions()
{
    co_await NextFrame{};
    const auto club = ClubDisplay::OwnClub();
    if (!club || club->Members.empty())
        co_return;

    int64_t total = 0;
    for (const auto& [id, member] : club->Members) {
        const int64_t* before = s_clubMemberContribution.Find(id);
        const int64_t* gained = s_clubMemberNewContribution.Find(id);
        const int64_t gain = before && gained ? *gained + std::max<int64_t>(member.Medals - *before, 0) : 0;
        s_clubMemberNewContribution.Set(id, gain);
        s_clubMemberContribution.Set(id, member.Medals);
        total += gain;
    }
    if (ClubContributionUpdatePopupScreen::AttemptShow(s_clubMemberNewContribution, total))
        s_clubMemberNewContribution.Clear();
}

void ClubMemberScreenWidget::OnViewDivisionsButton()
{
    if (ClubDisplay::OwnClub())
        ClubLeagueDetailsPopupScreen::Show();
}

void ClubMemberScreenWidget::OnViewTopLeagueButton()
{
    TopLeagueLeaderboardScreen::Show();
}

void ClubMemberScreenWidget::OnInfoButton()
{
    if (ClubDisplay::OwnClub())
        ClubJoinRequestPopupScreen::Show();
}

void ClubMemberScreenWidget::OnInboxButton()
{
    InboxPopupScreen::Show();
}
