#include "client/rules/core/random/vtRandom.h"
#include "client/spare/RampTrigger.h"
#include "engine/assets/Templates.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/TextRenderer.h"
#include "tests/client/match/engine/Sandlot.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum ScoreTypes;

class Doors : public Sandlot {
protected:
    static std::string Looks(const Door& door)
    {
        return door.doorRenderer->SharedMaterial()->Name() + " " + door.wallText->GetText() +
               (door.bonusPitchSprite->Owner()->IsActiveSelf() ? " +1" : "");
    }

    // One letter for each door that is shown, and a dot for the others.
    std::string Wall() const
    {
        std::string wall;
        for (const Ref<Door>& door : field->fieldDoors)
            wall += !door->Owner()->IsActiveSelf() ? '.' : door->IsOutDoor() ? 'o' : 'h';
        return wall;
    }

    void HideAll()
    {
        for (const Ref<Door>& door : field->fieldDoors)
            door->DoHide(0);
        Run(0.5);
    }
};

TEST_F(Doors, StandSideBySideOnTheArcAndOneWithoutWidthTakesNoRoom)
{
    const float wall = field->GetBackWallWidth();
    field->DistributeWalls({{SINGLE, wall / 4}, {OUT, 0}, {DOUBLE, wall / 4}, {OUT, wall / 2}}, 0);

    EXPECT_EQ(Wall().substr(0, 4), "h.ho");
    for (const auto& [index, degrees] : {std::pair(0, -26.25), {2, -8.75}, {3, 17.5}}) {
        const Ref<Transform> door = field->fieldDoors[index]->GetTransform();
        const Vector3 outward = (door->Position() - field->wallCircleOrigin) * Vector3{1, 0, 1};
        EXPECT_NEAR(outward.Length(), field->wallCircleRadius, 1e-4);
        EXPECT_NEAR(SignedAngle(kForward, outward, kUp), degrees, 0.15);
        EXPECT_NEAR(Angle(door->Forward(), outward), 0, 0.1);
    }
}

TEST_F(Doors, SlideFromTheirOldPlacesToTheirNewOnes)
{
    const Ref<Transform> first = field->fieldDoors[0]->GetTransform();
    const Vector3 before = first->Position();
    field->SlideDoorsIntoState({{SINGLE, field->GetBackWallWidth()}}, 0, 1);
    EXPECT_NEAR(Distance(first->Position(), before), 0, 1e-5);
    Run(0.5);
    EXPECT_LT(SignedAngle(kForward, first->Forward(), kUp), -1);
    Run(0.6);
    EXPECT_NEAR(first->Position().x, 0, 0.05);
    EXPECT_NEAR(Angle(first->Forward(), kForward), 0, 1);
}

TEST_F(Doors, ShowWhatTheyAreWorth)
{
    Door& door = *field->fieldDoors[0];
    const std::pair<DoorState, std::string> states[] = {
        {{.scoreType = OUT, .bonusPitch = true}, "red OUT"},
        {{.scoreType = TRIPLE_OUT}, "red 3 OUT"},
        {{.scoreType = HOME_RUN}, "blue HR"},
        {{.scoreType = ABILITY}, "blue "},
        {{.scoreType = SINGLE, .secret = true}, "grey ?"},
        {{.scoreType = DOUBLE, .bonusPitch = true}, "bonusPitch 2B +1"},
    };
    for (const auto& [state, looks] : states) {
        door.SetDoorState(state, 0);
        EXPECT_EQ(Looks(door), looks);
    }

    door.SetSecretDoor(true);
    EXPECT_EQ(Looks(door), "grey ?");
    door.SetSecretDoor(false);
    EXPECT_EQ(Looks(door), "bonusPitch 2B +1");

    const std::pair<DoorScoreModifier, std::string> modifiers[] = {
        {{.isOut = true}, "red OUT"},
        {{.multiplier = 3}, "blue <size=70%>x<size=100%>3"},
        {{.points = 999}, "green 999"},
        {{.points = 1000}, "yellow 1000"},
    };
    for (const auto& [modifier, looks] : modifiers) {
        door.SetScoreModifier(modifier.isOut, modifier.multiplier, modifier.points);
        door.SetDoorState({.scoreType = SINGLE}, 0);
        EXPECT_EQ(Looks(door), looks);
    }
}

