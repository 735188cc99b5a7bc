#pragma once

#include "client/Prelude.h"
#include "client/audio/FMODEventWrapper.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"
#include "engine/tween/Tween.h"

namespace engine {
class Image;
class Particles;
class Text;
} // namespace engine

// An amount that pops as coins arrive: the template MatchPot.
class MatchPotWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Init() { SetFinalValue(0); }
    void SetFinalValue(int64_t value);
    // Leaves alone the sum that IncrementDisplayValue counts on from.
    void SetValueText(int64_t value);
    void IncrementDisplayValue(float amount);

    Ref<Image> GetIcon() const { return m_currencyIcon; }
    Ref<Text> GetValueText() const { return m_valueText; }
    // Nothing plays it.
    FMODEventWrapper& GetExplodeSfx() { return m_currencyExplode; }
    void ExplodeStart() {}

    static void MarkFields(Marks<MatchPotWidget>&);

private:
    void OnWake() override;

    Ref<Text> m_valueText;
    Ref<Image> m_currencyIcon;
    Ref<Particles> m_incrementParticleEffect;
    FMODEventWrapper m_currencyExplode;
    std::string m_format = "{0}";

    float m_currentValue = 0;
    Tween m_popTween;

    BOOST_DESCRIBE_CLASS(MatchPotWidget, (Component), (), (),
                         (m_valueText, m_currencyIcon, m_incrementParticleEffect, m_currencyExplode, m_format))
};
