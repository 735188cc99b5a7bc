#pragma once

#include "platform/vibrator/Vibrator.h"

namespace platform {

// A desktop has no vibrator service, and so this one is absent. Given abilities it plays a phone's, and notes what it
// is asked to do.
class LocalVibrator final : public Vibrator {
public:
    explicit LocalVibrator(std::optional<Abilities> abilities = {})
        : m_abilities(abilities)
    {}

    std::optional<Abilities> Connect() override { return m_abilities; }
    void Vibrate(const Effect& effect) override { m_played.push_back(effect); }
    void Cancel() override { ++m_cancellations; }

    const std::vector<Effect>& Played() const { return m_played; }
    int Cancellations() const { return m_cancellations; }

private:
    std::optional<Abilities> m_abilities;
    std::vector<Effect> m_played;
    int m_cancellations = 0;
};

} // namespace platform
