#include "kit/core/Game.h"

namespace kit {

Game::Game(Node tuning, Edit team, int64_t realNow)
    : m_tuning(std::move(tuning))
    , m_team(std::move(team))
    , m_realNow(realNow)
{}

std::string Game::TeamId() const
{
    return m_team["_id"].Text();
}

int64_t Game::Now() const
{
    return m_realNow + Data("debugTimeTravelOffset").Int(0);
}

Random Game::Pool(Text name)
{
    const Edit seed = Data("randSeeds")[name];
    if (!seed.Exists())
        seed.Set(SeedFromText(Kit("SeedBase").Text(TeamId()) + std::string(name)));
    return Random(seed);
}

std::string Game::NewId(Text prefix)
{
    return std::string(prefix) + '_' + std::to_string(Kit("LastId").Add(1));
}

} // namespace kit
