/*
 * Builds the rules' tuning document by document: each JSON root gets its part of "overrides"
 * merged over it and is then read into a fresh TuningData. Only the finished whole is returned,
 * and any error on the way leaves as an exception.
 */
#include "client/session/TuningLoader.h"

#include "client/backend_kit/JSONNode.h"
#include "client/session/GameSettings.h"
#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/data/Json.h"

using namespace GameServer;

namespace {

const StartupHook kReload{StartupHook::Reset, &TuningLoader::Reload};

// Null when the kit has none of that name.
Json Root(std::string_view name)
{
    const JSONNode root = JSONNode::GetJSONTuningRoot(std::string(name));
    return root.IsValid() ? root.ToJson() : Json();
}

Json Document(std::string_view name, const Json& overrides)
{
    try {
        Json document = Root(name);
        TuningLoader::ApplyOverrides(document, overrides, name);
        return document;
    } catch (const FormatError& error) {
        throw FormatError(Format("{0}: Its overrides do not fit: {1}", name, error.what()));
    }
}

} // namespace

std::string TuningLoader::tuningPath;

std::shared_ptr<const TuningData> TuningLoader::LoadAllTuningData()
{
    const Json overrides = Root("overrides");
    // Having no overrides at all is fine, but a root of another kind stops the load before any
    // document is read.
    if (!overrides.IsNull() && !overrides.IsObject())
        throw FormatError("overrides: Expected an object.");

    const auto tuning = std::make_shared<TuningData>();
    for (const std::string_view name : TuningData::DocumentNames()) {
        Log::Info(Format(">>> LoadAllTuningData: server_tuning/{0}", name));
        tuning->ReadDocument(name, Document(name, overrides));
    }
    // This comes after the last document, so a load that throws has not touched the settings.
    GameSettings::OverrideSettings(*tuning->game);
    return tuning;
}

void TuningLoader::ApplyOverrides(Json& baseTuning, const Json& override_section)
{
    if (!baseTuning.IsObject())
        baseTuning.ThrowExpected("an object");
    for (const auto& [key, value] : override_section.Members()) {
        // With {"a": {"x": 1, "y": 2}} as the base, {"a": {"x": 5}} changes x and keeps y, while
        // {"a": 7} replaces the whole object. A key that the base lacks is added.
        if (Json* child = baseTuning.Find(key); child && value.IsObject())
            ApplyOverrides(*child, value);
        else
            baseTuning.Set(key, value);
    }
}

void TuningLoader::ApplyOverrides(Json& baseTuning, const Json& override_tuning, std::string_view section)
{
    if (const Json* override_section = override_tuning.Find(section))
        ApplyOverrides(baseTuning, *override_section);
}

void TuningLoader::Reload()
{
    tuningPath.clear();
}
