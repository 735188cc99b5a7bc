#include "kit/core/Random.h"

#include "kit/core/Errors.h"

#include <cmath>
#include <numbers>
#include <numeric>
#include <random>

namespace kit {
namespace {

constexpr struct {
    uint64_t multiplier;
    uint64_t modulus;
} kStreams[] = {{171, 30269}, {172, 30307}, {170, 30323}};

std::optional<Random> s_textsOfStory;

} // namespace

Random::Random(int64_t seed)
    : m_seed(seed)
{}

Random::Random(Edit seed)
    : m_home(std::move(seed))
{}

int64_t Random::Seed() const
{
    return m_home ? m_home->Int() : m_seed;
}

double Random::Fraction()
{
    const int64_t seed = Seed();
    uint64_t digits = seed < 0 ? -static_cast<uint64_t>(seed) : seed;
    uint64_t next = 0;
    uint64_t place = 1;
    double sum = 0;
    // Each stream's state, from 1 to its modulus - 1, is one digit of the seed.
    for (const auto [multiplier, modulus] : kStreams) {
        const uint64_t state = (digits % (modulus - 1) + 1) * multiplier % modulus;
        digits /= modulus - 1;
        next += (state - 1) * place;
        place *= modulus - 1;
        sum += static_cast<double>(state) / static_cast<double>(modulus);
    }

    m_seed = static_cast<int64_t>(next);
    if (m_home)
        m_home->Set(m_seed);
    return std::fmod(sum, 1.0);
}

int64_t Random::Below(int64_t count)
{
    if (count <= 0)
        throw Error("There is nothing to draw from");
    return static_cast<int64_t>(Fraction() * static_cast<double>(count));
}

int64_t Random::Between(int64_t min, int64_t max)
{
    return min + Below(max - min + 1);
}

int64_t Random::Between(const Node& minAndMax)
{
    return Between(minAndMax[0].Int(), minAndMax[1].Int());
}

bool Random::Chance(double probability)
{
    return Fraction() < probability;
}

double Random::Gauss(double mean, double deviation)
{
    const double angle = Fraction() * 2 * std::numbers::pi;
    const double radius = std::sqrt(-2 * std::log(1 - Fraction()));
    return mean + radius * std::cos(angle) * deviation;
}

size_t Random::WeightedIndex(const std::vector<int64_t>& weights)
{
    int64_t rest = Below(std::reduce(weights.begin(), weights.end()));
    size_t index = 0;
    while (rest >= weights[index])
        rest -= weights[index++];
    return index;
}

Node Random::Weighted(const Node& items, Text weightKey)
{
    std::vector<int64_t> weights;
    for (const Node& item : items.Children())
        weights.push_back(item[weightKey].Int());
    return items[static_cast<int64_t>(WeightedIndex(weights))];
}

Node Random::Weighted(const Node& pairs)
{
    std::vector<int64_t> weights;
    for (const Node& pair : pairs.Children())
        weights.push_back(pair[0].Int());
    return pairs[static_cast<int64_t>(WeightedIndex(weights))][1];
}

int64_t SeedFromText(Text text)
{
    // FNV-1a, then a mixing step: texts that differ in their last letter must not give neighbouring seeds.
    uint64_t hash = 0xcbf29ce484222325;
    for (const unsigned char letter : text)
        hash = (hash ^ letter) * 0x100000001b3;
    hash = (hash ^ hash >> 32) * 0x9e3779b97f4a7c15;
    return static_cast<int64_t>((hash ^ hash >> 29) >> 1);
}

std::string UnguessableText(Text alphabet, int length)
{
    std::random_device device;
    std::uniform_int_distribution<size_t> letter(0, alphabet.size() - 1);
    std::string text;
    while (std::ssize(text) < length)
        text += alphabet[s_textsOfStory ? s_textsOfStory->Below(std::ssize(alphabet)) : letter(device)];
    return text;
}

void DrawTextsFrom(int64_t seed)
{
    s_textsOfStory.emplace(seed);
}

} // namespace kit
