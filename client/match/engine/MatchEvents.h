#pragma once

#include "client/Prelude.h"
#include "client/common/EventManager.h"
#include "client/match/engine/DoorState.h"
#include "client/rules/competition/StatKeys.h"

#include <string>
#include <vector>

namespace engine {
class Transform;
}

namespace GameEvents {

struct MatchMenuEvent : EventManager::BaseEvent {};

// Only cheats raise these.
struct DebugQuitEvent : EventManager::BaseEvent {};
struct DebugLoseMatchEvent : EventManager::BaseEvent {};
struct DebugSendActivateBoostEvent : EventManager::BaseEvent {};

} // namespace GameEvents

namespace GameEvents::Match {

struct StartMatch : EventManager::BaseEvent {};

// Raised when the outcome is known, right before its HitOutcomeEvent.
struct StartAtBat : EventManager::BaseEvent {
    StartAtBat(int currentPlayerIndex, std::string batterId, std::vector<DoorState> doorStates, std::string pitcherId,
               int pitcherLevel, std::string pitchName)
        : BatterId(std::move(batterId))
        , DoorStates(std::move(doorStates))
        , PitchName(std::move(pitchName))
        , CurrentPlayerIndex(currentPlayerIndex)
        , PitcherId(std::move(pitcherId))
        , PitcherLevel(pitcherLevel)
    {}

    std::string BatterId;
    std::vector<DoorState> DoorStates;
    std::string PitchName;
    int CurrentPlayerIndex;
    std::string PitcherId;
    int PitcherLevel;
};

struct HitOutcomeEvent : EventManager::BaseEvent {
    HitOutcomeEvent(int doorIndex, ScoreTypes scoreType)
        : DoorIndex(doorIndex)
        , ScoreType(scoreType)
    {}

    int DoorIndex;
    ScoreTypes ScoreType;
};

struct BatterStatEvent : EventManager::BaseEvent {
    BatterStatEvent(GameServer::BatterStatKey stat, int value)
        : Stat(stat)
        , Value(value)
    {}

    GameServer::BatterStatKey Stat;
    int Value;
};

struct PitcherStatEvent : EventManager::BaseEvent {
    PitcherStatEvent(GameServer::PitcherStatKey stat, int value)
        : Stat(stat)
        , Value(value)
    {}

    GameServer::PitcherStatKey Stat;
    int Value;
};

struct CameraToggledEvent : EventManager::BaseEvent {
    explicit CameraToggledEvent(bool isOn)
        : IsOn(isOn)
    {}

    bool IsOn;
};

// The target is the trigger that fired; the camera turns towards it.
struct IntenseMomentEnterEvent : EventManager::BaseEvent {
    explicit IntenseMomentEnterEvent(Ref<Transform> target)
        : target(target)
    {}

    Ref<Transform> target;
};

struct IntenseMomentExitEvent : EventManager::BaseEvent {};
struct ReturnToUIEvent : EventManager::BaseEvent {};

struct BoostActivateEvent : EventManager::BaseEvent {
    BoostActivateEvent(int player, Ref<AbilityData> ability)
        : Player(player)
        , Ability(ability)
    {}

    bool IsPlayer() const { return Player == 0; }
    bool IsOpponent() const { return Player == 1; }

    int Player;
    Ref<AbilityData> Ability;
};

struct BoostActivatedEvent : EventManager::BaseEvent {};

} // namespace GameEvents::Match
