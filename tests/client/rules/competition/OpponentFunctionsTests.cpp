#include "client/rules/competition/BatTournament.h"
#include "client/rules/competition/MatchPlayer.h"
#include "client/rules/competition/OpponentFunctions.h"
#include "client/rules/competition/OpponentReadFunctions.h"
#include "client/rules/competition/TeamInfoFunctions.h"
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/commands/MatchCommands.h"
#include "client/rules/core/state/BatStateData.h"
#include "client/rules/core/state/CosmeticsStateData.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/rules/core/state/UserData.h"
#include "client/rules/core/tuning/BotsTuningData.h"
#include "client/rules/core/tuning/RankTuningData.h"
#include "client/rules/core/util/Debug.h"
#include "engine/data/JsonMapping.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;

std::shared_ptr<MatchmakeTeamData> Rivals()
{
    return std::make_shared<MatchmakeTeamData>(
        ReadJson<MatchmakeTeamData>(Json::Parse(R"({"id": "rivals", "playerInfo": {
        "Name": "Rivals", "FacebookId": "fb", "SeasonPassPurchased": true, "ActiveHomeRun": "homerun_confetti",
        "TeamLevel": 7, "MaxTrophyCount": 300, "Currencies": {"Trophy": 250}, "ActiveDeck": 2,
        "Decks": [[], [], ["P", "1", "2", "3", "4", "5", "6", "7", "8", "9"]], "OwnedCards": {"P": {"Level": 4}},
        "ActiveEquipment": ["helmet_canvas", null],
        "MatchResult": {"result": {"Wins": 3, "Losses": 1},
                        "batterCareerStats": {"statKeys": ["RBI", "Bunts", "AtBatCount"], "playerStatsSum": [5, 6]}}}})"),
                                    Dialect::Plain));
}

struct Opponents : Test, RulesStage {
    Opponents()
    {
        Util::Debug::output = {};
        opponent.Create();
    }

    template<class Facade>
    Facade Read() const
    {
        return Facade::Create(state, tuning);
    }

    void ExpectTheRivalsSquad() const
    {
        const auto cards = Read<OpponentCardFunctions>();
        EXPECT_EQ(cards.GetCardLevel(cards.GetActiveCardByPosition(CardFieldPosition::Pitcher)), 4);
        EXPECT_THAT(cards.BattingOrder(), ElementsAre("1", "2", "3", "4", "5", "6", "7", "8", "9"));
        EXPECT_EQ(cards.GetTeamLevel(), 7);
        EXPECT_EQ(state->Currency->balance, (CurrencyDict{{"Trophy", 250}, {"Energy", 1073741823}}));

        const auto matches = Read<OpponentMatchFunctions>();
        EXPECT_EQ(matches.GetMatchRecord().RecordStr, "3-1");
        EXPECT_THAT(matches.GetBattersStatRowSum().stats, ElementsAre(0, 0, 0, 0, 0, 0, 5, 0, 0, 0, 0, 0));
        EXPECT_EQ(matches.GetPitcherStatKeys(), MatchStats::PitcherStats_GetStatKeyStrings());
    }

    void ExpectTheRivalsLooks() const
    {
        EXPECT_EQ(state->User->Id, "Rivals");
        EXPECT_EQ(Read<OpponentSocialFunctions>().GetFacebookId(), "fb");
        EXPECT_TRUE(Read<OpponentSeasonPassFunctions>().HasPurchasedSeasonPass());
        EXPECT_EQ(Read<OpponentCosmeticsFunctions>().GetActive(CosmeticType::HomeRunCelebrations), "homerun_confetti");
        EXPECT_THAT(Read<OpponentEquipmentFunctions>().GetAllEquipment(), ElementsAre("helmet_canvas", "", "", ""));
        EXPECT_THAT(Read<OpponentEquipmentFunctions>().GetAllEquipmentLevels(), SizeIs(4));
    }

    const std::shared_ptr<OpponentStateData> state = std::make_shared<OpponentStateData>();
    const OpponentFunctions opponent{state, tuning};
};

TEST_F(Opponents, AFreshBotFieldsOnlyCardsThatItOwns)
{
    const auto cards = Read<OpponentCardFunctions>();
    EXPECT_EQ(cards.ActiveDeckCards(), api.Cards().ActiveDeckCards());

    std::vector<std::string> errors;
    Util::Debug::error_out = {};
    Util::Debug::error_out.Add([&](std::string_view text) { errors.emplace_back(text); });
    opponent.SetDeckContents({"Catcher0"});
    opponent.SetDeckContents({"Pitcher0", "Catcher7", "Pitcher7"});
    EXPECT_THAT(cards.ActiveDeckCards(), ElementsAre("Catcher0"));
    EXPECT_THAT(errors, ElementsAre("[OpponentFunctions] SetDeckContents - Card Catcher7 not owned."));
    EXPECT_THROW(Read<OpponentCosmeticsFunctions>().GetActive(CosmeticType::Emotes), ArgumentError);
}

