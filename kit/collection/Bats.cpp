#include "kit/collection/Bats.h"

#include "kit/core/Rule.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Player.h"

#include <algorithm>

namespace kit {
namespace {

std::string DefaultBat(const Game& game)
{
    return game.Tuning("bats")["DefaultBat"]["Id"].Text();
}

Node SpecialBats(const Game& game)
{
    return game.Tuning("bats")["BatConsumables"];
}

int64_t BatCount(const Game& game, Text bat)
{
    return game.Data("Bats")["Owned"][bat].Int(0);
}

bool SetActiveBat(Game& game, Text bat)
{
    if (bat != DefaultBat(game) && BatCount(game, bat) == 0)
        return false;
    game.Data("Bats")["ActiveBat"].Set(bat);
    return true;
}

void SwapActiveBat(Game& game, Text bat)
{
    Require(SetActiveBat(game, bat), "The player holds no such bat");
    SetCallout(game, "SwappedBat");
}

json::object GrantBats(Game& game, Text bat, int64_t count)
{
    Require(SpecialBats(game).Has(bat) && count > 0, "No such bats");
    return Grant(game, {.bats = {{std::string(bat), count}}});
}

void GrantBatsDirectly(Game& game, Text bat, int64_t count, bool areFirstFreeOnes)
{
    GrantBats(game, bat, count);
    if (areFirstFreeOnes)
        game.Data("Bats")["FTUEFreeBatsPurchased"].Insert(bat);
}

// For the next match, so there is no stocking up.
json::object GrantBatForVideo(Game& game, Text bat)
{
    Require(bat == game.Tuning("kitrules")["Store"]["AimBat"].Text(), "No video gives this bat");
    Require(BatCount(game, bat) == 0, "The player holds one already");
    Announce(game, VideoWatched{});
    return GrantBats(game, bat, 1);
}

// Only before every few matches, or it would hold up whoever declines it.
bool IsBatOfferDue(const Game& game)
{
    const int64_t interval = game.Tuning("kitrules")["Bats"]["MatchesPerOffer"].Int();
    return CanEquipSpecialBats(game) && (GamesPlayed(game) + 1) % interval == 0;
}

// The hints at a better bat keep quiet for a while once they were seen.
void Silence(Game& game, Text hint, Text quietTime)
{
    game.Kit("Bats")["QuietUntil"][hint].Set(game.Now() + game.Tuning("kitrules")["Bats"][quietTime].Int());
}

bool MayShow(const Game& game, Text hint, int64_t now)
{
    return now >= game.Kit("Bats")["QuietUntil"][hint].Int(0);
}

bool MayShowCallout(const Game& game, int64_t now)
{
    return MayShow(game, "Callout", now);
}

int64_t PipCount(const Game& game, int64_t now)
{
    if (!MayShow(game, "Pip", now))
        return 0;
    const int64_t activeRank = SpecialBats(game)[ActiveBat(game)]["Rank"].Int(0);
    return std::ranges::count_if(SpecialBats(game).Children(), [&](const Node& bat) {
        return bat["Rank"].Int() > activeRank && BatCount(game, bat.Key()) > 0;
    });
}

const Module<"bats_manager"> kManager{
    {"can_equip_special_bats", CanEquipSpecialBats},
    {"get_active_bat", ActiveBat},
    {"get_last_used_bat", [](const Game& game) { return game.Data("Bats")["LastUsedBat"].Text(); }},
    {"get_bat_count", BatCount},
    {"get_base_cost", [](const Game& game, Text bat) { return Bag(SpecialBats(game)[bat]["Cost"]); }},
    {"last_better_bat_callout_timer_elapsed", MayShowCallout},
    {"get_beter_bat_callout_trigger_again_today", MayShowCallout},
    {"get_equip_bat_pip_count", PipCount},
    {"grant_bat", GrantBatsDirectly},
    {"set_active_bat", SetActiveBat},
    {"try_consume_bat_and_equip", UseBat},
};

const Module<"match_manager"> kOffer{{"has_pre_game_ad_offer", IsBatOfferDue}};

const Commands kCommands{
    {"SwapActiveBat", SwapActiveBat},
    {"GrantPreMatchBat", GrantBatForVideo, kRefusedReward},
    {"BetterBatCalloutViewed", [](Game& game) { Silence(game, "Callout", "CalloutQuietTime"); }},
    {"UpdateEquipPipCooldown", [](Game& game) { Silence(game, "Pip", "PipQuietTime"); }},
    {"Debug_GrantBats", GrantBats, kRefusedReward},
};

} // namespace

std::string ActiveBat(const Game& game)
{
    const std::string bat = game.Data("Bats")["ActiveBat"].Text();
    // An update may have dropped it.
    return SpecialBats(game).Has(bat) ? bat : DefaultBat(game);
}

bool CanEquipSpecialBats(const Game& game)
{
    const Node needed = game.Tuning("bats")["UnlockRequirements"];
    return CurrentWorld(game) >= needed["MinStadium"].Int() && GamesPlayed(game) >= needed["MinMatchesPlayed"].Int();
}

std::string UseBat(Game& game, Text bat)
{
    const Edit bats = game.Data("Bats");
    const bool isHeld = BatCount(game, bat) > 0;
    if (isHeld) {
        bats["Owned"][bat].Add(-1);
        Announce(game, StatCounted{"BatsUsed"});
    }
    if (BatCount(game, ActiveBat(game)) == 0)
        bats["ActiveBat"].Set(DefaultBat(game));
    bats["LastUsedBat"].Set(isHeld ? std::string(bat) : DefaultBat(game));
    return bats["LastUsedBat"].Text();
}

} // namespace kit
