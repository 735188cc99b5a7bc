#pragma once

#include "engine/base/Files.h"
#include "engine/base/Strings.h"
#include "engine/device/Folders.h"
#include "tests/support/GameStage.h"
#include "tests/support/RulesStage.h"

// The shipped pass leaves the cap alone. From here on a pass adds $4 to it.
inline void BuyPassThatRaisesTheCap(GameStage& game)
{
    constexpr auto kFile = "tuning/kitrules.json";
    game.WriteContent(kFile, Replace(Files::ReadText(Folders::Packaged() / kFile), R"("TemporarySalaryCap": 0)",
                                     R"("TemporarySalaryCap": 4)"));
    game.Restart();
    RulesStage::Do("DEBUG_PurchaseSeasonPass");
}

inline void EndSeason(GameStage& game)
{
    game.Wait(TimeSpan::FromDays(31));
    RulesStage::Do("AttemptUpdateSeasonPass");
}
