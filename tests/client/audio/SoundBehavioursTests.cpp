/*
 * Drives the sound components through what sets them off in play: clicks, toggles, activation,
 * animation keyframes, contacts and a random clip picker. The fixture loads a bank of two sounds
 * into a fresh stage, and most tests build their objects from JSON templates. A test then acts on
 * the components directly and reads back either the list of played events or what is still audible
 * and held. Where time matters, the test moves the stage on by frames or seconds, so the lengths
 * and fades in the bank decide the expected values.
 */
#include "client/audio/SoundBehaviours.h"
#include "client/spare/AudioSourceAids.h"
#include "engine/assets/Templates.h"
#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "engine/physics/Collider.h"
#include "engine/render/Playback.h"
#include "tests/support/Sounds.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

#include <set>

namespace {

using namespace testing;
using engine::Ref;

struct SoundBehavioursTest : Test {
    // "Tap" answers to two event names, so a test can tell which emitter spoke. "Tune" loops and
    // so does not run out by itself; a stop gives it a fade of 1.
    SoundBehavioursTest()
    {
        Sounds().LoadBank(R"({"sounds": {
            "Tap": {"length": 0.5, "parts": [], "events": ["one", "two"]},
            "Tune": {"length": 4, "loops": true, "fade": 1, "parts": [], "events": ["tune"]}}})",
                          true);
        AudioManagerBehaviour::IsMasterBankLoaded = true;
    }

    static Ref<SceneObject> Make(std::string_view text) { return Instantiate(Templates::Parse(text)); }

    // As a member it is built before the constructor's body runs, so the bank goes into a stage
    // that already exists.
    Stage stage;
};

TEST_F(SoundBehavioursTest, AClickPlaysTheFirstEnabledEmitterOrElseTheFirst)
{
    // The first emitter is disabled, so the first press has to skip it and play "two".
    const Ref<SceneObject> object = Make(R"({"Button": {}, "ClickSoundBehaviour": {},
        "SoundEmitter": [{"sound": "one", "enabled": false}, {"sound": {"Event": "two"}}]})");
    const Ref<Button> button = object->GetComponent<Button>();
    button->Press();
    // Now no emitter is enabled, and the click falls back to the first one, which plays "one"
    // although it is disabled.
    object->GetComponents<SoundEmitter>().at(1)->SetEnabled(false);
    // With the listeners gone, the sound of the next press can come only from the click that is
    // added again here.
    button->onClick.Clear();
    object->GetComponent<ClickSoundBehaviour>()->AddClickBehavior();
    button->Press();
    // A button without an emitter must take a press quietly: it adds nothing to the list below.
    Make(R"({"Button": {}, "ClickSoundBehaviour": {}})")->GetComponent<Button>()->Press();

    EXPECT_THAT(TakePlayedSounds(), ElementsAre("two", "one"));
}

TEST_F(SoundBehavioursTest, AButtonKeepsItsClickWithANewAction)
{
    const Ref<Button> button =
        Make(R"({"Button": {}, "ClickSoundBehaviour": {}, "SoundEmitter": "one"})")->GetComponent<Button>();
    std::string taps;
    // The second action replaces the first, so the press gives "b" and not "ab", while the click
    // sound stays and is heard once. The name is captured by value because the loop variable
    // changes.
    for (const char* name : {"a", "b"})
        ClickSoundBehaviour::OnTap(button, [&, name] { taps += name; });
    button->Press();
    EXPECT_EQ(taps, "b");
    EXPECT_THAT(TakePlayedSounds(), ElementsAre("one"));
}

TEST_F(SoundBehavioursTest, AToggleSoundsBothWays)
{
    const auto toggle =
        Make(R"({"Toggle": {}, "ToggleSoundBehaviour": {}, "SoundEmitter": "one"})")->GetComponent<Toggle>();
    toggle->SetOn(true);
    toggle->SetOn(false);
    EXPECT_THAT(TakePlayedSounds(), ElementsAre("one", "one"));
}

