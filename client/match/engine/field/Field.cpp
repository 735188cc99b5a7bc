#include "client/match/engine/field/Field.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/scenery/EventDispatcher.h"
#include "client/match/engine/camera/IntenseMomentManager.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/field/UmpireCall.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/random/IRandom.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(Field);

using GameServer::CardFieldPosition;

namespace {

constexpr Vector3 kParkingPlace{0, 0.1f, 500};
constexpr int kFirstSpot = static_cast<int>(CardFieldPosition::FirstBase);

float TimeBetweenDoors()
{
    return gamestate()->Game().WallReset().TimeBetweenDoors;
}

} // namespace

void Field::OnDestroy()
{
    IntenseMomentManager::Abandon();
}

void Field::PopulateDoors()
{
    fieldDoors.clear();
    for (int i = 0; i < numberOfDoors; ++i)
        fieldDoors.push_back(Instantiate(doorTemplate, kParkingPlace, {}, Owner()));
}

void Field::PopulateDoors(const std::vector<DoorScoreModifier>& modifiers)
{
    numberOfDoors = static_cast<int>(modifiers.size());
    PopulateDoors();
    for (size_t i = 0; i < modifiers.size(); ++i)
        fieldDoors[i]->SetScoreModifier(modifiers[i].isOut, modifiers[i].multiplier, modifiers[i].points);
}

void Field::ClearDoors()
{
    for (const Ref<Door>& door : std::exchange(fieldDoors, {}))
        door->Owner()->Destroy();
}

void Field::DistributeWalls(const std::vector<DoorState>& states, int playerIndex)
{
    float edge = -ToRadians(wallCircleAngle) / 2;
    for (size_t i = 0; i < states.size(); ++i) {
        Door& door = *At(fieldDoors, i);
        door.SetDoorState(states[i], playerIndex);

        const float halfDoor = AngleOfChord(states[i].width / 2);
        const Vector3 outward{std::sin(edge + halfDoor), 0, std::cos(edge + halfDoor)};
        const Vector3 middle = wallCircleOrigin + outward * wallCircleRadius;
        door.GetTransform()->SetPosition({middle.x, door.GetTransform()->Position().y, middle.z});
        door.GetTransform()->SetForward(outward);
        edge += 2 * halfDoor;
    }
}

float Field::AngleOfChord(float length) const
{
    return wallCircleRadius == 0 ? 0 : 2 * std::asin(length / (2 * wallCircleRadius));
}

void Field::SlideDoorsIntoState(const std::vector<DoorState>& states, int playerIndex, float slideTime)
{
    std::vector<std::pair<Vector3, Vector3>> oldPlaces;
    for (const Ref<Door>& door : fieldDoors)
        oldPlaces.emplace_back(door->GetTransform()->Position(), door->GetTransform()->EulerAngles());

    DistributeWalls(states, playerIndex);
    for (size_t i = 0; i < fieldDoors.size(); ++i) {
        Tweens::Move(fieldDoors[i]->GetTransform(), oldPlaces[i].first, slideTime).From();
        Tweens::Rotate(fieldDoors[i]->GetTransform(), oldPlaces[i].second, slideTime).From();
    }
    Tuning::gameplayAudioEvents()->doorSlide.Play();
}

bool Field::IsKeptHidden(const Door& door) const
{
    return m_hideOutWalls && door.IsOutDoor();
}

void Field::ResetOpenDoors()
{
    for (const Ref<Door>& door : fieldDoors)
        IsKeptHidden(*door) ? door->ForceHide() : door->Open();
}

Routine Field::DoDoorSequence(Callback<> onDoorChange)
{
    for (const Ref<Door>& door : std::vector(fieldDoors)) {
        if (!door)
            co_return;
        if (IsKeptHidden(*door)) {
            door->ForceHide();
            continue;
        }
        door->Open();
        door->DoSpinAnimation();
        onDoorChange();
        co_await Seconds{TimeBetweenDoors()};
    }
}

float Field::DoAllDoorsPresentation()
{
    StartRoutine(DoDoorSequence());
    return TimeBetweenDoors() * static_cast<float>(fieldDoors.size());
}

float Field::DoDoorTypePresentation(bool showHits, float interval)
{
    std::vector<Ref<Door>> doors = fieldDoors;
    std::erase_if(doors, [&](Ref<Door> door) { return door->IsOutDoor() == showHits; });
    StartRoutine(PresentDoors(doors, interval));
    return static_cast<float>(doors.size()) * interval;
}

Routine Field::PresentDoors(std::vector<Ref<Door>> doors, float interval)
{
    for (const Ref<Door>& door : doors) {
        door->Open();
        door->DoSpinAnimation();
        co_await Seconds{interval};
    }
}

void Field::SetAllDoorsMute(bool mute)
{
    for (const Ref<Door>& door : fieldDoors)
        door->SetMute(mute);
}

Ref<Transform> Field::GetTransformByBaseballPlayerPosition(CardFieldPosition position) const
{
    return position == CardFieldPosition::Pitcher ? pitcherTransform
                                                  : At(fielderTransforms, static_cast<int>(position) - kFirstSpot);
}

CardFieldPosition Field::GetRandomFieldingPosition(IRandom& random)
{
    return static_cast<CardFieldPosition>(random.Next(kFirstSpot, kFirstSpot + kFielderSpots));
}

CardFieldPosition Field::GetFreeFieldingPosition(IRandom& random, const std::vector<CardFieldPosition>& taken)
{
    if (std::ssize(taken) >= kFielderSpots)
        return CardFieldPosition::Invalid;
    while (true)
        if (const CardFieldPosition spot = GetRandomFieldingPosition(random); IndexOf(taken, spot) < 0)
            return spot;
}

bool Field::HasDoorOfScoreType(ScoreTypes type) const
{
    return std::ranges::any_of(fieldDoors, [&](Ref<Door> door) { return door->scoreType == type; });
}

float Field::GetBackWallWidth() const
{
    return ToRadians(wallCircleAngle) * wallCircleRadius;
}
