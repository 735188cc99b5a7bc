#pragma once

#include "client/Prelude.h"
#include "client/common/vtSortedDictionary.h"
#include "client/rules/core/CurrencyType.h"
#include "engine/data/TypeOf.h"

namespace QSDK {
class JSONNode;
}

namespace GameServer {

// A price, a balance or a reward: amounts by the name of their currency. Amounts wrap around instead of overflowing.
class CurrencyDict : public vtSortedDictionary<std::string, int64_t> {
public:
    using vtSortedDictionary::ValueOr;
    using vtSortedDictionary::vtSortedDictionary;

    static CurrencyDict Create(const QSDK::JSONNode&);
    static CurrencyDict Create(std::string_view currencyKey, int64_t amount);

    static bool HasCardPresentation(std::string_view currencyKey);
    // Premium for a text that is neither a name nor a number.
    static CurrencyType GetCurrencyEnum(std::string_view currencyKey);

    int64_t ValueOr(CurrencyType, int64_t fallback) const;
    // Whatever the amount.
    bool HasCurrency(CurrencyType) const;
    bool SufficientFunds(const CurrencyDict& cost) const;
    bool SufficientFunds(std::string_view currencyKey, int64_t cost) const;

    CurrencyDict Clone() const { return *this; }
    [[nodiscard]] CurrencyDict RemoveZeros() const;
    CurrencyDict GetPresentationItems() const;

    // These never leave an amount that they touch below 0. Multiplying is in single precision and cuts toward zero.
    void ChangeCurrency(std::string_view currencyKey, int64_t delta);
    void AddCurrency(const CurrencyDict& change);
    void SubtractCurrency(const CurrencyDict& change);
    void MultiplyCurrency(std::string_view currencyKey, float factor);
    void MultiplyAll(float factor);

    void EnsureMinCurrency(std::string_view currencyKey, int64_t minAmount);
    // In single precision, rounded up.
    void Scale(std::string_view currencyKey, float scale);
    void ScaleAll(float scale);

    // These keep zeros and negative amounts. With a double, halves round to even; a whole divisor of 0 gives zeros.
    CurrencyDict operator+(const CurrencyDict&) const;
    CurrencyDict operator-(const CurrencyDict&) const;
    CurrencyDict operator*(int64_t) const;
    CurrencyDict operator*(double) const;
    CurrencyDict operator/(int64_t) const;
    CurrencyDict operator/(double) const;
    CurrencyDict operator*(int factor) const { return *this * int64_t{factor}; }
    CurrencyDict operator/(int divisor) const { return *this / int64_t{divisor}; }
};

struct CurrencyData {
    CurrencyDict balance;

    // Starts the balance anew, with none of each currency.
    void Create();
    void SetBalance(CurrencyDict newBalance) { balance = std::move(newBalance); }
    void AddToBalance(const CurrencyDict& change) { balance.AddCurrency(change); }
    void SubtractFromBalance(const CurrencyDict& change) { balance.SubtractCurrency(change); }
};
BOOST_DESCRIBE_STRUCT(CurrencyData, (), (balance))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::CurrencyDict>();
