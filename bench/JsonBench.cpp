#include "engine/base/DateTime.h"
#include "engine/data/JsonMapping.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

enum class Rarity { Rookie, Pro, Allstar, Legendary };
BOOST_DESCRIBE_ENUM(Rarity, Rookie, Pro, Allstar, Legendary)

struct Level {
    int Duplicates = 0;
    float Power = 0;
    std::map<std::string, int64_t> Cost;
};
BOOST_DESCRIBE_STRUCT(Level, (), (Duplicates, Power, Cost))

struct Card {
    std::string Id;
    Rarity Tier = Rarity::Rookie;
    bool Enabled = true;
    DateTime Release;
    TimeSpan Cooldown;
    std::vector<std::pair<int, std::string>> Rewards;
    std::vector<std::shared_ptr<Level>> Levels;
};
BOOST_DESCRIBE_STRUCT(Card, (), (Id, Tier, Enabled, Release, Cooldown, Rewards, Levels))

using Cards = OrderedMap<std::string, std::shared_ptr<Card>>;

Card MakeCard(int number)
{
    Card card{.Id = "card_of_the_season_" + std::to_string(number),
              .Tier = static_cast<Rarity>(number % 4),
              .Release = DateTime::FromUnixSeconds(1.7e9 + number),
              .Cooldown = TimeSpan::FromHours(number % 24),
              .Rewards = {{1, "crate_gold"}, {10, "crate_silver"}}};
    for (int level = 1; level <= 10; ++level) {
        const Level values{level * level, level * 1.25f, {{"Regular", level * 500}, {"XP", level}}};
        card.Levels.push_back(std::make_shared<Level>(values));
    }
    return card;
}

// About 1 MB.
std::string MakeTuningText()
{
    Cards cards;
    for (int number = 0; number < 1250; ++number) {
        const auto card = std::make_shared<Card>(MakeCard(number));
        cards.Add(card->Id, card);
    }
    return WriteJson(cards, Dialect::Rules).ToText();
}

void ParseTuningText(benchmark::State& state)
{
    const std::string text = MakeTuningText();
    for (auto _ : state)
        benchmark::DoNotOptimize(Json::Parse(text));
    state.counters["bytes"] = static_cast<double>(text.size());
}
BENCHMARK(ParseTuningText)->Unit(benchmark::kMillisecond);

void ReadTuningRecords(benchmark::State& state)
{
    const Json tree = Json::Parse(MakeTuningText());
    for (auto _ : state)
        benchmark::DoNotOptimize(ReadJson<Cards>(tree, Dialect::Rules));
    state.SetLabel("goal: no slower than the parse");
}
BENCHMARK(ReadTuningRecords)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace engine
