#pragma once

#include "client/rules/economy/CrateFunctions.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

namespace engine {
class Graphic;
class Text;
} // namespace engine

class CardPackImageWidget;
class TimerText;

// Shows one slot of the crates won in matches, and carries its actions. The hub and the popup each give it other parts:
// all but the crate and the timer may be missing.
class MatchWinCrateInfo : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;
    using SlotState = GameServer::CrateFunctions::MatchWinSlotState;
    using StateChangedCallback = Callback<int /*slotIndex*/>;

    // The state that it finds now is not reported as a change.
    void SetData(const GameState&, int crateSlotIndex, const StateChangedCallback& onCrateSlotStateChanged);
    void UpdateState();
    // By default now.
    SlotState GetSlotState(DateTime serverTime = {}) const;

    // Offline, each of these four shows the network error and does nothing more.
    bool CanOpenMatchWinCrate() const;
    // One that is not ready is paid for.
    void OpenMatchWinCrate();
    // Also true when no timer could start.
    bool StartMatchWinCrateTimer();
    void OnQueueButtonClicked();

    void DoDropAnimation();

    Ref<SceneObject> GetOpenButton() const { return m_readyToOpenButton; }
    Ref<RectTransform> GetWatchVideoButtonPosition() const;
    Ref<RectTransform> GetTimerParentPosition() const;

    static void MarkFields(Marks<MatchWinCrateInfo>&);

private:
    void ResetLayout();
    void ShowPartsOf(SlotState, TimeSpan unlockTime);
    void ShowWatchVideoButton(TimeSpan unlockTime);
    void ShowQueueOffer(TimeSpan unlockTime);
    void ShowPlaceInQueue();
    void WriteUnlockTime(Ref<TimerText>, TimeSpan) const;
    void UpdateForceOpenText(DateTime serverTime);
    Routine RunTimer();

    Ref<Graphic> m_slotBackground;
    Ref<CardPackImageWidget> m_crateImage;
    // Its parent comes and goes with it.
    Ref<TimerText> m_timerText;
    Ref<Text> m_inProgressMessageText;
    Ref<SceneObject> m_startUnlockButton;
    Ref<Text> m_startUnlockButtonText;
    Ref<TimerText> m_startUnlockTimeText;
    Ref<SceneObject> m_queueButton;
    Ref<Text> m_queueButtonText;
    Ref<Text> m_unqueueButtonText;
    Ref<TimerText> m_queueButtonTimeText;
    Ref<SceneObject> m_forceOpenButton;
    Ref<Text> m_forceOpenButtonText;
    Ref<Text> m_forceOpenCostText;
    Ref<SceneObject> m_readyToOpenButton;
    Ref<SceneObject> m_watchVideoButton;
    Ref<Graphic> m_watchVideoButtonImage;
    Ref<TimerText> m_watchVideoButtonText;
    bool m_showForceOpenButtonWhenFilled = false;
    int m_timePrecision = 2;

    GameState m_gamestate;
    int m_slotIndex = -1;
    SlotState m_lastCrateState = SlotState::Unknown;
    StateChangedCallback m_onCrateSlotStateChanged;
    GameServer::CurrencyDict m_prevCost;
    RoutineHandle m_timer;

    BOOST_DESCRIBE_CLASS(MatchWinCrateInfo, (Component), (OnQueueButtonClicked, DoDropAnimation), (),
                         (m_slotBackground, m_crateImage, m_timerText, m_inProgressMessageText, m_startUnlockButton,
                          m_startUnlockButtonText, m_startUnlockTimeText, m_queueButton, m_queueButtonText,
                          m_unqueueButtonText, m_queueButtonTimeText, m_forceOpenButton, m_forceOpenButtonText,
                          m_forceOpenCostText, m_readyToOpenButton, m_watchVideoButton, m_watchVideoButtonImage,
                          m_watchVideoButtonText, m_showForceOpenButtonWhenFilled, m_timePrecision))
};
