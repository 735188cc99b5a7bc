#pragma once

#include "client/common/Singleton.h"
#include "client/ui/framework/BarOrder.h"

#include <memory>

class ClubLogoWidget;
class PipWidget;
class RosterBadges;

namespace engine {
class Graphic;
template<class T>
class Marks;
} // namespace engine

namespace GameServer {
struct ClubStateData;
struct InboxStateData;
} // namespace GameServer

// The row of page buttons with their badges. In a scene without it the static operations do nothing.
class BottomPanelWidget : public Singleton<BottomPanelWidget> {
public:
    static constexpr bool kNeedsRect = true;

    static void Show();
    static void Hide();
    static void MoveToTopOrder();
    static void MoveOver(Ref<Canvas> screen);
    static void BackToOriginalOrder();

    void SetClubData();

    void OnClubsButtonClicked();
    void OnRosterButtonClicked();
    void OnHomeButtonClicked();
    void OnLeaderboardButtonClicked();
    void OnStoreButtonClicked();
    // For the plus buttons of the header.
    void OnPremiumButtonClicked();
    void OnRegularCurrencyButtonClicked();

    // For callouts to point at.
    Ref<RectTransform> GetClubsButtonRectTransform() const { return m_clubsButton; }
    Ref<RectTransform> GetRosterButtonRectTransform() const { return m_rosterButton; }
    Ref<RectTransform> GetHomeButtonRectTransform() const { return m_homeButton; }
    Ref<RectTransform> GetLeaderboardButtonRectTransform() const { return m_leaderboardButton; }
    Ref<RectTransform> GetStoreButtonRectTransform() const { return m_storeButton; }

    static void MarkFields(Marks<BottomPanelWidget>&);

private:
    void OnAwake() override;
    void OnUpdate() override;
    void OnShow();
    void OnClubUpdate(const std::shared_ptr<GameServer::ClubStateData>&);
    void OnInboxUpdate(const std::shared_ptr<GameServer::InboxStateData>&);

    Ref<RosterBadges> m_rosterBadges;
    Ref<Graphic> m_connectionStatusImage;
    Ref<Graphic> m_notInClubImage;
    Ref<SceneObject> m_notInClubSelectedImage;
    Ref<ClubLogoWidget> m_inClubWidget;
    Ref<PipWidget> m_clubsPip;
    Ref<PipWidget> m_friendsPip;
    Ref<RectTransform> m_storeButton;
    Ref<RectTransform> m_leaderboardButton;
    Ref<RectTransform> m_clubsButton;
    Ref<RectTransform> m_rosterButton;
    Ref<RectTransform> m_homeButton;
    Ref<SceneObject> m_storeButtonLock;

    BarOrder m_order;
    bool m_eventRegistered = false;
    int64_t m_clubsInboxUnread = 0;
    int64_t m_clanChatMessagesUnread = 0;

    BOOST_DESCRIBE_CLASS(BottomPanelWidget, (Singleton<BottomPanelWidget>),
                         (OnClubsButtonClicked, OnRosterButtonClicked, OnHomeButtonClicked, OnLeaderboardButtonClicked,
                          OnStoreButtonClicked, OnPremiumButtonClicked, OnRegularCurrencyButtonClicked),
                         (),
                         (m_rosterBadges, m_connectionStatusImage, m_notInClubImage, m_notInClubSelectedImage,
                          m_inClubWidget, m_clubsPip, m_friendsPip, m_storeButton, m_leaderboardButton, m_clubsButton,
                          m_rosterButton, m_homeButton, m_storeButtonLock))
};
