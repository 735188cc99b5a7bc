#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyType.h"
#include "client/rules/economy/IAPFunctions.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

#include <optional>

namespace engine {
class Text;
}

namespace GameServer {
class CurrencyDict;
}

// Writes amounts with their icons into a text, in the colour of whether they can be paid.
class CurrencyText : public Component {
public:
    static constexpr bool kNeedsRect = true;
    // None leaves the flag as it is.
    using Flag = std::optional<bool>;

    // Each amount is put into the text of `locKey`, if there is one. Of a bag, those that are not 0.
    void SetPrice(const GameServer::CurrencyDict&, Flag canAfford = {}, Flag disabled = {},
                  std::string_view locKey = {});
    void SetPrice(GameServer::CurrencyType, int64_t price, Flag canAfford = {}, Flag disabled = {},
                  std::string_view locKey = {});
    void SetPrice(GameServer::CurrencyType, std::string_view priceText, Flag canAfford = {}, Flag disabled = {},
                  std::string_view locKey = {});
    // A price in money, which has no icon and can always be afforded.
    void SetIAPPrice(std::string_view price, Flag disabled = {});
    // Empty while the platform's store does not know the product.
    void SetIAPPrice(const GameServer::IAPFunctions::IAPProduct&);

    void SetCanAfford(bool canAfford, bool refresh = true);
    void SetDisabled(bool disabled, bool refresh = true);
    void ShowCurrencySprite(bool show, bool refresh = true);
    // For the prices that are set from now on.
    void SetPriceFormat(std::string format) { m_format = std::move(format); }
    void RefreshVisuals();
    void Clear();
    void UpdatePreferredSizeDelta();

    bool CanPurchaseItem() const { return !m_insufficentFunds && !m_disabled; }

    // What is drawn over a former price.
    Ref<SceneObject> Strikethrough() const { return m_strikethrough; }
    void ShowStrikethrough(bool show);

    static void MarkFields(Marks<CurrencyText>&);

private:
    using Amounts = vtDictionary<std::string, std::string>;

    Ref<Text> PriceText() const;
    void SetPriceInner(Amounts, Flag canAfford, Flag disabled, std::string_view locKey);
    std::string WithIcon(const std::string& currencyKey, const std::string& amount, Color tint) const;

    bool m_setColorFromTuning = true;
    bool m_currencyIconOnLeft = false;
    Ref<SceneObject> m_strikethrough;
    // Its own when left out.
    Ref<Text> m_priceText;
    std::string m_format = "#,##";

    Amounts m_currencies;
    std::string m_locKey;
    bool m_showSprites = true;
    bool m_insufficentFunds = false;
    bool m_disabled = false;

    BOOST_DESCRIBE_CLASS(CurrencyText, (Component), (), (),
                         (m_setColorFromTuning, m_currencyIconOnLeft, m_strikethrough, m_priceText, m_format))
};

// Beside a button that has a CurrencyText on it or below it.
class CurrencyButton : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using Flag = CurrencyText::Flag;

    Ref<CurrencyText> PriceText() const;

    // Here `disabled` is only the look of the price.
    void SetPrice(const GameServer::CurrencyDict&, Flag canAfford = {}, Flag disabled = {},
                  std::string_view locKey = {});
    void SetPrice(GameServer::CurrencyType, int64_t price, Flag canAfford = {}, Flag disabled = {},
                  std::string_view locKey = {});
    void SetIAPPrice(std::string_view price, Flag disabled = {}) { PriceText()->SetIAPPrice(price, disabled); }

    // The look, and the button too.
    void SetDisabled(bool disabled, bool refresh = true);
    void SetButtonInteractable(bool interactable);

    void SetCanAfford(bool canAfford, bool refresh = true) { PriceText()->SetCanAfford(canAfford, refresh); }
    void ShowCurrencySprite(bool show, bool refresh = true) { PriceText()->ShowCurrencySprite(show, refresh); }
    void SetPriceFormat(std::string format) { PriceText()->SetPriceFormat(std::move(format)); }
    void RefreshVisuals() { PriceText()->RefreshVisuals(); }
    bool CanPurchaseItem() const { return PriceText()->CanPurchaseItem(); }

private:
    BOOST_DESCRIBE_CLASS(CurrencyButton, (Component), (), (), ())
};
