#include "tests/kit/Kit.h"

namespace kit::test {
namespace {

using namespace testing;

const char* const kOtherStarters =
    " FirstBase0 SecondBase0 ThirdBase0 ShortStop0 LeftField0 CenterField0 RightField0 DesignatedHitter0";

TEST(Cards, AnUpgradeSpendsCopiesAndCoinsAndRaisesTheTeam)
{
    Kit kit({.tuning = R"({"rank": {"TeamLevel": {"XPLevels": [0, 5, 1000]}}})"_json});
    const auto canAfford = [&] { return kit.Ask("cards_manager", "can_afford_upgrade", "Pitcher0"); };
    EXPECT_EQ(canAfford(), R"({"currency": 1, "duplicateCards": 0})"_json);
    kit.Command("Debug_GrantCards", "Pitcher0", 7);

    EXPECT_EQ(kit.Command("LevelUpCard", "Pitcher0"), R"({"NewCardLevel": 2, "Duplicates": 2, "Price": {"Regular": 20},
        "XP": 5, "TeamLevelChange": 1, "PendingRewardId": "1_teamlevel_small"})"_json);
    EXPECT_EQ(kit.Balance("Regular"), 480);
    EXPECT_EQ(kit.Ask("cards_manager", "get_card_info", "Pitcher0"), R"({"level": 2, "duplicate_count": 5,
        "is_card_found": 1, "is_card_new": 0, "should_swap_beginner": 0})"_json);
    EXPECT_EQ(kit.Ask("cards_core", "get_card_upgrade_progress").at_pointer("/XP/NextLevelTarget"), 1000);
    EXPECT_EQ(kit.Ask("cards_manager", "can_donate_card", "Pitcher0", 5), 1);
    EXPECT_EQ(kit.Ask("cards_manager", "can_donate_card", "Pitcher0", 6), 0);

    kit.SetBalance("Regular", 49);
    EXPECT_EQ(canAfford(), R"({"currency": 0, "duplicateCards": 1})"_json);
    kit.Command("Debug_SetCardsLevel", "Pitcher0 Pitcher1", 99);
    EXPECT_EQ(kit.Ask("cards_manager", "get_card_level", "Pitcher0"), 10);
    EXPECT_EQ(kit.Ask("cards_manager", "get_card_level", "Pitcher1"), 1);
    EXPECT_EQ(canAfford(), R"({"currency": 0, "duplicateCards": 0})"_json);

    kit.Command("Debug_GrantCards", "Pitcher1 Catcher1", 1);
    kit.Command("Debug_SetCardsLevel", "Pitcher1", 99);
    EXPECT_EQ(kit.Ask("cards_manager", "get_donation_requestable_cards"), R"(["Catcher1"])"_json);
}

TEST(Cards, TokensBecomeCopies)
{
    Kit kit;
    kit.Command("Debug_GrantCards", "Pitcher1 Catcher2", 1);
    kit.SetBalance("RookieToken", 5);
    EXPECT_EQ(kit.Ask("cards_manager", "get_owned_cards_of_rarity", 1), R"(["Pitcher1", "Catcher2"])"_json);

    EXPECT_EQ(kit.Command("ExchangeCardTokens", "RookieToken", R"({"Pitcher1": 3, "Catcher2": 0})"),
              R"({"GrantedCards": {"Pitcher1": 3}, "Cost": {"RookieToken": 3}})"_json);
    EXPECT_EQ(kit.Ask("cards_manager", "get_card_duplicate_count", "Pitcher1"), 4);
    EXPECT_EQ(kit.Balance("RookieToken"), 2);
}

TEST(Cards, EachLegendIsPresentedOnceAndANewMarkGoesWhenSeen)
{
    Kit kit;
    kit.Command("Debug_GrantCards", "Catcher7 Pitcher8 Pitcher5", 1);
    for (const char* legend : {"Pitcher8", "Catcher7"}) {
        EXPECT_EQ(kit.Ask("cards_manager", "get_new_card_to_display"), legend);
        kit.Command("ViewedNewCardDisplay", legend);
    }
    EXPECT_EQ(kit.Ask("cards_manager", "get_new_card_to_display"), "");

    EXPECT_EQ(kit.Ask("cards_manager", "is_card_new", "Pitcher5"), 1);
    kit.Command("IncrementCardViewedCount", "Pitcher5");
    EXPECT_EQ(kit.Ask("cards_manager", "is_card_new", "Pitcher5"), 0);
    EXPECT_EQ(kit.Ask("cards_manager", "is_card_new", "Pitcher6"), 0);
}

