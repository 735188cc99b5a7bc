#pragma once

#include "client/rules/core/CurrencyType.h"
#include "client/session/GameServerManager.h"
#include "engine/base/DateTime.h"
#include "engine/core/Component.h"

namespace engine {
class Text;
}

class CardPackImageWidget;
class CurrencyButton;

// The wins of one world on their way to a crate, which can also be bought early: the template WinTrack.
class WinTrackWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // It hides itself when the tuning has no win tracks.
    void Init(const std::shared_ptr<GameServerManager::GameStateApi>&, int worldIndex);
    void Refresh();
    Routine DoWinTrackRewardPresentation();

    void UI_OnCardPackPressed();
    void UI_OnPaythroughButtonPressed();

private:
    void OnEnable() override { StartTimer(); }
    void OnDisable() override { m_timer.Stop(); }

    void StartTimer();
    Routine RunTimer();
    void ShowRewardAvailable(bool);
    void ShowBubble(int missingWins);
    void ShowPaythrough();
    void OnConfirmPaythrough();
    static void OnGoToShopPressed();

    std::vector<Ref<SceneObject>> m_progressPips;
    Ref<SceneObject> m_progressParent;
    Ref<Text> m_timerText;
    Ref<CurrencyButton> m_paythroughButton;
    Ref<CardPackImageWidget> m_rewardWidget;
    Ref<SceneObject> m_rewardAvailableBacking;
    Ref<SceneObject> m_rewardGlow;
    Ref<SceneObject> m_bubbleContainer;
    Ref<Text> m_bubbleText;

    std::shared_ptr<GameServerManager::GameStateApi> m_gamestate;
    int m_worldIndex = -1;
    std::string m_crateKey;
    DateTime m_resetTime;
    GameServer::CurrencyType m_paythroughCurrencyType{};
    int m_paythroughCurrencyAmount = 0;
    RoutineHandle m_timer;

    BOOST_DESCRIBE_CLASS(WinTrackWidget, (Component), (UI_OnCardPackPressed, UI_OnPaythroughButtonPressed), (),
                         (m_progressPips, m_progressParent, m_timerText, m_paythroughButton, m_rewardWidget,
                          m_rewardAvailableBacking, m_rewardGlow, m_bubbleContainer, m_bubbleText))
};
