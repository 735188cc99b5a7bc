#pragma once

#include <vector>

namespace engine {

// A value over time, smooth from key to key.
struct Curve {
    struct Key {
        float time = 0;
        float value = 0;
        // The slopes before and after the key. An infinite one makes a step: the earlier value holds to the next key.
        float in = 0;
        float out = 0;

        bool operator==(const Key&) const = default;
    };

    // In order of time.
    std::vector<Key> keys;

    static Curve Line(float startTime, float startValue, float endTime, float endValue);

    // Outside the keys, the value of the nearer end; 0 without keys.
    float ValueAt(float time) const;
    float EndTime() const { return keys.empty() ? 0 : keys.back().time; }

    bool operator==(const Curve&) const = default;
};

} // namespace engine
