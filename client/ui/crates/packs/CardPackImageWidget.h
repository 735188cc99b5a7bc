#pragma once

#include "client/match/engine/cards/EquipmentTuning.h"
#include "client/rules/economy/GuaranteedCards.h"
#include "client/session/GameServerManager.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"
#include "engine/math/Quaternion.h"
#include "engine/tween/Tween.h"

class DynamicImage;

namespace engine {
class Graphic;
class Image;
class Particles;
class Text;
} // namespace engine

// The picture of a reward, which wiggles and glows while it can be claimed.
class ClaimablePicture : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<ClaimablePicture>&);

    Ref<Image> GetImage() const;
    void OverrideSprite(const std::string& spriteName);
    void StartCanClaimEffects();
    void StopCanClaimEffects();

    Ref<DynamicImage> packImage;

private:
    Ref<Particles> m_glowVFX;
    Tween m_wiggleSequence;
    Quaternion m_restingRotation;

    BOOST_DESCRIBE_CLASS(ClaimablePicture, (Component), (packImage), (), (m_glowVFX))
};

class CardPackImageWidget : public ClaimablePicture {
public:
    static void MarkFields(Marks<CardPackImageWidget>&);

    // The empty id changes nothing. A pack without a picture is logged.
    void SetData(const std::shared_ptr<GameServerManager::GameStateApi>&, const std::string& packId);
    const CrateVisualTuning::RewardVisual* GetRewardVisual() const { return m_crateVisualData; }

    // Its parent hides for a pack without cards.
    Ref<Text> divisionText;

private:
    const CrateVisualTuning::RewardVisual* m_crateVisualData = nullptr;

    BOOST_DESCRIBE_CLASS(CardPackImageWidget, (ClaimablePicture), (divisionText), (), ())
};

class EquipmentImageWidget : public ClaimablePicture {
public:
    // Throws vtKeyNotFoundException for an unknown item.
    void SetData(const GameServer::GuaranteedEquipments::Equipment&);
    const EquipmentTuning::SerializableEquipment* GetRewardVisual() const { return m_equipmentVisualData; }

    Ref<Text> countText;

private:
    const EquipmentTuning::SerializableEquipment* m_equipmentVisualData = nullptr;

    BOOST_DESCRIBE_CLASS(EquipmentImageWidget, (ClaimablePicture), (countText), (), ())
};

// Marks the score on an event's track at which a pack is won.
class CardPackProgressHandle : public Component {
public:
    static constexpr bool kNeedsRect = true;
    enum class State { PAST, CURRENT, AHEAD };

    // Reaching it plays its tier's sound.
    void SetState(State);
    void SetScore(int64_t score);
    void SetPackImage(const std::string& packVisualId);
    void SetTier(int tier) { m_tier = tier; }

    // By state.
    std::vector<Color> innerCircleColors;
    Ref<Image> packImage;
    Ref<Graphic> innerCircle;
    Ref<Text> scoreText;
    Ref<SceneObject> glow;
    // For the track that places it.
    float Progress = 0;

private:
    int m_tier = 0;
    State m_currentState = State::AHEAD;

    BOOST_DESCRIBE_CLASS(CardPackProgressHandle, (Component),
                         (innerCircleColors, packImage, innerCircle, scoreText, glow), (), ())
};
