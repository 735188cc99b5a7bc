#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyDict.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"

namespace engine {
class Graphic;
class Text;
} // namespace engine

class CurrencyText;
class DynamicImage;

// The window in which a purchase popup shows its goods: the template of this name.
class PackShowcase : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // What it gives, with the bonus of a first purchase.
    void ShowIAP(const std::string& tuningKey);
    void ShowCoins(const std::string& icon, const GameServer::CurrencyDict& reward);
    // The caption may be empty.
    void ShowItem(const std::string& icon, const std::string& caption);

private:
    void Show(const std::string& icon, Color background);
    void ShowReward(const GameServer::CurrencyDict&);

    Ref<DynamicImage> m_productIcon;
    Ref<Graphic> m_productIconBG;
    Ref<CurrencyText> m_rewardAmount;
    Ref<CurrencyText> m_baseRewardAmount;
    Ref<SceneObject> m_bonusDisplay;
    Ref<Text> m_bonusDisplayText;
    Ref<Text> m_bonusPromotionDisplayText;
    Color m_productBackground;
    Color m_coinBackground;
    Color m_batBackground;

    BOOST_DESCRIBE_CLASS(PackShowcase, (Component), (), (),
                         (m_productIcon, m_productIconBG, m_rewardAmount, m_baseRewardAmount, m_bonusDisplay,
                          m_bonusDisplayText, m_bonusPromotionDisplayText, m_productBackground, m_coinBackground,
                          m_batBackground))
};
