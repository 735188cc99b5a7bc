#include "engine/base/Rounding.h"
#include "engine/core/Clock.h"
#include "engine/data/Json.h"
#include "platform/audio/LocalStudio.h"
#include "platform/audio/Mixer.h"
#include "platform/audio/SoundCard.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

#include <cstdlib>

namespace platform::audio {
namespace {

using namespace engine;
using namespace testing;
using engine::Ref;
using Samples = std::vector<float>;

constexpr auto kBank = R"({"buses": ["bus:/", "bus:/Music", "bus:/SoundEffects"], "sounds": {
    "Tune": {"bus": "bus:/Music", "length": 1, "loops": true, "fade": 0.5, "parts": [["Organ", -24, "C4:1~1"]],
             "events": ["event:/Tune"]},
    "March": {"length": 2, "loops": true, "opening": 1, "parts": [["Organ", -24, "C4 E4"]], "events": ["event:/March"]},
    "Hush": {"length": 1, "loops": true, "fade": 0.5, "ducks": {"bus:/Music": -20}, "parts": [],
             "events": ["snapshot:/Hush"]},
    "Horn": {"length": 1, "parameter": "Step", "semitones": [0, 12], "parts": [["Clarinet", -20, "G4"]],
             "events": ["event:/Horn"]},
    "Bell": {"length": 1, "semitones": [0, 7], "parts": [["Harp", -20, "C4"]], "takes": [[["Harp", -20, "E4"]]],
             "events": ["event:/Bell"]}}})";

float PeakOf(const Samples& samples)
{
    return std::abs(std::ranges::max(samples, {}, [](float sample) { return std::abs(sample); }));
}

struct OutputTest : Test {
    OutputTest()
    {
        Studio::Install(std::make_unique<LocalStudio>(mixer));
        Studio::Current().LoadBank(kBank, true);
        mixer->WaitUntilPrepared();
    }

    static Ref<EventInstance> Play(std::string_view path, float step = 0)
    {
        const Ref<EventInstance> instance = Studio::Current().GetEvent(path)->CreateInstance();
        instance->SetParameter("Step", step);
        instance->Start();
        return instance;
    }

    Samples Listen(double seconds)
    {
        Samples samples(RoundHalfUp(seconds * kSampleRate) * kChannels);
        mixer->Mix(samples);
        return samples;
    }

    Samples ListenAndStop(double seconds)
    {
        const Samples samples = Listen(seconds);
        Studio::Current().GetBus("bus:/")->StopAllEvents(StopMode::Immediate);
        Listen(0.02);
        return samples;
    }

    Samples Alone(std::string_view path, float step = 0)
    {
        Play(path, step);
        return ListenAndStop(0.5);
    }

    Stage stage;
    std::shared_ptr<Mixer> mixer = std::make_shared<Mixer>();
};

TEST_F(OutputTest, MutingABusSilencesThatBusAlone)
{
    const Samples tune = Alone("event:/Tune");
    const Samples horn = Alone("event:/Horn");
    ASSERT_GT(std::min(PeakOf(tune), PeakOf(horn)), 0.05);

    const std::pair<const char*, Samples> cases[] = {
        {"bus:/Music", horn}, {"bus:/SoundEffects", tune}, {"bus:/", Samples(tune.size())}};
    for (const auto& [bus, left] : cases) {
        Studio::Current().GetBus(bus)->SetMute(true);
        Play("event:/Tune");
        Play("event:/Horn");
        EXPECT_TRUE(ListenAndStop(0.5) == left) << bus;
        Studio::Current().GetBus(bus)->SetMute(false);
    }
}

TEST_F(OutputTest, MutedMusicPlaysOnUnheardAndSuspendedMusicKeepsItsPlace)
{
    const Ref<Bus> music = Studio::Current().GetBus("bus:/Music");
    Play("event:/Tune");
    const Samples firstHalf = Listen(0.5);
    const Samples secondHalf = Listen(0.5);

    music->SetMute(true);
    Listen(0.02);
    EXPECT_EQ(PeakOf(Listen(0.46)), 0);
    music->SetMute(false);
    Listen(0.02);
    EXPECT_TRUE(Listen(0.5) == secondHalf);

    Studio::Current().SuspendMixer();
    Studio::Current().SuspendMixer();
    EXPECT_EQ(PeakOf(Listen(0.3)), 0);
    Studio::Current().ResumeMixer();
    EXPECT_TRUE(Listen(0.5) == firstHalf);

    Engine::Current().SetPaused(true);
    stage.Frame();
    EXPECT_EQ(PeakOf(Listen(0.3)), 0);
    Engine::Current().SetPaused(false);
    stage.Frame();
    EXPECT_TRUE(Listen(0.5) == secondHalf);
}

TEST_F(OutputTest, ASnapshotLowersItsBusAloneAndGentlyUntilItIsStopped)
{
    const Samples horn = Alone("event:/Horn");
    const Ref<EventInstance> tune = Play("event:/Tune");
    const float full = PeakOf(Listen(1));

    const Ref<EventInstance> hush = Play("snapshot:/Hush");
    Listen(0.05);
    EXPECT_GT(PeakOf(Listen(0.95)), full / 2);
    EXPECT_NEAR(PeakOf(Listen(1)), full / 10, 1e-5);
    tune->Stop(StopMode::Immediate);
    Listen(0.02);
    Play("event:/Horn");
    EXPECT_TRUE(Listen(0.5) == horn);
    Listen(0.5);
    tune->Start();
    EXPECT_NEAR(PeakOf(Listen(1)), full / 10, 1e-5);

    hush->Stop(StopMode::Immediate);
    stage.Frame();
    Listen(1);
    EXPECT_EQ(PeakOf(Listen(1)), full);
}

