#include "client/rules/competition/EliminationTournamentFunctions.h"
#include "client/rules/core/state/OpEventInfo.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

struct EliminationTournaments : testing::Test, RichPlayer {
    const EliminationTournamentFunctions cups = api.EliminationTournament();
    const OpEventInfo event = WaitFor(OpsTuningType::EliminationTournament);
    const std::string& key = event.modeKey;
};

TEST_F(EliminationTournaments, ALossCallsForABuyBackInThatEventOnly)
{
    EXPECT_FALSE(cups.IsParticipatingInEvent("") || cups.HasToBuyBack("") || cups.HasToBuyBack(event.modeId));
    Do("EnterEliminationTournament", "Pro");
    EXPECT_TRUE(cups.IsParticipatingInEvent(event.modeId));
    EXPECT_EQ(cups.GetCurrentSelectedDifficulty(), "Pro");

    for (const bool won : {true, true, false}) {
        EXPECT_FALSE(cups.HasToBuyBack(event.modeId));
        Do("PlayCurrentEliminationTournament", won);
    }
    EXPECT_EQ(std::tuple(cups.GetWins(), cups.GetLoses(), cups.GetBuyBackCount()), std::tuple(2, 1, 0));
    EXPECT_TRUE(cups.HasToBuyBack(event.modeId));
    EXPECT_FALSE(cups.HasToBuyBack("another"));

    Do("BuyBackEliminationTournament");
    EXPECT_EQ(cups.GetBuyBackCount(), 1);
    EXPECT_FALSE(cups.HasToBuyBack(event.modeId) || cups.HasForfeited());
    Do("ForfeitEliminationTournament");
    EXPECT_TRUE(cups.HasForfeited());
}

TEST_F(EliminationTournaments, TheLadderComesFromTheTuningAndTheLastBuyBackCostRepeats)
{
    tuning->eliminationtournament->Tournaments.At(key).Difficulties.At("Rookie") = {};
    ExpectAnswers(*this,
                  {
                      ASK(cups.GetVisualKey(key), "knockout_cup"),
                      ASK(cups.GetAllDificulties(key), "[Rookie,Pro]", "[]"),
                      ASK(cups.GetDifficultyCount(key), "2"),
                      ASK(cups.GetRequiredTeamLevelForDifficulty(key, "Pro"), "5"),
                      ASK(cups.GetTournamentEntryCost(key, "Pro"), "{Regular:500}"),
                      ASK(cups.GetAllMatchRewardCrate(key, "Pro"),
                          "[cup_ruby,cup_ruby,cup_sapphire,cup_sapphire,event_pack_big]"),
                      ASK(cups.GetMatchRewardCrate(key, "Pro", 2), "cup_sapphire"),
                      ASK(cups.GetMatchRewardCrate(key, "Pro", cups.GetTotalMatchesCount(key, "Pro")), "LookupError"),
                      ASK(cups.GetTotalAllowedBuyBacks(key, "Pro"), "2"),
                      ASK(cups.GetBuyBackCost(key, "Pro", 0), "{Premium:30}"),
                      ASK(cups.GetBuyBackCost(key, "Pro", 5), "{Premium:60}"),
                      ASK(cups.GetBuyBackCost(key, "Pro", -1), "LookupError"),
                      ASK(cups.GetBuyBackCost(key, "Rookie", 0), "LookupError"),
                      ASK(cups.GetAllMatchRewardCrate(key, "Rookie"), "[]"),
                      ASK(cups.GetLossesAllowed("unknown"), "LookupError"),
                      ASK(cups.GetWins(), "0"),
                  });
}

} // namespace
} // namespace GameServer
