#include "client/rules/economy/TrophyFunctions.h"

#include "client/rules/competition/MatchRecord.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/tuning/MatchTuningData.h"
#include "client/rules/core/tuning/WorldTuningData.h"
#include "client/rules/economy/CardFunctions.h"
#include "engine/base/Lists.h"
#include "engine/core/Random.h"

namespace GameServer {

using Registry::trophies_manager;

int64_t TrophyFunctions::GetTrophyCount() const
{
    return Registry::currencies_manager.Call("get_trophy_count").GetLong();
}

std::vector<int64_t> TrophyFunctions::GetTrophyProgressByWorld() const
{
    const Answer progress = Registry::trophies_core.Call("get", "TrophyProgressByWorld");
    return ParamExtensions::AsArray<int64_t>(progress).value_or(std::vector<int64_t>());
}

int64_t TrophyFunctions::GetMaxTrophyCount() const
{
    return trophies_manager.Call("get_max_trophy_count").GetLong();
}

int TrophyFunctions::GetWorldIndex(int64_t trophyCount) const
{
    int index = 0;
    while (index < GetMaxWorldIndex() && !IsWorldLocked(index + 1, trophyCount))
        ++index;
    return index;
}

int TrophyFunctions::GetCurrentWorldIndex() const
{
    return GetWorldIndex(GetMaxTrophyCount());
}

int TrophyFunctions::GetMaxWorldIndex() const
{
    return static_cast<int>(m_tuning->world->Worlds.size()) - 1;
}

int TrophyFunctions::GetHighestStadiumUnlocked() const
{
    return trophies_manager.Call("get_highest_unlocked_stadium").GetInt();
}

int TrophyFunctions::GetWorldUnlockThreshold(int worldIndex) const
{
    return At(m_tuning->world->Worlds, std::min(worldIndex, GetMaxWorldIndex())).MinTrophyCount;
}

int64_t TrophyFunctions::GetTrophyDeltaRequired(int worldIndex, int64_t trophyCount) const
{
    return trophyCount - At(m_tuning->world->Worlds, worldIndex).MinTrophyCount;
}

int64_t TrophyFunctions::GetTrophyDeltaRequired(int worldIndex) const
{
    return GetTrophyDeltaRequired(worldIndex, GetMaxTrophyCount());
}

bool TrophyFunctions::IsWorldLocked(int worldIndex, int64_t trophyCount) const
{
    return GetTrophyDeltaRequired(worldIndex, trophyCount) < 0;
}

bool TrophyFunctions::IsWorldLocked(int worldIndex) const
{
    return IsWorldLocked(worldIndex, GetMaxTrophyCount());
}

bool TrophyFunctions::IsCardLocked(std::string_view cardId) const
{
    return IsWorldLocked(CardFunctions(m_tuning).GetCardDivision(cardId));
}

bool TrophyFunctions::IsCardLocked(std::string_view cardId, std::shared_ptr<const TuningData> cardTuning)
{
    return TrophyFunctions(std::move(cardTuning)).IsCardLocked(cardId);
}

std::string TrophyFunctions::GetRandomBotData(int worldId) const
{
    const std::vector<std::string>& bots = At(m_tuning->world->Worlds, worldId).Bots;
    return At(bots, Random().Integer(0, static_cast<int>(bots.size())));
}

int TrophyFunctions::GetSalaryCap() const
{
    return CardFunctions(m_tuning).GetSalaryCap();
}

int TrophyFunctions::GetSalaryCap(int level) const
{
    return CardFunctions(m_tuning).GetSalaryCap(level);
}

int TrophyFunctions::ComputeTrophiesForRecord(const MatchRecord& botRecord) const
{
    const auto& points = m_tuning->match->PointMap;
    return botRecord.Wins * points.At("Win") + botRecord.Draws * points.At("Draw") +
           botRecord.Losses * points.At("Loss");
}

} // namespace GameServer
