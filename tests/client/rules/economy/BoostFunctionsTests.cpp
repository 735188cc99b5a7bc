#include "client/rules/economy/BoostFunctions.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

TEST(Boosts, TellWhatThereIsAndWhatIsLeftInAnInning)
{
    RichPlayer player;
    player.Do("UseBoost", "power_surge", 1);
    player.tuning->boosts->Boosts.At("iron_wall").Hidden = true;
    player.tuning->boosts->Boosts.Add("retired", {});
    const BoostFunctions boosts = player.api.Boosts();

    const size_t allButTheRetired = player.tuning->boosts->Boosts.size() - 1;
    const std::vector questions{
        ASK(boosts.Enabled(), "true"),
        ASK(boosts.MaxUsesPerInning(), "1"),
        ASK(boosts.Settings().BoostTurnWaitTime, "2.0"),
        ASK(boosts.EnabledBoosts().size() == allButTheRetired, "true"),
        ASK(boosts.HiddenBoosts(), "[iron_wall]"),
        ASK(boosts.IsBoostEnabled("iron_wall"), "true"),
        ASK(boosts.IsBoostEnabled("retired"), "false"),
        ASK(boosts.IsBoostHidden("iron_wall"), "true"),
        ASK(boosts.IsBoostHidden("unknown"), "false"),
        ASK(boosts.GetBoostTuning("unknown") == nullptr, "true"),
        ASK(boosts.GetBoostType("iron_wall"), "Defensive"),
        ASK(boosts.GetBoostType("unknown"), ""),
        ASK(boosts.GetBoostCost("iron_wall"), "{Premium:10}"),
        ASK(boosts.GetBoostCost("unknown"), "{}"),
        ASK(boosts.GetBoostPurchases("power_surge"), "1", "0"),
        ASK(boosts.GetActiveBoosts(), "[power_surge,]", "[,]"),
        ASK(boosts.CanUseBoost("power_surge", 1), "false"),
        ASK(boosts.CanUseBoost("power_surge", 2), "true", "false"),
        ASK(boosts.CanUseBoost(0), "true"),
        ASK(boosts.CanUseBoost(1), "false"),
    };
    ExpectAnswers(player, questions);
}

} // namespace
} // namespace GameServer
