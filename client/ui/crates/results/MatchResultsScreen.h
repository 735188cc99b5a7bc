#pragma once

#include "client/rules/competition/MatchResult.h"
#include "client/rules/competition/MatchStats.h"
#include "client/rules/core/commands/MatchResults.h"
#include "client/rules/core/state/OpEventInfo.h"
#include "client/ui/collection/XPProgressButton.h"
#include "client/ui/framework/GameMenu.h"
#include "engine/controls/Handlers.h"
#include "engine/math/Color.h"
#include "engine/tween/Tween.h"

namespace engine {
class Particles;
}

class BigSwingRaceWidget;
class DynamicCurrencyHeaderWidget;
class DynamicImageSlamPresentation;
class ImageSlamPresentation;
class MatchPotWidget;
class MatchResultBatBonusWidget;
class PostMatchData;
class PreMatchData;
class ScoreBox;
class ScorePanel;

// Ends the GameManager's match with the rules, and presents what that gave. Only the reward of its video is granted
// later, so the game may stop at any moment of the presentation.
class MatchResultsScreen : public GameMenu<MatchResultsScreen>, public ClickHandler, public IOutlastAbsence {
public:
    static void Show();
    static std::string GetStringForResult(const PostMatchData&, bool isUser);
    // The rules go by the scores alone, so they are told of a forfeit as 0 to 1.
    static std::array<GameServer::MatchStats, 2> StatsForTheRules(const PostMatchData&);
    // For developers: starts a match with the rules, and writes its records as if it had been played.
    static void SetupFakeMatch(GameServer::MatchResult, int worldIndex, const GameServer::OpEventInfo&,
                               const std::string& fieldScene, const std::string& playerBat,
                               const std::string& opponentBat);

    void OnBackPressed() override {}
    void OnPointerClick(const PointerEvent&) override { OnFinishPresentation(); }
    void OnFinishPresentation();
    void OnPracticePressed();
    void OnBonusRewardContinue() { m_adOfferUp = false; }
    void OnBonusRewardAccepted();

private:
    using MatchResults = GameServer::MatchResults;

    void OnFirstOpen() override;
    void OnClose() override;
    void OnDisable() override;

    void SetupScreen();
    void EndMatch();
    void ShowHeader();
    bool ShouldRecommendPractice() const;
    void ShowScores();
    void ShowTrophies();
    void ShowBat(ScoreBox&, const std::string& batId) const;
    void TransitionToNextScreen();
    static Routine UnloadGameplayScene();

    // These are in MatchResultsPresentation.cpp.
    Routine PresentRewards();
    void PreparePresentation();
    void ShowPlayersPot(bool hasCoins);
    void ShowMissedCrate();
    void PrepareRace(bool isRacing);
    void PresentResult();
    Routine AnimateTrophyChange();
    Routine PresentCoins(int64_t fame);
    Routine OfferBonusReward();
    Routine OfferTrophiesBack();
    void LabelBonusOffer();
    Routine WatchBonusVideo();
    Routine PayMoreFromPot(int64_t coins, int64_t shown);
    void PresentXPAndTokens();
    Routine AnimateBatBonus(Ref<ScoreBox>, MatchResults, int64_t videoCoins);
    Routine AnimateChallengeCoins();
    Routine AnimateRewardCrate(std::string crateKey);
    Routine PresentPracticeButton();
    // Counts the box's pot from `start` to `target`, out of the match pot by default.
    Tween AnimateCoins(const ScoreBox&, int64_t target, int64_t start, bool drain, Ref<Transform> source = {});
    Tween FlyCoins(Ref<Transform> source, Ref<Transform> target, int64_t amount, float seekTime,
                   const Callback<>& onArrival = {});

