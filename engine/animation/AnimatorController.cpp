#include "engine/animation/AnimatorController.h"

#include "engine/base/Error.h"
#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(AnimatorController);

bool AnimatorCondition::HoldsFor(int parameterValue) const
{
    switch (is) {
    case Test::Equal:
        return parameterValue == value;
    case Test::NotEqual:
        return parameterValue != value;
    case Test::Above:
        return parameterValue > value;
    case Test::Below:
        return parameterValue < value;
    }
    return false;
}

std::optional<size_t> AnimatorController::FindState(std::string_view name) const
{
    for (size_t i = 0; i < states.size(); ++i)
        if (states[i].name == name)
            return i;
    return std::nullopt;
}

void AnimatorController::OnLoaded()
{
    const auto check = [&](const std::vector<AnimatorTransition>& transitions) {
        for (const AnimatorTransition& transition : transitions)
            if (!FindState(transition.to))
                throw FormatError("The controller \"" + Name() + "\" has no state \"" + transition.to + "\"");
    };
    check(fromAnyState);
    for (const AnimatorState& state : states)
        check(state.transitions);
}

} // namespace engine
