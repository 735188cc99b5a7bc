/*
 * Plays short clips, written as JSON in the tests, and checks what they do to transforms, colours,
 * activity and listeners. The fixture puts a player and a listener on one object; its Play adds a
 * clip named "Lap" and starts it, and stage.Run or stage.Frame then moves time on. A track key
 * holds a time, a value and two slopes, so [0, 0, 4, 4] to [1, 4, 4, 4] is a straight line.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/ui/CanvasGroup.h"
#include "tests/engine/animation/AuthoredAsset.h"
#include "tests/engine/math/Near.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {

struct ClipListener : Component {
    void Hear(const std::string& text) { heard += text + " "; }

    std::string heard;

    // Describing Hear lets a clip event call it by the name in its "op".
    BOOST_DESCRIBE_CLASS(ClipListener, (Component), (Hear), (), ())
};

REGISTER_CLASS(ClipListener);

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class ClipPlayerTest : public testing::Test {
protected:
    void Play(std::string_view json)
    {
        player->Add(AuthoredAsset<AnimationClip>("Lap", json));
        player->Play("Lap");
    }

    // The order of declaration counts: the player is added to the stage, and the listener to the
    // player's owner.
    Stage stage;
    Ref<ClipPlayer> player = stage.Add<ClipPlayer>();
    Ref<ClipListener> listener = player->Owner()->AddComponent<ClipListener>();
};

TEST_F(ClipPlayerTest, TracksMoveTheirAxesAndHoldTheLastPose)
{
    const auto card = SceneObject::Create("Card", player->Owner())->AddComponent<CanvasGroup>();
    player->GetTransform()->SetLocalPosition({0, 7, 0});
    // No object answers to "Gone", and the tracks after it must still play.
    Play(R"({"length": 1, "tracks": [
        {"property": "LocalPosition", "x": [[0, 0, 4, 4], [1, 4, 4, 4]]},
        {"path": "Gone", "property": "Scale", "x": [[0, 0, 0, 0]]},
        {"path": "Card", "property": "Fill", "x": [[0, 0, 0, 0]]},
        {"path": "Card", "property": "Alpha", "x": [[0, 1, -1, -1], [1, 0, -1, -1]]},
        {"path": "Card", "property": "Active", "x": [[0.7, 1, 0, 0], [0.8, 0, 0, 0]]}]})");
    stage.Run(0.25);
    // x is 4 * 0.25 = 1, while y stays 7 because the track gives x alone.
    EXPECT_NEAR(Distance(player->GetTransform()->LocalPosition(), {1, 7, 0}), 0, 1e-4);
    EXPECT_NEAR(card->Alpha(), 0.75f, 1e-4);
    // The Active track has not reached its first key at 0.7 yet, so that key's value of 1 holds.
    EXPECT_TRUE(card->Owner()->IsActiveSelf() && player->IsPlaying());
    stage.Run(0.75);
    EXPECT_EQ(player->GetTransform()->LocalPosition(), (Vector3{4, 7, 0}));
    EXPECT_FALSE(card->Owner()->IsActiveSelf() || player->IsPlaying());
}

TEST_F(ClipPlayerTest, ARotationTrackSetsAllAnglesAndAColourTrackOnlyItsParts)
{
    const auto sprite = player->Owner()->AddComponent<SpriteRenderer>();
    sprite->color = Colors::kBlue;
    player->GetTransform()->SetLocalEulerAngles({0, 0, 45});
    Play(R"({"length": 1, "tracks": [{"property": "LocalRotation", "x": [[0, 0, 240, 240], [1, 240, 240, 240]]},
                                     {"property": "Color", "x": [[0, 1, 0, 0]], "w": [[0, 1, -1, -1], [1, 0, -1, -1]]}]})");
    stage.Run(0.5);
    // Half of 240 is 120 degrees about x, not the -60 of the shorter way round. The 45 about z
    // gives way to 0, although the track names only x.
    EXPECT_THAT(player->GetTransform()->Up(), IsNear(Quaternion::FromEuler({120, 0, 0}) * kUp));
    EXPECT_NEAR(sprite->color.a, 0.5f, 1e-4);
    // x drives red and w drives alpha; green and blue keep the values of kBlue.
    EXPECT_EQ(sprite->color.WithAlpha(1), (Color{1, 0, 1, 1}));
}

TEST_F(ClipPlayerTest, EventsComeOnceARoundInOrderOfTime)
{
    Play(R"({"length": 0.1, "loops": true, "events": [
        {"time": 0.09, "op": "Hear", "text": "b"}, {"time": 0, "op": "Hear", "text": "a"}]})");
    stage.Frame(9);
    EXPECT_EQ(listener->heard, "a b a ");
    Clock::SetTimeScale(12);
    stage.Frame();
    // One frame now runs past the start of two more rounds, and no event is lost or doubled: b, a,
    // b, a.
    EXPECT_EQ(listener->heard, "a b a b a b a ");
    player->Stop();
    stage.Frame();
    EXPECT_EQ(listener->heard, "a b a b a b a ");
}

TEST_F(ClipPlayerTest, UnknownNamesAreOneErrorLineAndTheFirstClipKeepsItsName)
{
    Play(R"({"length": 1, "events": [{"op": "Misspelt"}, {"time": 1, "op": "Hear", "text": "end"}]})");
    // Takes the same name "Lap", so the clip of length 1 stays the one that plays.
    Play(R"({"length": 9})");
    player->Play("Other");
    stage.Run(2);
    EXPECT_EQ(listener->heard, "end ");
    // "Other" is logged by the call to Play, "Misspelt" only when its event falls due in Run,
    // hence this order.
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("Other"), HasSubstr("Misspelt")));
}

} // namespace
} // namespace engine
