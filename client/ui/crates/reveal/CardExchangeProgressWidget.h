#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/math/Vector.h"
#include "engine/tween/Tween.h"

#include <optional>

namespace engine {
class Graphic;
class Slider;
class Text;
} // namespace engine

// The meter that duplicates fill, until they are exchanged for a card of the next rarity: the template ExchangeMeter.
// A rarity is the number of a card's, or with `isEquipment` that of an item's.
class CardExchangeProgressWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetCurrentValues(int64_t amount, int currentRarity, int targetRarity, bool isEquipment);
    void UpdateProgressBar(int64_t value);
    void IncrementCurrency(double change);
    // The tokens fly from the start position, by default the target rarity's picture.
    Sequence StartPresentCurrencyChange(int64_t startValue, int64_t targetValue, int currentRarity, int targetRarity,
                                        std::optional<Vector3> startPosition, bool isEquipment);
    Ref<Transform> GetTargetRarityImageLocation() const;

private:
    Ref<Graphic> m_currentRarityImage;
    Ref<Graphic> m_targetRarityImage;
    Ref<Slider> m_progressSlider;
    Ref<Text> m_totalSliderProgress;

    double m_currencyAmount = 0;
    int64_t m_endValue = 0;

    BOOST_DESCRIBE_CLASS(CardExchangeProgressWidget, (Component), (), (),
                         (m_currentRarityImage, m_targetRarityImage, m_progressSlider, m_totalSliderProgress))
};
