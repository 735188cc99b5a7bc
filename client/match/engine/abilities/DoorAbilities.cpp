// Abilities that change, move or hide the doors. None is undone: the next at-bat lays out new doors.

#include "client/audio/GameplayAudioEvents.h"
#include "client/match/engine/abilities/AbilityBase.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/random/RandomExtensions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/core/RegisterClass.h"

#include <algorithm>

namespace {

using Doors = std::vector<Ref<Door>>;

constexpr float kJumpSeconds = 0.25f;
constexpr float kSlideSeconds = 1;
constexpr float kPoofSeconds = 0.2f;

bool IsOut(const Ref<Door>& door)
{
    return door->IsOutDoor();
}

void SlideDoorsInto(const Doors& order, MatchManager& match)
{
    std::vector<DoorState> states;
    for (const Ref<Door>& door : order)
        states.push_back(door->GetDoorState());
    match.Field->fieldDoors = order;
    match.Field->SlideDoorsIntoState(states, match.currentPlayerIndex, kSlideSeconds);
}

struct DoorAbilityDataReplaceMapping {
    ScoreTypes fromType = ScoreTypes::OUT;
    ScoreTypes toType = ScoreTypes::OUT;
};
BOOST_DESCRIBE_STRUCT(DoorAbilityDataReplaceMapping, (), (fromType, toType))

// What a card's and a jersey's door change have in common.
struct DoorReplacement {
    std::optional<ScoreTypes> ReplacementOf(const Door& door) const
    {
        const auto mapping =
            std::ranges::find(replaceMapping, door.scoreType, &DoorAbilityDataReplaceMapping::fromType);
        return mapping == replaceMapping.end() ? std::nullopt : std::optional(mapping->toType);
    }

    std::vector<DoorAbilityDataReplaceMapping> replaceMapping;
    int doorsToChange = 7;
    FMODEventWrapper onFirstDoorChangeTrigger;
    FMODEventWrapper onEachDoorChangeTrigger;
};
BOOST_DESCRIBE_STRUCT(DoorReplacement, (),
                      (replaceMapping, doorsToChange, onFirstDoorChangeTrigger, onEachDoorChangeTrigger))

Routine ReplaceDoors(DoorReplacement replacement, Ref<MatchManager> match)
{
    Doors doors = match->Field->fieldDoors;
    const int doorCount = static_cast<int>(doors.size());
    if (replacement.doorsToChange < doorCount)
        for (Ref<Door>& door : doors)
            std::swap(door, doors[match->NetRandom().ReplaceDoorSelect.Next(0, doorCount)]);

    replacement.onFirstDoorChangeTrigger.Play();
    for (int replaced = 0; const Ref<Door>& door : doors) {
        const std::optional<ScoreTypes> toType = door ? replacement.ReplacementOf(*door) : std::nullopt;
        if (!toType || replaced++ >= replacement.doorsToChange)
            continue;
        replacement.onEachDoorChangeTrigger.Play();
        door->DoJump();
        co_await Seconds{kJumpSeconds};
        if (door)
            door->SetScoreType(*toType, match->currentPlayerIndex);
    }
}

template<class Data>
class DoorReplacingAbility : public AbilityWith<Data> {
    void OnActivatePostPresentation(MatchManager& match) override
    {
        m_replacing = match.StartRoutine(ReplaceDoors(*this->m_data, &match));
    }

    bool IsChangingDoors() const override { return m_replacing.IsRunning(); }

    RoutineHandle m_replacing;
};

struct DoorChangeAbilityData : DataOf<class DoorChangeAbility>, DoorReplacement {
    // Those that must still be left in the inning.
    int requiredOuts = 0;
    int requiredRunners = 0;

    BOOST_DESCRIBE_CLASS(DoorChangeAbilityData, (AbilityData, DoorReplacement), (requiredOuts, requiredRunners), (), ())
};

class DoorChangeAbility : public DoorReplacingAbility<DoorChangeAbilityData> {
    bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager& match) override
    {
        const auto canChange = [&](const Ref<Door>& door) { return m_data->ReplacementOf(*door).has_value(); };
        if (std::ssize(match.batters) < m_data->requiredRunners ||
            std::ranges::none_of(match.Field->fieldDoors, canChange))
            return false;
        return m_data->requiredOuts <= 0 || match.Gamestate()->Game().Outs() - match.outs >= m_data->requiredOuts;
    }
};

struct JerseyDoorChangeAbilityData : DataOf<class JerseyDoorChangeAbility>, DoorReplacement {
    BOOST_DESCRIBE_CLASS(JerseyDoorChangeAbilityData, (AbilityData, DoorReplacement), (), (), ())
};

