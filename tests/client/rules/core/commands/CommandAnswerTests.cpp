/*
 * Runs rules commands through the command API against the kit's scripts and checks what callers
 * get back when a command is refused, when its script fails, and when it is told to leave the kit
 * alone. The fixture sends commands and reads the kit's team document, so a test can compare an
 * answer with the state behind it. Other tests cover the JSON form of commands, the typed game
 * state that must follow the document, and the reading of leaderboard and match results.
 */
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/commands/BoostCommands.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/core/commands/DailyQuestsCommands.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/commands/DefineCommand.h"
#include "client/rules/core/commands/EnergyCommands.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/rules/core/commands/IAPCommands.h"
#include "client/rules/core/commands/MatchCommands.h"
#include "client/rules/core/commands/RewardCommands.h"
#include "client/rules/core/commands/SeasonTournamentCommands.h"
#include "client/rules/core/commands/SocialCommands.h"
#include "client/rules/core/state/CardsStateData.h"
#include "client/rules/core/state/GameStateData.h"
#include "client/rules/core/tuning/SocialTuningData.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

namespace GameServer::CommandApi {
namespace {

using namespace testing;
using namespace Store;
using SeasonTournament::FinalizeLeaderboards;

struct CommandAnswers : Test, RulesStage {
    template<class Command>
    auto Run(Command command)
    {
        return api.ExecuteCommand(command);
    }

    // Takes the command by value, so setting the flag on the copy leaves the caller's command as
    // it was.
    template<class Command>
    auto Skip(Command command)
    {
        command.skip_qsdk_command = true;
        return Run(command);
    }

    // From here on the scripts fail for what they miss, or refuse.
    static void LoseTheGame()
    {
        Plugin::DeleteTeam();
        Plugin::CallQSDKFunction("BootFlow_Start", "Reboot", "Reboot");
    }

