#pragma once

#include <cstdint>
#include <optional>

namespace kit {

// The device's clock in unix seconds, except that it never goes back. While the device's is behind, this one runs on
// from where it was, at the device's pace, also between two runs.
class Clock {
public:
    struct Reading {
        int64_t time = 0;
        int64_t onDevice = 0;
    };

    int64_t Now() { return Read().time; }
    Reading Read();
    // Goes on from the last reading of an earlier run.
    void Resume(Reading);

    int64_t DeviceTime() const;
    // From now on the device's clock stands at this time, until the next call.
    void Follow(int64_t deviceTime) { m_simulated = deviceTime; }
    // The same, and forgets the times before.
    void Simulate(int64_t deviceTime);

private:
    std::optional<int64_t> m_simulated;
    Reading m_last;
};

} // namespace kit
