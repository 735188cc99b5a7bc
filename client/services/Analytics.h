/*
 * Declares the static calls through which game code reports play, purchases, videos, clubs and the
 * tutorial, along with the enums that some of them take. Game code calls a report straight on the
 * class, with the values it has at hand, and the signatures fix the order in which these are
 * passed. Reports often come in sequences, such as a match start, its turns and its end, or the
 * tutorial steps, which must move forward through FtueStep. Reload clears what is remembered
 * between such calls. Types of the game are mostly just declared ahead here, so a source file that
 * builds or reads one has to include its real header.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"
#include "engine/base/Enum.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Declared without a body, which is enough because the reports take it by reference. The same
// holds for PreMatchData.
class MatchManager;
class PreMatchData;
// A scoped enum declared without a type has int beneath it, and that makes it complete enough to
// pass by value, as StoreItemImpression does. The real definition must keep int, or the two
// declarations clash.
enum class GachaItemType;
template<class TKey, class TVal>
class vtDictionary;

namespace engine {
// OnDailyGemsViewed takes this by value. A declaration may do so with an incomplete type, but its
// definition and its callers need the whole class.
class TimeSpan;
}

namespace platform {
struct AdImpression;
}

namespace Purchasing {
struct Product;
}

namespace GameServer {
class CurrencyDict;
class GameStateApi;
// Passed by value in progressSeasonTournament, so like GachaItemType it relies on int as the
// underlying type.
enum class OpsTuningType;
// Rewards wraps this in std::optional. Naming that optional behind a reference does not
// instantiate it, so the header compiles with the bare declaration. Code that creates or opens a
// Rewards must see the full struct first.
struct GrantedRewards;
struct MatchResults;
struct PendingReward;
struct Purchase;

namespace CommandApi {
// Reports need the nested Result of this struct, which cannot be named until the struct is
// defined. That is why levelUpCard takes the command as a template parameter.
struct LevelUpCard;
struct LevelUpEquipment;
} // namespace CommandApi

namespace CommandApi::SeasonTournament {
struct CreateSeasonTournament;
struct FinalizeLeaderboards;
} // namespace CommandApi::SeasonTournament

namespace CommandApi::Store {
struct PurchaseCardOffer;
struct PurchaseEquipment;
struct RefreshCardOffers;
} // namespace CommandApi::Store
} // namespace GameServer

// In the order in which a new player comes to them.
BOOST_DEFINE_ENUM_CLASS(FtueStep, video_start, video_ended, practice_start, practice_swing_bat_start,
                        practice_swing_bat_end, practice_hit_ball_start, practice_hit_ball_end,
                        practice_avoid_outs_start, practice_avoid_outs_left_anim_start,
                        practice_avoid_outs_left_game_start, practice_avoid_outs_right_anim_start,
                        practice_avoid_outs_right_game_start, practice_avoid_outs_end, practice_end,
                        match_1_loading_start, match_1_loading_end, match_1_start, match_1_start_half_inning_1,
                        match_1_start_half_inning_2, match_1_start_half_inning_3, match_1_start_half_inning_4,
                        match_1_start_half_inning_5, match_1_start_half_inning_6, match_1_end, match_2_loading_start,
                        match_2_loading_end, match_2_start, match_2_start_half_inning_1, match_2_start_half_inning_2,
                        match_2_start_half_inning_3, match_2_start_half_inning_4, match_2_start_half_inning_5,
                        match_2_start_half_inning_6, match_2_end)

BOOST_DEFINE_ENUM_CLASS(TutorialGuide, SwingInArea, TimeYourSwing)

// Reports what the player does, at the moment it is done. A report changes nothing in the game and never throws: its
// error goes to the log. The reports are in the folder "analytics", and a test reads them with ServiceCalls.
//
// Every screen includes this header, so it only declares what the reports read. A nested class cannot be declared
// ahead, which is all that makes some of them templates: call those like the rest.
class Analytics : public PersistentSingleton<Analytics> {
public:
    using Text = std::string_view;
    using Rewards = std::optional<GameServer::GrantedRewards>;
    using Currency = GameServer::CurrencyDict;
    using FtueStep = ::FtueStep;
    using TutorialGuide = ::TutorialGuide;

    // Defined elsewhere. The calls below use it by reference or by pointer, so callers that merely
    // pass one on do not need its definition.
    struct AdjustEventAlias;
    struct AdjustEvents;

    // These three are no reports, and may throw.
    static std::string GetUserId();
    static std::string GetDeviceId();
    static std::string GetDeviceOSType();

    // Forgets the last tutorial step and the running match.
    static void Reload();

    // The run.
    static void bootComplete(float realtimeSinceStartup);
    static void RecordUserInfo(Text installCountry);
    static void recordGDPRAccept();
    static void RecordUIView(Text viewId);
    static void RecordUIClick(Text viewId, Text clickId);
    static void HTTPResponseLog(int64_t request_success, int64_t response_code,
                                const vtDictionary<std::string, int64_t>& stats,
                                const vtDictionary<std::string, std::string>& headers);
    static void setTestGroup(const std::vector<std::string>& groups);
    // The server's outcome comes before the client's. Both are bool, so swapped arguments still
    // compile.
    static void serverRecovery(Text installId, Text teamId, bool serverSuccess, bool clientSuccess);
    // Takes the type and not the command, so that every kind of command can share one definition
    // that is no template.
    static void LogCommand(const std::type_info& command);
    // Accepts a command with or without its results, so it fits callbacks of either shape, and it
    // ignores the results. The inner call does not recurse: for a std::type_info both overloads
    // match exactly, and the one that is no template wins.
    static void LogCommand(const auto& command, const auto&... /*result*/) { LogCommand(typeid(command)); }

    // Milestones for attribution. A number that is none reports nothing.
    static void FireAdjustEvent(const AdjustEventAlias&);
    static void TrackVideoWatch(int videosWatched);
    static void AdjustMatchFinishedEvent(int allMatchesPlayed);
    static void AdjustStadiumUnlockEvent(int stadium);
    static void AdjustTeamLevelUnlockEvent(int teamLevel);
    // The alias may be left out, which passes null. The amount is a double, unlike the whole
    // number that SalesOfferPurchase takes.
    static void AdjustPurchase(Text currencyType, double amount, Text transactionId, const AdjustEventAlias* = nullptr);

    // Matches.
    static void startMatch(const PreMatchData&);
    static void startPracticeMatch(const PreMatchData&);
    static void startGameModeMatch(const PreMatchData&);
    // The balance is the one after the use, and the amount follows it. Going from 5 bats to 4 is
    // passed as 4, 1. Both are int, so a swap goes unnoticed by the compiler.
    static void consumeBat(Text batId, int newBalance, int consumeAmount);
    static void startTurn(const MatchManager&);
    // The time is the scene's.
    static void recordHitAreaButtonPress(std::optional<float> pitchStartTime);
    static void SendEmote(Text emoteName);
    static void emoteTrigger(Text emoteName, int playerIndex);
    // The level comes before the player's index, and both are int.
    static void firedProjectile(Text projectileId, int level, int playerIndex);
    static void endMatch(const GameServer::MatchResults&);
    static void matchRewards(const Rewards&);
    // Each entry is an optional of its own, so a missing reward can stay in the list as an empty
    // entry without shifting the ones after it.
    static void EndGameModeMatch(int finalScore, const std::vector<Rewards>&);

    // The tutorial.
    static void ftueStart();
    // Logs an error for a step that is not later than the last one.
    static void ftueStep(FtueStep, std::initializer_list<std::pair<Text, int>> data = {});
    static void ftueComplete();
    static void debugFtueReset();
    static void logTurnStart();
    // The user's score comes first. A turn that ends with the user ahead 3 to 1 is passed as 3, 1.
    static void logTurnEnd(int userScore, int opponentScore);
    // The right ramp comes first.
    static void TutorialRampsHit(const std::array<int, 3>& hits);
    static void TutorialGuideTriggered(TutorialGuide);

    // Game modes, events and tournaments.
    static void premiumPurchaseGameModeTicket(Text tuningKey, const Currency& cost);
    static void ClaimEventRewardPopup(Text gameMode, Text eventId, const Rewards&);
    static void pegballRewards(const Rewards&);
    static void enterEliminationTournament(Text tournamentId, Text difficulty, const Currency& cost);
    // The index of the match comes before the maximum, and both are int.
    static void startEliminationTournamentMatch(Text tuningKey, Text eventId, Text difficulty, int matchIndex,
                                                int maxProgression);
    static void endEliminationTournamentMatch(Text tournamentId, Text difficulty, int matchIndex, bool isSuccess,
                                              const Rewards&);
    static void forfeitEliminationTournament(Text tournamentId, Text difficulty, int matchIndex);
    // Names the tournament, difficulty and match just as the forfeit above does, and adds the cost
    // of staying in.
    static void buyBackEliminationTournament(Text tournamentId, Text difficulty, int matchIndex, const Currency& cost);
    static void startBossHuntMatch(const PreMatchData&, Text eventKey, Text eventId, Text difficulty, Text bonusBat,
                                   int equippedBatBonusDamage, int currentBossHealth, int totalBossHealth);
    // Nine int values stand in a row here, so their order is the one thing that tells them apart.
    // Mind that the duration in seconds sits between the bonus damage and the final damage.
    static void endBossHuntMatch(const PreMatchData&, int pitchesCount, int bossHits, int zombiesSpawned,
                                 int zombiesKilled, int damageBaseAmount, int damageBonusAmount,
                                 int matchDurationSeconds, int damageFinalAmount, int barsCleared, bool bossKilled);
    // The damage of the step comes first, then the boss's health, then its maximum.
    static void progressBossHunt(Text eventKey, Text damageType, int damageDealt, int bossHealth, int maxBossHealth);
    static void startTournament(Text tournamentId, Text tournamentKey);
    // The old league comes before the new one. A move from league 2 to league 3 ends with 2, 3.
    static void endTournament(Text tournamentId, int rank, Text rewardId, int previousLeague, int newLeague);
    static void updateTournamentProgression(int current, int delta);
    static void weeklytournamentClaimRewards(const Rewards&);
    // Command cannot be deduced from its nested Result, so the default argument always applies in
    // a plain call. The full command struct must be included where the call is made, since Result
    // is looked up there.
    template<class Command = GameServer::CommandApi::SeasonTournament::CreateSeasonTournament>
    static void startNewSeasonTournament(Text eventKey, Text difficultyKey, const typename Command::Result&);
    // Works like the template above, with the nested TournamentData of the match results in place
    // of a command's Result.
    template<class Results = GameServer::MatchResults>
    static void progressSeasonTournament(GameServer::OpsTuningType, Text eventKey, Text leaderboardId,
                                         const typename Results::TournamentData&, int maxMatches);
    // Takes the whole list of results, while seasontournamentClaimRewards below takes a single one
    // of the same type.
    template<class Command = GameServer::CommandApi::SeasonTournament::FinalizeLeaderboards>
    static void finalizeSeasonTournamentLeaderboard(const std::vector<typename Command::FinalizationResult>&);
    template<class Command = GameServer::CommandApi::SeasonTournament::FinalizeLeaderboards>
    static void seasontournamentClaimRewards(const typename Command::FinalizationResult&);

    // Crates.
    static void OpenCrate(Text crateType, Text crateId, Text crateUID, const Rewards&);
    static void GrantCardExchangeNewCard(Text crateId, const Rewards&);
    // An event's pack, which names its cost. Without one it is the store's.
    static void cratePurchase(Text crateId, const std::optional<Currency>& cost);
    static void startMatchWinCrate(Text crateId, Text crateUID);
    // Has the same parameters as openMatchWinCrate, so the compiler cannot tell when the wrong one
    // of the two is called. The time left is in seconds.
    static void forceopenMatchWinCrate(Text crateId, Text crateUID, double secondsLeft, const Currency& cost);
    static void openMatchWinCrate(Text crateId, Text crateUID, double secondsLeft, const Currency& cost);
    static void AddToQueue(int queueOrder, Text cardPack);
    static void RemoveFromQueue(int queueOrder, Text cardPack);

    // The store.
    static void StorePageOpened();
    static void StoreItemImpression(Text itemId, GachaItemType);
    static void RefreshStoreCardOffers();
    template<class Command = GameServer::CommandApi::Store::RefreshCardOffers>
    static void PurchaseRefreshStoreCardOffers(const typename Command::Result&);
    // The index comes before the cost. An int turns into an int64_t silently, so check the order
    // when changing a call.
    static void RefreshStoreCosmeticOffers(Text cosmeticId, int index, int64_t cost, float discount);
    template<class Command = GameServer::CommandApi::Store::PurchaseCardOffer>
    static void PurchaseStorePlayerCardOffer(const typename Command::Result&);
    template<class Command = GameServer::CommandApi::Store::PurchaseEquipment>
    static void PurchaseStoreEquipmentCardOffer(const typename Command::Result&);
    // This and the four calls after it that take a Purchase differ in name alone. The type does
    // not say what was bought, so the caller has to choose the right one.
    static void PurchaseStoreBatOffer(const GameServer::Purchase&);
    static void PurchaseStoreBoostOffer(const GameServer::Purchase&);
    static void PurchaseStoreCosmeticOffer(const GameServer::Purchase&);
    static void purchaseBats(const GameServer::Purchase&);
    static void purchaseJerseys(const GameServer::Purchase&);
    static void currencyConversion(Text storeItemId);
    // Costs come first and rewards second. They share one type, and swapping them would turn the
    // conversion around.
    static void dynamicCurrencyConversion(const Currency& costs, const Currency& rewards);
    static void EnergyPurchased(const Rewards&) {}

    // Offers and real money.
    static void SalesOfferTrigger(Text offerName, Text offerUid, Text trigger);
    static void SalesOfferDisplay(Text offerName, Text offerUid);
    // The three flags follow the order of the three offers: left, right, main. If just the main
    // offer was bought they are false, false, true.
    static void MultiOfferSalesOfferDisplay(Text offerId, Text leftOffer, Text rightOffer, Text mainOffer,
                                            bool leftBought, bool rightBought, bool mainBought);
    // A price in "USD" is in cents: see Cents.
    static void SalesOfferPurchase(Text offerName, Text offerUid, Text currencyType, int64_t price);
    // Turns dollars into the unit that SalesOfferPurchase expects for "USD", so 5.0 dollars are
    // 500 cents. An int holds 2,147,483,647 cents at most, or about 21 million dollars.
    static int Cents(double dollars);
    // The result is optional, so a purchase can be reported without one, but the product is a
    // reference and must exist.
    template<class Reward = GameServer::PendingReward>
    static void iapPurchase(Text purchaseId, const std::optional<typename Reward::IAPResult>&,
                            const Purchasing::Product&);
    static void iapError(Text productId);
    static void piggyBankPurchased(Text pendingRewardId, const Rewards&);
    static void claimPendingReward(Text pendingRewardId, const Rewards&);
    static void serverSideRewards(const Rewards&);

    // The season pass.
    static void SeasonPassRewardClaimed(Text pendingRewardId, int tickets, int index, const Rewards&, Text theme,
                                        Text rewardType);
    static void SeasonPassQuestClaimed(Text pendingRewardId, Text challengeType, Text questId, const Rewards&,
                                       Text theme);
    static void SkipTierPurchased(int amountGained, int amount, const Currency& skipCost, int currentLevel, Text theme);
    static void SeasonPassParticipation(const GameServer::GameStateApi&);
    // The rewards come before the id here, the reverse of claimPendingReward.
    static void SeasonPassPurchased(const Rewards&, Text pendingRewardId);
    static void SeasonPassAcceleratorPurchased(int currentProgress, bool isBundled);

    // The collection and progress.
    template<class Command = GameServer::CommandApi::LevelUpCard>
    static void levelUpCard(Text cardId, const typename Command::Result&, int64_t previousTeamXp);
    // Unlike levelUpCard, this takes no earlier value beside the result.
    template<class Command = GameServer::CommandApi::LevelUpEquipment>
    static void levelUpEquipment(Text equipmentId, const typename Command::Result&);
    static void ExchangeTokens(Text tokenKey, const vtDictionary<std::string, int>& appliedCards);
    // The card that comes in is named before the one that goes out.
    static void swapCards(Text cardIn, Text cardOut);
    // The new equipment comes first and the previous one second. updateManagerLevelProgression has
    // it the other way round, with the old values first.
    static void AssignEquipment(Text equipmentId, Text previousEquipment);
    static void UnassignEquipment(Text equipmentId);
    static void equipCosmetic(Text cosmeticType, Text cosmeticId);
    static void unequipCosmetic(Text cosmeticType, Text cosmeticId);
    static void worldUnlocked(int newWorld, int worldCount, int delta);
    // Level and experience go in pairs, the old pair first. Rising from level 3 with 900 to level
    // 4 with 1000 is passed as 3, 900, 4, 1000.
    static void updateManagerLevelProgression(int previousLevel, int64_t previousXp, int newLevel, int64_t newXp);
    static void claimedAchievement(const Rewards&, Text achievementId);
    static void OnDailyGemsViewed(bool canClaim, TimeSpan timeUntilNextClaim);
    static void ClaimDailyGems(const Rewards&, int day, int daysRemaining);

    // Videos.
    static void VideoImpressionSuccess(std::optional<Text> placement, const platform::AdImpression*);
    static void watchAd(Text placementId, const Rewards&);
    // The rewards come first, while watchAd above takes the placement first.
    static void watchVideoReward(const Rewards&, Text placementId);
    static void adBonusCardsReward(const Rewards&);
    static void adDoubleMatchReward(const Rewards&);
    static void regainTrophyMatchReward(const Currency&);
    // The two indices stand on either side of the rewards: first that of this reward, last that of
    // the chain's final one.
    static void adChainReward(Text chainId, int rewardIndex, const Rewards&, int lastRewardIndex);
    static void adAddCardsToMatchWinCrate(Text crateId, Text crateUID, int cardsAdded, const Rewards&);
    // Both times are in seconds, the time left before the time taken off.
    static void adRushMatchWinCrate(Text crateId, Text crateUID, double secondsLeft, double secondsRushed,
                                    const Rewards&);
    // The kind of event is itself a text, so one call serves different banner events.
    static void BannerAd(Text eventName, Text placementId);

    // Clubs. A player's id is that of the other member's team.
    static void ClanCreate(Text clubId, Text country);
    static void ClanEdit(Text clubId);
    static void ClanDisband(Text clubId);
    static void ClanAdvanceSearch(Text clubName);
    static void ClanJoin(Text clubId);
    static void ClanJoinRequest(Text clubId);
    // Names the player whose request is accepted. ClanInviteAccept has no such id, because there
    // the reporting player is the one who accepts. Where both ids are taken, the club's comes
    // before the player's, and as both are texts a swap still compiles.
    static void ClanJoinRequestAccept(Text clubId, Text playerId);
    static void ClanJoinRequestDecline(Text clubId, Text playerId);
    static void ClanInvite(Text clubId, Text playerId);
    static void ClanInviteAccept(Text clubId);
    static void ClanInviteDecline(Text clubId);
    static void ClanLeave(Text clubId);
    static void ClanPromoteToManager(Text clubId, Text playerId);
    static void ClanPromoteToCoach(Text clubId, Text playerId);
    static void ClanDemoteToCoach(Text clubId, Text playerId);
    static void ClanDemoteToPlayer(Text clubId, Text playerId);
    static void ClanKick(Text clubId, Text playerId);
    static void ClanBan(Text clubId, Text playerId);
    static void ClanUnban(Text clubId, Text playerId);
    static void ClanRelinquish(Text clubId, Text playerId);
    // The error comes first, ahead of the club, unlike in the other club reports. Both ids may be
    // left out, for an error that belongs to no club or player.
    static void ClanErrorOccured(Text error, Text clubId = {}, Text playerId = {});
    static void ClanChatConnected(Text clubId);
    static void ClanChatMessageSentForFirstTime(Text clubId);
    static void ClanLeaguePromoted(Text clubId);
    static void ClanLeagueDemoted(Text clubId);
    // Unread messages are counted before read ones. An inbox with 2 new and 7 old messages is
    // passed as 2, 7.
    static void ClanViewInbox(int unread, int read);
    // Despite its name, for a request. The gift is ClubCardDonate.
    static void ClanCardDonate(Text cardId, int cardsRequested);
    // The time left is in minutes here, while the crate reports take seconds. A wait of 90 seconds
    // is passed as 1.5.
    static void ClubCardRequestCooldownSkip(Text cardId, double remainingMinutes, const Currency& cost);
    static void ClubCardDonate(Text cardId, int cardsGiven);

    // The social network. Who the player is there, and whom they write to, stays out of the records.
    static void FacebookConnect(Text userId);
    // Everything after the instance id may be left out, but only from the end. To give a request
    // id alone, pass {} for the user id and the request type before it.
    static void AppRequest(Text instanceId, Text userId = {}, Text requestType = {}, Text requestId = {},
                           Text sentTo = {});

private:
    void OnAwake() override;
    void OnBootComplete();
    static bool IsInitialized();

    // False in a new instance.
    bool m_isInitialized = false;

    // The three empty lists describe no public, protected or private members. A new field needs no
    // entry unless Boost.Describe is to see it.
    BOOST_DESCRIBE_CLASS(Analytics, (PersistentSingleton<Analytics>), (), (), ())
};
