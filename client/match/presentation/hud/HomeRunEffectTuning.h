#pragma once

#include "client/Prelude.h"
#include "client/ui/framework/visuals/RowIndex.h"
#include "engine/core/Object.h"

namespace engine {
class AnimationClip;
class SceneObject;
} // namespace engine

// The celebrations that a player can equip: Tuning::homeRunEffectTuning().
class HomeRunEffectTuning : public Asset {
public:
    struct HomeRunEffect {
        // The default effect's when it has none of its own.
        Ref<AnimationClip> CameraAnimation() const;

        std::string Id;
        std::string NameLoc;
        // Sprite names: for the HUD's banner, and for the menus.
        std::string effectSprite;
        std::string effectIcon;
        Ref<SceneObject> UIEffect;
        // With particles on its root.
        Ref<SceneObject> WorldEffect;
        // The celebration lasts as long as this one.
        Ref<AnimationClip> mainPlayerAnimation;
        // These name clips in the bundles: the batter's, and one for each team-mate who joins him.
        std::string mainPlayerAnimation_2;
        std::vector<std::string> otherPlayerAnimations_2;
        Ref<AnimationClip> cameraAnimation;

        BOOST_DESCRIBE_CLASS(HomeRunEffect, (),
                             (Id, NameLoc, effectSprite, effectIcon, UIEffect, WorldEffect, mainPlayerAnimation,
                              mainPlayerAnimation_2, otherPlayerAnimations_2, cameraAnimation),
                             (), ())
    };

    void OnLoaded() override;
    // The default one for an empty key. Throws a LookupError for an unknown one.
    const HomeRunEffect& GetHomeRunEffect(const std::string& visualKey) const;

    HomeRunEffect DefaultHomeRunEffect;
    std::vector<HomeRunEffect> HomeRunEffects;

private:
    RowIndex<HomeRunEffect> m_ById;

    BOOST_DESCRIBE_CLASS(HomeRunEffectTuning, (Asset), (DefaultHomeRunEffect, HomeRunEffects), (), ())
};
