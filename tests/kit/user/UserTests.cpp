#include "tests/kit/Kit.h"

namespace kit::test {
namespace {

using namespace testing;

int64_t CountSetFlags(Kit& kit)
{
    const json::object flags = kit.Ask("user_core", "get", "CalloutState").as_object();
    return std::ranges::count_if(flags, [](const auto& flag) { return flag.value().as_bool(); });
}

TEST(NewPlayer, StartsWithWhatTheTuningGives)
{
    Kit kit({.tuning = R"({"rank": {"StartingCurrency": {"Fame": 7}, "TeamLevel": {"XPLevels": [0, 11]}},
        "crates": {"CrateTypes": {"Free": {"WaitTime": 100, "StartCrates": 2}}}})"_json});
    const json::value starters = kit.Tuning("cards", "/StarterCards");
    const json::value data = kit.Document("/GameData");

    EXPECT_THAT(data, Includes(R"({"Version": 6, "Currency": {"balance": {"Fame": 7, "GenericToken": 0}},
        "Cards": {"CardUpgradeProgress": {"XP": {"Level": 0, "NextLevelTarget": 11}}},
        "Trophies": {"CurrentWorldIndex": 1}, "Crates": {"MatchCrates": [{"Key": ""}, {}, {}, {"Division": 1}]},
        "SeasonTournament": {"QualifiedRound": -1}, "MaxIAPPurchase": 0.0})"_json));
    EXPECT_EQ(data.at_pointer("/Cards/Decks"), json::array(2, starters));
    EXPECT_EQ(data.at_pointer("/Cards/Owned").as_object().size(), starters.as_array().size());
    EXPECT_EQ(data.at_pointer("/Crates/CrateQueues/Free/prevTime"), kStartTime - 200);
    EXPECT_EQ(data.at_pointer("/Emotes/Active").as_array().size(), 10);
    EXPECT_EQ(data.at_pointer("/User/CalloutState").as_object().size(), 37);
    EXPECT_EQ(kit.Ask("user_manager", "get_start_date"), static_cast<double>(kStartTime));
    EXPECT_EQ(kit.Ask("user_core", "get", "HasChangedName"), 0);
}

TEST(NewPlayer, CreatingOrRepairingAgainChangesNothing)
{
    Kit kit;
    kit.SetBalance("Regular", 3);
    const std::string before = json::serialize(kit.Document());
    kit.Command("CreateNewGameState", kit.TeamId());
    kit.Relaunch();
    EXPECT_EQ(json::serialize(kit.Document()), before);
}

TEST(NewPlayer, RepairAddsWhatIsMissingAndShortensNothing)
{
    Kit kit({.tuning = R"({"rank": {"MaxTrophies": [9, 9, 9, 9]}})"_json});
    kit.Wait(kDay);
    kit.EditSave(R"({"GameData": {"Social": null, "Bats": {"ActiveBat": "ash", "Owned": {"ash": 1}},
        "User": {"AnalyticsId": "", "FirstLogIn": 0, "CalloutState": {"BoostFTUE": null}},
        "Trophies": {"TrophyProgressByWorld": [5]}, "Currency": {"balance": {"Regular": null}},
        "Crates": {"CrateQueues": {"Free": null, "Retired": {"openedCrateCount": 2}}}}})"_json);

    EXPECT_THAT(kit.Document("/GameData"), Includes(R"({"Social": {"SentGifts": {}},
        "User": {"AnalyticsId": "analytics", "CalloutState": {"BoostFTUE": false, "SwappedBat": true}},
        "Trophies": {"TrophyProgressByWorld": [5, 0, 0, 0]}, "Currency": {"balance": {"Regular": 0}},
        "Crates": {"CrateQueues": {"Free": {"openedCrateCount": 0}, "Retired": {"openedCrateCount": 2}}}})"_json));
    EXPECT_EQ(kit.Document("/GameData/User/FirstLogIn"), kStartTime + kDay);
}

