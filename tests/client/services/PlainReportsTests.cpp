/*
 * Calls the static report functions of Analytics one after another and compares the exact text
 * lines that reach the "records" service. EXPECT_RECORDS makes the call and then takes the lines,
 * so each comparison covers only what its own call recorded. ReportStage boots the session,
 * collects the calls and cuts text such as "Instance=" out of the lines before they are compared.
 * The expected strings are therefore the shortened form, and a change to the shortening there
 * changes what has to be written here.
 */
#include "client/match/engine/PreMatchData.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/core/commands/MatchResults.h"
#include "client/rules/core/commands/Purchase.h"
#include "client/rules/core/commands/StoreCommands.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/packs/GachaItemType.h"
#include "tests/client/services/ReportStage.h"

namespace {

using namespace GameServer;
using namespace testing;

using PlainReports = ReportStage;
using A = Analytics;

// A price. Where a report includes it, the amount appears negated, as in Premium=-5.
const CurrencyDict kGems{{"Premium", 5}};
// A reward. Its id "gift" becomes the instance of an earning record as well as its reward_id,
// unless the call names another instance.
const A::Rewards kCoins = GrantedRewards{.currency = {{"Regular", 50}}, .rewardId = "gift"};
const std::string kEarned = "CollectEarnings gift RepeatCount=1 Regular=50 reward_id=gift";
// A purchase that yields kCoins for kGems is one earning record with the negated price at its end.
const std::string kBought = kEarned + " Premium=-5";

// The arguments of a report differ, so that two in each other's place show.
#define EXPECT_RECORDS(report, ...)                                                                                    \
    A::report;                                                                                                         \
    EXPECT_EQ(TakeRecords(), (Lines{__VA_ARGS__}))

TEST_F(PlainReports, OfTheRunAndOfMatches)
{
    // The match id comes back as attribution_mission, and the match type as the instance.
    PreMatchData practice;
    practice.matchType = MatchType::PRACTICE;
    practice.matchUID = "7713";
    // The trailing space is part of the line: "Instance=" has been cut out and the empty instance
    // leaves nothing behind it.
    EXPECT_RECORDS(recordGDPRAccept(), "GDPRAccept ");
    EXPECT_RECORDS(RecordUIClick("Roster", "Tab"), "UIClick Roster ViewID=Roster clickID=Tab repeatCount=1");
    // The status code 503 is the instance, while the first argument is request_success. Number
    // fields come before text fields.
    EXPECT_RECORDS(HTTPResponseLog(1, 503, {{"time", 20}}, {{"Server", "local"}}),
                   "HTTPResponseLog 503 request_success=1 time=20 Server=local");
    // A list gives one record per entry, in the order of the list.
    EXPECT_RECORDS(setTestGroup({"a", "b"}), "AbTest a", "AbTest b");
    // Flags appear here as 1 and 0. Some other reports, such as MultiOfferDisplay, write true and
    // false, so the expected text has to follow each report.
    EXPECT_RECORDS(serverRecovery("install", "team", true, false),
                   "serverRecovery install teamId=team server_success=1 client_success=0");
    EXPECT_RECORDS(startPracticeMatch(practice), "MatchStart PRACTICE RepeatCount=1 attribution_mission=7713");
    EXPECT_RECORDS(SendEmote("wave"), "EmojiSent wave");
    EXPECT_RECORDS(emoteTrigger("wave", 1), "emote wave playerIndex=1");
    // The record names the player before the level, the reverse of the arguments: 2 is the level
    // and 1 the player.
    EXPECT_RECORDS(firedProjectile("rocket", 2, 1), "projectileFired rocket playerIndex=1 projectileLevel=2");
    Tuning::Init();
    EXPECT_RECORDS(logTurnStart(), "FTUEStep video_start");
    EXPECT_RECORDS(logTurnEnd(2, 3), "FTUEStep video_ended user=2 opp=3");
    EXPECT_RECORDS(TutorialGuideTriggered(TutorialGuide::TimeYourSwing), "TutorialTimeYourSwing tutorial");
}

TEST_F(PlainReports, OfEventsAndTournaments)
{
    // Two wins and one loss make three matches played, which is the currentProgress=3 expected
    // from progressSeasonTournament below. ScoreDiff is not set here and is reported as 0.
    MatchResults::TournamentData standing;
    standing.tournamentRecord.Wins = 2;
    standing.tournamentRecord.Losses = 1;
    EXPECT_RECORDS(premiumPurchaseGameModeTicket("race", kGems), "gameMode purchaseTicket id=race Premium=-5");
    // The second argument becomes the instance and the first the game_mode. Only the currency of
    // the reward is listed, without its id.
    EXPECT_RECORDS(ClaimEventRewardPopup("race", "event", kCoins),
                   "ClaimEventRewardPopup event game_mode=race Regular=50");
    EXPECT_RECORDS(enterEliminationTournament("cup", "Pro", kGems),
                   "eliminationTournament enter id=cup selectedDifficulty=Pro Premium=-5");
    EXPECT_RECORDS(
        startEliminationTournamentMatch("key", "cup", "Pro", 2, 5),
        "eliminationTournament startMatch id=cup selectedDifficulty=Pro simpleId=key matchIndex=2 maxProgression=5");
    // Ending a match with a reward gives two records, the result first and then the earning.
    EXPECT_RECORDS(endEliminationTournamentMatch("cup", "Pro", 2, true, kCoins),
                   "eliminationTournament endMatch id=cup selectedDifficulty=Pro isVictory=1 matchIndex=2", kEarned);
    EXPECT_RECORDS(forfeitEliminationTournament("cup", "Pro", 2),
                   "eliminationTournament forfeit id=cup selectedDifficulty=Pro matchIndex=2");
    // The start also opens the progress of the tournament at 0. The call passes no maximum, and
    // maxProgress is -1.
    EXPECT_RECORDS(startTournament("week", "key"), "MatchStart tournament RepeatCount=1 key=key attribution_event=week",
                   "coin tournament currentProgress=0 maxProgress=-1 delta=0 repeatCount=1");
    EXPECT_RECORDS(
        endTournament("week", 4, "crate", 2, 3),
        "MatchEnd tournament RepeatCount=1 attribution_event=week rank=4 rewardId=crate previousLeague=2 newLeague=3");
    EXPECT_RECORDS(weeklytournamentClaimRewards(kCoins), kEarned);
    // The same progress is recorded twice, under EVENT and under SEASONTOURNAMENT. Both use the
    // fourth argument's wins and the last argument as maxProgress.
    EXPECT_RECORDS(progressSeasonTournament(OpsTuningType::SeasonTournament, "key", "board", standing, 8),
                   "EVENT board currentProgress=3 maxProgress=8 delta=1 repeatCount=1 Wins=2 ScoreDiff=0",
                   "SEASONTOURNAMENT board currentProgress=3 maxProgress=8 delta=1 repeatCount=1 Wins=2 ScoreDiff=0");
}

TEST_F(PlainReports, OfCratesTheStoreAndOffers)
{
    EXPECT_RECORDS(startMatchWinCrate("bronze", "7"), "startMatchWinCrate bronze uid=7");
    // Opening by force reports the time left and the price. openMatchWinCrate below takes the same
    // arguments but records neither.
    EXPECT_RECORDS(forceopenMatchWinCrate("bronze", "7", 90.5, kGems),
                   "forceOpenMatchWinCrate bronze uid=7 timeLeft=90.5 Premium=-5");
    EXPECT_RECORDS(openMatchWinCrate("bronze", "7", 90.5, kGems), "openMatchWinCrate bronze uid=7");
    EXPECT_RECORDS(AddToQueue(2, "bronze"), "QueueMatchWinPack bronze queue_order=2");
    EXPECT_RECORDS(RemoveFromQueue(2, "bronze"), "UnqueueMatchWinPack bronze queue_order=2");
    EXPECT_RECORDS(StoreItemImpression("maple_bat", GachaItemType::Bats),
                   "StoreItemImpression maple_bat ItemType=Bats");
    EXPECT_RECORDS(RefreshStoreCardOffers(), "refreshStoreCardOffers store");
    // Shares its event name with the free refresh above, so only the price tells the two apart.
    EXPECT_RECORDS(PurchaseRefreshStoreCardOffers({kGems}), "refreshStoreCardOffers store Premium=-5");
    EXPECT_RECORDS(RefreshStoreCosmeticOffers("trail", 1, 200, 0.25f),
                   "SaleAgentOfferDisplay trail index=1 cost=200 discount=0.25");
    EXPECT_RECORDS(PurchaseStorePlayerCardOffer({kCoins, kGems}), kBought);
    EXPECT_RECORDS(PurchaseStoreEquipmentCardOffer({kCoins, kGems}), kBought);
    EXPECT_RECORDS(PurchaseStoreBatOffer({kCoins, kGems}), kBought);
    EXPECT_RECORDS(PurchaseStoreBoostOffer({kCoins, kGems}), kBought);
    // Cosmetics, and jerseys below, add a record of their own before the earning. The four offers
    // above give the earning alone.
    EXPECT_RECORDS(PurchaseStoreCosmeticOffer({kCoins, kGems}), "SaleAgentOfferPurchase gift", kBought);
    EXPECT_RECORDS(purchaseJerseys({kCoins, kGems}), "purchaseJerseys gift", kBought);
    EXPECT_RECORDS(dynamicCurrencyConversion(kGems, kCoins->currency),
                   "currencyConversion dynamic Premium=-5 Regular=50");
    EXPECT_RECORDS(SalesOfferDisplay("deal", "deal_0"), "SalesAgentOffer Display sao_name=deal sao_uid=deal_0");
    // The arguments run left, right, main, but the record starts with main. The only true flag is
    // the first one and belongs to the left offer, though the record prints the top offer's flag
    // before it.
    EXPECT_RECORDS(MultiOfferSalesOfferDisplay("deal", "left", "right", "main", true, false, false),
                   "MultiOfferDisplay deal main_offer=main side-left-offer=left side-right-offer=right "
                   "top-offer-bought=false side-left-offer-bought=true side-right-offer-bought=false");
    EXPECT_RECORDS(SalesOfferPurchase("deal", "deal_0", "USD", 1999),
                   "SalesAgentOffer Purchase sao_name=deal sao_uid=deal_0 sao_currency_type=USD sao_price=1999");
    EXPECT_RECORDS(iapError("product"), "iapError product");
    // The given name replaces the reward's id as the instance, while reward_id stays "gift".
    EXPECT_RECORDS(claimPendingReward("pending", kCoins),
                   "CollectEarnings pending RepeatCount=1 Regular=50 reward_id=gift");
    EXPECT_RECORDS(serverSideRewards(kCoins), "serverSideRewards gift", kEarned + " type=serverSideRewards");
}

TEST_F(PlainReports, OfTheSeasonPassAndTheCollection)
{
    // Neither the first argument nor the reward shows up in this record, and no earning is
    // recorded beside it.
    EXPECT_RECORDS(SeasonPassQuestClaimed("pending", "daily", "quest", kCoins, "spring"),
                   "season_pass quest_claimed challenge_type=daily quest_id=quest theme=spring");
    // Here 10 is the step and 30 the progress reached, so delta=10 and currentProgress=30.
    EXPECT_RECORDS(SkipTierPurchased(10, 30, kGems, 2, "spring"),
                   "season_pass skip_tier currentProgress=30 maxProgress=-1 delta=10 repeatCount=1 current_level=2 "
                   "theme=spring Premium=-5");
    EXPECT_RECORDS(SeasonPassParticipation(*gamestate), "season_pass participation theme=");
    // Theme and level are not passed in. They come out empty and 0 for this session.
    EXPECT_RECORDS(SeasonPassPurchased(kCoins, "pending"),
                   "CollectEarnings pending RepeatCount=1 Regular=50 reward_id=gift theme= current_level=0");
    EXPECT_RECORDS(SeasonPassAcceleratorPurchased(30, true),
                   "season_pass bundled_purchase currentProgress=30 maxProgress=-1 delta=1 repeatCount=1");
    // The equipment reports below pass only a name, so level, type and rarity have to be looked
    // up. The grant puts the equipment into the session first.
    RulesStage::Do("Debug_GrantAllEquipment", 3);
    // The duplicates used up are listed like a currency under the item's own name: four of them
    // give helmet_canvas=-4.
    EXPECT_RECORDS(levelUpEquipment("helmet_canvas", {.Duplicates = 4, .Price = kGems}),
                   "equipmentUpgrade helmet_canvas currentProgress=1 maxProgress=-1 delta=1 repeatCount=1 "
                   "helmet_canvas=-4 Premium=-5");
    // The two spaces after swapCards surround an empty instance.
    EXPECT_RECORDS(swapCards("Pitcher1", "Pitcher0"), "swapCards  in=Pitcher1 out=Pitcher0");
    EXPECT_RECORDS(UnassignEquipment("helmet_canvas"),
                   "unassignEquipment helmet_canvas equipment_type=Helmet equipment_rarity=ROOKIE");
    // The slot is part of the event name: "Equip" and "BallTrail" make EquipBallTrail.
    EXPECT_RECORDS(equipCosmetic("BallTrail", "fire"), "EquipBallTrail fire");
    EXPECT_RECORDS(unequipCosmetic("BallTrail", "fire"), "UnequipBallTrail fire");
    EXPECT_RECORDS(worldUnlocked(1, 8, 2), "areaUnlock Worlds currentProgress=1 maxProgress=8 delta=2 repeatCount=1");
    // From level 2 to level 3 gives currentProgress=3 and delta=1. The values 20 and 30 are left
    // out of the record.
    EXPECT_RECORDS(updateManagerLevelProgression(2, 20, 3, 30),
                   "managerLevel level currentProgress=3 maxProgress=-1 delta=1 repeatCount=1");
    EXPECT_RECORDS(claimedAchievement(kCoins, "slugger"), kEarned + " type=achievement id=slugger");
    // Minutes are cut off, not rounded: 179 seconds are 2.98 minutes and are reported as 2.
    EXPECT_RECORDS(OnDailyGemsViewed(false, TimeSpan::FromSeconds(179)),
                   "UIView DailyGemsScreen RepeatCount=1 can_claim_gems=false minutes_to_next_claim=2");
}

TEST_F(PlainReports, OfVideosAndClubs)
{
    // Only the watched video is recorded; the reward passed in does not appear.
    EXPECT_RECORDS(adBonusCardsReward(kCoins), "watchAd adBonusCardsReward");
    EXPECT_RECORDS(regainTrophyMatchReward({{"Fame", 12}}), "watchAd regainTrophyMatchReward Fame=12");
    // The crate reports give two records, first the watched video and then its effect on the
    // crate.
    EXPECT_RECORDS(adAddCardsToMatchWinCrate("bronze", "7", 3, std::nullopt), "watchAd adAddCardsToMatchWinCrate",
                   "adAddCardsToMatchWinCrate bronze uid=7 cardsAdded=3");
    EXPECT_RECORDS(adRushMatchWinCrate("bronze", "7", 90, 30, std::nullopt), "watchAd adRushMatchWinCrate",
                   "adRushMatchWinCrate bronze uid=7 secondsLeft=90 secondsRushed=30");
    EXPECT_RECORDS(BannerAd("shown", "hub"), "bannerAd shown placementId=hub");
    EXPECT_RECORDS(ClanCreate("club", "NZ"), "ClanCreate club country=NZ");
    EXPECT_RECORDS(ClanErrorOccured("Full", "club", "rival"), "ClanError Full clanId=club playerId=rival");
    EXPECT_RECORDS(ClanViewInbox(2, 3), "ViewInbox None num_unread_messages=2 num_read_messages=3");
    EXPECT_RECORDS(ClanCardDonate("Pitcher0", 4), "ClubCardRequest Pitcher0 num_cards_requested=4");
    // The card's name is not recorded and the instance is None. The 2.9 minutes are cut to 2.
    EXPECT_RECORDS(ClubCardRequestCooldownSkip("Pitcher0", 2.9, kGems),
                   "ClubCardRequestCooldownSkip None cooldown_remaining_minutes=2 Premium=-5");
    // Of the five arguments only the first reaches the record.
    EXPECT_RECORDS(AppRequest("Gift.Sent", "private", "Gift", "request", "friend"), "AppRequest Gift.Sent");
}

} // namespace
