#pragma once

#include "client/Prelude.h"
#include "client/rules/core/random/GaussianParams.h"
#include "client/rules/core/random/vtRandom.h"
#include "client/rules/core/util/Debug.h"

// Draws from lists. How many numbers each takes from the generator, and in which order, must never change.
namespace RandomExtensions {

template<class T>
struct RandomRange {
    T min{};
    T max{};
};

// Pairs of a weight and an item.
template<class Item>
using Distribution = std::vector<std::pair<int, Item>>;

// Held within the limits.
float Gaussian(vtRandom&, const GaussianParams&);
// 0 for none.
float Gaussian(vtRandom&, const std::shared_ptr<GaussianParams>&);

// `count` different numbers from `first` to `last`, both included, in the order of their drawing.
std::vector<int> Permutation(vtRandom&, int first, int last, int count);
inline std::vector<int> Permutation(vtRandom& random, int last, int count)
{
    return Permutation(random, 1, last, count);
}

template<class Item>
Item TakeAt(std::vector<Item>& items, int index)
{
    Item item = std::move(At(items, index));
    RemoveAt(items, index);
    return item;
}

// This and TakeItem throw an InvalidCommandException for an empty list.
template<class Item>
Item Choice(vtRandom& random, const std::vector<Item>& items)
{
    GameServer::Util::Debug::Assert(!items.empty());
    return items[random.Next(static_cast<int>(items.size()))];
}

template<class Item>
Item TakeItem(vtRandom& random, std::vector<Item>& items)
{
    GameServer::Util::Debug::Assert(!items.empty());
    return TakeAt(items, random.Next(static_cast<int>(items.size())));
}

// No item comes twice.
template<class Item>
std::vector<Item> ChooseN(vtRandom& random, const std::vector<Item>& items, int count)
{
    if (count == 1)
        return std::vector<Item>(1, Choice(random, items));
    std::vector<Item> chosen;
    for (const int number : Permutation(random, static_cast<int>(items.size()), count))
        chosen.push_back(At(items, number - 1));
    return chosen;
}

template<class List>
void Shuffle(vtRandom& random, List& items)
{
    for (int i = 0; i < std::ssize(items); ++i)
        if (const int other = random.Next(0, i + 1); other != i)
            std::iter_swap(std::begin(items) + i, std::begin(items) + other);
}

// `count` items, each drawn from all of them; `drawBelow(total)` supplies the numbers. No weight, no items.
template<class Item>
std::vector<Item> DrawByWeight(const Distribution<Item>& distribution, int count, auto drawBelow)
{
    int total = 0;
    for (const auto& [weight, item] : distribution)
        total += weight;

    std::vector<Item> drawn;
    for (int i = 0; i < count; ++i) {
        int rest = drawBelow(total);
        for (const auto& [weight, item] : distribution) {
            rest -= weight;
            if (rest < 0) {
                drawn.push_back(item);
                break;
            }
        }
    }
    return drawn;
}

template<class Item>
std::vector<Item> DiscretePDF(vtRandom& random, const Distribution<Item>& distribution, int count)
{
    return DrawByWeight(distribution, count, [&](int total) { return random.Next(0, total); });
}

} // namespace RandomExtensions
