#pragma once

#include "kit/core/Node.h"

#include <optional>

namespace kit {

// The Wichmann-Hill generator that the client has too. Its whole state packs into the seed.
class Random {
public:
    explicit Random(int64_t seed);
    // Every draw reads its seed from this place and leaves the next one there.
    explicit Random(Edit seed);

    int64_t Seed() const;

    // From 0 to just below 1.
    double Fraction();
    // From 0 to count - 1.
    int64_t Below(int64_t count);
    // Both ends included.
    int64_t Between(int64_t min, int64_t max);
    int64_t Between(const Node& minAndMax);
    bool Chance(double probability);
    double Gauss(double mean, double deviation);

    size_t WeightedIndex(const std::vector<int64_t>& weights);
    // From a list of [weight, item] pairs, the item.
    Node Weighted(const Node& pairs);
    // From a list of objects, each with its weight under this key.
    Node Weighted(const Node& items, Text weightKey);

    template<class T>
    T Pick(const std::vector<T>& items)
    {
        return items[Below(std::ssize(items))];
    }

    // Picks one and removes it.
    template<class T>
    T Take(std::vector<T>& items)
    {
        const auto place = items.begin() + Below(std::ssize(items));
        T item = std::move(*place);
        items.erase(place);
        return item;
    }

private:
    int64_t m_seed = 0;
    std::optional<Edit> m_home;
};

// The same on every machine, and never negative.
int64_t SeedFromText(Text);
// From the system's own source, for ids and secrets.
std::string UnguessableText(Text alphabet, int length);
// From now on they can be guessed: a story that is told again must find the same ids.
void DrawTextsFrom(int64_t seed);

} // namespace kit
