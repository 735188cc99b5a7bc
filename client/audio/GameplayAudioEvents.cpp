/*
 * Draws one umpire and returns the table's own entry, not a copy.
 */
#include "client/audio/GameplayAudioEvents.h"

#include "engine/core/Random.h"

GameplayAudioEvents::UmpireEvents& GameplayAudioEvents::GetRandomUmpireVoice()
{
    return umpireVoices[Random().Integer(0, static_cast<int>(umpireVoices.size()))];
}
