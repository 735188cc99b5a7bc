/*
 * Declares popups that confirm the purchase of a single boost or bat, each as a pair of screen and
 * dialog. The screen opens the popup and forwards its arguments to the dialog, which does the
 * work. The dialogs share a base that holds item and cost, shows the price and checks the balance,
 * and leave only the card and the buying to the derived class. Show must run before the button is
 * pressed, since it sets what will be bought.
 */
#pragma once

#include "client/rules/core/CurrencyDict.h"
#include "client/ui/framework/GameMenu.h"

class BatSelectWidget;
class BoostSelectWidget;
class MetagameBatSelectWidget;

// The purchases on the way into a match: one thing, its price, and one tap to buy it and take it along. The popup stays
// when the rules refuse.
class PurchaseConfirmationDialog : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Ends in the message about missing currency or in Buy, never in both.
    void OnPurchaseButtonPressed();

protected:
    // Every derived Show must end up here, or the button would act on an earlier item and cost.
    void ShowPrice(const std::string& itemId, GameServer::CurrencyDict cost);
    // Called once the balance covers the cost. An override must itself handle a refusal by the
    // rules and close its popup on success.
    virtual void Buy() = 0;

    // Set by ShowPrice and read by the derived Buy.
    std::string m_itemId;

private:
    Ref<Text> m_priceText;
    // Private, so that a derived class can change it only together with the item and the price
    // text.
    GameServer::CurrencyDict m_cost;

    BOOST_DESCRIBE_CLASS(PurchaseConfirmationDialog, (Component), (OnPurchaseButtonPressed), (), (m_priceText))
};

// A purchase is for one boost at a time, and the bought boost is announced as selected.
class BoostPurchaseConfirmationPopupDialog : public PurchaseConfirmationDialog {
public:
    void Show(const std::string& boostID);

private:
    void Buy() override;

    Ref<BoostSelectWidget> m_boostCardWidget;

    BOOST_DESCRIBE_CLASS(BoostPurchaseConfirmationPopupDialog, (PurchaseConfirmationDialog), (), (),
                         (m_boostCardWidget))
};

// For the game mode whose screen is open.
class GameModeBatPurchaseConfirmationPopupDialog : public PurchaseConfirmationDialog {
public:
    void Show(const std::string& batId);

private:
    void Buy() override;

    Ref<BatSelectWidget> m_batCardWidget;

    BOOST_DESCRIBE_CLASS(GameModeBatPurchaseConfirmationPopupDialog, (PurchaseConfirmationDialog), (), (),
                         (m_batCardWidget))
};

// Needs the metagame's id besides the bat's, because prices are listed per metagame.
class MetagameBatPurchaseConfirmationPopupDialog : public PurchaseConfirmationDialog {
public:
    void Show(const std::string& metagameId, const std::string& batId);

private:
    void Buy() override;

    Ref<MetagameBatSelectWidget> m_batCardWidget;

    BOOST_DESCRIBE_CLASS(MetagameBatPurchaseConfirmationPopupDialog, (PurchaseConfirmationDialog), (), (),
                         (m_batCardWidget))
};

class BoostPurchaseConfirmationPopupScreen : public GamePopup<BoostPurchaseConfirmationPopupScreen> {
public:
    static void Show(const std::string& boostID) { Open()->m_dialog->Show(boostID); }

private:
    Ref<BoostPurchaseConfirmationPopupDialog> m_dialog;

    BOOST_DESCRIBE_CLASS(BoostPurchaseConfirmationPopupScreen, (GamePopup), (), (), (m_dialog))
};

class GameModeBatPurchaseConfirmationPopupScreen : public GamePopup<GameModeBatPurchaseConfirmationPopupScreen> {
public:
    static void Show(const std::string& batId) { Open()->m_dialog->Show(batId); }

private:
    // Overridden to tell the game mode screen that its popup is gone.
    void OnClose() override;

    Ref<GameModeBatPurchaseConfirmationPopupDialog> m_dialog;

    BOOST_DESCRIBE_CLASS(GameModeBatPurchaseConfirmationPopupScreen, (GamePopup), (), (), (m_dialog))
};

class MetagameBatPurchaseConfirmationPopupScreen : public GamePopup<MetagameBatPurchaseConfirmationPopupScreen> {
public:
    static void Show(const std::string& metagameId, const std::string& batId)
    {
        Open()->m_dialog->Show(metagameId, batId);
    }

private:
    Ref<MetagameBatPurchaseConfirmationPopupDialog> m_dialog;

    BOOST_DESCRIBE_CLASS(MetagameBatPurchaseConfirmationPopupScreen, (GamePopup), (), (), (m_dialog))
};
