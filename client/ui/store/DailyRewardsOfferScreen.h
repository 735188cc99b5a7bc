#pragma once

#include "client/rules/economy/DailyRewardsFunctions.h"
#include "client/ui/framework/GameMenu.h"

class CurrencyButton;
class TabSystem;

namespace engine {
class Particles;
}

// The tiers of the offers that pay on each day of a run.
BOOST_DEFINE_ENUM_CLASS(DailyRewardManagerType, Trainer, Coach, Manager)

// By its visual key. An unknown one is the trainer's.
DailyRewardManagerType ManagerTypeOf(const GameServer::DailyRewardsFunctions::OfferData&);

// What one tier gives and, if it has a button, its price.
class DailyGemRewardInfoPanel : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using OfferData = GameServer::DailyRewardsFunctions::OfferData;

    static void MarkFields(Marks<DailyGemRewardInfoPanel>&);

    // The callback comes when a purchase has ended, whatever its outcome.
    void Show(const OfferData&, const Callback<>& onCloseCallback, DailyRewardManagerType);
    void OnPurchasedSelected();

    Ref<Text> summaryText, monthTimeText, badgeText;
    Ref<CurrencyButton> purchaseButton;

private:
    OfferData m_offerData;
    DailyRewardManagerType m_managerType{};
    Callback<> m_onCloseCallback;

    BOOST_DESCRIBE_CLASS(DailyGemRewardInfoPanel, (Component),
                         (summaryText, monthTimeText, badgeText, purchaseButton, OnPurchasedSelected), (), ())
};

// Sells the tiers, each on its tab.
class DailyRewardsOfferScreen : public GamePopup<DailyRewardsOfferScreen> {
public:
    // Open shows the tab that was chosen last.
    static void Show(DailyRewardManagerType);

    Ref<TabSystem> tabSystem;
    Ref<DailyGemRewardInfoPanel> trainerPanel, coachPanel, managerPanel;

private:
    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;
    void Setup();

    BOOST_DESCRIBE_CLASS(DailyRewardsOfferScreen, (GamePopup), (tabSystem, trainerPanel, coachPanel, managerPanel), (),
                         ())
};

// Welcomes the one who was hired.
class DailyRewardsPurchasedPresentationScreen : public GamePopup<DailyRewardsPurchasedPresentationScreen>,
                                                public IOutlastAbsence {
public:
    static void Show(const DailyGemRewardInfoPanel::OfferData&, DailyRewardManagerType,
                     const Callback<>& onCloseCallback);

    void OnBackPressed() override;
    void OnCloseButtonClicked() override { OnBackPressed(); }
    void OnOkButtonClicked() override { OnBackPressed(); }

    Ref<DailyGemRewardInfoPanel> trainerPanel, coachPanel, managerPanel;
    Ref<Transform> panel;
    Ref<Particles> confetti;

private:
    Routine ThrowConfetti();

    Callback<> m_onCloseCallback;

    BOOST_DESCRIBE_CLASS(DailyRewardsPurchasedPresentationScreen, (GamePopup),
                         (trainerPanel, coachPanel, managerPanel, panel, confetti), (), ())
};
