#pragma once

#include "client/rules/core/CurrencyType.h"
#include "client/ui/framework/SlamPresentation.h"
#include "engine/data/Marks.h"

#include <optional>

class DynamicImage;
class GameModeEndReward;

// For a picture that is known by its name, or an event's reward: the piece Slam.
class DynamicImageSlamPresentation : public SlamPresentation {
public:
    static void MarkFields(Marks<DynamicImageSlamPresentation>&);

    // It shows either a picture or a reward.
    void SetSprite(const std::string& spriteName);
    // The crate, or without one the currency.
    void SetupReward(const std::optional<std::string>& crateID, GameServer::CurrencyType, int amount);

    Ref<DynamicImage> image;

private:
    std::vector<Ref<Component>> Pictures() const override;

    Ref<GameModeEndReward> m_rewardContainer;

    BOOST_DESCRIBE_CLASS(DynamicImageSlamPresentation, (SlamPresentation), (image), (), (m_rewardContainer))
};
