#pragma once

#include "client/session/GameServerManager.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "engine/core/Component.h"

class DynamicImage;

namespace engine {
class Image;
}

// The picture of a crate.
class CardPackImageWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The empty id changes nothing.
    void SetData(const std::shared_ptr<GameServerManager::GameStateApi>&, const std::string& packId);
    Ref<Image> GetImage() const;
    const CrateVisualTuning::RewardVisual* GetRewardVisual() const { return m_crateVisualData; }

private:
    Ref<DynamicImage> m_packImage;
    const CrateVisualTuning::RewardVisual* m_crateVisualData = nullptr;

    BOOST_DESCRIBE_CLASS(CardPackImageWidget, (Component), (), (), (m_packImage))
};
