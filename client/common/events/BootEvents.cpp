/*
 * Works out which loading step follows the current one.
 */
#include "client/common/events/BootEvents.h"

#include <algorithm>

GameEvents::LoadingStep GameEvents::LoadingEvent::NextStep() const
{
    using enum LoadingStep;
    // The enum's values have gaps, so the order is spelled out here; a step missing from this list
    // has no successor.
    constexpr LoadingStep kSteps[] = {NONE,
                                      BOOTFLOW_START,
                                      WAIT_FOR_NIMBUS,
                                      WAIT_FOR_ASSET_BUNDLE,
                                      WAIT_FOR_PLATFORM_LOGIN,
                                      WAIT_FOR_CREATE_NEW_GAMESTATE,
                                      WAIT_FOR_STARTUP_UI,
                                      WAIT_FOR_ADJUST,
                                      WAIT_FOR_FMOD,
                                      COMPLETE};

    const LoadingStep* current = std::ranges::find(kSteps, CurrentStep());
    // COMPLETE is the last element and an unlisted value lands on the end, so both give NONE; NONE
    // itself leads to BOOTFLOW_START.
    return std::end(kSteps) - current > 1 ? current[1] : NONE;
}
