#pragma once

#include "client/rules/economy/GrantedRewards.h"
#include "client/ui/modes/boss/BossHuntMenu.h"
#include "engine/math/Color.h"

class BossHuntProgressBarWidget;
class PreMatchData;
class RewardPanel;

namespace engine {
class Particles;
}

namespace Vantor {
class FMODEventWrapper;
}

// Slides in with the outcome of a match, and out again after three seconds.
class BossHuntResultBannerPopup : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The caller awaits it.
    Routine ShowBanner(std::string title1Text, std::string title2Text, Color, std::string resultIconName);
    void ForceOut();

    Ref<Transform> inTransform, outTransform;
    Ref<Text> title1, title2;
    Ref<Graphic> banner, glow;
    Ref<DynamicImage> resultImage;
    Ref<SceneObject> scrim;
    // Set by the screen: its own picture, which gives way to the banner's.
    Ref<SceneObject> coveredPicture;

private:
    BOOST_DESCRIBE_CLASS(BossHuntResultBannerPopup, (Component),
                         (inTransform, outTransform, title1, title2, banner, glow, resultImage, scrim), (), ())
};

// Settles a match with the rules, and then presents its damage and its rewards.
class BossHuntResultScreenBase : public BossHuntMenu {
public:
    // Goes on, once everything has been presented.
    void OnBackPressed() override;
    void OnContinue();

protected:
    void FinishMatch(float damageDealt);

private:
    using Rewards = std::vector<GameServer::GrantedRewards>;

    Routine DoPresentResults(int bossDamage, Rewards);
    void ShowBats(int hits);
    void ShowBarBeforeMatch();
    Routine CountUp(Ref<Text>, int to, Vantor::FMODEventWrapper* sound);
    void PresentRewards(const Rewards&);

    Ref<BossHuntResultBannerPopup> m_bossHuntResultsBanner;
    Ref<Particles> m_confetti;
    Ref<SceneObject> m_results, m_continueButton, m_missOutContainer;
    Ref<BossHuntProgressBarWidget> m_progressBar;
    Ref<Text> m_damageTresholdText, m_baseDamage, m_bonusDamage, m_numberOfHits, m_totalDamage;
    Ref<DynamicImage> m_usedBatImage, m_missOutBat;
    Ref<Text> m_usedBatName, m_missOutBatName, m_missOutBatBonus;
    Ref<RewardPanel> m_rewardPanel;

    // A refresh after an absence makes the game's own anew.
    std::shared_ptr<PreMatchData> m_match;

    BOOST_DESCRIBE_CLASS(BossHuntResultScreenBase, (BossHuntMenu), (OnContinue), (),
                         (m_bossHuntResultsBanner, m_confetti, m_results, m_continueButton, m_missOutContainer,
                          m_progressBar, m_damageTresholdText, m_baseDamage, m_bonusDamage, m_numberOfHits,
                          m_totalDamage, m_usedBatImage, m_missOutBat, m_usedBatName, m_missOutBatName,
                          m_missOutBatBonus, m_rewardPanel))
};

class BossHuntResultScreen : public BossHuntMenuOf<BossHuntResultScreen, BossHuntResultScreenBase, false>,
                             public IOutlastAbsence {
public:
    static void Show(float damageDealt) { Open()->FinishMatch(damageDealt); }

private:
    BOOST_DESCRIBE_CLASS(BossHuntResultScreen, (BossHuntResultScreenBase), (), (), ())
};

class ClanBossHuntResultScreen : public BossHuntMenuOf<ClanBossHuntResultScreen, BossHuntResultScreenBase, true> {
public:
    static void Show(float damageDealt) { Open()->FinishMatch(damageDealt); }

private:
    BOOST_DESCRIBE_CLASS(ClanBossHuntResultScreen, (BossHuntResultScreenBase), (), (), ())
};
