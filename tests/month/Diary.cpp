#include "tests/month/Diary.h"

#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/competition/OpScheduleFunctions.h"
#include "client/rules/core/tuning/MetagameTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/session/GameStateApi.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"

using namespace GameServer;

Day Day::Now()
{
    const auto player = GameServerManager::GetGameStateApi();
    const CardFunctions cards = player->Cards();
    const MatchRecord record = player->Match().GetMatchRecord();
    Day day{.trophies = player->Trophies().GetTrophyCount(),
            .world = player->Trophies().GetHighestStadiumUnlocked(),
            .xp = cards.GetCurrentTeamXP(),
            .level = cards.GetTeamLevel(),
            .mostLevels = cards.GetTeamLevelCount() - 1,
            .coins = player->Currency().GetBalance("Regular"),
            .gems = player->Currency().GetBalance("Premium"),
            .energy = player->Currency().GetBalance("Energy"),
            .wins = static_cast<int>(record.Wins),
            .matches = static_cast<int>(player->Match().AllMatchesPlayed())};
    if (const auto pass = player->SeasonPass().GetProgress())
        day.passTier = static_cast<int>(pass->CurrentLevel);
    for (const std::string& id : cards.OwnedCardsInOrder()) {
        const auto rarity = static_cast<size_t>(cards.GetCardRarity(id));
        ++day.cards[rarity];
        day.cardLevels[rarity] += cards.GetCardLevel(id);
        day.upgradesLeft += cards.CanAffordUpgrade(id);
    }
    const std::pair<const char*, bool> features[] = {
        {"quests", player->DailyQuests().GetMatchesRequiredForDailyQuestScreen() <= 0},
        {"season pass", player->SeasonPass().GetMatchesRequiredForSeasonPassScreen() <= 0},
        {"special modes", player->GameModes().IsModeUnlocked()},
        {"events", player->OpSchedule().MatchesUntilUnlock(OpsTuningType::BossHunt) <= 0},
        {"clubs", player->Clubs().IsUnlocked()},
        {"race", day.matches >= GameServerManager::Tuning()->metagames->Settings->MinGP},
        {"gear", day.level >= player->Equipment().GetEquipmentUnlockLevel()},
    };
    for (const auto& [name, isOpen] : features)
        if (isOpen)
            day.features.insert(name);
    return day;
}

std::string Day::Describe(const Day& before) const
{
    std::string line =
        Format("Day {0}: {1} trophies, world {2}, level {3} ({4} XP), {5} coins, {6} gems, {7} energy, ticket {8}, won "
               "{9} of {10}",
               number, trophies, world, level, xp, coins, gems, energy, passTier, wins - before.wins,
               matches - before.matches);
    line += "; cards";
    for (size_t rarity = 0; rarity < cards.size(); ++rarity)
        line += Format(" {0}/{1}", cards[rarity], cardLevels[rarity]);
    line += Format(", {0} upgrades left", upgradesLeft);
    if (world > before.world)
        line += Format("; opened world {0}", world);
    for (const std::string& feature : features)
        if (!before.features.contains(feature))
            line += "; opened " + feature;
    std::vector<std::string> played;
    for (const auto& [event, score] : games)
        played.push_back(event + " " + score);
    line += "; played " + Join(played, ", ");
    std::vector<std::string> done;
    for (const auto& [deed, minutes] : deeds)
        done.push_back(Format("{0} {1:0.0}", deed, minutes));
    return line + Format("; did {0}; {1:0} min played, {2:0} idle", Join(done, ", "), minutesPlayed, minutesIdle);
}
