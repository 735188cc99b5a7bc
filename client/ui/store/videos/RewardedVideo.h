#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"

#include <string>

// What every offer of a video does alike.
namespace RewardedVideo {

// Exactly one of the callbacks comes, and the player is told when there is no video. A watched video must pay although
// its screen has gone, so `onWatched` should have no owner.
void Show(std::string placementName, const Callback<>& onWatched, const Callback<>& onNoReward = {});
// After the command that has counted it.
void ReportWatched();

} // namespace RewardedVideo
