// The reveal of all that is neither a card nor equipment, and of choices.

#include "client/audio/MenuAudioEvents.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/crates/reveal/PickRewardDisplay.h"
#include "client/ui/crates/reveal/RewardItemWidget.h"
#include "client/ui/crates/reveal/SummaryRewardDisplay.h"
#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "client/ui/progression/pass/SeasonTicketItemWidget.h"
#include "engine/base/Log.h"
#include "engine/core/RectTransform.h"
#include "engine/motion/SeenFirst.h"
#include "engine/ui/CanvasGroup.h"

using namespace GameServer;

namespace {

using CardRewardType = OpenCrateScreen::CardRewardType;
using Sounds = MenuAudioEvents::OpenCrateScreen;

constexpr struct CosmeticKind {
    CardRewardType type;
    std::vector<std::string> GrantedRewards::* ids;
    void (RewardItemWidget::*setup)(const std::string&);
    FMODEventWrapper Sounds::* sound;
} kCosmetics[] = {
    {CardRewardType::HomeRun, &GrantedRewards::homeRuns, &RewardItemWidget::SetupHomeRun, &Sounds::rewardPortrait},
    {CardRewardType::BallTrails, &GrantedRewards::ballTrails, &RewardItemWidget::SetupBallTrail,
     &Sounds::rewardPortrait},
    {CardRewardType::Portrait, &GrantedRewards::portraits, &RewardItemWidget::SetupPortrait, &Sounds::rewardPortrait},
    {CardRewardType::Emote, &GrantedRewards::emotes, &RewardItemWidget::SetupEmote, &Sounds::rewardEmote},
};

constexpr struct CurrencyKind {
    CardRewardType type;
    CurrencyType currency;
} kCurrencies[] = {
    {CardRewardType::Premium, CurrencyType::Premium},
    {CardRewardType::Regular, CurrencyType::Regular},
    {CardRewardType::Energy, CurrencyType::Energy},
    {CardRewardType::Token, CurrencyType::RookieToken},
    {CardRewardType::Token, CurrencyType::ProToken},
    {CardRewardType::Token, CurrencyType::AllstarToken},
    {CardRewardType::Token, CurrencyType::LegendaryToken},
    {CardRewardType::EventToken, CurrencyType::EventToken},
    {CardRewardType::PremiumToken, CurrencyType::PremiumToken},
    {CardRewardType::GenericToken, CurrencyType::GenericToken},
};

// The card tokens that no card could use.
int SurplusTokens(const GrantedRewards& rewards, CurrencyType token)
{
    const auto* surplus = rewards.duplicateCardConversionReward.Find(EnumName(token));
    if (!surplus)
        surplus = rewards.duplicateEquipmentConversionReward.Find(EnumName(token));
    return surplus ? surplus->count : 0;
}

int CountCopies(const auto& items, const auto& conversions, const auto& exchanges)
{
    int count = 0;
    for (const GrantedRewards::ICard& item : items)
        count += item.count + conversions.ValueOr(item.id, {}).count;
    for (const auto& [key, item] : exchanges)
        count += conversions.Contains(item.id) ? item.count : 0;
    return count;
}

} // namespace

// By what will be shown and not by the record's totals, so that the counter ends at 0.
int OpenCrateScreen::CountItems() const
{
    int count = (m_rewards.clubMedals > 0) + (AmountToReveal(CurrencyType::SeasonTicket) > 0);
    for (const CosmeticKind& kind : kCosmetics)
        count += std::ssize(m_rewards.*kind.ids);
    for (const auto& [type, currency] : kCurrencies)
        count += (AmountToReveal(currency) > 0) + SurplusTokens(m_rewards, currency);
    for (const auto* counts : {&m_rewards.bats, &m_rewards.boosts})
        for (const auto& [id, amount] : *counts)
            count += amount;
    for (const Choices* choices : {&m_rewards.batChoiceReward, &m_rewards.cardChoiceReward})
        for (const auto& [pendingId, choice] : *choices)
            count += choice.amount;
    return count + CountCopies(m_rewards.cards, m_rewards.duplicateCardConversionReward, m_rewards.cardExchangeReward) +
           CountCopies(m_rewards.equipment, m_rewards.duplicateEquipmentConversionReward,
                       m_rewards.equipmentExchangeReward);
}

