#pragma once

#include "client/rules/core/CurrencyType.h"
#include "client/ui/framework/GameMenu.h"

class CurrencyHeaderWidget;
class CurrencyText;
class ImageSlamPresentation;

namespace GameServer {
class CurrencyDict;
}

// Announces currency that the player has just received. One that is shown while another is up waits for its turn.
class CoinRewardPopupScreen : public GamePopup<CoinRewardPopupScreen>, public IOutlastAbsence {
public:
    // The counter holds the gain back, and counts it up when the popup has closed. The message is a term, or empty.
    static void Show(int64_t delta, Ref<CurrencyHeaderWidget> currencyWidget, const std::string& MessageTextId = {});
    static void Show(GameServer::CurrencyType, int64_t delta, const std::string& MessageTextId = {});
    // One after the other.
    static void Announce(const GameServer::CurrencyDict&, const std::string& MessageTextId);
    // For the reward that was shown last. It runs once, after the close and the count-up.
    static void SetOnCloseAction(const Callback<>&);
    static void Reset() { SetOnCloseAction({}); }

private:
    struct Reward {
        GameServer::CurrencyType currency{};
        int64_t delta = 0;
        Ref<CurrencyHeaderWidget> counter;
        std::string messageTextId;
        Callback<> onCloseAction;
    };

    static void Enqueue(const Reward&);
    void ShowNext();
    void CountUp(const Reward&) const;

    void OnRefresh() override;
    void OnClose() override;

    Ref<CurrencyText> m_coinAmount;
    Ref<Text> m_messageText;
    Ref<ImageSlamPresentation> m_presentation;

    std::optional<Reward> m_shown;
    std::deque<Reward> m_waiting;
    // From the first reward's opening until the last one has left the stack.
    bool m_isTakingTurns = false;

    BOOST_DESCRIBE_CLASS(CoinRewardPopupScreen, (GamePopup), (), (), (m_coinAmount, m_messageText, m_presentation))
};
