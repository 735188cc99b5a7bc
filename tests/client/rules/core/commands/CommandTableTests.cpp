#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/AccountCommands.h"
#include "client/rules/core/commands/BoostCommands.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/core/commands/ClubCommands.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/core/commands/CosmeticsCommands.h"
#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/core/commands/DailyQuestsCommands.h"
#include "client/rules/core/commands/DailyRewardsCommands.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/core/commands/DefineCommand.h"
#include "client/rules/core/commands/EmotesCommands.h"
#include "client/rules/core/commands/EnergyCommands.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/rules/core/commands/EventRewardsCommands.h"
#include "client/rules/core/commands/GameModeMatchCommands.h"
#include "client/rules/core/commands/IAPCommands.h"
#include "client/rules/core/commands/LoginRewardsCommands.h"
#include "client/rules/core/commands/MatchCommands.h"
#include "client/rules/core/commands/RewardCommands.h"
#include "client/rules/core/commands/SeasonPassCommands.h"
#include "client/rules/core/commands/SeasonTournamentCommands.h"
#include "client/rules/core/commands/SocialCommands.h"
#include "client/rules/core/commands/StoreCommands.h"
#include "client/rules/core/commands/UserCommands.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/rules/core/tuning/CardsTuningData.h"
#include "client/rules/core/tuning/GameModesTuningData.h"
#include "engine/base/TypeName.h"
#include "tests/client/rules/core/commands/CommandTable.h"

#include <gmock/gmock.h>

namespace GameServer::CommandApi {
namespace {

using namespace testing;

constexpr std::string_view kCoins = "Data/Currency/balance/Regular";
constexpr std::string_view kGems = "Data/Currency/balance/Premium";
constexpr std::string_view kEnergy = "Data/Currency/balance/Energy";
constexpr std::string_view kPending = "Data/PendingRewards/pending";
constexpr std::string_view kVideos = "Data/Ad/TotalVideoAdsWatched";
// What the next post brings.
constexpr std::string_view kQueue = "Kit/Queue";

const TimeSpan kDay = TimeSpan::FromDays(1);

// Each chapter has a player of its own, and its rows prepare the ground for those below.
class Table : public CommandTable {
public:
    using CommandTable::CommandTable;

    void Account();
    void Friends();
    void Callouts();
    void Matches();
    void GameModes();
    void Tournaments();
    void BossHunts();
    void Season();
    void Cards();
    void Gear();
    void Looks();
    void NewPlayer();
    void Shop();
    void RealMoney();
    void MatchWinSlots();
    void OtherCrates();
    void Videos();
    void Quests();
    void SeasonPass();
    void Days();
    void Clubs();

private:
    // A command that answers the id of the reward that it has just left pending.
    template<class Command>
    std::string GrantRow(Command command, std::string_view path, const Change& change = {}, Where at = Where::current())
    {
        return ExpectNewestPending(Row(command, path, change, at), at);
    }

    static std::string ExpectNewestPending(const std::string& id, Where at = Where::current())
    {
        const JSONNode pending = At(kPending);
        EXPECT_EQ(pending[pending.GetChildCount() - 1]["id"].GetString(), id) << "at line " << at.line();
        return id;
    }

    static std::string FirstKey(std::string_view path) { return At(path).GetKeys().at(0); }

    static std::string OnShelf(std::string_view group)
    {
        return Registry::store_manager.Call("get_all_card_offers").GetJSONNode()[group].GetKeys().at(0);
    }

