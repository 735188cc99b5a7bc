#pragma once

#include "client/ui/framework/visuals/RowIndex.h"
#include "engine/core/SceneObject.h"

// The trails that a player can give to the balls that they hit: Tuning::ballTrailEffectTuning().
class BallTrailEffectTuning : public Asset {
public:
    struct BallTrailEffect {
        std::string Id;
        std::string NameLoc;
        std::string effectSprite;
        std::string effectIcon;
        Ref<SceneObject> UIEffect;
        // It hangs on the ball.
        Ref<SceneObject> WorldEffect;

        BOOST_DESCRIBE_CLASS(BallTrailEffect, (), (Id, NameLoc, effectSprite, effectIcon, UIEffect, WorldEffect), (),
                             ())
    };

    void OnLoaded() override;

    // The default for an empty key; a LookupError for an unknown one.
    const BallTrailEffect& GetEffect(const std::string& visualKey) const;

    BallTrailEffect DefaultEffect;
    std::vector<BallTrailEffect> Effects;

private:
    RowIndex<BallTrailEffect> m_ById;

    BOOST_DESCRIBE_CLASS(BallTrailEffectTuning, (Asset), (DefaultEffect, Effects), (), ())
};