TEST(Profile, TheFirstChangeOfNameIsFreeAndTheNextIsPaid)
{
    Kit kit({.tuning = R"({"game": {"NameChange": {"Cost": {"Premium": 30}}},
                           "kitrules": {"Account": {"MaxNameLength": 4}}})"_json});
    kit.SetBalance("Premium", 50);
    const struct {
        const char* asked;
        const char* name;
        bool success;
        int64_t premium;
    } steps[] = {
        {"Ärö", "Ärö", true, 50}, {" ", "Ärö", false, 50}, {"Longer", "Ärö", false, 50},
        {"Bo", "Bo", true, 20},   {"Bo", "Bo", true, 20},  {"Cy", "Bo", false, 20},
    };
    for (const auto& [asked, name, success, premium] : steps) {
        EXPECT_EQ(kit.Command("UpdatePlayerName", asked), (json::object{{"name", name}, {"success", success}}));
        EXPECT_EQ(kit.Ask("user_core", "get", "Id"), name);
        EXPECT_EQ(kit.Balance("Premium"), premium);
    }
}

TEST(Profile, NamesAreCheckedAgainstTheWordList)
{
    Kit kit({.tuning = R"({"kitrules": {"Profanity": {"Blacklist": ["rot"], "Whitelist": ["carrot"]}}})"_json});
    const std::tuple<const char*, bool, bool> cases[] = {
        {"Carrots", false, false}, {"ROTter", true, true}, {"carrot rot", true, true}, {"", true, false}};
    for (const auto& [name, isRejected, isProfane] : cases)
        EXPECT_EQ(kit.Request("ApproveName", name, 0, false, true, false).node,
                  (json::object{{"Result", isRejected}, {"Profanity", isProfane}}))
            << name;
}

TEST(Profile, ARookieCanBeShownByAllAndABetterCardByItsOwner)
{
    Kit kit;
    for (const auto& [card, isFree] : {std::pair{"Catcher1", true}, {"Pitcher8", false}}) {
        kit.Command("SetProfilePicture", card);
        EXPECT_EQ(kit.Ask("user_core", "get_profile_picture") == json::value(card), isFree) << card;
    }
}

TEST(Profile, OnlyWhatThePlayerOwnsCanBeShown)
{
    Kit kit;
    kit.EditSave(
        R"({"KitData": {"Cosmetics": {"Portraits": {"Owned": ["portrait_gold"], "New": ["portrait_gold"]}}}})"_json);
    const json::value card = kit.Tuning("cards", "/StarterCards/0");
    for (const json::value& picture : {json::value("Facebook"), card}) {
        kit.Command("SetProfilePicture", picture);
        kit.Command("SetProfilePicture", "stranger");
        EXPECT_EQ(kit.Ask("user_core", "get_profile_picture"), picture);
    }
    for (const char* portrait : {"portrait_gold", ""}) {
        kit.Command("SetProfilePortrait", portrait);
        kit.Command("SetProfilePortrait", "gold");
        EXPECT_EQ(kit.Ask("user_core", "get_profile_portrait"), portrait);
    }
    kit.Command("SetViewedNewProfilePortraits");
    EXPECT_EQ(kit.Ask("user_manager", "get_new_portraits"), json::array());
}

TEST(Callouts, EachCommandSetsAFlagOfItsOwn)
{
    Kit kit;
    std::istringstream commands(
        "BoostFTUE EventTokenFTUE PennantRaceRewardsFTUE ToggledCameraAngle ViewedGoldPack VisitedBigSwingRaceScreen "
        "VisitedDailyQuests VisitedDailyRewardsOffer VisitedHomeRunBlastScreen VisitedMatchFlowBattingOrder "
        "VisitedSeasonPass VisitedWeeklyLeague PromptLocalNotification ShowedEventUnlock ShowedReturnToHub "
        "VisitXPScreen VisitedPennantRaceScreen SkipFreeCrate SkipLoginReward SkipMatchPrompt SkipMatchPrompt2 "
        "VisitClubsScreen VisitClubsMessageBoardScreen VisitClubsLeaderboardScreen VisitLeaderboardScreen "
        "VisitFriendsLeaderboardScreen SkipMatchFlowLineUpPanelClosed SkipMatchFlowLineUpPanelOpen");
    int64_t count = 0;
    for (std::string command; commands >> command;) {
        kit.Command(command);
        kit.Command(command);
        EXPECT_EQ(CountSetFlags(kit), ++count) << command;
    }

    kit.Command("SkipAllFTUE");
    EXPECT_EQ(CountSetFlags(kit), 37);
    kit.Command("Debug_ResetCallouts");
    kit.Command("DEBUG_SetCallouts", "SwappedBat;GotFreeCoins");
    EXPECT_EQ(CountSetFlags(kit), 2);
}

} // namespace
} // namespace kit::test