TEST(Deck, ANewCardBatsWhereTheOldOneDid)
{
    Kit kit;
    const auto batters = [&] { return kit.Ask("cards_manager", "get_Batting_order").as_array(); };
    EXPECT_THAT(batters(), SizeIs(9));
    kit.Command("SaveBattingOrder", kOtherStarters + std::string(" Catcher0"));
    kit.Command("Debug_GrantCards", "Catcher1", 1);
    kit.Command("SwapActiveDeckCard", "Catcher1", "Catcher0");
    kit.Command("ChangeBattingOrderPlayer", "Catcher0", "Catcher1");

    EXPECT_EQ(kit.Ask("cards_manager", "get_active_deck").at(1), "Catcher1");
    EXPECT_EQ(batters().back(), "Catcher1");
    EXPECT_EQ(kit.Document("/GameData/Cards/ActiveBattingOrder"), batters());
    EXPECT_EQ(kit.Document("/GameData/User/CalloutState/ChangedDeckCards"), true);

    kit.Command("SetBattingOrder", "9 1 2 3 4 5 6 7 8");
    kit.Command("ChangeBattingOrderPlayer", "DesignatedHitter0", "RightField0");
    kit.Command("Debug_SetDefaultCards");
    EXPECT_THAT(batters(), ElementsAre("RightField0", "Catcher0", _, _, _, _, _, "CenterField0", "DesignatedHitter0"));
}

TEST(Deck, AdvisesOnlySwapsThatFitTheSalaryCap)
{
    Kit kit({.tuning = R"({"rank": {"TeamLevel": {"SalaryCap": [21, 30]}}})"_json});
    const auto advised = [&] {
        std::vector<std::string> cards;
        const json::value owned = kit.Ask("cards_manager", "get_owned_cards_in_order");
        for (const json::value& card : owned.as_array())
            if (kit.Ask("cards_manager", "should_swap_beginner", card) == 1)
                cards.emplace_back(card.as_string());
        return cards;
    };
    kit.Command("Debug_GrantCards", "Catcher1 Catcher3", 1);
    EXPECT_THAT(advised(), IsEmpty());
    kit.Command("DEBUG_GrantPermanentSalaryCap", 1);
    EXPECT_THAT(advised(), ElementsAre("Catcher0", "Catcher1"));
    EXPECT_EQ(kit.Ask("cards_core", "get", "AdditionalSalaryCap", 0), 1);
    EXPECT_EQ(kit.Ask("cards_core", "get_salary_cap", 7), 31);

    kit.Command("SetDeckContents", "Pitcher0 Catcher3" + std::string(kOtherStarters));
    EXPECT_EQ(kit.Ask("cards_core", "get_current_salary_cost"), 24);
    EXPECT_EQ(kit.Ask("cards_core", "has_exceeded_salary_cap"), 1);
    kit.Command("Debug_AddTeamXP", 50);
    EXPECT_EQ(kit.Ask("cards_core", "has_exceeded_salary_cap"), 0);
    EXPECT_THAT(advised(), IsEmpty());
}

