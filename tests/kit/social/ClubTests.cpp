#include "tests/kit/social/Social.h"

#include <set>

namespace kit::test {
namespace {

using namespace testing;

// The client shows a refusal by looking its code up.
std::string Explained(const std::string& code)
{
    std::string term = "\nCLUB_NIMBUS_ERROR_";
    for (const unsigned char letter : code)
        term += static_cast<char>(std::toupper(letter));
    const std::string terms = ReadFile(ProgramFolder() / "content/resources/social/clubs/Terms.csv");
    EXPECT_TRUE(code == "0" || terms.find(term + ',') != std::string::npos) << "No text for " << code;
    return code;
}

class Clubs : public Test {
protected:
    explicit Clubs(Options options = {})
        : kit(std::move(options))
    {
        kit.Command("Debug_AddTeamXP", 750);
        kit.SetBalance("Regular", 1000);
        kit.Command("Debug_GrantCards", "Pitcher1 Catcher1", 1);
    }

    std::string Update(const char* action, const json::value& club, const json::value& details = json::object())
    {
        return Explained(kit.Request("UpdateClan", action, club, json::serialize(details)).error);
    }

    std::string Manage(const char* action, std::string_view team, int64_t number = 0)
    {
        return Update(action, Own().at("ClanId"), {{"TeamId", team}, {"Rank", number}, {"Response", number}});
    }

    std::string Found(int64_t privacy)
    {
        return Update("Create", "", {{"ClanName", "Sluggers"}, {"Privacy", privacy}, {"Division", 4}});
    }

    json::value Own() { return kit.Request("GetClanState", 0, "").node; }
    json::array Inbox() { return kit.Request("RetrieveInbox", 0, false).node.as_array(); }
    json::object Requests() { return kit.Request("GetClanDonationsState", 0, "").node.at("Requests").as_object(); }

    json::value Copies(std::string_view card) { return kit.Ask("cards_manager", "get_card_duplicate_count", card); }

