#include "tests/kit/progress/Progress.h"

namespace kit::test {
namespace {

using namespace testing;

constexpr std::string_view kPass = "seasonpass_manager";

class SeasonPass : public Test {
protected:
    SeasonPass() { kit.Command("AttemptUpdateSeasonPass"); }

    Kit kit{{.tuning = R"({"kitrules": {"SeasonPass": {"Start": 1736164800, "Duration": 864000, "RequiredMatches": 0,
        "StartingTickets": 10, "SkipTierCost": {"Premium": 50}, "TemporarySalaryCap": 4, "Tiers": [
            {"Tickets": 10, "Free": {"Currency": {"Fame": 1}}, "Premium": {"Currency": {"Fame": 100}}},
            {"Tickets": 25, "Free": {"Currency": {"Fame": 2}}, "Premium": {"SalaryCapIncrease": 1}},
            {"Tickets": 80, "Free": {"Currency": {"Fame": 3}}, "Premium": {"Currency": {"Fame": 300}}}]}}})"_json}};
};

TEST_F(SeasonPass, ReachedTiersAreClaimedOnceAndThePremiumLaneNeedsThePass)
{
    kit.SetBalance("SeasonTicket", 30);
    EXPECT_THAT(kit.Ask(kPass, "get_progress"), Includes(R"({
        "Current": 30, "CurrentLevel": 2, "PrevTarget": 25, "NextTarget": 80,
        "FreeRewards": [{"Available": true}, {"Available": true, "Tickets": 25}, {"Available": false}],
        "PremiumRewards": [{"Available": false}, {"Available": false}, {"Available": false}]})"_json));
    EXPECT_EQ(kit.Ask(kPass, "get_progress_requirements_for_index", 1), R"({"PrevTarget": 10, "NextTarget": 25})"_json);

    EXPECT_EQ(Collect(kit, kit.Command("GrantSeasonPassFreeReward", 25)).at_pointer("/currency/Fame"), 2);
    for (const int tickets : {25, 80, 12, 0})
        EXPECT_EQ(kit.Command("GrantSeasonPassFreeReward", tickets), kNoPendingReward) << tickets;
    EXPECT_EQ(kit.Command("GrantSeasonPassPremiumReward", 10), kNoPendingReward);

    BuyProduct(kit, "season_pass");
    EXPECT_EQ(kit.Ask(kPass, "get_available_rewards_count"), 3);
    EXPECT_EQ(Collect(kit, kit.Command("GrantSeasonPassPremiumReward", 25)).at("salaryCapIncrease"), 1);
    EXPECT_EQ(kit.Ask(kPass, "get_progress").at_pointer("/PremiumRewards/1/Claimed"), true);
}

TEST_F(SeasonPass, SkippingBuysExactlyTheNextTier)
{
    const struct {
        int gems, gemsLeft, tickets;
    } skips[] = {{49, 49, 10}, {60, 10, 25}, {50, 0, 80}, {50, 50, 80}};
    for (const auto& skip : skips) {
        kit.SetBalance("Premium", skip.gems);
        kit.Command("PurchaseNextSeasonTier");
        EXPECT_EQ(kit.Balance("Premium"), skip.gemsLeft);
        EXPECT_EQ(kit.Balance("SeasonTicket"), skip.tickets);
    }
    EXPECT_EQ(kit.Ask(kPass, "has_completed_all_progress"), 1);
    EXPECT_THAT(kit.Ask(kPass, "get_progress"), Includes(R"({"CurrentLevel": 3, "NextTarget": -1})"_json));
}

TEST_F(SeasonPass, TheAcceleratorsTicketsComeOnce)
{
    EXPECT_EQ(kit.Ask(kPass, "get_skip_tiers", 50), 1);
    EXPECT_EQ(kit.Ask(kPass, "get_new_player_pass_ticket_reward_amount"), 100);
    Collect(kit, BuyProduct(kit, "season_pass_accelerator"));
    kit.Command("SetAcceleratorPurchased", true);
    EXPECT_EQ(kit.Balance("SeasonTicket"), 60);
    EXPECT_EQ(kit.Ask(kPass, "get_accelerator_purchased", true), 60);
    EXPECT_EQ(kit.Ask(kPass, "get_accelerator_purchased", false), 0);
    EXPECT_EQ(kit.Ask(kPass, "has_purchased_season_pass"), 1);
}