TEST(Equipment, IsFoundWornAndUpgraded)
{
    Kit kit({.tuning = R"({"kitrules": {"Equipment": {"UnlockLevel": 0}}})"_json});
    EXPECT_EQ(kit.Ask("equipment_core", "get_equipment_data", "glove_canvas"),
              R"({"CardId": "glove_canvas", "Level": 1, "Duplicates": 0, "New": false, "Locked": true})"_json);
    kit.Command("Debug_GrantAllEquipment", 3);
    kit.Command("SetEquipmentViewed", "glove_canvas");
    EXPECT_EQ(kit.Ask("equipment_core", "get_new_equipment_count"), 15);
    EXPECT_EQ(kit.Ask("equipment_core", "get_is_equipment_new", "glove_canvas"), 0);
    EXPECT_EQ(kit.Ask("equipment_core", "get_is_equipment_new"), 1);

    const int64_t bareSalary = kit.Ask("cards_core", "get_current_salary_cost").as_int64();
    kit.Command("SetActiveEquipment", "glove_canvas");
    EXPECT_EQ(kit.Ask("cards_core", "get_current_salary_cost"), bareSalary + 1);
    EXPECT_EQ(kit.Command("LevelUpEquipment", "glove_canvas"),
              R"({"NewCardLevel": 2, "Duplicates": 2, "Price": {"Regular": 20}})"_json);
    kit.Command("LevelUpEquipment", "glove_leather");
    EXPECT_EQ(kit.Ask("equipment_core", "get_equipment_by_type", "Glove"), "glove_canvas");
    EXPECT_EQ(kit.Ask("equipment_core", "get_equipment_level_by_type", "Glove"), 2);
    EXPECT_EQ(kit.Ask("equipment_manager", "get_duplicates_needed_for_level", "glove_canvas", -1), 4);
    EXPECT_EQ(kit.Ask("equipment_manager", "get_cards_required_for_max", "glove_canvas"), 372);
    EXPECT_EQ(kit.Ask("equipment_core", "get_Card_max_duplicates_available", "glove_canvas", true), 371);

    kit.Command("UnsetActiveEquipment", "Glove");
    EXPECT_EQ(kit.Ask("equipment_core", "get_equipment_level_by_type", "Glove"), 0);
    kit.Command("Debug_GrantMaxEquipmentOfRarity", 0);
    EXPECT_EQ(kit.Ask("equipment_core", "has_max_equipment"), 0);
    kit.Command("Debug_GrantMaxEquipment");
    EXPECT_EQ(kit.Ask("equipment_core", "has_max_equipment"), 1);
}

TEST(Equipment, AnswersForTheTopLevelAndForTheEmptySlot)
{
    Kit kit;
    EXPECT_EQ(kit.Ask("equipment_manager", "get_duplicates_needed_for_level", "glove_canvas", 10), -1);
    EXPECT_EQ(kit.Ask("equipment_manager", "get_currency_needed_for_level", "glove_canvas", 10), json::object());
    for (const char* method : {"get_cards_required_for_max", "get_card_duplicate_count", "get_salary_cost"})
        EXPECT_EQ(kit.Ask("equipment_manager", method, ""), 0) << method;
    EXPECT_THAT(kit.Ask("equipment_manager", "get_all_equipment_of_type", "Shoes").as_array(),
                ElementsAre("shoes_canvas", _, _, _));
}

TEST(Bats, AVideoGivesOnlyTheAimingBatAndOnlyToAPlayerWithoutOne)
{
    Kit kit;
    EXPECT_EQ(kit.Command("GrantPreMatchBat", "maple_bat"), json::object());
    EXPECT_EQ(kit.Command("GrantPreMatchBat", "aimassist_bat").at("bats"), R"({"aimassist_bat": 1})"_json);
    EXPECT_EQ(kit.Command("GrantPreMatchBat", "aimassist_bat"), json::object());
}

TEST(Bats, AMatchUsesOneUpAndTheLastGivesWayToTheDefault)
{
    Kit kit;
    kit.Command("Debug_GrantBats", "maple_bat", 2);
    kit.Command("SwapActiveBat", "maple_bat");
    EXPECT_EQ(kit.Document("/GameData/User/CalloutState/SwappedBat"), true);

    constexpr struct {
        int64_t left;
        const char *active, *used;
    } kMatches[] = {{1, "maple_bat", "maple_bat"}, {0, "default_bat", "maple_bat"}, {0, "default_bat", "default_bat"}};
    for (const auto& [left, active, used] : kMatches) {
        EXPECT_EQ(kit.Ask("bats_manager", "can_equip_special_bats"), 0);
        kit.Command("StartMatch", "Rival", "id", "BOT", 1, "maple_bat", "", false);
        kit.Command("EndMatch", R"({"userMatchStats": {"score": 0}, "opponentMatchStats": {"score": 1}})", "");
        EXPECT_EQ(kit.Ask("bats_manager", "get_bat_count", "maple_bat"), left);
        EXPECT_EQ(kit.Ask("bats_manager", "get_active_bat"), active);
        EXPECT_EQ(kit.Ask("bats_manager", "get_last_used_bat"), used);
    }
    EXPECT_EQ(kit.Ask("bats_manager", "can_equip_special_bats"), 1);
}

