/*
 * Reports a match from its start to its end, for ordinary matches, events, game modes and boss
 * hunts. A start method opens an Entry under the match type or the event, and the helpers add to
 * that same Entry and return it, so that calls can be chained until Record sends it. startMatch
 * also sets up the collector of at-bats, which endMatch takes out again and lets report after the
 * match's own record. The start and end records carry the same kind of mission id, which ties them
 * together.
 */
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/bot/BotData.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/pvp/transport/Logger.h"
#include "client/rules/competition/BatTournamentFunctions.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/competition/OpScheduleFunctions.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/BoostFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/services/analytics/AnalyticsEventExtensions.h"
#include "client/services/analytics/MatchAnalytics.h"
#include "client/services/analytics/Reports.h"
#include "client/session/GameManager.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/modes/GameModeTuning.h"
#include "engine/base/Rounding.h"
#include "engine/core/Clock.h"

#include <numeric>

using namespace GameServer;
using namespace Reports;

namespace {

// Online a match's id is the key of its link, which no file may hold.
std::string Mission(const PreMatchData& match, Text matchUID)
{
    return HasFlags(match.matchType, MatchType::ONLINE_PVP) ? Pvp::Digest(matchUID) : std::string(matchUID);
}

// Decides where the cost of a match is added. The common parameters include it for a world other
// than 0, and EventMatchStart adds it for world 0, so the two must keep using this same test.
bool ReportsItsOwnCost(const PreMatchData& match)
{
    return match.worldId != 0;
}

// Returns the record it was given, with or without a cost, so the caller can go on adding to it.
Entry& convertCommonPreMatchData(const PreMatchData& match, Entry& record)
{
    record.AddParameter("attribution_mission", Mission(match, match.matchUID));
    return ReportsItsOwnCost(match) ? AddCost(record, match.matchCost) : record;
}

// Starts from the pitcher's level and adds those of the first batters. With a pitcher of 5,
// batters of 3, 4 and 6 and a count of 2, the sum is 12. The smaller of the two counts is used, so
// a short list is not read past its end.
int SumOfCardLevels(const MatchPlayer& side, size_t batters)
{
    const auto& levels = side.battingOrderLevels;
    return std::accumulate(levels.begin(), levels.begin() + std::min(batters, levels.size()), side.pitcherLevel);
}

Entry& toParams(Entry& record, const PreMatchData& match)
{
    using AnalyticsEventExtensions::ToAnalyticsString;
    const auto& [player, enemy] = match.players;
    const auto opponent = Gamestate().Opponent();
    // Both sums of card levels take the player's number of batters, so a longer batting order does
    // not raise the enemy's total. A match without bot data reports an empty strategy.
    return convertCommonPreMatchData(match, record)
        .AddParameters({
            {"starting_player_index", match.startingPlayerIndex},
            {"player_cards", match.GetDeckString(0)},
            {"player_cards_levels", match.GetDeckLevelsString(0)},
            {"enemy_cards", match.GetDeckString(1)},
            {"enemy_cards_levels", match.GetDeckLevelsString(1)},
            {"player_sum_of_card_levels", SumOfCardLevels(player, player.battingOrder.size())},
            {"enemy_sum_of_card_levels", SumOfCardLevels(enemy, player.battingOrder.size())},
            {"enemy_strategy", match.botData ? match.botData->Name() : ""},
            {"world_index", match.worldId},
            {"bat_used", player.equippedBat},
            {"enemy_bat_used", enemy.equippedBat},
            {"player_manager_level", Gamestate().Cards().GetTeamLevel()},
            {"enemy_manager_level", opponent->Cards().GetTeamLevel()},
            {"opponent_type", match.IsOnlinePvp() ? "pvp" : "bot"},
            {"opponent_team_id", opponent->User().GetAnalyticsId()},
            {"matching_making_duration", RoundTowardZero(match.MatchMakingDuration())},
            {"num_pack_slots_available", match.crateSlotsAvailable},
            {"player_equipment_used", ToAnalyticsString(player.activeEquipment, " ")},
            {"opponent_equipment_used", ToAnalyticsString(enemy.activeEquipment, " ")},
        });
}

// A pennant race is measured by its highest possible score, the other variations by their number
// of rounds. The cast relies on the variation and the data coming from the same key.
int MaxScore(GameModeVariation variation, Ref<GameModeData> mode)
{
    if (variation == GameModeVariation::PENNANT_RACE)
        return mode.As<PennantRaceGameModeData>()->highestScorePossible;
    return mode->GetRoundCount();
}

// After an error the record keeps what it has got so far.
Entry& toParams(Entry& record, Ref<GameModeData> mode)
{
    Guard([&] {
        const std::string& key = mode->gameModeTuningKey;
        // These need no lookup in the tuning, so they are added first and remain if one of the
        // lookups below fails.
        record.AddParameters(
            {{"map_id", mode->fieldScene}, {"attribution_event", mode->gameModeId}, {"attribution_event_simple", key}});
        const GameModeVariation variation = Tuning::gameModes()->GetGameVariation(key);
        record.AddParameter("attribution_event_basic", ToText(variation));
        record.AddParameter("max_score", MaxScore(variation, Tuning::gameModes()->GetEventData(key)));
    });
    return record;
}

Entry& toParams(Entry& record, const PostMatchData& match, const MatchResults& results)
{
    using enum BatterStatKey;
    const auto& [player, enemy] = match.playersMatchStats;
    // Outs made by a fielder are counted apart, and the rest count as outs at the wall: 7 outs
    // with 3 by fielders leave 4.
    const int caught = player.GetBattersStatSum(FielderHitCount);
    // A victory is tested before a tie, and what is neither is a loss. Medals are reported as 0
    // for a player who is in no club.
    return record.AddParameters({
        {"result", match.victory() ? "win"
                   : match.tie()   ? "tie"
                                   : "loss"},
        {"result_type", match.resultType},
        {"user_score", player.score},
        {"opp_score", enemy.score},
        {"club_medals", ClubStateData::IsCurrentPlayerInClub() ? results.medals : 0},
        {"disconnected", int{match.disconnected}},
        {"num_enemy_pitches", enemy.pitcherStats.PitchCount()},
        {"num_player_strikes", player.GetBattersStatSum(Strikes)},
        {"num_player_hit_success", player.Hits()},
        {"num_player_hit_out_wall", player.GetBattersStatSum(OutCount) - caught},
        {"num_player_hit_out_fielder", caught},
        {"num_player_at_bats", player.GetBattersStatSum(AtBatCount)},
        {"fame", results.rewards.currency.ValueOr(CurrencyType::Fame, 0)},
        {"last_bat", Gamestate().Bats().GetLastUsedBat()},
    });
}

void AddBonusBats(Entry& record, const PreMatchData& match)
{
    const auto bats = Gamestate().BatTournament().GetParticipatingBats(match.opsTuningKey);
    if (!bats)
        return;
    // The names count from 0, so two bats become bonus_bat0 and bonus_bat1.
    for (size_t i = 0; i < bats->size(); ++i)
        record.AddParameter(Format("bonus_bat{0}", i), (*bats)[i]);
    // Side 0 is the player, as in the other reports here.
    const bool isUsed = std::ranges::count(*bats, match.players[0].equippedBat) > 0;
    record.AddParameter("player_used_bonus_bat_binary", int{isUsed});
}

// Opens the record for a match that belongs to an event. The kind of event, looked up by the
// tuning key, gives both the event's id and its basic name, and decides which extra parameters
// follow.
Entry EventMatchStart(const PreMatchData& match)
{
    const GameModeFunctions modes = Gamestate().GameModes();
    const OpsTuningType kind = Gamestate().OpSchedule().GetTuningType(match.opsTuningKey);
    Entry record = Entry::MatchStart("EVENT");
    record.AddParameter("attribution_event", modes.GetSpecialTournamentEventUID(ToText(kind)))
        .AddParameter("attribution_event_simple", match.opsTuningKey)
        .AddParameter("attribution_event_basic", ToText(kind));
    // An event's entry counts in every world, but only once.
    if (!ReportsItsOwnCost(match))
        AddCost(record, match.matchCost);

    // The level is the one being played, not the last one won: after 2 wins it is 3.
    if (kind == OpsTuningType::EliminationTournament)
        record.AddParameter("selected_difficulty", modes.GetEliminationTournamentDifficulty())
            .AddParameter("eliminator_level", modes.GetCurrentEliminationTournamentWins() + 1);
    if (kind == OpsTuningType::BatTournament)
        AddBonusBats(record, match);
    return record;
}

void RecordMatchEnd(const PreMatchData& before, const PostMatchData& after, const MatchResults& results)
{
    // Makes the same choice as startMatch: a match with a tuning key is filed under EVENT, one
    // without under its type.
    Entry record = Entry::MatchEnd(before.opsTuningKey.empty() ? results.matchType : "EVENT");
    // After a disconnect the mission is the fixed word and not the id of the match.
    toParams(record, after, results)
        .AddParameter("attribution_mission", after.disconnected ? "disconnect" : Mission(before, results.matchUID))
        .AddParameter("num_enemy_fielders", before.players[1].fieldersToAdd);

    const BoostFunctions boosts = Gamestate().Boosts();
    // Each boost is used up by one, adds one to its matches, and adds one to its wins only after a
    // victory, since the bool becomes 1 or 0. The transactions send their own events at once,
    // while the parameters wait for Record below.
    for (const auto& [id, career] : results.boostsWinRate)
        record.AddParameter("boost_used_" + boosts.GetBoostType(id), id)
            .AddTransaction("boost", id, -1, boosts.GetBoostPurchases(id))
            .AddTransaction("wins_with_boost", id, after.victory(), career.ValueOr("matchesWon", 0))
            .AddTransaction("matches_with_boost", id, 1, career.ValueOr("matchesPlayed", 0));
    record.Record();

    // It must not hear a practice that follows.
    if (const auto collector = std::exchange(Service<Memory>().matchAnalytics, nullptr))
        Guard([&] { collector->ProcessEvents(Mission(before, results.matchUID)); });
}

bool IsClubBossHunt(const PreMatchData& match)
{
    return match.opsTuningType == OpsTuningType::ClanBossHunt;
}

Text BossHuntName(const PreMatchData& match)
{
    return IsClubBossHunt(match) ? "club_mascot_hunt" : "EVENT";
}

} // namespace

