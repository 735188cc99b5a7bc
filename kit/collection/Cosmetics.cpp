// Home-run celebrations, ball trails and emotes.

#include "kit/core/Rule.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Notices.h"

#include <algorithm>

namespace kit {
namespace {

constexpr Text kHomeRuns = "HomeRunCelebrations";
constexpr Text kTrails = "BallTrails";
constexpr Text kEmotes = "Emotes";

Node Catalogue(const Game& game, Text kind)
{
    return game.Tuning("kitrules")["Cosmetics"][kind];
}

// Without what an update has dropped. It stays in the save.
Ids Known(const Game& game, Text kind, Text list)
{
    Ids ids = game.Kit("Cosmetics")[kind][list].Texts();
    std::erase_if(ids, [&](Text id) { return !Catalogue(game, kind).Has(id); });
    return ids;
}

Ids OwnedOfKind(const Game& game, Text kind)
{
    return Known(game, kind, "Owned");
}

Ids NewOfKind(const Game& game, Text kind)
{
    return Known(game, kind, "New");
}

int64_t CountNew(const Game& game)
{
    return std::ssize(NewOfKind(game, kHomeRuns)) + std::ssize(NewOfKind(game, kTrails)) +
           std::ssize(NewOfKind(game, kEmotes));
}

Text ActiveKey(Text kind)
{
    Require(kind == kHomeRuns || kind == kTrails, "No such kind of look");
    return kind == kHomeRuns ? "ActiveHomeRun" : "ActiveBallTrail";
}

// The wheel of emotes, or the one look of another kind, which is "" for the plain one.
Ids ActiveList(const Game& game, Text kind)
{
    if (kind == kEmotes)
        return game.Data("Emotes")["Active"].Texts();
    return {game.Data("Cosmetics")[ActiveKey(kind)].Text()};
}

// An emote that is on the wheel already trades places, so none is there twice.
void PutOnWheel(Game& game, Text emote, int64_t place)
{
    Ids wheel = ActiveList(game, kEmotes);
    Require(!emote.empty() && place >= 0 && place < std::ssize(wheel), "No such place on the wheel");
    if (const auto oldPlace = std::ranges::find(wheel, emote); oldPlace != wheel.end())
        *oldPlace = wheel[place];
    wheel[place] = emote;
    game.Data("Emotes")["Active"].Set(wheel);
}

void Activate(Game& game, Text kind, Text id, int64_t place)
{
    Require(id.empty() || game.Kit("Cosmetics")[kind]["Owned"].Contains(id), "The player does not own that");
    if (kind == kEmotes)
        PutOnWheel(game, id, place);
    else
        game.Data("Cosmetics")[ActiveKey(kind)].Set(id);
}

// An update may have dropped a look in use.
void ReplaceDropped(Game& game, const SessionStarted&)
{
    for (const Text kind : {kHomeRuns, kTrails})
        if (const std::string look = ActiveList(game, kind)[0]; !look.empty() && !Catalogue(game, kind).Has(look))
            Activate(game, kind, "", 0);

    const Edit wheel = game.Data("Emotes")["Active"];
    Ids spare = OwnedOfKind(game, kEmotes);
    std::erase_if(spare, [&](Text emote) { return wheel.Contains(emote); });
    for (const Edit& emote : wheel.Children()) {
        if (Catalogue(game, kEmotes).Has(emote.Text()) || spare.empty())
            continue;
        emote.Set(spare.back());
        spare.pop_back();
    }
}

void MarkViewed(Game& game, Text kind)
{
    Require(game.Kit("Cosmetics").Has(kind), "No such kind of look");
    game.Kit("Cosmetics")[kind]["New"].Set(Ids());
}

json::object VisualKey(const Game& game, Text kind, Text id)
{
    return {{"VisualKey", Catalogue(game, kind)[id]["VisualKey"].Text("")}};
}

void GrantAll(Game& game, Text kind)
{
    Ids missing = Catalogue(game, kind).Keys();
    std::erase_if(missing, [&](Text id) { return game.Kit("Cosmetics")[kind]["Owned"].Contains(id); });
    Grant(game, CosmeticRewards(kind, missing));
}

const Listener<SessionStarted> kReplaceDropped{ReplaceDropped};

const Module<"user_manager"> kPortraits{
    {"get_owned_portraits", [](const Game& game) { return OwnedOfKind(game, "Portraits"); }},
    {"get_new_portraits", [](const Game& game) { return NewOfKind(game, "Portraits"); }},
};

const Module<"cosmetics_manager"> kManager{
    {"get_all", [](const Game& game, Text kind) { return Catalogue(game, kind).Keys(); }},
    {"get_owned", OwnedOfKind},
    {"get_new", NewOfKind},
    {"get_all_new_count", CountNew},
    {"get_active_list", ActiveList},
    {"get_active_id", [](const Game& game, Text kind) { return ActiveList(game, kind).at(0); }},
    {"get_cosmetic_data", [](const Game& game, Text kind, Text id) { return Catalogue(game, kind)[id]; }},
    {"get_visual_key", VisualKey},
    {"get_emote_cooldown",
     [](const Game& game) { return game.Tuning("kitrules")["Cosmetics"]["EmoteCooldown"].Number(); }},
};

const Commands kCommands{
    {"SetActiveCosmetic", [](Game& game, Text kind, Text id) { Activate(game, kind, id, 0); }},
    {"SetActiveCosmeticIndex", Activate},
    {"SetActiveHomeRun", [](Game& game, Text id) { Activate(game, kHomeRuns, id, 0); }},
    {"SetActiveEmote", [](Game& game, Text id, int64_t place) { Activate(game, kEmotes, id, place); }},
    {"SetViewedNewCosmetic", MarkViewed},
    {"SetViewedNewHomeRuns", [](Game& game) { MarkViewed(game, kHomeRuns); }},
    {"SetViewedNewEmotes", [](Game& game) { MarkViewed(game, kEmotes); }},
    {"DEBUG_GrantAllEmotes", [](Game& game) { GrantAll(game, kEmotes); }},
    {"DEBUG_GrantAllHomeRuns", [](Game& game) { GrantAll(game, kHomeRuns); }},
    {"DEBUG_GrantAllBallTrails", [](Game& game) { GrantAll(game, kTrails); }},
    {"DEBUG_GrantAllPortraitFrames", [](Game& game) { GrantAll(game, "Portraits"); }},
};

} // namespace
} // namespace kit
