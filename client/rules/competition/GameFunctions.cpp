/*
 * Holds the game getters that need more than a plain read: those with a fallback for absent
 * tuning, the filter for running experiments, and the player's variants, which come from the
 * registry.
 */
#include "client/rules/competition/GameFunctions.h"

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/BotsTuningData.h"
#include "client/rules/core/tuning/ExperimentsData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "engine/base/Log.h"

namespace GameServer {

namespace {

bool IsRunning(const std::string& key, const Experiment& experiment, DateTime now)
{
    // Reading a date can throw, and catching it here lets one faulty experiment drop out while the
    // others are still considered.
    try {
        // Both ends count as running. An inactive experiment is dismissed before its dates are
        // read, so its faulty dates log nothing.
        return experiment.active && experiment.StartDate() <= now && now <= experiment.EndDate();
    } catch (const Error& error) {
        Log::Warning("The experiment '" + key + "' has a faulty date: " + error.what());
        return false;
    }
}

} // namespace

// Missing tuning is reported as a missing section, so callers meet one kind of error for both.
const GameTuningData& GameFunctions::Game() const
{
    if (!m_tuning)
        ThrowMissingSection(typeid(Section<TuningData>));
    return *m_tuning->game;
}

float GameFunctions::GetBotEmoteCooldown() const
{
    return m_tuning ? m_tuning->bots->EmoteCooldown.value_or(0) : 0;
}

bool GameFunctions::ShowAccountDeleteButton() const
{
    // The section is tested too, so Game() has something to return by the time it is called.
    return m_tuning && m_tuning->game && Game().ShowAccountDeleteButton;
}

int GameFunctions::GetNumAllowedConnectionErrors() const
{
    return m_tuning ? Game().NumAllowedConnectionErrors : 1;
}

vtDictionary<std::string, Experiment> GameFunctions::GetActiveABTests() const
{
    // The clock is read once so that all experiments are judged against the same moment.
    const DateTime now = ServerTime::UtcNow();
    vtDictionary<std::string, Experiment> running;
    for (const auto& [key, experiment] : m_tuning->experiments->Experiments())
        if (IsRunning(key, experiment, now))
            running.Add(key, experiment);
    return running;
}

vtDictionary<std::string, std::string> GameFunctions::GetParticipatingExperiments() const
{
    return Registry::user_manager.Call("get_participating_experiments").GetDictionary<std::string>();
}

} // namespace GameServer
