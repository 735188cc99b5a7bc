#include "engine/core/Clock.h"
#include "engine/render/Playback.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

TEST(VideoPlayer, StartsAndEndsAfterItsLength)
{
    const struct {
        std::optional<float> length;
        bool looping;
        std::vector<std::string> notices;
    } cases[] = {
        {1, false, {"started 1", "end 61"}},
        {1, true, {"started 1", "end 61", "end 121"}},
        {{}, true, {"'Object' has no video clip 1"}},
    };
    for (const auto& [length, looping, expected] : cases) {
        Stage stage;
        const Ref<VideoPlayer> video = stage.Add<VideoPlayer>();
        video->looping = looping;
        if (length)
            (video->clip = CreateAsset<MediaClip>())->length = *length;

        video->Play();
        std::vector<std::string> notices;
        const auto note = [&](std::string what) {
            notices.push_back(what + " " + std::to_string(Clock::FrameCount()));
        };
        video->onStarted.Add([&](auto) { note("started"); });
        video->onEndReached.Add([&](auto) { note("end"); });
        video->onError.Add([&](auto, const std::string& text) { note(text); });
        stage.Frame(150);

        EXPECT_EQ(notices, expected);
        EXPECT_EQ(video->IsPlaying(), length && looping);
    }
}

TEST(AudioSource, PlaysForItsLengthAlsoMutedAndAtTimeScaleZeroAndStopsWhenHidden)
{
    Stage stage;
    Clock::SetTimeScale(0);
    const Ref<AudioSource> sound = stage.Add<AudioSource>();
    (sound->clip = CreateAsset<MediaClip>())->length = 1;
    sound->mute = sound->playOnEnable = true;

    sound->Play();
    sound->Owner()->SetActive(false);
    EXPECT_FALSE(sound->IsPlaying());
    sound->Owner()->SetActive(true);
    stage.Run(0.9);
    EXPECT_TRUE(sound->IsPlaying());
    stage.Run(0.2);
    EXPECT_FALSE(sound->IsPlaying());
}

} // namespace
} // namespace engine