// Gives the same common parameters as plain data, without an Entry. Costs are turned into changes,
// so a price of 50 becomes -50 under the name of its currency.
Json Reports::convertCommonPreMatchDataTGA(const PreMatchData& match)
{
    Json data = Parameters{{"attribution_mission", Mission(match, match.matchUID)}};
    if (ReportsItsOwnCost(match))
        for (const auto& [key, change] : match.matchCost * -1)
            data.Set("currency_change_" + key, change);
    return data;
}

void Analytics::startMatch(const PreMatchData& match)
{
    // Stands before the guarded part, so the at-bats are collected even if the start record fails.
    // It also replaces a collector left from a match that never reached its end.
    Service<Memory>().matchAnalytics = std::make_shared<MatchAnalytics>();
    Guard([&] {
        Entry record = match.opsTuningKey.empty() ? Entry::MatchStart(ToText(match.matchType)) : EventMatchStart(match);
        toParams(record, match).Record();
    });
}

void Analytics::startPracticeMatch(const PreMatchData& match)
{
    // Makes no collector, so the at-bats of a practice are not reported.
    Entry record = Entry::MatchStart(ToText(match.matchType));
    Guard([&] { convertCommonPreMatchData(match, record).Record(); });
}

void Analytics::startGameModeMatch(const PreMatchData& match)
{
    Entry record = Entry::MatchStart(ToText(match.matchType));
    // The mode's parameters handle their own errors, so the common ones are still added and the
    // record is still sent when a tuning lookup fails.
    Guard([&] { convertCommonPreMatchData(match, toParams(record, match.gameModeData)).Record(); });
}