    Kit kit;
};

TEST_F(Clubs, SearchFiltersByNameAndParameters)
{
    const std::tuple<const char*, const char*, size_t> cases[] = {
        {"", "{}", 35},
        {"OWL", "{}", 1},
        {"", R"({"MinLeague": 3})", 14},
        {"", R"({"IncludeInviteOnly": 0})", 34},
        {"", R"({"IncludeDontQualify": 0})", 9},
        {"", R"({"Location": "JP"})", 5},
        {"", R"({"Location": "international"})", 35},
        {"", R"({"Location": "europe"})", 18},
        {"", R"({"MaxResults": 3})", 3},
    };
    for (const auto& [name, filter, count] : cases)
        EXPECT_THAT(kit.Request("SearchClans", 0, name, filter).node.as_object(), SizeIs(count)) << name << filter;
}

TEST_F(Clubs, JoiningShowsInTheNextDocumentsAndPaysOnlyTheFirstTime)
{
    EXPECT_EQ(Own(), nullptr);
    EXPECT_EQ(Update("Join", "club_willow"), "0");
    EXPECT_EQ(kit.Call("GetCurrentClan"), "club_willow");
    EXPECT_EQ(Own().at_pointer("/Attributes/MemberCount"), 15);
    EXPECT_EQ(Own().at("Members").at(kit.TeamId()).at("Rank"), 0);
    EXPECT_EQ(kit.Request("GetClanState", 0, kit.TeamId()).node, Own());
    // A mate's cheer, which lights no badge. The chat tells of the arrival.
    EXPECT_THAT(Unread(kit, "ClanChat"), ElementsAre(Includes(R"({"SenderID": "team_0_2", "ReadStatus": true})"_json)));

    EXPECT_EQ(Update("Join", "club_harbor"), "AlreadyInClan");
    EXPECT_EQ(Manage("Kick", "team_0_9"), "NotAllowed");
    EXPECT_EQ(kit.Request("UpdateClan", "Disband").error, "NotAllowed");
    EXPECT_EQ(kit.Request("UpdateClan", "Leave").error, "0");
    EXPECT_EQ(kit.Call("GetCurrentClan"), nullptr);
    EXPECT_THAT(Unread(kit, "ClanChat"), IsEmpty());

    EXPECT_EQ(Update("Join", "club_harbor"), "0");
    EXPECT_THAT(kit.Call("Inbox_GetRewardMessages", false),
                Includes(R"([{"Payload": {"Parameters": {"Rewards": {"currency": {"Premium": 25}}}}}])"_json));
}

TEST_F(Clubs, RefusalsLeaveThePlayerOutside)
{
    kit.SetBalance("Regular", 999);
    const std::array<const char*, 3> cases[] = {
        {"Join", "club_none", "UnknownClan"},          {"Join", "club_tundra", "Requirements"},
        {"Join", "club_kettle", "NotInvited"},         {"RequestInvite", "club_summit", "NotInvited"},
        {"AcceptInvite", "club_summit", "NotInvited"}, {"Create", "", "NotEnoughCurrency"},
        {"Edit", "club_willow", "NotAMember"},         {"Conquer", "club_willow", "UnknownAction"},
    };
    for (const auto& [action, club, error] : cases)
        EXPECT_EQ(Update(action, club), error) << action << ' ' << club;
    kit.SetBalance("Regular", 1000);
    EXPECT_EQ(Update("Create", "", {{"ClanName", " "}}), "InvalidName");
    EXPECT_EQ(Own(), nullptr);
    EXPECT_THAT(Unread(kit, "Reward"), IsEmpty());
}

TEST_F(Clubs, AClosedClubInvitesAPlayerWhoIsGoodEnough)
{
    EXPECT_THAT(Inbox(), IsEmpty());
    kit.Command("Debug_OffsetWeeklyRank", 3);
    Inbox();
    EXPECT_THAT(Inbox(), SizeIs(1));
    EXPECT_EQ(kit.Call("Inbox_FindMessage", "club_summit", kit.TeamId(), "ClanInvite", false)
                  .at_pointer("/Payload/Parameters/ClanName"),
              "Summit Society");
    EXPECT_EQ(kit.Call("Inbox_FindMessage", "club_summit", kit.TeamId(), "ClanInvite", true), nullptr);

    kit.Wait(30 * kDay);
    kit.Call("Debug_AddMessage", "Global", "INBOX_FIRST_CLUB", "{}");
    EXPECT_EQ(Update("AcceptInvite", "club_summit"), "0");
    EXPECT_THAT(Inbox(), IsEmpty());
}

TEST_F(Clubs, AFounderRecruitsManagesAndHandsOver)
{
    EXPECT_EQ(Found(1), "0");
    kit.Command("DeductClubCreationCost");
    EXPECT_EQ(kit.Balance("Regular"), 0);
    EXPECT_THAT(Own().at("Attributes"), Includes({{"ClanName", "Sluggers"}, {"Division", 0}, {"MemberCount", 1}}));

    kit.Wait(kDay);
    const json::array applications = Inbox();
    ASSERT_GE(applications.size(), 2);
    const std::string accepted(applications[0].at("SenderID").as_string());
    const std::string declined(applications[1].at("SenderID").as_string());
    EXPECT_EQ(Manage("HandleRequest", accepted, 1), "0");
    EXPECT_EQ(Manage("HandleRequest", declined, 0), "0");
    EXPECT_THAT(Inbox(), SizeIs(applications.size() - 2));
    EXPECT_EQ(Own().at("Members").at(accepted).at("Medals"), 0);

    const std::tuple<const char*, std::string, int64_t, const char*> steps[] = {
        {"HandleRequest", declined, 1, "NoRequest"},
        {"Kick", declined, 0, "NotAMember"},
        {"Kick", kit.TeamId(), 0, "NotAllowed"},
        {"JoinInvite", "team_0_0", 0, "AlreadyInClan"},
        {"JoinInvite", "nobody", 0, "UnknownTeam"},
        {"JoinInvite", declined, 0, "0"},
        {"Unban", declined, 0, "NotBanned"},
        {"Ban", declined, 0, "0"},
        {"JoinInvite", declined, 0, "Banned"},
        {"Unban", declined, 0, "0"},
        {"JoinInvite", declined, 0, "0"},
        {"Leave", "", 0, "OwnerCannotLeave"},
        {"RelinquishCommand", "", 0, "NoManager"},
        {"Promote", accepted, 100, "NotAllowed"},
        {"Promote", declined, 90, "0"},
        {"Promote", accepted, 90, "NotAllowed"},
        {"Demote", declined, 30, "0"},
        {"Promote", accepted, 90, "0"},
        {"RelinquishCommand", "", 0, "0"},
        {"Demote", accepted, 0, "NotAllowed"},
        {"Kick", declined, 0, "0"},
    };
    for (const auto& [action, team, number, error] : steps)
        EXPECT_EQ(Manage(action, team, number), error) << action << ' ' << team;
    EXPECT_THAT(Own().at("Members").as_object(), SizeIs(2));
    EXPECT_EQ(Own().at("Members").at(accepted).at("Rank"), 100);

    const json::value clubId = Own().at("ClanId");
    EXPECT_EQ(kit.Request("UpdateClan", "Leave").error, "0");
    kit.Relaunch();
    EXPECT_THAT(kit.Request("SearchClans", 0, "Sluggers", "{}").node.as_object(), SizeIs(1));
    EXPECT_EQ(kit.Request("GetClanState", 0, accepted).node.at("ClanId"), clubId);
    EXPECT_EQ(Update("RequestInvite", clubId), "0");
    EXPECT_EQ(Own().at("Members").at(accepted).at("Rank"), 100);
    EXPECT_THAT(kit.Request("SearchClans", 0, "Sluggers", "{}").node.as_object(), SizeIs(1));
}

TEST_F(Clubs, AClubForInvitedPlayersAsksItsFounderBackEachTime)
{
    Found(2);
    Manage("JoinInvite", "team_0_13");
    Manage("Promote", "team_0_13", 90);
    Manage("RelinquishCommand", "");
    const json::value clubId = Own().at("ClanId");
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(kit.Request("UpdateClan", "Leave").error, "0");
        Inbox();
        EXPECT_EQ(Update("AcceptInvite", clubId), "0");
    }
}

TEST_F(Clubs, APlayerOfAnotherClubFollowsAnInvitationAndIsThenInOneClubOnly)
{
    // A mate of his last club, too.
    Update("Join", "club_harbor");
    kit.Request("UpdateClan", "Leave");
    Found(2);
    const std::tuple<const char*, const char*, int> cases[] = {{"team_0_13", "club_willow", 13},
                                                               {"team_0_30", "club_harbor", 20}};
    for (const auto& [team, club, membersLeft] : cases) {
        EXPECT_EQ(Manage("JoinInvite", team), "0");
        EXPECT_EQ(Manage("JoinInvite", team), "AlreadyInClan");
        EXPECT_EQ(kit.Request("GetClanState", 0, team).node, Own());
        const json::value left = kit.Request("GetClanState", 0, club).node;
        EXPECT_EQ(left.at_pointer("/Attributes/MemberCount"), membersLeft);
        EXPECT_FALSE(left.at("Members").as_object().contains(team));
    }
}

TEST_F(Clubs, AnEditChangesWhatTheOwnerMayChooseAndNothingThatIsEarned)
{
    Found(2);
    const json::value chosen = R"({"ClanName": "Bunters", "Privacy": 1, "MinLevel": 2, "Location": "fi",
                                   "Description": "Softly.", "Emblem": {"ForegroundId": "bat"}})"_json;
    json::object sent = chosen.as_object();
    sent.insert({{"Division", 4}, {"Pennants", json::array(1, json::object())}});
    EXPECT_EQ(Update("Edit", Own().at("ClanId"), sent), "0");

    EXPECT_EQ(Update("Edit", Own().at("ClanId"), {{"ClanName", "Other"}, {"Privacy", 3}}), "InvalidPrivacy");
    EXPECT_THAT(Own().at("Attributes"), AllOf(Includes(chosen), Includes(R"({"Division": 0, "Pennants": []})"_json)));
}

