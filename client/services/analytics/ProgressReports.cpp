/*
 * Writes the analytics records for a player's progress: the season pass, card and equipment
 * upgrades, token exchanges, cosmetics, worlds, achievements and daily gems. A report that works
 * from its arguments alone goes straight to Record or an Entry, while one that asks Gamestate()
 * runs inside Guard or Silently, because that call throws while there is no game state. Spending
 * is written as a negative amount next to the balance that the rules give at that moment. A report
 * of spending therefore belongs after the command has changed the state, or amount and balance
 * will not fit together.
 */
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/services/analytics/Reports.h"
#include "engine/base/Rounding.h"

using namespace GameServer;
using namespace Reports;

namespace {

// The error of a level-up's report does not even reach the log.
void Silently(const std::function<void()>& report)
{
    // Analytics must not break an upgrade that has already gone through, so a std::exception ends
    // here and the record is dropped without a trace.
    try {
        report();
    } catch (const std::exception&) {
    }
}

// Adds the type and rarity of the item, which the caller does not have to know, and then the
// caller's own parameters. If the rules cannot be asked, no record is written at all, not even one
// without these two.
void RecordEquipment(Text name, Text equipmentId, const Parameters& more = {})
{
    Guard([&] {
        const EquipmentFunctions equipment = Gamestate().Equipment();
        Entry(name, equipmentId)
            .AddParameter("equipment_type", ToText(equipment.GetTypeById(equipmentId)))
            .AddParameter("equipment_rarity", ToText(equipment.GetCardRarity(equipmentId)))
            .AddParameters(more)
            .Record();
    });
}

} // namespace

void Analytics::SeasonPassRewardClaimed(Text, int tickets, int index, const Rewards& rewards, Text theme,
                                        Text rewardType)
{
    Guard([&] {
        // The stream is named after the division the season started in, so a starting division of
        // 3 gives "map 3".
        const std::string stream = Format("map {0}", Gamestate().SeasonPass().GetSeasonStartingDivision());
        const Parameters tier{{"reward_type", rewardType},
                              {"tickets", tickets},
                              {"index", index},
                              {"theme", theme},
                              {"reward_stream", stream}};
        // RecordGrant writes the claim even when there are no rewards; the tier then goes out
        // without transactions.
        RecordGrant({"season_pass", "reward_claimed", tier}, rewards);
    });
}

void Analytics::SeasonPassQuestClaimed(Text, Text challengeType, Text questId, const Rewards&, Text theme)
{
    Record("season_pass", "quest_claimed",
           {{"challenge_type", challengeType}, {"quest_id", questId}, {"theme", theme}});
}

// The arguments of Progression are the value reached, its upper end and the gain. The price is
// added by RecordCost, which has a Guard of its own, so none is needed here.
void Analytics::SkipTierPurchased(int amountGained, int amount, const Currency& skipCost, int currentLevel, Text theme)
{
    Entry record = Entry::Progression("season_pass", "skip_tier", amount, kEndless, amountGained);
    RecordCost(record.AddParameters({{"current_level", currentLevel}, {"theme", theme}}), skipCost);
}

void Analytics::SeasonPassParticipation(const GameStateApi& gamestate)
{
    Guard([&] { Record("season_pass", "participation", {{"theme", gamestate.SeasonPass().GetTheme()}}); });
}

void Analytics::SeasonPassPurchased(const Rewards& rewards, Text pendingRewardId)
{
    Guard([&] {
        const SeasonPassFunctions pass = Gamestate().SeasonPass();
        // Progress can be absent, and the level is then reported as 0.
        const auto progress = pass.GetProgress();
        // The pending reward's id takes precedence over the id inside the rewards, so that the
        // purchase can be matched with its pending reward.
        RecordEarnings(rewards, pendingRewardId,
                       {{"theme", pass.GetTheme()}, {"current_level", progress ? progress->CurrentLevel : 0}});
    });
}

void Analytics::SeasonPassAcceleratorPurchased(int currentProgress, bool isBundled)
{
    const Text kind = isBundled ? "bundled_purchase" : "singular_purchase";
    Entry::Progression("season_pass", kind, currentProgress, kEndless, 1).Record();
}

// One record holds the whole upgrade: the level as a progression with a gain of 1, the duplicates
// used and the price. Level and duplicate count come from the game state and not from the result,
// which supplies what was spent. If 20 duplicates were used and 5 remain, the card transaction is
// -20 with a balance of 5.
template<class Command>
void Analytics::levelUpCard(Text cardId, const typename Command::Result& result, int64_t)
{
    Silently([&] {
        const CardFunctions cards = Gamestate().Cards();
        Entry record = Entry::Progression("cardUpgrade", cardId, cards.GetCardLevel(cardId), kEndless, 1);
        record.AddTransaction("card", cardId, -result.Duplicates, cards.GetCardDuplicateCount(cardId));
        AddCost(record, result.Price).Record();
    });
}
// The template's body is in this source file, so each command type it is used with needs an
// instantiation here, or the program will not link.
template void Analytics::levelUpCard(Text, const CommandApi::LevelUpCard::Result&, int64_t);

