#pragma once

#include <cstdint>
#include <memory>

namespace platform::audio {

class Mixer;

// The device that makes the game audible. It must be closed before the window, which takes all of SDL with it.
class SoundCard {
public:
    // Installs a studio that plays through the device. Without one it says so, gives none, and leaves the silent
    // studio in place.
    static std::unique_ptr<SoundCard> Open();

    SoundCard(const SoundCard&) = delete;
    ~SoundCard();

private:
    SoundCard() = default;

    std::shared_ptr<Mixer> m_mixer;
    uint32_t m_device = 0;
};

} // namespace platform::audio
