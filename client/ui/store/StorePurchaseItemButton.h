#pragma once

#include "client/rules/core/CurrencyType.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"

class CurrencyButton;
class DynamicImage;
class OverrideShader;

namespace engine {
class Graphic;
class Text;
template<class T>
class Marks;
} // namespace engine

namespace GameServer {
class CurrencyDict;
}

// One thing for sale in a list, with its price. A template may leave out any part.
class StorePurchaseItemButton : public Component {
public:
    static constexpr bool kNeedsRect = true;

    enum class BackgroundType { Regular, Premium, Bat, Cosmetic, EventToken };

    // EventToken has no colour of its own, and changes nothing.
    void SetBackground(BackgroundType);
    void ShowBg(bool show);
    // Title, badge and currency icon of a row of the StoreVisualTuning.
    void SetVisualTuning(const std::string& visualKey);
    void SetTitleText(const std::string&);
    void SetBatText(const std::string&);
    // The text's parent is the badge, which an empty text hides.
    void SetBadgeTextId(const std::string& textId);
    void SetBadgeText(const std::string&);

    // One icon shows at a time.
    void ResetIcons();
    void SetCrateIcon(const std::string& spriteName) { ShowIcon(crateIcon, spriteName); }
    void SetCurrencyIcon(const std::string& spriteName) { ShowIcon(currencyIcon, spriteName); }
    void SetBatIcon(const std::string& spriteName) { ShowIcon(batIcon, spriteName); }
    void SetCosmeticIcon(const std::string& spriteName) { ShowIcon(cosmeticIcon, spriteName); }

    void ShowRewardPanel(bool show);
    void SetRewardAmount(const std::string& text, Color);
    // What it would give without its bonus. An empty text hides it.
    void SetBaseAmount(const std::string& text);
    void SetBonusState(bool hasBonus, const std::string& text);

    void SetPriceText(const GameServer::CurrencyDict&);
    void SetPriceText(GameServer::CurrencyType, int64_t price, bool canAfford);
    void SetIAPPriceText(const std::string& price);
    void ShowCurrencyImage(bool show);
    void SetSoldoutState(bool soldout);

    void SetOnClickCallback(const Callback<>& action) { onClickCallback = action; }
    void OnClicked() { Callback<>{onClickCallback}(); }

    static void MarkFields(Marks<StorePurchaseItemButton>&);

    Ref<Text> titleText, batTitleText, rewardText, baseRewardText, badgeText, bonusText;
    Ref<CurrencyButton> currencyButton;
    Ref<DynamicImage> crateIcon, currencyIcon, batIcon, cosmeticIcon;
    Ref<SceneObject> rewardPanel, bonusState;
    Ref<Graphic> bg;
    Color regularBackground = Colors::kWhite;
    Color premiumBackground = Colors::kWhite;
    Color batBackground = Colors::kWhite;
    Color cosmeticBackground = Colors::kWhite;
    Ref<OverrideShader> soldOutShader;

    Callback<> onClickCallback;

private:
    void ShowIcon(Ref<DynamicImage>, const std::string& spriteName);

    BOOST_DESCRIBE_CLASS(StorePurchaseItemButton, (Component),
                         (titleText, batTitleText, rewardText, baseRewardText, badgeText, bonusText, currencyButton,
                          crateIcon, currencyIcon, batIcon, cosmeticIcon, rewardPanel, bonusState, bg,
                          regularBackground, premiumBackground, batBackground, cosmeticBackground, soldOutShader,
                          OnClicked),
                         (), ())
};
