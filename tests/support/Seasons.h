#pragma once

#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "engine/base/Files.h"
#include "engine/base/Strings.h"
#include "engine/device/Folders.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"

// The shipped pass leaves the cap alone. From here on a pass adds $4 to it.
inline void LetThePassRaiseTheCap(GameStage& game)
{
    constexpr auto kFile = "tuning/kitrules.json";
    game.WriteContent(kFile, Replace(Files::ReadText(Folders::Packaged() / kFile), R"("TemporarySalaryCap": 0)",
                                     R"("TemporarySalaryCap": 4)"));
    game.Restart();
}

inline void BuyPassThatRaisesTheCap(GameStage& game)
{
    LetThePassRaiseTheCap(game);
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
