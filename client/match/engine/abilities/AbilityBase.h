#pragma once

#include "client/Prelude.h"
#include "engine/base/Ref.h"

class AbilityData;
class MatchManager;

// BATTER_OUT is the end of the at-bat, however it went. An out by a door or a catch brings it twice.
enum class AbilityTriggerMoments { BALL_HIT, BALL_PITCH, TURN_START, BATTER_OUT, FIELDER_HIT };

// An ability that has fired. So far only what the match calls.
class AbilityBase : public Tracked {
public:
    // When its presentation begins, and when that is over.
    virtual void OnActivate(Ref<AbilityData>, MatchManager&) {}
    virtual void OnActivatePostPresentation(MatchManager&) {}
};
