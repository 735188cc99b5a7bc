#pragma once

#include "kit/core/Node.h"

namespace kit {

// Amounts by key, in the order in which the keys came: a price, the coins of a reward, copies of cards. A sum or
// product that does not fit 64 bits refuses the call: it comes from a count that nobody could pay for.
class Bag {
public:
    struct Entry {
        std::string key;
        int64_t amount = 0;
    };

    Bag() = default;
    Bag(std::initializer_list<Entry>);
    explicit Bag(const Node& amountsByKey);

    // 0 for a key that is not there.
    int64_t operator[](Text key) const;
    int64_t Total() const;
    bool IsEmpty() const { return m_entries.empty(); }

    // Adding 0 makes no entry.
    void Add(Text key, int64_t amount);
    // Removes the key and answers its amount.
    int64_t Take(Text key);
    Bag& operator+=(const Bag&);
    Bag operator*(int64_t factor) const;
    // Each amount to the nearest whole one, halves away from zero.
    Bag Scaled(double factor) const;

    std::vector<Entry>::const_iterator begin() const { return m_entries.begin(); }
    std::vector<Entry>::const_iterator end() const { return m_entries.end(); }
    operator json::value() const;

private:
    std::vector<Entry> m_entries;
};

} // namespace kit
