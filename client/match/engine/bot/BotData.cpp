#include "client/match/engine/bot/BotData.h"

#include "client/rules/core/random/RandomExtensions.h"
#include "engine/base/Rounding.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(DoorRatingData);
REGISTER_CLASS(BotData);
REGISTER_CLASS(BotDataTuning);

std::optional<int> DoorRatingData::HitValue(ScoreTypes type) const
{
    switch (type) {
    case ScoreTypes::SINGLE:
        return SINGLE_DOOR_VALUE;
    case ScoreTypes::DOUBLE:
        return DOUBLE_DOOR_VALUE;
    case ScoreTypes::TRIPLE:
        return TRIPPLE_DOOR_VALUE;
    case ScoreTypes::HOME_RUN:
        return HR_DOOR_VALUE;
    default:
        return std::nullopt;
    }
}

std::vector<int> DoorRatingData::RetrieveDoorRatings(const std::vector<RatedDoor>& doors,
                                                     const std::vector<Vector3>& fielders,
                                                     Vector3 battingPosition) const
{
    const auto asNeighbor = [&](size_t index) { return HitValue(doors[index].scoreType) ? hitNeighbor : outNeighbor; };
    std::vector<int> ratings;
    for (size_t i = 0; i < doors.size(); ++i) {
        const bool isFirst = i == 0;
        const bool isLast = i + 1 == doors.size();
        ratings.push_back(
            HitValue(doors[i].scoreType).value_or(OUT_DOOR_VALUE) + (isFirst || isLast ? edgeModifier : 0) +
            (isFirst ? 0 : asNeighbor(i - 1)) + (isLast ? 0 : asNeighbor(i + 1)) +
            (IsFilderinFront(doors[i].position, fielders, battingPosition) ? blockedByFielderModifier : 0));
    }
    return ratings;
}

bool DoorRatingData::IsFilderinFront(Vector3 doorPosition, const std::vector<Vector3>& fielders,
                                     Vector3 battingPosition)
{
    const Vector3 toDoor = (doorPosition - battingPosition).Normalized();
    return std::ranges::any_of(
        fielders, [&](Vector3 fielder) { return Dot((fielder - battingPosition).Normalized(), toDoor) >= 0.995f; });
}

BotSwingTypes BotData::GetRandomSwingType(const vtDictionary<std::string, float>& overrides, float effectiveness) const
{
    RandomExtensions::Distribution<BotSwingTypes> candidates;
    for (const auto& [type, chance] : botSwingChances)
        if (const float* change = overrides.Find(EnumName(type)))
            candidates.emplace_back(chance + RoundTowardZero(*change * effectiveness), type);

    const auto drawn =
        RandomExtensions::DrawByWeight(candidates, 1, [](int total) { return Random().Integer(0, total); });
    return drawn.empty() ? BotSwingTypes::RANDOM_SWING : drawn.front();
}

BotEmotePersonalities BotData::GetRandomPersonality() const
{
    if (emotePersonalityList.empty())
        return BotEmotePersonalities::NONE;
    return emotePersonalityList[Random().Integer(0, static_cast<int>(emotePersonalityList.size()))];
}

void BotDataTuning::OnLoaded()
{
    m_dataById.Clear();
    for (const BotDataEntry& entry : BotDataEntries)
        m_dataById.Set(entry.Id, entry.BotData);
}
