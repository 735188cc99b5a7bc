/*
 * Fills one map with the assets of FOR_EACH_TUNING_ASSET, at once or one a frame, and answers the
 * header's typed getters from it. Both ways of loading pass through BeginLoading, where a filled
 * s_assets means that the work was begun before, so the second caller does nothing. The visuals of
 * events stay out of that table and are fetched on first request. Reload empties the store, after
 * which loading can begin again.
 */
#include "client/session/Tuning.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/audio/MenuAudioEvents.h"
#include "client/startup/AssetBundleLoader.h"
#include "engine/assets/Resources.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"

#include <map>

namespace {

enum class Source { Bundles, Resources };

struct Row {
    std::string_view getter;
    std::string_view className;
    Source source;
    std::string_view name;
};

// The row of cards becomes {"cards", "CardTuning", Source::Bundles, "CardTuning"}. TUNING_GETTER
// turns the same word into the string that it looks up, so the two cannot drift apart.
#define TUNING_ROW(getter, Class, source, name) {#getter, #Class, Source::source, name},
constexpr Row kRows[] = {FOR_EACH_TUNING_ASSET(TUNING_ROW)};

struct Assets {
    std::map<std::string_view, Ref<Object>> byGetter;
    // The class name is a literal from the header, so a view will do, but the key comes from a
    // caller and is copied.
    std::map<std::pair<std::string_view, std::string>, Ref<Object>> byClassAndKey;
};

std::optional<Assets> s_assets;

const StartupHook kReload{StartupHook::Reset, &Tuning::Reload};

Ref<Object> FromBundles(std::string_view className, std::string_view name)
{
    const Ref<Object> asset = AssetBundleLoader::Load(name, AssetKind::Named(std::string(className)));
    if (!asset)
        Log::Error(Format("Error loading TUNING for {0} from name '{1}'", className, name));
    return asset;
}

Ref<Object> FromResources(std::string_view className, std::string_view path)
{
    const Ref<Object> asset = Resources::Load(path, AssetKind::Named(std::string(className)));
    if (!asset)
        Log::Error(Format("Error loading TUNING for {0} at path '{1}'", className, path));
    return asset;
}

// False when that has been done before.
bool BeginLoading()
{
    if (s_assets)
        return false;
    s_assets = Assets{.byGetter = {{"menuAudio", CreateAsset<MenuAudioEvents>()},
                                   {"gameplayAudioEvents", CreateAsset<GameplayAudioEvents>()}}};
    return true;
}

void Load(const Row& row)
{
    const auto load = row.source == Source::Bundles ? FromBundles : FromResources;
    // One faulty file must not keep the others from loading.
    Guard([&] { s_assets->byGetter[row.getter] = load(row.className, row.name); });
}

} // namespace

void Tuning::Init()
{
    if (!BeginLoading())
        return;
    for (const Row& row : kRows)
        Load(row);
}

Routine Tuning::InitAcrossFrames()
{
    if (!BeginLoading())
        co_return;
    for (const Row& row : kRows) {
        Load(row);
        co_await NextFrame{};
    }
}

void Tuning::Reload()
{
    s_assets.reset();
}

Ref<Object> Tuning::Loaded(std::string_view getter)
{
    // A getter that is asked too early leaves a null entry here, which Load overwrites when its
    // row comes.
    return s_assets ? s_assets->byGetter[getter] : nullptr;
}

Ref<Object> Tuning::Visual(std::string_view className, const std::string& visualKey)
{
    if (!s_assets)
        return nullptr;
    // The entry stays even if the load fails, so a missing visual is sought and logged once, and
    // is null until Reload.
    const auto [entry, isNew] = s_assets->byClassAndKey.try_emplace({className, visualKey});
    if (isNew)
        entry->second = FromBundles(className, visualKey);
    return entry->second;
}
