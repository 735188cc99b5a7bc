/*
 * Answers what the player owns and can afford, tells listeners when the balance changes, and
 * matches rarities with currencies. Balances are asked of the registry at each call and not kept
 * here. The change report instead compares two bags that the caller supplies, so the earlier one
 * must be copied before the balance moves. Its event is static and thus shared by all instances.
 * The rarity lookups need no instance and read constant tables.
 */
#include "client/rules/economy/CurrencyFunctions.h"

#include "client/rules/core/Registry.h"
#include "engine/core/Engine.h"

namespace GameServer {

namespace {

template<class Rarity>
using CurrencyOf = std::pair<Rarity, CurrencyType>;

// There is no row for LEGENDARY, so that rarity has a token but no exchange currency.
constexpr CurrencyOf<CardRarities> kCardExchanges[] = {
    {CardRarities::ROOKIE, CurrencyType::RookieExchange},
    {CardRarities::PRO, CurrencyType::ProExchange},
    {CardRarities::ALLSTAR, CurrencyType::AllstarExchange},
};

constexpr CurrencyOf<EquipmentRarities> kEquipmentExchanges[] = {
    {EquipmentRarities::ROOKIE, CurrencyType::RookieEquipmentExchange},
    {EquipmentRarities::PRO, CurrencyType::ProEquipmentExchange},
    {EquipmentRarities::ALLSTAR, CurrencyType::AllstarEquipmentExchange},
};

// Read in both directions, so a rarity or a token must not appear twice: the first row would win.
constexpr CurrencyOf<CardRarities> kCardTokens[] = {
    {CardRarities::ROOKIE, CurrencyType::RookieToken},
    {CardRarities::PRO, CurrencyType::ProToken},
    {CardRarities::ALLSTAR, CurrencyType::AllstarToken},
    {CardRarities::LEGENDARY, CurrencyType::LegendaryToken},
};

// `Count` stands for "none", as with BEGINNER in any of these tables, and callers should test for
// it before using the result as a currency.
CurrencyType CurrencyIn(const auto& table, auto wantedRarity)
{
    for (const auto& [rarity, currency] : table)
        if (rarity == wantedRarity)
            return currency;
    return CurrencyType::Count;
}

// Listeners are dropped on a reset and have to subscribe again afterwards.
const StartupHook kReload{StartupHook::Reset, [] { CurrencyFunctions::onCurrencyBalanceChanged.Clear(); }};

} // namespace

CurrencyFunctions CurrencyFunctions::Create(const std::shared_ptr<GameStateData>&)
{
    return {Plugin::GetTeamId()};
}

int64_t CurrencyFunctions::GetBalance(std::string_view currencyKey) const
{
    return Registry::currencies_manager.Call("get_balance", currencyKey).GetLong();
}

CurrencyDict CurrencyFunctions::GetCopyOfBalance() const
{
    return Registry::currencies_core.Call("get_dict").GetCurrency();
}

void CurrencyFunctions::CurrencyBalanceChanged(const CurrencyDict& previousBalance,
                                               const CurrencyDict& newBalance) const
{
    // A currency missing from the earlier bag counts as 0. Going from 100 gems to 70 gems and 5
    // coins gives -30 gems and +5 coins.
    CurrencyDict delta;
    for (const auto& [key, amount] : newBalance)
        if (const int64_t before = previousBalance.ValueOr(key, 0); amount != before)
            delta.Add(key, amount - before);
    if (!delta.empty())
        onCurrencyBalanceChanged(CurrencyChangeId, previousBalance, newBalance, delta);
}

bool CurrencyFunctions::CanAfford(const CurrencyDict& cost) const
{
    // Each entry is compared with the balance on its own, and an empty cost is affordable.
    return std::ranges::all_of(cost, [&](const auto& entry) { return CanAfford(entry); });
}

CurrencyType CurrencyFunctions::GetCurrencyForCardRarity(CardRarities rarity)
{
    return CurrencyIn(kCardExchanges, rarity);
}

CurrencyType CurrencyFunctions::GetCurrencyForEquipmentRarity(EquipmentRarities rarity)
{
    return CurrencyIn(kEquipmentExchanges, rarity);
}

CurrencyType CurrencyFunctions::GetTokenForCardRarity(CardRarities rarity)
{
    return CurrencyIn(kCardTokens, rarity);
}

CardRarities CurrencyFunctions::GetRarityForToken(CurrencyType currency)
{
    // BEGINNER can serve as the answer for "no card token" because it has no row in this table.
    for (const auto& [rarity, token] : kCardTokens)
        if (token == currency)
            return rarity;
    return CardRarities::BEGINNER;
}

} // namespace GameServer