void Analytics::startBossHuntMatch(const PreMatchData& match, Text eventKey, Text eventId, Text difficulty,
                                   Text bonusBat, int equippedBatBonusDamage, int currentBossHealth,
                                   int totalBossHealth)
{
    Guard([&] {
        const std::string& bat = match.players[0].equippedBat;
        Entry record = Entry::MatchStart(BossHuntName(match));
        convertCommonPreMatchData(match, record)
            .AddParameters({
                {"attribution_event", eventId},
                {"attribution_event_basic", "BossHunt"},
                {"attribution_event_simple", eventKey},
                {"difficulty_level", difficulty},
                {"bonus_bat", bonusBat},
                {"bat_used", bat},
                {"boss_health_total", totalBossHealth},
                {"boss_health", currentBossHealth},
                {"equipped_bat_bonus_damage", equippedBatBonusDamage},
                {"player_used_bonus_bat_binary", int{bat == bonusBat}},
            });
        // The index counts from 0 and the reported number from 1, so the first mascot is 1. The
        // end record counts the same way.
        const PreMatchData::ClanBossHuntInfo& club = match.bossHuntInfo.clanBossInfo;
        if (IsClubBossHunt(match))
            record.AddParameters({{"league", club.clanLeague}, {"mascot_count", club.currentBossIndex + 1}});
        record.Record();
    });
}

void Analytics::startTurn(const MatchManager& match)
{
    Guard([&] {
        Record("startTurn", ToText(match.HalfInningsStarted()),
               {{"player_at_bat", match.currentPlayerIndex},
                {"card_at_bat", match.GetCurrentBatterId()},
                {"current_inning", match.CurrentInning()},
                {"player_score", match.scores[0]},
                {"enemy_score", match.scores[1]}});
    });
}

