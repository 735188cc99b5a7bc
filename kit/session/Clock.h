#pragma once

#include <cstdint>
#include <optional>

namespace kit {

// The device's clock in unix seconds, except that it never goes back: where the device's does, this one runs on from
// where it was.
class Clock {
public:
    int64_t Now();
    void NeverBefore(int64_t time);

    int64_t DeviceTime() const;
    // Stops the device's clock at this time, and forgets the times before.
    void Simulate(int64_t deviceTime);

private:
    std::optional<int64_t> m_simulated;
    int64_t m_latest = 0;
    int64_t m_lead = 0;
};

} // namespace kit
