#pragma once

#include "client/rules/core/state/OpEventInfo.h"
#include "client/ui/framework/GameMenu.h"

class CurrencyText;
class DynamicImage;
class ItemPanel;
class TimerText;

// The three steps into a season, in their order.

// Explains the season, and lets a newcomer go on.
class SeasonTournamentRulesPopupScreen : public GameMenu<SeasonTournamentRulesPopupScreen> {
public:
    static void Show(const std::string& eventKey, const std::string& eventId, GameServer::OpsTuningType,
                     bool isFirstEnteringMode);
    void OnSelectDifficulty();
    // Its close button: who has not entered goes on to the other games.
    void Hide();

private:
    Ref<SceneObject> m_selectDifficultyContainer;
    Ref<DynamicImage> m_eventBanner, m_eventBorder, m_eventBG;
    GameServer::OpEventInfo m_event;

    BOOST_DESCRIBE_CLASS(SeasonTournamentRulesPopupScreen, (GameMenu), (OnSelectDifficulty, Hide), (),
                         (m_selectDifficultyContainer, m_eventBanner, m_eventBorder, m_eventBG))
};

class SeasonTournamentSelectDifficultyScreen : public GameMenu<SeasonTournamentSelectDifficultyScreen>,
                                               public IHideBackButton {
public:
    static void Show(const GameServer::OpEventInfo&);

private:
    void OnRefresh() override;
    void SetupScreen();
    void OnSelectDifficulty(const std::string& difficulty);

    Ref<ItemPanel> m_difficultyList;
    Ref<DynamicImage> m_eventBorder, m_eventBG;
    GameServer::OpEventInfo m_event;

    BOOST_DESCRIBE_CLASS(SeasonTournamentSelectDifficultyScreen, (GameMenu), (), (),
                         (m_difficultyList, m_eventBorder, m_eventBG))
};

// Shows the fees of one difficulty, and takes the entry. It closes when the round ends.
class SeasonTournamentSelectLevelPopupScreen : public GameMenu<SeasonTournamentSelectLevelPopupScreen> {
public:
    static void Show(const GameServer::OpEventInfo&, const std::string& desiredDifficulty);
    void OnSelectDifficulty();

private:
    void OnRefresh() override;
    void SetupScreen();
    Routine UpdateTimeRemaining();
    void EnterTournament();

    Ref<Graphic> m_roundBG, m_difficultyBG;
    Ref<DynamicImage> m_eventBanner, m_eventBorder, m_eventBG;
    Ref<Text> m_difficultyText, m_roundIndexText, m_eventInfoText;
    Ref<CurrencyText> m_entryFeeText, m_feePerMatch, m_rewardPerMatch;
    Ref<TimerText> m_roundTimeLeftText;
    GameServer::OpEventInfo m_event;
    std::string m_desiredDifficultyKey;
    DateTime m_roundEnd;
    RoutineHandle m_timer;

    BOOST_DESCRIBE_CLASS(SeasonTournamentSelectLevelPopupScreen, (GameMenu), (OnSelectDifficulty), (),
                         (m_roundBG, m_difficultyBG, m_eventBanner, m_eventBorder, m_eventBG, m_difficultyText,
                          m_roundIndexText, m_eventInfoText, m_entryFeeText, m_feePerMatch, m_rewardPerMatch,
                          m_roundTimeLeftText))
};