TEST_F(Opponents, AMatchmadeTeamLendsABotItsLooksOrPlaysItself)
{
    opponent.CreateOpponentFromMatchmakeResult(Rivals(), true, 1, api, 9);
    ExpectTheRivalsLooks();
    EXPECT_THAT(Read<OpponentCardFunctions>().ActiveDeckCards()[0], StartsWith("Pitcher"));

    tuning->bots->GenerateBotData = false;
    opponent.CreateOpponentFromMatchmakeResult(Rivals(), false, 1, api, 9);
    EXPECT_EQ(api.TeamInfo().GetOrCreateGameStateFromTeamId("rivals", api), state);
    ExpectTheRivalsSquad();
    EXPECT_THAT(state->User->Id, StartsWith("Player_"));
    EXPECT_THAT(Read<OpponentEmotesFunctions>().GetActiveEmotes(), Not(IsEmpty()));
    EXPECT_THROW(opponent.AssignMatchmakeTeamData({.id = "blank"}, api), InvalidCommandException);
}

TEST_F(Opponents, WhatThisGameDoesNotKnowIsDroppedFromATeamsRecord)
{
    const std::shared_ptr<MatchmakeTeamData> team = Rivals();
    MatchmakeTeamInfo& info = *team->playerInfo;
    info.ProfilePicture = info.ProfilePortrait = info.ActiveHomeRun = info.ActiveBallTrail = "from_the_future";
    info.ActiveEquipment = Json::Parse(R"(["jetpack", "glove_leather"])");
    const auto expectOnlyTheGlove = [&] {
        EXPECT_EQ(state->User->ProfilePicture + state->User->ProfilePortrait, "");
        EXPECT_EQ(state->Cosmetics->ActiveHomeRun + state->Cosmetics->ActiveBallTrail, "");
        EXPECT_THAT(Read<OpponentEquipmentFunctions>().GetAllEquipment(), ElementsAre("", "glove_leather", "", ""));
    };

    opponent.CreateOpponentFromMatchmakeResult(team, true, 1, api, 9);
    expectOnlyTheGlove();
    opponent.AssignMatchmakeTeamData(*team, api);
    expectOnlyTheGlove();
}

TEST_F(Opponents, APeerReplacesOnlyWhatItSends)
{
    opponent.AssignMatchmakeTeamData(*Rivals(), api);
    ExpectTheRivalsLooks();
    ExpectTheRivalsSquad();

    opponent.UpdateMatchmakeMatchPlayerData({.hasSeasonPass = true}, api);
    ExpectTheRivalsLooks();
    EXPECT_EQ(Read<OpponentTrophyFunctions>().GetTrophyCount(), 300);

    opponent.UpdateMatchmakeMatchPlayerData({.name = "Live",
                                             .trophies = 410,
                                             .equippedBat = "maple_bat",
                                             .emotes = {"emoji_fox_wink"},
                                             .activeEquipment = {"", "glove_leather"},
                                             .activeEquipmentLevels = {0, 3},
                                             .activeBoosts = {"power_surge", "iron_wall"}},
                                            api);
    EXPECT_EQ(state->User->Id, "Live");
    EXPECT_EQ(Read<OpponentTrophyFunctions>().GetTrophyCount(), 410);
    EXPECT_EQ(Read<OpponentBatFunctions>().GetActiveBat(), "maple_bat");
    EXPECT_THAT(Read<OpponentEmotesFunctions>().GetActiveEmotes(), ElementsAre("emoji_fox_wink"));
    EXPECT_THAT(Read<OpponentEquipmentFunctions>().GetAllEquipmentLevels(), ElementsAre(0, 3, 0, 0));
    EXPECT_EQ(state->GetBoost(BoostType::Defensive), "iron_wall");
}

