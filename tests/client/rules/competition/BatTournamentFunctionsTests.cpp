#include "client/rules/competition/BatTournamentFunctions.h"
#include "client/rules/core/random/pyRandom.h"
#include "client/rules/core/state/OpEventInfo.h"
#include "tests/support/Questions.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

struct BatTournaments : testing::Test, RichPlayer {
    const BatTournamentFunctions bats = api.BatTournament();
    const OpEventInfo event = WaitFor(OpsTuningType::BatTournament);
    const std::string& key = event.modeKey;

    BatTournaments()
    {
        tuning->battournament->Tournaments.At(key).BatBonusMapping = {
            {"three", {{50, 1.25f}, {30, 1.5f}, {20, 3.5f}}}, {"single", {{1, 2.5f}}}, {"empty", {}}};
    }
};

TEST_F(BatTournaments, TheTiersGiveTheRangeAndTheLevelOfABonus)
{
    ExpectAnswers(
        *this,
        {
            ASK(bats.GetParticipatingBats(key), "[three,single,empty]"),
            ASK(bats.GetParticipatingBats("unknown"), "null"),
            ASK(bats.GetVisualKey("unknown"), "LookupError"),
            ASK(bats.GetBatBonusCoinsMin(key, "three"), "1.25"),
            ASK(bats.GetBatBonusCoinsMax(key, "three"), "3.5"),
            ASK(bats.GetBatBonusRewardLevel(key, "three", 1.25f), "GroupA"),
            ASK(bats.GetBatBonusRewardLevel(key, "three", 9), "GroupB"),
            ASK(bats.GetBatBonusRewardLevel(key, "three", 3.5f), "GroupC"),
            ASK(bats.GetBatBonusRewardLevel(key, "single", bats.GetBatBonusCoins(key, "single", false)), "GroupA"),
            ASK(bats.GetBatBonusRewardLevel(key, "other", 0), "None"),
            ASK(bats.GetBatBonusCoinsMax(key, "other") + bats.GetBatBonusCoins(key, "other", false) == 0, "true"),
            ASK(bats.GetBatBonusCoinsMin(key, "empty"), "LookupError"),
            ASK(bats.GetBatBonusCoins(key, "empty", false), "LookupError"),
        });
}

TEST_F(BatTournaments, TheBackendCanRepeatADrawFromTheTournamentsPool)
{
    pyRandom::Initialize(kTeamId, std::make_shared<pyRandom::Seeds>());
    std::vector<float> drawn;
    for (int draw = 0; draw < 20; ++draw)
        drawn.push_back(bats.GetBatBonusCoins(key, "three", true));

    pyRandom::Initialize(kTeamId, std::make_shared<pyRandom::Seeds>());
    for (const float bonus : drawn) {
        const int lot = pyRandom::Next(key, 100);
        EXPECT_EQ(bonus, lot < 50 ? 1.25f : lot < 80 ? 1.5f : 3.5f);
    }
}

TEST_F(BatTournaments, TheIntroShowsUntilThePlayerHasJoinedThatEvent)
{
    EXPECT_TRUE(bats.ShouldShowIntroPopup(event.modeId));
    Do("UpdateBatTournamentMode", event.modeId, key);
    EXPECT_FALSE(bats.ShouldShowIntroPopup(event.modeId));
    EXPECT_TRUE(bats.ShouldShowIntroPopup("next"));
}

} // namespace
} // namespace GameServer
