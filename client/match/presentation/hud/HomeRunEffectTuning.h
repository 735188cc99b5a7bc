#pragma once

#include "client/Prelude.h"
#include "engine/core/Object.h"

namespace engine {
class AnimationClip;
}

// The celebrations that a player can equip. So far only what the match reads of one.
class HomeRunEffectTuning : public Asset {
public:
    struct HomeRunEffect {
        Ref<AnimationClip> CameraAnimation() const { return cameraAnimation; }

        // The celebration lasts as long as this one.
        Ref<AnimationClip> mainPlayerAnimation;
        // These name clips in the bundles: the batter's, and one for each team-mate who joins him.
        std::string mainPlayerAnimation_2;
        std::vector<std::string> otherPlayerAnimations_2;
        Ref<AnimationClip> cameraAnimation;
    };
};
