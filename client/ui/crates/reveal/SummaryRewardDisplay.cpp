#include "client/ui/crates/reveal/SummaryRewardDisplay.h"

#include "client/ui/crates/reveal/RewardItemWidget.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/StoredTween.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(SummaryRewardDisplay);
REGISTER_CLASS(CardItemCount);

using namespace GameServer;

namespace {

using Cell = SummaryRewardItemWidget;
// Fills a cell.
using Entry = std::function<void(Cell&)>;

constexpr CurrencyType kListedCurrencies[] = {
    CurrencyType::Premium,      CurrencyType::Regular,      CurrencyType::Energy,         CurrencyType::RookieToken,
    CurrencyType::ProToken,     CurrencyType::AllstarToken, CurrencyType::LegendaryToken, CurrencyType::EventToken,
    CurrencyType::PremiumToken, CurrencyType::GenericToken};

std::vector<Entry> ListEntries(const GrantedRewards& rewards, PendingReward::Type source)
{
    std::vector<Entry> entries;
    const auto add = [&](auto setup, auto... values) {
        entries.push_back([=](Cell& cell) { (cell.*setup)(values...); });
    };

    if (rewards.clubMedals > 0)
        add(&Cell::SetupClubMedals, rewards.clubMedals);
    if (const int64_t tickets = rewards.currency.ValueOr(CurrencyType::SeasonTicket, 0); tickets > 0)
        add(&Cell::SetupSeasonTicketCurrency, tickets, false);
    for (const CurrencyType currency : kListedCurrencies) {
        const int64_t amount = rewards.currency.ValueOr(currency, 0);
        if (amount > 0 && (currency != CurrencyType::Energy || source != PendingReward::Type::QuestReward))
            add(&Cell::SetupCurrency, currency, amount);
    }
    for (const std::string& id : rewards.homeRuns)
        add(&Cell::SetupHomeRun, id);
    for (const std::string& id : rewards.ballTrails)
        add(&Cell::SetupBallTrail, id);
    for (const std::string& id : rewards.portraits)
        add(&Cell::SetupPortrait, id);
    for (const std::string& id : rewards.emotes)
        add(&Cell::SetupEmote, id);
    for (const auto& [id, count] : rewards.bats)
        add(&Cell::SetupBat, id, count);
    for (const auto& [id, count] : rewards.boosts)
        add(&Cell::SetupBoost, id, count);
    for (const GrantedRewards::Card& card : rewards.cards)
        add(&Cell::SetupCard, card, std::cref(rewards));
    for (const auto& [id, card] : rewards.cardExchangeReward)
        add(&Cell::SetupCard, card, std::cref(rewards));
    for (const GrantedRewards::Equipment& item : rewards.equipment)
        add(&Cell::SetupEquipment, item, std::cref(rewards));
    for (const auto& [id, item] : rewards.equipmentExchangeReward)
        add(&Cell::SetupEquipment, item, std::cref(rewards));
    return entries;
}

// A few rewards are shown large, to fill the panel.
float ScaleOf(size_t entries)
{
    return entries <= 2 ? 2 : entries <= 4 ? 1.6f : entries <= 6 ? 1.4f : 1;
}

} // namespace

int SummaryRewardDisplay::Setup(const GrantedRewards& rewards, PendingReward::Type source)
{
    const std::vector<Entry> entries = ListEntries(rewards, source);
    const float scale = ScaleOf(entries.size());
    const Ref<RectTransform> grid = m_rewardItems->ItemsParent()->GetRectTransform();
    grid->SetLocalScale({scale, scale, 1});
    grid->SetSize(Axis::Horizontal, m_rewardItems->GetRectTransform()->Size().x / scale);

    int shown = 0;
    m_rewardItems->Populate(entries, [&](const Entry& fill, Ref<SceneObject> cell) {
        try {
            fill(*cell->GetComponent<Cell>());
            ++shown;
        } catch (const LookupError&) {
            // The reveal has reported it.
            cell->SetActive(false);
        }
    });
    return shown;
}

void SummaryRewardDisplay::Show()
{
    Owner()->SetActive(true);
    m_rewardItems->FitPanel();
    Tweens::Scale(GetTransform(), 0, 0.2f).From();
}

void CardItemCount::SetCount(int count)
{
    m_currentCount = count;
    m_countText->SetText(Format("{0}", count));
    if (const Ref<StoredTween> bounce = GetComponent<StoredTween>())
        bounce->Restart();
}
