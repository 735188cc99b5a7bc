#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/base/OrderedMap.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A flag that is set and a trigger that is fired count as 1, so {"parameter": "Tapped"} is a whole condition.
struct AnimatorCondition {
    enum class Test { Equal, NotEqual, Above, Below };
    BOOST_DESCRIBE_NESTED_ENUM(Test, Equal, NotEqual, Above, Below)

    bool HoldsFor(int parameterValue) const;

    std::string parameter;
    Test is = Test::Equal;
    int value = 1;
};

BOOST_DESCRIBE_STRUCT(AnimatorCondition, (), (parameter, is, value))

struct AnimatorTransition {
    std::string to;
    // All of them must hold.
    std::vector<AnimatorCondition> when;
    // Not before the state has played once.
    bool afterEnd = false;
};

BOOST_DESCRIBE_STRUCT(AnimatorTransition, (), (to, when, afterEnd))

struct AnimatorState {
    std::string name;
    Ref<AnimationClip> clip;
    // Seconds. When 0, or when the clip is overridden, the clip's.
    float length = 0;
    // It is a step that somebody waits for: its end is reported.
    bool marked = false;
    // Beside those of the clip.
    std::vector<KeyframeEvent> events;
    // The first one that fits is taken.
    std::vector<AnimatorTransition> transitions;
};

BOOST_DESCRIBE_STRUCT(AnimatorState, (), (name, clip, length, marked, events, transitions))

// The states of an animator. It starts in the first one.
class AnimatorController : public Asset {
public:
    std::optional<size_t> FindState(std::string_view name) const;
    // Throws for a transition to a state that is not there.
    void OnLoaded() override;

    // The first values of those that do not start at 0.
    OrderedMap<std::string, int> parameters;
    std::vector<AnimatorState> states;
    // Tried before a state's own, but never from a state into itself.
    std::vector<AnimatorTransition> fromAnyState;

private:
    BOOST_DESCRIBE_CLASS(AnimatorController, (Asset), (parameters, states, fromAnyState), (), ())
};

} // namespace engine