TEST(Bats, AnAimingBatIsOfferedOnlyBeforeEveryFifthMatch)
{
    Kit kit;
    std::vector<int> offers;
    for (int played = 0; played < 11; ++played) {
        if (kit.Ask("match_manager", "has_pre_game_ad_offer") == 1)
            offers.push_back(played);
        kit.Command("StartMatch", "Rival", "id", "BOT", 1, "default_bat", "", false);
        kit.Command("EndMatch", R"({"userMatchStats": {"score": 0}, "opponentMatchStats": {"score": 1}})", "");
    }
    EXPECT_THAT(offers, ElementsAre(4, 9));
}

TEST(Bats, HintsKeepQuietForADay)
{
    constexpr std::pair<const char*, const char*> kHints[] = {
        {"BetterBatCalloutViewed", "last_better_bat_callout_timer_elapsed"},
        {"BetterBatCalloutViewed", "get_beter_bat_callout_trigger_again_today"},
        {"UpdateEquipPipCooldown", "get_equip_bat_pip_count"},
    };
    Kit kit;
    for (const char* bat : {"maple_bat", "feather_bat", "comet_bat"})
        kit.Command("Debug_GrantBats", bat, 2);
    kit.Command("SwapActiveBat", "maple_bat");

    for (const auto& [command, method] : kHints) {
        kit.Command(command);
        kit.Wait(kDay - 1);
        EXPECT_EQ(kit.Ask("bats_manager", method, kit.Now()), 0) << method;
        kit.Wait(1);
        EXPECT_EQ(kit.Ask("bats_manager", method, kit.Now()), 1) << method;
    }
}

TEST(Bats, LargerPacksCostLessAndHalvesRoundUp)
{
    Kit kit;
    EXPECT_EQ(kit.Ask("bats_manager", "get_cost_for_index", "maple_bat", 1), R"({"Premium": 23})"_json);
    EXPECT_EQ(kit.Ask("bats_manager", "get_cost_for_index", "maple_bat", 3), json::object());
    EXPECT_EQ(kit.Ask("equipment_manager", "get_cost_for_index", "jersey_canvas", 2), R"({"Regular": 1600})"_json);
}

TEST(Boosts, WorkOnceAnInningForAsLongAsTheyLast)
{
    Kit kit;
    EXPECT_THAT(kit.Command("PurchaseBoost", "iron_wall", 3, false),
                Includes(R"({"Success": true, "cost": {"Premium": 30}, "boosts": {"iron_wall": 3}})"_json));
    EXPECT_EQ(kit.Command("ActivateBoost", "iron_wall"), true);
    EXPECT_EQ(kit.Ask("boost_manager", "get_active_boost", "Defensive"), "iron_wall");
    EXPECT_EQ(kit.Ask("boost_manager", "get_active_boost", "Offensive"), "");
    EXPECT_EQ(kit.Command("ActivateBoost", ""), true) << "to take it back";
    EXPECT_EQ(kit.Ask("boost_manager", "get_active_boost", "Defensive"), "");

    EXPECT_EQ(kit.Command("UseBoost", "iron_wall", 0), true);
    EXPECT_EQ(kit.Command("UseBoost", "iron_wall", 0), false);
    EXPECT_EQ(kit.Command("UseBoost", "iron_wall", 1), true);
    kit.Command("Debug_StartMatch", 1, "default_bat", "");
    EXPECT_EQ(kit.Command("UseBoost", "iron_wall", 0), true);
    EXPECT_EQ(kit.Ask("boost_manager", "can_use_boost", "iron_wall", 1), 0);
}

TEST(Boosts, AnOfferInTheStoreSellsOut)
{
    Kit kit({.tuning = R"({"kitrules": {"Store": {"BoostOffers": {"Count": 2, "Amount": 2, "Stock": 1}}}})"_json});
    kit.Command("RefreshCardOffers", false);
    const json::value offer = kit.Ask("store_manager", "get_card_offer", "iron_wall", "Boosts");

    EXPECT_EQ(kit.Command("PurchaseBoost", "iron_wall", 2, true).at("cost"), offer.at("cost"));
    EXPECT_EQ(kit.Command("PurchaseBoost", "iron_wall", 2, true).at("Success"), false);
    EXPECT_EQ(kit.Ask("boost_manager", "get_boost_purchases", "iron_wall"), 2);
}

