#pragma once

#include "client/Prelude.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/economy/CardRarities.h"
#include "engine/base/Event.h"

namespace GameServer {

struct GameStateData;

// The player's balance, and the currencies that belong to each rarity.
class CurrencyFunctions {
public:
    // The change id, the balance before, the balance after, and the amounts by which they differ.
    static inline Event<const std::string&, const CurrencyDict&, const CurrencyDict&, const CurrencyDict&>
        onCurrencyBalanceChanged;

    // The id of the team whose balance this is.
    std::string CurrencyChangeId;

    static CurrencyFunctions Create(const std::shared_ptr<GameStateData>&);

    int64_t GetBalance(std::string_view currencyKey) const;
    CurrencyDict GetCopyOfBalance() const;
    // Raises the event unless nothing changed. A currency that the new balance lacks is not looked at.
    void CurrencyBalanceChanged(const CurrencyDict& previousBalance, const CurrencyDict& newBalance) const;

    bool CanAfford(const CurrencyDict& cost) const;
    bool CanAfford(std::string_view currencyKey, int64_t cost) const { return GetBalance(currencyKey) >= cost; }
    bool CanAfford(CurrencyType currency, int64_t cost) const { return CanAfford(EnumName(currency), cost); }

    template<class Currency, class Amount>
    bool CanAfford(const std::pair<Currency, Amount>& cost) const
    {
        return CanAfford(cost.first, cost.second);
    }

    // CurrencyType::Count for a rarity that has none.
    static CurrencyType GetCurrencyForCardRarity(CardRarities);
    static CurrencyType GetCurrencyForEquipmentRarity(EquipmentRarities);
    static CurrencyType GetTokenForCardRarity(CardRarities);
    // BEGINNER for a currency that is no card token.
    static CardRarities GetRarityForToken(CurrencyType);
};

} // namespace GameServer
