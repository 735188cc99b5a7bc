#pragma once

#include "client/rules/competition/MatchResult.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/OpsTuningType.h"
#include "client/ui/framework/GameMenu.h"
#include "engine/base/DateTime.h"

class CurrencyText;
class DynamicImage;
class DynamicScrollView;
class ItemPanel;
class SeasonLeaderboardResultsWidget;
class TabSystem;
class TimerText;

// The season that the player has entered: the standings of its round, the final's prizes, and the way into a match.
class SeasonTournamentScreen : public GameMenu<SeasonTournamentScreen>, public IHideBackButton {
public:
    static void Show(const std::string& eventKey, const std::string& eventId, GameServer::OpsTuningType);

    void OnBackPressed() override;
    void OnRulesButton();
    void OnPlayButtonPressed();

    // Only development builds show the buttons for these.
    void DebugWinMatch() { DebugPlayMatch(GameServer::MatchResult::Win, true); }
    void DebugLoseMatch() { DebugPlayMatch(GameServer::MatchResult::Loss, true); }
    void DebugWinMatchQuick() { DebugPlayMatch(GameServer::MatchResult::Win, false); }
    void DebugLoseMatchQuick() { DebugPlayMatch(GameServer::MatchResult::Loss, false); }

private:
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void SetupScreen();
    void ShowRound();
    Routine ShowLeaderboard(std::string leaderboardId);
    void ShowPrizesAndRounds();
    void UpdatePlayButton();
    Routine AwaitRoundEnd();
    Routine AwaitSeason(DateTime start);
    bool IsRoundOver() const;
    void StartMatch();
    void DebugPlayMatch(GameServer::MatchResult, bool showMatchResultsFlow);

    Ref<TabSystem> m_tabs;
    Ref<SceneObject> m_playButton, m_playButtonContainer, m_qualifiedInfoContainer, m_debugButtons;
    Ref<SeasonLeaderboardResultsWidget> m_leaderboardItemPanel;
    Ref<DynamicScrollView> m_prizesDynamicScroll;
    Ref<ItemPanel> m_roundsItemPanel;
    Ref<CurrencyText> m_costText;
    Ref<Text> m_difficultyText, m_matchesPlayedText, m_roundTitleText, m_qualifiedText, m_nextRoundStartsText;
    Ref<Graphic> m_roundTitleBG, m_difficultyBG;
    Ref<DynamicImage> m_eventBanner, m_eventBorder, m_eventBG;
    Ref<TimerText> m_roundTimeLeftText, m_timeToNextRoundText;

    GameServer::CurrencyDict m_matchEntryCost;
    DateTime m_roundEnd;
    bool m_isSetUp = false;

    BOOST_DESCRIBE_CLASS(SeasonTournamentScreen, (GameMenu),
                         (OnRulesButton, OnPlayButtonPressed, DebugWinMatch, DebugLoseMatch, DebugWinMatchQuick,
                          DebugLoseMatchQuick),
                         (),
                         (m_tabs, m_playButton, m_playButtonContainer, m_qualifiedInfoContainer, m_debugButtons,
                          m_leaderboardItemPanel, m_prizesDynamicScroll, m_roundsItemPanel, m_costText,
                          m_difficultyText, m_matchesPlayedText, m_roundTitleText, m_qualifiedText,
                          m_nextRoundStartsText, m_roundTitleBG, m_difficultyBG, m_eventBanner, m_eventBorder,
                          m_eventBG, m_roundTimeLeftText, m_timeToNextRoundText))
};
