#include "client/audio/AudioSettings.h"
#include "client/audio/FMODEventWrapper.h"
#include "client/common/haptics/HapticPlugin.h"
#include "client/spare/AudioSourceAids.h"
#include "engine/render/Playback.h"
#include "tests/support/Sounds.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using engine::Ref;
using Manager = AudioManagerBehaviour;

constexpr auto kMusic = "event:/Music/Menu";
constexpr auto kCrowd = "event:/SoundEffects/Crowd/Ambience";

TEST(AudioManager, AStageGoesOnPastEveryFaultAndAlwaysEnds)
{
    Stage stage;
    stage.WriteContent("resources/AudioTuning.asset", R"({"class": "AudioTuning",
        "MasterBanks": ["Absent", "Garbled", "Good"], "SecondaryBanks": ["Good", "Rival"]})");
    stage.WriteContent("resources/Garbled.json", "{");
    stage.WriteContent("resources/Good.json", R"({"sounds": {"A": {"length": 1, "parts": [], "events": ["a"]}}})");
    stage.WriteContent("resources/Rival.json", R"({"buses": ["bus:/Music"],
        "sounds": {"B": {"length": 1, "parts": [], "events": ["b", "a"]}}})");
    Tuning::Init();
    // Of the other tunings, which this content lacks.
    stage.TakeErrors();
    Manager::InitializeMasterBank();
    Manager::MuteMusic(true);
    EXPECT_FALSE(Manager::IsMasterBankLoaded);

    stage.Add<Manager>();
    Manager::InitializeMasterBank();
    EXPECT_TRUE(Manager::IsMasterBankLoaded);
    EXPECT_FALSE(Manager::IsSecondaryBanksLoaded);
    EXPECT_THAT(stage.TakeErrors(),
                ElementsAre(HasSubstr("Cannot find asset: Absent"), HasSubstr("Garbled"), HasSubstr("bus:/Music")));
    EXPECT_TRUE(FMODEventWrapper("a").Play().IsPlaying());

    Manager::InitializeSecondaryBanks();
    EXPECT_TRUE(Manager::IsSecondaryBanksLoaded);
    EXPECT_THAT(stage.TakeErrors(),
                ElementsAre(HasSubstr("'a' has two sounds"), HasSubstr("english"), HasSubstr("bus:/Music")));
    EXPECT_THROW(Sounds().GetEvent("b"), platform::audio::NotFoundError);
}

TEST(AudioManager, WithoutItsTuningAStageEndsAllTheSame)
{
    Stage stage;
    stage.Add<Manager>();
    Manager::InitializeSecondaryBanks();

    EXPECT_TRUE(Manager::IsSecondaryBanksLoaded);
    EXPECT_THAT(stage.TakeErrors(), Contains(HasSubstr("AudioTuning")));
}

TEST(AudioManager, MusicIsStoppedAloneAndAForcedStopEndsEverything)
{
    const struct {
        void (*stop)();
        bool fades;
        bool endsTheCrowd;
    } cases[] = {
        {[] { Manager::FadeMusic(5); }, true, false},
        {[] { Manager::StopMusic(); }, false, false},
        {[] { Manager::ForceStop(false); }, true, true},
        {[] { Manager::ForceStop(true); }, false, true},
    };
    for (const auto& [stop, fades, endsTheCrowd] : cases) {
        Stage stage(Stage::Content::Shipped);
        LoadSounds();
        Manager::PlayEventOnce(kMusic);
        Manager::PlayEventOnce(kCrowd);
        stop();
        stage.Run(0.5);
        EXPECT_EQ(Sounds().IsAudible(kMusic), fades);
        stage.Run(0.5);
        EXPECT_FALSE(Sounds().IsAudible(kMusic));
        EXPECT_NE(Sounds().IsAudible(kCrowd), endsTheCrowd);
    }
}

TEST(AudioManager, TheHelpersStartALoopOnceAndStopOnlyLoops)
{
    Stage stage(Stage::Content::Shipped);
    LoadSounds();
    const auto loop = Sounds().GetEvent(kMusic)->CreateInstance();
    const auto tap = Sounds().GetEvent("event:/Interface/ButtonBack")->CreateInstance();

    Manager::PlayEventOnLoop(loop);
    Manager::PlayEventOnLoop(loop);
    Manager::PlayEventOnce(tap);
    EXPECT_THAT(TakePlayedSounds(), SizeIs(2));
    EXPECT_FALSE(Manager::AttemptStopEventOnLoop(tap));
    EXPECT_FALSE(Manager::AttemptStopEventOnLoop(nullptr));
    EXPECT_TRUE(Manager::AttemptStopEventOnLoop(loop));
    EXPECT_FALSE(Manager::AttemptStopEventOnLoop(loop));
}

TEST(AudioSettings, SwitchesWaitForTheBanksThenActAtOnceAndOutlastARebootAndARestart)
{
    Stage stage(Stage::Content::Shipped);
    const auto boot = [&] {
        stage.Add<AudioSettings>();
        stage.Frame(3);
        LoadSounds();
        Manager::PlayEventOnce(kMusic);
        Manager::PlayEventOnce(kCrowd);
        stage.Frame();
    };
    AudioSettings::Music.Set(false);
    boot();
    EXPECT_FALSE(Sounds().IsAudible(kMusic));
    EXPECT_TRUE(Sounds().IsAudible(kCrowd));
    EXPECT_FALSE(Haptic::VibrationSettings::IsEnabled);

    AudioSettings::Music.Set(true);
    AudioSettings::SoundFx.Set(false);
    AudioSettings::Vibration.Set(true);
    const auto expectOnlyMusicAndVibration = [] {
        EXPECT_TRUE(Sounds().IsAudible(kMusic));
        EXPECT_FALSE(Sounds().IsAudible(kCrowd));
        EXPECT_TRUE(Haptic::VibrationSettings::IsEnabled);
    };
    expectOnlyMusicAndVibration();
    Manager::InitializeMasterBank();
    Manager::InitializeSecondaryBanks();
    expectOnlyMusicAndVibration();
    stage.Restart();
    boot();
    expectOnlyMusicAndVibration();
}

TEST(AudioSettings, AnEnforcerAppliesItsOwnSwitchOnce)
{
    Stage stage;
    AudioSettings::Music.Set(false);
    const Ref<AudioSource> music = stage.Add<AudioSource>();
    const Ref<AudioSource> effect = stage.Add<AudioSource>();
    music->Owner()->AddComponent<AudioSettingsEnforcer>()->audioType = AudioSettingsEnforcer::AudioType::Music;
    effect->Owner()->AddComponent<AudioSettingsEnforcer>();
    stage.Add<AudioSettingsEnforcer>();
    stage.Frame();
    AudioSettings::Music.Set(true);
    stage.Frame();

    EXPECT_TRUE(music->mute);
    EXPECT_FALSE(effect->mute);
}

} // namespace
