#include "client/audio/GameplayAudioEvents.h"
#include "client/audio/MenuAudioEvents.h"
#include "engine/data/JsonMapping.h"
#include "tests/support/Sounds.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

#include <set>

namespace {

using namespace testing;
using engine::Ref;

constexpr auto kBank = R"({"lines": {"VO_Hello": [3, 2]}, "sounds": {
    "Tap": {"length": 0.5, "parts": [], "events": ["event:/Tap", "snapshot:/Quiet"]},
    "Tune": {"length": 4, "loops": true, "fade": 1, "parts": [], "events": ["event:/Tune"]}}})";

std::set<std::string> TakePlayedKeys()
{
    std::set<std::string> keys;
    for (const auto& played : Sounds().TakePlayed())
        keys.insert(played.key);
    return keys;
}

struct WrapperTest : Test {
    WrapperTest() { Sounds().LoadBank(kBank, true); }

    Stage stage;
};

TEST_F(WrapperTest, OneShotsOverlapAndAStopConcernsTheLatest)
{
    FMODEventWrapper tap = "event:/Tap";
    tap.Stop();
    EXPECT_FALSE(tap.IsPlaying());

    tap.Play().Play().Stop();
    EXPECT_TRUE(tap.IsPlaying());
    stage.Frame();
    EXPECT_FALSE(tap.IsPlaying());
    EXPECT_TRUE(Sounds().IsAudible("event:/Tap"));
    stage.Run(0.5);
    EXPECT_EQ(Sounds().HeldCount(), 0);
}

TEST_F(WrapperTest, MusicAndSnapshotsRestartOneInstanceWhichKeepsItsKey)
{
    for (const char* path : {"event:/Tune", "snapshot:/Quiet"}) {
        FMODEventWrapper sound(path, "VO_Hello_01");
        sound.Play().Key = "VO_Hello_02";
        sound.PlayWithParam("Step", 3);
        const auto played = Sounds().TakePlayed();
        ASSERT_THAT(played, SizeIs(2));
        EXPECT_EQ(played[1].key, "VO_Hello_01");
        EXPECT_EQ(played[1].parameters.At("Step"), 3);

        sound.Stop();
        stage.Frame();
        EXPECT_EQ(Sounds().HeldCount(), 0) << path;
    }
}

TEST_F(WrapperTest, ItPlaysThroughItsFadeAndStandsStillWhileSuspended)
{
    auto tune =
        ReadJson<FMODEventWrapper>(Json::Parse(R"({"Event": "event:/Tune", "AllowFadeout": true})"), Dialect::Authored);
    tune.Play();
    stage.Run(10);
    tune.Stop();
    AudioManagerBehaviour::Suspend();
    stage.Run(5);
    AudioManagerBehaviour::Resume();
    stage.Run(0.9);
    EXPECT_TRUE(tune.IsPlaying());
    stage.Run(0.1);
    EXPECT_FALSE(tune.IsPlaying());
}

TEST_F(WrapperTest, AnUnknownEventIsLoggedAtEachPlayUntilItsBankComes)
{
    FMODEventWrapper late = "event:/Late";
    EXPECT_FALSE(late.Play().Play().IsPlaying());
    EXPECT_FALSE(FMODEventWrapper().Play().IsPlaying());
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("event:/Late"), HasSubstr("event:/Late")));

    Sounds().LoadBank(R"({"sounds": {"Late": {"length": 1, "parts": [], "events": ["event:/Late"]}}})", false);
    EXPECT_TRUE(late.Play().IsPlaying());
}

TEST_F(WrapperTest, AVoiceLineTakesItsTimeAndIsFreedAlsoAfterItsWrapperIsGone)
{
    for (int i = 0; i < 100; ++i)
        FMODEventWrapper("event:/Tap", "VO_Hello_03").Play();
    stage.Run(1.9);
    EXPECT_TRUE(Sounds().IsAudible("event:/Tap"));
    stage.Run(0.1);
    EXPECT_EQ(Sounds().HeldCount(), 0);
    EXPECT_THAT(TakePlayedKeys(), ElementsAre("VO_Hello_03"));

    FMODEventWrapper("event:/Tap", "VO_Hello_04").Play();
    FMODEventWrapper("event:/Tap", "hello.wav").Play();
    EXPECT_THAT(TakePlayedKeys(), ElementsAre(""));
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("key with file type extension")));
}

TEST_F(WrapperTest, ACopyKeepsTheKeysButNotTheInstanceAndAMoveKeepsBoth)
{
    FMODRandomProgrammerEventWrapper hello("event:/Tap", "VO_Hello", 3);
    FMODEventWrapper copy = hello.Play();
    EXPECT_FALSE(copy.IsPlaying());
    for (int i = 0; i < 40; ++i)
        copy.PlayWithParam("Step", 1).Stop();
    EXPECT_THAT(TakePlayedKeys(), ElementsAre("VO_Hello_01", "VO_Hello_02", "VO_Hello_03"));

    const FMODEventWrapper moved = std::move(hello);
    stage.Frame();
    EXPECT_TRUE(moved.IsPlaying());
}

struct TablesTest : Test {
    TablesTest()
    {
        LoadSounds();
        menu = Tuning::menuAudio();
        gameplay = Tuning::gameplayAudioEvents();
    }

    Stage stage{Stage::Content::Shipped};
    Ref<MenuAudioEvents> menu;
    Ref<GameplayAudioEvents> gameplay;
};

TEST_F(TablesTest, BackInTheMenusTheCrateFallsSilentAndTheMusicIsNotRestarted)
{
    menu->CheckAndStartMenuMusic();
    menu->openCrateScreen.packopenLoop.Play();
    menu->openCrateScreen.packopenSnapshot.Play();
    stage.Run(100);
    EXPECT_THAT(TakePlayedSounds(), Contains("event:/Music/Menu"));
    ASSERT_TRUE(menu->openCrateScreen.packopenLoop.IsPlaying());

    menu->CheckAndStartMenuMusic();
    stage.Frame();
    EXPECT_THAT(TakePlayedSounds(), IsEmpty());
    EXPECT_EQ(Sounds().HeldCount(), 1);

    menu->CheckAndStopMenuMusic();
    stage.Frame();
    EXPECT_EQ(Sounds().HeldCount(), 0);
}

TEST_F(TablesTest, VoicesAreChosenByCurrencyAndByChance)
{
    auto& agent = menu->salesagentVO;
    EXPECT_EQ(agent.purchasesuccessCurrency("Regular"), &agent.purchasesuccessCoins);
    EXPECT_EQ(agent.purchasesuccessCurrency("Premium"), &agent.purchasesuccessGems);
    EXPECT_EQ(agent.purchasesuccessCurrency("Energy"), nullptr);

    std::set<const void*> umpires;
    for (int i = 0; i < 60; ++i) {
        umpires.insert(&gameplay->GetRandomUmpireVoice());
        gameplay->announcerHomeRunSpecial.Play();
    }
    EXPECT_THAT(umpires, SizeIs(5));
    EXPECT_THAT(TakePlayedKeys(), ElementsAre("VO_Ann_HomerunSpecial_02", "VO_Ann_HomerunSpecial_03"));
}

} // namespace
