#pragma once

#include "platform/audio/Score.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace platform::audio {

inline constexpr int kSampleRate = 44100;
inline constexpr int kChannels = 2;
inline constexpr float kFullScale = INT16_MAX;

// Left and right in turn.
using Recording = std::vector<int16_t>;

size_t FramesOf(double seconds);

// Plays scores on a General MIDI sound font. For one thread at a time.
class Synthesizer {
public:
    static constexpr auto kSoundFont = "/usr/share/sounds/sf2/TimGM6mb.sf2";

    // Takes a tenth of a second. Throws when the font cannot be loaded.
    explicit Synthesizer(const std::string& soundFont = kSoundFont);
    ~Synthesizer();

    // Exactly as long as the score. What rings on past the end of a loop sounds where the next round begins, so it has
    // no seam. Throws for a part that cannot be heard, such as one outside its instrument's range.
    Recording Render(const Score&);

private:
    struct Library;

    std::vector<float> Perform(const Score::Part&, size_t frames);

    std::unique_ptr<Library> m_library;
};

} // namespace platform::audio