TEST_F(Clubs, APublicClubFillsByItselfUntilItIsDisbanded)
{
    Found(0);
    kit.Wait(kDay);
    EXPECT_GT(Own().at_pointer("/Attributes/MemberCount").as_int64(), 1);
    EXPECT_EQ(kit.Request("UpdateClan", "Disband").error, "0");
    EXPECT_THAT(kit.Request("SearchClans", 0, "Sluggers", "{}").node.as_object(), IsEmpty());
}

TEST_F(Clubs, MatesFillARequestOneAfterTheOther)
{
    EXPECT_EQ(kit.Request("ClanDonationRequest", "Pitcher1").error, "NotAMember");
    Update("Join", "club_willow");
    for (const char* notOwnedOrBeginner : {"Pitcher8", "Pitcher0"})
        EXPECT_EQ(kit.Request("ClanDonationRequest", notOwnedOrBeginner).error, "InvalidCard");
    EXPECT_EQ(kit.Request("ClanDonationRequest", "Pitcher1").error, "0");
    EXPECT_EQ(kit.Request("ClanDonationRequest", "Catcher1").error, "Cooldown");

    kit.Wait(kHour / 2);
    EXPECT_EQ(Requests().at(kit.TeamId()).at("RequestFilled"), 5);
    kit.Wait(30 * kDay);
    EXPECT_FALSE(Requests().contains(kit.TeamId()));
    for (const json::value& message : Unread(kit, "ClanDonation"))
        kit.Command("InboxReadMsg", message.at("MsgId"));
    EXPECT_EQ(Copies("Pitcher1"), 1 + 10);
}

