// A new player's document is an empty one, repaired.

#include "kit/core/Rule.h"
#include "kit/session/Session.h"
#include "kit/shared/CrateContents.h"
#include "kit/shared/Defaults.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Pending.h"
#include "kit/shared/Player.h"
#include "kit/shared/Wallet.h"
#include "kit/shared/Withheld.h"

namespace kit {
namespace {

void RepairUser(Game& game, Text analyticsId)
{
    const Node account = game.Tuning("kitrules")["Account"];
    const Edit user = game.Data("User");
    const auto digits = static_cast<int>(account["NameDigits"].Int());
    user["Id"].Fill(ToJson(account["NamePrefix"].Text() + UnguessableText("0123456789", digits)));
    if (user["AnalyticsId"].Text("").empty())
        user["AnalyticsId"].Set(analyticsId.empty() ? UnguessableText("0123456789abcdef", 32) : analyticsId);
    if (user["FirstLogIn"].Int(0) == 0)
        user["FirstLogIn"].Set(game.Now());
    game.Kit("Settings")["Country"].Fill(account["Country"]);
}

void RepairCollection(Game& game)
{
    const Node starters = game.Tuning("cards")["StarterCards"];
    AcquireStarterCards(game);
    game.Data("Cards")["Decks"].Fill(ToJson(std::array{starters, starters}));

    const Node emotes = game.Tuning("kitrules")["Cosmetics"]["StarterEmotes"];
    game.Data("Emotes")["Active"].Fill(emotes);
    game.Kit("Cosmetics")["Emotes"]["Owned"].Fill(emotes);

    if (game.Data("Bats")["ActiveBat"].Text() != game.Tuning("bats")["DefaultBat"]["Id"].Text())
        SetCallout(game, "SwappedBat");
}

void RepairCrates(Game& game)
{
    const Edit crates = game.Data("Crates");
    for (const Node& type : game.Tuning("crates")["CrateTypes"].Children()) {
        const int64_t waitedSince = game.Now() - type["WaitTime"].Int() * type["StartCrates"].Int();
        crates["CrateQueues"][type.Key()].Fill(
            {{"crates", json::array()}, {"prevTime", waitedSince}, {"openedCrateCount", 0}});
    }
    while (crates["MatchCrates"].Size() < game.Tuning("kitrules")["Crates"]["MatchWinSlots"].Int())
        crates["MatchCrates"].Append(EmptyMatchCrateSlot());
}

void RepairTrophies(Game& game)
{
    const Edit trophies = game.Data("Trophies");
    while (trophies["TrophyProgressByWorld"].Size() < game.Tuning("rank")["MaxTrophies"].Size())
        trophies["TrophyProgressByWorld"].Append(0);
    trophies["CurrentWorldIndex"].Fill(WorldOpenedBy(game, trophies["Max"].Int()));
}

void Repair(Game& game, Text analyticsId)
{
    const bool isNew = !game.Team().Has("GameData");
    FillDefaults(game);
    if (isNew)
        for (const auto& [currency, amount] : Bag(game.Tuning("rank")["StartingCurrency"]))
            game.Data("Currency")["balance"][currency].Add(amount);

    RepairUser(game, analyticsId);
    RepairCollection(game);
    RepairCrates(game);
    RepairTrophies(game);
    game.Kit("RepeatedAnswer").Erase();
}

void ReplaceUnknown(const Edit& choice, const Node& known, const json::value& substitute)
{
    if (const std::string id = choice.Text(); !id.empty() && !known.Has(id))
        choice.Set(substitute);
}

void ReplaceUnknownLooks(Game& game)
{
    const Node known = game.Tuning("kitrules")["Cosmetics"];
    const Edit wheel = game.Data("Emotes")["Active"];
    for (const Edit& emote : wheel.Children())
        for (const Node& starter : known["StarterEmotes"].Children())
            if (!wheel.Contains(starter.Text()))
                ReplaceUnknown(emote, known["Emotes"], starter);
    ReplaceUnknown(game.Data("Cosmetics")["ActiveHomeRun"], known["HomeRunCelebrations"], "");
    ReplaceUnknown(game.Data("Cosmetics")["ActiveBallTrail"], known["BallTrails"], "");
    ReplaceUnknown(game.Data("User")["ProfilePortrait"], known["Portraits"], "");
    if (const Edit picture = game.Data("User")["ProfilePicture"]; picture.Text() != "Facebook")
        ReplaceUnknown(picture, Definitions(game, Collection::Cards), "none");
}

void ReplaceUnknownCrates(Game& game)
{
    const Node tuning = game.Tuning("crates");
    for (const Edit& queue : game.Data("Crates")["CrateQueues"].Children()) {
        const Node own = tuning["CrateTypes"][queue.Key()]["ByDivision"].AtOrLast(CurrentWorld(game));
        for (const Edit& crate : queue["crates"].Children())
            ReplaceUnknown(crate, tuning["Crates"], ToJson(own.Text("")));
    }
    const Node pools = tuning["MatchWin"]["CrateKeyByPool"];
    for (const Edit& slot : game.Data("Crates")["MatchCrates"].Children()) {
        for (const std::string& pool : pools.Keys())
            ReplaceUnknown(slot["PoolKey"], pools, ToJson(pool));
        const Node keys = pools[slot["PoolKey"].Text()];
        ReplaceUnknown(slot["Key"], tuning["Crates"], ToJson(keys.AtOrLast(slot["Division"].Int()).Text("")));
    }
}

// An update may have dropped what the player uses. No match would begin with such a card, and no such crate would open.
void ReplaceUnknownInUse(Game& game)
{
    SetAsideUnknown(game);
    const Edit cards = game.Data("Cards");
    const Node known = Definitions(game, Collection::Cards);
    const Node starters = game.Tuning("cards")["StarterCards"];
    for (const Edit& deck : cards["Decks"].Children())
        for (const Edit& card : deck.Children())
            ReplaceUnknown(card, known, starters[card.Index()]);
    for (const Edit& batter : cards["ActiveBattingOrder"].Children())
        ReplaceUnknown(batter, known, starters[cards["BattingOrder"][batter.Index()].Int()]);
    for (const Edit& item : game.Data("Equipment")["ActiveEquipment"].Children())
        ReplaceUnknown(item, Definitions(game, Collection::Equipment), "");
    ReplaceUnknownLooks(game);
    ReplaceUnknownCrates(game);
}

// What is due depends on the save and on a tuning that may have changed since. A step that fails is undone and
// reported, and tried again at the next start, but keeps nobody from playing.
void CatchUpAtStart(Session& session)
{
    const auto attempt = [&](const std::function<void(Game&)>& step) {
        session.Attempt("Catching up", [&](Game& game) {
            step(game);
            return Value();
        });
    };
    attempt(ReplaceUnknownInUse);
    attempt(UpdateTeamLevel);
    attempt(ReturnWithheld);
    for (const auto hear : Listener<SessionStarted>::All())
        attempt([&](Game& game) { hear(game, {}); });
    // Last, for the others may pay for a match that the last session has not ended.
    attempt(LeaveUnseenForHub);
}

void StartSession(Session& session, Game& game, Text analyticsId)
{
    Repair(game, analyticsId);
    // Or undoing a step would undo this too.
    session.account.Commit();
    CatchUpAtStart(session);
    game.AskForSafeCopy();
}

const Commands kCommands{
    {"CreateNewGameState", [](Session& session, Game& game) { StartSession(session, game, ""); }},
    {"FixupGameState", StartSession},
};

} // namespace
} // namespace kit
