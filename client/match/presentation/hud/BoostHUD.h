#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

class AbilityData;
class OverrideShader;

namespace engine {
class CanvasGroup;
class Image;
class Text;
} // namespace engine

namespace GameEvents::Match {
struct BoostActivatedEvent;
}

// The boost button. It only asks, with a BoostActivateEvent: the match spends the boost before it takes effect, and
// then raises a BoostActivatedEvent.
class BoostHUD : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static constexpr float ENABLED_ALPHA = 1;
    static constexpr float DISABLED_ALPHA = 0.25f;

    // Throws a LookupError for a boost that is unknown.
    void Setup(const std::string& boostID, int inning);
    void SetInteractable(bool interactable);
    bool CanUseBoost() const { return m_interactable && m_canUse; }
    void OnBoostPressed();

private:
    void OnEnable() override;
    void OnDisable() override;

    void OnBoostActivated(const GameEvents::Match::BoostActivatedEvent&);
    void ShowUses(int uses);
    void UpdateLook();

    Ref<Image> m_boostIcon;
    Ref<OverrideShader> m_overrideShader;
    Ref<Text> m_usesAvailableText;
    Ref<CanvasGroup> m_canvasGroup;

    Ref<AbilityData> m_ability;
    bool m_canUse = false;
    bool m_interactable = false;

    BOOST_DESCRIBE_CLASS(BoostHUD, (Component), (OnBoostPressed), (),
                         (m_boostIcon, m_overrideShader, m_usesAvailableText, m_canvasGroup))
};
