/*
 * Implements a bag of amounts by currency name. The methods that change a balance in place mostly
 * stop at 0, while the operators return new bags and let amounts go negative, as differences and
 * prices need. Sums and integer products wrap on overflow, and the rounding differs from one
 * operation to the next.
 */
#include "client/rules/core/CurrencyDict.h"

#include "client/backend_kit/JSONNode.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"

template const engine::Type& engine::TypeOf<GameServer::CurrencyDict>();

namespace GameServer {

namespace {

constexpr std::string_view kShownAsCards[] = {
    "Premium",      "Regular",        "Energy",     "SeasonTicket", "RookieToken",  "ProToken",
    "AllstarToken", "LegendaryToken", "EventToken", "PremiumToken", "GenericToken",
};

// Signed overflow is undefined, so the sum is taken unsigned: the largest value plus 1 gives the
// lowest.
int64_t WrappingSum(int64_t a, int64_t b)
{
    return static_cast<int64_t>(static_cast<uint64_t>(a) + static_cast<uint64_t>(b));
}

int64_t WrappingProduct(int64_t a, int64_t b)
{
    return static_cast<int64_t>(static_cast<uint64_t>(a) * static_cast<uint64_t>(b));
}

// Works on its own copy. The parameter type of `newAmount` picks the arithmetic: int64_t is exact,
// while double can lose digits above 2^53.
CurrencyDict WithEachAmount(CurrencyDict bag, auto newAmount)
{
    for (auto& [key, amount] : bag)
        amount = newAmount(amount);
    return bag;
}

} // namespace

CurrencyDict CurrencyDict::Create(const JSONNode& node)
{
    CurrencyDict bag;
    for (const std::string& key : node.GetKeys())
        bag.Add(key, node[key].GetLong());
    return bag;
}

CurrencyDict CurrencyDict::Create(std::string_view currencyKey, int64_t amount)
{
    return {{std::string(currencyKey), amount}};
}

bool CurrencyDict::HasCardPresentation(std::string_view currencyKey)
{
    return IndexOf(kShownAsCards, currencyKey) >= 0;
}

CurrencyType CurrencyDict::GetCurrencyEnum(std::string_view currencyKey)
{
    // An unknown key reads as Premium, so the result cannot tell the two apart.
    return TryParseEnum<CurrencyType>(currencyKey).value_or(CurrencyType::Premium);
}

int64_t CurrencyDict::ValueOr(CurrencyType type, int64_t fallback) const
{
    // The enumerator's name is the key, so renaming one would miss the amounts stored under the
    // old name.
    return ValueOr(EnumName(type), fallback);
}

bool CurrencyDict::HasCurrency(CurrencyType type) const
{
    return Contains(EnumName(type));
}

// An empty cost can always be paid.
bool CurrencyDict::SufficientFunds(const CurrencyDict& cost) const
{
    return std::ranges::all_of(cost, [this](const auto& price) { return SufficientFunds(price.first, price.second); });
}

bool CurrencyDict::SufficientFunds(std::string_view currencyKey, int64_t cost) const
{
    // A missing currency counts as 0, which still covers a cost of 0.
    return ValueOr(currencyKey, 0) >= cost;
}

CurrencyDict CurrencyDict::RemoveZeros() const
{
    CurrencyDict rest = *this;
    // Negative amounts stay.
    std::erase_if(rest.StoredContainer(), [](const auto& entry) { return entry.second == 0; });
    return rest;
}

CurrencyDict CurrencyDict::GetPresentationItems() const
{
    CurrencyDict shown = RemoveZeros();
    std::erase_if(shown.StoredContainer(), [](const auto& entry) { return !HasCardPresentation(entry.first); });
    return shown;
}

// Adds a missing currency. Taking 50 from 30 leaves 0 and the shortfall of 20 is lost without a
// sign, so callers must check SufficientFunds first where that matters.
void CurrencyDict::ChangeCurrency(std::string_view currencyKey, int64_t delta)
{
    int64_t& amount = FindOrAdd(currencyKey);
    amount = std::max<int64_t>(0, WrappingSum(amount, delta));
}

void CurrencyDict::AddCurrency(const CurrencyDict& change)
{
    for (const auto& [key, amount] : change)
        ChangeCurrency(key, amount);
}

void CurrencyDict::SubtractCurrency(const CurrencyDict& change)
{
    AddCurrency(change * -1);
}

// The currency must be present. The product is cut toward 0, so 7 * 0.5 gives 3. Float holds whole
// numbers exactly only up to 16777216, so larger amounts may shift.
void CurrencyDict::MultiplyCurrency(std::string_view currencyKey, float factor)
{
    int64_t& amount = At(currencyKey);
    amount = std::max<int64_t>(0, RoundTowardZero<int64_t>(static_cast<float>(amount) * factor));
}

void CurrencyDict::MultiplyAll(float factor)
{
    for (const auto& [key, amount] : *this)
        MultiplyCurrency(key, factor);
}

void CurrencyDict::EnsureMinCurrency(std::string_view currencyKey, int64_t minAmount)
{
    int64_t& amount = At(currencyKey);
    amount = std::max(minAmount, amount);
}

// Rounds up where MultiplyCurrency cuts: 7 * 0.5 gives 4. A missing currency is added, and there
// is no floor at 0.
void CurrencyDict::Scale(std::string_view currencyKey, float scale)
{
    int64_t& amount = FindOrAdd(currencyKey);
    amount = RoundUp<int64_t>(static_cast<float>(amount) * scale);
}

void CurrencyDict::ScaleAll(float scale)
{
    for (const auto& [key, amount] : *this)
        Scale(key, scale);
}

// Holds the currencies of both bags, and a result below 0 is kept: 30 plus -50 gives -20.
CurrencyDict CurrencyDict::operator+(const CurrencyDict& other) const
{
    CurrencyDict sum = *this;
    for (const auto& [key, amount] : other)
        sum.Set(key, WrappingSum(ValueOr(key, 0), amount));
    return sum;
}

CurrencyDict CurrencyDict::operator-(const CurrencyDict& other) const
{
    return *this + other * -1;
}

CurrencyDict CurrencyDict::operator*(int64_t factor) const
{
    return WithEachAmount(*this, [=](int64_t amount) { return WrappingProduct(amount, factor); });
}

CurrencyDict CurrencyDict::operator*(double factor) const
{
    // Exact halves go to the even neighbour: 5 * 0.5 gives 2 and 7 * 0.5 gives 4.
    return WithEachAmount(*this, [=](double amount) { return RoundHalfToEven<int64_t>(amount * factor); });
}

CurrencyDict CurrencyDict::operator/(int64_t divisor) const
{
    // Both could trap in a division, and both give what the product gives.
    if (divisor == 0 || divisor == -1)
        return *this * divisor;
    // Integer division drops the fraction, so 7 / 2 gives 3 and -7 / 2 gives -3.
    return WithEachAmount(*this, [=](int64_t amount) { return amount / divisor; });
}

CurrencyDict CurrencyDict::operator/(double divisor) const
{
    return WithEachAmount(*this, [=](double amount) { return RoundHalfToEven<int64_t>(amount / divisor); });
}

// Starts each currency below Count at 0, so that later lookups find a key. Clearing first discards
// earlier balances.
void CurrencyData::Create()
{
    balance.Clear();
    for (CurrencyType type : EnumValues<CurrencyType>()) {
        if (type < CurrencyType::Count)
            balance.Add(EnumName(type), 0);
    }
}

} // namespace GameServer
