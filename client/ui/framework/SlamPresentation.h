#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine

// A reward bounces in, before turning light shafts, a pulsing glow and a burst of sparks.
class SlamPresentation : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The answer ends with the burst. Shafts and glow go on for as long as they can be seen.
    Sequence StartTweenPresentation(bool showEffects);
    Ref<SceneObject> GetEffectsParent() const;

    Ref<Image> lightshaftEffect;
    Ref<Image> glowEffect;
    Ref<Image> particleBurstEffect;

private:
    // What bounces in. Any may be empty.
    virtual std::vector<Ref<Component>> Pictures() const = 0;

    void OnEnable() override;
    void OnDisable() override;

    void SlamIn();

    Sequence m_animSeq;
    Sequence m_glowEffectsSeq;
    Tween m_turning;

    BOOST_DESCRIBE_CLASS(SlamPresentation, (Component), (lightshaftEffect, glowEffect, particleBurstEffect), (), ())
};

// For a picture that is at hand: the piece ImageSlam.
class ImageSlamPresentation : public SlamPresentation {
public:
    void SetSprite(Ref<Sprite>);
    Ref<Image> GetImage() const { return image; }

    Ref<Image> image;

private:
    std::vector<Ref<Component>> Pictures() const override;

    BOOST_DESCRIBE_CLASS(ImageSlamPresentation, (SlamPresentation), (image), (), ())
};