int64_t OpenCrateScreen::AmountToReveal(CurrencyType currency) const
{
    if (currency == CurrencyType::Energy && m_rewardSourceType == Source::QuestReward)
        return 0;
    // The coins that were paid for duplicates come with their cards.
    const int64_t shownLater = currency == CurrencyType::Regular ? m_rewards.GetCurrencyRewardFromDuplicates() : 0;
    return m_rewards.currency.ValueOr(currency, 0) - shownLater;
}

// An item that has no look is counted off and passed over.
bool OpenCrateScreen::TryFill(int items, const Action& fill)
{
    ResetDisplay();
    try {
        fill();
        return true;
    } catch (const LookupError& error) {
        Log::Error(Format("A reward cannot be shown: {0}", error.what()));
        LowerCounter(items);
        return false;
    }
}

Routine OpenCrateScreen::PresentItem(CardRewardType type, int items, Action fill, Action onArrived)
{
    if (!TryFill(items, fill))
        co_return;
    co_await BringIn(type);
    LowerCounter(items);
    onArrived();
    co_await Seconds{0.3f};
    co_await TapAndStep();
}

Routine OpenCrateScreen::PresentClubMedals()
{
    const auto fill = [this] { m_rewardItem->SetupClubMedals(m_rewards.clubMedals); };
    const auto sound = [] { audioEvents()->openCrateScreen.rewardCurrency.Play(); };
    if (m_rewards.clubMedals > 0)
        co_await PresentItem(CardRewardType::ClubMedals, 1, fill, sound);
}

Routine OpenCrateScreen::PresentSeasonTicketCurrency()
{
    const int64_t amount = AmountToReveal(CurrencyType::SeasonTicket);
    const auto fill = [&] { m_rewardItem->SetupSeasonTicketCurrency(amount, true); };
    const auto animate = [this] { m_rewardItem->seasonTicketItem->Animate().Play(); };
    if (amount > 0)
        co_await PresentItem(CardRewardType::SeasonTicket, 1, fill, animate);
}

Routine OpenCrateScreen::PresentCosmetics()
{
    for (const CosmeticKind& kind : kCosmetics) {
        for (const std::string& id : m_rewards.*kind.ids) {
            const auto fill = [&] { std::invoke(kind.setup, *m_rewardItem, id); };
            const auto sound = [&] { (audioEvents()->openCrateScreen.*kind.sound).Play(); };
            co_await PresentItem(kind.type, 1, fill, sound);
        }
    }
}

Routine OpenCrateScreen::PresentCurrencies()
{
    for (const CurrencyKind& kind : kCurrencies) {
        co_await PresentCurrency(kind.type, kind.currency, AmountToReveal(kind.currency));
        co_await PresentSurplusTokens(kind.currency);
    }
}

Routine OpenCrateScreen::PresentCurrency(CardRewardType type, CurrencyType currency, int64_t amount)
{
    const auto fill = [&] { m_rewardItem->SetupCurrency(currency, amount); };
    const auto countUp = [&] {
        m_currencyWidget->Owner()->SetActive(true);
        m_currencyWidget->Initialize(currency);
        m_countUp = m_currencyWidget->StartPresentCurrencyChange(amount, m_rewardItem->GetTransform()->Position());
        audioEvents()->openCrateScreen.rewardCurrency.Play();
    };
    if (amount > 0)
        co_await PresentItem(type, 1, fill, countUp);
}

// They never reached the player's balance, so they fill the exchange bar and no counter.
Routine OpenCrateScreen::PresentSurplusTokens(CurrencyType token)
{
    const int count = SurplusTokens(m_rewards, token);
    if (count < 1 || !TryFill(count, [&] { m_rewardItem->SetupCurrency(token, count); }))
        co_return;
    co_await BringIn(CardRewardType::Token);
    LowerCounter(count);
    audioEvents()->openCrateScreen.rewardCurrency.Play();
    co_await Seconds{0.3f};

    const std::string key(EnumName(token));
    const int rarity = static_cast<int>(CurrencyFunctions::GetRarityForToken(token));
    if (m_rewards.duplicateCardConversionReward.Contains(key))
        co_await PresentCardExchange(key, rarity);
    else
        co_await PresentEquipmentExchange(key, rarity);
    co_await Seconds{0.3f};
}

Routine OpenCrateScreen::PresentBat(std::string batId, int count)
{
    const auto fill = [&] { m_rewardItem->SetupBat(batId, count); };
    const auto sound = [&] { BatDisplay::VisualOf(batId).batUnlockedSoundEvent.Play(); };
    if (count > 0)
        co_await PresentItem(CardRewardType::Bat, count, fill, sound);
}

