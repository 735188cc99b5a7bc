#pragma once

#include "client/audio/AudioManagerBehaviour.h"
#include "client/session/Tuning.h"
#include "platform/audio/LocalStudio.h"

// Loads the tuning and its banks as the boot does. Without them every play logs an error, and so fails the test.
inline void LoadSounds()
{
    Tuning::Init();
    SceneObject::Create("Audio")->AddComponent<AudioManagerBehaviour>();
    AudioManagerBehaviour::InitializeMasterBank();
    AudioManagerBehaviour::InitializeSecondaryBanks();
}

inline platform::audio::LocalStudio& Sounds()
{
    return dynamic_cast<platform::audio::LocalStudio&>(platform::audio::Studio::Current());
}

// The paths of the events that were started since the last call.
inline std::vector<std::string> TakePlayedSounds()
{
    std::vector<std::string> paths;
    for (const auto& played : Sounds().TakePlayed())
        paths.push_back(played.path);
    return paths;
}
