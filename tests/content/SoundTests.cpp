#include "client/audio/AudioTuning.h"
#include "engine/assets/FileIndex.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/device/Folders.h"
#include "platform/audio/Synthesizer.h"
#include "tests/content/Loudness.h"
#include "tests/support/Sounds.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace platform::audio {
namespace {

using namespace testing;
using engine::Ref;

std::vector<Bank::Entry> ShippedSounds()
{
    Tuning::Init();
    const Ref<AudioTuning> tuning = Tuning::audioTuning();
    std::vector<Bank::Entry> sounds;
    for (const auto& banks : {tuning->MasterBanks, tuning->SecondaryBanks, tuning->localizedBanks.at(0).Banks})
        for (const std::string& bank : banks)
            std::ranges::copy(Bank::Parse(Resources::Find<TextAsset>(bank)->Text()).sounds, std::back_inserter(sounds));
    return sounds;
}

// Each text in the sources and the authored files that begins so, with what follows it up to a closing brace.
std::vector<std::pair<std::string, std::string>> Mentions(const std::string& beginning)
{
    const Files::Path project = std::filesystem::canonical(Folders::Packaged()).parent_path();
    std::vector<std::pair<std::string, std::string>> found;
    for (const char* folder : {"app", "client", "content"}) {
        const FileIndex files = FileIndex::OfFolder(project / folder);
        for (const std::string& path : files.Paths()) {
            if (path.ends_with("Bank.json"))
                continue;
            const std::string text = Files::ReadText(project / folder / path);
            for (size_t at = 0; (at = text.find('"' + beginning, at)) != text.npos;) {
                const size_t end = text.find('"', ++at);
                found.emplace_back(text.substr(at, end - at), text.substr(end + 1, text.find('}', end) - end - 1));
            }
        }
    }
    return found;
}

// Of full scale.
float PeakOf(std::span<const int16_t> samples)
{
    int peak = 0;
    for (const int sample : samples)
        peak = std::max(peak, std::abs(sample));
    return peak / kFullScale;
}

// The greatest step from one sample of a channel to its next.
int SteepestStep(std::span<const int16_t> samples)
{
    int steepest = 0;
    for (size_t i = kChannels; i < samples.size(); ++i)
        steepest = std::max(steepest, std::abs(samples[i] - samples[i - kChannels]));
    return steepest;
}

std::vector<float> Heard(std::span<const int16_t> recording)
{
    std::vector<float> samples(recording.begin(), recording.end());
    for (float& sample : samples)
        sample /= kFullScale;
    return samples;
}

void ExpectNoSeam(const std::span<const int16_t> loop)
{
    // The opening rings on into the first round only.
    constexpr int kInaudibleStep = 64;
    constexpr size_t kNear = kSampleRate / 50 * kChannels;
    Recording seam(loop.end() - kChannels, loop.end());
    seam.insert(seam.end(), loop.begin(), loop.begin() + kChannels);
    EXPECT_LE(SteepestStep(seam), std::max(SteepestStep(loop.last(kNear)), kInaudibleStep));
}

TEST(Sounds, EveryEventAndVoiceLineThatTheGameNamesIsInABank)
{
    Stage stage(Stage::Content::Shipped);
    LoadSounds();

    const auto events = Mentions("event:/");
    const auto lines = Mentions("VO_");
    ASSERT_THAT(events, SizeIs(Gt(280)));
    ASSERT_THAT(lines, SizeIs(Gt(40)));
    for (const auto& [path, rest] : events)
        EXPECT_NO_THROW(Studio::Current().GetEvent(path)) << path;
    for (const auto& [key, rest] : lines) {
        const std::optional<int> takes = TryParseNumber<int>(Replace(rest, ",", ""));
        EXPECT_TRUE(Studio::Current().GetSoundInfo(takes ? Format("{0}_{1:D2}", key, *takes) : key)) << key;
    }
}

// On any other bus a sound would escape the player's switches.
TEST(Sounds, MusicIsOnTheMusicBusAndAllElseOnThatOfTheEffects)
{
    Stage stage(Stage::Content::Shipped);

    for (const Bank::Entry& sound : ShippedSounds())
        for (const std::string& path : sound.events)
            EXPECT_EQ(sound.bus, path.starts_with("event:/Music/") ? "bus:/Music" : "bus:/SoundEffects") << path;
}

TEST(Sounds, EachIsHeardWithoutClippingForAsLongAsItsEntrySays)
{
    Stage stage(Stage::Content::Shipped);
    Synthesizer synthesizer;

    for (const Bank::Entry& sound : ShippedSounds()) {
        SCOPED_TRACE(sound.name);
        if (sound.scores.front()->parts.empty()) {
            EXPECT_THAT(sound.events, Each(AnyOf(StartsWith("event:/VO/"), StartsWith("snapshot:/"))));
            continue;
        }
        for (const auto& score : sound.scores) {
            const Recording recording = synthesizer.Render(*score);
            EXPECT_NEAR(recording.size(), score->seconds * kSampleRate * kChannels, kChannels);
            EXPECT_THAT(PeakOf(recording), AllOf(Gt(0.02), Lt(0.8)));
            if (!score->loops) {
                EXPECT_LT(PeakOf(std::span(recording).last(64)), 0.002);
                continue;
            }
            const std::span round = std::span(recording).subspan(FramesOf(score->openingSeconds) * kChannels);
            EXPECT_LT(PeakOf(round), 0.3);
            ExpectNoSeam(round);
            if (sound.bus == "bus:/Music") {
                // The mixer makes it 5 louder.
                EXPECT_NEAR(LoudnessOf(Heard(round)), -31, 2);
            }
        }
    }
}

} // namespace
} // namespace platform::audio
