#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyType.h"
#include "engine/core/Component.h"

class CurrencyItemWidget;
class DynamicImage;

namespace engine {
class Text;
}

// Shows one reward of an event: an amount of a currency, or a crate. The template EndReward.
class GameModeEndReward : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(GameServer::CurrencyType, int64_t amount);
    void Setup(const std::string& crateID);

private:
    Ref<CurrencyItemWidget> m_currencyItem;
    Ref<SceneObject> m_packContainer;
    Ref<DynamicImage> m_cardPackImage;
    Ref<Text> m_cardPackName;

    BOOST_DESCRIBE_CLASS(GameModeEndReward, (Component), (), (),
                         (m_currencyItem, m_packContainer, m_cardPackImage, m_cardPackName))
};
