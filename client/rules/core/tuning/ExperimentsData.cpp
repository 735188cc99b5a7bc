/*
 * Turns raw JSON entries into experiments on first use and keeps the result; a faulty entry is
 * logged and skipped instead of spoiling the rest.
 */
#include "client/rules/core/tuning/ExperimentsData.h"

#include "engine/base/Log.h"
#include "engine/data/JsonMapping.h"

namespace GameServer {

namespace {

vtDictionary<std::string, Experiment> ReadSoundEntries(const vtDictionary<std::string, Json>& entries)
{
    vtDictionary<std::string, Experiment> sound;
    for (const auto& [id, entry] : entries) {
        try {
            // A null entry is skipped without a warning.
            if (!entry.IsNull())
                sound.Add(id, ReadJson<Experiment>(entry, Dialect::Rules));
        } catch (const FormatError& error) {
            Log::Warning("The experiment '" + id + "' is left out: " + error.what());
        }
    }
    return sound;
}

} // namespace

const vtDictionary<std::string, Experiment>& ExperimentsData::Experiments() const
{
    // An empty result fills the optional too, so it is not converted again.
    if (!m_experimentsCache)
        m_experimentsCache = ReadSoundEntries(experiments);
    return *m_experimentsCache;
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::ExperimentsData>();
