#pragma once

#include "client/rules/core/CurrencyDict.h"
#include "client/ui/framework/GameMenu.h"

// Offers the trophies of a lost match back for a video.
class RegainMatchTrophiesSpecialOfferPopupScreen : public GameMenu<RegainMatchTrophiesSpecialOfferPopupScreen>,
                                                   public IHideBackButton {
public:
    // The callback comes however it closes.
    static void Show(const Callback<>& callback);

    void OnWatchAdButtonClicked();
    void OnCancelButtonClosed();
    void OnBackPressed() override { OnCancelButtonClosed(); }

private:
    void SetupScreen(const Callback<>& callback);
    static void OnAdCallback(const GameServer::CurrencyDict& reward);
    void CloseAnimated();
    void Finish();

    Ref<Transform> m_dialogContainer;
    Ref<Text> m_topDescription;
    Ref<Text> m_bottomDescription;
    Ref<Button> m_watchVideoButton;

    Callback<> m_callback;
    GameServer::CurrencyDict m_reward;

    BOOST_DESCRIBE_CLASS(RegainMatchTrophiesSpecialOfferPopupScreen, (GameMenu),
                         (OnWatchAdButtonClicked, OnCancelButtonClosed), (),
                         (m_dialogContainer, m_topDescription, m_bottomDescription, m_watchVideoButton))
};

// Offers the last match's bonus coins for a video. The results make that offer with buttons of their own.
class DoubleMatchRewardsSpecialOfferPopupScreen : public GameMenu<DoubleMatchRewardsSpecialOfferPopupScreen>,
                                                  public IHideBackButton {
public:
    // With what was granted.
    using OnDoubleRewardClosed = Callback<const std::optional<GameServer::CurrencyDict>&>;

    static void Show(const OnDoubleRewardClosed& callback);

    void OnWatchAdButtonClicked();
    void OnCancelButtonClosed();
    void OnBackPressed() override { OnCancelButtonClosed(); }

private:
    void SetupScreen(const OnDoubleRewardClosed& callback);
    static void OnAdCallback();
    void CloseAnimated();
    void OnClose() override;

    Ref<Transform> m_dialogContainer;
    Ref<Text> m_currencyBonusText;
    Ref<Text> m_multiplierText;
    Ref<Text> m_descriptionText;
    Ref<Button> m_watchVideoButton;

    OnDoubleRewardClosed m_callback;
    std::optional<GameServer::CurrencyDict> m_grantedReward;
    bool m_handledDismiss = false;

    BOOST_DESCRIBE_CLASS(DoubleMatchRewardsSpecialOfferPopupScreen, (GameMenu),
                         (OnWatchAdButtonClicked, OnCancelButtonClosed), (),
                         (m_dialogContainer, m_currencyBonusText, m_multiplierText, m_descriptionText,
                          m_watchVideoButton))
};