    Ref<SceneObject> m_winImage;
    Ref<SceneObject> m_lossImage;
    Ref<Text> m_winText;
    Ref<Text> m_lossText;
    Ref<ImageSlamPresentation> m_winEffects;
    Ref<SceneObject> m_lossBackgroundContainer;
    // A tie has the ribbon and the bear of neither.
    Ref<Graphic> m_lossRibbon;
    Ref<SceneObject> m_defeatBear, m_tieBear;
    Ref<Text> m_stadiumText;
    // Stands in the stadium's place.
    Ref<SceneObject> m_opponentLeftText;
    Ref<ScorePanel> m_scorePanel;
    Ref<SceneObject> m_separatorBar;
    Ref<MatchPotWidget> m_matchPotWidget;
    Ref<MatchPotWidget> m_famePotWidget;
    Ref<RectTransform> m_matchPotInfoContainer;
    Ref<RectTransform> m_practiceButton;
    Ref<Transform> m_tapToContinueText;
    // Models: only copies of these two are shown.
    Ref<DynamicImageSlamPresentation> m_effects;
    Ref<DynamicImageSlamPresentation> m_batEffects;
    // It stands in a well of its own, which is its parent.
    Ref<Transform> m_smallCardPackTarget;
    Ref<Text> m_crateNameText;
    // Stands among the rewards of a match that paid no coins.
    Ref<SceneObject> m_encouragement;
    Ref<SceneObject> m_presentationTransform;
    Ref<Particles> m_explosionParticleEffect;
    Ref<XPProgressButton> m_xPProgressButton;
    Ref<Transform> m_xPIcon;
    Ref<Transform> m_bonusRewardButtons;
    Ref<Text> m_bonusRewardText;
    // Its parent is the pip.
    Ref<Text> m_multiplierText;
    Ref<DynamicCurrencyHeaderWidget> m_dynamicCurrencyHeader;
    Ref<BigSwingRaceWidget> m_bigSwingRaceWidget;
    Ref<MatchResultBatBonusWidget> m_batBonusWidget;
    Color m_winTagColor = Colors::kGreen;
    Color m_otherTagColor = Colors::kWhite;
    Color m_defeatColor = Colors::kRed;
    Color m_tieColor = Colors::kBlue;

    std::shared_ptr<PostMatchData> m_postMatchData;
    std::shared_ptr<PreMatchData> m_preMatchData;
    // Empty for a side that had no match in progress.
    MatchResults m_results;
    MatchResults m_opponentResults;
    int64_t m_oldTrophyCount = 0;
    int64_t m_newTrophyCount = 0;
    // -1 when none was reached.
    int m_worldUnlocked = -1;
    bool m_modeUnlocked = false;
    XPBar::Values m_preTeam;
    bool m_shouldTrackTrophies = true;
    bool m_showPracticeButton = false;
    bool m_presentationComplete = false;
    bool m_adOfferUp = false;
    bool m_selectedAdOffer = false;
    // What a video has added to the player's coins.
    int64_t m_videoCoins = 0;
    Vector2 m_practiceButtonStartPos;
    Ref<SceneObject> m_landedCrate;

    BOOST_DESCRIBE_CLASS(MatchResultsScreen, (GameMenu),
                         (OnFinishPresentation, OnPracticePressed, OnBonusRewardContinue, OnBonusRewardAccepted), (),
                         (m_winImage, m_lossImage, m_winText, m_lossText, m_winEffects, m_lossBackgroundContainer,
                          m_lossRibbon, m_defeatBear, m_tieBear, m_stadiumText, m_opponentLeftText, m_scorePanel,
                          m_separatorBar, m_matchPotWidget, m_famePotWidget, m_matchPotInfoContainer, m_practiceButton,
                          m_tapToContinueText, m_effects, m_batEffects, m_smallCardPackTarget, m_crateNameText,
                          m_encouragement, m_presentationTransform, m_explosionParticleEffect, m_xPProgressButton,
                          m_xPIcon, m_bonusRewardButtons, m_bonusRewardText, m_multiplierText, m_dynamicCurrencyHeader,
                          m_bigSwingRaceWidget, m_batBonusWidget, m_winTagColor, m_otherTagColor, m_defeatColor,
                          m_tieColor))
};
