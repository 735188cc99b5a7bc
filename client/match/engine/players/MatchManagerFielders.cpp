/*
 * Fills the field for the side that is not batting, in two steps: spots are drawn into
 * fieldersFieldPositionMap, and a figure is then spawned on each spot that has none. Fielders who
 * go leave the list at once, but their figures live on until they have walked to an exit. The
 * draws come from the shared sources, so both peers must make the same calls in the same order.
 */
#include "client/match/engine/abilities/EquipmentManager.h"
#include "client/match/engine/abilities/EquipmentOperations.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Fielder.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/competition/MatchPlayer.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Lists.h"

void MatchManager::RandomizeFielders()
{
    // Empties the list at once, so a following UpdateFielders counts no departing figure as
    // holding a spot.
    ClearFielders();
    fieldersFieldPositionMap.clear();

    int count = Side(GetNextPlayerIndex()).fieldersToAdd;
    const auto item =
        EquipmentManager->GetEquipment(EquipmentOperations::ChanceToRemoveEnemyFielder, currentPlayerIndex);
    // Equipment is drawn from only when the item is valid, so both peers must agree on what the
    // batting side carries.
    if (item.Valid && item.GetMultiplier() >= static_cast<float>(NetRandom().Equipment.Next(100)))
        --count;

    // The cap ends the search when the spots run out, and a count of zero or less draws none. Each
    // draw is shown the spots already taken.
    for (int i = 0; i < std::min(count, ::Field::kFielderSpots); ++i)
        fieldersFieldPositionMap.push_back(
            ::Field::GetFreeFieldingPosition(NetRandom().FieldingPosition, fieldersFieldPositionMap));
}

void MatchManager::UpdateFielders()
{
    // Goes through a copy, because AddFielder can append to the list itself.
    for (const CardFieldPosition spot : std::vector(fieldersFieldPositionMap))
        if (std::ranges::none_of(fielders, [&](Ref<Fielder> fielder) { return fielder->fieldPosition == spot; }))
            AddFielder(GetNextPlayerIndex(), spot);
}

void MatchManager::AddFielder(int playerIndex, CardFieldPosition position)
{
    // Spots from UpdateFielders are already listed; one that is asked for directly is recorded
    // here.
    if (IndexOf(fieldersFieldPositionMap, position) < 0)
        fieldersFieldPositionMap.push_back(position);

    // Two separate draws, always across before along, so the offset spreads over a square and not
    // just a circle's rim: draws of 0.25 and 0.5 give 1 and -1.
    const float across = std::sin(2 * kPi * NetRandom().AddFielderPos.NextFloat());
    const float along = std::cos(2 * kPi * NetRandom().AddFielderPos.NextFloat());
    const Vector3 place = Field->GetTransformByBaseballPlayerPosition(position)->Position() +
                          Vector3{across, 0, along} * Gamestate()->Game().FielderRandomSpawnRange();
    // The direction leads away from home, and since a model looks along its -z, the figure faces
    // home.
    const Quaternion facingHome =
        Quaternion::LookAlong(place - Field->basesTransforms[::Field::kHomePlate]->Position());

    const Ref<Fielder> fielder =
        Instantiate(fielderTemplate, place, facingHome, WorldRoot->Owner())->GetComponent<Fielder>();
    fielder->fieldPosition = position;
    fielder->OnBallCatch.Add(this, &MatchManager::OnFielderCatchBall);
    fielders.push_back(fielder);
    fielder->DoDropEffect();

    // A line-up may lack that position. The figure then stays as its template has it.
    const auto [card, level] = FindPlayerCardByPosition(playerIndex, position);
    if (card.empty())
        return fielder->SetUniform(At(playerUniforms, playerIndex));
    SetCurrentUniform(fielder, playerIndex, card);
    fielder->SetMeshes(card);
    fielder->ChangeSize(CalculateFielderSize(card, level, playerIndex));
    SetCurrentGlove(fielder, playerIndex, false);
}

std::pair<std::string, int> MatchManager::FindPlayerCardByPosition(int playerIndex, CardFieldPosition position) const
{
    const GameServer::MatchPlayer& side = Side(playerIndex);
    // The pitcher has fields of its own on the side, so the batting order is not searched for it.
    if (position == CardFieldPosition::Pitcher)
        return {side.pitcher, side.pitcherLevel};

    const GameServer::CardFunctions cards = Gamestate()->Cards();
    // The first card with that position wins, and its level lies at the same index. If none fits,
    // the empty name tells AddFielder to put on the uniform alone.
    for (size_t i = 0; i < side.battingOrder.size(); ++i)
        if (cards.GetCardFieldPosition(side.battingOrder[i]) == position)
            return {side.battingOrder[i], At(side.battingOrderLevels, i)};
    return {"", 0};
}

float MatchManager::CalculateFielderSize(const std::string& cardId, int level, int playerIndex) const
{
    using enum EquipmentOperations;
    float bonusPercent = 0;
    if (const auto item = EquipmentManager->GetEquipment(FielderSize, playerIndex); item.Valid)
        bonusPercent += item.GetMultiplier();
    // Counts what the other side has scored in this inning: a multiplier of 5 and 3 points add 15
    // percent.
    if (const auto item = EquipmentManager->GetEquipment(FielderGrowForRestOfInningEveryPoint, playerIndex); item.Valid)
        bonusPercent +=
            item.GetMultiplier() * static_cast<float>(GetPlayerCurrentInningScore(GetNextPlayerIndex(playerIndex)));

    const GameServer::GameFunctions game = Gamestate()->Game();
    const float card = Tuning::cards()->GetFielderSizePercentage(cardId, level) / 100;
    // The bonus enlarges the card's own share: 40 percent with a bonus of 50 gives 0.4 + 0.2, or
    // 0.6 of the way from the smallest to the largest scale. A card at 0 stays smallest whatever
    // the bonus.
    return Lerp(game.FielderMinScale(), game.FielderMaxScale(), card + bonusPercent / 100 * card);
}

void MatchManager::RemoveFielders(int count)
{
    // A count above the number of fielders simply empties the field.
    for (; count > 0 && !fielders.empty(); --count) {
        const int index = NetRandom().RemoveFielder.Next(0, static_cast<int>(fielders.size()));
        ClearFielder(fielders[index]);
        RemoveAt(fielders, index);
    }
}

void MatchManager::ClearFielders()
{
    for (const Ref<Fielder>& fielder : std::exchange(fielders, {}))
        ClearFielder(fielder);
}

void MatchManager::ClearFielder(Ref<Fielder> fielder)
{
    // Takes the nearest exit, so the field must have at least one.
    fielder->WalkOff(std::ranges::min(Field->fielderExitTransforms, {}, [&](Ref<Transform> exit) {
        return Distance(exit->Position(), fielder->GetTransform()->Position());
    }));
}