TEST_F(Doors, ScoreOnceForEachOpeningAndThrowTheBallBackWhenClosed)
{
    const Ref<Door> door = field->fieldDoors[3];
    const Vector3 place = door->GetTransform()->Position();
    const auto hitIt = [&] {
        HitTowards(door);
        Run(1);
    };

    TakePlayedSounds();
    hitIt();
    EXPECT_THAT(TakePlayedSounds(),
                ElementsAre("event:/SoundEffects/Ball/BallHitDoorSingle", "event:/SoundEffects/Ball/BallHitDoor"));
    Run(2);
    EXPECT_GT(ball->GetTransform()->Position().z, place.z);
    EXPECT_NEAR(Distance(door->GetTransform()->Position(), place), 0, 1e-4);
    hitIt();
    EXPECT_THAT(outcomes, ElementsAre(3));

    OpenDoors();
    door->Close();
    hitIt();
    EXPECT_LT(ball->body->Velocity().z, 0);
    EXPECT_THAT(outcomes, IsEmpty());

    door->Open();
    hitIt();
    EXPECT_THAT(outcomes, ElementsAre(3));
}

TEST_F(Doors, ArePresentedInTurnOrByKind)
{
    SetDoors({OUT, SINGLE, OUT, DOUBLE_OUT, TRIPLE, OUT, HOME_RUN, OUT});
    HideAll();
    EXPECT_EQ(field->DoDoorTypePresentation(true, 0.5f), 1.5f);
    EXPECT_EQ(Wall(), ".h......");
    Run(2);
    EXPECT_EQ(Wall(), ".h..h.h.");

    HideAll();
    Run(field->DoAllDoorsPresentation() + 0.6);
    EXPECT_EQ(Wall(), "ohoohoho");

    int changes = 0;
    field->SetHideOutWalls(true);
    field->StartRoutine(field->DoDoorSequence([&] { ++changes; }));
    Run(1);
    EXPECT_EQ(Wall(), ".h..h.h.");
    EXPECT_EQ(changes, 3);
}

TEST(FieldingPositions, AreDrawnUntilNoneIsFreeAndThenNoMore)
{
    vtRandom random(5);
    std::vector<GameServer::CardFieldPosition> taken;
    for (int i = 0; i < Field::kFielderSpots; ++i)
        taken.push_back(Field::GetFreeFieldingPosition(random, taken));
    using enum GameServer::CardFieldPosition;
    EXPECT_THAT(taken, testing::UnorderedElementsAre(FirstBase, SecondBase, ThirdBase, ShortStop, LeftField,
                                                     CenterField, RightField));

    const IRandom::State before = random.GetState();
    EXPECT_EQ(Field::GetFreeFieldingPosition(random, taken), Invalid);
    EXPECT_EQ(random.GetState(), before);
}

using Ramps = Sandlot;

TEST_F(Ramps, WidenFromTheirBaseAndFollowTheirSwitch)
{
    const Ref<Ramp> ramp = field->ramps[1];
    ramp->SetRampScale(2, true);
    ramp->SetRampScale(3, false);
    Run(0.3);
    EXPECT_FLOAT_EQ(ramp->GetTransform()->LocalScale().x, 3);
    EXPECT_FLOAT_EQ(ramp->startingScale, 1);

    const Ref<SceneObject> plate = Instantiate(Templates::Parse(
        R"({"position": [0, 0, 0.5], "MeshRenderer": {"shape": "Cube"}, "BoxVolume": {"isTrigger": true}, "RampTrigger": {}})"));
    plate->GetComponent<RampTrigger>()->ramp = ramp;
    ball->ResetBall({0, 5, 0});
    Frame();
    for (const bool isUp : {true, false}) {
        HitTowards(ramp);
        Run(1);
        EXPECT_EQ(ramp->isUp, isUp);
        EXPECT_FLOAT_EQ(ramp->pivot->Position().y, isUp ? 0 : -0.4f);
    }
}

} // namespace
