#include "client/ui/store/DailyRewardsOfferScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/reveal/CoinRewardPopupScreen.h"
#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/store/Purchases.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(DailyGemRewardInfoPanel);
REGISTER_CLASS(DailyRewardsOfferScreen);
REGISTER_CLASS(DailyRewardsPurchasedPresentationScreen);

using namespace GameServer;

namespace {

BOOST_DEFINE_ENUM_CLASS(DailyRewardVisualData, TrainerData, CoachData, ManagerData)

// A run of no more than this many payments is counted in months.
constexpr int kMonthsInAYear = 12;

DailyRewardManagerType s_currentManagerType = DailyRewardManagerType::Trainer;
const StartupHook kReload{StartupHook::Reset, [] { s_currentManagerType = DailyRewardManagerType::Trainer; }};

template<class T>
T OfTier(DailyRewardManagerType type, T trainer, T coach, T manager)
{
    return std::array{trainer, coach, manager}.at(static_cast<size_t>(type));
}

} // namespace

DailyRewardManagerType ManagerTypeOf(const DailyRewardsFunctions::OfferData& offer)
{
    return static_cast<DailyRewardManagerType>(
        TryParseEnum<DailyRewardVisualData>(offer.VisualKey).value_or(DailyRewardVisualData::TrainerData));
}

void DailyGemRewardInfoPanel::MarkFields(Marks<DailyGemRewardInfoPanel>& marks)
{
    using P = DailyGemRewardInfoPanel;
    OfferDisplay::MarkOptional(marks, &P::monthTimeText, &P::badgeText, &P::purchaseButton);
}

void DailyGemRewardInfoPanel::Show(const OfferData& offer, const Callback<>& onCloseCallback,
                                   DailyRewardManagerType managerType)
{
    m_offerData = offer;
    m_managerType = managerType;
    m_onCloseCallback = onCloseCallback;

    const char* length = offer.TotalDays > kMonthsInAYear ? "DAILY_GEMS_ACTIVATE_DAYS" : "DAILY_GEMS_ACTIVATE_MONTHS";
    if (monthTimeText)
        monthTimeText->SetText(Format(Localization::Get(length), offer.TotalDays));
    if (badgeText)
        badgeText->SetText(OfferDisplay::ValueBadgeText(offer.ValueBadge, offer.ValueBadgeNumber));
    OfferDisplay::ShowParent(badgeText, !offer.ValueBadge.empty());

    const auto gems = [](const CurrencyDict& bag) { return bag.ValueOr("Premium", 0); };
    const auto tickets = [](const CurrencyDict& bag) { return bag.ValueOr("SeasonTicket", 0); };
    summaryText->SetText(Format(Localization::Get(ToUpper(EnumName(managerType)) + "_SUMMARY_DESCRIPTION"),
                                gems(offer.PurchaseReward), gems(offer.DailyReward), 1, tickets(offer.DailyReward),
                                gems(offer.TotalReward), offer.TotalDays - 1, tickets(offer.TotalReward)));
    if (purchaseButton)
        Purchases::ShowPrice(purchaseButton, gamestate()->IAPs().GetIAPProduct(offer.OfferId));
}

void DailyGemRewardInfoPanel::OnPurchasedSelected()
{
    const auto onClaimed = [offer = m_offerData, type = m_managerType,
                            onClose = m_onCloseCallback](const std::string&, const Purchases::Rewards& rewards) {
        onClose();
        const CurrencyDict currency = rewards ? rewards->currency : CurrencyDict();
        // They are announced after the welcome, and until then they would show and go again.
        if (const auto gems = HeaderPanelWidget::GetGemsWidget(); gems && gems->IsActiveAndEnabled())
            gems->HoldBack(currency.ValueOr(CurrencyType::Premium, 0));
        DailyRewardsPurchasedPresentationScreen::Show(offer, type,
                                                      [currency] { CoinRewardPopupScreen::Announce(currency, ""); });
    };
    Purchases::BuyOffer(gamestate()->IAPs().GetIAPProduct(m_offerData.OfferId),
                        {.onClaimed = onClaimed, .onAbandoned = m_onCloseCallback});
}

void DailyRewardsOfferScreen::Show(DailyRewardManagerType managerType)
{
    s_currentManagerType = managerType;
    Open();
}

void DailyRewardsOfferScreen::OnFirstOpen()
{
    GamePopup::OnFirstOpen();
    tabSystem->onTabSwitched.Add(this, [this](int tab, int) {
        s_currentManagerType = static_cast<DailyRewardManagerType>(tab);
        Setup();
    });
}

void DailyRewardsOfferScreen::OnOpen()
{
    GamePopup::OnOpen();
    Setup();
}

void DailyRewardsOfferScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    Setup();
}

void DailyRewardsOfferScreen::Setup()
{
    if (const auto callouts = gamestate()->User().GetCalloutState(); !callouts || !callouts->VisitedDailyRewardsOffer)
        gamestate()->ExecuteCommand(CommandApi::CalloutState::VisitedDailyRewardsOffer{});

    tabSystem->SetTab(static_cast<int>(s_currentManagerType));
    for (const auto& offer : gamestate()->DailyRewards().GetAllOffers(ServerTime::UtcNow())) {
        const DailyRewardManagerType type = ManagerTypeOf(offer);
        OfTier(type, trainerPanel, coachPanel, managerPanel)->Show(offer, {this, [] { CloseIfOpen(); }}, type);
    }
}

void DailyRewardsPurchasedPresentationScreen::Show(const DailyGemRewardInfoPanel::OfferData& offer,
                                                   DailyRewardManagerType type, const Callback<>& onCloseCallback)
{
    const Ref<DailyRewardsPurchasedPresentationScreen> popup = Open();
    if (!popup)
        return;
    popup->m_onCloseCallback = onCloseCallback;
    Tweens::KillAll(popup->panel);
    popup->panel->SetLocalScale({0, 0, 0});
    Tweens::Scale(popup->panel, 1, 0.5f).With(Ease::OutElastic);
    popup->StartRoutine(popup->ThrowConfetti());

    const auto hired = OfTier(type, popup->trainerPanel, popup->coachPanel, popup->managerPanel);
    for (const auto& tier : {popup->trainerPanel, popup->coachPanel, popup->managerPanel})
        tier->Owner()->SetActive(tier == hired);
    hired->Show(offer, {}, type);
    auto& stings = audioEvents()->dailygems;
    OfTier(type, &stings.purchaseTrainerSting, &stings.purchaseCoachSting, &stings.purchaseManagerSting)->Play();
}

Routine DailyRewardsPurchasedPresentationScreen::ThrowConfetti()
{
    co_await Seconds{1};
    confetti->Play();
}

// It leaves first, since what follows opens popups of its own.
void DailyRewardsPurchasedPresentationScreen::OnBackPressed()
{
    const Callback<> next = std::exchange(m_onCloseCallback, {});
    Close();
    next();
}
