#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/rules/economy/EmotesFunctions.h"
#include "engine/base/Lists.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using enum CosmeticType;

TEST(Cosmetics, AreNewUntilTheyAreViewed)
{
    RulesStage player;
    const CosmeticsFunctions cosmetics = player.api.Cosmetics();
    player.Do("Debug_GrantCurrency", "Premium", "1000");
    player.Do("PurchaseCosmetics", "HomeRunCelebrations", "homerun_lightning", 0);
    player.Do("SetActiveHomeRun", "homerun_lightning");

    const std::vector questions{
        ASK(cosmetics.GetAll(BallTrails), "[trail_flame,trail_frost,trail_rainbow,trail_stardust]", "[]"),
        ASK(cosmetics.GetVisualKey(BallTrails, "trail_flame"), "trail_flame", ""),
        ASK(cosmetics.GetOwned(HomeRunCelebrations), "[homerun_lightning]", "[]"),
        ASK(cosmetics.IsOwned(HomeRunCelebrations, "homerun_lightning"), "true", "false"),
        ASK(cosmetics.IsOwned(BallTrails, "trail_flame"), "false"),
        ASK(cosmetics.GetActive(HomeRunCelebrations), "homerun_lightning", ""),
        ASK(cosmetics.GetNew(HomeRunCelebrations), "[homerun_lightning]", "[]"),
        ASK(cosmetics.GetNewCount(HomeRunCelebrations), "1", "0"),
        ASK(cosmetics.GetAllNewCount(), "1", "0"),
    };
    ExpectAnswers(player, questions);

    player.Do("SetViewedNewHomeRuns");
    EXPECT_EQ(cosmetics.GetNewCount(HomeRunCelebrations), 0);
}

TEST(Emotes, AreEquippedInTheOrderOfTheirPlaces)
{
    RulesStage player;
    const EmotesFunctions emotes = player.api.Emotes();
    player.Do("Debug_GrantCurrency", "Premium", "1000");
    player.Do("PurchaseCosmetics", "Emotes", "emoji_fox_shrug", 0);
    player.Do("SetActiveEmote", "emoji_fox_shrug", 1);

    const std::vector questions{
        ASK(emotes.GetEmote("emoji_bear_sad"), "{TextLoc:EMOJI_BEAR_SAD,VisualKey:emoji_bear_sad,PersonalityType:SAD}",
            "null"),
        ASK(emotes.GetEmote("hat"), "null"),
        ASK(emotes.GetEmoteCooldown(), "3.0", "0.0"),
        ASK(emotes.GetOwnedEmotes().size(), "11", "0"),
        ASK(IndexOf(emotes.GetActiveEmotes(), "emoji_fox_shrug"), "1", "-1"),
        ASK(emotes.GetNewEmotes(), "[emoji_fox_shrug]", "[]"),
        ASK(emotes.GetNewEmotesCount(), "1", "0"),
    };
    ExpectAnswers(player, questions);
}

} // namespace
} // namespace GameServer
