#include "client/ui/crates/reveal/CoinRewardPopupScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/SlamPresentation.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"

REGISTER_CLASS(CoinRewardPopupScreen);

void CoinRewardPopupScreen::Show(int64_t delta, Ref<CurrencyHeaderWidget> currencyWidget,
                                 const std::string& MessageTextId)
{
    // The header has already reported a currency that it has no counter for.
    if (currencyWidget)
        Enqueue({currencyWidget->GetCurrencyType(), delta, currencyWidget, MessageTextId});
}

void CoinRewardPopupScreen::Show(GameServer::CurrencyType currency, int64_t delta, const std::string& MessageTextId)
{
    Enqueue({currency, delta, nullptr, MessageTextId});
}

void CoinRewardPopupScreen::Announce(const GameServer::CurrencyDict& currency, const std::string& MessageTextId)
{
    using enum GameServer::CurrencyType;
    for (const auto& [key, amount] : currency) {
        const auto type = ParseEnum<GameServer::CurrencyType>(key);
        // These are the counters that the header always has.
        if (type == Regular || type == Premium || type == Energy)
            Show(amount, HeaderPanelWidget::GetCurrencyWidget(type), MessageTextId);
        else
            Show(type, amount, MessageTextId);
    }
}

void CoinRewardPopupScreen::SetOnCloseAction(const Callback<>& action)
{
    const Ref<CoinRewardPopupScreen> popup = Instance();
    if (popup && !popup->m_waiting.empty())
        popup->m_waiting.back().onCloseAction = action;
    else if (popup && popup->m_shown)
        popup->m_shown->onCloseAction = action;
    else
        action();
}

void CoinRewardPopupScreen::Enqueue(const Reward& reward)
{
    const Ref<CoinRewardPopupScreen> popup = Instance() ? Instance() : Open();
    if (!popup)
        return;
    if (reward.counter && reward.counter->IsActiveAndEnabled())
        reward.counter->HoldBack(reward.delta);
    popup->m_waiting.push_back(reward);
    if (!popup->m_isTakingTurns)
        popup->ShowNext();
}

void CoinRewardPopupScreen::ShowNext()
{
    m_isTakingTurns = !m_waiting.empty();
    if (!m_isTakingTurns)
        return;
    m_shown = m_waiting.front();
    m_waiting.pop_front();
    Open();

    const std::string& message = m_shown->messageTextId;
    m_messageText->SetText(Translations::Text(message.empty() ? "COIN_REWARD_MESSAGE" : message));
    m_coinAmount->SetPrice(m_shown->currency, m_shown->delta);
    m_presentation->SetSprite(
        Tuning::uiVisual()->currency.GetCurrencyCardSprite(std::string(EnumName(m_shown->currency))));
    m_presentation->StartTweenPresentation(true);
    audioEvents()->coinRewardPopup.showDialog.Play();
}

// A full screen that covered it has ended its reward's turn.
void CoinRewardPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    if (!m_shown)
        CallLater(0, [this] {
            if (!m_shown)
                Close();
        });
}

void CoinRewardPopupScreen::OnClose()
{
    GamePopup::OnClose();
    if (const std::optional<Reward> reward = std::exchange(m_shown, std::nullopt)) {
        CallLater(0, [this] { ShowNext(); });
        CountUp(*reward);
    }
}

void CoinRewardPopupScreen::CountUp(const Reward& reward) const
{
    if (!reward.counter || !reward.counter->IsActiveAndEnabled() || reward.delta < 1)
        return reward.onCloseAction();
    // Energy and the tokens share one counter, which a later reward may have switched.
    reward.counter->Initialize(reward.currency);
    reward.counter->StartPresentCurrencyChange(reward.delta, m_coinAmount->GetTransform()->Position())
        .OnComplete(reward.onCloseAction);
}