TEST_F(Clubs, WhatMatesHaveSentIsNotLostWithTheClub)
{
    Update("Join", "club_willow");
    kit.Request("ClanDonationRequest", "Pitcher1");
    kit.Wait(30 * kDay);
    Requests();
    ASSERT_THAT(Unread(kit, "ClanDonation"), Not(IsEmpty()));
    kit.Request("UpdateClan", "Leave");
    EXPECT_THAT(Unread(kit, "ClanDonation"), IsEmpty());
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values").as_array(),
                Contains(Includes(R"({"type": 32, "cards": {"Pitcher1": 10}})"_json)));
}

TEST_F(Clubs, TheClientsNoteOfItsRequestIsKeptUntilItIsReset)
{
    const auto note = [&] { return kit.Ask("cards_core", "get", "CurrentDonationRequest"); };
    const double end = kStartTime + 0.5;
    kit.Command("SetCurrentCardDonationRequest", "Pitcher0", 10, end);
    kit.Relaunch();
    EXPECT_THAT(note(), Includes(json::object{{"expire_time", end}}));
    for (int time = 0; time < 2; ++time) {
        kit.Command("ResetCurrentCardDonationRequest");
        EXPECT_EQ(note(), nullptr);
    }
}

TEST_F(Clubs, SkippingTheWaitCostsWhatIsLeftOfIt)
{
    Update("Join", "club_willow");
    kit.Request("ClanDonationRequest", "Pitcher1");
    kit.Wait(6 * kHour - 1);
    EXPECT_EQ(kit.Ask("clan_manager", "get_donation_reward_for_timeout", kStartTime, "Pitcher1"),
              R"({"Premium": 6})"_json);

    kit.SetBalance("Premium", 5);
    kit.Command("SkipClanDonationTimeout");
    EXPECT_EQ(kit.Post("SkipClanDonationTimeout").at("_reward_error"), "NotEnoughCurrency");
    EXPECT_EQ(kit.Ask("clan_manager", "can_request_clan_donation_cooldown_again", kit.Now()), 1);

    kit.SetBalance("Premium", 6);
    kit.Command("SkipClanDonationTimeout");
    EXPECT_EQ(kit.Post("SkipClanDonationTimeout"), json::object());
    EXPECT_EQ(kit.Balance("Premium"), 0);
    EXPECT_THAT(Unread(kit, "ClanDonation"), SizeIs(1));
    EXPECT_EQ(kit.Request("ClanDonationRequest", "Catcher1").error, "0");
}

TEST_F(Clubs, ADonationTakesCopiesAtOnceAndPaysWithThePost)
{
    Update("Join", "club_willow");
    const json::object requests = Requests();
    const std::string mate(requests.begin()->key());
    const std::string card(requests.begin()->value().at("CardId").as_string());
    const auto donate = [&](std::string_view to) {
        kit.Command("ClubDonateCard", card, to);
        return kit.Post("ClubDonateCard");
    };

    EXPECT_EQ(donate(mate).at("_reward_error"), "NotEnoughCards");
    kit.Command("Debug_GrantCards", card, 12);
    EXPECT_EQ(donate(kit.TeamId()).at("_reward_error"), "NoRequest");
    const int64_t xp = kit.Balance("XP");
    EXPECT_EQ(donate(mate).at("currency"), R"({"Regular": 25})"_json);
    EXPECT_EQ(kit.Balance("XP"), xp + 5);
    EXPECT_EQ(donate(mate).at("_reward_error"), "AlreadyFilled");
    EXPECT_EQ(Copies(card), 1 + 12 - 5);
    EXPECT_EQ(Requests().at(mate).at("Donations").at(kit.TeamId()).at("Donation"), 5);
}

