// The player's cards, one by one.

#include "kit/collection/Deck.h"
#include "kit/collection/Upgrades.h"
#include "kit/core/Rule.h"
#include "kit/shared/Grant.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Wallet.h"

#include <algorithm>

namespace kit {
namespace {

constexpr Collection kCards = Collection::Cards;

bool IsOwned(const Game& game, Text card)
{
    return Owned(game, kCards).Has(card);
}

bool IsNew(const Game& game, Text card)
{
    return Owned(game, kCards)[card]["Viewed"].Int(1) == 0;
}

int64_t Rarity(const Game& game, Text card)
{
    return Definitions(game, kCards)[card]["Rarity"].Int();
}

// An update may have dropped some. They stay in the save, and the client would look for them in its tuning.
json::object KnownCards(const Game& game)
{
    json::object cards;
    for (const Node& card : Owned(game, kCards).Children())
        if (Definitions(game, kCards).Has(card.Key()))
            cards[card.Key()] = card.Json();
    return cards;
}

Ids OwnedInOrder(const Game& game)
{
    Ids cards = game.Tuning("cards")["CardsInOrder"].Texts();
    std::erase_if(cards, [&](Text card) { return !IsOwned(game, card); });
    return cards;
}

Ids OwnedOfRarity(const Game& game, int64_t rarity)
{
    Ids cards = OwnedInOrder(game);
    std::erase_if(cards, [&](Text card) { return Rarity(game, card) != rarity; });
    return cards;
}

json::object CardInfo(const Game& game, Text card)
{
    return {{"level", ItemLevel(game, kCards, card)},
            {"duplicate_count", ItemCopies(game, kCards, card)},
            {"is_card_found", IsOwned(game, card) ? 1 : 0},
            {"is_card_new", IsNew(game, card) ? 1 : 0},
            {"should_swap_beginner", ShouldSwapBeginner(game, card) ? 1 : 0}};
}

bool CanDonate(const Game& game, Text card, int64_t copies)
{
    return copies > 0 && copies <= ItemCopies(game, kCards, card);
}

void MarkViewed(Game& game, Text card)
{
    Require(IsOwned(game, card), "Not the player's card");
    Owned(game, kCards)[card]["Viewed"].Add(1);
}

std::string LegendToPresent(const Game& game)
{
    for (const std::string& card : OwnedOfRarity(game, kLegendary))
        if (!game.Kit("Cards")["Presented"].Contains(card))
            return card;
    return "";
}

void MarkPresented(Game& game, Text card)
{
    Require(IsOwned(game, card), "Not the player's card");
    game.Kit("Cards")["Presented"].Insert(card);
    game.Data("Cards")["LastViewedNewCard"].Set(card);
}

json::object LevelUp(Game& game, Text card)
{
    const int64_t xp = UpgradeStep(game, kCards, card, ItemLevel(game, kCards, card))["XP"].Int(0);
    json::object answer = Upgrade(game, kCards, card);
    const TeamLevelChange change = EarnTeamXp(game, xp);
    answer["XP"] = change.xpGained;
    answer["TeamLevelChange"] = change.levels;
    answer["PendingRewardId"] = change.pendingRewardId;
    Announce(game, StatCounted{"CardsUpgraded"});
    return answer;
}

json::object AddTeamXp(Game& game, int64_t xp)
{
    const TeamLevelChange change = EarnTeamXp(game, xp);
    return {{"pendingRewardId", change.pendingRewardId}, {"teamLevelChange", change.levels}};
}

json::object ExchangeTokens(Game& game, Text token, const Bag& copies)
{
    for (const auto& [card, count] : copies)
        Require(count > 0 && IsOwned(game, card) && !token.empty() && kTokensByRarity[Rarity(game, card)] == token,
                "These tokens are not for that card");
    const Bag cost = Pay(game, {{std::string(token), copies.Total()}});
    Grant(game, {.cards = copies});
    return {{"GrantedCards", copies}, {"Cost", cost}};
}

json::object GrantCopies(Game& game, const Ids& cards, int64_t count)
{
    Rewards rewards;
    for (const std::string& card : cards)
        rewards.cards.Add(card, count);
    return Grant(game, rewards);
}

void SetLevels(Game& game, const Ids& cards, int64_t level)
{
    for (const std::string& card : cards)
        if (IsOwned(game, card))
            Owned(game, kCards)[card]["Level"].Set(
                std::clamp<int64_t>(level, 1, UpgradeRequirements(game, kCards, card).Size()));
}

void RaiseAllLevels(Game& game)
{
    for (const std::string& card : OwnedInOrder(game))
        SetLevels(game, {card}, ItemLevel(game, kCards, card) + 1);
}

void ResetToStarters(Game& game)
{
    const Ids starters = game.Tuning("cards")["StarterCards"].Texts();
    Owned(game, kCards).Set(json::object());
    AcquireStarterCards(game);
    SetDeck(game, starters);
}

Node Rules(const Game& game)
{
    return game.Tuning("kitrules")["Cards"];
}

const Module<"cards_core"> kCore{
    {"get_card_upgrade_progress", [](const Game& game) { return game.Data("Cards")["CardUpgradeProgress"]; }},
};

const Module<"cards_manager"> kManager{
    {"get_owned_cards", KnownCards},
    {"get_owned_cards_in_order", OwnedInOrder},
    {"get_owned_cards_of_rarity", OwnedOfRarity},
    {"get_card_level", [](const Game& game, Text card) { return ItemLevel(game, kCards, card); }},
    {"get_card_duplicate_count", [](const Game& game, Text card) { return ItemCopies(game, kCards, card); }},
    {"can_afford_upgrade", [](const Game& game, Text card) { return CanAffordUpgrade(game, kCards, card); }},
    {"get_card_info", CardInfo},
    {"is_card_found", IsOwned},
    {"is_card_new", IsNew},
    {"get_new_card_to_display", LegendToPresent},
    {"get_random_profile_picture", [](Game& game) { return game.Pool("ProfilePicture").Pick(OwnedInOrder(game)); }},
    {"can_donate_card", CanDonate},
    {"get_card_token_split", [](const Game& game) { return Rules(game)["TokenSplit"].Int(); }},
    {"get_required_card_exchange_cost",
     [](const Game& game, int64_t rarity) { return Rules(game)["ExchangeCostByRarity"].AtOrLast(rarity).Int(); }},
    {"get_team_level", TeamLevel},
    {"update_team_xp", AddTeamXp},
};

const Commands kCommands{
    {"LevelUpCard", LevelUp},
    {"ExchangeCardTokens", ExchangeTokens},
    {"IncrementCardViewedCount", MarkViewed},
    {"ViewedNewCardDisplay", MarkPresented},
    {"Debug_GrantCards", GrantCopies},
    {"Debug_SetCardsLevel", SetLevels},
    {"DEBUG_UpgradeAllCards", RaiseAllLevels},
    {"Debug_SetDefaultCards", ResetToStarters},
};

} // namespace
} // namespace kit
