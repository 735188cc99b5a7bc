#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"

#include <vector>

namespace engine {
class Graphic;
}

// One pip of a counter, which flashes when it is filled.
class MatchCounterItem : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetCompleteState(bool active) { m_isCompleteState->SetActive(active); }
    void HideEffects();
    void ShowingEffects();

private:
    std::vector<Ref<Graphic>> EffectImages() const;

    Ref<SceneObject> m_isCompleteState;
    Ref<SceneObject> m_effects;
    Sequence m_sequence;

    BOOST_DESCRIBE_CLASS(MatchCounterItem, (Component), (), (), (m_isCompleteState, m_effects))
};
