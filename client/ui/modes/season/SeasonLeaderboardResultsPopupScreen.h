#pragma once

#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/ui/framework/GameMenu.h"

class DynamicImage;
class SeasonLeaderboardResultsWidget;
class SeasonTournamentTuning;
class TimerText;

// How a round has ended for the player. Its crate is granted already, so closing the popup only skips the reveal.
class SeasonLeaderboardResultsPopupScreen : public GamePopup<SeasonLeaderboardResultsPopupScreen>,
                                            public IOutlastAbsence {
public:
    using Result = GameServer::SeasonTournamentFunctions::SeasonTournament::FinalizationResult;

    // Presents the first one only.
    static void Show(const std::vector<Result>&);

    void OnOkButtonClicked() override { m_isOkPressed = true; }
    void OnCloseButtonClicked() override;
    void OnBackPressed() override { OnCloseButtonClicked(); }

private:
    using RoundFormat = GameServer::SeasonTournamentFunctions::RoundFormat;

    void OnRefresh() override;
    // The presentation runs elsewhere, and would outlive a popup that goes with its scene.
    void OnDestroy() override { m_presentation.Stop(); }

    Routine PresentResults(Result);
    // These answer whether the player is out, and so is shown the line that they missed.
    bool ShowVerdict(const Result&);
    bool ShowQualifierVerdict(const Result&, SeasonTournamentTuning&);
    bool ShowSeasonVerdict(SeasonTournamentTuning&);
    void ShowFinalVerdict(const Result&, SeasonTournamentTuning&);
    void ShowQualification(bool hasQualified);
    void ShowStandings(const Result&, bool isOut);
    void AwaitRound(RoundFormat);
    Routine UpdateTimeToNextRound();
    Routine PresentCrate(std::string crateId);

    Ref<RectTransform> m_contentPanel;
    Ref<SceneObject> m_rewardContainer, m_nextRoundInfoContainer, m_roundInProgressContainer;
    Ref<Text> m_roundTitleText, m_continueButtonText, m_resultText, m_extraText, m_nextRoundStartsText;
    Ref<Graphic> m_roundTitleBG;
    Ref<DynamicImage> m_eventBanner, m_eventBorder, m_eventBG;
    Ref<Image> m_rewardImage;
    Ref<SeasonLeaderboardResultsWidget> m_leaderboardResultsWidget;
    Ref<TimerText> m_timeToNextRoundText;

    RoutineHandle m_presentation;
    std::optional<GameServer::GrantedRewards> m_rewards;
    RoundFormat m_awaitedRound = RoundFormat::Qualifier;
    RoutineHandle m_countdown;
    bool m_isOkPressed = false;

    BOOST_DESCRIBE_CLASS(SeasonLeaderboardResultsPopupScreen, (GamePopup), (), (),
                         (m_contentPanel, m_nextRoundInfoContainer, m_roundInProgressContainer, m_roundTitleText,
                          m_continueButtonText, m_resultText, m_extraText, m_nextRoundStartsText, m_roundTitleBG,
                          m_eventBanner, m_eventBorder, m_eventBG, m_rewardContainer, m_rewardImage,
                          m_leaderboardResultsWidget, m_timeToNextRoundText))
};