    static JSONNode Document() { return JSONNode::GetJSONDocRoot("Team", kTeamId); }
};

// Writes a command by the description registered for its type. Command must be among
// CommandClass::All(), because the search result is dereferenced at once.
template<class Command>
Json FormOf(const Command& command)
{
    const auto isIt = [](const CommandClass* known) { return *known->type().id == typeid(Command); };
    return Json::Parse(WriteJsonForm((*std::ranges::find_if(CommandClass::All(), isIt))->type(), &command));
}

TEST_F(CommandAnswers, NoRefusalLooksLikeASuccess)
{
    // Takes a million of both currencies away, so that the purchases below fail for lack of funds.
    // The snapshot comes after this, since the grant itself changes the document.
    Do("Debug_GrantCurrency", "Regular Premium", "-1000000 -1000000");
    const Json before = Document().ToJson();
    // Both fields have to be empty; a refusal that still listed a reward would look like a
    // purchase.
    const auto nothingBought = FieldsAre(Eq(std::nullopt), IsEmpty());

    EXPECT_THAT(Run(PurchaseBats{.batId = "comet_bat"}), nothingBought);
    EXPECT_THAT(Run(PurchaseCosmetics{.cosmeticType = "BallTrails", .cosmeticId = "none"}), nothingBought);
    EXPECT_THAT(Run(PurchaseEquipment{._equipmentId = "jersey_carbon"}), nothingBought);
    EXPECT_THAT(Run(PurchaseCurrencyConversionItem{.storeItemId = "coins_1000"}), nothingBought);
    EXPECT_THAT(Run(PurchaseCurrencyConversionDynamicOffer{.offerReward = {{"Regular", 5}}}), nothingBought);
    EXPECT_THAT(Run(EnergyCommands::PurchaseEnergyConversion{}), nothingBought);
    // A card that is not on offer raises instead of giving an empty answer, so callers have to
    // handle both forms of refusal.
    EXPECT_THAT([&] { Run(PurchaseCardOffer{.cardId = "Pitcher8"}); },
                ThrowsMessage<InvalidCommandException>("Could not purchase Pitcher8.  Not available."));

    const auto boost = Run(Boost::PurchaseBoost{._boostID = "iron_wall", ._amount = 1});
    EXPECT_FALSE(boost.Success || boost.reward);
    EXPECT_FALSE(Run(Boost::ActivateBoost{._boostID = "iron_wall"}).Success);
    EXPECT_FALSE(Run(Boost::UseBoost{._boostID = "iron_wall"}).Success);
    EXPECT_FALSE(Run(PurchaseSpecialBatOffer{._batId = "comet_bat", ._modeSource = "GameMode"}));
    // The product and the tuning key name different offers, gems_100 and gems_500.
    EXPECT_FALSE(Run(IAP::InitiatePurchase{.productId = "diamondrally.gems_100", .iapTuningKey = "gems_500"}).success);
    // This refusal is an answer with success set to false, not an empty optional as in the group
    // below.
    EXPECT_FALSE(Run(SendAppRequest{.requestType = "Threat"}).value().success);

    EXPECT_FALSE(Run(IAP::CompleteIAP{.productId = "diamondrally.gems_100"}));
    EXPECT_FALSE(Run(StartMatch{.matchType = "BOT", .divisionIndex = 3}));
    EXPECT_FALSE(Run(EndMatch{}));
    EXPECT_FALSE(Run(StartGameModeMatch{.gameModeKey = "pennant_race"}));
    EXPECT_FALSE(Run(SeasonTournament::CreateSeasonTournament{}));
    EXPECT_FALSE(Run(LevelUpCard{.cardId = "Pitcher0"}));
    EXPECT_FALSE(Run(LevelUpEquipment{.cardId = "glove_canvas"}));
    EXPECT_FALSE(Run(ClaimAchievementCommand{.achievementId = "wins"}));
    EXPECT_FALSE(Run(ClaimPendingReward{.id = "unknown"}).rewardSource);
    EXPECT_EQ(Run(DailyQuestsCommands::GrantDailyProgressReward{.index = 4}), "");
    // Covers the refusals above together: if one of them had changed the team, the document would
    // differ from the snapshot.
    EXPECT_TRUE(Document().ToJson() == before);
}

TEST_F(CommandAnswers, AScriptErrorRaisesWhereAnAnswerIsNeededAndIsNoSuccessElsewhere)
{
    LoseTheGame();
    // These two raise when their script fails. The three after them turn the same failure into an
    // empty or unsuccessful answer, so their callers see no exception.
    EXPECT_THROW(Run(PurchaseBats{.batId = "comet_bat"}), InvalidCommandException);
    EXPECT_THROW(Run(RefreshCardOffers{}), InvalidCommandException);
    EXPECT_FALSE(Run(RefreshSalesOffers{}));
    EXPECT_FALSE(Run(PurchaseSpecialBatOffer{._modeSource = "GameMode"}) || Run(Boost::UseBoost{}).Success);
    EXPECT_THAT(TakeErrors(), Not(IsEmpty()));

    // A different exception from the script failures above: the command is sent with its members
    // left at their defaults.
    EXPECT_THROW(Run(CommandAddMatchmakerOpponent{}), MissingReferenceError);
}

TEST_F(CommandAnswers, SomeLeaveTheKitAlone)
{
    // With the game gone, a command that still reached its script would fail instead of giving the
    // answers below.
    LoseTheGame();
    EXPECT_THAT(Skip(StartMatch{}).value(), FieldsAre(IsEmpty(), Property(&Json::IsNull, true)));
    // A skipped EndMatch gives no answer, whereas a skipped StartMatch gives one with empty
    // fields.
    EXPECT_FALSE(Skip(EndMatch{}));
    EXPECT_TRUE(Skip(IAP::InitiatePurchase{}).success);
    EXPECT_THAT(Skip(RefreshSalesOffers{}).value(), FieldsAre(IsEmpty(), IsEmpty()));
    Skip(SetDeckContents{});
    Skip(Crates::AddHomeRunCrate{});
    // Sent without the skip flag: a grant to the opponent stays away from the kit by itself.
    Run(Debug_GiveMatchCurrency{.divisionIndex = 1, .isUser = false});
    // Script functions of commands carry this prefix, so a call would leave it in the log. The
    // calls made by LoseTheGame do not contain it.
    EXPECT_THAT(LogEntries(), Each(testing::Field(&LogEntry::text, Not(HasSubstr("Command_")))));
}

TEST_F(CommandAnswers, TheLoginTokenIsWrittenNowhere)
{
    const ConnectFacebook connect{.id = "ann", .token = "s3cret"};
    Run(connect);
    // Gathers the places where the token could surface: the command's JSON form, the team document
    // and the log.
    std::string written = FormOf(connect).ToText() + Document().WriteJson();
    for (const LogEntry& entry : LogEntries())
        written += entry.text;
    // The check for the id proves that the form was really written; without it an empty text would
    // pass.
    EXPECT_THAT(written, AllOf(HasSubstr(R"("id":"ann")"), Not(HasSubstr("s3cret"))));
}

TEST_F(CommandAnswers, TheEndOfAMatchSendsItselfWithoutItsStatisticsText)
{
    const Json form = FormOf(EndMatch{.userMatchStats = {.score = 3}, .postMatchData = "{}"});
    // The matcher demands exactly these members, so postMatchData must be absent although it is
    // set, and a new member of EndMatch has to be added here.
    EXPECT_THAT(form.Members(), UnorderedElementsAre(Key("commandTime"), Pair("version", Json()),
                                                     Pair("_name", Json("GameServer.CommandApi+EndMatch")),
                                                     Key("userMatchStats"), Key("opponentMatchStats"),
                                                     Key("opponentTrophyCount"), Key("opponentTrophyWorldProgress")));
    EXPECT_EQ(form.At("userMatchStats").At("score").AsInteger(), 3);
}

TEST_F(CommandAnswers, SettingCardLevelsKeepsTheTypedStateWithTheDocument)
{
    Run(Debug_SetAllCardsLevel{.level = 3});
    // The typed state is read after the first command, so it starts with the owned cards at level
    // 3, as the document does.
    const auto gs = std::make_shared<GameStateData>(ParamExtensions::As<GameStateData>(Document()["GameData"]).value());
    CommandSystem(gs, {tuning}).Execute(Debug_SetCardsLevel{.cards = {"Pitcher0", "Pitcher8"}, .level = 2});

    // The second command must change both copies: Pitcher0 drops to 2 in the document and in the
    // typed state. Catcher0 was not named and stays at 3, and naming Pitcher8, which is not owned,
    // does not add it.
    EXPECT_EQ(Document().Get("GameData", "Cards", "Owned", "Pitcher0", "Level").GetInt(), 2);
    EXPECT_EQ(gs->Cards->Owned.At("Pitcher0").Level, 2);
    EXPECT_EQ(gs->Cards->Owned.At("Catcher0").Level, 3);
    EXPECT_FALSE(gs->Cards->Owned.Contains("Pitcher8"));
}

TEST_F(CommandAnswers, FinalisedRoundsFindTheirStandingsByIdWhateverTheAnswerHolds)
{
    const auto first = std::make_shared<SimUtil::SimState>();
    const auto second = std::make_shared<SimUtil::SimState>();
    const auto read = [&](const char* answer) {
        return FinalizeLeaderboards::ReadResults(JSONNode::ParseJSON(answer), {{"first", first}, {"second", second}});
    };
    const auto with = [](const auto& standings) {
        return testing::Field(&FinalizeLeaderboards::FinalizationResult::finalLeaderboard, standings);
    };

    // Four entries give three results in the order of the answer: an entry without an id stays
    // with null standings, while one whose id was not sent is dropped.
    EXPECT_THAT(read(R"({"finalizationResults": [
                    {"tournamentId": "second"}, {}, {"tournamentId": "unsent"}, {"tournamentId": "first"}]})"),
                ElementsAre(with(second), with(IsNull()), with(first)));
    // In the last answer the results are an object instead of an array, which counts as none even
    // though the id inside is known.
    for (const char* answer : {"null", "{}", R"({"finalizationResults": {"a": {"tournamentId": "first"}}})"})
        EXPECT_THAT(read(answer), IsEmpty()) << answer;
}

