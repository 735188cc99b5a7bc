#pragma once

#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/OpsTuningType.h"
#include "client/ui/framework/GameMenu.h"

class CurrencyText;
class DynamicImage;
class ItemPanel;
class SelectDifficultyButtonWidget;
class TimerText;

namespace engine {
class ScrollView;
}

// The knockout tournament: its difficulties and prizes until the player has entered, and then the ladder.
class EliminationTournamentScreen : public GameMenu<EliminationTournamentScreen> {
public:
    static void Show(const std::string& eventKey, const std::string& eventId, GameServer::OpsTuningType);

    void OnBackPressed() override;
    void _OnBuyEntryButtonPressed();
    void _OnBuyBackButtonPressed();
    void ShowHowToPopup();
    void HideHowToPopup();

private:
    void OnOpen() override;
    void OnRefresh() override;

    void Init();
    void PopulateNotParticipating();
    void SelectDifficulty(const std::string& difficulty);
    void ShowRequirement();
    void ShowRewards();
    Routine UpdateTimeLeft();
    void PopulateParticipating();

    GameServer::CurrencyDict EntryCost() const;
    void _EnterTheEvent();
    void OnConfirmDifficulty(bool confirm);

    std::vector<Ref<DynamicImage>> m_eventBanners;
    Ref<SceneObject> m_participatingContainer, m_notParticipatingContainer;
    Ref<ItemPanel> m_entriesPanel, m_difficultyButtonsPanel, m_rewardItems;
    Ref<ScrollView> m_ladder;
    Ref<Text> m_roundsCountText, m_requirementText;
    Ref<CurrencyText> m_eventCostText, m_eventCostButtonText;
    Ref<SceneObject> m_entryButton, m_requirementDisplay, m_buyBackButton, m_championBanner;
    Ref<TimerText> m_timeLeftText;
    Ref<SceneObject> m_howToPopupRoot;
    Ref<Graphic> m_howToPopupBackground;
    Ref<Transform> m_howToPopupContainer;

    std::string m_selectedDifficulty;
    std::vector<Ref<SelectDifficultyButtonWidget>> m_difficultyTabs;
    bool m_hasForfeited = false;
    // Until the player enters, or has been told that the time is up.
    bool m_isCountingDown = false;
    RoutineHandle m_timer;

    BOOST_DESCRIBE_CLASS(EliminationTournamentScreen, (GameMenu),
                         (_OnBuyEntryButtonPressed, _OnBuyBackButtonPressed, ShowHowToPopup, HideHowToPopup), (),
                         (m_eventBanners, m_participatingContainer, m_notParticipatingContainer, m_entriesPanel,
                          m_difficultyButtonsPanel, m_rewardItems, m_ladder, m_roundsCountText, m_requirementText,
                          m_eventCostText, m_eventCostButtonText, m_entryButton, m_requirementDisplay, m_buyBackButton,
                          m_championBanner, m_timeLeftText, m_howToPopupRoot, m_howToPopupBackground,
                          m_howToPopupContainer))
};
