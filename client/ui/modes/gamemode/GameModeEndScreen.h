#pragma once

#include "client/rules/economy/GrantedRewards.h"
#include "client/ui/framework/GameMenu.h"

class BatItemDisplayWidget;
class DynamicImage;
class GameModeData;
class PostMatchData;
class RewardPanel;

// Ends a game mode's match with the rules, and presents its score and the crates that it has earned.
class GameModeEndScreen : public GameMenu<GameModeEndScreen>, public IOutlastAbsence {
public:
    struct Stat {
        // The two terms are this one with "_LABEL" and with "_SCORE", which has places for the values.
        template<class... Values>
        void Setup(const std::string& locTerm, const Values&... scores) const;

        Ref<Text> Label;
        Ref<Text> Score;

        BOOST_DESCRIBE_CLASS(Stat, (), (Label, Score), (), ())
    };

    static void Show(Ref<GameModeData>, int score);

    void PressContinueButton();
    void OnBackPressed() override;

private:
    void OnUpdateOnTop() override;

    void SetupScreen(const GameModeData&);
    static void FinishMatch(Ref<GameModeData>, int score);
    Routine Present(Ref<GameModeData>, int score, std::vector<GameServer::GrantedRewards>);
    void ShowFinalScore(float score);
    void ShowOutcome(const GameModeData&, bool hasWon);
    void SetupStats(const PostMatchData&) const;
    void SetupMissedOutBat(const GameModeData&, const PostMatchData&) const;

    Ref<Image> m_background;
    Ref<Graphic> m_footerBackground;
    Ref<DynamicImage> m_eventIcon;
    Ref<Text> m_titleText;
    Ref<Text> m_finalScoreText;
    Ref<SceneObject> m_lossContainer;
    Ref<SceneObject> m_winContainer;
    std::vector<Stat> m_stats;
    Stat m_total;
    Ref<BatItemDisplayWidget> m_activeBat;
    Ref<SceneObject> m_missOutContainer;
    Ref<Text> m_missOutBonusScore;
    Ref<BatItemDisplayWidget> m_missOutFeaturedBat;
    Ref<RewardPanel> m_rewardPanel;
    Ref<SceneObject> m_continueButton;

    // A refresh after an absence makes the game's own anew.
    std::shared_ptr<PostMatchData> m_match;
    // The reveal covers the screen, so the next reward waits until it is on top again.
    bool m_isNextRewardDue = false;

    BOOST_DESCRIBE_CLASS(GameModeEndScreen, (GameMenu), (PressContinueButton), (),
                         (m_background, m_footerBackground, m_eventIcon, m_titleText, m_finalScoreText, m_lossContainer,
                          m_winContainer, m_stats, m_total, m_activeBat, m_missOutContainer, m_missOutBonusScore,
                          m_missOutFeaturedBat, m_rewardPanel, m_continueButton))
};
