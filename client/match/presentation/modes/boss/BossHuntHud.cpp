#include "client/match/presentation/modes/boss/BossHuntHud.h"

#include "client/common/BuildConfig.h"
#include "client/match/presentation/modes/boss/BossAndMinion.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/store/videos/RewardedVideo.h"
#include "engine/base/Rounding.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Input.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(BossHuntSecondChanceOfferPopupWidget);
REGISTER_CLASS(BossHuntHud);

namespace {

constexpr float kCountDownSeconds = 1.5f;

int ShareOf(int whole, float fraction)
{
    return RoundDown(static_cast<float>(whole) * fraction);
}

} // namespace

void BossHuntSecondChanceOfferPopupWidget::Setup(const BossHuntTuning& visuals, const Callback<bool>& finishedCallback)
{
    m_finishedCallback = finishedCallback;
    Analytics::RecordUIView("BossHuntSecondChanceOfferPopupWidget");
    m_background->SetSpriteName(visuals.eventBackground);
    m_border->SetSpriteName(visuals.eventBorder);
    m_bannerImage->SetSpriteName(visuals.eventBanner);
}

void BossHuntSecondChanceOfferPopupWidget::OnUpdate()
{
    if (!m_isWatching && Input::TakePress(Key::Escape))
        CloseScreen();
}

void BossHuntSecondChanceOfferPopupWidget::OnWatchAdPressed()
{
    if (!m_finishedCallback || std::exchange(m_isWatching, true))
        return;
    RewardedVideo::Show("RegainTrophies", {this, &BossHuntSecondChanceOfferPopupWidget::OnAdCallback},
                        {this, &BossHuntSecondChanceOfferPopupWidget::CloseScreen});
}

void BossHuntSecondChanceOfferPopupWidget::OnAdCallback()
{
    gamestate()->ExecuteCommand(GameServer::CommandApi::WatchBossHuntSecondChanceAd{});
    RewardedVideo::ReportWatched();
    Finish(true);
}

void BossHuntSecondChanceOfferPopupWidget::Finish(bool hasWatched)
{
    std::exchange(m_finishedCallback, nullptr)(hasWatched);
}

int BossHuntHud::HealthBarData::ClearBarsDownTo(int health)
{
    const int before = CurrentBarIndex;
    while (MaxBars > 0 && StartingHealth - health >= NextBarTotalHealth) {
        --MaxBars;
        CurrentHealthBar = BaseHealthBar + ++CurrentBarIndex * HealthBarIncrease;
        NextBarTotalHealth += CurrentHealthBar;
    }
    return CurrentBarIndex - before;
}

int BossHuntHud::HealthBarData::HealthLeftInBar(int health) const
{
    return MaxBars > 0 ? health + NextBarTotalHealth - StartingHealth : health;
}

void BossHuntHud::OnWake()
{
    m_damageNumberText->Owner()->SetActive(false);
    m_damageNumberBonusText->Owner()->SetActive(false);
    m_developmentControls->SetActive(BuildConfig::IsDevBuild());
}

void BossHuntHud::SetHealthBarData(Ref<Boss> boss, float basePercent, float increasePercent, float staticDamageBonus)
{
    const int firstBar = ShareOf(boss->MaxHealth, basePercent);
    m_boss = boss;
    m_bars = {.UseMultipleBars = firstBar > 0,
              .CurrentHealthBar = firstBar,
              .StartingHealth = boss->CurrentHealth,
              .NextBarTotalHealth = firstBar,
              .BaseHealthBar = firstBar,
              .HealthBarIncrease = ShareOf(firstBar, increasePercent),
              .DamageBonus = ShareOf(boss->HitBaseDamageAmount, staticDamageBonus)};
    for (int end = firstBar; end > 0 && end < boss->CurrentHealth;)
        end += firstBar + ++m_bars.MaxBars * m_bars.HealthBarIncrease;
    m_shownBars = m_bars;
}

void BossHuntHud::RewardClearedBars()
{
    if (!m_bars.UseMultipleBars)
        return;
    m_boss->HitBonusDamageAmount += m_bars.ClearBarsDownTo(m_boss->CurrentHealth) * m_bars.DamageBonus;
    SetBatExtraDamage(m_boss->HitBonusDamageAmount);
}