// For the at-bat that can make the third hit in a row, the sixth, and so on.
class JerseyDoorChangeAbility : public DoorReplacingAbility<JerseyDoorChangeAbilityData> {
    bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager& match) override
    {
        return (match.GetCurrentHitStreak() + 1) % 3 == 0;
    }
};

struct DoorClusterAbilityData : DataOf<class DoorClusterAbility> {
    // Where the out doors gather: 1 on the left, -1 on the right, 0 at both ends.
    int groupDirection = 0;

    BOOST_DESCRIBE_CLASS(DoorClusterAbilityData, (AbilityData), (groupDirection), (), ())
};

class DoorClusterAbility : public AbilityWith<DoorClusterAbilityData> {
    void OnActivatePostPresentation(MatchManager& match) override
    {
        const int direction = m_data->groupDirection;
        if (direction < -1 || direction > 1)
            return;

        Doors order = match.Field->fieldDoors;
        const auto firstHit = std::ranges::stable_partition(order, IsOut).begin();
        const auto outs = firstHit - order.begin();
        const auto outsOnTheLeft = direction == 1 ? outs : direction == 0 ? outs / 2 : 0;
        std::rotate(order.begin() + outsOnTheLeft, firstHit, order.end());
        SlideDoorsInto(order, match);
    }
};

struct DoorStaggerAbilityData : DataOf<class DoorStaggerAbility> {
    BOOST_DESCRIBE_CLASS(DoorStaggerAbilityData, (AbilityData), (), (), ())
};

// Spreads the out doors between the others.
class DoorStaggerAbility : public AbilityWith<DoorStaggerAbilityData> {
    // By the number of out doors.
    static constexpr std::string_view kPatterns[] = {
        "........", "...X....", ".X....X.", ".X.X..X.", "X.X.X.X.", "X.X.XX.X", "X.XXXX.X", "XXX.XXXX", "XXXXXXXX",
    };

    bool SpecialTriggerCriteria(Ref<AbilityData>, MatchManager& match) override
    {
        const auto outs = std::ranges::count_if(match.Field->fieldDoors, IsOut);
        return outs >= 2 && outs <= 5;
    }

    void OnActivatePostPresentation(MatchManager& match) override
    {
        Doors remaining = match.Field->fieldDoors;
        if (remaining.size() > kPatterns[0].size())
            return;

        Doors order;
        for (const char kind : kPatterns[std::ranges::count_if(remaining, IsOut)].substr(0, remaining.size())) {
            const auto door = std::ranges::find(remaining, kind == 'X', IsOut);
            if (door == remaining.end())
                return;
            order.push_back(*door);
            remaining.erase(door);
        }
        SlideDoorsInto(order, match);
    }
};

struct PitcherFocusAbilityData : DataOf<class PitcherFocusAbility> {
    BOOST_DESCRIBE_CLASS(PitcherFocusAbilityData, (AbilityData), (), (), ())
};

// Hides all doors but one that scores, until the ball is hit.
class PitcherFocusAbility : public AbilityWith<PitcherFocusAbilityData> {
    void OnActivatePostPresentation(MatchManager& match) override
    {
        match.EvenlySpaceDoors(true);
        Doors doors = match.Field->fieldDoors;
        RandomExtensions::Shuffle(match.NetRandom().PitcherFocusDoorSelect, doors);
        const auto shown = std::ranges::find_if_not(doors, IsOut);
        if (shown == doors.end())
            return;

        (*shown)->SetSecretDoor(false);
        match.StartRoutine(
            match.Field->DoDoorSequence([] { Tuning::gameplayAudioEvents()->abilityPitcherFocus.Play(); }));
    }

    void OnBallHitMoment(MatchManager& match) override { match.StartRoutine(RevealDoors(match.Field)); }

    static Routine RevealDoors(Ref<Field> field)
    {
        Tuning::gameplayAudioEvents()->doorPoof.Play();
        for (const Ref<Door>& door : field->fieldDoors)
            door->DoPoofEffect();
        co_await Seconds{kPoofSeconds};
        for (const Ref<Door>& door : field->fieldDoors)
            door->SetSecretDoor(false);
    }
};

REGISTER_CLASS(DoorChangeAbilityData);
REGISTER_CLASS(JerseyDoorChangeAbilityData);
REGISTER_CLASS(DoorClusterAbilityData);
REGISTER_CLASS(DoorStaggerAbilityData);
REGISTER_CLASS(PitcherFocusAbilityData);

} // namespace