TEST(Cosmetics, AreNewUntilSeenAndShownOnceChosen)
{
    Kit kit;
    for (const char* cheat : {"DEBUG_GrantAllEmotes", "DEBUG_GrantAllHomeRuns", "DEBUG_GrantAllBallTrails"})
        kit.Command(cheat);
    EXPECT_EQ(kit.Ask("cosmetics_manager", "get_owned", "BallTrails"),
              kit.Ask("cosmetics_manager", "get_all", "BallTrails"));
    kit.Command("SetViewedNewEmotes");
    EXPECT_EQ(kit.Ask("cosmetics_manager", "get_all_new_count"), 7);
    kit.Command("SetViewedNewCosmetic", "BallTrails");
    EXPECT_EQ(kit.Ask("cosmetics_manager", "get_all_new_count"), 3);

    kit.Command("SetActiveHomeRun", "homerun_confetti");
    kit.Command("SetActiveCosmetic", "BallTrails", "trail_frost");
    EXPECT_EQ(kit.Ask("cosmetics_manager", "get_active_id", "BallTrails"), "trail_frost");
    kit.Command("SetActiveCosmetic", "BallTrails", "");
    EXPECT_EQ(kit.Document("/GameData/Cosmetics"),
              R"({"ActiveHomeRun": "homerun_confetti", "ActiveBallTrail": ""})"_json);
    EXPECT_EQ(kit.Ask("cosmetics_manager", "get_visual_key", "BallTrails", ""), R"({"VisualKey": ""})"_json);

    kit.Command("SetActiveEmote", "emoji_fox_cheer", 0);
    kit.Command("SetActiveCosmeticIndex", "Emotes", "emoji_fox_cheer", 1);
    EXPECT_THAT(kit.Ask("cosmetics_manager", "get_active_list", "Emotes").as_array(),
                ElementsAre("emoji_bear_happy", "emoji_fox_cheer", _, _, _, _, _, _, _, _));
}

TEST(Collection, WhatAnUpdateDropsIsUsedNoMoreAndComesBackWithALaterOne)
{
    Kit kit;
    const json::value deck = kit.Ask("cards_manager", "get_active_deck");
    const json::value cards = kit.Ask("cards_manager", "get_owned_cards");
    kit.EditSave(R"({
        "GameData": {
            "Cards": {"Owned": {"old": {"CardId": "old", "Level": 3, "Viewed": 0}}, "Decks": [["Pitcher0", "old",
                "FirstBase0", "SecondBase0", "ThirdBase0", "ShortStop0", "LeftField0", "CenterField0", "RightField0",
                "DesignatedHitter0"]]},
            "Equipment": {"ActiveEquipment": {"Glove": "old"}, "ActiveEquipmentLevels": {"Glove": 3}},
            "Bats": {"Owned": {"old": 2}, "ActiveBat": "old"}, "Boosts": {"Defensive": "old"},
            "Cosmetics": {"ActiveHomeRun": "old", "ActiveBallTrail": "old"},
            "Emotes": {"Active": ["old", "emoji_bear_worried", "emoji_bear_happy"]},
            "User": {"ProfilePicture": "old", "ProfilePortrait": "old"}},
        "KitData": {
            "Equipment": {"Owned": {"old": {"Level": 3, "Duplicates": 0, "New": true}}},
            "Cosmetics": {"BallTrails": {"Owned": ["old"], "New": ["old"]},
                          "Portraits": {"Owned": ["old"], "New": ["old"]}}}})"_json);

    // The answer, the module, the method and its arguments.
    json::value answers = R"([
        ["", "equipment_core", "get_equipment_by_type", "Glove"],
        [0, "equipment_core", "get_equipment_level_by_type", "Glove"], [0, "equipment_core", "get_new_equipment_count"],
        ["default_bat", "bats_manager", "get_active_bat"], ["", "boost_manager", "get_active_boost", "Defensive"],
        ["", "cosmetics_manager", "get_active_id", "HomeRunCelebrations"],
        ["", "cosmetics_manager", "get_active_id", "BallTrails"], [[], "cosmetics_manager", "get_owned", "BallTrails"],
        [0, "cosmetics_manager", "get_all_new_count"],
        [["emoji_bear_surprise", "emoji_bear_worried", "emoji_bear_happy"],
            "cosmetics_manager", "get_active_list", "Emotes"],
        ["none", "user_core", "get_profile_picture"], ["", "user_core", "get_profile_portrait"],
        [[], "user_manager", "get_owned_portraits"], [[], "user_manager", "get_new_portraits"]
    ])"_json;
    answers.as_array().insert(answers.as_array().end(), {{deck, "cards_manager", "get_active_deck"},
                                                         {cards, "cards_manager", "get_owned_cards"}});
    for (const json::value& answer : answers.as_array()) {
        const json::array& row = answer.as_array();
        EXPECT_EQ(kit.AskWith(row[1].as_string(), row[2].as_string(), {row.begin() + 3, row.end()}), row[0]) << answer;
    }

    kit.InstallUpdate(R"({"cards": {"Cards": {"old": {"Rarity": 1}}}, "bats": {"BatConsumables": {"old": {}}}})"_json);
    EXPECT_EQ(kit.Ask("cards_manager", "get_owned_cards").at("old").at("Level"), 3);
    EXPECT_EQ(kit.Ask("bats_manager", "get_active_bat"), "old");
}