TEST_F(Clubs, LeavingAndJoiningBringsNoNewRequestsBeforeTheirTime)
{
    Update("Join", "club_willow");
    const json::object before = Requests();
    EXPECT_THAT(before, Not(IsEmpty()));
    kit.Request("UpdateClan", "Leave");
    Update("Join", "club_willow");
    EXPECT_EQ(Requests(), before);
    kit.Wait(kit.Tuning("kitrules", "/Clubs/Donations/MemberRequestInterval").as_int64());
    EXPECT_NE(Requests(), before);
}

TEST_F(Clubs, EachLeagueListsItsOwnClubs)
{
    Update("Join", "club_willow");
    const json::value league = kit.Request("GetClubsLeagueLeaderboard", 0).node;
    const std::pair<const char*, int64_t> lists[] = {{"Leaderboard", 0}, {"CapstoneLeaderboard", 4}};
    const json::array clubs = kit.Tuning("kitrules", "/Clubs/MadeUp").as_array();
    for (const auto& [list, division] : lists) {
        EXPECT_THAT(league.at(list).as_array(), SizeIs(7)) << list;
        for (const json::value& row : league.at(list).as_array())
            EXPECT_THAT(clubs, Contains(Includes({{"ClanId", row.at("user_id")}, {"Division", division}}))) << row;
    }
}

TEST_F(Clubs, ThePlayersPassIsToldToTheClubAndNotToNobody)
{
    const json::value notice = {{"SenderID", kit.TeamId()},
                                {"Payload", {{"ChatMessageType", "SeasonPassPurchasedWidget"}}}};
    kit.Command("DEBUG_PurchaseSeasonPass");
    EXPECT_THAT(Unread(kit, "ClanChat"), IsEmpty());
    Update("Join", "club_willow");
    kit.Command("DEBUG_PurchaseSeasonPass");
    EXPECT_THAT(Unread(kit, "ClanChat"), Contains(Includes(notice)));
}

TEST_F(Clubs, TheWeeksPrizeIsNotLostWithTheClub)
{
    Update("Join", "club_willow");
    kit.Wait(7 * kDay);
    Own();
    EXPECT_THAT(Unread(kit, "ClanChat"), Contains(Includes(R"({"ReadStatus": false, "Payload": {"Parameters": {
        "Rewards": {"crateKey": "bronze"}}}})"_json)));
    kit.Request("UpdateClan", "Leave");
    EXPECT_THAT(kit.Ask("pending_rewards_core", "get_values").as_array(),
                Contains(Includes(R"({"type": 32, "crates": {"bronze": 1}})"_json)));
}

class WeakRivals : public Clubs {
protected:
    WeakRivals()
        : Clubs({.tuning = R"({"kitrules": {"Leagues": {"Clubs": {"TopScoreByDivision": [0, 0, 0, 0, 0]}}}})"_json})
    {}
};

TEST_F(WeakRivals, MedalsWinTheClubAPromotionAndThenTheTitle)
{
    EXPECT_EQ(PlayLeagueMatch(kit, true).at("medals"), 0);
    Update("Join", "club_willow");
    kit.Command("Debug_SetClanDivision", 3);
    EXPECT_EQ(PlayLeagueMatch(kit, true).at("medals"), 2);
    EXPECT_EQ(PlayLeagueMatch(kit, false).at("medals"), 0);
    const json::value league = kit.Request("GetClubsLeagueLeaderboard", 0).node;
    EXPECT_THAT(league.at("Leaderboard").at(0), Includes({{"user_id", "club_willow"}, {"score", 2}, {"division", 3}}));
    EXPECT_EQ(league.at("Contributions").at(kit.TeamId()), 2);

    kit.Wait(kRestOfWeek);
    EXPECT_THAT(Own().at("Attributes"),
                Includes(R"({"Division": 4, "Medals": 0, "Pennants": [{"Division": 3, "Rank": 1}]})"_json));
    PlayLeagueMatch(kit, true);
    kit.Wait(7 * kDay);
    const json::value champions = kit.Request("FetchTopClanLeaderboardRecords", 2).node.at("ClansInfo");
    EXPECT_THAT(champions, Includes(R"([{"Score": 0.0}, {"ClanId": "club_willow", "Score": 2.0}])"_json));
    EXPECT_EQ(kit.Request("FetchTopClanLeaderboardRecord").node.at("ClanInfo"), champions.at(1));
    EXPECT_EQ(kit.Request("GetClubsLeagueLeaderboard", 0).node.at_pointer("/PrevCapstone/0/user_id"), "club_willow");

    // Whoever leaves and returns finds the club as he left it.
    const json::value before = Own().at("Attributes");
    kit.Request("UpdateClan", "Leave");
    EXPECT_EQ(Update("Join", "club_willow"), "0");
    for (const char* kept : {"Division", "Pennants", "MemberCount"})
        EXPECT_EQ(Own().at("Attributes").at(kept), before.at(kept)) << kept;
}

