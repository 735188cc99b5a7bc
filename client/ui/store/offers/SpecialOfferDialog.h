#pragma once

#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

class BatItemDisplayWidget;
class CurrencyButton;
class DynamicImage;
class SalesOfferData;
class TimerText;

namespace engine {
class Button;
class Text;
} // namespace engine

namespace GameServer {
class CurrencyDict;
struct GrantedRewards;
} // namespace GameServer

// What every dialog of an offer has: its texts, its pictures, its countdown and its button. A template may leave out
// any of them.
class SpecialOfferDialog : public Component {
public:
    static constexpr bool kNeedsRect = true;

    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;
    using Rewards = std::optional<GameServer::GrantedRewards>;
    using SuccessCallback = Callback<const Rewards&>;

    static void MarkFields(Marks<SpecialOfferDialog>&);

    // The index -1 is the primary one. With `triggerPurchase` the button buys, else it opens the offer's popup. Only a
    // dialog with an `onClose` shows its close button.
    virtual void SetupScreen(const GameState&, const std::string& offerId, int offerIndex, bool triggerPurchase,
                             const Callback<>& onClose, const SuccessCallback& onSuccess);
    // Whether the next set-up starts the countdown.
    void ShowTimer(bool show) { showTimer = show; }

    virtual void AnimateOpen();
    // Ends in the close callback.
    virtual void AnimateClose();
    void Close() { AnimateClose(); }
    void OnCloseClicked();

    virtual void PurchaseItem() = 0;
    virtual void ShowPurchaseDialog() = 0;

    Ref<Transform> dialogPanel;
    Ref<Button> closeButton;
    Ref<TimerText> timerText;
    bool setTimerTextExtents = true;
    Ref<CurrencyButton> purchaseButton;
    Ref<Text> valueBadge;
    Ref<Text> offerTitleText;
    Ref<Text> offerDescText;
    Ref<Text> offerMessageText;
    Ref<Text> purchaseLimitText;
    Ref<DynamicImage> titleImage;
    Ref<DynamicImage> bannerImage;
    std::string timerTextLocId = "STORE_STADIUM_SPECIAL_OFFER_TIMER";
    bool showTimer = true;

protected:
    void OnDisable() override;
    virtual void OnSetupScreen(const SalesOfferData&) = 0;

    // Both hide a row that has nothing to show.
    static void SetCurrency(Ref<SceneObject> currencyItem, Ref<Text> currencyText, const GameServer::CurrencyDict&,
                            const std::string& key);
    static void SetBats(Ref<BatItemDisplayWidget> batItem, const std::string& batId, int count);

    void BindPurchaseButton(bool triggerPurchase);
    // The badge is the text's parent, which hides without a term.
    void ShowValueBadge(const std::string& term, const std::string& number);
    // How reports name the offer at its index.
    std::string OfferUid() const;

    GameState m_gamestate;
    std::string m_offerId;
    int m_offerIndex = 0;
    Callback<> m_onCloseCallback;
    SuccessCallback m_onSuccessCallback;

private:
    void TakeTouches(bool takes);
    void ShowTexts();
    Routine CountDown();

    RoutineHandle m_countdown;

    BOOST_DESCRIBE_CLASS(SpecialOfferDialog, (Component),
                         (dialogPanel, closeButton, timerText, setTimerTextExtents, purchaseButton, valueBadge,
                          offerTitleText, offerDescText, offerMessageText, purchaseLimitText, titleImage, bannerImage,
                          timerTextLocId, showTimer),
                         (), ())
};
