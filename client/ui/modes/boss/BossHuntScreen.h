#pragma once

#include "client/ui/modes/boss/BossHuntMenu.h"

class BoostVideoOfferButton;
class BossHuntProgressBarWidget;
class CurrencyText;
class FormattedIntText;
class PreMatchData;
class TimerText;

namespace GameServer {
class CurrencyDict;
}

// The home of a hunt that the player has entered, from which each of its matches starts.
class BossHuntScreenBase : public BossHuntMenu {
public:
    // A match of the next solo hunt that costs nothing and counts for nothing.
    static void DEBUG_LoadBossHunt();

    void OnClickGoHunt();
    void OnClickGoToStore();
    virtual void OnClickShowRules() = 0;
    void OnBackPressed() override;

protected:
    void SetupScreen() override;
    virtual std::string Difficulty() const;
    void RefreshBoss();
    // Its health at least.
    virtual void DescribeBoss(PreMatchData&) const = 0;

    Ref<BossHuntProgressBarWidget> m_rewardProgress;
    Ref<Button> m_startButton;

private:
    void OnUpdate() override;
    // Its bar and the start button, which only a boss that can be hunted has.
    virtual void UpdateBoss() = 0;
    GameServer::CurrencyDict MatchCost() const;
    void UpdateFeaturedBat();
    void UpdateActiveBatDisplay();
    Routine UpdateTimer();
    void LoadBossHunt();

    Ref<BoostVideoOfferButton> m_boostVideoOfferButton;
    Ref<TimerText> m_timerText;
    Ref<Text> m_difficultyText, m_featuredBatTitle;
    Ref<SceneObject> m_featuredBat, m_beatenSign;
    Ref<DynamicImage> m_featuredBatImage;
    Ref<FormattedIntText> m_featuredBatBonusText, m_featuredBatCountText, m_activeBatBonusText;
    Ref<CurrencyText> m_eventCostButtonText;

    std::optional<int> m_currentBatBoost;
    bool m_isLoading = false;
    RoutineHandle m_timer;

    BOOST_DESCRIBE_CLASS(BossHuntScreenBase, (BossHuntMenu), (OnClickGoHunt, OnClickGoToStore, OnClickShowRules),
                         (m_rewardProgress, m_startButton),
                         (m_boostVideoOfferButton, m_timerText, m_difficultyText, m_featuredBatTitle, m_featuredBat,
                          m_beatenSign, m_featuredBatImage, m_featuredBatBonusText, m_featuredBatCountText,
                          m_activeBatBonusText, m_eventCostButtonText))
};

class BossHuntScreen : public BossHuntMenuOf<BossHuntScreen, BossHuntScreenBase, false> {
public:
    void OnClickShowRules() override;

private:
    void UpdateBoss() override;
    void DescribeBoss(PreMatchData&) const override;

    BOOST_DESCRIBE_CLASS(BossHuntScreen, (BossHuntScreenBase), (), (), ())
};