TEST_F(OutputTest, AOneShotEndsARestartDoesNotDoubleAndASoftStopTakesItsFade)
{
    Play("event:/Horn");
    Listen(1);
    EXPECT_EQ(PeakOf(Listen(0.1)), 0);

    const Ref<EventInstance> tune = Play("event:/Tune");
    Listen(0.02);
    const Samples beginning = Listen(0.3);
    tune->Start();
    Listen(0.02);
    EXPECT_TRUE(Listen(0.3) == beginning);

    tune->Stop(StopMode::AllowFadeout);
    const float early = PeakOf(Listen(0.4));
    EXPECT_THAT(PeakOf(Listen(0.11)), AllOf(Gt(0), Lt(early / 3)));
    EXPECT_EQ(PeakOf(Listen(0.1)), 0);
}

TEST_F(OutputTest, TheOpeningOfALoopIsPlayedOnce)
{
    Play("event:/March");
    const Samples opening = Listen(1);
    const Samples round = Listen(1);
    EXPECT_FALSE(round == opening);
    EXPECT_TRUE(Listen(1) == round);
}

TEST_F(OutputTest, AParameterChoosesThePitchWithinItsRange)
{
    const Samples low = Alone("event:/Horn", 0);
    const Samples high = Alone("event:/Horn", 1);
    EXPECT_FALSE(low == high);
    EXPECT_TRUE(Alone("event:/Horn", -3) == low);
    EXPECT_TRUE(Alone("event:/Horn", 9) == high);
}

TEST_F(OutputTest, PitchesAndTakesThatNoParameterChoosesTakeTurns)
{
    std::vector<Samples> heard;
    for (int i = 0; i < 4; ++i) {
        heard.push_back(Alone("event:/Bell"));
        EXPECT_TRUE(Alone("event:/Bell") == heard.back()) << "in the same moment";
        stage.Frame();
    }
    EXPECT_FALSE(heard[0] == heard[1] || heard[1] == heard[2] || heard[2] == heard[0]);
    EXPECT_TRUE(heard[3] == heard[0]);
}

TEST_F(OutputTest, ASoundThatIsStartedOftenInOneMomentIsHeardOnce)
{
    const Samples once = Alone("event:/Horn");
    Play("event:/Horn")->Stop(StopMode::Immediate);
    for (int i = 0; i < 5; ++i)
        Play("event:/Horn");
    const Samples often = Listen(0.5);

    // The stopped one takes the first moments to go.
    EXPECT_TRUE(std::ranges::equal(std::span(often).last(kSampleRate / 2), std::span(once).last(kSampleRate / 2)));
}

TEST_F(OutputTest, ManySoundsAtOnceStayInRange)
{
    for (int i = 0; i < 20; ++i) {
        Play("event:/Horn");
        Listen(1.0 / kSampleRate);
    }
    EXPECT_THAT(PeakOf(Listen(0.5)), AllOf(Gt(0.9), Le(1)));
}

TEST(Synthesizer, NothingOfOneSoundRingsOnInTheNext)
{
    Synthesizer synthesizer;
    synthesizer.Render(Score::Parse(Json::Parse(R"({"length": 0.3, "parts": [["Harp", -20, "C4+G4:0.3~9"]]})")));
    const Recording next =
        synthesizer.Render(Score::Parse(Json::Parse(R"({"length": 2, "parts": [["Applause", -20, "r C3"]]})")));

    EXPECT_EQ(std::ranges::max(std::span(next).first(kSampleRate * kChannels)), 0);
}

TEST(Output, ACardCanBeClosedWhileItsSoundsAreStillBeingRendered)
{
    setenv("SDL_AUDIODRIVER", "dummy", true);
    Stage stage;
    std::unique_ptr<SoundCard> card = SoundCard::Open();
    ASSERT_TRUE(card);
    Studio::Current().LoadBank(kBank, true);
    const Ref<EventInstance> tune = OutputTest::Play("event:/Tune");
    stage.Frame();

    card.reset();
    tune->Start();
    stage.Frame();
    EXPECT_EQ(tune->State(), PlaybackState::Playing);
    EXPECT_THAT(stage.LogEntries(), IsEmpty());
}

TEST(Output, WithoutACardOrAFontTheGameSaysSoOnceAndSoundsStillTakeTheirTime)
{
    const std::function<void()> breakdowns[] = {
        [] {
            setenv("SDL_AUDIODRIVER", "absent", true);
            EXPECT_FALSE(SoundCard::Open());
        },
        [] {
            const auto mixer = std::make_shared<Mixer>("absent.sf2");
            Studio::Install(std::make_unique<LocalStudio>(mixer));
            Studio::Current().LoadBank(kBank, true);
            mixer->WaitUntilPrepared();
        },
    };
    for (const auto& breakDown : breakdowns) {
        Stage stage;
        breakDown();
        Studio::Current().LoadBank(kBank, true);
        Clock::SetTimeScale(0);
        const Ref<EventInstance> horn = OutputTest::Play("event:/Horn");
        stage.Frame(59);
        EXPECT_EQ(horn->State(), PlaybackState::Playing);
        stage.Frame();
        EXPECT_EQ(horn->State(), PlaybackState::Stopped);
        EXPECT_THAT(stage.LogEntries(), ElementsAre(testing::Field(&LogEntry::text, HasSubstr("the game is silent"))));
    }
}

} // namespace
} // namespace platform::audio
