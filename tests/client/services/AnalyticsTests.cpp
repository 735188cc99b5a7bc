#include "client/common/events/AppEvents.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/core/commands/Purchase.h"
#include "client/rules/core/commands/SeasonTournamentCommands.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/PendingReward.h"
#include "client/services/AnalyticsManager.h"
#include "client/services/analytics/DictionaryAddParameter.h"
#include "client/session/QSDKManager.h"
#include "platform/ads/AdImpression.h"
#include "platform/event_log/LocalEventLog.h"
#include "platform/purchasing/Product.h"
#include "tests/client/services/ReportStage.h"

namespace {

using namespace GameServer;
using namespace testing;

using Reports = ReportStage;
using A = Analytics;

const CurrencyDict kFiveGems{{"Premium", 5}};

A::Rewards Coins()
{
    return GrantedRewards{.currency = {{"Regular", 50}}, .rewardId = "gift"};
}

A::Rewards Everything()
{
    GrantedRewards rewards{.boosts = {{"iron_wall", 4}},
                           .currency = {{"Regular", -50}, {"Event1", 7}, {"Premium", 0}},
                           .emotes = {"wave"},
                           .portraits = {"gold"},
                           .homeRuns = {"stars"},
                           .totalEmotes = 1,
                           .totalPortraits = 1,
                           .totalHomeRuns = 1,
                           .salaryCapIncrease = 6,
                           .totalExchangeRewards = {{"Fame", 9}}};
    rewards.AddCard("Pitcher1", true, 2);
    rewards.AddBat("maple_bat", 3);
    rewards.AddEquipment("helmet_canvas", true, 5);
    return rewards;
}

struct Case {
    std::function<void()> report;
    ReportStage::Lines expected;
};

// What each way of reporting sends, and in which order.
std::vector<Case> Catalogue()
{
    using Finalization = CommandApi::SeasonTournament::FinalizeLeaderboards::FinalizationResult;
    return {
        {[] { A::RecordUIView("GDPR"); }, {"UIView GDPR RepeatCount=1", "screen_view screen_name=GDPR"}},
        {[] { A::consumeBat("maple_bat", 2, 1); }, {"spend bat maple_bat -1", "ConsumeBat maple_bat maple_bat=-1"}},
        {[] { A::recordHitAreaButtonPress(std::nullopt); }, {}},
        {[] { A::ftueComplete(); }, {"FTUEComplete ", "tutorial_complete", "Event name=FTUEComplete", "C_NPguide"}},
        {[] { A::TutorialRampsHit({3, 1, 0}); },
         {"TutorialRampsHit tutorial hit_ramp_left=0 hit_ramp_middle=1 hit_ramp_right=3"}},
        {[] { A::buyBackEliminationTournament("cup", "Pro", 2, kFiveGems); },
         {"spend currency Premium -5",
          "eliminationTournament buyBack id=cup selectedDifficulty=Pro matchIndex=2 Premium=-5"}},
        {[] { A::ClaimEventRewardPopup("", "event", Coins()); }, {}},
        {[] { A::pegballRewards(std::nullopt); }, {"CollectEarnings null RepeatCount=1"}},
        {[] { A::progressBossHunt("hunt", "damage_base", 30, 70, 100); },
         {"EVENT hunt currentProgress=70 maxProgress=100 delta=-30 repeatCount=1 damage_type=damage_base"}},
        {[] { A::finalizeSeasonTournamentLeaderboard({}); }, {}},
        {[] {
             const Finalization first{.tournamentId = "t",
                                      .finalRank = 2,
                                      .rewards = Coins(),
                                      .leagueChange = 1,
                                      .eventKey = "e",
                                      .eventDifficulty = "Pro"};
             A::finalizeSeasonTournamentLeaderboard({first, Finalization()});
         },
         {"finalizeSeasonTournamentLeaderboard e id=e selectedDifficulty=Pro tournamentId=t finalRank=2 promoted=1",
          "earn Regular 50", "CollectEarnings gift RepeatCount=1 Regular=50 reward_id=gift rank=2 tournament_id=t"}},
        {[] { A::OpenCrate("store", "bronze", "7", Coins()); },
         {"earn Regular 50", "CollectEarnings bronze RepeatCount=1 Regular=50 reward_id=gift type=store uid=7"}},
        {[] { A::OpenCrate("store", "bronze", "7", std::nullopt); }, {}},
        {[] { A::cratePurchase("pack", kFiveGems); },
         {"spend currency Premium -5", "cratePurchase pack crateId=pack isEventPack=1 Premium=-5", "P_CPXT"}},
        {[] { A::cratePurchase("store_crate_free_1", std::nullopt); },
         {"cratePurchase store_crate_free_1 crateId=store_crate_free_1 isEventPack=0", "P_CPXT"}},
        {[] { A::purchaseBats({Coins(), kFiveGems}); },
         {"purchaseBats gift", "earn Regular 50", "spend currency Premium -5",
          "CollectEarnings gift RepeatCount=1 Regular=50 reward_id=gift Premium=-5"}},
        {[] { A::purchaseBats({}); }, {"purchaseBats ", "CollectEarnings null RepeatCount=1"}},
        {[] { A::currencyConversion("coins_1000"); },
         {"spend currency Premium -10", "earn Regular 1000", "currencyConversion coins_1000 Premium=-10 Regular=1000"}},
        {[] { A::SalesOfferTrigger("deal", "deal_0", "hub"); },
         {"SalesAgentOffer Trigger sao_name=deal sao_uid=deal_0 sao_trigger=hub",
          "present_offer item_id=deal_0 item_name=deal item_category=offer"}},
        {[] { A::piggyBankPurchased("bank", Coins()); },
         {"earn count 1", "earn Regular 50", "piggyBank purchased reward_id=bank count=1 Regular=50"}},
        {[] { A::ClaimDailyGems(Coins(), 2, 28); }, {"ClaimDailyGems day-2 day_number=2 days_remaining=28"}},
        {[] { A::levelUpCard("Pitcher0", {.Duplicates = 4, .Price = kFiveGems}, 0); },
         {"spend card Pitcher0 -4", "spend currency Premium -5",
          "cardUpgrade Pitcher0 currentProgress=1 maxProgress=-1 delta=1 repeatCount=1 Pitcher0=-4 Premium=-5"}},
        {[] { A::AssignEquipment("helmet_canvas", ""); },
         {"assignEquipment helmet_canvas equipment_type=Helmet equipment_rarity=ROOKIE prev_equipment="}},
        {[] { A::watchVideoReward(Coins(), "hub"); }, {"watchAd hub", "AdReward gift"}},
        {[] { A::adDoubleMatchReward(Coins()); },
         {"earn Regular 50", "watchAd adDoubleMatchReward Regular=50 reward_id=gift"}},
        {[] { A::adChainReward("c", 3, std::nullopt, 4); },
         {"watchAd adChainReward", "adChainReward c chainId=c rewardIndex=3"}},
        {[] { A::adChainReward("c", 4, std::nullopt, 4); },
         {"watchAd adChainReward", "adChainReward c chainId=c rewardIndex=4", "C_DailyReward"}},
        {[] { A::VideoImpressionSuccess("hub", nullptr); }, {}},
        {[] {
             const platform::AdImpression ad{std::nullopt, "i", "n", "a", "net", "store", "video"};
             A::VideoImpressionSuccess("hub", &ad);
         },
         {"AdRevenue platform=IronSource currency=USD revenue=0.0 unitId=i unitName=n impression=a network=net "
          "placement=store type=video"}},
        {[] { A::ClanKick("club", "rival"); }, {"ClanKick club playerId=rival"}},
        {[] { A::ClanJoinRequest("club"); }, {"ClanJoinRequest club"}},
        {[] { A::ClanJoinRequestAccept("club", "rival"); }, {"ClanJoinRequestAccept club playerId=rival", "C_JClub"}},
        {[] { A::ClanErrorOccured("Full"); }, {"ClanError Full"}},
        {[] { A::FacebookConnect("private"); }, {"Facebook Connect", "Finish_FB logins"}},
        {[] { A::LogCommand(CommandApi::LevelUpCard(), 1); }, {"command GameServer.CommandApi.LevelUpCard"}},
    };
}

TEST_F(Reports, SendTheirEventsAndRecordsInOrder)
{
    for (const auto& [report, expected] : Catalogue()) {
        report();
        EXPECT_EQ(TakeAll(), expected);
    }
}

TEST_F(Reports, NeverFailTheirCallerWhateverTheServiceOrTheRulesDo)
{
    struct Broken : platform::LocalEventLog {
        void LogEvent(std::string_view, Json::Object) override { throw Error("Broken"); }
    };
    platform::EventLog::Install(std::make_unique<Broken>());
    for (const Case& each : Catalogue())
        EXPECT_NO_THROW(each.report());
    EXPECT_THAT(TakeErrors(), AllOf(Not(IsEmpty()), Each(HasSubstr("Broken"))));

    GameServerManager::Instance()->Owner()->Destroy();
    Frame();
    for (const Case& each : Catalogue())
        EXPECT_NO_THROW(each.report());
    EXPECT_THAT(TakeErrors(), Contains(HasSubstr("game state")));

    A::levelUpCard("Pitcher0", {}, 0);
    A::levelUpEquipment("helmet_canvas", {});
    EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(Reports, DropTheirEventsWhileTheServiceIsNotReady)
{
    QSDKManager::Instance()->FirebaseStatus = QSDKManager::FirebaseInitStatus::NotInitialized;
    for (const Case& each : Catalogue())
        each.report();
    QSDKManager::Instance()->FirebaseLogEvent("patient");
    Frame(2);
    EXPECT_THAT(TakeEvents(), IsEmpty());

    QSDKManager::Instance()->FirebaseStatus = QSDKManager::FirebaseInitStatus::Initialized;
    Frame(2);
    EXPECT_THAT(TakeEvents(), ElementsAre("patient"));
}

TEST_F(Reports, EveryBootNamesThePlayerAndAScreenIsStillSeenOnce)
{
    Reboot();
    EventManager::Raise(GameEvents::MenuSystemShowScreenEvent("HubScreen"));
    EXPECT_THAT(TakeEvents(), ElementsAre("SetUserId id=" + A::GetUserId(), "SetSessionTimeout seconds=300.0",
                                          "screen_view screen_name=HubScreen"));

    A::bootComplete(1.5f);
    EXPECT_THAT(TakeRecords(),
                ElementsAre("BootComplete bootComplete t=1500", MatchesRegex("UserInfo .* device_os_type=android")));
}

TEST(ReportsBeforeTheBoot, OfRequestsAndTheTutorialAreSilent)
{
    Stage stage;
    stage.Add<Analytics>();
    ServiceCalls calls;
    A::HTTPResponseLog(1, 200, {}, {});
    A::TutorialRampsHit({});
    A::TutorialGuideTriggered(TutorialGuide::SwingInArea);
    EXPECT_THAT(calls.Take(), IsEmpty());
}

TEST(ReportsOfAPlayersBuild, LeaveNoFile)
{
    SessionStage stage("Local");
    A::StorePageOpened();
    EXPECT_FALSE(exists(platform::Journal::File()));

    ServiceCalls calls;
    A::StorePageOpened();
    EXPECT_THAT(calls.Take(), ElementsAre("Open_SP"));
}

TEST_F(Reports, MilestonesComeAtTheirNumbersOnly)
{
    const auto upTo22 = [&](void (*report)(int)) {
        Lines reached;
        for (int number = -10; number <= 22; ++number) {
            report(number);
            for (const std::string& event : TakeEvents())
                reached.push_back(Format("{0}:{1}", number, event));
        }
        return Join(reached, " ");
    };
    EXPECT_EQ(upTo22(&A::TrackVideoWatch), "3:RVX3 5:RVX5 10:RVX10");
    EXPECT_EQ(upTo22(&A::AdjustMatchFinishedEvent),
              "2:C_1Game 3:C_2Game 4:C_3Game 6:C_5Game 11:C_10Games 21:C_10Games");
    EXPECT_EQ(upTo22(&A::AdjustStadiumUnlockEvent), "2:U_ST2 3:U_ST3 4:U_ST4 5:U_ST5 6:U_ST6 7:U_ST7 8:U_ST8");
    EXPECT_EQ(upTo22(&A::AdjustTeamLevelUnlockEvent), "2:R_TL2 3:R_TL3 4:R_TL4 5:R_TL5 6:R_TL6");

    A::AdjustStadiumUnlockEvent(5);
    EXPECT_THAT(TakeRecords(),
                ElementsAre(MatchesRegex("Adjust_[a-z0-9]{6} Adjust stadium=5 event_type=StadiumUnlock")));
}

TEST_F(Reports, EarningsAndGrantsTellOfDifferentThingsInDifferentOrders)
{
    A::matchRewards(Everything());
    EXPECT_THAT(TakeEvents(), ElementsAre("earn Pitcher1 2", "earn maple_bat 3", "earn iron_wall 4",
                                          "earn helmet_canvas 5", "earn event_one 7", "earn Premium 0",
                                          "spend currency Regular -50", "earn rarity_exchange_Fame 9"));

    A::SeasonPassRewardClaimed("", 10, 1, Everything(), "spring", "free");
    EXPECT_THAT(TakeEvents(), ElementsAre("earn maple_bat 3", "earn wave 1", "earn Pitcher1 2", "earn gold 1",
                                          "earn stars 1", "earn  6", "earn event_one 7"));
}

TEST_F(Reports, CardsThatAreExchangedOrGivenAwayAreSpent)
{
    GrantedRewards rewards{.totalExchangeRewards = {{"Fame", 1}}};
    rewards.cardExchangeReward.Add("Pitcher1", {{.count = 2, .id = "Pitcher2"}});
    const CardRarities rarity = gamestate->Cards().GetCardRarity("Pitcher1");
    const int64_t cost = gamestate->Cards().GetRequiredCardExchangeCost(rarity);
    A::GrantCardExchangeNewCard("", rewards);
    A::ExchangeTokens("Token", {{"Pitcher1", 3}, {"Pitcher0", 2}});
    A::ClubCardDonate("Pitcher0", 3);
    EXPECT_THAT(TakeEvents(),
                ElementsAre(Format("spend rarity_exchange {0} -{1}", rarity, cost), "earn Pitcher2 2",
                            "spend upgrade_card Token -3", "spend upgrade_card Token -2", "spend card Pitcher0 -3"));
}

TEST_F(Reports, APurchaseNamesItsCategoryAndItsPriceToTheCent)
{
    Add<AnalyticsManager>();
    Frame();
    calls.Take();
    const Purchasing::Product product{{"product"}, {"EUR", ""}, ""};
    const std::array<const char*, 3> cases[] = {{"gems_100", "", "Currency"},        {"aurora_bats", "", "Bats"},
                                                {"season_accelerator", "", "Crate"}, {"gear_pack", "", "Mixed"},
                                                {"gem_bank", "", "Mixed"},           {"ad_pass", "", "AdPass"},
                                                {"ad_pass", "deal", "SAO"}};
    for (const auto& [id, offer, category] : cases) {
        A::iapPurchase(id, PendingReward::IAPResult{.specialOfferKey = offer, .DollarCost = 19.99}, product);
        EXPECT_THAT(calls.Take("game_analytics"),
                    ElementsAre(Format("Business currency=EUR cents=1999 type=product id={0} cart=", category)));
    }
    A::iapPurchase("gems_100", std::nullopt, product);
    EXPECT_THAT(TakeAll(), IsEmpty());
}

TEST_F(Reports, ATutorialStepOutOfOrderIsAnErrorAndStillReported)
{
    for (const FtueStep step : {FtueStep::video_start, FtueStep::practice_start, FtueStep::practice_start})
        A::ftueStep(step);
    EXPECT_THAT(
        TakeErrors(),
        ElementsAre("FTUE Steps out of order.  Last step: 'practice_swing_bat_start' Current step: 'practice_start'"));
    EXPECT_THAT(TakeRecords(), SizeIs(3));

    A::debugFtueReset();
    A::ftueStep(FtueStep::video_start, {{"user", 1}});
    EXPECT_THAT(TakeRecords(), ElementsAre("FTUEStep video_start user=1"));
}

TEST_F(Reports, ARecordSumsItsTransactionsAndKeepsTheFirstOfTwoParameters)
{
    DictionaryAddParameter record("Name", "it");
    record.AddTransaction("currency", "Event2", -5, 0).AddTransaction("currency", "Event2", 3, 0);
    EXPECT_THAT(TakeEvents(), ElementsAre("spend currency event_two -5", "earn event_two 3"));

    record.AddParameter("id", "first").AddParameter("id", "second").AddTransaction("card", "id", 1, 0).Record();
    EXPECT_THAT(TakeAll(), ElementsAre("Name it event_two=-2 id=first"));
    EXPECT_THAT(TakeErrors(), SizeIs(2));
}

TEST(AnalyticsRecord, FormatsItsKeysInSnakeCaseAndRefusesDigits)
{
    Stage stage;
    const Json data = Json::Parse(R"({"ViewID": 1, "bat0": 2, "side-left": {"repeatCount": 3}, "viewId": 4})");
    EXPECT_EQ(DictionaryAddParameter("Name", "it", data.Members()).FormattedData().value().ToText(),
              R"({"view_id":4,"side_left":{"repeat_count":3},"instance":"it"})");
    EXPECT_EQ(stage.LogEntries().back().text, "[DictionaryAddParameter] invalid key write: bat0");
    EXPECT_FALSE(DictionaryAddParameter("Name", "it").FormattedData());
}

} // namespace