    // Waits for the next event of that kind to begin.
    std::pair<std::string, std::string> NextEventIdAndKey(const char* kind)
    {
        const int64_t now = ServerTime::ServerEpoch();
        const JSONNode event =
            Registry::op_scheduler.Call("get_event_mode_schedule_sorted", false, true, kind, now).GetJSONNode()[0];
        Wait(TimeSpan::FromSeconds(event["start_time"].GetDouble() - static_cast<double>(now)));
        return {event["mode_id"].GetString(), event["mode_key"].GetString()};
    }
};

void Table::Account()
{
    using namespace UserCommands;
    Row(FixupGameState{.fallbackAnalyticsId = "fallback"}, kNoTrace);
    const auto renamed = Row(UpdatePlayerName{.name = "Ann"}, "Data/User/Id", "Ann").value();
    EXPECT_THAT(renamed, FieldsAre("Ann", true));
    Row(PrivacyPolicyAccepted{}, "Kit/Settings/Privacy", true);
    Row(SetAllowPushNotifications{.allow = true}, "Kit/Settings/PushNotifications", true);
    Row(SetBlockingTutorialProgress{.progress = 3}, "Kit/Settings/Walk", 3);
    Row(SetProfilePicture{.profilePicture = "Catcher1"}, "Data/User/ProfilePicture", "Catcher1");
    Row(SetProfilePortrait{.profilePortrait = "portrait_laurel"}, "Data/User/ProfilePortrait", "portrait_laurel");
    Row(SetViewedNewProfilePortraits{}, "Kit/Cosmetics/Portraits/New", Json::Array());
    Row(ConsumeSupportItems{}, kNoTrace);
    Row(RaiseWarning{.error = "Gone.", .warningType = WarningType::PvpPlayerDisconnect}, kNoTrace);
    EXPECT_THAT(LogEntries().back().text, EndsWith(R"(("PvpPlayerDisconnect"): Gone.)"));

    const CurrencyDict bag{{"Regular", 70}, {"Premium", 3}};
    EXPECT_EQ(Row(Debug_GrantCurrency{.currency = bag}, kCoins, By{70}).value().currency, bag);
    Row(Debug_AddTeamXP{.xpAdded = 7}, "Data/Currency/balance/XP", By{7});
    Row(Debug_SetRandomSeedBase{.randomSeedBase = "luck"}, "Kit/SeedBase", "luck");
    Row(Debug_CloneGameData{}, kNoTrace);
    Row(Debug_CreateDesync{}, kNoTrace);
    Row(Debug_TimeTravelSet{.time = ServerTime::UtcNow() + kDay}, "Data/debugTimeTravelOffset", 86'400);
    Row(Debug_TimeTravelAdd{.offset = TimeSpan::FromSeconds(90.9)}, "Data/debugTimeTravelOffset", By{90});
    Row(Debug_TimeTravelReset{}, "Data/debugTimeTravelOffset", 0);
}

void Table::Friends()
{
    ExpectNewestPending(Row(ClaimSocialFollowReward{}, "Kit/Friends/HasFollowed", true).value().pendingRewardId);
    const SendAppRequest gift{.networkType = "facebook", .requestType = "Gift", .targetId = "bo", .requestId = "r1"};
    EXPECT_TRUE(Row(gift, "Data/Social/SentGifts/bo/requestId", "r1").value().success);

    Row(Debug_CreateAppRequestMessage{.message_key = "m1",
                                      .Reason = "Invite",
                                      .SocialNetwork = "facebook",
                                      .NimbusSenderId = "bo",
                                      .Reward = {{"Premium", 4}}},
        "Data/Social/Messages/m1", Json::Parse(R"({"Reason": "Invite", "SocialNetwork": "facebook",
            "NimbusSenderId": "bo", "Reward": {"Currency": {"Premium": 4}}})"));
    EXPECT_THAT(Row(ProcessAppRequestMessages{}, "Data/Social/Rewards/m1").value().messages, ElementsAre("m1"));
    const auto claimed = Row(ClaimAppRequestReward{.rewardKey = "m1"}, "Data/Social/Rewards/m1", nullptr).value();
    const std::string id = ExpectNewestPending(claimed.PendingRewardIds.at(0));

    RefusedRow(ClaimPendingChoiceReward{.id = id, .selection = "maple_bat"},
               "Command_ClaimPendingChoiceReward was refused: That was not offered");
    const PendingReward source = Row(ClaimPendingReward{.id = id}, kQueue).rewardSource.value();
    RefusedRow(ConfirmSeenReward{.receipt = id},
               "Command_ConfirmSeenReward was refused: There is no pending reward \"" + id + "\"");
    EXPECT_EQ(source.type, PendingReward::Type::FriendInvite);
    EXPECT_EQ(source.currency, (CurrencyDict{{"Premium", 4}}));
}

void Table::Callouts()
{
    using namespace CalloutState;
    const auto sets = [&](auto command, const std::string& flag, Where at = Where::current()) {
        api.ExecuteCommand(Debug_ResetCallouts{});
        Row(command, "Data/User/CalloutState/" + flag, true, at);
    };
    sets(BoostFTUE{}, "BoostFTUE");
    sets(EventTokenFTUE{}, "EventTokenFTUE");
    sets(PennantRaceRewardsFTUE{}, "PennantRaceRewardsFTUE");
    sets(PromptLocalNotification{}, "PromptedLocalNotifications");
    sets(ShowedEventUnlock{}, "EventUnlocked");
    sets(ShowedReturnToHub{}, "ReturnToHub");
    sets(SkipFreeCrate{}, "OpenedFreeCrate");
    sets(SkipLoginReward{}, "GetLoginReward");
    sets(SkipMatchFlowLineUpPanelClosed{}, "MatchFlowLineUpPanelClosed");
    sets(SkipMatchFlowLineUpPanelOpen{}, "MatchFlowLineUpPanelOpen");
    sets(SkipMatchPrompt{}, "MatchPrompt");
    sets(SkipMatchPrompt2{}, "MatchPrompt2");
    sets(ToggledCameraAngle{}, "ToggledCameraAngle");
    sets(ViewedGoldPack{}, "ViewedGoldPack");
    sets(VisitClubsLeaderboardScreen{}, "VisitedClubsLeaderboard");
    sets(VisitClubsMessageBoardScreen{}, "VisitedClubsMessageBoard");
    sets(VisitFriendsLeaderboardScreen{}, "VisitedFriendsLeaderboard");
    sets(VisitLeaderboardScreen{}, "VisitedLeaderboard");
    sets(VisitXPScreen{}, "ViewedXPSystem");
    sets(VisitedBigSwingRaceScreen{}, "VisitedBigSwingRaceScreen");
    sets(VisitedClubs{}, "VisitedClubs");
    sets(VisitedDailyQuests{}, "VisitedDailyQuests");
    sets(VisitedDailyRewardsOffer{}, "VisitedDailyRewardsOffer");
    sets(VisitedHomeRunBlastScreen{}, "VisitedHomeRunBlastScreen");
    sets(VisitedMatchFlowBattingOrder{}, "VisitedMatchFlowBattingOrder");
    sets(VisitedPennantRaceScreen{}, "VisitedGameModeScreen");
    sets(VisitedSeasonPass{}, "VisitedSeasonPass");
    sets(VisitedWeeklyLeague{}, "VisitedWeeklyLeague");
    sets(SkipAllFTUE{}, "GotFreeCoins");

    const Json allSet = At("Data/User/CalloutState").ToJson();
    Row(Debug_ResetCallouts{}, "Data/User/CalloutState/GotFreeCoins", false);
    Row(DEBUG_SetAllCallouts{}, "Data/User/CalloutState", allSet);
}

void Table::Matches()
{
    using namespace EnergyCommands;
    Row(Debug_RemoveEnergy{}, kEnergy, 0);
    Wait(TimeSpan::FromHours(1));
    Row(CheckForEnergyRefill{}, kEnergy);
    Wait(TimeSpan::FromHours(1));
    Row(UpdateEnergyData{}, kEnergy);
    const Purchase refill = Row(PurchaseEnergyConversion{}, kEnergy, By{20});
    EXPECT_EQ(refill.reward.value().currency, (CurrencyDict{{"Energy", 20}}));
    EXPECT_EQ(refill.cost, (CurrencyDict{{"Premium", 20}}));
    Row(Debug_RemoveEnergy{}, kEnergy, 0);
    Row(Debug_GiveMatchCurrency{.divisionIndex = 1, .isUser = true}, kEnergy);
    EXPECT_TRUE(Row(Debug_GrantMaxEnergy{}, kEnergy).value().HasCurrency());

    const auto opponent = std::make_shared<MatchmakeTeamData>(MatchmakeTeamData{.id = "rival"});
    Row(CommandAddMatchmakerOpponent{.matchmakeResult = opponent}, kNoTrace);
    const StartMatch start{
        .opponentId = "rival", .matchId = "m1", .matchType = "BOT", .divisionIndex = 2, .equippedBat = "comet_bat"};
    const auto started = Row(start, "Data/Bats/LastUsedBat", "comet_bat").value();
    EXPECT_TRUE(started.cost.HasCurrency(CurrencyType::Energy));
    EXPECT_EQ(started.matchInput.At("opponentId").AsText(), "rival");
    EXPECT_TRUE(
        Row(Boost::UseBoost{._boostID = "power_surge", ._inning = 2}, "Kit/Boosts/Uses/2/power_surge", 1).Success);

    EXPECT_TRUE(Row(DecideMatch{.userMatchStats = {.score = 5}}, "Data/MatchInput/decision/0/score", 5));

    EndMatch end{.userMatchStats = {.score = 5}, .opponentMatchStats = {.score = 2}, .postMatchData = "{}"};
    end.userMatchStats.IncrementBatterStats("Catcher0", BatterStatKey::HomerunsCount, 3);
    const MatchResults won = Row(end, "Data/MatchResult/batterCareerStats/playerStats/Catcher0/5", 3).value();
    EXPECT_EQ(std::tie(won.matchUID, won.matchType, won.matchDivisionIndex), std::tuple("m1", "BOT", 2));
    EXPECT_TRUE(won.rewards.currency.HasCurrency(CurrencyType::Trophy) && won.xpGained > 0 && won.medals > 0);
    EXPECT_EQ(Row(ClaimPostGameVideoReward{}, kCoins).value().currency, won.bonusRewardOffer.value());

    Row(Debug_StartMatch{.divisionIndex = 2, .equippedBat = "maple_bat"}, "Data/Bats/LastUsedBat", "maple_bat");
    const Debug_PlayMatch loss{.result = MatchResult::Loss, .divisionIndex = 2};
    const MatchResults lost = Row(loss, "Data/MatchResult/result/GoalsConceded", By{10}).value();
    EXPECT_TRUE(lost.opponent.rewards.HasCurrency());
    Row(ClaimPostMatchTrophyReward{}, "Data/Currency/balance/Trophy", By{lost.regainTrophyOffer.value().At("Trophy")});
    Row(loss, "Data/MatchResult/result/Losses", By{1});
    Row(DismissPostGameVideoRewardCategory{.category = "RegainTrophies"}, "Kit/Video/Offers/RegainTrophies", nullptr);
    Row(Debug_PlayMatch{.result = MatchResult::Draw, .divisionIndex = 1}, "Data/MatchResult/result/Draws", By{1});
    Row(Debug_PlayMatch{.result = MatchResult::Win, .divisionIndex = 1}, "Data/MatchResult/result/GoalsScored", By{10});
    Row(DismissPostGameVideoReward{}, "Data/Ad/PostMatchRewards/Reward", Json::Object());

    Row(Debug_UnlockWorld{.worldIndex = 3}, "Data/Trophies/CurrentWorldIndex", 3);
    Row(SetHighestUnlockedStadium{}, "Kit/Settings/Stadium", By{1});
    Row(Debug_OffsetWeeklyRank{.rankOffset = 2, .maxLeagues = 1}, "Data/WeeklyLeagueIndex", By{2});
    Row(Debug_ClearWeeklyTournament{}, "Kit/League/Weekly", nullptr);
    Row(Debug_ClearTournamentTeamInfo{}, kNoTrace);
}

void Table::GameModes()
{
    Wait(kDay);
    const JSONNode mode =
        Registry::game_modes_manager.Call("get_active_game_mode", ServerTime::ServerEpoch()).GetJSONNode();
    const std::string id = mode["Id"].GetString();
    const std::string key = mode["Key"].GetString();
    const std::string run = "Kit/GameModes/Runs/" + id;

    Row(SetVisitedCurrentGameMode{}, "Kit/GameModes/Visited", id);
    Row(PremiumPurchaseTicket{.gameModeKey = key}, "Kit/GameModes/Tickets", 1);
    StartGameModeMatch start{.gameModeId = id, .gameModeKey = key};
    EXPECT_THAT(Row(start, "Kit/GameModes/Playing", id).value().cost, IsEmpty());
    Row(DecideGameModeMatch{.finalScore = 11}, "Kit/GameModes/Decision", 11);
    Row(EndGameModeMatch{.gameModeId = id, .finalScore = 12}, run + "/Scores/0", 12);
    Row(Debug_PlayGameMode{.gameModeId = id, .finalScore = 30}, run + "/Scores/0", 30);
    for (int freeEntries = 3; freeEntries > 0; --freeEntries)
        api.ExecuteCommand(start);
    EXPECT_TRUE(HasGameModeMatchInProgress());
    Row(AbandonGameModeMatch{}, "Kit/GameModes/Playing", nullptr);
    const CurrencyDict& fee = tuning->gamemodes->GameModes.At(key).EntryCost;
    EXPECT_EQ(Row(start, kCoins, By{-fee.At("Regular")}).value().cost, fee);
    EXPECT_TRUE(Row(Store::PurchaseSpecialBatOffer{._batId = "thunder_bat", ._modeSource = "GameMode"},
                    "Data/Bats/Owned/thunder_bat", By{1}));
    Row(Debug_ClearParticipatingGameModes{}, "Data/GameModes/ParticipatingGameModes", Json::Object());

    Do("Debug_GrantCurrency", "EventToken", "1000");
    Row(EventRewardsCommands::OpenEventRewardCrate{}, "Kit/EventPack/Count", 1);
    Row(EventRewardsCommands::OpenEventRewardCrate{.pullCount = 5}, "Kit/EventPack/Count", 6);
    Wait(TimeSpan::FromDays(7));
    Row(EventRewardsCommands::AttemptUpdateEventRewards{}, "Kit/EventPack/Count", 0);
}

void Table::Tournaments()
{
    const std::string run = "Data/GameModes/ParticipatingEliminationTournament/";
    NextEventIdAndKey("EliminationTournament");
    Row(EnterEliminationTournament{.tournamentDifficulty = "Pro"}, run + "Difficulty", "Pro");
    Row(PlayCurrentEliminationTournament{.isVictory = true}, run + "Wins", 1);
    Row(PlayCurrentEliminationTournament{.isVictory = false}, run + "Losses", 1);
    Row(BuyBackEliminationTournament{}, run + "BuyBackCount", 1);
    Row(ForfeitEliminationTournament{}, run + "Forfeited", true);

    const auto [id, key] = NextEventIdAndKey("BatTournament");
    Row(ViewedNewActiveEventDialog{.eventId = id}, "Data/GameEventData/ViewedNewActiveEventDialogs/1", id);
    Row(UpdateBatTournamentMode{.tournamentKey = key, .tournamentId = id},
        "Data/GameModes/ParticipatingBatTournament/EventId", id);
    Row(Debug_StartMatch{.divisionIndex = 1, .opKey = key, .equippedBat = "maple_bat"}, "Data/MatchInput/opKey", key);
    const auto bonus = Row(Debug_PlayMatch{.result = MatchResult::Win}, kCoins).value().batTournamentData.value();
    EXPECT_THAT(bonus, FieldsAre("maple_bat", Gt(0), Gt(0), Ne(BatTournament::RewardGroup::None)));
}

void Table::BossHunts()
{
    const std::string hunt = "Data/GameModes/ParticipatingBossHunt/";
    const auto [id, key] = NextEventIdAndKey("BossHunt");
    Row(ViewedBossHuntEventUnlocked{.eventKey = key}, "Data/GameEventData/ViewedBossHuntUnlockedDialogs/1", key);
    Row(EnterBossHuntEvent{.eventKey = key, .eventId = id, .eventDifficulty = "Pro"}, hunt + "Difficulty", "Pro");
    Row(AddVideoDamageBoostTime{.desiredAddTime = TimeSpan::FromSeconds(330)}, hunt + "VideoBoostEndTime",
        ServerTime::ServerEpoch() + 330);
    Row(StartBossHuntMatch{}, "Kit/BossMatch/IsClubHunt", false);
    EXPECT_TRUE(Row(ShouldShowBossHuntSecondChanceAd{}, kNoTrace));
    Row(WatchBossHuntSecondChanceAd{}, kVideos, By{1});
    EXPECT_FALSE(Row(ShouldShowBossHuntSecondChanceAd{}, kNoTrace));
    Row(DecideBossHuntMatch{.damageAmount = 240}, "Kit/BossMatch/Decision", 240);
    Row(FinishBossHuntMatch{.damageAmount = 250}, hunt + "RemainingBossHealth", By{-250});

    Row(StartBossHuntMatch{}, "Kit/BossMatch/HasSecondChance", true);
    Row(AbandonBossHuntMatch{}, "Kit/BossMatch", nullptr);

    NextEventIdAndKey("ClanBossHunt");
    Row(EnterClanBossHuntEvent{}, "Kit/ClubBossHunt/ClubId", "club_willow");
    Row(StartBossHuntMatch{.isClanEvent = true}, "Kit/BossMatch/IsClubHunt", true);
    Row(DismissBossHuntSecondChanceAd{}, "Kit/BossMatch/HasSecondChance", false);
    Row(FinishBossHuntMatch{.damageAmount = 20'000, .isClanEvent = true}, "Kit/ClubBossHunt/OwnMatches/0/Damage",
        20'000);
    Row(ClaimClanBossHuntNextReward{}, "Kit/ClubBossHunt/Claimed", 1);
    Row(LeftClanDuringBossRush{}, "Kit/ClubBossHunt/HasLeft", true);
    Row(Debug_ClearBossHuntState{}, hunt + "EventId", "");
}

void Table::Season()
{
    using namespace CommandApi::SeasonTournament;
    const std::string key = NextEventIdAndKey("SeasonTournament").second;
    const auto entered = Row(CreateSeasonTournament{.difficultyKey = "Pro", .tournamentTuningKey = key},
                             "Data/SeasonTournament/Difficulty", "Pro")
                             .value();
    EXPECT_EQ(entered.StartTime, ServerTime::UtcNow());
    EXPECT_TRUE(entered.cost.HasCurrency(CurrencyType::Regular));
    EXPECT_EQ(entered.leaderboards.at(0).tournamentKey, "pro_qualifier");
    const std::string id = entered.leaderboards.at(0).tournamentId;

    const Debug_PlayMatch win{.result = MatchResult::Win, .divisionIndex = 2, .opKey = key};
    const auto standing =
        Row(win, "Data/SeasonTournament/tournamentState/tournaments/" + id).value().opTournamentData.value();
    EXPECT_THAT(standing, FieldsAre(id, 1010, 1010, testing::Field(&MatchRecord::Wins, 1),
                                    testing::Field(&MatchRecord::GoalsScored, 10)));
    Row(UpdateLeaderboardLastViewed{}, "Data/SeasonTournament/tournamentState/LastViewedTournamentId", id);
    EXPECT_THAT(Row(FinalizeLeaderboards{}, kNoTrace), IsEmpty());

    Wait(TimeSpan::FromDays(3));
    const auto result = Row(FinalizeLeaderboards{}, "Data/SeasonTournament/Rounds/0/finalized", true).at(0);
    EXPECT_EQ(std::tie(result.tournamentId, result.tournamentStart, result.eventKey),
              std::tie(id, entered.StartTime, key));
    EXPECT_GT(result.finalRank, 0);
    ASSERT_TRUE(result.finalLeaderboard);
    EXPECT_EQ(result.finalLeaderboard->leaderboardId, id);
}

void Table::Cards()
{
    const std::string catcher = "Data/Cards/Owned/Catcher1/";
    const Debug_GrantCards grant{.cards = {"Catcher2", "Catcher1"}, .count = 20};
    EXPECT_EQ(Row(grant, catcher + "Duplicates", By{20}).value().totalCardCount, 40);
    const auto upgrade = Row(LevelUpCard{.cardId = "Catcher1"}, catcher + "Level", 2).value();
    EXPECT_THAT(upgrade, FieldsAre(2, Gt(0), SizeIs(1), Gt(0), 0, ""));
    Do("Debug_GrantCurrency", "RookieToken", "5");
    const ExchangeCardTokens exchange{.tokenKey = "RookieToken", .appliedCards = {{"Catcher1", 3}, {"Pitcher1", 1}}};
    EXPECT_THAT(Row(exchange, catcher + "Duplicates", By{3}).value(),
                FieldsAre(exchange.appliedCards, CurrencyDict{{"RookieToken", 4}}));
    Row(IncrementCardViewedCount{.cardId = "Catcher1"}, catcher + "Viewed", By{1});
    Row(ViewedNewCardDisplay{.cardId = "Pitcher7"}, "Data/Cards/LastViewedNewCard", "Pitcher7");

    Row(SwapActiveDeckCard{.cardIdIn = "Catcher1", .cardIdOut = "Catcher0"}, "Data/Cards/Decks/0/1", "Catcher1");
    auto deck = ParamExtensions::AsArray<std::string>(At("Data/Cards/Decks/0"));
    deck[1] = "Catcher2";
    Row(SetDeckContents{.cardIds = deck}, "Data/Cards/Decks/0/1", "Catcher2");
    Row(SaveBattingOrder{.order = {deck.rbegin(), deck.rend() - 1}}, "Data/Cards/BattingOrder/0", 9);
    Row(SetBattingOrder{.order = {3, 1, 2, 4, 5, 6, 7, 8, 9}}, "Data/Cards/BattingOrder/0", 3);
    Row(SwapBattingOrderCard{.oldCardName = deck[3], .cardName = deck[5]}, "Data/Cards/BattingOrder/0", 5);

    Row(DEBUG_GrantPermanentSalaryCap{.amount = 4}, "Kit/Cards/AdditionalSalaryCap", By{4});
    Row(DEBUG_GrantMaxPermanentSalaryCap{}, "Kit/Cards/AdditionalSalaryCap");
    Row(Debug_SetCardsLevel{.cards = {"Pitcher1", "Catcher1"}, .level = 5}, catcher + "Level", 5);
    Row(Debug_SetAllCardsLevel{.level = 4}, catcher + "Level", 4);
    EXPECT_THAT(Row(Debug_GrantAllCards{.count = 2}, catcher + "Duplicates", By{2}).value().cards,
                SizeIs(tuning->cards->Cards.size()));
    Row(Debug_SetDefaultCards{}, "Data/Cards/Owned/Catcher1", nullptr);
    Row(Debug_SetupPvpRoster{}, "Data/Cards/Decks/0/9", "DesignatedHitter8");
    EXPECT_EQ(At("Data/Cards/Owned/DesignatedHitter8/Level").GetInt(), 2);
}

void Table::Gear()
{
    const std::string owned = "Kit/Equipment/Owned/";
    const auto upgrade = Row(LevelUpEquipment{.cardId = "shoes_canvas"}, owned + "shoes_canvas/Level", 2).value();
    EXPECT_THAT(upgrade, FieldsAre(2, Gt(0), SizeIs(1)));
    Row(SetEquipmentViewed{.cardId = "shoes_canvas"}, owned + "shoes_canvas/New", false);
    Row(SetActiveEquipment{.cardId = "shoes_canvas"}, "Data/Equipment/ActiveEquipment/Shoes", "shoes_canvas");
    Row(UnsetActiveEquipment{.equipmentType = EquipmentType::Shoes}, "Data/Equipment/ActiveEquipment/Shoes", "");
    Row(IncrementOpenedEquipmentCrates{}, "Kit/Equipment/OpenedCrates", By{1});
    EXPECT_THAT(Row(Debug_GrantAllEquipment{}, owned + "glove_carbon/Duplicates", By{1}).value().equipment, SizeIs(16));
    EXPECT_THAT(
        Row(Debug_GrantMaxEquipmentOfCardId{.cardId = "glove_carbon"}, owned + "glove_carbon").value().equipment,
        SizeIs(1));
    EXPECT_THAT(Row(Debug_GrantMaxEquipmentOfRarity{.rarity = EquipmentRarities::PRO}, owned + "glove_leather")
                    .value()
                    .equipment,
                SizeIs(4));
    EXPECT_THAT(Row(Debug_GrantMaxEquipment{}, owned + "glove_starlight").value().equipment, SizeIs(11));
    Row(Debug_ClearEquipmentData{}, "Kit/Equipment/Owned", Json::Object());

    Row(Debug_GrantBats{.batId = "thunder_bat", .amount = 4}, "Data/Bats/Owned/thunder_bat", By{4});
    Row(SwapActiveBat{.batId = "thunder_bat"}, "Data/Bats/ActiveBat", "thunder_bat");
    EXPECT_EQ(Row(GrantPreMatchBat{._batID = "aimassist_bat"}, "Data/Bats/Owned/aimassist_bat", 1).value().totalBats,
              1);
    Row(BetterBatCalloutViewed{}, "Kit/Bats/QuietUntil/Callout");
    Row(UpdateEquipPipCooldown{}, "Kit/Bats/QuietUntil/Pip");

    const auto bought =
        Row(Boost::PurchaseBoost{._boostID = "iron_wall", ._amount = 3}, "Kit/Boosts/Purchases/iron_wall", 3);
    EXPECT_TRUE(bought.Success && bought.reward.value().boosts.At("iron_wall") == 3 && !bought.cost.empty());
    EXPECT_TRUE(Row(Boost::ActivateBoost{._boostID = "iron_wall"}, "Data/Boosts/Defensive", "iron_wall").Success);
}

void Table::Looks()
{
    using namespace CosmeticsCommands;
    using namespace EmotesCommands;
    Row(SetActiveCosmetic{.cosmeticId = "trail_frost", .cosmetictype = "BallTrails"}, "Data/Cosmetics/ActiveBallTrail",
        "trail_frost");
    Row(SetActiveHomeRun{.homeRun = "homerun_confetti"}, "Data/Cosmetics/ActiveHomeRun", "homerun_confetti");
    Row(SetActiveCosmeticIndex{.cosmeticId = "emoji_fox_wink", .cosmetictype = "Emotes", .index = 2},
        "Data/Emotes/Active/2", "emoji_fox_wink");
    Row(SetActiveEmote{.emote = "emoji_fox_cheer", .index = 4}, "Data/Emotes/Active/4", "emoji_fox_cheer");
    Row(SetViewedCosmetic{.cosmetictype = "BallTrails"}, "Kit/Cosmetics/BallTrails/New", Json::Array());
    Row(SetViewedHomeRun{}, "Kit/Cosmetics/HomeRunCelebrations/New", Json::Array());
    Row(SetViewedNewEmotes{}, "Kit/Cosmetics/Emotes/New", Json::Array());
}

// What a rich player has already.
void Table::NewPlayer()
{
    using namespace CosmeticsCommands;
    Plugin::DeleteTeam();
    Plugin::CallQSDKFunction("BootFlow_Start", "Reboot", "Reboot");
    Row(CreateNewGameState{.nimbusTeamId = Plugin::GetTeamId(), .isUser = true}, "Data/User/Id");
    Do("Debug_GrantCurrency", "Premium", "5000");
    const std::string trail =
        Registry::store_manager.Call("get_cosmetic_offer_id_for_index", "BallTrails", 1).GetString();
    const Purchase bought =
        Row(Store::PurchaseCosmetics{.cosmeticType = "BallTrails", .cosmeticId = trail, .selectionIndex = 1},
            "Kit/Cosmetics/BallTrails/Owned/0", trail);
    EXPECT_THAT(bought.reward.value().ballTrails, ElementsAre(trail));
    Row(DEBUG_GrantAllBallTrails{}, "Kit/Cosmetics/BallTrails/Owned");
    Row(DEBUG_GrantAllHomeRuns{}, "Kit/Cosmetics/HomeRunCelebrations/Owned");
    Row(EmotesCommands::DEBUG_GrantAllEmotes{}, "Kit/Cosmetics/Emotes/Owned");
    Row(UserCommands::DEBUG_GrantAllPortraitFrames{}, "Kit/Cosmetics/Portraits/Owned");
    Row(CalloutState::ChangeNameSkip{}, "Data/User/HasChangedName", true);
    ExpectNewestPending(Row(ConnectFacebook{.id = "ann", .token = "secret"}, "Data/Social/social_ids/facebook", "ann")
                            .value()
                            .pendingRewardId);
}

void Table::Shop()
{
    using namespace Store;
    EXPECT_EQ(Row(RefreshCardOffers{._isPurchasedRefresh = true}, kGems, By{-10}).Cost,
              (CurrencyDict{{"Premium", 10}}));
    Row(PurchaseStoreCrate{.storeItemId = "store_crate_pro"}, kQueue);
    Row(PurchaseStoreCrate{.storeItemId = "store_crate_rookie", .pullCount = 5}, kGems, By{-225});
    const Purchase bats =
        Row(PurchaseBats{.batId = "comet_bat", .selectionIndex = 2}, "Data/Bats/Owned/comet_bat", By{10});
    EXPECT_THAT(bats, FieldsAre(Optional(testing::Field(&GrantedRewards::totalBats, 10)), SizeIs(1)));
    const std::string card = OnShelf("PlayerCards");
    EXPECT_THAT(Row(PurchaseCardOffer{.cardId = card}, "Data/Cards/Owned/" + card),
                FieldsAre(Optional(testing::Field(&GrantedRewards::cards, SizeIs(1))), SizeIs(1)));
    EXPECT_THAT(
        Row(PurchaseEquipment{._equipmentId = "jersey_carbon"}, "Kit/Equipment/Owned/jersey_carbon/Duplicates", By{1}),
        FieldsAre(Optional(testing::Field(&GrantedRewards::equipment, SizeIs(1))), SizeIs(1)));
    const auto coins = [](int amount) {
        return FieldsAre(Optional(testing::Field(&GrantedRewards::currency, CurrencyDict{{"Regular", amount}})),
                         SizeIs(1));
    };
    EXPECT_THAT(Row(PurchaseCurrencyConversionItem{.storeItemId = "coins_1000"}, kCoins, By{1000}), coins(1000));
    EXPECT_THAT(Row(PurchaseCurrencyConversionDynamicOffer{.offerReward = {{"Regular", 77}}}, kCoins, By{77}),
                coins(77));
    EXPECT_THAT(Row(ClaimFreeItemOffer{}, "Kit/Shop/FreeItem/Claims", 1),
                FieldsAre(Ne(std::nullopt), EndsWith("_cards")));
    Row(ClaimFreeItemOffer{._isRewardVideo = true}, "Kit/Shop/FreeItem/VideoClaims", 1);

    // The first offer comes with the eighth match, and five are won.
    for (int match = 0; match < 3; ++match)
        WinMatch();
    Row(RefreshEventStartSalesOfferTriggers{}, kNoTrace);
    const auto offers = Row(RefreshSalesOffers{}, "Data/Store/salesOffers").value();
    const std::string offer = offers.newIAPOffers.at(0);
    Row(DisplaySalesOffer{.offerKey = offer}, "Data/Store/salesOffers/" + offer + "/LastDisplayTime");
    const Debug_RefreshStoreOffers replace{.TriggerKey = "UnlockTeamLevel_3", .ClearOffers = true};
    EXPECT_THAT(Row(replace, "Data/Store/salesOffers/" + offer, nullptr).value(),
                FieldsAre(IsEmpty(), ElementsAre("coin_bundle")));
    RefusedRow(ClaimSpecialOffer{.offerId = "gems_100"},
               "Command_ClaimSpecialOffer was refused: This is not on offer for free");
}

void Table::RealMoney()
{
    using namespace IAP;
    const std::string product = "diamondrally.training_camp";
    const std::string initiated = "Kit/Purchases/Initiated/" + product;
    InitiatePurchase initiate{.productId = product, .iapTuningKey = "training_camp"};
    EXPECT_TRUE(Row(initiate, initiated + "/Key", "training_camp").success);
    Row(FailPurchase{._productID = product}, initiated, nullptr);

    api.ExecuteCommand(initiate);
    Plugin::CallQSDKFunction("RegisterIAP", "user", product, "receipt", "token", "", "", "", "");
    Frame();
    ExpectNewestPending(Row(CompleteIAP{.productId = product}, "Data/IAPLog/0", "training_camp").value().iapTuningKey);
    Wait(kDay);
    Row(GrantPendingMultiDayRewards{.offerKey = "training_camp"}, "Kit/Purchases/MultiDay/training_camp/Given", 2);
}

void Table::MatchWinSlots()
{
    using namespace Crates;
    using namespace DailyRewardsCommands;
    const std::string slots = "Data/Crates/MatchCrates/";
    const Debug_OpenMatchWinCrateSlot openAtOnce{.slotIndex = 2, .grantSkipCurrency = true};
    EXPECT_GT(Row(openAtOnce, slots + "2/Key").value().totalCardCount, 0);
    Row(Debug_AddMatchWinCrate{.crateKey = "matchwin_golden_3"}, slots + "2/Key", "matchwin_golden_3");
    Row(ForceOpenMatchWinCrate{.slotIndex = 3}, slots + "3/Key");
    Row(Debug_AddMatchWinCrate{.division = 3}, slots + "3/Division", 3);
    Row(StartMatchWinCrate{.slotIndex = 2}, slots + "2/TimeStarted", ServerTime::ServerEpoch());
    Row(ReduceMatchWinCrateTimer{.slotIndex = 2}, slots + "2/SecondsReduced", By{1800});
    Row(AddCardsToMatchWinCrate{.slotIndex = 2}, slots + "2/ExtraCards", 2);

    Row(DEBUG_AddCrateToQueue{.slot_index = 1}, "Kit/CrateLine/0", 1);
    Row(DEBUG_RemoveCrateFromQueue{.slot_index = 1}, "Kit/CrateLine/0", nullptr);
    Row(DEBUG_StartDailyRewards{.iap_id = "daily_trainer"}, "Kit/DailyOffer/OfferId", "daily_trainer");
    Row(AddCrateToQueue{.slot_index = 1}, "Kit/CrateLine/0", 1);
    Row(AddCrateToQueue{.slot_index = 3}, "Kit/CrateLine/1", 3);
    Row(RemoveCrateFromQueue{.slot_index = 1}, "Kit/CrateLine/0", 3);
    Wait(kDay);
    Row(UpdateQueuedCrates{}, slots + "3/TimeStarted");
    Row(OpenMatchWinCrate{.slotIndex = 2}, slots + "2/Key");

    GrantRow(GrantDailyReward{}, "Kit/DailyOffer/Next");
    Wait(TimeSpan::FromDays(31));
    Row(AttemptUpdateDailyRewards{}, "Kit/DailyOffer", nullptr);
    api.ExecuteCommand(DEBUG_StartDailyRewards{.iap_id = "daily_trainer"});
    Row(DEBUG_ClearDailyRewards{}, "Kit/DailyOffer", nullptr);
}

void Table::OtherCrates()
{
    using namespace Crates;
    Row(ClaimWinTrackCrate{.worldIndex = 1}, "Kit/WinTracks/Worlds/1/Progress", 0);
    Row(PaythroughWinTrackCrate{.worldIndex = 1}, kGems, By{-20});
    Row(DEBUG_CompleteAllWinTracks{}, "Kit/WinTracks/Worlds/2/Progress", 5);
    Row(ResetWinTracks{}, "Kit/WinTracks/Worlds/2/Progress", 0);
    Row(RollWinTrackCrates{}, kNoTrace);

    const std::string queues = "Data/Crates/CrateQueues/";
    Row(Debug_ClearCrateQueues{}, queues + "Free/prevTime", ServerTime::ServerEpoch());
    Wait(TimeSpan::FromDays(2));
    Row(AddFreeCrate{}, queues + "Free/crates");
    Row(OpenFreeCrate{}, queues + "Free/openedCrateCount", 1);
    Row(AddEquipmentAdCrate{}, queues + "equipment_ad/crates");
    Row(OpenEquipmentAdCrate{}, queues + "equipment_ad/openedCrateCount", 1);
    Row(AddHomeRunCrate{}, queues + "HomeRun/crates");
    Row(Debug_IncrementHomeRunCrateProgress{.amount = 10}, "Data/Crates/HomeRunCrate/Progress", By{10});
    Row(OpenHomeRunCrate{}, queues + "HomeRun/openedCrateCount", 1);

    Row(Debug_GrantCrate{.crateId = "gold", .add_adbonuscrate = true}, "Data/Crates/AdBonusCrateSourceKeyword",
        "Debug");
    Row(OpenAdBonusCrate{.bonusAdWatched = true}, kQueue);
    Row(Debug_GrantAllCrates{.add_adbonuscrate = true}, "Data/Crates/AdBonusCrateKey", "ad_bonus");
    RefusedRow(Debug_GrantGacha{.poolId = "pool"}, "Command_Debug_GrantGacha was refused: No such pool");
    Row(ActuallyOpenPendingCrates{}, kNoTrace);
}

void Table::Videos()
{
    Row(IncrementTotalVideoAdsWatched{}, kVideos, By{1});
    EXPECT_TRUE(Row(GetAdViewReward{.rewardKey = "AdViewReward"}, kEnergy).value().HasCurrency());
    Row(RefreshChainVideoRewards{}, "Data/Ad/ChainRewards/ChainRewardId");
    GrantRow(ClaimNextChainVideoReward{.rewardIndex = 1}, "Kit/Video/Chain/0", 1);
    for (const int index : {0, 2, 3})
        api.ExecuteCommand(ClaimNextChainVideoReward{.rewardIndex = index});
    GrantRow(ClaimRewardTrackReward{._rewardIndex = 1}, "Kit/Video/Track/0", 1);
    Row(Debug_RefreshChainVideoRewards{}, "Kit/Video/Chain", Json::Array());
}

void Table::Quests()
{
    using namespace DailyQuestsCommands;
    const std::string crates = "Kit/Quests/FirstDay/Items/first_crates_opened/Count";
    Row(IncrementQuestProgress{.key = "CratesOpened", .count = 1}, crates, By{1});
    Row(SetMaxQuestProgress{.key = "CratesOpened", .value = 2}, crates, 2);
    Row(SetMinQuestProgress{.key = "CratesOpened", .value = 1}, crates, 1);
    Row(Debug_AlmostFinishQuests{.questType = "ActiveFirstDayQuests"}, crates, 2);
    Row(Debug_SetQuestsToZero{.questType = "ActiveFirstDayQuests"}, crates, 0);
    Row(Debug_CompleteQuests{.questType = "ActiveFirstDayQuests"}, crates, 3);

    api.ExecuteCommand(Debug_CompleteQuests{.questType = "ActiveDailyQuests"});
    api.ExecuteCommand(Debug_CompleteQuests{.questType = "ActiveWeeklyQuests"});
    Row(SeasonPassCommands::DEBUG_ForceCompleteAllSeasonPassChallenges{}, "Kit/Quests/Season/Items");
    const auto claimsFrom = [&](auto command, const std::string& set, Where at = Where::current()) {
        const std::string items = "Kit/Quests/" + set + "/Items";
        command.quest_id = FirstKey(items);
        GrantRow(command, items + "/" + command.quest_id + "/Claimed", true, at);
    };
    claimsFrom(GrantFirstTimeQuestReward{}, "FirstDay");
    claimsFrom(GrantDailyQuestReward{}, "Daily");
    claimsFrom(GrantWeeklyQuestReward{}, "Weekly");
    claimsFrom(GrantSeasonPassDayQuestReward{}, "SeasonDay");
    claimsFrom(GrantSeasonPassWeekQuestReward{}, "SeasonWeek");
    claimsFrom(GrantSeasonPassSeasonQuestReward{}, "Season");
    Do("Debug_GrantCurrency", "DailyQuestPoint WeeklyQuestPoint", "1000 1000");
    GrantRow(GrantDailyProgressReward{.index = 4}, "Kit/Quests/Daily/ChestsClaimed", 5);
    GrantRow(GrantWeeklyProgressReward{.index = 1}, "Kit/Quests/Weekly/ChestsClaimed", 2);
    Wait(kDay);
    Row(AttemptUpdateQuests{}, "Kit/Quests/Daily/End", By{86'400});

    for (int step = 0; step < 20; ++step)
        Row(Debug_IncreaseAchievement{.achievementId = "matches"}, "Data/Achievements/Progress/matches", By{1});
    EXPECT_TRUE(
        Row(ClaimAchievementCommand{.achievementId = "matches"}, "Kit/Achievements/matches", 1).value().HasCurrency());
}

void Table::SeasonPass()
{
    using namespace SeasonPassCommands;
    Row(SeasonPassShown{}, "Kit/Season/Shown", true);
    Row(PurchaseSkipTier{}, "Data/Currency/balance/SeasonTicket", 20);
    GrantRow(GrantSeasonPassFreeReward{.tickets = 20}, "Kit/Season/Free/0", 20);
    GrantRow(GrantSeasonPassPremiumReward{.tickets = 10}, "Kit/Season/Premium/0", 10);
    Row(DEBUG_ForceUpdateSeasonPass{}, "Kit/Season/Seasons", By{1});
    Row(DEBUG_PurchaseSeasonPass{}, "Data/SeasonPass/SeasonPassPurchased", true);
    Wait(TimeSpan::FromDays(30));
    Row(AttemptUpdateSeasonPass{}, "Kit/Season/Seasons", By{1});
    Row(SetSeenSalaryCapDrop{}, kNoTrace);
}

void Table::Days()
{
    using namespace LoginRewardsCommands;
    for (int day = 0; day < 7; ++day) {
        GrantRow(GrantFirstTimeActiveDailyReward{}, "Kit/Login/NewPlayer/Claimed", true);
        GrantRow(GrantWeeklyReward{.day = day}, "Kit/Login/Weekly/Claimed", true);
        Wait(kDay);
        Row(AttemptUpdateRewards{}, "Kit/Login/Today", By{1});
    }
    GrantRow(GrantActiveDailyReward{}, "Kit/Login/Daily/Claimed", true);
}

void Table::Clubs()
{
    using namespace Club;
    Row(DeductClubCreationCost{}, kCoins, By{-1000});
    Row(Debug_SetClanDivision{.division = 2}, "Kit/Club/Attributes/Division", 2);
    constexpr int64_t kBeyond32Bits = int64_t{1} << 33;
    Row(UpdateClubLeaderboardLastViewed{.current_league = kBeyond32Bits}, "Data/ClubLeaderboard/LastViewedLeague",
        kBeyond32Bits);
    Row(UpdateClubContributionLastViewed{.current_league = 2}, "Kit/ClubContributions/LastViewedLeague", 2);

    const JSONNode requests = Plugin::CallQSDKFunction("GetClanDonationsState", 0.0, "").GetJSONNode()["Requests"];
    const std::string mate = requests.GetKeys().at(0);
    const std::string card = requests.Get(mate, "CardId").GetString();
    Do("Debug_GrantCards", card, 10);
    Row(ClubDonateCard{.CardId = card, .requestTeamId = mate}, "Data/Cards/Owned/" + card + "/Duplicates");
    Plugin::CallQSDKFunction("ClanDonationRequest", "Pitcher1");
    Frame();
    Row(SetCurrentCardDonationRequest{.cardId = "Pitcher1",
                                      .requestNumber = 10,
                                      .expireTime = DateTime::FromUnixSeconds(60.5)},
        "Kit/Cards/CurrentDonationRequest",
        Json::Parse(R"({"card_id": "Pitcher1", "copies": 10, "expire_time": 60.5})"));
    Row(ResetCurrentCardDonationRequest{}, "Kit/Cards/CurrentDonationRequest", nullptr);
    Wait(TimeSpan::FromHours(1));
    Row(SkipClanDonationTimeout{}, "Kit/Donations/Own", nullptr);

    // The prize for joining, the mates' gifts, and a piece of news.
    const auto unread = [](const char* list) {
        const std::string id = Plugin::CallQSDKFunction(list, false).GetJSONNode().Get(0, "MsgId").GetString();
        int index = 0;
        while (index < At("Kit/Inbox").GetChildCount() && At("Kit/Inbox").Get(index, "MsgId").GetString() != id)
            ++index;
        return std::pair(id, "Kit/Inbox/" + std::to_string(index));
    };
    const auto [prize, prizePath] = unread("Inbox_GetRewardMessages");
    Row(InboxReadMsgInHub{.messageId = prize}, prizePath + "/ReadInHub", true);
    EXPECT_TRUE(
        Row(InboxReadMsgGrantedRewards{.messageId = prize}, prizePath + "/ReadStatus", true).value().HasCurrency());
    Row(InboxReadMsg{.messageId = unread("Inbox_GetClanDonationMessages").first},
        "Data/Cards/Owned/Pitcher1/Duplicates");
    Plugin::CallQSDKFunction("Debug_AddMessage", "Global", "NEWS", "{}");
    const auto [notice, noticePath] = unread("Inbox_GetGlobalMessages");
    Row(InboxReadMsgNoRewards{.messageId = notice}, noticePath + "/ReadStatus", true);
}

TEST(CommandTable, EveryCommandDoesInTheKitWhatItsNameSays)
{
    std::set<std::string> run;
    for (const auto chapter :
         {&Table::Account,     &Table::Friends,   &Table::Callouts, &Table::Matches,    &Table::GameModes,
          &Table::Tournaments, &Table::BossHunts, &Table::Season,   &Table::Cards,      &Table::Gear,
          &Table::Looks,       &Table::NewPlayer, &Table::Shop,     &Table::RealMoney,  &Table::MatchWinSlots,
          &Table::OtherCrates, &Table::Videos,    &Table::Quests,   &Table::SeasonPass, &Table::Days,
          &Table::Clubs}) {
        Table table(run);
        EXPECT_NO_THROW((table.*chapter)());
    }

    for (const CommandClass* command : CommandClass::All()) {
        const std::string& name = TypeName(*command->type().id);
        const bool isOfAnotherTest = name.starts_with("GameServer.CommandApi.Probes.");
        EXPECT_TRUE(run.erase(name) || isOfAnotherTest) << name << " has no row.";
    }
    EXPECT_THAT(run, IsEmpty()) << "These are not registered.";
}

} // namespace
} // namespace GameServer::CommandApi
