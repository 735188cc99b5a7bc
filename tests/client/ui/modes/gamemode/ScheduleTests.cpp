#include "client/rules/competition/GameModeFunctions.h"
#include "client/session/GameStateApi.h"
#include "tests/support/GameStage.h"

#include <gmock/gmock.h>

#include <set>

TEST(GameModeSchedule, BothModesStillTakeTurnsInTenYears)
{
    GameStage game(Player::Rich);
    game.Wait(TimeSpan::FromDays(3650));
    std::set<std::string> keys;
    for (int day = 0; day < 10; ++day) {
        game.Wait(TimeSpan::FromDays(1));
        keys.insert(GameStage::State()->GameModes().GetActiveGameMode().Key);
    }
    EXPECT_THAT(keys, testing::IsSupersetOf({"pennant_race", "homerun_derby"}));
}
