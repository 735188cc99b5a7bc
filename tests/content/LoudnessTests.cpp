#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "platform/audio/LocalStudio.h"
#include "platform/audio/Mixer.h"
#include "tests/content/Loudness.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace platform::audio {
namespace {

using namespace engine;
using namespace testing;
using engine::Ref;
using Samples = std::vector<float>;
using Paths = std::vector<std::string>;

const Paths kOut{"event:/VO/UmpC/Out", "event:/SoundEffects/Crowd/HitOutHome",
                 "event:/SoundEffects/Ball/BallHitDoorOut"};
const Paths kSingle{"event:/SoundEffects/Crowd/HitSingleHome", "event:/SoundEffects/Ball/BallHitDoorSingle"};
const Paths kDouble{"event:/SoundEffects/Crowd/HitDoubleHome", "event:/SoundEffects/Ball/BallHitDoorDouble"};
const Paths kTriple{"event:/SoundEffects/Crowd/HitTripleHome", "event:/SoundEffects/Ball/BallHitDoorTripple"};
const Paths kHomeRun{"event:/SoundEffects/HRHomeGen", "event:/SoundEffects/Crowd/HRHome",
                     "event:/SoundEffects/Ball/BallHitDoorHR", "event:/SoundEffects/HomerunVFXGen"};

// A minute of a real match: when each ball left the pitcher's hand, and what its hit set off.
const std::pair<double, Paths> kPitches[] = {{3.2, kSingle},   {11.4, kOut}, {18.8, kSingle}, {25, kOut},
                                             {30.5, kHomeRun}, {38.2, kOut}, {43.8, kDouble}, {50.5, kTriple}};

struct LoudnessTest : Test {
    LoudnessTest()
    {
        Studio::Install(std::make_unique<LocalStudio>(mixer));
        for (const char* bank : {"MasterBank", "MenuBank", "MatchBank"})
            Studio::Current().LoadBank(Resources::Find<TextAsset>(bank)->Text(), false);
    }

    void Play(const Paths& paths)
    {
        for (const std::string& path : paths)
            Studio::Current().PlayOneShot(path);
    }

    void ListenUntil(double seconds)
    {
        while (heard.size() < seconds * kSampleRate * kChannels) {
            stage.Frame();
            mixer->WaitUntilPrepared();
            Samples samples(kSampleRate / 60 * kChannels);
            mixer->Mix(samples);
            heard.insert(heard.end(), samples.begin(), samples.end());
        }
    }

    Samples TakeHeard()
    {
        Studio::Current().GetBus("bus:/")->StopAllEvents(StopMode::Immediate);
        stage.Frame();
        Samples end(kSampleRate);
        mixer->Mix(end);
        return std::exchange(heard, {});
    }

    Samples MatchWithout(const char* bus)
    {
        Studio::Current().GetBus(bus)->SetMute(true);
        Play({"event:/Music/Match", "event:/SoundEffects/Crowd/Ambience"});
        for (const auto& [release, outcome] : kPitches) {
            for (int door = 0; door < 8; ++door) {
                ListenUntil(release - 1.8 + door / 15.0);
                Play({"event:/SoundEffects/WallRefreshSingleDoor"});
            }
            ListenUntil(release);
            Play({"event:/SoundEffects/Ball/Pitch"});
            ListenUntil(release + 0.6);
            Play({"event:/SoundEffects/Bat/BatSwing", "event:/SoundEffects/Ball/BallHit"});
            ListenUntil(release + 1.2);
            Play({"event:/SoundEffects/Ball/BallHitDoor"});
            Play(outcome);
        }
        ListenUntil(56);
        Studio::Current().GetBus(bus)->SetMute(false);
        return TakeHeard();
    }

    Stage stage{Stage::Content::Shipped};
    std::shared_ptr<Mixer> mixer = std::make_shared<Mixer>();
    Samples heard;
};

TEST_F(LoudnessTest, AMatchIsAsLoudAsWhatElseAPhonePlaysAndItsMusicStaysBelowTheEffects)
{
    const Samples effects = MatchWithout("bus:/Music");
    const Samples music = MatchWithout("bus:/SoundEffects");
    Samples match(effects.size());
    std::ranges::transform(effects, music, match.begin(), std::plus());

    EXPECT_NEAR(LoudnessOf(match), -19, 1.5);
    EXPECT_NEAR(LoudnessOf(effects), -19.5, 1.5);
    EXPECT_THAT(LoudnessOf(effects) - LoudnessOf(music), AllOf(Ge(6), Le(10)));
}

TEST_F(LoudnessTest, TheBetterAHitTheLouder)
{
    double last = -30;
    for (const Paths& outcome : {kOut, kSingle, kDouble, kTriple, kHomeRun}) {
        Play(outcome);
        ListenUntil(3);
        const double loudness = LoudnessOf(TakeHeard());
        EXPECT_GT(loudness, last + 0.5) << outcome.back();
        last = loudness;
    }
}

} // namespace
} // namespace platform::audio
