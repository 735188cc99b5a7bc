#pragma once

#include "client/common/scenery/EventDispatcher.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/players/Pitcher.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/Resources.h"
#include "engine/physics/Body.h"
#include "tests/support/SessionStage.h"
#include "tests/support/Sounds.h"

#include <gmock/gmock.h>

// The shipped stadium with a pitcher and eight equal, open doors, but without a match: the test throws and swings.
class Sandlot : public SessionStage, public testing::Test {
protected:
    using SessionStage::Run;

    static constexpr int kStrike = -1;
    static constexpr int kOverTheWall = -2;
    static constexpr const char* kPitches[] = {"Fastball", "Changeup", "Curveball", "Slider", "Sinker"};

    Sandlot()
    {
        LoadSounds();
        stadium = Instantiate(Resources::Load<SceneObject>("match/Stadium"));
        field = stadium->GetComponentInChildren<Field>();
        ball = stadium->GetComponentInChildren<Ball>();
        bat = stadium->GetComponentInChildren<Bat>();
        pitcher = AddPlayer<Pitcher>("Pitcher", field->pitcherTransform);
        ball->equippedBatSpeedModifier = 0;

        field->PopulateDoors();
        SetDoors(std::vector(8, ScoreTypes::SINGLE));
        for (int i = 0; i < 8; ++i)
            field->fieldDoors[i]->OnBallEnter.Add([this, i](auto, auto) { outcomes.push_back(i); });
        field->homerunDoor->OnBallEnter.Add([this](auto, auto) { outcomes.push_back(kOverTheWall); });
        field->strikeCollider->onTriggerEnter.Add([this](auto) { outcomes.push_back(kStrike); });
        Frame(2);
    }

    template<class Model>
    Ref<Model> AddPlayer(const std::string& name, Ref<Transform> place)
    {
        return Instantiate(Resources::Load<SceneObject>("match/players/" + name), place->Position(), {})
            ->GetComponent<Model>();
    }

    void SetDoors(const std::vector<ScoreTypes>& types)
    {
        std::vector<DoorState> states;
        for (const ScoreTypes type : types)
            states.push_back({.scoreType = type, .width = field->GetBackWallWidth() / 8});
        field->DistributeWalls(states, 0);
        OpenDoors();
    }

    void OpenDoors()
    {
        field->ResetOpenDoors();
        field->homerunDoor->Open();
        outcomes.clear();
    }

    static Ref<PitchData> Pitch(const std::string& name) { return Resources::Load<PitchData>("match/pitches/" + name); }

    void Throw(const std::string& pitch = "Fastball", float effectiveness = 30)
    {
        OpenDoors();
        pitcher->ResetBall(ball);
        pitcher->OverridePitches(Pitch(pitch));
        pitcher->SetEffectiveness(effectiveness);
        pitcher->ThrowBall({});
    }

    // Where a pitch is at that progress, without waiting for it.
    void HoldPitchAt(const PitchData& pitch, float t)
    {
        const Vector3 mound = field->pitcherTransform->Position();
        ball->Stop();
        pitch.ApplyTransforms(*ball->GetTransform(), t, mound + Vector3{0.05f, 0.1f, 0.2f}, mound * Vector3{1, 1, -1});
    }

    void HitTowards(Ref<Component> target)
    {
        const Vector3 start{0, 0.08f, bat->GetTransform()->Position().z};
        const Vector3 way = target->GetTransform()->Position() - start;
        ball->HitStartPos(start, Vector3{way.x, 0, way.z}.Normalized(), bat->hitPower);
    }

    std::optional<int> AwaitOutcome(double seconds = 3)
    {
        return RunUntil([&] { return !outcomes.empty(); }, seconds) ? std::optional(outcomes.front()) : std::nullopt;
    }

    Ref<SceneObject> stadium;
    Ref<Field> field;
    Ref<Ball> ball;
    Ref<Bat> bat;
    Ref<Pitcher> pitcher;
    // A door's index, or one of the constants.
    std::vector<int> outcomes;
};