TEST_F(Clubs, MatesWinMedalsByThemselvesAndAClubOfOneFallsBehind)
{
    Update("Join", "club_willow");
    const int64_t before = Own().at_pointer("/Attributes/Medals").as_int64();
    kit.Wait(3 * kDay);
    EXPECT_GT(Own().at_pointer("/Attributes/Medals").as_int64(), before);

    kit.Request("UpdateClan", "Leave");
    Found(2);
    kit.Command("Debug_SetClanDivision", 2);
    kit.Wait(4 * kDay);
    EXPECT_THAT(Own().at("Attributes"), Includes(R"({"Division": 1, "Pennants": [], "MemberCount": 1})"_json));
}

TEST_F(Clubs, NoJumpOfEitherClockPaysARoundTwiceOrLeavesAnUpdateDue)
{
    Update("Join", "club_willow");
    constexpr std::pair<const char*, const char*> kUpdates[] = {{"AttemptUpdateRewards", "loginrewards_manager"},
                                                                {"AttemptUpdateQuests", "dailyquests_manager"},
                                                                {"AttemptUpdateSeasonPass", "seasonpass_manager"}};
    constexpr std::pair<int64_t, int64_t> kDaysWaitedAndTravelled[] = {{0, 8},   {0, -8},  {0, 8},    {0, -500},
                                                                       {8, 492}, {400, 0}, {0, -400}, {0, 408}};
    for (const auto& [waited, travelled] : kDaysWaitedAndTravelled) {
        for (int match = 0; match < 5; ++match)
            PlayLeagueMatch(kit, true);
        kit.Wait(waited * kDay);
        kit.Command("Debug_TimeTravelAdd", travelled * kDay);
        for (const char* document : {"GetTeamsLeagueLeaderboard", "GetGameModeLeaderboard", "GetMetagameLeaderboard",
                                     "GetClubsLeagueLeaderboard", "GetClanDonationsState"})
            EXPECT_EQ(kit.Request(document, 0, "").error, "0") << document;
        for (const auto& [command, module] : kUpdates) {
            kit.Command(command);
            EXPECT_EQ(kit.Ask(module, "is_update_required", kit.Now()), 0) << module;
        }
    }

    EXPECT_THAT(Unread(kit, "TeamLeaderboardReward"), SizeIs(2));
    std::set<std::string> races;
    for (const json::value& message : Unread(kit, "MetagameLeaderboardReward"))
        EXPECT_TRUE(races.emplace(message.at_pointer("/Payload/Parameters/EventId").as_string()).second) << message;
    EXPECT_THAT(races, Not(IsEmpty()));
}

TEST_F(Clubs, WhatWasViewedIsRemembered)
{
    Found(2);
    kit.Wait(kHour);
    kit.Command("UpdateClubLeaderboardLastViewed", 2);
    EXPECT_EQ(kit.Ask("team_manager", "get_club_leaderboard_last_viewed_league"), 2);
    EXPECT_EQ(kit.Ask("team_manager", "get_club_leaderboard_last_viewed_time"), kit.Now());
    kit.Command("UpdateClubContributionLastViewed", 2);
    EXPECT_EQ(kit.Ask("clan_manager", "can_view_contribution", kit.Now()), 0);
    EXPECT_EQ(kit.Ask("clan_manager", "can_view_contribution", kit.Now() + kHour), 1);
}

TEST(ClubSwitch, ClubsAreLockedAtFirstAndCanBeSwitchedOff)
{
    EXPECT_EQ(Explained(Kit().Request("UpdateClan", "Join", "club_willow", "{}").error), "Locked");

    Kit kit({.tuning = R"({"kitrules": {"Status": {"ClansEnabled": false}}})"_json});
    EXPECT_EQ(kit.Request("UpdateClan", "Join", "club_willow", "{}").error, "Disabled");
    for (const char* document : {"GetClanState", "SearchClans", "GetClubsLeagueLeaderboard", "GetClanDonationsState"})
        EXPECT_EQ(kit.Request(document, 0, "", "{}").error, "Disabled") << document;
}

} // namespace
} // namespace kit::test
