/*
 * Declares the menu that pages through the stadiums and leads from a chosen page on to the entry
 * fee and the match set-up. The static Show overloads are the ways in; the public handlers answer
 * the buttons, and the private coroutines play the scrolling, the fee and the crate. All of them
 * share m_worlds, the page widgets, and m_currentWorldIndex, which says which of them is current.
 * Worlds are counted from kStartWorld and the vector from 0, so a world index has to be converted
 * before it can pick a page.
 */
#pragma once

#include "client/rules/core/state/OpEventInfo.h"
#include "client/ui/framework/GameMenu.h"

// Only Refs to these classes appear below, so declarations are enough. Code that uses their
// members needs the headers of the classes themselves.
class CardPackImageWidget;
class DynamicImage;
class ItemPanel;
class SoundEmitter;
class TouchBlocker;
class WatchVideoWidget;
class WorldSelectButtonWidget;

namespace engine {
class PageSnap;
}

// The stadiums, a page each, on the road of every versus match. The practice world has no page.
class WorldSelectScreen : public GameMenu<WorldSelectScreen> {
public:
    // At the highest world that the player has reached and can pay for.
    static void Show();
    // A world without a page counts as the nearest that has one.
    static void Show(const std::string& worldId);
    static void Show(int worldIndex);
    // For the first-time guide. Empty while the screen does not exist.
    static Ref<RectTransform> GetBlockingArea(int index);

    // A world whose win track is full comes first.
    void ShowWorld(int worldIndex);
    // Stadiums count from world 1.
    void ShowWorldRewardPopup(int stadium);
    void CheckCallouts();

    void OnWorldButtonClicked(int worldIndex, Ref<Transform> button);
    void OnCollectWinTrackRewardClicked();
    void CloseStadiumRewardPopup();
    void OnOpBannerInfoButtonClicked();
    void OnClickPreviousWorldButton();
    void OnClickNextWorldButton();
    void OnBackPressed() override;

private:
    // World 0 is the practice world, which has no page. This is therefore both the lowest index
    // that has a page and the offset between world indices and positions in m_worlds.
    static constexpr int kStartWorld = 1;

    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;

    void AddWorld(int worldIndex, Ref<SceneObject> item);
    void CheckForOpEvents(bool firstOpen);
    // Takes the event by value: a coroutine keeps its own copy of such a parameter, while a
    // reference could dangle once the caller has returned and the wait still runs.
    Routine AwaitTournamentEnd(GameServer::OpEventInfo);
    void RefreshWorlds();
    void UpdateTrophyCount();
    void PointAtFreeCoins();
    void AutoClaimWorldRewards();
    Routine DoCheckCallouts();
    Routine DelayedEnabled();

    // World 1 is at position 0 and world 3 at position 2. The call to at() throws
    // std::out_of_range while no page has been added, and also for world 0, because 0 - 1 wraps to
    // a huge position.
    Ref<WorldSelectButtonWidget> CurrentPage() const { return m_worlds.at(m_currentWorldIndex - kStartWorld); }
    Routine ScrollToWorld(int worldIndex);
    // Gets a page, not a world index as ScrollToWorld does.
    void ScrollViewUpdated(int page);
    Routine SwapWorldImage();

    Routine PresentFee(int worldIndex, Ref<Transform> button, Callback<> afterwards);
    void OfferEntryFee(int worldIndex);
    void ShowMatchSetUp(int worldIndex);
    Routine DoWinTrackCratePresentation();

    Ref<Text> m_totalTrophiesText;
    Ref<ItemPanel> m_worldsPanel;
    Ref<PageSnap> m_scrollSnap;
    Ref<Button> m_previousButton;
    Ref<Button> m_nextButton;
    Ref<DynamicImage> m_backgroundImage;
    Ref<Graphic> m_fadeImage;
    Ref<SceneObject> m_opBanner;
    Ref<RectTransform> m_watchAdButton;
    Ref<WatchVideoWidget> m_watchAdWidget;
    std::vector<Ref<RectTransform>> m_blockingAreas;
    Ref<SoundEmitter> m_canAffordEvent;
    Ref<SoundEmitter> m_canNotAffordEvent;
    Ref<SceneObject> m_winTrackCollectOverlay;
    Ref<RectTransform> m_winTrackCollectOverlayAnimParent;
    Ref<Graphic> m_winTrackCollectOverlayFadeImage;
    Ref<CardPackImageWidget> m_winTrackReward;
    Ref<TouchBlocker> m_touchBlocker;
    Ref<SceneObject> m_worldRewardPopup;
    Ref<Text> m_popupPreviousCost;
    Ref<Text> m_popupNewCost;

    // In the order of the pages.
    std::vector<Ref<WorldSelectButtonWidget>> m_worlds;
    // A world index, not a position. CurrentPage needs it to stay between kStartWorld and
    // kStartWorld + m_worlds.size() - 1.
    int m_currentWorldIndex = kStartWorld;
    bool m_inPresentation = false;
    bool m_backgroundFade = false;
    GameServer::OpsTuningType m_activeGameModeInWorldSelect = GameServer::OpsTuningType::Invalid;
    RoutineHandle m_tournamentEnd;

    // The first list holds the handlers without arguments, the last one the private references.
    // Reflection sees just what is named here, so running state such as m_worlds stays out of it,
    // and a member that is renamed has to be renamed here too.
    BOOST_DESCRIBE_CLASS(WorldSelectScreen, (GameMenu),
                         (OnCollectWinTrackRewardClicked, CloseStadiumRewardPopup, OnOpBannerInfoButtonClicked,
                          OnClickPreviousWorldButton, OnClickNextWorldButton),
                         (),
                         (m_totalTrophiesText, m_worldsPanel, m_scrollSnap, m_previousButton, m_nextButton,
                          m_backgroundImage, m_fadeImage, m_opBanner, m_watchAdButton, m_watchAdWidget, m_blockingAreas,
                          m_canAffordEvent, m_canNotAffordEvent, m_winTrackCollectOverlay,
                          m_winTrackCollectOverlayAnimParent, m_winTrackCollectOverlayFadeImage, m_winTrackReward,
                          m_touchBlocker, m_worldRewardPopup, m_popupPreviousCost, m_popupNewCost))
};