TEST_F(CommandAnswers, AnAppRequestIsBookedAtTheStartOfItsPeriodAndClaimedOnce)
{
    tuning->social->AppRequestResetStartDate = DateTime::FromUnixSeconds(1000);
    tuning->social->MinTimeBetweenGiftsInDays = 1;
    SendAppRequest send{.networkType = "facebook", .targetId = "ann", .requestId = "r1"};
    send.commandTime = DateTime::FromUnixSeconds(100'000);
    AppRequests requests;
    // Periods count from the reset date: 100,000 - 1,000 = 99,000 seconds hold one full day of
    // 86,400, so the request is booked at 1,000 + 86,400 = 87,400.
    EXPECT_EQ(send.AddRequest(api, requests).unixTime, 87'400);
    // Requests are keyed by target, so a second one to ann is refused while the first is there.
    EXPECT_THROW(send.AddRequest(api, requests), vtArgumentException<std::string>);

    send.targetId = "bo";
    tuning->social->MinTimeBetweenGiftsInDays = 0;
    // A reset date with periods of zero days has no start to book at. The refusal must leave no
    // entry for bo, or the next call would fail as a duplicate.
    EXPECT_THROW(send.AddRequest(api, requests), InvalidCommandException);
    tuning->social->AppRequestResetStartDate = {};
    // Without a reset date the time of the command is booked unchanged.
    EXPECT_EQ(send.AddRequest(api, requests).unixTime, 100'000);

    // Both entries carry request id r1, so the target has to pick the one to claim; an id that
    // matches nothing gives no target.
    EXPECT_EQ(ProcessAppRequestMessages::MarkRequestClaimed(requests, "r2", "bo"), std::nullopt);
    EXPECT_EQ(ProcessAppRequestMessages::MarkRequestClaimed(requests, "r1", "bo"), "bo");
    EXPECT_TRUE(requests.At("bo").claimed && !requests.At("ann").claimed);
}

TEST(MatchResults, ComeBackWholeFromTheirJsonAndLackOnlyWhatIsOptional)
{
    // The 5,000,000,000 medals do not fit in 32 bits, so a narrower member would show.
    const Json answer = Json::Parse(R"({
        "opponent": {"rewards": {"currency": {"Trophy": 3}}, "medals": 5000000000}, "matchDivisionIndex": 2,
        "matchWinCrateReward": {"crateKey": "gold", "crateSlot": 3}, "boostsWinRate": {"iron_wall": {"wins": 4}},
        "tournamentData": {"tournamentScore": 1.5, "tournamentRecordChange": {"Wins": 1}},
        "batTournamentData": {"batRewardBonus": 0.25, "rewardGroup": 3}})");
    const auto read = ReadJson<MatchResults>(answer, Dialect::Rules);
    // Goes from the rules dialect through the plain one and back. Equal texts alone would not
    // reveal a member lost in the first reading, which is why single values are checked against
    // the source afterwards.
    const auto copy = ReadJson<MatchResults>(WriteJson(read, Dialect::Plain), Dialect::Plain);

    EXPECT_TRUE(WriteJson(copy, Dialect::Plain) == WriteJson(read, Dialect::Plain));
    EXPECT_THAT(copy.opponent, FieldsAre(Property(&GrantedRewards::Empty, false), 5'000'000'000));
    EXPECT_THAT(copy.matchWinCrateReward.value(), FieldsAre("gold", 3));
    EXPECT_EQ(copy.boostsWinRate.At("iron_wall").At("wins"), 4);
    EXPECT_EQ(copy.tournamentData.value().tournamentRecordChange.Wins, 1);
    EXPECT_EQ(copy.batTournamentData.value().rewardGroup, BatTournament::RewardGroup::GroupC);
    // Rewards that the answer lacks read as an empty record, while the offers below are optional
    // and stay unset.
    EXPECT_TRUE(copy.rewards.Empty());
    EXPECT_FALSE(copy.bonusRewardOffer || copy.regainTrophyOffer || copy.opTournamentData);
}

} // namespace
} // namespace GameServer::CommandApi
