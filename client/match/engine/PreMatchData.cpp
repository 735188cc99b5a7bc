#include "client/match/engine/PreMatchData.h"

#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"

namespace {

template<class Value>
std::string DeckText(const Value& pitcher, const std::vector<Value>& batters)
{
    std::string text = Format("{0}", pitcher);
    for (const Value& batter : batters)
        text += Format(" {0}", batter);
    return text;
}

} // namespace

PreMatchData::PreMatchData()
    : inningsPerMatch(static_cast<uint16_t>(gamestate()->Match().GetInningsPerMatch()))
{
    UpdateMatchUID();
}

PreMatchData& PreMatchData::Reset()
{
    PreMatchData fresh;
    fresh.debugOnlinePvpMatch = debugOnlinePvpMatch;
    fresh.opsEventId = opsEventId;
    fresh.opsEventEndTime = opsEventEndTime;
    return *this = std::move(fresh);
}

void PreMatchData::FaceTrainer(MatchType type)
{
    Reset();
    matchType = type;
    worldId = 0;
    fieldScene = Tuning::worlds()->GetFieldScenePath(worldId);
    startingPlayerIndex = 0;
    players[0].name = "You";
    players[1].name = "Trainer";
}

PreMatchData& PreMatchData::EnterEvent(const std::string& batId)
{
    const auto player = gamestate();
    Reset();
    matchType = MatchType::EVENT;
    worldId = player->Trophies().GetCurrentWorldIndex();
    auto& [own, opponent] = players;
    own.battingOrder = {player->Cards().GetActiveCardByPosition(GameServer::CardFieldPosition::DesignatedHitter)};
    own.battingOrderLevels = {player->Cards().GetCardLevel(own.battingOrder.front())};
    own.equippedBat = batId;
    opponent.battingOrder = {"SecondBase0"};
    opponent.battingOrderLevels = {1};
    return *this;
}

void PreMatchData::UpdateMatchUID()
{
    matchUID = std::to_string((Clock::UtcNow() - DateTime::FromUnixSeconds(0)).Ticks());
}

bool PreMatchData::IsOnlinePvp() const
{
    const bool foundOpponent = isVersusMatch && !onlinePvpMatchmakingFail && nextPvpMatchMode == NextPvpMatchMode::Pvp;
    return (debugOnlinePvpMatch || foundOpponent) && gamestate()->Trophies().GetMaxTrophyCount() > 0;
}

std::string PreMatchData::GetDeckString(int playerIndex) const
{
    const GameServer::MatchPlayer& side = At(players, playerIndex);
    return DeckText(side.pitcher, side.battingOrder);
}

std::string PreMatchData::GetDeckLevelsString(int playerIndex) const
{
    const GameServer::MatchPlayer& side = At(players, playerIndex);
    return DeckText(side.pitcherLevel, side.battingOrderLevels);
}
