#pragma once

#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"

// It adds $4 to the cap.
inline void BuyPass()
{
    RulesStage::Do("DEBUG_PurchaseSeasonPass");
}

// Four players at $8 and six at $6, with a glove at $2: more than a rich player may field without such a pass.
inline void FieldCostlyTeam()
{
    int seat = 0;
    for (const std::string& playing : GameStage::State()->Cards().ActiveDeckCards()) {
        const std::string star = playing.substr(0, playing.size() - 1) + (seat++ < 4 ? "5" : "3");
        RulesStage::Do("Debug_GrantCards", star, 1);
        RulesStage::Do("SwapActiveDeckCard", star, playing);
    }
}

inline void EndSeason(GameStage& game)
{
    game.Wait(TimeSpan::FromDays(31));
    RulesStage::Do("AttemptUpdateSeasonPass");
}