TEST_F(Opponents, WhatAPeerSendsIsChecked)
{
    opponent.UpdateMatchmakeMatchPlayerData(
        {.name = std::string(22, 'a') + "éé",
         .trophies = -5,
         .trophiesPerWorld = {7},
         .equippedBat = "cannon",
         .emotes = {"emoji_fox_wink", "rude", "emoji_fox_wink"},
         .activeEquipment = {"helmet_canvas", "jetpack", "glove_canvas", "jersey_canvas", "helmet_canvas"},
         .activeEquipmentLevels = {9999},
         .profilePicture = "../secret",
         .profilePortrait = "portrait_of_nobody",
         .activeHomeRun = "trail_frost",
         .activeBallTrail = "smoke",
         .activeBoosts = {"cheat", "iron_wall"}},
        api);

    EXPECT_EQ(state->User->Id, std::string(22, 'a') + "é");
    EXPECT_EQ(Read<OpponentTrophyFunctions>().GetTrophyCount(), 0);
    EXPECT_THAT(Read<OpponentTrophyFunctions>().GetTrophyProgressByWorld(), ElementsAre(7, 0, 0, 0));
    EXPECT_EQ(Read<OpponentBatFunctions>().GetActiveBat(), "default_bat");
    EXPECT_THAT(Read<OpponentEquipmentFunctions>().GetAllEquipment(),
                ElementsAre("helmet_canvas", "", "", "jersey_canvas"));
    EXPECT_THAT(Read<OpponentEquipmentFunctions>().GetAllEquipmentLevels(), ElementsAre(10, 0, 0, 1));
    EXPECT_EQ(state->GetBoost(BoostType::Offensive), "");
    EXPECT_THAT(Read<OpponentEmotesFunctions>().GetActiveEmotes(), ElementsAre("emoji_fox_wink"));
    EXPECT_EQ(state->User->ProfilePicture + state->User->ProfilePortrait, "");
    EXPECT_EQ(Read<OpponentCosmeticsFunctions>().GetActive(CosmeticType::HomeRunCelebrations), "");
    EXPECT_EQ(Read<OpponentCosmeticsFunctions>().GetActive(CosmeticType::BallTrails), "");
}

TEST_F(Opponents, APeersNonsenseStillMakesATeamThatCanPlay)
{
    tuning->rank->MaxTrophies = {10, 20};
    const MatchPlayer sent{.trophies = INT64_MAX,
                           .trophiesPerWorld = {INT64_MIN, 99, 5},
                           .pitcher = "ghost",
                           .battingOrder = {"LeftField2", "ghost", "LeftField1", "Catcher1", "ShortStop1"},
                           .pitcherLevel = 7,
                           .battingOrderLevels = {9999, 2, 3, -4},
                           .fieldersToAdd = 100,
                           .activeBoosts = {"iron_wall"}};
    const MatchPlayer peer = sent.Checked(tuning);

    const CardFunctions cards = api.Cards();
    EXPECT_EQ(peer.trophies, 30);
    EXPECT_THAT(peer.trophiesPerWorld, ElementsAre(0, 20));
    EXPECT_EQ(std::tie(peer.pitcher, peer.pitcherLevel), std::tuple("Pitcher0", 1));
    EXPECT_THAT(peer.battingOrder, ElementsAre("LeftField2", "Catcher1", "ShortStop1", "FirstBase0", "SecondBase0",
                                               "ThirdBase0", "CenterField0", "RightField0", "DesignatedHitter0"));
    EXPECT_THAT(peer.battingOrderLevels,
                ElementsAre(cards.GetCardMax(cards.GetCardRarity("LeftField2")), 1, 1, 1, 1, 1, 1, 1, 1));
    EXPECT_THAT(peer.fieldersToAdd, AllOf(Gt(0), Le(7)));
    EXPECT_THAT(peer.activeBoosts, IsEmpty());
}

TEST_F(Opponents, AnHonestPeersRecordPassesUnchanged)
{
    const Json sent = Json::Parse(R"({"teamId": "t", "name": "Live", "hasSeasonPass": true, "trophies": 12,
        "trophiesPerWorld": [0, 12, 0, 0], "pitcher": "Pitcher6",
        "battingOrder": ["RightField1", "Catcher5", "FirstBase1", "SecondBase2", "ThirdBase1", "ShortStop2",
                         "LeftField2", "CenterField5", "DesignatedHitter8"],
        "pitcherLevel": 3, "battingOrderLevels": [4, 2, 2, 2, 2, 2, 2, 2, 1], "fieldersToAdd": 1,
        "equippedBat": "maple_bat", "emotes": [], "activeEquipment": ["", "glove_leather", "", ""],
        "activeEquipmentLevels": [0, 3, 0, 0], "profilePicture": "Catcher5", "profilePortrait": "portrait_gold",
        "activeHomeRun": "homerun_confetti", "activeBallTrail": "trail_frost", "activeBoosts": ["power_surge", ""]})");
    const MatchPlayer peer = ReadJson<MatchPlayer>(sent, Dialect::Plain).Checked(tuning);
    EXPECT_EQ(WriteJson(peer, Dialect::Plain).ToText(), sent.ToText());
}

