#pragma once

#include "client/audio/FMODEventWrapper.h"
#include "engine/core/Component.h"

// An authored sound on an object: "SoundEmitter": "event:/Interface/ButtonBack". It plays when told, even if disabled.
class SoundEmitter : public Component {
public:
    static constexpr auto kMainField = "sound";

    void Play() { sound.Play(); }
    void Stop() { sound.Stop(); }

    FMODEventWrapper sound;
    // For music and ambience, which last as long as their object is shown.
    bool playWhileEnabled = false;

private:
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;

    bool m_hasStarted = false;

    BOOST_DESCRIBE_CLASS(SoundEmitter, (Component), (sound, playWhileEnabled, Play, Stop), (), ())
};
