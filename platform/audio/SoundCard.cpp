#include "platform/audio/SoundCard.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "platform/audio/LocalStudio.h"
#include "platform/audio/Mixer.h"

#include <SDL.h>
#include <alsa/asoundlib.h>

namespace platform::audio {

using namespace engine;

namespace {

// 12 ms: a tap sounds at once, and quick runs are even. With half as much, a busy machine comes too late every other
// second, which is heard as a stutter.
constexpr int kBufferFrames = 512;

void Fill(void* mixer, Uint8* bytes, int size)
{
    Mixer& playing = **static_cast<std::shared_ptr<Mixer>*>(mixer);
    playing.Mix({reinterpret_cast<float*>(bytes), size / sizeof(float)});
}

// The system's library would tell of a missing card in eight lines of its own.
void IgnoreComplaint(const char*, int, const char*, int, const char*, ...) {}

} // namespace

std::unique_ptr<SoundCard> SoundCard::Open()
{
    snd_lib_error_set_handler(IgnoreComplaint);
    std::unique_ptr<SoundCard> card(new SoundCard);
    const SDL_AudioSpec format{.freq = kSampleRate,
                               .format = AUDIO_F32SYS,
                               .channels = kChannels,
                               .samples = kBufferFrames,
                               .callback = Fill,
                               .userdata = &card->m_mixer};
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
        card->m_device = SDL_OpenAudioDevice(nullptr, false, &format, nullptr, 0);
    if (card->m_device == 0) {
        Log::Warning(Format("There is no sound card, so the game is silent: {0}", SDL_GetError()));
        return nullptr;
    }

    // The device opens paused, so the mixer and its sound font can wait until they are known to be needed.
    card->m_mixer = std::make_shared<Mixer>();
    Studio::Install(std::make_unique<LocalStudio>(card->m_mixer));
    SDL_PauseAudioDevice(card->m_device, false);
    return card;
}

SoundCard::~SoundCard()
{
    if (m_device != 0)
        SDL_CloseAudioDevice(m_device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

} // namespace platform::audio
