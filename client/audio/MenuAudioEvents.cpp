#include "client/audio/MenuAudioEvents.h"

#include "client/audio/AudioManagerBehaviour.h"

FMODEventWrapper* MenuAudioEvents::SalesAgentVO::purchasesuccessCurrency(std::string_view currencyKey)
{
    if (currencyKey == "Regular")
        return &purchasesuccessCoins;
    if (currencyKey == "Premium")
        return &purchasesuccessGems;
    return nullptr;
}

void MenuAudioEvents::CheckAndStartMenuMusic()
{
    if (openCrateScreen.packopenSnapshot.IsPlaying() || openCrateScreen.packopenLoop.IsPlaying()) {
        openCrateScreen.packopenSnapshot.Stop();
        openCrateScreen.packopenLoop.Stop();
    }
    if (music.frontendMusic.IsPlaying())
        return;
    // The tune of a match's results goes on for half a minute.
    AudioManagerBehaviour::FadeMusic(1);
    music.frontendMusic.Play();
}

void MenuAudioEvents::CheckAndStopMenuMusic()
{
    if (music.frontendMusic.IsPlaying())
        music.frontendMusic.Stop();
}
