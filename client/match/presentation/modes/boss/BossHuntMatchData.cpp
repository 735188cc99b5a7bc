#include "client/match/presentation/modes/boss/BossHuntMatchData.h"

#include "client/ui/modes/BossHuntTuning.h"
#include "engine/base/Error.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(BossHuntMatchData);
REGISTER_CLASS(BossHuntTuning);

const BossHuntMatchData::RoundData* BossHuntMatchData::MatchData::GetRound(int index) const
{
    return index < 0 ? nullptr : &At(Rounds, std::min<int64_t>(index, std::ssize(Rounds) - 1));
}

bool BossHuntMatchData::DoorAbilityRoundData::ShouldSpawnDoorAtPitchIndex(int pitchIndex) const
{
    return IndexOf(PitchIndexes, pitchIndex) >= 0;
}

void BossHuntMatchData::Validate() const
{
    if (Matches.empty() || std::ranges::any_of(Matches, [](const MatchData& match) { return match.Rounds.empty(); }))
        throw Error(Name() + " lacks the rounds of a match.");
    for (const DoorAbilityData& door : Abilities.DoorAbilities)
        if (door.Weight <= 0 || !door.Data)
            throw Error(Name() + " has a door ability without weight or data.");
}

const BossHuntMatchData::MatchData& BossHuntMatchData::GetMatchDataByBossHealth(float healthPercentage) const
{
    for (const MatchData& match : Matches)
        if (static_cast<float>(match.HealthThreshold) / 100 <= healthPercentage)
            return match;
    return At(Matches, 0);
}

float BossHuntMatchData::GetRampSize(std::string_view difficulty) const
{
    const auto found = std::ranges::find(DifficultySeteup, difficulty, &DifficultyMap::Difficulty);
    return found == DifficultySeteup.end() ? 1 : found->RampSize;
}

BossHuntMatchData::MinionSizeMap BossHuntMatchData::Find(std::string_view difficulty, MinionSizes size) const
{
    for (const DifficultyMap& map : DifficultySeteup)
        for (const MinionSizeMap& entry : map.SizeMap)
            if (map.Difficulty == difficulty && entry.Size == size)
                return entry;
    return {};
}
