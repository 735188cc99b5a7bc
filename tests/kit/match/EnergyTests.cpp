/*
 * Checks how energy refills with time, pays for matches, gets a higher maximum with the team level
 * and is offered for premium currency. Each test builds a fresh kit from the same small rules,
 * moves its clock with Wait and compares the stored balance with what the energy manager answers
 * for that moment.
 */
#include "tests/kit/Kit.h"

namespace kit::test {
namespace {

const Options kRules{.tuning = R"({"rank": {"StartingCurrency": {"Energy": 10, "Premium": 20}},
    "energy": {"RefillTime": 100, "EnergyPerXPLevel": [10, 12], "StadiumEntryRequirements": [1, 3, 3, 3]},
    "kitrules": {"Energy": {"Conversion": {"Cost": 20, "Count": 15}}}})"_json};

json::value Ask(Kit& kit, std::string_view method)
{
    // The time is passed with a fraction, yet the expected refill times stay whole.
    return kit.Ask("energy_manager", method, static_cast<double>(kit.Now()) + 0.5);
}

TEST(Energy, RefillsPointByPointUpToTheMaximum)
{
    for (const char* command : {"CheckForEnergyRefill", "UpdateEnergyData"}) {
        SCOPED_TRACE(command);
        Kit kit(kRules);
        EXPECT_EQ(Ask(kit, "get_next_time_for_refill"), 0);
        // Time spent at the maximum must not count towards a later refill.
        kit.Wait(1000);
        kit.SetBalance("Energy", 4);

        // At 100 per point, 250 turns 4 into 6 and leaves 50 to wait for the next point.
        kit.Wait(250);
        EXPECT_EQ(Ask(kit, "is_update_required"), 1);
        EXPECT_EQ(Ask(kit, "get_all_possible_energy_count"), 6);
        kit.Command(command);
        EXPECT_EQ(kit.Balance("Energy"), 6);
        EXPECT_EQ(Ask(kit, "is_update_required"), 0);
        EXPECT_EQ(Ask(kit, "get_next_time_for_refill"), kit.Now() + 50);

        kit.Wait(kDay);
        kit.Relaunch();
        kit.Command(command);
        EXPECT_EQ(kit.Balance("Energy"), 10);
        EXPECT_EQ(Ask(kit, "get_next_time_for_refill"), 0);
    }
}

TEST(Energy, PointsThatAreDuePayForAMatchAndWaitingLongerEarnsNoMore)
{
    Kit kit(kRules);
    kit.Command("DEBUG_RemoveEnergy");
    kit.Wait(kDay);
    // Entry to stadium 1 costs 3: the refill stops at 10, 7 remain, and the timer starts from this
    // moment.
    kit.Command("StartMatch", "Rival", "id", "BOT", 1, "default_bat", "", false);
    EXPECT_EQ(Ask(kit, "get_all_possible_energy_count"), 7);
    EXPECT_EQ(Ask(kit, "get_next_time_for_refill"), kit.Now() + 100);
}

TEST(Energy, ANewLevelStartsTheTimerAndAGiftBeyondTheMaximumStopsIt)
{
    Kit kit(kRules);
    // The level raises the maximum to 12 while the balance stays at 10, so 2 points are missing.
    kit.Command("Debug_AddTeamXP", 50);
    EXPECT_EQ(kit.Ask("energy_manager", "get_max_energy_count"), 12.0);
    EXPECT_EQ(Ask(kit, "get_next_time_for_refill"), kit.Now() + 100);
    EXPECT_EQ(kit.Command("DEBUG_GrantMaxEnergy").at("currency"), R"({"Energy": 2})"_json);

    kit.SetBalance("Energy", 30);
    kit.Wait(kDay);
    EXPECT_EQ(Ask(kit, "get_next_time_for_refill"), 0);
    EXPECT_EQ(Ask(kit, "get_all_possible_energy_count"), 30);
}

TEST(Energy, TheOfferTellsWhetherThePlayerCanPay)
{
    Kit kit(kRules);
    EXPECT_EQ(Ask(kit, "get_energy_conversion_data"), R"({"cost": 20, "can_afford": 1, "count": 15})"_json);
    // A balance equal to the cost was enough; one less is not.
    kit.SetBalance("Premium", 19);
    EXPECT_EQ(Ask(kit, "get_energy_conversion_data").at("can_afford"), 0);
}

} // namespace
} // namespace kit::test
