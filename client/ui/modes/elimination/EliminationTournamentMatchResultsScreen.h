#pragma once

#include "client/rules/economy/GrantedRewards.h"
#include "client/ui/framework/ILockHeader.h"

class DynamicImage;
class DynamicImageSlamPresentation;

namespace engine {
class Particles;
}

// The results of a tournament's match, which it ends with the rules: a win with its reward, a loss, or the choice
// between buying back in and quitting.
class EliminationTournamentMatchResultsScreen : public GameMenu<EliminationTournamentMatchResultsScreen>,
                                                public ILockHeader,
                                                public IOutlastAbsence {
public:
    static void Show();
    // Only that choice, for a player who has left it open.
    static void ShowEliminated();

    void OnBackPressed() override {}
    void OnClaimRewardButtonClicked();
    void OnContinueButtonClicked();
    void OnBuybackButtonClicked();
    void OnQuitButtonClicked();

private:
    void Prepare();
    void EndMatch();
    void OnMatchEnded(bool success, const QSDK::JSONNode& answer, const std::string& error);
    void ShowLayout(Ref<SceneObject>);
    void SetupWin();
    void PresentReward();
    void SetupCompleted(int wins);
    void SetupFail();
    void SetupEliminated();
    Routine FlyIntoHeader(GameServer::CurrencyType, int64_t amount);
    static void OnClaim();
    static void ReturnToLadder();

    Ref<DynamicImage> m_eventBanner;
    Ref<SceneObject> m_winLayout, m_failLayout, m_eliminatedLayout;
    Ref<Text> m_winInfo, m_winOpponentInfo, m_winRoundInfo, m_winTitleInfo, m_claimButtonText;
    Ref<Text> m_failInfo, m_eliminatedInfo, m_buybackCostInfo;
    Ref<SceneObject> m_buybackCostCoinIcon, m_buybackCostGemIcon;
    // Its turning and its glow are the template's.
    Ref<RectTransform> m_titleEffects;
    std::vector<Ref<Particles>> m_confettiParticles;
    Ref<DynamicImageSlamPresentation> m_effects;

    std::optional<GameServer::GrantedRewards> m_opsReward;
    bool m_isClaimed = false;

    BOOST_DESCRIBE_CLASS(
        EliminationTournamentMatchResultsScreen, (GameMenu),
        (OnClaimRewardButtonClicked, OnContinueButtonClicked, OnBuybackButtonClicked, OnQuitButtonClicked), (),
        (m_eventBanner, m_winLayout, m_failLayout, m_eliminatedLayout, m_winInfo, m_winOpponentInfo, m_winRoundInfo,
         m_winTitleInfo, m_claimButtonText, m_failInfo, m_eliminatedInfo, m_buybackCostInfo, m_buybackCostCoinIcon,
         m_buybackCostGemIcon, m_titleEffects, m_confettiParticles, m_effects))
};
