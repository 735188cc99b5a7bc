#include "client/ui/crates/reveal/CardExchangeProgressWidget.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/base/Rounding.h"
#include "engine/controls/Slider.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(CardExchangeProgressWidget);

using namespace GameServer;

namespace {

constexpr int64_t kMostTokens = 100;

Color ColorOf(int rarity, bool isEquipment)
{
    const auto& rarities = Tuning::uiVisual()->rarity;
    return isEquipment ? rarities.GetRarityColour(static_cast<EquipmentRarities>(rarity))
                       : rarities.GetRarityColour(rarity);
}

int64_t ExchangeCostOf(int rarity, bool isEquipment)
{
    const auto state = gamestate();
    return isEquipment ? state->Equipment().GetRequiredCardExchangeCost(static_cast<EquipmentRarities>(rarity))
                       : state->Cards().GetRequiredCardExchangeCost(static_cast<CardRarities>(rarity));
}

} // namespace

void CardExchangeProgressWidget::SetCurrentValues(int64_t amount, int currentRarity, int targetRarity, bool isEquipment)
{
    m_currencyAmount = static_cast<double>(amount);
    m_endValue = ExchangeCostOf(currentRarity, isEquipment);
    UpdateProgressBar(amount);
    m_currentRarityImage->SetColor(ColorOf(currentRarity, isEquipment));
    m_targetRarityImage->SetColor(ColorOf(targetRarity, isEquipment));
}

void CardExchangeProgressWidget::UpdateProgressBar(int64_t value)
{
    const auto [low, high] = std::minmax(value, m_endValue);
    m_totalSliderProgress->SetText(Format("{0}/{1}", low, high));
    m_progressSlider->SetRange(0, static_cast<float>(high));
    m_progressSlider->SetValue(static_cast<float>(low));
}

void CardExchangeProgressWidget::IncrementCurrency(double change)
{
    m_currencyAmount += change;
    UpdateProgressBar(RoundTowardZero<int64_t>(m_currencyAmount));
}

Sequence CardExchangeProgressWidget::StartPresentCurrencyChange(int64_t startValue, int64_t targetValue,
                                                                int currentRarity, int targetRarity,
                                                                std::optional<Vector3> startPosition, bool isEquipment)
{
    SetCurrentValues(startValue, currentRarity, targetRarity, isEquipment);
    if (startValue == targetValue)
        return Tweens::NewSequence();

    const int64_t tokens = std::min(targetValue - startValue, kMostTokens);
    const double ratio = static_cast<double>(targetValue - startValue) / static_cast<double>(tokens);
    const RectTransformExtension::Burst burst{
        .startPosition = startPosition.value_or(GetTargetRarityImageLocation()->Position()),
        .count = tokens,
        .seekTime = 1,
        .onItemReachedTarget = {this, [this, ratio] { IncrementCurrency(ratio); }},
        .onAnimationComplete = {this, [this, targetValue] { UpdateProgressBar(targetValue); }}};
    const Sequence flight = RectTransformExtension::TweenExplodeAndSeek(m_currentRarityImage->GetTransform(), burst);
    flight.OnBegin([] { Tuning::menuAudio()->hubScreen.passticketsTally.Play(); });
    return flight;
}

Ref<Transform> CardExchangeProgressWidget::GetTargetRarityImageLocation() const
{
    return m_targetRarityImage->GetTransform();
}
