#include "client/cheats/MatchCheats.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/abilities/EquipmentManager.h"
#include "client/match/engine/abilities/EquipmentOperations.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/random/RandomExtensions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"

void MatchManager::RandomizeDoors()
{
    std::vector<DoorState> states = GetRandomDoorStates();
    const int hitDoors = GetWallHitCount();
    const int outDoors = static_cast<int>(states.size()) - hitDoors;
    const float hitWidth = GetHitDoorWidth();
    const float rest = std::max(0.f, Field->GetBackWallWidth() - hitWidth * static_cast<float>(hitDoors));
    const float outWidth = outDoors > 0 ? rest / static_cast<float>(outDoors) : 0;

    const std::optional<ScoreTypes> cheat = MatchCheats::TakeNextHitDoor();
    for (DoorState& state : states) {
        state.width = state.scoreType == ScoreTypes::OUT ? outWidth : hitWidth;
        state.scoreType = cheat.value_or(state.scoreType);
    }
    Field->DistributeWalls(states, currentPlayerIndex);
}

std::vector<DoorState> MatchManager::GetRandomDoorStates()
{
    NetDeterministicRandomSources& random = NetRandom();
    std::vector<DoorState> states(Field->fieldDoors.size());

    if (const std::optional<WallConfig> wall = IsPvpMatch() ? std::nullopt : ChooseWallConfig()) {
        for (size_t i = 0; i < std::min(states.size(), wall->isHitDoor.size()); ++i)
            if (wall->isHitDoor[i])
                states[i].scoreType = GetRandomDoorScoreType(random.DoorScoreType);
        if (wall->reversesForLeftHanded && Bat->isLeftHanded)
            std::ranges::reverse(states);
        return states;
    }

    const int hitDoors = std::min(GetWallHitCount(), static_cast<int>(states.size()));
    for (int i = 0; i < hitDoors; ++i)
        states[i].scoreType = GetRandomDoorScoreType(random.DoorScoreType);
    RandomExtensions::Shuffle(random.DoorShuffle, states);
    RandomExtensions::Shuffle(random.BonusPitchShuffle, states);
    return states;
}

// Designed walls ease a new player in.
std::optional<MatchManager::WallConfig> MatchManager::ChooseWallConfig()
{
    const GameServer::MatchFunctions rules = Gamestate()->Match();
    const int lead = scores[0] - scores[1];
    const int wins = rules.GetMatchRecord().Wins;
    const bool isBot = currentPlayerIndex != 0;
    const auto anyOf = [this](const GameServer::MatchFunctions::WallLayouts& layouts) {
        return At(layouts, NetRandom().WallConfigDoor.Next(0, static_cast<int>(layouts.size())));
    };

    if (rules.UseIntroWallConfigs(wins, lead, isBot))
        if (const auto layouts = rules.GetIntroWallConfigs(rules.GetIntroWallConfigIndex(wins, lead, isBot), false))
            return WallConfig{anyOf(*layouts), rules.ShouldIntroReverseLeftHanded()};
    if (!isBot && rules.ShouldUseWallConfigPool(lead, m_totalLifetimeHits))
        return WallConfig{anyOf(rules.GetWallConfigsFromPlayerAndHitRatio(m_activeBattingAverage / 10)),
                          rules.ShouldReverseLeftHanded()};
    return std::nullopt;
}

ScoreTypes MatchManager::GetRandomDoorScoreType(IRandom& random) const
{
    const auto& chances = Tuning::cards()->GetDoorChanceList(GetCurrentBatterId());
    int total = 0;
    for (const auto& [type, chance] : chances)
        total += chance;

    int rest = random.Next(1, total + 1);
    for (const auto& [type, chance] : chances)
        if ((rest -= chance) <= 0)
            return type;
    return ScoreTypes::OUT;
}

int MatchManager::GetWallHitCount() const
{
    return Gamestate()->Match().GetNumberOfHitDoors();
}

float MatchManager::GetHitDoorWidth() const
{
    const GameServer::GameFunctions game = Gamestate()->Game();
    const float card = Tuning::cards()->GetHitDoorSize(GetCurrentBatterId(), GetCurrentBatterLevel());
    const float help = IsPlayerTurn() ? PreMatchData->PlayerHitWallMultiplier : 1;
    const float width = game.DoorSizeRange() * GetEquippedBatHitWallScale() +
                        Lerp(game.MinDoorSize(), game.MaxDoorSize(), GetEquipmentHitWallScale() * (help * card / 100));
    if (IsPvpMatch())
        return width;
    const int extraInning = CurrentInning() - GameManager::InningsPerMatch();
    return width + Gamestate()->Match().GetHitWallScaleForExtraInning(extraInning) * game.DoorSizeRange();
}

float MatchManager::GetEquipmentHitWallScale() const
{
    using enum EquipmentOperations;
    const auto shrink = EquipmentManager->GetEquipment(WallShrinkForRestOfInningEveryPoint, currentPlayerIndex);
    const auto decrease = EquipmentManager->GetEquipment(DecreaseOpponentWallSize, currentPlayerIndex);
    const int runs = GetPlayerCurrentInningScore(GetNextPlayerIndex());
    const bool shrinks = shrink.Valid && runs > 0;
    if (!shrinks && !decrease.Valid)
        return 1;
    return (shrinks ? shrink.GetMultiplier() * static_cast<float>(runs) : 0) +
           (decrease.Valid ? decrease.GetMultiplier() : 0);
}

void MatchManager::EvenlySpaceDoors(bool secretDoors)
{
    const int count = static_cast<int>(Field->fieldDoors.size());
    const float width = Field->GetBackWallWidth() / static_cast<float>(count);
    std::vector<DoorState> states;
    for (const Ref<Door>& door : Field->fieldDoors)
        states.push_back({.scoreType = door->scoreType, .width = width, .secret = secretDoors});
    for (DoorState& state : states)
        std::swap(state, states[NetRandom().DoorSwap.Next(0, count)]);
    Field->DistributeWalls(states, currentPlayerIndex);
}

void MatchManager::SetAllDOorsType(ScoreTypes type)
{
    for (const Ref<Door>& door : Field->fieldDoors)
        door->SetScoreType(type, 0);
}

void MatchManager::HideAllDoors(float delay)
{
    for (const Ref<Door>& door : Field->fieldDoors)
        door->DoHide(delay);
}
