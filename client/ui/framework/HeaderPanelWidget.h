#pragma once

#include "client/common/Singleton.h"
#include "client/rules/core/CurrencyType.h"
#include "client/session/GameServerManager.h"
#include "client/ui/framework/BarOrder.h"
#include "engine/tween/Tween.h"

#include <string>
#include <vector>

class CurrencyHeaderWidget;
class DynamicCurrencyHeaderWidget;
class EnergyHeaderUpdater;
class PipWidget;
class PlayerDisplayWidget;
class PlayerNameWidget;
class ThemedPanel;
class ThemedTemplateSpawner;
class UserInfoWidget;
class XPProgressButton;

namespace GameServer {
class CurrencyDict;
}

// The strip at the top of the screens, into whose counters every reward flies. In a scene without it the static
// operations do nothing, and their answers are empty.
class HeaderPanelWidget : public Singleton<HeaderPanelWidget> {
public:
    static constexpr bool kNeedsRect = true;

    // Without the player's name and picture.
    static void Show();
    static void Hide();
    static void MoveToTopOrder();
    static void MoveOver(Ref<Canvas> screen);
    static void BackToOriginalOrder();

    static void SetUserInfoWidgetVisible(bool);
    // For each screen or popup that arrives. The back button shows if there is a way back from the screen that has set
    // the bar, and IHideBackButton, ILockHeader and a cross count on that and on each popup over it.
    static void FitButtonsToScreens();
    void EnableButtons(bool);
    void UpdatePip();

    // Asking for energy or a token switches the dynamic slot to it. A currency without a counter is a logged error.
    static Ref<CurrencyHeaderWidget> GetCurrencyWidget(GameServer::CurrencyType);
    static Ref<CurrencyHeaderWidget> GetCurrencyWidget(const std::string& currencyTypeKey);
    static Ref<CurrencyHeaderWidget> GetDynamicCurrencyWidget(const std::string& key);
    static Ref<CurrencyHeaderWidget> GetCoinsWidget() { return Part(&HeaderPanelWidget::m_regularCurrencyWidget); }
    static Ref<CurrencyHeaderWidget> GetGemsWidget() { return Part(&HeaderPanelWidget::m_premiumCurrencyWidget); }
    static Ref<CurrencyHeaderWidget> GetTrophyWidget() { return Part(&HeaderPanelWidget::m_trophyCurrencyWidget); }

    // Where rewards fly to and callouts point at.
    static Ref<PlayerDisplayWidget> GetPlayerWidget() { return Part(&HeaderPanelWidget::m_playerDisplayWidget); }
    static Ref<RectTransform> GetPlayerNameChangeTapRect()
    {
        return Part(&HeaderPanelWidget::m_playerNameChangeTapRect);
    }
    static Ref<RectTransform> GetDailyQuestTransform() { return Part(&HeaderPanelWidget::m_dailyQuestRectTransform); }
    static Ref<Transform> GetXPIcon() { return Part(&HeaderPanelWidget::m_xpIcon); }
    static Ref<Transform> GetCoinsIcon() { return Part(&HeaderPanelWidget::m_coinsIcon); }
    static Ref<Transform> GetGemsIcon() { return Part(&HeaderPanelWidget::m_gemsIcon); }
    static Ref<Transform> GetDynamicCurrencyIcon() { return Part(&HeaderPanelWidget::m_dynamicCurrencyIcon); }
    static Vector3 GetUserInfoWidgetPosition();

    // For gains that are already in the balance. The sequences play by themselves unless they are joined to another,
    // and are empty while the bar is hidden. `forceShow` lifts the bar over the dialogs and blocks touches meanwhile.
    static Sequence PresentCurrencyChange(const GameServer::GrantedRewards&, Vector3 startPosition, bool forceShow);
    static Sequence PresentCurrencyChange(GameServer::CurrencyType, int64_t change, Vector3 startPosition,
                                          bool forceShow);
    static Sequence PresentTrophyChange(int64_t change, Vector3 startPosition);
    static Sequence PresentEnergyConsumption(int64_t fee, Ref<Transform> target);
    bool IsPresentingCurrencyChange() const { return m_presentations > 0; }

    // Until a gain that is in the balance already flies in.
    static void ShowOldBalance(const GameServer::CurrencyDict&);
    static void ResetEnergy();
    static void DoCurrencyPresentation(bool);

    static void UpdateTeamXP();
    static void XPProgressBarSubscribeToEvent();
    static void XPProgressBarUnsubscribeToEvent();
    void DoXPAddedAnimation(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate, int xpAdded,
                            Ref<Transform> animateFromPos);

    static void MarkFields(Marks<HeaderPanelWidget>&);

private:
    template<class T>
    static Ref<T> Part(Ref<T> HeaderPanelWidget::* part)
    {
        return s_instance ? (*s_instance).*part : nullptr;
    }

    void OnAwake() override;
    void OnShow();
    Sequence Present(CurrencyHeaderWidget& counter, int64_t change, Vector3 startPosition, bool forceShow);
    void BeginForcing();
    void EndForcing();

    Ref<EnergyHeaderUpdater> m_energyCurrencyUpdater;
    Ref<DynamicCurrencyHeaderWidget> m_dynamicCurrencyWidget;
    Ref<CurrencyHeaderWidget> m_regularCurrencyWidget;
    Ref<CurrencyHeaderWidget> m_premiumCurrencyWidget;
    Ref<CurrencyHeaderWidget> m_trophyCurrencyWidget;
    Ref<UserInfoWidget> m_userInfoWidget;
    Ref<PlayerDisplayWidget> m_playerDisplayWidget;
    Ref<RectTransform> m_playerNameChangeTapRect;
    Ref<PipWidget> m_namePip;
    Ref<XPProgressButton> m_xpProgressWidget;
    Ref<Transform> m_xpIcon;
    Ref<Transform> m_coinsIcon;
    Ref<Transform> m_gemsIcon;
    Ref<Transform> m_dynamicCurrencyIcon;
    Ref<RectTransform> m_dailyQuestRectTransform;
    Ref<Button> m_backButton;
    // Without those of a hint that hangs here for a while, which must still take its taps.
    std::vector<Ref<Button>> m_buttons;
    // In the place of the user info, wherever that is hidden.
    Ref<PlayerNameWidget> m_teamName;
    Ref<SceneObject> m_globalBlocker;
    Ref<ThemedTemplateSpawner> m_particleSpawner;
    std::vector<Ref<ThemedPanel>> m_themePanels;

    BarOrder m_order;
    bool m_initialized = false;
    // Several counters fly at once, and the last one to finish puts the bar back.
    int m_presentations = 0;
    int m_forcedPresentations = 0;

    BOOST_DESCRIBE_CLASS(HeaderPanelWidget, (Singleton<HeaderPanelWidget>), (), (),
                         (m_energyCurrencyUpdater, m_dynamicCurrencyWidget, m_regularCurrencyWidget,
                          m_premiumCurrencyWidget, m_trophyCurrencyWidget, m_userInfoWidget, m_playerDisplayWidget,
                          m_playerNameChangeTapRect, m_namePip, m_xpProgressWidget, m_xpIcon, m_coinsIcon, m_gemsIcon,
                          m_dynamicCurrencyIcon, m_dailyQuestRectTransform, m_backButton, m_teamName, m_globalBlocker,
                          m_particleSpawner, m_themePanels))
};
