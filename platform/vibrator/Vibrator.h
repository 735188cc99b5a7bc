#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <variant>
#include <vector>

namespace platform {

// The device's vibrator service. Durations are milliseconds, amplitudes run from 1 to 255.
class Vibrator {
public:
    struct Abilities {
        int apiLevel = 0;
        bool hasMotor = false;
        bool hasAmplitudeControl = false;
        int defaultAmplitude = -1;
    };

    struct OneShot {
        int64_t duration = 0;
        // None for a service that is too old to take one.
        std::optional<int> amplitude;

        bool operator==(const OneShot&) const = default;
    };

    struct Waveform {
        static constexpr int kOnce = -1;

        // Without amplitudes they are off and on in turn, beginning with off.
        std::vector<int64_t> timings;
        std::vector<int> amplitudes;
        int repeatAtIndex = kOnce;

        bool operator==(const Waveform&) const = default;
    };

    using Effect = std::variant<OneShot, Waveform>;

    // The local one, unless another was installed in this run of the engine.
    static Vibrator& Current();
    static void Install(std::unique_ptr<Vibrator>);

    virtual ~Vibrator() = default;

    // None where the system has no such service.
    virtual std::optional<Abilities> Connect() = 0;
    virtual void Vibrate(const Effect&) = 0;
    virtual void Cancel() = 0;
};

} // namespace platform
