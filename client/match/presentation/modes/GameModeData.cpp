#include "client/match/presentation/modes/GameModeData.h"

#include "client/match/engine/ball/PitchData.h"
#include "client/rules/core/tuning/BatsTuningData.h"
#include "client/rules/core/tuning/GameModesTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/session/GameServerManager.h"
#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"

#include <numeric>

REGISTER_CLASS(HomerunDerbyGameModeData);
REGISTER_CLASS(PennantRaceGameModeData);

namespace {

constexpr size_t kRamps = 3;

const GameServer::GameModesTuningData::GameModesNode& RulesOf(const GameModeData& mode)
{
    return GameServerManager::Tuning()->gamemodes->GameModes.At(mode.gameModeTuningKey);
}

void SumSizes(GameModeData::PitchRound& round)
{
    round.sizeSum = std::reduce(round.sizes.begin(), round.sizes.end());
}

DoorScoreModifier ParseDoor(const std::string& text)
{
    if (text.find("out") != text.npos)
        return {.isOut = true};
    if (text.find('x') != text.npos) {
        if (const auto multiplier = TryParseNumber<float>(text.substr(1)))
            return {.multiplier = *multiplier};
    } else if (const auto points = TryParseNumber<int>(text)) {
        return {.points = *points};
    }
    throw Error(Format("The door '{0}' is neither an out, a multiplier nor points.", text));
}

int ScoreAfter(const DoorScoreModifier& door, int score)
{
    return door.multiplier > 0 ? RoundTowardZero(static_cast<float>(score) * door.multiplier) : score + door.points;
}

} // namespace

int GameModeData::GetThreshouldCount() const
{
    return static_cast<int>(RulesOf(*this).Thresholds.size());
}

int GameModeData::GetThresholdScore(int index) const
{
    return At(RulesOf(*this).Thresholds, index).Points;
}

std::string GameModeData::GetThresholdReward(int index) const
{
    return At(RulesOf(*this).Thresholds, index).RewardCrateId;
}

int GameModeData::GetScoreBelowThreshold(int index) const
{
    return index + 1 < GetThreshouldCount() ? GetThresholdScore(index + 1) : 0;
}

int GameModeData::GetMaxScore() const
{
    int highest = 0;
    for (const auto& threshold : RulesOf(*this).Thresholds)
        highest = std::max(highest, threshold.Points);
    return highest;
}

std::vector<std::string> GameModeData::GetAvailableBats() const
{
    return GameServerManager::Tuning()->bats->GetActualBats(RulesOf(*this).AvailableBats);
}

vtDictionary<std::string, GameServer::CurrencyDict> GameModeData::GetBatPrices() const
{
    vtDictionary<std::string, GameServer::CurrencyDict> prices;
    for (const auto& [batId, price] :
         GameServerManager::Tuning()->bats->GetActualBats(RulesOf(*this).EventBatSecialPrices))
        prices.Set(batId, price);
    return prices;
}

void HomerunDerbyGameModeData::OnLoaded()
{
    for (PitchRoundScoreType& round : rounds) {
        SumSizes(round);
        if (round.ramps.size() != kRamps)
            round.ramps.assign(kRamps, 0);
    }
}

void PennantRaceGameModeData::OnLoaded()
{
    highestScorePossible = 0;
    for (PitchRoundScoreModifier& round : rounds) {
        SumSizes(round);
        round.doorModifiers.clear();
        const int before = highestScorePossible;
        for (const std::string& text : round.doors.values) {
            round.doorModifiers.push_back(ParseDoor(text));
            highestScorePossible = std::max(highestScorePossible, ScoreAfter(round.doorModifiers.back(), before));
        }
    }
}

const std::vector<std::string>& PennantRaceGameModeData::GetRoundDoors(int roundIndex) const
{
    return At(rounds, roundIndex).doors.values;
}

const std::vector<float>& PennantRaceGameModeData::GetWallSizePercentage(int roundIndex) const
{
    return At(rounds, roundIndex).sizes;
}
