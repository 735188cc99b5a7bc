#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"

class Boss;
class BossHuntTuning;
class DynamicImage;
class ItemPanel;

namespace engine {
class Button;
class Image;
class Text;
} // namespace engine

// One video buys one more life.
class BossHuntSecondChanceOfferPopupWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The callback comes once, and says whether the video was watched.
    void Setup(const BossHuntTuning&, const Callback<bool>& finishedCallback);
    void OnWatchAdPressed();
    void CloseScreen() { Finish(false); }
    Ref<RectTransform> SafeSpace() const { return m_safeSpace; }

private:
    void OnUpdate() override;
    void OnAdCallback();
    void Finish(bool hasWatched);

    Ref<DynamicImage> m_background, m_border, m_bannerImage;
    Ref<RectTransform> m_safeSpace;
    Callback<bool> m_finishedCallback;
    bool m_isWatching = false;

    BOOST_DESCRIBE_CLASS(BossHuntSecondChanceOfferPopupWidget, (Component), (OnWatchAdPressed, CloseScreen), (),
                         (m_background, m_border, m_bannerImage, m_safeSpace))
};

// Lies over what is left of the match's own HUD.
class BossHuntHud : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // A club's boss has its health in bars, each longer than the last. They count from the start of this match.
    struct HealthBarData {
        // Answers how many. The last bar is never cleared.
        int ClearBarsDownTo(int health);
        int HealthLeftInBar(int health) const;

        bool UseMultipleBars = false;
        int CurrentHealthBar = 0;
        int StartingHealth = 0;
        // The damage at which the current bar is cleared.
        int NextBarTotalHealth = 0;
        int BaseHealthBar = 0;
        int HealthBarIncrease = 0;
        int CurrentBarIndex = 0;
        // Those that follow the current one.
        int MaxBars = 0;
        int DamageBonus = 0;
    };

    // All three are fractions.
    void SetHealthBarData(Ref<Boss>, float basePercent, float increasePercent, float staticDamageBonus);
    // Raises the boss's bonus damage for each bar that its health has left. The shown bars follow with the text.
    void RewardClearedBars();
    int GetCurrentBarIndex() const { return m_bars.CurrentBarIndex; }
    float GetConvertedBossHuntProgressBarRatio(int currentHealth, float defaultValue) const;

    void SetHealthT(float t);
    void AnimateHealthT(float t);
    void SetHealthDisplay(int currentHealth, int maxHealth);
    void AnimateHealthText(int targetHealth, int prevHealth, int maxHealth);
    void SetBossImage(const std::string& spriteName);
    void SetBatImage(const std::string& batId);
    void SetBatExtraDamage(int extraDamage);
    void DisplayDamageTaken(float damage, bool isBonusDamage, float delay);
    void ShowSecondChancePopup(const BossHuntTuning&, const Callback<bool>& finishedCallback);
    Ref<SceneObject> SecondChanceOffer() const { return m_secondChanceOfferPopupWidget->Owner(); }

    Ref<Button> toggleBattingStanceButton, ContinueAfterReviveButton;
    Ref<Button> DEBUG_DamageBoss, DEBUG_DamageBoss100, DEBUG_End;
    Ref<ItemPanel> DEBUG_ForceDoorAbility;

private:
    void OnWake() override;
    void SetBarsRemainingText(int value);
    void DoDamageTextAnimation(Ref<Text>, float damage);

    Ref<Image> m_healthTop, m_healthBottom;
    // Both rest at the origin of their parents.
    Ref<Text> m_damageNumberText, m_damageNumberBonusText;
    Ref<Text> m_healthRemainingText, m_barsRemainingText, m_batExtraDamageNumber;
    Ref<DynamicImage> m_bossImage, m_batImage;
    Ref<BossHuntSecondChanceOfferPopupWidget> m_secondChanceOfferPopupWidget;
    Ref<SceneObject> m_developmentControls;

    Ref<Boss> m_boss;
    HealthBarData m_bars;
    HealthBarData m_shownBars;
    Tween m_countDown;

    BOOST_DESCRIBE_CLASS(BossHuntHud, (Component),
                         (toggleBattingStanceButton, ContinueAfterReviveButton, DEBUG_DamageBoss, DEBUG_DamageBoss100,
                          DEBUG_End, DEBUG_ForceDoorAbility),
                         (),
                         (m_healthTop, m_healthBottom, m_damageNumberText, m_damageNumberBonusText,
                          m_healthRemainingText, m_barsRemainingText, m_batExtraDamageNumber, m_bossImage, m_batImage,
                          m_secondChanceOfferPopupWidget, m_developmentControls))
};
