#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyType.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"
#include "engine/tween/Tween.h"

#include <optional>

namespace engine {
class Image;
}

class DynamicImage;
class GameModeEndReward;

// A reward bounces in, before turning light shafts, a pulsing glow and a burst of sparks. The piece "Slam" has it all.
class DynamicImageSlamPresentation : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<DynamicImageSlamPresentation>&);

    // It shows either a picture or a reward.
    void SetSprite(const std::string& spriteName);
    // The crate, or without one the currency.
    void SetupReward(const std::optional<std::string>& crateID, GameServer::CurrencyType, int amount);

    // The answer ends with the burst; shafts and glow go on until ClearTweens.
    Sequence StartTweenPresentation(bool showEffects);
    void ClearTweens();

    Ref<DynamicImage> image;
    Ref<Image> lightshaftEffect;
    Ref<Image> glowEffect;
    Ref<Image> particleBurstEffect;

private:
    void OnDisable() override { ClearTweens(); }

    Ref<Transform> EffectsParent() const;
    void SlamIn();
    void LoopEffects();

    Ref<GameModeEndReward> m_rewardContainer;
    Sequence m_animSeq;
    Sequence m_glowEffectsSeq;
    Tween m_turning;

    BOOST_DESCRIBE_CLASS(DynamicImageSlamPresentation, (Component),
                         (image, lightshaftEffect, glowEffect, particleBurstEffect), (), (m_rewardContainer))
};
