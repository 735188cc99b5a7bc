// Crates that stand in no queue and no slot: the bonus for a video, those left pending, and those of the cheats.

#include "kit/core/Rule.h"
#include "kit/crates/AdBonus.h"
#include "kit/shared/CrateContents.h"
#include "kit/shared/Gacha.h"
#include "kit/shared/Notices.h"
#include "kit/shared/PostQueue.h"

namespace kit {
namespace {

std::string BonusCrate(const Game& game)
{
    return game.Tuning("kitrules")["Crates"]["AdBonusCrate"].Text();
}

// Of the crate on offer, if any.
std::string AdBonusKey(const Game& game)
{
    const std::string key = game.Data("Crates")["AdBonusCrateKey"].Text();
    // An update may have dropped it.
    return key.empty() || game.Tuning("crates")["Crates"].Has(key) ? key : BonusCrate(game);
}

Rewards WithAdBonus(Game& game, Rewards rewards, Text source, bool isOffered)
{
    if (isOffered) {
        game.Data("Crates")["AdBonusCrateKey"].Set(BonusCrate(game));
        game.Data("Crates")["AdBonusCrateSourceKeyword"].Set(source);
    }
    rewards.canShowAdBonus = isOffered;
    return rewards;
}

void OpenAdBonus(Game& game, bool hasWatched)
{
    Require(!AdBonusKey(game).empty(), "No bonus crate is on offer");
    if (hasWatched) {
        Enqueue(game, DrawCrate(game, AdBonusKey(game)));
        Announce(game, VideoWatched{});
    }
    // The source stays, for the report that follows.
    game.Data("Crates")["AdBonusCrateKey"].Set("");
}

void OpenPending(Game& game)
{
    const Edit pending = game.Data("PendingCrates")["Crates"];
    for (const Node& crate : pending.Children())
        Enqueue(game, DrawCrate(game, crate["crate_key"].Text(),
                                {.division = crate["division"].Int(0),
                                 .extraCards = crate["extra_any_cards"].Int(0),
                                 .limitsNewCards = crate["limit_new_cards"].Bool(true)}));
    pending.Set(json::array());
}

void GrantCrate(Game& game, Text crate, bool offersAdBonus)
{
    Enqueue(game, WithAdBonus(game, DrawCrate(game, crate), "Debug", offersAdBonus));
}

void GrantAllCrates(Game& game, bool offersAdBonus)
{
    for (const std::string& crate : game.Tuning("crates")["Crates"].Keys())
        GrantCrate(game, crate, offersAdBonus);
}

void GrantGacha(Game& game, Text pool, bool offersAdBonus)
{
    Require(GachaPool(game, pool).Exists(), "No such pool");
    Enqueue(game, WithAdBonus(game, DrawGacha(game, pool), "Debug", offersAdBonus));
}

const Module<"crates_manager"> kManager{
    {"get_ad_bonus_crate_key", AdBonusKey},
    {"get_ad_bonus_crate_source_keyword",
     [](const Game& game) { return game.Data("Crates")["AdBonusCrateSourceKeyword"].Text(); }},
    {"is_ad_bonus_crate_available", [](const Game& game) { return !AdBonusKey(game).empty(); }},
    {"has_pending_crates", [](const Game& game) { return game.Data("PendingCrates")["Crates"].Size() > 0; }},
};

const Commands kCommands{
    {"OpenAdBonusCrate", OpenAdBonus}, {"ActuallyOpenPendingCrates", OpenPending},
    {"Debug_GrantCrate", GrantCrate},  {"Debug_GrantAllCrates", GrantAllCrates},
    {"Debug_GrantGacha", GrantGacha},
};

} // namespace

Rewards WithAdBonusChance(Game& game, Rewards rewards, Text source)
{
    const bool isOffered = game.Pool("AdBonus").Chance(game.Tuning("ads")["AdBonusCrateChance"].Number());
    return WithAdBonus(game, std::move(rewards), source, isOffered);
}

} // namespace kit
