#pragma once

#include "client/audio/FMODEventWrapper.h"
#include "client/match/engine/DoorState.h"
#include "client/match/engine/field/DoorScoreModifier.h"
#include "client/rules/core/CardFieldPosition.h"
#include "engine/core/Transform.h"

class Door;
class EventDispatcher;
class Ramp;
class UmpireCall;

namespace vantor::tech {
class IRandom;
}

// The places of the playfield, and the row of doors on an arc of the wall circle.
class Field : public Component {
public:
    static constexpr int kHomePlate = 3;
    // From first base to right field.
    static constexpr int kFielderSpots = 7;

    // The new doors wait out of sight until they are laid out.
    void PopulateDoors();
    void PopulateDoors(const std::vector<DoorScoreModifier>&);
    void ClearDoors();
    // Gives each door its state and stands them side by side, from the left. There may be fewer states than doors.
    void DistributeWalls(const std::vector<DoorState>&, int playerIndex);
    void SlideDoorsIntoState(const std::vector<DoorState>&, int playerIndex, float slideTime);

    void ResetOpenDoors();
    // Opens and spins the doors in turn. The caller starts it.
    Routine DoDoorSequence(Callback<> onDoorChange = {});
    // These two start by themselves and answer how long they take.
    float DoAllDoorsPresentation();
    float DoDoorTypePresentation(bool showHits, float interval);
    void SetHideOutWalls(bool hide) { m_hideOutWalls = hide; }
    void SetAllDoorsMute(bool mute);

    Ref<Transform> GetTransformByBaseballPlayerPosition(GameServer::CardFieldPosition) const;
    static GameServer::CardFieldPosition GetRandomFieldingPosition(vantor::tech::IRandom&);
    // Draws until it meets a spot that is not taken. With all taken it draws nothing and answers Invalid.
    static GameServer::CardFieldPosition
    GetFreeFieldingPosition(vantor::tech::IRandom&, const std::vector<GameServer::CardFieldPosition>& taken);
    bool HasDoorOfScoreType(ScoreTypes) const;
    Vector3 GetWallCircleOrigin() const { return wallCircleOrigin; }
    float GetBackWallWidth() const;

    FMODEventWrapper inningSound = "event:/SoundEffects/Organ_InningEnd";
    int numberOfDoors = 7;
    Ref<Door> doorTemplate;
    // First, second, third, home.
    std::vector<Ref<Transform>> basesTransforms;
    std::vector<Ref<Transform>> fielderTransforms;
    std::vector<Ref<Transform>> fielderExitTransforms;
    Ref<Transform> batterExitTransform;
    Ref<Transform> pitcherExitTransform;
    Ref<Transform> batterEntryTransform;
    Ref<Transform> pitcherTransform;
    Ref<Transform> battingPositionRight;
    Ref<Transform> battingPositionLeft;
    Ref<EventDispatcher> strikeCollider;
    Ref<Door> homerunDoor;
    Ref<UmpireCall> umpireCall;
    std::vector<Ref<Ramp>> ramps;
    // In the world. The arc is centred on +z, and its angle is in degrees.
    Vector3 wallCircleOrigin;
    float wallCircleRadius = 0;
    float wallCircleAngle = 0;

    // From left to right.
    std::vector<Ref<Door>> fieldDoors;

private:
    void OnDestroy() override;

    bool IsKeptHidden(const Door&) const;
    // In radians.
    float AngleOfChord(float length) const;
    Routine PresentDoors(std::vector<Ref<Door>>, float interval);

    bool m_hideOutWalls = false;

    BOOST_DESCRIBE_CLASS(Field, (Component),
                         (inningSound, numberOfDoors, doorTemplate, basesTransforms, fielderTransforms,
                          fielderExitTransforms, batterExitTransform, pitcherExitTransform, batterEntryTransform,
                          pitcherTransform, battingPositionRight, battingPositionLeft, strikeCollider, homerunDoor,
                          umpireCall, ramps, wallCircleOrigin, wallCircleRadius, wallCircleAngle),
                         (), ())
};
