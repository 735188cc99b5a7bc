#include "client/ui/framework/BottomPanelWidget.h"

#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/core/state/InboxStateData.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/QSDKManager.h"
#include "client/ui/collection/RosterBadges.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/framework/MainPanel.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/social/chat/ChatInterface.h"
#include "client/ui/social/clubs/ClubLogoWidget.h"
#include "client/ui/store/StoreScreen.h"
#include "engine/assets/Theme.h"
#include "engine/core/RegisterClass.h"
#include "engine/ui/Graphic.h"

#include <algorithm>

REGISTER_CLASS(BottomPanelWidget);

using namespace GameServer;

namespace {

using ConnectionState = NetworkConnectionManager::ConnectionState;

Color LightOf(ConnectionState state)
{
    switch (state) {
    case ConnectionState::Connected:
        return Theme::ColorOf("@green");
    case ConnectionState::Disconnected:
        return Theme::ColorOf("@coral");
    default:
        return Theme::ColorOf("@grey");
    }
}

// While the hub points a new player to the free crate, only the store's button works.
void ClickIfAccessible(int page)
{
    if (!CalloutManager::FreeCrateCheck(true) || !MenuManager::GetTopMenu().As<HubScreen>())
        MainPanel::PageClick(page);
}

} // namespace

void BottomPanelWidget::MarkFields(Marks<BottomPanelWidget>& marks)
{
    marks[&BottomPanelWidget::m_friendsPip].EmptyByDefault();
}

void BottomPanelWidget::OnAwake()
{
    m_order = BarOrder(GetComponent<Canvas>());
    NetworkConnectionManager::AddPersistentConnectionStateChange(
        {this, [this](ConnectionState state) { m_connectionStatusImage->SetColor(LightOf(state)); }});
}

void BottomPanelWidget::Show()
{
    if (!s_instance)
        return;
    s_instance->Owner()->SetActive(true);
    s_instance->OnShow();
}

void BottomPanelWidget::OnShow()
{
    m_rosterBadges->SetBadgeState(RosterScreen::ShouldShowBadge());
    if (m_friendsPip)
        m_friendsPip->Setup(gamestate()->Social().GetAppRequestRewardCount());
    m_storeButtonLock->SetActive(!CalloutManager::StoreLockCheck());
    SetClubData();
    if (!std::exchange(m_eventRegistered, true)) {
        QSDKLocalCache::Listen<InboxStateData>({this, &BottomPanelWidget::OnInboxUpdate});
        // At a start the club is known only after the bar shows.
        QSDKLocalCache::Listen<ClubStateData>({this, &BottomPanelWidget::OnClubUpdate});
    }
    QSDKLocalCache::UpdateData<InboxStateData>(false);
}

void BottomPanelWidget::Hide()
{
    if (!s_instance)
        return;
    s_instance->Owner()->SetActive(false);
    if (!std::exchange(s_instance->m_eventRegistered, false))
        return;
    QSDKLocalCache::Release<InboxStateData>({s_instance.Get(), &BottomPanelWidget::OnInboxUpdate});
    QSDKLocalCache::Release<ClubStateData>({s_instance.Get(), &BottomPanelWidget::OnClubUpdate});
}

void BottomPanelWidget::MoveToTopOrder()
{
    if (s_instance)
        s_instance->m_order.MoveToTop();
}

void BottomPanelWidget::MoveOver(Ref<Canvas> screen)
{
    if (s_instance)
        s_instance->m_order.MoveOver(screen);
}

void BottomPanelWidget::BackToOriginalOrder()
{
    if (s_instance)
        s_instance->m_order.BackToOriginal();
}

void BottomPanelWidget::SetClubData()
{
    const bool isInClub = ClubStateData::IsCurrentPlayerInClub();
    m_notInClubImage->Owner()->SetActive(!isInClub);
    m_notInClubSelectedImage->SetActive(!isInClub);
    m_inClubWidget->Owner()->SetActive(isInClub);
    if (isInClub)
        m_inClubWidget->Setup(*ClubStateData::Instance);
}

void BottomPanelWidget::OnClubUpdate(const std::shared_ptr<ClubStateData>&)
{
    SetClubData();
}

void BottomPanelWidget::OnInboxUpdate(const std::shared_ptr<InboxStateData>& inbox)
{
    if (inbox && ClubStateData::Enabled)
        m_clubsInboxUnread = std::ssize(*inbox);
    m_clanChatMessagesUnread = QSDKManager::Instance()->CountUnreadClanChatMessages();
}

void BottomPanelWidget::OnUpdate()
{
    const Ref<ChatInterface> chat = ChatInterface::Instance();
    m_clubsPip->Setup(chat ? chat->GetUnreadMessagesCount() + m_clubsInboxUnread + m_clanChatMessagesUnread : 0);
}

void BottomPanelWidget::OnClubsButtonClicked()
{
    ClickIfAccessible(MainPanel::Clubs);
}

void BottomPanelWidget::OnRosterButtonClicked()
{
    ClickIfAccessible(MainPanel::Roster);
}

void BottomPanelWidget::OnHomeButtonClicked()
{
    ClickIfAccessible(MainPanel::Hub);
}

void BottomPanelWidget::OnLeaderboardButtonClicked()
{
    ClickIfAccessible(MainPanel::Leaderboard);
}

void BottomPanelWidget::OnStoreButtonClicked()
{
    if (m_storeButtonLock->IsActiveSelf())
        return;
    StoreScreen::ResetCurrentPackIndex();
    MainPanel::PageClick(MainPanel::Store);
}

void BottomPanelWidget::OnPremiumButtonClicked()
{
    if (CalloutManager::StoreLockCheck())
        MainPanel::ShowPremium();
}

void BottomPanelWidget::OnRegularCurrencyButtonClicked()
{
    if (CalloutManager::StoreLockCheck())
        MainPanel::ShowRegular();
}