void Analytics::consumeBat(Text batId, int newBalance, int consumeAmount)
{
    // The amount comes in positive and goes out as a change: using 2 bats is -2. The transaction
    // sends its spend event before Record writes the journal entry.
    Entry("ConsumeBat", batId).AddTransaction("bat", batId, -consumeAmount, newBalance).Record();
}

void Analytics::recordHitAreaButtonPress(std::optional<float> pitchStartTime)
{
    // The delay since the pitch began travels as the repeat count, in whole milliseconds: 0.25
    // seconds become 250. Without a start time there is nothing to measure, and the press is not
    // reported.
    if (pitchStartTime)
        Entry("hitArea", "ButtonPress", {}, RoundTowardZero((Clock::SceneTime() - *pitchStartTime) * 1000)).Record();
}

void Analytics::SendEmote(Text emoteName)
{
    Record("EmojiSent", emoteName);
}

void Analytics::emoteTrigger(Text emoteName, int playerIndex)
{
    Record("emote", emoteName, {{"playerIndex", playerIndex}});
}

void Analytics::firedProjectile(Text projectileId, int level, int playerIndex)
{
    Record("projectileFired", projectileId, {{"playerIndex", playerIndex}, {"projectileLevel", level}});
}

void Analytics::matchRewards(const Rewards& rewards)
{
    // The type tells these earnings apart from others, and an empty bundle is not reported.
    if (rewards)
        RecordEarnings(rewards, {}, {{"type", "matchRewards"}});
}

void Analytics::endMatch(const MatchResults& results)
{
    // The steps share one guard, so an error in an earlier one also skips those after it.
    Guard([&] {
        // Without the manager the rules alone have played, and there are no records to report.
        if (const Ref<GameManager> game = GameManager::Instance(); game && game->preMatchData)
            RecordMatchEnd(*game->preMatchData, *game->postMatchData, results);
        // Only a match that counted for a tournament has a standing. The score and its change are
        // cut to whole numbers, each by itself, so 10.6 with a change of 1.9 is sent as 10 and 1.
        if (const auto& standing = results.tournamentData)
            updateTournamentProgression(RoundTowardZero(standing->tournamentScore),
                                        RoundTowardZero(standing->tournamentScoreChange));
        AdjustMatchFinishedEvent(Gamestate().Match().AllMatchesPlayed());
    });
}

void Analytics::EndGameModeMatch(int finalScore, const std::vector<Rewards>& rewards)
{
    Guard([&] {
        const std::shared_ptr<const PreMatchData> match = GameManager::Instance()->preMatchData;
        // The error stops at the guard around it. The record is then missing, but the rewards
        // below are still reported.
        if (!match)
            throw Error("A game mode's match ends before a boot has made the records");
        Entry record = Entry::MatchEnd(ToText(match->matchType));
        record.AddParameters({{"finalScore", finalScore}, {"attribution_mission", Mission(*match, match->matchUID)}});
        if (match->gameModeData)
            record.AddParameter("attribution_event", match->gameModeData->gameModeId);
        record.Record();
    });
    // Outside the guard and after the match record, with one report for each bundle.
    for (const Rewards& reward : rewards)
        RecordEarnings(reward);
}

void Analytics::endBossHuntMatch(const PreMatchData& match, int pitchesCount, int bossHits, int zombiesSpawned,
                                 int zombiesKilled, int damageBaseAmount, int damageBonusAmount,
                                 int matchDurationSeconds, int damageFinalAmount, int barsCleared, bool bossKilled)
{
    Entry record = Entry::MatchEnd(BossHuntName(match));
    // The final health is worked out from the health in the match data: 1000 less a final damage
    // of 250 is 750. That data must therefore still hold the value from before this damage.
    record.AddParameters({
        {"attribution_mission", Mission(match, match.matchUID)},
        {"pitches_count", pitchesCount},
        {"boss_hits", bossHits},
        {"zombies_spawned", zombiesSpawned},
        {"zombies_killed", zombiesKilled},
        {"damage_base_amount", damageBaseAmount},
        {"damage_bonus_amount", damageBonusAmount},
        {"match_duration_seconds", matchDurationSeconds},
        {"final_health", match.bossHuntInfo.currentBossHealth - damageFinalAmount},
    });
    // Only a club's hunt goes through a row of mascots, so other hunts leave these parameters out.
    if (IsClubBossHunt(match))
        record.AddParameters({{"mascot_count", match.bossHuntInfo.clanBossInfo.currentBossIndex + 1},
                              {"num_bars_cleared", barsCleared},
                              {"mascot_killed", TrueOrFalse(bossKilled)}});
    record.Record();
}
