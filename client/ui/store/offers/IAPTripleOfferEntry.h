#pragma once

#include "client/rules/economy/IAPFunctions.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

class CurrencyButton;
class OverrideShader;

// One product as a row of all that it gives, with the button that buys it or, if it is free, claims it.
class IAPTripleOfferEntry : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static constexpr float MIN_CONTAINER_SIZE = 580;
    static constexpr float MAX_CONTAINER_SIZE = 1000;

    // The action comes when a payment has ended, whatever its outcome.
    void Initialize(const Callback<>& onCloseButtonPressed, const std::string& iapKey, int offerIndex,
                    bool returnToHubAfterComplete);
    int ItemCount() const { return m_itemCount; }
    void SetWidth(int itemCount);
    // It does not bring back a button whose price is missing or pending.
    void SetButtonInteractable(bool interactable);
    void SetSoldoutState(bool isSoldout);
    void SetLockState(bool isLocked) { lockIcon->SetActive(isLocked); }

    void PurchaseItem();

    Ref<SceneObject> itemContainer;
    Ref<CurrencyButton> purchaseButton;
    Ref<OverrideShader> soldoutShader;
    Ref<SceneObject> lockIcon;
    Ref<SceneObject> cardPackTemplate, batItemTemplate, currencyTemplate, cardTemplate, boostTemplate;

private:
    template<class Widget>
    Ref<Widget> AddItem(Ref<SceneObject> itemTemplate);
    void AddCards();
    void AddCardPack(const std::string& crateKey);
    void AddCurrencies();
    void AddBats();
    void AddBoosts();
    void ShowPrice();
    std::string RewardVisualKey() const;

    GameServer::IAPFunctions::IAPProduct m_iap;
    int m_offerIndex = 0;
    std::string m_crateKey;
    Callback<> m_onCloseButtonPressed;
    bool m_returnToHubAfterComplete = false;
    bool m_isInteractable = true;
    int m_itemCount = 0;

    BOOST_DESCRIBE_CLASS(IAPTripleOfferEntry, (Component),
                         (itemContainer, purchaseButton, soldoutShader, lockIcon, cardPackTemplate, batItemTemplate,
                          currencyTemplate, cardTemplate, boostTemplate, PurchaseItem),
                         (), ())
};