Routine OpenCrateScreen::PresentBoosts()
{
    const auto sound = [] { audioEvents()->openCrateScreen.rewardCurrency.Play(); };
    for (const auto& boost : m_rewards.boosts) {
        const auto fill = [&] { m_rewardItem->SetupBoost(boost.first, boost.second); };
        co_await PresentItem(CardRewardType::Boost, boost.second, fill, sound);
    }
}

Routine OpenCrateScreen::PresentBatChoice()
{
    for (const auto& [pendingId, choice] : m_rewards.batChoiceReward) {
        std::string batId;
        co_await PresentChoice(CardRewardType::PickBatReward, pendingId, choice, &batId);
        co_await PresentBat(batId, choice.amount);
        m_rewards.bats.FindOrAdd(batId) += choice.amount;
    }
}

Routine OpenCrateScreen::PresentCardChoice()
{
    for (const auto& [pendingId, choice] : m_rewards.cardChoiceReward) {
        // Asked now, because the claim makes the card a found one.
        const bool hadFirst = gamestate()->Cards().IsCardFound(choice.choice1);
        const bool hadSecond = gamestate()->Cards().IsCardFound(choice.choice2);
        GrantedRewards::Card card;
        co_await PresentChoice(CardRewardType::PickCardReward, pendingId, choice, &card.id);
        card.isNew = !(card.id == choice.choice1 ? hadFirst : hadSecond);
        card.count = choice.amount;
        co_await PresentCard(card, nullptr);
        m_rewards.cards.push_back(card);
    }
}

// Ends only when what was picked has been granted.
Routine OpenCrateScreen::PresentChoice(CardRewardType type, std::string pendingId, GrantedRewards::ChoiceReward choice,
                                       std::string* selection)
{
    struct Pick {
        std::string id;
        bool isAccepted = false;
    };
    const auto pick = std::make_shared<Pick>();
    const auto onPick = [pick](const std::string& id, const CommandApi::ClaimPendingReward::Result& result) {
        *pick = {id, result.rewardSource.has_value()};
    };
    const auto setup =
        type == CardRewardType::PickBatReward ? &PickRewardDisplay::SetupBats : &PickRewardDisplay::SetupCards;

    ResetDisplay();
    m_userPromptTransform->Owner()->SetActive(false);
    m_pickRewardDisplay->Owner()->SetActive(true);
    std::invoke(setup, *m_pickRewardDisplay, gamestate(), pendingId, choice.choice1, choice.choice2, choice.amount,
                onPick);
    const Ref<CanvasGroup> options = m_pickRewardDisplay->Owner()->GetOrAddComponent<CanvasGroup>();
    // The hint tells when a tap counts.
    const auto ask = [&](bool isOpen) {
        options->SetTakesTouches(isOpen);
        m_pickHint->SetActive(isOpen);
    };
    ask(false);
    co_await BringIn(type);
    co_await Seconds{SeenFirst::kSeconds};
    ask(true);
    co_await Until([&] { return !pick->id.empty(); });
    ask(false);
    co_await Seconds{PickRewardDisplay::kChoiceSeconds};
    co_await TakeAway();
    co_await WaitForClaim(pendingId, pick->isAccepted);
    m_userPromptTransform->Owner()->SetActive(true);
    *selection = pick->id;
}

Routine OpenCrateScreen::WaitForClaim(std::string pendingId, bool isAccepted)
{
    // The answer may come after another reveal has taken this one's place.
    const auto isGranted = std::make_shared<std::optional<bool>>();
    const auto onGranted = [isGranted, pendingId](const std::optional<GrantedRewards>& rewards) {
        *isGranted = true;
        Analytics::claimPendingReward(pendingId, rewards);
        // The player has picked it himself.
        if (std::optional<GrantedRewards> seen = rewards)
            RewardClaims::ConfirmSeen(*seen);
    };
    if (isAccepted) {
        RewardClaims::AwaitRewards("ClaimPendingChoiceReward", onGranted,
                                   [isGranted] { *isGranted = isGranted->has_value(); });
        co_await Until([&] { return isGranted->has_value(); });
    } else {
        RewardClaims::ShowNetworkError();
    }
    if (isGranted->value_or(false))
        co_return;
    // Under the error dialog nothing more is revealed.
    m_flow.Stop();
    co_await NextFrame{};
}