TEST_F(SeasonPass, ANewSeasonTakesTicketsClaimsPassAndTheExtraCap)
{
    kit.SetBalance("SeasonTicket", 70);
    kit.Command("GrantSeasonPassFreeReward", 10);
    kit.Command("DEBUG_PurchaseSeasonPass");
    kit.Command("SeasonPassShown");
    Travel(kit, 10 * kDay - 1);
    kit.Command("AttemptUpdateSeasonPass");
    EXPECT_EQ(kit.Ask(kPass, "get_shown"), 1);
    EXPECT_EQ(kit.Ask("cards_core", "get_extra_salary_cap_additions"), 4);

    Travel(kit, 1);
    EXPECT_EQ(kit.Ask(kPass, "is_update_required", kit.Now()), 1);
    kit.Command("AttemptUpdateSeasonPass");
    for (const char* flag :
         {"is_update_required", "has_purchased_season_pass", "get_shown", "can_show_new_player_season_pass"})
        EXPECT_EQ(kit.Ask(kPass, flag), 0) << flag;
    EXPECT_EQ(kit.Ask(kPass, "get_end_time"), kStartTime + 20.0 * kDay);
    EXPECT_EQ(kit.Balance("SeasonTicket"), 10);
    EXPECT_EQ(kit.Ask(kPass, "get_available_rewards_count"), 1);
    EXPECT_EQ(kit.Ask("cards_core", "get_extra_salary_cap_additions"), 0);
    EXPECT_EQ(kit.Ask("seasonpass_core", "get", "ShowRosterSalaryCapDrop", false), 1);
    kit.Command("SetSeenSalaryCapDrop");
    EXPECT_EQ(kit.Ask("seasonpass_core", "get", "ShowRosterSalaryCapDrop", false), 0);
}

TEST_F(SeasonPass, TheEndPaysTheTiersThatWereReachedAlsoByUnclaimedQuests)
{
    kit.Command("DEBUG_PurchaseSeasonPass");
    Collect(kit, kit.Command("GrantSeasonPassFreeReward", 10));
    kit.Command("DEBUG_CompleteQuests", "SeasonPassWeeklyQuests");
    kit.Wait(35 * kDay);
    kit.Command("AttemptUpdateSeasonPass");
    EXPECT_THAT(CollectAtHub(kit), Includes(R"({"currency": {"Fame": 102}, "salaryCapIncrease": 1})"_json));
    EXPECT_EQ(kit.Balance("SeasonTicket"), 10);
}

TEST_F(SeasonPass, WhatIsBoughtAfterTheSeasonsEndIsNotLostToTheUpdate)
{
    for (const char* product : {"season_accelerator", "season_pass_accelerator"}) {
        Travel(kit, 10 * kDay);
        Collect(kit, BuyProduct(kit, product));
        kit.Command("AttemptUpdateSeasonPass");
        EXPECT_EQ(kit.Balance("SeasonTicket"), 60) << product;
    }
    EXPECT_EQ(kit.Ask(kPass, "has_purchased_season_pass"), 1);
}

TEST(SeasonPassLock, TheSeasonIsAnnouncedAndPaysOnlyOnceItsScreenOpens)
{
    Kit kit;
    kit.Command("AttemptUpdateSeasonPass");
    for (int left = 5; left > 0; --left) {
        EXPECT_EQ(kit.Ask(kPass, "get_matches_required"), left);
        EXPECT_EQ(kit.Ask(kPass, "get_shown"), 1);
        EXPECT_EQ(kit.Command("GrantSeasonPassFreeReward", 10), kNoPendingReward);
        PlayFreeMatch(kit, 0, 1);
    }
    EXPECT_EQ(kit.Ask(kPass, "get_shown"), 0);
    EXPECT_THAT(kit.Ask(kPass, "get_progress"), Includes(R"({"CurrentLevel": 1})"_json));
    Collect(kit, kit.Command("GrantSeasonPassFreeReward", 10));
}

} // namespace
} // namespace kit::test
