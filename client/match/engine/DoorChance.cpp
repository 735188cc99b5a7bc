#include "client/match/engine/DoorChance.h"

#include "engine/data/JsonMapping.h"
#include "engine/data/TypeOf.h"

void SerializableDoorChance::FromJson(const Json& json, Dialect dialect)
{
    std::tie(type, chance) = ReadJson<std::pair<ScoreTypes, int>>(json, dialect);
}

Json SerializableDoorChance::ToJson(Dialect dialect) const
{
    return WriteJson(std::pair(type, chance), dialect);
}