float BossHuntHud::GetConvertedBossHuntProgressBarRatio(int currentHealth, float defaultValue) const
{
    if (!m_shownBars.UseMultipleBars)
        return defaultValue;
    const auto left = static_cast<float>(m_shownBars.HealthLeftInBar(currentHealth));
    return std::clamp(left / static_cast<float>(m_shownBars.CurrentHealthBar), 0.0f, 1.0f);
}

void BossHuntHud::SetHealthT(float t)
{
    m_healthTop->SetFillAmount(t);
    m_healthBottom->SetFillAmount(t);
}

void BossHuntHud::AnimateHealthT(float t)
{
    m_healthTop->SetFillAmount(t);
    Tweens::KillAll(m_healthBottom);
    Tweens::Fill(m_healthBottom, t, kCountDownSeconds);
}

void BossHuntHud::SetHealthDisplay(int currentHealth, int maxHealth)
{
    m_shownBars.ClearBarsDownTo(currentHealth);
    m_healthRemainingText->SetText(
        m_shownBars.UseMultipleBars
            ? Format("{0:N0}/{1:N0}", m_shownBars.HealthLeftInBar(currentHealth), m_shownBars.CurrentHealthBar)
            : Format("{0:N0}/{1:N0}", currentHealth, maxHealth));
    SetBarsRemainingText(m_shownBars.MaxBars);
}

void BossHuntHud::SetBarsRemainingText(int value)
{
    m_barsRemainingText->SetText(value < 1 ? "" : Format("x{0}", value));
}

void BossHuntHud::AnimateHealthText(int targetHealth, int prevHealth, int maxHealth)
{
    const auto show = [=, this](float progress) {
        const int bar = m_shownBars.CurrentBarIndex;
        SetHealthDisplay(prevHealth + ShareOf(targetHealth - prevHealth, progress), maxHealth);
        if (bar != m_shownBars.CurrentBarIndex)
            AnimateHealthT(GetConvertedBossHuntProgressBarRatio(targetHealth, m_healthTop->FillAmount()));
    };
    m_countDown.Kill();
    m_countDown = Tweens::Number(0, 1, kCountDownSeconds, {this, show}).With(Ease::InSine);
}

void BossHuntHud::SetBossImage(const std::string& spriteName)
{
    m_bossImage->SetSpriteName(spriteName);
}

void BossHuntHud::SetBatImage(const std::string& batId)
{
    m_batImage->SetSpriteName(BatDisplay::VisualOf(batId).iconName());
}

void BossHuntHud::SetBatExtraDamage(int extraDamage)
{
    m_batExtraDamageNumber->SetText(Format("+{0}", extraDamage));
}

void BossHuntHud::DisplayDamageTaken(float damage, bool isBonusDamage, float delay)
{
    CallLater(delay, [=, this] {
        DoDamageTextAnimation(isBonusDamage ? m_damageNumberBonusText : m_damageNumberText, damage);
    });
}

void BossHuntHud::DoDamageTextAnimation(Ref<Text> text, float damage)
{
    const Ref<RectTransform> rect = text->GetRectTransform();
    Tweens::KillAllOnObject(text->Owner());
    text->Owner()->SetActive(true);
    text->SetText(ToText(damage));
    text->SetAlpha(1);
    rect->SetAnchoredPosition({});
    Tweens::MoveAnchored(rect, Axes::Y(rect->Size().y / 4), 3);
    Tweens::Fade(text, 0, 1).Delay(2);
}

void BossHuntHud::ShowSecondChancePopup(const BossHuntTuning& visuals, const Callback<bool>& finishedCallback)
{
    const Ref<BossHuntSecondChanceOfferPopupWidget> offer = m_secondChanceOfferPopupWidget;
    const auto finish = [=](bool hasWatched) {
        offer->Owner()->SetActive(false);
        finishedCallback(hasWatched);
    };
    const auto onAnswer = [=](bool hasWatched) {
        if (hasWatched)
            return finish(true);
        Tweens::Scale(offer->SafeSpace(), 0, 0.3f).With(Ease::InBack).Unscaled().OnComplete([=] { finish(false); });
    };
    offer->Owner()->SetActive(true);
    offer->Setup(visuals, onAnswer);
}
