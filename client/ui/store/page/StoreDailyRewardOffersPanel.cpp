#include "client/ui/store/page/StoreDailyRewardOffersPanel.h"

#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/DailyRewardsCommands.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/store/DailyRewardsOfferScreen.h"
#include "engine/base/Lists.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(StoreDailyRewardOffersPanel);

using namespace GameServer;
namespace Commands = CommandApi::DailyRewardsCommands;

namespace {

constexpr auto kAmountTerm = "DAILY_GEMS_GET_AMOUNT";
constexpr float kSecondsBetweenChecks = 0.5f;

} // namespace

void StoreDailyRewardOffersPanel::OnWake()
{
    for (int kind = 0; kind < std::ssize(m_sections); ++kind)
        m_sections[kind].button->onClick.Add(
            this, [kind] { DailyRewardsOfferScreen::Show(static_cast<DailyRewardManagerType>(kind)); });
}

void StoreDailyRewardOffersPanel::OnEnable()
{
    Setup();
    StartRoutine(UpdateTimers());
}

StoreDailyRewardOffersPanel::State StoreDailyRewardOffersPanel::CurrentState()
{
    const DailyRewardsFunctions daily = gamestate()->DailyRewards();
    if (!daily.HasActiveDailyRewards(ServerTime::UtcNow()))
        return State::ForSale;
    return daily.HasRewardAvailable() ? State::Claimable : State::Waiting;
}

void StoreDailyRewardOffersPanel::Setup()
{
    const DailyRewardsFunctions daily = gamestate()->DailyRewards();
    const DateTime now = ServerTime::UtcNow();
    if (daily.IsUpdateRequired(now))
        gamestate()->ExecuteCommand(Commands::AttemptUpdateDailyRewards{});

    m_shownState = CurrentState();
    m_shownDay = now.StartOfDay();
    m_claimPanel->SetActive(m_shownState != State::ForSale);
    for (const Section& section : m_sections)
        section.button->Owner()->SetActive(false);
    if (m_shownState != State::ForSale)
        return ShowActiveOffer(daily.GetActiveOfferData(now).value());

    const std::vector<OfferData> offers = daily.GetAllOffers(now);
    m_parentContainer->SetActive(!offers.empty());
    for (const OfferData& offer : offers)
        ShowSection(offer, true);
}

auto StoreDailyRewardOffersPanel::ShowSection(const OfferData& offer, bool isForSale) -> const Section&
{
    const Section& section = At(m_sections, static_cast<int>(ManagerTypeOf(offer)));
    section.button->Owner()->SetActive(true);
    section.button->SetInteractable(isForSale);
    section.buyMarker->SetActive(isForSale);
    section.hiredMarker->SetActive(!isForSale);
    section.total->SetPrice(offer.TotalReward, {}, {}, kAmountTerm);
    return section;
}

void StoreDailyRewardOffersPanel::ShowActiveOffer(const OfferData& offer)
{
    const bool isAvailable = m_shownState == State::Claimable;
    const bool isFirstClaim = isAvailable && offer.DayIndex <= 0;
    const int daysRemaining = offer.TotalDays - offer.DayIndex - (isAvailable ? 0 : 1);

    m_parentContainer->SetActive(true);
    m_descText->SetText(Localization::Get(ShowSection(offer, false).descriptionLoc));
    m_claimButton->SetInteractable(isAvailable);
    m_daysRemainingText->SetText(Format(Localization::Get("DAILY_GEMS_CLAIM_DAYS_REMAINING"), daysRemaining));
    m_eachDayRewardText->Owner()->SetActive(!isFirstClaim);
    m_gemReward->SetPrice(isFirstClaim ? offer.PurchaseReward : offer.DailyReward, {}, {}, kAmountTerm);
    Analytics::OnDailyGemsViewed(isAvailable, gamestate()->DailyRewards().GetTimeUntilNextReward());
}

// A purchase, a claim and midnight all happen while it shows.
Routine StoreDailyRewardOffersPanel::UpdateTimers()
{
    while (GameServerManager::IsReady()) {
        if (CurrentState() != m_shownState || ServerTime::UtcNow().StartOfDay() != m_shownDay)
            Setup();
        const DailyRewardsFunctions daily = gamestate()->DailyRewards();
        const auto write = [](Ref<TimerText> timer, TimeSpan left, const char* term) {
            timer->Owner()->Parent()->SetActive(left > TimeSpan());
            timer->SetTime(left, {.formatStringForFinalResult = Localization::Get(term)});
        };
        const TimeSpan next = daily.GetTimeUntilNextReward();
        const TimeSpan end = daily.GetTimeRemaining();
        // The last day has no next one.
        write(m_timeLeft, next < end ? next : TimeSpan(), "DAILY_GEMS_NEXT_CLAIM_IN");
        write(m_totalTimeLeft, end, "GENERIC_ENDS_IN");
        co_await Seconds{kSecondsBetweenChecks};
    }
}

void StoreDailyRewardOffersPanel::ClaimPressed()
{
    const std::string pendingRewardId = gamestate()->ExecuteCommand(Commands::GrantDailyReward{});
    const OfferData offer = gamestate()->DailyRewards().GetActiveOfferData(ServerTime::UtcNow()).value_or(OfferData());
    const int daysRemaining = offer.TotalDays - offer.DayIndex;
    Setup();
    if (pendingRewardId.empty())
        return;
    const auto onGranted = [daysRemaining, day = offer.DayIndex,
                            from = m_gemReward->GetTransform()->Position()](const GrantedRewards& rewards) {
        Analytics::ClaimDailyGems(rewards, day, daysRemaining);
        // Alone, they would have been presented with the claim.
        if (rewards.currency.size() > 1)
            HeaderPanelWidget::PresentCurrencyChange(CurrencyType::Premium,
                                                     rewards.currency.ValueOr(CurrencyType::Premium, 0), from, false);
    };
    StartRoutine(GameServerManager::ClaimReward(pendingRewardId, gamestate(), "daily_gems_daily_reward",
                                                std::to_string(daysRemaining), onGranted));
}
