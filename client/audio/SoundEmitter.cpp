#include "client/audio/SoundEmitter.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(SoundEmitter);

// The first play waits for the start, by when whatever woke with this object has had its turn to load the banks.
void SoundEmitter::OnStart()
{
    m_hasStarted = true;
    OnEnable();
}

void SoundEmitter::OnEnable()
{
    if (playWhileEnabled && m_hasStarted)
        Play();
}

void SoundEmitter::OnDisable()
{
    if (playWhileEnabled)
        Stop();
}
