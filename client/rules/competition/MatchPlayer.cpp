#include "client/rules/competition/MatchPlayer.h"

#include "client/rules/core/EquipmentType.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/tuning/BatsTuningData.h"
#include "client/rules/core/tuning/BoostsTuningData.h"
#include "client/rules/core/tuning/EquipmentTuningData.h"
#include "client/rules/core/tuning/RankTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "engine/base/Lists.h"
#include "engine/base/Strings.h"

#include <numeric>
#include <set>

namespace GameServer {

namespace {

using Ids = std::vector<std::string>;

constexpr size_t kLongestName = 23;

int LevelUpTo(int level, size_t topLevel)
{
    return std::max(1, std::min(level, static_cast<int>(topLevel)));
}

int SentLevel(const std::vector<int>& levels, size_t index)
{
    return index < levels.size() ? levels[index] : 1;
}

void ClearUnlessAmong(std::string& id, const Ids& known)
{
    if (IndexOf(known, id) < 0)
        id.clear();
}

void CheckTrophies(MatchPlayer& player, const std::vector<int64_t>& mostPerWorld)
{
    const int64_t most = std::reduce(mostPerWorld.begin(), mostPerWorld.end());
    player.trophies = std::clamp<int64_t>(player.trophies, 0, most);
    if (player.trophiesPerWorld.empty())
        return;
    player.trophiesPerWorld.resize(mostPerWorld.size());
    for (size_t world = 0; world < mostPerWorld.size(); ++world)
        player.trophiesPerWorld[world] = std::clamp<int64_t>(player.trophiesPerWorld[world], 0, mostPerWorld[world]);
}

// Each position goes to the first card that plays it.
void CheckLineUp(MatchPlayer& player, const CardsTuningData& tuning, const CardFunctions& cards)
{
    std::set<CardFieldPosition> taken;
    const auto field = [&](const std::string& cardId, int level) {
        if (!tuning.Cards.Contains(cardId) || !taken.insert(cards.GetCardFieldPosition(cardId)).second)
            return;
        level = LevelUpTo(level, cards.GetCardMax(cards.GetCardRarity(cardId)));
        if (cards.GetCardFieldPosition(cardId) == CardFieldPosition::Pitcher) {
            player.pitcher = cardId;
            player.pitcherLevel = level;
        } else {
            player.battingOrder.push_back(cardId);
            player.battingOrderLevels.push_back(level);
        }
    };

    const Ids batters = std::exchange(player.battingOrder, {});
    const std::vector<int> levels = std::exchange(player.battingOrderLevels, {});
    field(std::exchange(player.pitcher, {}), player.pitcherLevel);
    for (size_t place = 0; place < batters.size(); ++place)
        field(batters[place], SentLevel(levels, place));
    for (const std::string& starter : tuning.StarterCards)
        field(starter, 1);

    const int mostFielders = cards.GetFielderCountFromTeamLevel(cards.GetTeamLevelCount() - 1);
    player.fieldersToAdd = std::clamp(player.fieldersToAdd, 0, mostFielders);
}

// An item that does not belong in its slot leaves that empty.
void CheckEquipment(MatchPlayer& player, const EquipmentTuningData& tuning)
{
    const std::vector<int> levels = std::exchange(player.activeEquipmentLevels, {});
    if (player.activeEquipment.empty())
        return;
    player.activeEquipment.resize(static_cast<size_t>(EquipmentType::COUNT));
    player.activeEquipmentLevels.resize(player.activeEquipment.size());
    for (size_t slot = 0; slot < player.activeEquipment.size(); ++slot) {
        const EquipmentTuningData::CardDef* item = tuning.Equipment.Find(player.activeEquipment[slot]);
        if (item && item->EquipmentType == EnumName(static_cast<EquipmentType>(slot)))
            player.activeEquipmentLevels[slot] =
                LevelUpTo(SentLevel(levels, slot), At(tuning.UpgradeRequirements, item->Rarity).size());
        else
            player.activeEquipment[slot].clear();
    }
}

void CheckBoosts(MatchPlayer& player, const BoostsTuningData& tuning)
{
    if (player.activeBoosts.size() != 2)
        player.activeBoosts.clear();
    for (std::string& boostId : player.activeBoosts)
        ClearUnlessAmong(boostId, tuning.Boosts.Keys());
}

void CheckLooks(MatchPlayer& player, const CosmeticsFunctions& cosmetics, const CardFunctions& cards)
{
    ClearUnlessAmong(player.activeHomeRun, cosmetics.GetAll(CosmeticType::HomeRunCelebrations));
    ClearUnlessAmong(player.activeBallTrail, cosmetics.GetAll(CosmeticType::BallTrails));
    ClearUnlessAmong(player.profilePortrait, Registry::cosmetics_manager.Call("get_all", "Portraits").GetTexts());
    if (UserFunctions::ParseProfilePicture(player.profilePicture).first == ProfileType::PlayerPicture)
        ClearUnlessAmong(player.profilePicture, cards.CardsInOrder());

    Ids unused = cosmetics.GetAll(CosmeticType::Emotes);
    for (const std::string& emote : std::exchange(player.emotes, {}))
        if (RemoveFirst(unused, emote))
            player.emotes.push_back(emote);
}

} // namespace

MatchPlayer MatchPlayer::Checked(const std::shared_ptr<const TuningData>& tuning) const
{
    const CardFunctions cards(tuning);
    MatchPlayer player = *this;
    player.name = CutName(name);
    CheckTrophies(player, tuning->rank->MaxTrophies);
    CheckLineUp(player, *tuning->cards, cards);
    if (!BatFunctions(tuning).IsDefaultBat(equippedBat))
        ClearUnlessAmong(player.equippedBat, tuning->bats->BatConsumables.Keys());
    CheckEquipment(player, *tuning->equipment);
    CheckBoosts(player, *tuning->boosts);
    CheckLooks(player, CosmeticsFunctions(tuning), cards);
    return player;
}

std::string MatchPlayer::CutName(std::string_view name)
{
    return FromCodePoints(ToCodePoints(name).substr(0, kLongestName));
}

} // namespace GameServer