template<class Command>
void Analytics::levelUpEquipment(Text equipmentId, const typename Command::Result& result)
{
    Silently([&] {
        const EquipmentFunctions equipment = Gamestate().Equipment();
        const int level = equipment.GetEquipmentLevel(equipmentId);
        // An item without data makes value() throw, and Silently then drops the whole report.
        const int duplicates = equipment.GetEquipmentData(equipmentId).value().Duplicates;
        Entry record = Entry::Progression("equipmentUpgrade", equipmentId, level, kEndless, 1);
        record.AddTransaction("equipment", equipmentId, -result.Duplicates, duplicates);
        AddCost(record, result.Price).Record();
    });
}
template void Analytics::levelUpEquipment(Text, const CommandApi::LevelUpEquipment::Result&);

// Writes one record per card that received tokens, and none when the dictionary is empty. The
// token balance is counted down within this exchange and is not the player's overall stock.
void Analytics::ExchangeTokens(Text tokenKey, const vtDictionary<std::string, int>& appliedCards)
{
    Guard([&] {
        const CardFunctions cards = Gamestate().Cards();
        int64_t tokensLeft = 0;
        // The total is needed before the first record. With 3 tokens on one card and 2 on another
        // it starts at 5, and the records then show 2 and 0 left.
        for (const auto& [cardId, count] : appliedCards)
            tokensLeft += count;
        for (const auto& [cardId, count] : appliedCards) {
            // The rules already count the applied tokens, so they are subtracted to get the
            // earlier number: 10 duplicates now, 3 of them new, gives 7.
            const int before = cards.GetCardDuplicateCount(cardId) - count;
            tokensLeft -= count;
            Entry::Progression("card", cardId, before, cards.GetCardMaxDuplicatesAvailable(cardId, false), count)
                .AddTransaction("upgrade_card", tokenKey, -count, tokensLeft)
                .Record();
        }
    });
}

void Analytics::swapCards(Text cardIn, Text cardOut)
{
    Record("swapCards", "", {{"in", cardIn}, {"out", cardOut}});
}

void Analytics::AssignEquipment(Text equipmentId, Text previousEquipment)
{
    RecordEquipment("assignEquipment", equipmentId, {{"prev_equipment", previousEquipment}});
}

void Analytics::UnassignEquipment(Text equipmentId)
{
    RecordEquipment("unassignEquipment", equipmentId);
}

// The cosmetic's type becomes part of the record's name, so a type "Hat" is reported as
// "EquipHat". A new type thus creates a new record name without a change here.
void Analytics::equipCosmetic(Text cosmeticType, Text cosmeticId)
{
    Record("Equip" + std::string(cosmeticType), cosmeticId);
}

void Analytics::unequipCosmetic(Text cosmeticType, Text cosmeticId)
{
    Record("Unequip" + std::string(cosmeticType), cosmeticId);
}

void Analytics::worldUnlocked(int newWorld, int worldCount, int delta)
{
    Entry::Progression("areaUnlock", "Worlds", newWorld, worldCount, delta).Record();
    AdjustStadiumUnlockEvent(newWorld);
}

void Analytics::updateManagerLevelProgression(int, int64_t, int newLevel, int64_t)
{
    Entry::Progression("managerLevel", "level", newLevel, kEndless, 1).Record();
}

// No attribution id is given, so the record falls back on the id inside the rewards, or on "null"
// if there are none.
void Analytics::claimedAchievement(const Rewards& rewards, Text achievementId)
{
    RecordEarnings(rewards, {}, {{"type", "achievement"}, {"id", achievementId}});
}

void Analytics::OnDailyGemsViewed(bool canClaim, TimeSpan timeUntilNextClaim)
{
    Entry::UIView("DailyGemsScreen")
        .AddParameter("can_claim_gems", TrueOrFalse(canClaim))
        .AddParameter("minutes_to_next_claim", RoundTowardZero(timeUntilNextClaim.TotalMinutes()))
        .Record();
}

void Analytics::ClaimDailyGems(const Rewards&, int day, int daysRemaining)
{
    Record("ClaimDailyGems", Format("day-{0}", day), {{"day_number", day}, {"days_remaining", daysRemaining}});
}
