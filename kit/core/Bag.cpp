#include "kit/core/Bag.h"

#include "kit/core/Errors.h"

#include <algorithm>
#include <cmath>

namespace kit {
namespace {

constexpr Text kTooLarge = "The amount is too large";

} // namespace

Bag::Bag(std::initializer_list<Entry> entries)
{
    for (const auto& [key, amount] : entries)
        Add(key, amount);
}

Bag::Bag(const Node& amountsByKey)
{
    for (const std::string& key : amountsByKey.Keys())
        Add(key, amountsByKey[key].Int());
}

int64_t Bag::operator[](Text key) const
{
    const auto entry = std::ranges::find(m_entries, key, &Entry::key);
    return entry == m_entries.end() ? 0 : entry->amount;
}

int64_t Bag::Total() const
{
    int64_t total = 0;
    for (const Entry& entry : m_entries)
        Require(!__builtin_add_overflow(total, entry.amount, &total), kTooLarge);
    return total;
}

void Bag::Add(Text key, int64_t amount)
{
    if (amount == 0)
        return;
    const auto entry = std::ranges::find(m_entries, key, &Entry::key);
    if (entry == m_entries.end())
        m_entries.push_back({std::string(key), amount});
    else
        Require(!__builtin_add_overflow(entry->amount, amount, &entry->amount), kTooLarge);
}

int64_t Bag::Take(Text key)
{
    const auto entry = std::ranges::find(m_entries, key, &Entry::key);
    if (entry == m_entries.end())
        return 0;
    const int64_t amount = entry->amount;
    m_entries.erase(entry);
    return amount;
}

Bag& Bag::operator+=(const Bag& other)
{
    for (const auto& [key, amount] : other)
        Add(key, amount);
    return *this;
}

Bag Bag::operator*(int64_t factor) const
{
    Bag product;
    for (auto [key, amount] : m_entries) {
        Require(!__builtin_mul_overflow(amount, factor, &amount), kTooLarge);
        product.Add(key, amount);
    }
    return product;
}

Bag Bag::Scaled(double factor) const
{
    Bag scaled;
    for (const auto& [key, amount] : m_entries)
        scaled.Add(key, ToInt(std::round(static_cast<double>(amount) * factor)));
    return scaled;
}

Bag::operator json::value() const
{
    json::object object;
    for (const auto& [key, amount] : m_entries)
        object[key] = amount;
    return object;
}

} // namespace kit