TEST_F(Opponents, AnUnknownOneHasNoTrophiesAndTakesAName)
{
    opponent.AssignUnknownPlayerIdentity("stranger");
    EXPECT_THAT(Read<OpponentMatchFunctions>().GetTrophyWorldProgress(1), Pair(0, Gt(0)));

    const auto user = OpponentUserFunctions::Create(state);
    EXPECT_FALSE(opponent.UpdatePlayerName("") || user.HasChangedName());
    EXPECT_TRUE(opponent.UpdatePlayerName(std::string(30, 'x')) && user.HasChangedName());
    EXPECT_THAT(user.GetName(), SizeIs(23));
}

TEST_F(Opponents, EachMatchUsesUpOneBat)
{
    const auto bats = Read<OpponentBatFunctions>();
    state->Bats->AddBats("maple_bat", 2, false);
    state->Bats->AddBats("cannon", 1, false);
    state->Bats->SetActiveBat("maple_bat");
    const struct {
        const char *wanted, *used, *activeAfter;
    } matches[] = {
        {"maple_bat", "maple_bat", "maple_bat"},     {"maple_bat", "maple_bat", "default_bat"},
        {"maple_bat", "default_bat", "default_bat"}, {"cannon", "default_bat", "default_bat"},
        {"", "default_bat", "default_bat"},
    };
    for (const auto& [wanted, used, activeAfter] : matches) {
        EXPECT_EQ(bats.TryConsumeBatAndEquip(wanted), used);
        EXPECT_EQ(state->Bats->LastUsedBat, used);
        EXPECT_EQ(bats.GetActiveBat(), activeAfter);
    }
}

TEST_F(Opponents, TheyGetTheirShareOfTheResultsAndTheirBatsBonus)
{
    const auto matches = Read<OpponentMatchFunctions>();
    opponent.StartMatchForOpponent("me", "", Json::Parse(R"({"matchType": "PRACTICE"})"));
    EXPECT_FALSE(matches.HasMatchInProgress());

    tuning->battournament->Tournaments.At("battournament_000").BatBonusMapping.At("maple_bat") = {
        {0, 1}, {1, 0.255f}, {0, 3}};
    state->Bats->AddBats("maple_bat", 1, false);
    Json input =
        Do("StartMatch", "bot", "id", "BOT", 1, "", "battournament_000", true).GetJSONNode()["matchInput"].ToJson();
    input.Set("wager", Json::Parse(R"({"Regular": 50})"));
    opponent.StartMatchForOpponent("me", "maple_bat", input);
    EXPECT_TRUE(matches.HasMatchInProgress());

    state->Currency->SetBalance({});
    const MatchResults own{.opponent = {.rewards = {.currency = {{"Regular", 100}}}, .medals = 3},
                           .rewards = {.currency = {{"Trophy", -4}}},
                           .regainTrophyOffer = CurrencyDict(),
                           .matchUID = "id",
                           .medals = 1};
    const MatchResults theirs = opponent.EndMatchForOpponent(own);

    EXPECT_EQ(theirs.rewards.currency, (CurrencyDict{{"Regular", 113}}));
    EXPECT_THAT(theirs.batTournamentData,
                Optional(FieldsAre("maple_bat", 0.255f, 13, BatTournament::RewardGroup::GroupB)));
    EXPECT_EQ(theirs.medals, 3);
    EXPECT_EQ(theirs.matchUID, "id");
    EXPECT_FALSE(theirs.regainTrophyOffer || theirs.opponent.rewards.HasCurrency());
    EXPECT_EQ(state->Currency->balance, own.opponent.rewards.currency);
    EXPECT_EQ(matches.GetTotalCoinsWon(), 13);
    EXPECT_FALSE(opponent.EndMatchForOpponent({}).batTournamentData) << "for a defeat";
}

TEST_F(Opponents, ATeamKeepsItsDocumentUntilItsEntryIsReplaced)
{
    const TeamInfoFunctions teams = api.TeamInfo();
    EXPECT_FALSE(teams.GetTeamData("rivals"));
    teams.UpdateLeaderboardTeamInfo({Rivals()}, false);
    const auto first = teams.GetOrCreateGameStateFromTeamId("rivals", api);
    EXPECT_EQ(first->User->Id, "Rivals");

    teams.UpdateLeaderboardTeamInfo({Rivals()}, false);
    EXPECT_EQ(teams.GetOrCreateGameStateFromTeamId("rivals", api), first);
    teams.UpdateLeaderboardTeamInfo({.Matches = {Rivals()}});
    EXPECT_NE(teams.GetOrCreateGameStateFromTeamId("rivals", api), first);

    api.ExecuteCommand(CommandApi::Debug_ClearTournamentTeamInfo{});
    EXPECT_THROW(teams.GetOrCreateGameStateFromTeamId("rivals", api), vtKeyNotFoundException<std::string>);
}

} // namespace
} // namespace GameServer