TEST(Collection, RefusalsChangeNothing)
{
    Kit kit;
    kit.Command("Debug_GrantCards", "Pitcher1 Catcher1 FirstBase1", 9);
    kit.Command("DEBUG_GrantMaxEquipmentOfCardId", "glove_canvas");
    kit.SetBalance("Regular", 0);
    kit.SetBalance("RookieToken", 2);
    const json::value before = kit.Document();

    // The answer, the command and its arguments.
    const json::value refusals = R"([
        [null, "LevelUpCard", "Pitcher0"], [null, "LevelUpCard", "Pitcher1"], [null, "LevelUpCard", "Pitcher2"],
        [null, "LevelUpCard", "nobody"], [null, "LevelUpEquipment", "glove_canvas"],
        [null, "ExchangeCardTokens", "RookieToken", {"Pitcher1": 3}],
        [null, "ExchangeCardTokens", "RookieToken", {"Pitcher2": 1}],
        [null, "ExchangeCardTokens", "RookieToken", {"Pitcher0": 1}],
        [null, "ExchangeCardTokens", "RookieToken", {"Pitcher1": 5, "Catcher1": -4}],
        [null, "ExchangeCardTokens", "RookieToken",
            {"Pitcher1": 9223372036854775807, "Catcher1": 9223372036854775807, "FirstBase1": 3}],
        [null, "ExchangeCardTokens", "Premium", {"Pitcher1": 1}],
        [null, "SwapActiveDeckCard", "Pitcher2", "Pitcher0"], [null, "SwapActiveDeckCard", "Pitcher1", "Catcher0"],
        [null, "SwapActiveDeckCard", "Pitcher0", "Pitcher1"], [null, "SetDeckContents", "Pitcher1 Catcher1"],
        [null, "SaveBattingOrder", "Catcher0"], [null, "SetBattingOrder", "1 1 2 3 4 5 6 7 8"],
        [null, "SetBattingOrder", "0 2 3 4 5 6 7 8 9"], [null, "SetBattingOrder", "10"],
        [null, "IncrementCardViewedCount", "Pitcher2"], [null, "SetEquipmentViewed", "glove_leather"],
        [null, "SetActiveEquipment", "glove_canvas"], [null, "UnsetActiveEquipment", "Hat"],
        [null, "SwapActiveBat", "maple_bat"], [null, "SwapActiveBat", ""], [{}, "GrantPreMatchBat", "twig"],
        [false, "ActivateBoost", "iron_wall"], [false, "UseBoost", "iron_wall", 0],
        [{"cost": {}, "Success": false}, "PurchaseBoost", "iron_wall", 6, 0],
        [{"cost": {}, "Success": false}, "PurchaseBoost", "iron_wall", -1, 0],
        [{"cost": {}, "Success": false}, "PurchaseBoost", "iron_wall", 9223372036854775807, 0],
        [{"cost": {}, "Success": false}, "PurchaseBoost", "luck", 1, 0],
        [null, "SetActiveHomeRun", "homerun_confetti"], [null, "SetActiveCosmetic", "Hats", ""],
        [null, "SetActiveEmote", "emoji_fox_cheer", 0], [null, "SetActiveEmote", "emoji_bear_sad", 10],
        [null, "SetActiveEmote", "", 0]
    ])"_json;
    for (const json::value& refusal : refusals.as_array()) {
        const json::array& row = refusal.as_array();
        const std::string command = "Command_" + std::string(row[1].as_string());
        EXPECT_EQ(kit.CallWith(command, {row.begin() + 2, row.end()}), row[0]) << refusal;
        ASSERT_TRUE(kit.Document() == before) << refusal;
    }
}

} // namespace
} // namespace kit::test