TEST_F(SoundBehavioursTest, AmbienceLastsWhileItsObjectIsShown)
{
    const Ref<SceneObject> park = Make(R"({"SoundEmitter": {"sound": "tune", "playWhileEnabled": true}})");
    // The third round shows that the sound starts again after it was silenced. One frame lies
    // between the change and the check.
    for (const bool shown : {true, false, true}) {
        park->SetActive(shown);
        stage.Frame();
        EXPECT_EQ(Sounds().IsAudible("tune"), shown);
    }
    park->DestroyNow();
    stage.Frame();
    EXPECT_EQ(Sounds().HeldCount(), 0);
}

TEST_F(SoundBehavioursTest, AKeyframeReleasesTheSoundThatItReplacesAndAStopFadesTheLatest)
{
    const Ref<AudioAnimationEvent> keyframes = stage.Add<AudioAnimationEvent>();
    keyframes->PlayFMODAnimationEvent("one");
    keyframes->PlayFMODAnimationEvent("tune");
    // Empty names change nothing: they neither replace the tune nor stop it.
    keyframes->PlayFMODAnimationEvent("");
    keyframes->StopFMODAmimationEvent("");
    stage.Frame();
    EXPECT_TRUE(Sounds().IsAudible("one"));
    // "one" was released but not cut off. It lasts 0.5, so after 2 only the looping tune is held.
    stage.Run(2);
    EXPECT_EQ(Sounds().HeldCount(), 1);

    // The name does not pick the sound: the latest one, the tune, is stopped. Halfway through its
    // fade of 1 it is still audible, and at the end it is given back.
    keyframes->StopFMODAmimationEvent("one");
    stage.Run(0.5);
    EXPECT_TRUE(Sounds().IsAudible("tune"));
    stage.Run(0.5);
    EXPECT_EQ(Sounds().HeldCount(), 0);
}

TEST_F(SoundBehavioursTest, ACollisionNeedsTheTagAndSomeSpeedAndATriggerOnlyTheTag)
{
    const auto wall = Make(R"({"AudioCollisionTrigger": {"checkTag": "Ball", "audioEvent": "one"}})")
                          ->GetComponent<AudioCollisionTrigger>();
    const Ref<Collider> ball = stage.Add<SphereVolume>();
    const struct {
        const char* tag;
        float speed;
        bool isTrigger;
        // A speed of 3 is too slow and 4 is enough, so the threshold lies between them. The tag is
        // compared with case, and a trigger plays even at speed 0.
        size_t plays;
    } cases[] = {{"Ball", 3, false, 0}, {"Ball", 4, false, 1}, {"ball", 4, false, 0}, {"Ball", 0, true, 1}};

    for (const auto& [tag, speed, isTrigger, plays] : cases) {
        ball->Owner()->tag = tag;
        const Contact contact{.other = ball, .relativeVelocity = {0, 0, speed}};
        isTrigger ? wall->OnTriggerEnter(contact) : wall->OnCollisionEnter(contact);
        // Taking the sounds empties the list, so each case counts its own plays.
        EXPECT_THAT(TakePlayedSounds(), SizeIs(plays)) << tag << ' ' << speed;
    }
}

TEST_F(SoundBehavioursTest, ThePickerPlaysAnyOfItsClipsAndNeedsNone)
{
    // This picker has neither source nor clips, and the frame below must still pass.
    stage.Add<RandomAudioClipPicker>();
    const Ref<RandomAudioClipPicker> picker = stage.Add<RandomAudioClipPicker>();
    picker->source = stage.Add<AudioSource>();
    picker->clips = {CreateAsset<MediaClip>(), CreateAsset<MediaClip>()};
    stage.Frame();
    // A clip is chosen by the first frame, before Play is called.
    EXPECT_TRUE(picker->source->clip);

    std::set<const MediaClip*> heard;
    // With even odds, twenty picks miss one of the two clips about once in 500,000 runs.
    for (int i = 0; i < 20; ++i) {
        picker->Play();
        heard.insert(picker->source->clip.Get());
    }
    EXPECT_THAT(heard, SizeIs(2));
    EXPECT_TRUE(picker->source->IsPlaying());
}

} // namespace
