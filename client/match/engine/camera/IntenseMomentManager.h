#pragma once

#include "client/Prelude.h"
#include "client/rules/core/tuning/GameTuningData.h"
#include "engine/base/Ref.h"

class IntenseMomentTrigger;
class MatchManager;

// Slow motion while a hit ball heads for a door or ramp that matters right now. There is at most one in a flight.
namespace IntenseMomentManager {

inline constexpr float DefaultTimeScale = 1;

// Does nothing while the tuning has the feature off.
void Setup(const std::vector<GameServer::GameTuningData::IntenseMomentRule>&);
// At the hit, and when the play is settled.
void ActivateTriggers(MatchManager&);
void DeactivateTriggers(MatchManager&);

void EnterIntenseMoment(Ref<IntenseMomentTrigger>);
void ExitIntenseMoment();
// That of this flight's moment, also when the moment is over.
Ref<IntenseMomentTrigger> CurrentTrigger();

// Gives back the clocks without sound or event. A field calls it as it goes, so no way out of a match needs to.
void Abandon();

} // namespace IntenseMomentManager
