/*
 * Loads the tuning assets through static accessors, once with the shipped content and once with a
 * bare stage. Accessors are empty until Init, or its variant spread over frames, has run, and they
 * give an empty result for an asset that cannot be found. Errors are gathered by the stage and
 * taken out between steps, so each check sees just what was logged since the last one.
 */
#include "client/audio/AudioTuning.h"
#include "client/audio/GameplayAudioEvents.h"
#include "client/audio/MenuAudioEvents.h"
#include "client/session/Tuning.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;

TEST(EditorTuning, TheShippedAssetsLoadOnceAndWithoutAnError)
{
    Stage stage(Stage::Content::Shipped);
    EXPECT_FALSE(Tuning::audioTuning() || Tuning::menuAudio() || Tuning::GetBossHuntVisualTuning<Asset>("dragon"));

    Tuning::Init();
    const auto sounds = Tuning::menuAudio();
    EXPECT_TRUE(Tuning::audioTuning() && sounds && Tuning::gameplayAudioEvents());
    // A second Init must keep the loaded object; the comparison is by identity, so a reload would
    // fail it.
    Tuning::Init();
    EXPECT_EQ(Tuning::menuAudio(), sounds);

    stage.Restart();
    stage.Add<Component>()->StartRoutine(Tuning::InitAcrossFrames());
    // Starting the routine alone must not finish the load; the asset arrives in a later step,
    // within the limit given to RunUntil.
    EXPECT_FALSE(Tuning::audioTuning());
    EXPECT_TRUE(stage.RunUntil([] { return static_cast<bool>(Tuning::audioTuning()); }, 1));
}

TEST(EditorTuning, WhatIsMissingIsLoggedOnceAndStaysEmpty)
{
    Stage stage;
    Tuning::Init();
    EXPECT_FALSE(Tuning::audioTuning());
    EXPECT_THAT(stage.TakeErrors(), Contains("Error loading TUNING for AudioTuning from name 'AudioTuning'"));

    // Two rounds over two getters make four requests but only four messages, two for each getter.
    // The second round therefore logs nothing, and a failed lookup is remembered separately for
    // each kind of tuning.
    for (int time = 0; time < 2; ++time)
        EXPECT_FALSE(Tuning::GetInterfaceThemeVisualTuning<Asset>("snow") ||
                     Tuning::GetSeasonPassVisualTuning<Asset>("snow"));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre("Cannot find asset: snow in asset bundles",
                                                "Error loading TUNING for InterfaceThemeVisualTuning from name 'snow'",
                                                "Cannot find asset: snow in asset bundles",
                                                "Error loading TUNING for SeasonPassVisualTuning from name 'snow'"));
}

} // namespace
