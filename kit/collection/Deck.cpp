// The ten cards that play, the order in which they bat, and what they may cost.

#include "kit/collection/Deck.h"

#include "kit/core/Rule.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Player.h"

#include <algorithm>
#include <iterator>

namespace kit {
namespace {

Node Definition(const Game& game, Text card)
{
    return Definitions(game, Collection::Cards)[card];
}

// -1 for a card that the player lacks.
int64_t PositionOfOwned(const Game& game, Text card)
{
    return Owned(game, Collection::Cards).Has(card) ? Definition(game, card)["Position"].Int(-1) : -1;
}

int64_t Salary(const Game& game, Text card)
{
    return Definition(game, card)["SalaryCost"].Int();
}

// With the equipment that it wears.
int64_t DeckSalary(const Game& game)
{
    int64_t sum = 0;
    for (const std::string& card : ActiveDeck(game))
        sum += Salary(game, card);
    for (const std::string& item : game.Data("Equipment")["ActiveEquipment"].Texts())
        sum += Definitions(game, Collection::Equipment)[item]["SalaryCost"].Int(0);
    return sum;
}

int64_t SeasonCapAddition(const Game& game)
{
    const bool hasPass = game.Data("SeasonPass")["SeasonPassPurchased"].Bool();
    return hasPass ? game.Tuning("kitrules")["SeasonPass"]["TemporarySalaryCap"].Int() : 0;
}

int64_t CapAdditions(const Game& game)
{
    return game.Kit("Cards")["AdditionalSalaryCap"].Int() + SeasonCapAddition(game);
}

// The level is the team's or, where the cap goes by stadium, a world.
int64_t SalaryCap(const Game& game, std::optional<int64_t> level = {})
{
    const bool goesByStadium = game.Tuning("game")["UseStadiumSalaryCap"].Bool();
    const int64_t reached = goesByStadium ? game.Kit("Settings")["Stadium"].Int() : TeamLevel(game);
    const Node caps = game.Tuning("rank")["TeamLevel"]["SalaryCap"];
    return caps.AtOrLast(std::max<int64_t>(level.value_or(reached), 0)).Int() + CapAdditions(game);
}

Value GetState(const Game& game, Text name)
{
    return name == "TemporarySeasonPassSalaryCap" ? SeasonCapAddition(game) : Plain(game.Kit("Cards")[name]);
}

// The order is one of field positions, so a card that comes into the deck bats where the old one did.
Ids Batters(const Game& game)
{
    const Ids deck = ActiveDeck(game);
    Ids batters;
    for (const int64_t position : game.Data("Cards")["BattingOrder"].Ints())
        batters.push_back(deck.at(position));
    return batters;
}

void SaveBatters(Game& game, const Ids& batters)
{
    Require(std::ranges::is_permutation(batters, Batters(game)), "These are not the batters of the deck");
    std::vector<int64_t> positions;
    for (const std::string& card : batters)
        positions.push_back(PositionOfOwned(game, card));
    game.Data("Cards")["BattingOrder"].Set(positions);
    game.Data("Cards")["ActiveBattingOrder"].Set(batters);
}

void SaveBattersByPosition(Game& game, const Ids& positions)
{
    const Ids deck = ActiveDeck(game);
    Ids batters;
    for (const std::string& text : positions) {
        const int64_t position = ParseInt(text);
        Require(position >= 0 && position < std::ssize(deck), "No such position");
        batters.push_back(deck[position]);
    }
    SaveBatters(game, batters);
}

// After a swap in the deck the new card stands in the order already. Two batters of the deck trade places.
void ChangeBatter(Game& game, Text oldCard, Text newCard)
{
    Ids batters = Batters(game);
    const auto oldPlace = std::ranges::find(batters, oldCard);
    const auto newPlace = std::ranges::find(batters, newCard);
    if (oldPlace == batters.end() || newPlace == batters.end())
        return;
    std::iter_swap(oldPlace, newPlace);
    SaveBatters(game, batters);
}

void ChangeDeck(Game& game, const Ids& cards)
{
    SetDeck(game, cards);
    SetCallout(game, "ChangedDeckCards");
}

void SwapCard(Game& game, Text in, Text out)
{
    Ids deck = ActiveDeck(game);
    const auto place = std::ranges::find(deck, out);
    Require(place != deck.end(), "That card is not in the deck");
    *place = in;
    ChangeDeck(game, deck);
}

// An update may have dropped a card that plays. No match would begin with it.
void ReplaceDropped(Game& game, const SessionStarted&)
{
    const Ids starters = game.Tuning("cards")["StarterCards"].Texts();
    Ids deck = ActiveDeck(game);
    for (int64_t position = 0; position < std::ssize(deck); ++position)
        if (PositionOfOwned(game, deck[position]) != position)
            deck[position] = starters.at(position);
    if (deck != ActiveDeck(game))
        SetDeck(game, deck);
}

void GrantCap(Game& game, int64_t amount)
{
    Grant(game, {.salaryCapIncrease = amount});
}

void GrantCapForAnyDeck(Game& game)
{
    int64_t dearest = 0;
    for (const Collection collection : {Collection::Cards, Collection::Equipment})
        for (const Node& item : Definitions(game, collection).Children())
            dearest = std::max(dearest, item["SalaryCost"].Int());
    const int64_t places = std::ssize(ActiveDeck(game)) + game.Data("Equipment")["ActiveEquipment"].Size();
    GrantCap(game, std::max<int64_t>(dearest * places - SalaryCap(game), 0));
}

const Listener<SessionStarted> kReplaceDropped{ReplaceDropped};

const Module<"cards_core"> kCore{
    {"get", GetState},
    {"get_current_salary_cost", DeckSalary},
    {"get_extra_salary_cap_additions", CapAdditions},
    {"get_salary_cap", SalaryCap},
    {"has_exceeded_salary_cap", [](const Game& game) { return DeckSalary(game) > SalaryCap(game); }},
};

const Module<"cards_manager"> kManager{
    {"get_active_deck", ActiveDeck},
    {"get_active_deck_in_batting_order", Batters},
    // Never empty: the panel in which the player saves an order shows only these cards.
    {"get_Batting_order", Batters},
    {"should_swap_beginner", ShouldSwapBeginner},
};

const Commands kCommands{
    {"SwapActiveDeckCard", SwapCard},
    {"SetDeckContents", ChangeDeck},
    {"SaveBattingOrder", SaveBatters},
    {"SetBattingOrder", SaveBattersByPosition},
    {"ChangeBattingOrderPlayer", ChangeBatter},
    {"DEBUG_GrantPermanentSalaryCap", GrantCap},
    {"DEBUG_GrantMaxPermanentSalaryCap", GrantCapForAnyDeck},
};

} // namespace

Ids ActiveDeck(const Game& game)
{
    const Node cards = game.Data("Cards");
    return cards["Decks"][cards["ActiveDeck"].Int()].Texts();
}

bool ShouldSwapBeginner(const Game& game, Text card)
{
    const int64_t position = PositionOfOwned(game, card);
    const auto isBeginner = [](const Node& definition) { return definition["Rarity"].Int() == 0; };
    if (position < 0)
        return false;
    const std::string playing = ActiveDeck(game).at(position);
    if (!isBeginner(Definition(game, playing)))
        return false;

    const int64_t budget = SalaryCap(game) - DeckSalary(game) + Salary(game, playing);
    const Node definitions = Definitions(game, Collection::Cards);
    const auto couldReplace = [&](Text other) {
        const Node definition = definitions[other];
        return definition["Position"].Int(-1) == position && !isBeginner(definition) &&
               definition["SalaryCost"].Int() <= budget;
    };
    return card == playing ? std::ranges::any_of(Owned(game, Collection::Cards).Keys(), couldReplace)
                           : couldReplace(card);
}

void SetDeck(Game& game, const Ids& cards)
{
    Require(std::ssize(cards) == game.Tuning("cards")["Deck"]["Size"].Int(), "A deck has one card for each position");
    for (int64_t position = 0; position < std::ssize(cards); ++position)
        Require(PositionOfOwned(game, cards[position]) == position, "The player has no such card for that position");

    const Edit section = game.Data("Cards");
    section["Decks"][section["ActiveDeck"].Int()].Set(cards);
    section["ActiveBattingOrder"].Set(Batters(game));
}

} // namespace kit
