#pragma once

#include "client/Prelude.h"
#include "client/session/GameServerManager.h"

// In the order of loading: the getter, the class, where the asset comes from, and its name or path there.
// clang-format off
#define FOR_EACH_TUNING_ASSET(X) \
    X(cards, CardTuning, Bundles, "CardTuning") \
    X(worlds, WorldTuning, Bundles, "WorldTuning") \
    X(gameModes, GameModeTuning, Bundles, "GameModeTuning") \
    X(uiVisual, UIVisualTuning, Resources, "Tuning/UIVisualTuning") \
    X(tutorial, TutorialTuning, Resources, "Tuning/TutorialTuning") \
    X(callouts, CalloutTuning, Resources, "Tuning/CalloutTuning") \
    X(crateVisual, CrateVisualTuning, Bundles, "CrateVisualTuning") \
    X(leagueVisual, LeagueVisualTuning, Bundles, "LeagueVisualTuning") \
    X(clubLeagueVisual, LeagueVisualTuning, Bundles, "ClubLeagueVisualTuning") \
    X(storeVisual, StoreVisualTuning, Bundles, "StoreVisualTuning") \
    X(batVisual, BatVisualTuning, Bundles, "BatVisualTuning") \
    X(practiceMode, PracticeModeTuning, Resources, "Tuning/PracticeModeTuning") \
    X(achievementsVisual, AchievementsVisualTuning, Resources, "Tuning/AchievementsVisualTuning") \
    X(attributeVisual, AttributeVisualTuning, Bundles, "AttributeVisualTuning") \
    X(logoDesign, LogoDesignTuning, Bundles, "LogoDesignTuning") \
    X(eliminationTournament, EliminationTournamentTuning, Bundles, "EliminationTournamentTuning") \
    X(batTournament, BatTournamentTuning, Bundles, "BatTournamentTuning") \
    X(loadingScreens, LoadingScreenTuning, Resources, "Tuning/LoadingScreens/LoadingScreenTuning") \
    X(emoteVisual, EmoteVisualTuning, Bundles, "EmoteVisualTuning") \
    X(portraitFrameVisual, PortraitFrameVisualTuning, Bundles, "PortraitFrameVisualTuning") \
    X(botDataTuning, BotDataTuning, Resources, "Tuning/BotDataTuning") \
    X(countryVisualTuning, CountryVisualTuning, Bundles, "CountryVisualTuning") \
    X(pennantVisualTuning, PennantVisualTuning, Bundles, "PennantVisualTuning") \
    X(homeRunEffectTuning, HomeRunEffectTuning, Bundles, "HomeRunEffectTuning") \
    X(ballTrailEffectTuning, BallTrailEffectTuning, Bundles, "BallTrailEffectTuning") \
    X(audioTuning, AudioTuning, Bundles, "AudioTuning") \
    X(equipmentTuning, EquipmentTuning, Bundles, "EquipmentTuning") \
    X(boostTuning, BoostTuning, Bundles, "BoostTuning")
// clang-format on

// Templates, so that only the callers of a getter need the header of its asset.
#define TUNING_GETTER(getter, Class, ...)                                                                              \
    template<class T = class Class>                                                                                    \
    static Ref<T> getter()                                                                                             \
    {                                                                                                                  \
        return Loaded(#getter).template As<T>();                                                                       \
    }

#define VISUAL_TUNING_GETTER(Getter, Class)                                                                            \
    template<class T = class Class>                                                                                    \
    static Ref<T> Getter(const std::string& visualKey)                                                                 \
    {                                                                                                                  \
        return Visual(#Class, visualKey).template As<T>();                                                             \
    }

// What designers author in the client, as against the rules' tuning from the backend: Tuning::cards(). It is loaded
// once a run. Every getter is empty before that, and for an asset that is missing, which is logged once.
class Tuning {
public:
    static void Init();
    // The same, with one asset in each frame.
    static Routine InitAcrossFrames();
    // Nothing here follows the player's state.
    static void ApplyOverrides(const std::shared_ptr<GameServerManager::GameStateApi>&) {}
    static void Reload();

    FOR_EACH_TUNING_ASSET(TUNING_GETTER)

    // These two are made, not loaded.
    TUNING_GETTER(menuAudio, MenuAudioEvents)
    TUNING_GETTER(gameplayAudioEvents, GameplayAudioEvents)

    // The look of one event. Each is loaded from the bundles when it is first asked for.
    VISUAL_TUNING_GETTER(GetBossHuntVisualTuning, BossHuntTuning)
    VISUAL_TUNING_GETTER(GetSeasonTournamentVisualTuning, SeasonTournamentTuning)
    VISUAL_TUNING_GETTER(GetSeasonPassVisualTuning, SeasonPassVisualTuning)
    VISUAL_TUNING_GETTER(GetInterfaceThemeVisualTuning, InterfaceThemeVisualTuning)

private:
    static Ref<Object> Loaded(std::string_view getter);
    static Ref<Object> Visual(std::string_view className, const std::string& visualKey);
};

#undef TUNING_GETTER
#undef VISUAL_TUNING_GETTER
