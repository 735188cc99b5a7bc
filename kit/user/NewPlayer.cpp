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
    for (const std::string& emote : emotes.Texts())
        game.Kit("Cosmetics")["Emotes"]["Owned"].Insert(emote);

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
    attempt(UpdateTeamLevel);
    attempt(ReturnWithheld);
    attempt(SettleDropped);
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
